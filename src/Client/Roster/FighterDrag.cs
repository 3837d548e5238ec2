using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>Lets the player drag a fighter from one place of the team to another.</summary>
/// <param name="homes">Where the places are while nothing is dragged.</param>
sealed class FighterDrag(GameHost game, TeamPlace[] places, Rectangle[] homes)
{
    /// <summary>How far the mouse may move during a click, in pixels. Farther, it drags the fighter.</summary>
    const int LongestClick = 24;

    /// <summary>The place where the mouse was pressed, or -1 outside of them.</summary>
    int _from = -1;
    Point _start;
    bool _isDragging;

    /// <returns>The places where a drag has just started and ended, the latter -1 outside of them. Null if no fighter was dropped in this frame.</returns>
    public (int From, int To)? Update()
    {
        var input = game.Input;
        if (input.WasPressed) (_from, _start, _isDragging) = (game.Screen.HasPopup ? -1 : PlaceAt(input.Position), input.Position, false);
        if (_from < 0) return null;
        var (way, target) = (input.Position - _start, PlaceAt(input.Position));
        _isDragging |= !places[_from].IsFree && way.ToVector2().Length() > LongestClick;
        if (_isDragging) places[_from].Drag(input.IsDown ? way.X : 0);
        if (input.IsDown)
        {
            for (var slot = 0; _isDragging && slot < Team.Size; slot++) places[slot].MarkAsTarget(slot == target);
            return null;
        }
        (var from, _from) = (_from, -1);
        return _isDragging ? (from, target) : null;
    }

    int PlaceAt(Point point) => Array.FindIndex(homes, home => home.Contains(point));
}
