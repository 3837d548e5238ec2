using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>Hover aims, a click strikes, and holding the button opens the details.</summary>
public sealed class FieldMouse(GameHost game, BattleWorld world, Targeting targets)
{
    /// <summary>How far a hand can tremble during a click, in pixels of the canvas.</summary>
    const float Tremor = 40;

    /// <summary>How long the mouse has to be held on a fighter who is no target for the details, in seconds.</summary>
    const float HoldTime = 1;

    Character? _pressed;
    Point _pressedAt;
    bool _isOnField;

    /// <summary>The player has clicked on a fighter without having to choose.</summary>
    public Action<Character>? Clicked { private get; set; }

    /// <summary>What a fighter is about to do, for its details.</summary>
    public Func<Character, string> TellPlan { private get; set; } = static _ => "";

    /// <summary>The player has clicked on a fighter who can't be the target.</summary>
    public Action? Refused { private get; set; }

    /// <summary>Finds another attack for a clicked fighter that the chosen one can't hit. False if there is none.</summary>
    public Predicate<Character> AimsOtherwise { private get; set; } = static _ => false;

    /// <summary>In the lesson, a click on a fighter who can't be struck isn't refused, because it was meant for the text.</summary>
    public bool IsLenient { private get; set; }

    /// <summary>The fighter under the mouse.</summary>
    public Character? Pointed { get; private set; }

    /// <summary>The mouse is over a target, so a click would strike.</summary>
    public bool CanStrike => world.FighterAt(game.Input.Position, targets.All) is { } under && targets.Marks(under);

    public void EndClick() => _isOnField = false;

    /// <param name="isFree">No widget is between the mouse and the field.</param>
    /// <param name="sought">The fighter whose face in the turn order is under the mouse. It can be held as well.</param>
    public void Listen(bool isFree, Character? sought)
    {
        Pointed = isFree ? world.FighterAt(game.Input.Position, targets.All) : null;
        // Only a moved mouse aims. If the camera moves a fighter under it, that doesn't count.
        if (Pointed is { } found && game.Input.HasMoved && targets.Marks(found)) targets.PointAt(found);
        if (game.Input.WasPressed) (_pressed, _pressedAt, _isOnField) = (Pointed ?? sought, game.Input.Position, Pointed is not null);
        else Release(Pointed ?? sought);
    }

    /// <param name="touched">The fighter under the mouse.</param>
    void Release(Character? touched)
    {
        var input = game.Input;
        // If the fighter has moved away under a resting mouse, the click still counts for it.
        if (game.Screen.HasPopup || _pressed != touched && (input.Position - _pressedAt).ToVector2().Length() > Tremor) _pressed = null;
        // While a turn begins, the end of a click can be missed. Such a click doesn't open the details later.
        if (!input.WasReleased && !input.IsDown) _pressed = null;
        if (_pressed is not { } pressed) return;
        // On a target, the details come sooner, because the player wants to know before the blow.
        var asksForDetails = targets.Marks(pressed) ? input.IsHeld : input.PressTime > HoldTime;
        if (!input.WasReleased && !asksForDetails) return;
        _pressed = null;
        if (asksForDetails) new FighterDetail(game, pressed) { IsMirrored = !world.IsOwn(pressed), Look = world.Cast.Of(pressed), Plan = TellPlan(pressed) }.Open();
        else if (!targets.IsOpen) Clicked?.Invoke(pressed);
        else if (_isOnField) Click(pressed);
    }

    void Click(Character clicked)
    {
        if (clicked == targets.BetterPlace && targets.ShowsBetterPlace) targets.ChangePlaces(clicked);
        else if (targets.Marks(clicked)) targets.Confirm(clicked);
        else if (!IsLenient && !AimsOtherwise(clicked))
        {
            targets.Refuse(targets.Refusals.OfClick(clicked));
            world.Find(clicked)?.Posture.Refuse();
            Refused?.Invoke();
        }
    }
}
