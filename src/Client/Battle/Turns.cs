using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>The fighter whose turn the field shows, and the next one.</summary>
public sealed class Turns(BattleWorld world)
{
    /// <summary>The fighter whose turn follows the current action, if that is known.</summary>
    Character? _following;

    /// <summary>The fighter whose turn it is, also while its action is shown.</summary>
    public Character? Current { get; private set; }

    /// <summary>The fighter who acts next, and stands ready for it. Null during an action.</summary>
    public Character? Next { get; private set; }

    /// <summary>The fighter who is about to act automatically.</summary>
    public Character? Threat { get; private set; }

    /// <summary>A round begins, and the first in its order steps forward.</summary>
    public void Await(IReadOnlyList<Character> order) => Call(order.Count > 0 ? order[0] : null);

    public void Begin(Character fighter)
    {
        Call(fighter);
        Current = fighter;
    }

    /// <summary>A fighter taunts because it will act automatically. Null if a person chooses.</summary>
    public void Threaten(Character? fighter)
    {
        Threat = fighter;
        if (fighter is not null) world.Find(fighter)?.Threaten();
    }

    /// <param name="order">The fighters in the order of their turns, from the current one on.</param>
    public void BeginAction(IEnumerable<Character> order) => (Next, Threat, _following) = (null, null, order.Skip(1).FirstOrDefault(static other => other.IsStanding));

    /// <summary>An action has been shown. As long as there are enemies, the next fighter steps forward at once. False if none does.</summary>
    public bool EndAction(bool hasEnemies)
    {
        var following = hasEnemies && _following is { HP: > 0 } ? _following : null;
        _following = null;
        if (following is not null) Call(following);
        return following is not null;
    }

    /// <summary>No fighter has the turn until the next one begins.</summary>
    public void Clear() => Current = Next = Threat = null;

    void Call(Character? fighter)
    {
        if (fighter is not null && fighter != Next) world.Find(fighter)?.Posture.Hop();
        Next = fighter;
    }
}
