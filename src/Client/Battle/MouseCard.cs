using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>What the mouse is on in a battle, and the card that explains it: a fighter, its element, an effect, or a word in the panel.</summary>
sealed class MouseCard(GameHost game, BattleWorld world, BattleStatus status, TurnTags tags, ComingBlow coming, SkillPanel skills, Targeting targets)
{
    /// <summary>How long the mouse is on a fighter before the card covers a part of the field, in seconds.</summary>
    const float CardDelay = .4f;

    /// <summary>The fighter on the field under the mouse, and for how long.</summary>
    Character? _fighter;
    float _time;
    bool _isInOrder;

    public FighterCard Card { get; } = new(game.Ui);

    /// <summary>The fighter whose face, tag or long bar at the top is under the mouse. It is marked on the field.</summary>
    public Character? Sought { get; private set; }

    /// <summary>The player has moved the mouse since the last action. The camera can move fighters under a resting one.</summary>
    public bool HasMoved { get; private set; }

    /// <summary>The mouse rests, so what comes under it now isn't explained.</summary>
    public void Rest() => HasMoved = false;

    public void Find()
    {
        var (place, isOpen) = (game.Input.Position, !game.Screen.HasPopup);
        var inOrder = isOpen ? status.Order.FighterAt(place) ?? tags.FighterAt(place) : null;
        (_isInOrder, Sought) = (inOrder is not null, inOrder ?? (isOpen ? status.FighterAt(place) : null));
        HasMoved |= game.Input.HasMoved || skills.Choice.HasToChoose && game.Input.WasPressed;
    }

    /// <param name="isFree">No widget is between the mouse and the field.</param>
    /// <param name="turn">The fighter whose turn it is.</param>
    /// <param name="isBusy">Announcements and actions need the place above the fighters.</param>
    public void Explain(float seconds, bool isFree, Character? turn, bool isBusy)
    {
        (_fighter, _time) = (targets.Mouse.Pointed, targets.Mouse.Pointed == _fighter ? _time + seconds : 0);
        var place = game.Input.Position;
        // Why a click did nothing is read alone.
        if (isBusy || !HasMoved || targets.IsRefusing) Show(null);
        else if (turn is not null && !game.Screen.HasPopup && Enum.TryParse<Buff.BuffType>(skills.PointedWord, out var word))
            Card.Explain(BuffKind.Of(word), turn, new(place.X, skills.Root.Place().Y));
        else if (isFree && world.ElementAt(place) is { } body && FighterWords.TellElement(body.Fighter.characterElement) is { Length: > 0 } element)
            Card.Explain(element, new(body.ElementPlace.Center.X, body.ElementPlace.Y));
        else
        {
            var (signed, sign) = isFree ? world.SignAt(place) : default;
            Show(Sought ?? signed ?? (isFree ? coming.StrikerAt(place) : null) ?? (CoversField ? _fighter : null), sign, _isInOrder ? place.X : null);
        }
    }

    /// <summary>
    /// The card may open over the field, but not over a speech bubble or the lesson's text. It also leaves the signs above the heads free
    /// while the player considers a change of places, or a skill that has no effect.
    /// </summary>
    bool CoversField => _time >= CardDelay && targets.Partner is null && !(_fighter is not null && targets.Signs.IsInVain(_fighter))
        && !(_fighter is { Core.IsLesson: true } && world.Headroom.Ceiling > 0) && !world.Bodies.Any(static body => body.IsSpeaking);

    /// <param name="below">The place in the turn order at which the player points.</param>
    public void Show(Character? fighter, Buff? sign = null, int? below = null) =>
        Card.Show(fighter is null ? null : world.Find(fighter), sign, world.Headroom.Ceiling, fighter is null ? "" : coming.Explain(fighter), below);
}
