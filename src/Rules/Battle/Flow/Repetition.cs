using Dorvane.Rules.Battle.View;

namespace Dorvane.Rules.Battle;

/// <summary>
/// Repeats a battle against the computer without a screen: side 1 makes the choices that the person has made, and scripts make all others again.
/// It always ends, even with made-up choices.
/// </summary>
public sealed class Repetition : IBattleView
{
    /// <summary>Choices of both sides, and seconds in the battle. No real battle takes as long.</summary>
    const int MostChoices = 5000, LongestBattle = 50_000;

    readonly PlayedChoices _choices;
    readonly Dictionary<int, int> _usedItems = [];
    Func<Character, Choice?>? _lead;
    bool _isBroken;

    Repetition(PlayedChoices choices) => _choices = choices;

    /// <summary>Null if the battle doesn't end with exactly these choices.</summary>
    /// <param name="choices">Written by <see cref="PlayedChoices"/>.</param>
    public static (PlayCore Battle, IReadOnlyDictionary<int, int> UsedItems)? Run(BattleSetup setup, string choices)
    {
        if (PlayedChoices.Read(choices) is not { Count: <= MostChoices } played) return null;
        var repetition = new Repetition(played);
        // An exception on the player's machine is thrown here as well, and costs the same turn.
        var battle = new PlayCore(setup with { View = repetition, Failed = static _ => { } });
        for (var time = 0; time < LongestBattle && !repetition._isBroken && battle.Choices.Count <= played.Count; time++)
            if (battle.Run(longest: 1)) return PlayedChoices.SignOf(battle.Choices) == played.Sign ? (battle, repetition._usedItems) : null;
        return null;
    }

    /// <summary>How a battle goes on if side 1 plays automatically from now on, up to the end of a wave. Null if its choices don't lead to the same place again.</summary>
    /// <param name="setup">The set-up of the battle.</param>
    /// <param name="choices">All its choices so far.</param>
    /// <param name="lastWave">The last wave to fight.</param>
    /// <param name="lead">Chooses for side 1 from now on. Where it returns null, the script does.</param>
    public static PlayCore? GoOn(BattleSetup setup, IReadOnlyList<Choice> choices, int lastWave, Func<Character, Choice?>? lead = null)
    {
        var repetition = new Repetition(PlayedChoices.Of(choices)) { _lead = lead };
        var battle = new PlayCore(setup with { View = repetition, Failed = static _ => { } });
        for (var time = 0; time < LongestBattle && !repetition._isBroken && battle.wave <= lastWave && battle.Choices.Count <= MostChoices; time++)
            if (battle.Run(longest: 1)) break;
        return PlayedChoices.SignOf([.. battle.Choices.Take(choices.Count)]) == repetition._choices.Sign ? battle : null;
    }

    void IBattleView.TurnStarted(Character fighter)
    {
        if (fighter.side == 1) fighter.player.SetAutoBattle(false);
    }

    void IBattleView.Ask(Player player, Character fighter)
    {
        var battle = fighter.Core;
        if (_choices.Own.TryGetValue(battle.Choices.Count, out var choice)) _isBroken = battle.Choose(choice with { Fighter = fighter.ID }).Length > 0;
        // The arena has no automatic play, so every choice must be there.
        else if (battle.Kind.IsArena) _isBroken = true;
        else if (battle.Choices.Count < _choices.Count || _lead?.Invoke(fighter) is not { } better || battle.Choose(better).Length > 0) player.SetAutoBattle(true);
    }

    void IBattleView.ItemUsed(Character fighter)
    {
        if (fighter.side == 1 && fighter.fighter is { } own) _usedItems[own.fighter_id] = _usedItems.GetValueOrDefault(own.fighter_id) + 1;
    }
}
