using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>The end of a wave whose enemies have lost heart. While they are no danger, the player can leave it to the team.</summary>
public static class Rout
{
    /// <summary>An enemy can act at the end of a round and again at the beginning of the next.</summary>
    const int Blows = 2;

    /// <summary>Nobody on this side would lose the last HP before it can act again, even if all enemies struck the same fighter as hard as they can.</summary>
    public static bool IsSafe(Player player)
    {
        foreach (var fighter in player.fighterList)
        {
            if (!fighter.IsStanding || fighter.isDummy) continue;
            var left = fighter.lastStand ? 0 : fighter.HP;
            foreach (var enemy in fighter.Enemies)
                if (enemy.IsStanding) left -= Blows * FindHardest(enemy, fighter);
            if (left < 1) return false;
        }
        return true;
    }

    static int FindHardest(Character enemy, Character victim)
    {
        var most = 0;
        foreach (var skill in enemy.skillList)
            if (skill is { maxDamage: > 0, useOnSide: SkillCore.SideName.Enemy } && skill.magnitue4 <= enemy.SP) most = Math.Max(most, skill.skillProcess.Foresee(enemy, victim).High);
        return most;
    }

    /// <summary>
    /// The shortest way to the end: the free blow that beats most enemies or else hurts them most, or the way to a place with such a blow. Null if there is none.
    /// A full spirit that would burn out when this round ends is spent on a blow.
    /// </summary>
    public static Choice? FindBlow(Character fighter) =>
        fighter.Core.IsBurningOut(fighter) && Advice.FindPaid(fighter) is { } great ? Choice.Use(fighter, great.Skill, great.Targets)
        : Advice.FindFree(fighter, fighter.positionInTeam, endsFirst: true) is { } blow ? Choice.Use(fighter, blow.Skill, blow.Targets)
        : Advice.FindBetterPlace(fighter.player, fighter) is var (mate, _) ? Choice.Move(fighter, mate.positionInTeam) : null;
}
