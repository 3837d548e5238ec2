using Dorvane.Rules.Records;

namespace Dorvane.Rules.Battle;

// Battles that end before the last blow: nobody makes progress any more, a side can't attack, or the arena's bots give up.
public sealed partial class PlayCore
{
    /// <summary>After this many rounds without progress the battle is lost. Battles that can still be won make progress much sooner.</summary>
    const int LongestStandstill = 20;

    /// <summary>Live battles end sooner, because a player could hide until the other one gives up.</summary>
    const int LongestLiveStandstill = 10;

    /// <summary>From this round on, two bots can give up together, and bosses, too. Before, only the last one does.</summary>
    const int Late = 5;

    /// <summary>From this round on, bots see after any blow that they have lost, so a decided fight doesn't drag on.</summary>
    const int VeryLate = 8;

    /// <summary>A team is so much stronger that it hardly ever loses any more. It counts its HP as often as it has fighters who strike.</summary>
    const int Hopeless = 2;

    (int Ours, int Theirs) _leastHP;

    /// <summary>A bot has lost HP in this turn.</summary>
    bool _hasHurtBots;

    /// <summary>Rounds since either side had less HP than ever before in this wave. Against the computer, any choice by a person resets it.</summary>
    internal int RoundsWithoutProgress { get; private set; }

    /// <summary>The last fighter of a side that has lost in the arena because it had no attack left to use.</summary>
    public Character? Stranded { get; private set; }

    /// <summary>Those who have given up at the end of an arena fight: whoever is <see cref="Stranded"/>, or the last bots of a team that couldn't win any more.</summary>
    public IReadOnlyList<Character> Yielding { get; private set; } = [];

    /// <summary>A live battle has ended without progress. The side with the larger share of its HP left has won.</summary>
    public bool HasStoodStill { get; private set; }

    void WatchProgress()
    {
        var (ours, theirs) = (player1.fighterList.Sum(static fighter => fighter.HP), player2.fighterList.Sum(static fighter => fighter.HP));
        if (round == 1) _leastHP = (int.MaxValue, int.MaxValue);
        RoundsWithoutProgress = _personHasChosen && !Kind.IsLive || ours < _leastHP.Ours || theirs < _leastHP.Theirs ? 0 : RoundsWithoutProgress + 1;
        _personHasChosen = false;
        _leastHP = (Math.Min(ours, _leastHP.Ours), Math.Min(theirs, _leastHP.Theirs));
    }

    void EndStandstill()
    {
        HasStoodStill = true;
        End(winner: Left(player1).CompareTo(Left(player2)) switch { > 0 => 1, < 0 => 2, _ => dice.Next(1, 3) });

        static float Left(Player player)
        {
            var standing = player.fighterList.FindAll(static fighter => !fighter.isDummy);
            return (float)standing.Sum(static fighter => fighter.HP) / standing.Concat(player.fighterDeadList).Sum(static fighter => fighter.maxHP);
        }
    }

    /// <summary>In the arena a side loses when its last fighter can't attack any more.</summary>
    bool CheckForceLost()
    {
        static bool Helpless(Player player) =>
            player.fighterList.Count <= 1 && !player.fighterList.Exists(static fighter => !fighter.isDummy && fighter.CanAttack);
        if ((Helpless(player1) ? player1 : Helpless(player2) ? player2 : null) is not { } loser) return false;
        Stranded = loser.fighterList.FirstOrDefault();
        if (Stranded is not null) Yielding = [Stranded];
        End(GetEnemySide(loser.side));
        return true;
    }

    /// <summary>
    /// The bots who are left of an arena team and have no chance any more, like people who see that they have lost. Empty if they fight on, as they do until each of them has lost two thirds of its HP.
    /// Whoever acts twice in each round can still turn a fight and never gives up, nor does the star of a show, before he has called his guests.
    /// </summary>
    public List<Character> FindHopeless()
    {
        if (Kind is not { IsArena: true, Pvp: PvpType.HUMAN_VS_AI }) return [];
        var (ours, theirs) = (player1.fighterList.FindAll(IsThere), player2.fighterList.FindAll(IsThere));
        var isLate = round >= Late;
        var areFew = theirs.Count <= (isLate ? 2 : 1) && theirs.Count < ours.Count;
        var canYield = !theirs.Exists(IsStubborn) && (isLate || !theirs.Exists(IsProud));
        return areFew && canYield && theirs.TrueForAll(IsNearlyBeaten) && Weigh(theirs) * Hopeless < Weigh(ours) ? theirs : [];

        static bool IsThere(Character fighter) => fighter is { IsStanding: true, isDummy: false };
        static bool IsNearlyBeaten(Character bot) => bot.HP * 3 <= bot.maxHP;
        static bool IsProud(Character bot) => bot.isBoss || bot.skillList.Exists(static skill => skill.skillProcess.CallsOnAndOn);
        static bool IsStubborn(Character bot) => bot.totalTurn > 1 || bot.skillList.Exists(static skill => skill.skillProcess.CallsOnce) && !bot.HasCalled;
        static int Weigh(List<Character> team) => team.Count * team.Sum(static fighter => fighter.HP);
    }

    /// <summary>
    /// Bots only give up when one of them has just been knocked out, and very late in the fight after any blow, so it never ends with a turn in which nothing happens.
    /// Only the star of a show, who is left alone, does so after any turn.
    /// </summary>
    bool CheckYield(bool hasFallen)
    {
        if (player2.fighterList.Exists(static bot => !bot.IsStanding) || FindHopeless() is not { Count: > 0 } hopeless
            || !hasFallen && !(_hasHurtBots && round >= VeryLate) && !hopeless.Exists(static bot => bot.HasCalled)) return false;
        Yielding = hopeless;
        Victory();
        return true;
    }
}
