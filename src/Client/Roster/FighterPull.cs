using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>Lets the player pull whoever stands in one place of a team onto another.</summary>
/// <param name="homes">Where the places are while nobody is pulled.</param>
sealed class FighterPull(GameHost game, TeamPlace[] places, Rectangle[] homes)
{
    /// <summary>Pixels that the mouse may move during a click. Farther, it pulls the fighter.</summary>
    const int Tremble = 24;

    /// <summary>The place in which the mouse was pressed, and where exactly. -1 outside of them.</summary>
    int _from = -1;
    Point _grip;
    bool _isPulling;

    /// <returns>From which place somebody has just been pulled to which other one, or to -1. Null as long as nobody is let go.</returns>
    public (int From, int To)? Update()
    {
        var input = game.Input;
        if (input.WasPressed) (_from, _grip, _isPulling) = (game.Screen.HasPopup ? -1 : PlaceAt(input.Position), input.Position, false);
        if (_from < 0) return null;
        var (way, aim) = (input.Position - _grip, PlaceAt(input.Position));
        _isPulling |= !places[_from].IsFree && way.ToVector2().Length() > Tremble;
        if (_isPulling) places[_from].Pull(input.IsDown ? way.X : 0);
        if (input.IsDown)
        {
            for (var slot = 0; _isPulling && slot < Team.Size; slot++) places[slot].Invite(slot == aim);
            return null;
        }
        (var from, _from) = (_from, -1);
        return _isPulling ? (from, aim) : null;
    }

    int PlaceAt(Point point) => Array.FindIndex(homes, home => home.Contains(point));
}
