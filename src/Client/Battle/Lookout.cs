using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>Fights on unseen from where a battle stands, to know whether automatic play would lose it.</summary>
/// <param name="repeat">The set-up of the same battle, which shares nothing with it.</param>
public sealed class Lookout(PlayCore battle, Cast cast, Func<BattleSetup> repeat)
{
    /// <summary>How often a defeat is tried with other luck, and how many of these fights may be won all the same.</summary>
    const int OtherFights = 8, MostWins = 1;

    /// <summary>To whom automatic play would lose this wave or the next one. Null if it wins, or could with a little more luck.</summary>
    public async Task<Character?> SeesDefeat()
    {
        if (await GoOn(luck: 0) is not { } end || !IsLost(end)) return null;
        var others = await Task.WhenAll(Enumerable.Range(1, OtherFights).Select(GoOn));
        return others.Count(static other => !IsLost(other)) > MostWins ? null
            : end.player2.fighterList.FindAll(static enemy => enemy.IsStanding).MaxBy(static enemy => enemy.HP);

        static bool IsLost(PlayCore? end) => end is { gameEnd: true, HasWon: false };
    }

    /// <summary>Repeats the whole battle, because only one that waits for a choice can be copied. A last boss in the next wave is the player's, so it ends before him.</summary>
    Task<PlayCore?> GoOn(int luck)
    {
        var (setup, choices, lastWave) = (repeat(), battle.Choices.ToList(), battle.wave + (cast.CallsPlayerNext ? 0 : 1));
        return Task.Run(() => Repetition.GoOn(setup, choices, lastWave, fighter => AutoChoice.Find(fighter, cast), luck));
    }
}
