using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Battle;

/// <summary>
/// Fights on unseen from where a battle stands. The same choices always lead to the same end, so this says for certain whether the team can be left alone.
/// Whether it would lose a whole wave also depends on what the player does until then, so that is tried with other luck too.
/// </summary>
/// <param name="repeat">The set-up of the same battle, which shares nothing with it.</param>
public sealed class Lookout(PlayCore battle, Cast cast, Func<BattleSetup> repeat)
{
    /// <summary>How many turns of the team a fall is seen ahead, and how many if the fighter has already lost half of the HP: then there is still time to help, also with a full spirit. Where the player knows how weak somebody is, one round is enough, and with more HP only the last chance to help counts.</summary>
    const int TurnsAhead = 1, TurnsOfWeak = 4 * Team.Size, TurnsOfKnown = Team.Size;

    const float Weak = .5f;

    /// <summary>How often a defeat is tried with other luck, and how many of these fights may be won all the same.</summary>
    const int OtherFights = 8, MostWins = 1;

    /// <summary>The next wave, or this one if a boss comes then whom automatic play leaves to the player.</summary>
    int LastWave => battle.wave + (cast.CallsPlayerNext ? 0 : 1);

    /// <summary>To whom automatic play would lose this wave or the next one. Null if it wins, or could with a little more luck.</summary>
    public async Task<Character?> SeesDefeat()
    {
        var lastWave = LastWave;
        if (await GoOn(lastWave, Lead) is not { } end || !IsLost(end)) return null;
        var others = await Task.WhenAll(Enumerable.Range(1, OtherFights).Select(luck => GoOn(lastWave, Lead, luck)));
        return others.Count(static other => !IsLost(other)) > MostWins ? null : end.player2.fighterList.FindAll(static enemy => enemy.IsStanding).MaxBy(static enemy => enemy.HP);

        static bool IsLost(PlayCore? end) => end is { gameEnd: true, HasWon: false };
    }

    /// <summary>Whom automatic play would soon let fall or enter last stand, though the player could still help. Null if nobody is in danger. Only during a turn of the team.</summary>
    /// <param name="isKnown">The player has seen how weak the fighter is.</param>
    public async Task<Character?> SeesLoss(Predicate<Character> isKnown)
    {
        var (turns, losses, team) = (0, new Dictionary<string, int>(), battle.player1.fighterList.FindAll(static fighter => fighter is { IsStanding: true, isDummy: false }));
        var end = await GoOnFromTurn(LastWave, fighter =>
        {
            Note(fighter.Core);
            // A fighter who has used an item can still act.
            if (!fighter.usingCombatItem) turns++;
            return Lead(fighter);
        });
        if (end is null) return null;
        Note(end);
        return team.FindAll(fighter => losses.GetValueOrDefault(fighter.ID, int.MaxValue) <= (fighter.HP >= Weak * fighter.maxHP ? TurnsAhead : isKnown(fighter) ? TurnsOfKnown : TurnsOfWeak)).MinBy(fighter => losses[fighter.ID]);

        void Note(PlayCore later)
        {
            // Whoever is in last stand already can only fall.
            foreach (var fighter in team)
                if (!later.player1.fighterList.Exists(other => other.ID == fighter.ID && (fighter.lastStand ? other.IsStanding : IsSteady(other)))) losses.TryAdd(fighter.ID, turns);
        }
    }

    /// <summary>The team can finish this wave by the shortest way, and nobody loses the last HP. Only during a turn of the team.</summary>
    public async Task<bool> SeesEnd()
    {
        var (steady, isFlawed) = (CountSteady(battle), battle.Result.hasFighterLastStand);
        return await GoOnFromTurn(battle.wave, Rout.FindBlow) is { } end && CountSteady(end) >= steady && (!end.gameEnd || end.HasWon && (isFlawed || !end.Result.hasFighterLastStand));
    }

    Choice? Lead(Character fighter) => AutoChoice.Find(fighter, cast);

    /// <summary>Null if the repeated battle isn't the same at this turn.</summary>
    async Task<PlayCore?> GoOnFromTurn(int lastWave, Func<Character, Choice?> lead)
    {
        var (health, isSame) = (HealthOf(battle), (bool?)null);
        var end = await GoOn(lastWave, fighter =>
        {
            isSame ??= HealthOf(fighter.Core).SequenceEqual(health);
            return lead(fighter);
        });
        return isSame == true ? end : null;
    }

    /// <summary>Repeats the whole battle: when a wave or a turn begins, somebody still moves, and only a battle that waits for a choice can be copied.</summary>
    Task<PlayCore?> GoOn(int lastWave, Func<Character, Choice?> lead, int luck = 0)
    {
        var (setup, choices) = (repeat(), battle.Choices.ToList());
        return Task.Run(() => Repetition.GoOn(setup, choices, lastWave, lead, luck));
    }

    static List<int> HealthOf(PlayCore battle) => [.. battle.player1.fighterList.Concat(battle.player2.fighterList).Select(static fighter => fighter.HP)];

    static int CountSteady(PlayCore battle) => battle.player1.fighterList.Count(IsSteady);

    static bool IsSteady(Character fighter) => fighter is { IsStanding: true, lastStand: false, isDummy: false };
}
