using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>An attack that an enemy is about to make on the player's team, as far as the rules can tell. <see cref="ComingBlow"/> shows it.</summary>
public sealed record EnemyBlow(Character Striker, SkillCore.Skill Skill, List<Character> Targets)
{
    /// <summary>The enemies who still act in this round, in order.</summary>
    public static IEnumerable<Character> FindEnemies(Character fighter) => fighter.Core.fighterAttackQueueList.Where(other => other.side != fighter.side && other.IsStanding);

    /// <summary>The next enemy of the round, if it is about to attack.</summary>
    public static EnemyBlow? FindNext(Character fighter) => FindEnemies(fighter).FirstOrDefault() is { } next ? Foresee(fighter, next) : null;

    /// <summary>The blow for which an enemy has taken aim, though others may act before. Null if nobody has.</summary>
    public static EnemyBlow? FindAimed(Character fighter) => FindEnemies(fighter).FirstOrDefault(static enemy => enemy.HeavyBlow > 0) is { } aiming ? Foresee(fighter, aiming) : null;

    /// <summary>What an enemy is about to do, if that is an attack on the fighter's team.</summary>
    public static EnemyBlow? Foresee(Character fighter, Character striker)
    {
        var battle = fighter.Core;
        if (battle.Foresee(striker) is not { } choice || striker.FindSkill(choice.Skill) is not { useOnSide: SkillCore.SideName.Enemy } skill) return null;
        var targets = choice.Targets.Select(battle.GetCharacterByID).OfType<Character>().Where(target => target.side == fighter.side).ToList();
        return targets.Count == 0 ? null : new(striker, skill, targets);
    }

    /// <summary>How likely an enemy's next attack hits if somebody has blinded the enemy, in per cent. Nothing else is held against it.</summary>
    public static int ForeseeHit(Character striker, SkillCore.Skill skill, Character target) => striker.IsHasBuff(Buff.BuffType.Blinded) ? skill.skillProcess.ForeseeHit(striker, target) : 100;

    /// <summary>A fighter's skill can beat or stun the enemy before the blow comes.</summary>
    public static bool CanStop(SkillCore.Skill skill, Character fighter, Character striker) =>
        striker.FallsTo(Damage(skill, fighter, striker).High) || Advice.Brings(skill, Buff.BuffType.Stunned, striker);

    /// <summary>Even the least damage of the skill brings the enemy down.</summary>
    public static bool IsEnough(SkillCore.Skill skill, Character fighter, Character striker) => striker.FallsTo(Damage(skill, fighter, striker).Low);

    static (int Low, int High) Damage(SkillCore.Skill skill, Character fighter, Character striker) => skill.maxDamage > 0 ? skill.skillProcess.Foresee(fighter, striker) : default;
}
