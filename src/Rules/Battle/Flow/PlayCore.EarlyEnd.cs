using Dorvane.Rules.Battle.View;

namespace Dorvane.Rules.Battle;

// Battles that end while both sides still stand: neither makes progress any more, or one can't attack.
public sealed partial class PlayCore
{
    /// <summary>After this many rounds without progress the battle is lost. Battles that can still be won make progress much sooner.</summary>
    const int LongestStandstill = 20;

    /// <summary>Live battles end sooner, because a player could hide until the other one gives up.</summary>
    const int LongestLiveStandstill = 10;

    (int Ours, int Theirs) _leastHP;

    /// <summary>Rounds since either side had less HP than ever before in this wave. Against the computer, any choice by a person resets it.</summary>
    internal int RoundsWithoutProgress { get; private set; }

    /// <summary>The last fighter of a side that has lost in the arena because it had no attack left to use.</summary>
    public Character? Stranded { get; private set; }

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
        End(GetEnemySide(loser.side));
        return true;
    }

    /// <summary>Shows how the winners' front fighter knocks out the last fighter, who can't attack. The battle is already decided.</summary>
    static void ShowLastBlow(Character stranded)
    {
        if (stranded.Enemies.Find(static winner => winner is { IsStanding: true, isDummy: false }) is not { } winner
            || winner.skillList.Find(static skill => skill is { skillAttackType: SkillCore.SkillAttackType.Attack, useOnSide: SkillCore.SideName.Enemy, DealsDamage: true }) is not { } blow) return;
        var left = stranded.HP;
        stranded.KillImmediately();
        winner.Attack(blow);
        stranded.Look.ShowHit(new(left, Critical: false, Deadly: true, Last: true, null, "", blow.Landing));
        stranded.Look.ShowSkill(blow, received: true);
    }
}
