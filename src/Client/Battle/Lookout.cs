using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>
/// Fights on unseen from where a battle stands. The same choices always lead to the same end, so this says for certain whether the team can be left alone.
/// </summary>
/// <param name="repeat">The set-up of the same battle, which shares nothing with it.</param>
public sealed class Lookout(PlayCore battle, Cast cast, Func<BattleSetup> repeat)
{
    /// <summary>Automatic play would lose this wave or the next one. A boss that it leaves to the player doesn't count.</summary>
    public async Task<bool> SeesDefeat() => await GoOn(battle.wave + (cast.CallsPlayerNext ? 0 : 1)) is { gameEnd: true, HasWon: false };

    /// <summary>The team can finish this wave by the shortest way, and nobody loses the last HP. Only during a turn of the team.</summary>
    public async Task<bool> SeesEnd()
    {
        var (steady, isFlawed, health, isSame) = (CountSteady(battle), battle.Result.hasFighterLastStand, HealthOf(battle), (bool?)null);
        var end = await GoOn(battle.wave, fighter =>
        {
            isSame ??= HealthOf(fighter.Core).SequenceEqual(health);
            return Rout.FindBlow(fighter);
        });
        return end is not null && isSame == true && CountSteady(end) >= steady && (!end.gameEnd || end.HasWon && (isFlawed || !end.Result.hasFighterLastStand));
    }

    Task<PlayCore?> GoOn(int lastWave, Func<Character, Choice?>? lead = null)
    {
        var (setup, choices) = (repeat(), battle.Choices.ToList());
        return Task.Run(() => Repetition.GoOn(setup, choices, lastWave, lead));
    }

    static List<int> HealthOf(PlayCore battle) => [.. battle.player1.fighterList.Concat(battle.player2.fighterList).Select(static fighter => fighter.HP)];

    static int CountSteady(PlayCore battle) => battle.player1.fighterList.Count(static fighter => fighter is { IsStanding: true, lastStand: false, isDummy: false });
}
