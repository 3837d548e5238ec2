using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using DV;
using static Dorvane.Rules.Records.Item.EquipmentEffect.Effect;

namespace Dorvane.Client.Fighters;

/// <summary>
/// How much a fighter is worth in a fight, with all that it has learnt and wears: what to put on goes by it.
/// It counts by the measure of a team's power; what only happens now and then is estimated.
/// </summary>
static class Strength
{
    /// <summary>So much harder a point of attack makes a blow, and a critical hit.</summary>
    const float AttackShare = .005f, CriticalShare = .3f;

    /// <summary>What one that is rarely asked for counts beside a sure one: a resistance, an effect of a single skill.</summary>
    const float Seldom = .3f;

    /// <summary>How often in a turn something happens that a thing waits for. All others always hold.</summary>
    static readonly Dictionary<ConditionType, float> Chances = new()
    {
        [ConditionType.ATK_ENEMY_HIT] = .85f,
        [ConditionType.ATK_ENEMY_MISS] = .15f,
        [ConditionType.DAMAGED] = .7f,
        [ConditionType.TEAM_DIE] = .1f,
        [ConditionType.CHECK_HP_LESS] = .2f,
        [ConditionType.CHECK_POS] = .5f,
        [ConditionType.CHECK_TEAM_LESS] = .3f,
        [ConditionType.CHECK_COMPARE_TEAM_LESS_ENEMY] = .3f,
        [ConditionType.CHECK_QUEUE_FIRST] = .25f,
        [ConditionType.CHECK_QUEUE_LAST] = .25f,
    };

    public static float Of(Character fighter)
    {
        var health = fighter.maxHP * (1 + (fighter.dodge + Seldom * (fighter.resStun + fighter.resMove + fighter.resDebuf)) / 100);
        var now = health * TeamUseCase.Health + fighter.Speed * TeamUseCase.Speed + AttackOf(fighter) * TeamUseCase.Attack;
        var heals = Has(fighter, Buff.BuffType.Heal) ? Seldom * fighter.extraHeal : 0;
        return now * (1 + heals + (fighter.equipmentEffect ?? []).Sum(thing => thing.Value.effectList
            .Where(static moment => moment.Key != Item.EquipmentEffect.EventType.GAME_START).SelectMany(static moment => moment.Value)
            .Sum(effect => ShareOf(fighter, effect)) * (thing.Key.Contains("STONE", StringComparison.Ordinal) ? 1 : Seldom)));
    }

    /// <summary>One of its skills or cards gives this.</summary>
    static bool Has(Character fighter, Buff.BuffType buff) =>
        fighter.skillList.Concat(fighter.cardSkillList).Any(skill => skill.Icons.Any(icon => icon.Type == buff));

    /// <summary>Of all its blows. Cards are played now and then.</summary>
    static float AttackOf(Character fighter)
    {
        var (sum, count) = (0f, 0f);
        foreach (var skill in fighter.skillList.Concat(fighter.cardSkillList))
        {
            if (skill.maxDamage <= 0) continue;
            var weight = fighter.cardSkillList.Contains(skill) ? Seldom : 1;
            (sum, count) = (sum + weight * AttackOf(fighter, skill), count + weight);
        }
        return count == 0 ? fighter.Power : sum / count;
    }

    /// <summary>So much attack would make the same of the blow if nobody had trained it.</summary>
    static float AttackOf(Character fighter, SkillCore.Skill skill)
    {
        var bare = fighter.Core.content.GetSkill(skill.ID)!;
        var (low, high) = skill.skillProcess.GetBlow(fighter);
        return (Expect(low + high, skill.accuracy, skill.skillProcess.GetCriticalChance(fighter)) / Expect(bare.minDamage + bare.maxDamage, bare.accuracy, bare.criticalChance) - 1) / AttackShare;

        static float Expect(int damage, int accuracy, int critical) => damage * Math.Min(accuracy, 100) * (100 + CriticalShare * Math.Min(critical, 100));
    }

    /// <summary>What an effect that comes and goes adds to a fighter. Nothing where it can never come.</summary>
    static float ShareOf(Character fighter, Item.EquipmentEffect.Effect effect) => effect.chance / 100f * AmountOf(fighter, effect) * effect.conditionType switch
    {
        ConditionType.DODGE => fighter.dodge / 100,
        ConditionType.ATK_ENEMY_CRI => fighter.skillList.Max(skill => skill.skillProcess.GetCriticalChance(fighter)) / 100f,
        var condition => Chances.GetValueOrDefault(condition, 1),
    };

    static float AmountOf(Character fighter, Item.EquipmentEffect.Effect effect)
    {
        var (first, second) = (Character.GetBuffMagnitue(effect.buffType1), Character.GetBuffMagnitue(effect.buffType2));
        switch (effect.effectType)
        {
            case EffectType.FIGHTER_STAT:
                return Seldom * effect.magnitude1 / (effect.magnitude1 < 1 ? 1 : 100);
            case EffectType.SKILL_STAT or EffectType.RANDOM_SKILL_STAT:
                return Math.Min(effect.magnitude1, Seldom);
            case EffectType.CHANGE_BUFF:
                // Somebody has to have the one that becomes the other.
                return Has(fighter, effect.buffType1) ? (second - first) / 100f : 0;
            case EffectType.ADD_BUFF or EffectType.RANDOM_ADD_BUFF when effect.magnitude1 > 0:
                // So much of a life, or of a blow.
                return effect.magnitude1 / (effect.target == Buff.BuffTargetType.Self ? fighter.maxHP
                    : fighter.skillList.Max(skill => Math.Max(1, skill.skillProcess.GetBlow(fighter).High)));
            case EffectType.ADD_BUFF or EffectType.RANDOM_ADD_BUFF:
                var kind = BuffKind.Of(effect.buffType1);
                var harms = effect.target == Buff.BuffTargetType.Enemy ? kind.IsPositive : kind.IsDebuff;
                // A stun takes a whole turn.
                var amount = effect.buffType1 == Buff.BuffType.Stunned ? 1 : Seldom * (first == 0 ? 1 : Math.Abs(first) / 100f);
                return harms ? -amount : amount;
            default:
                // Few enemies have a buff that could be taken away.
                return Seldom * Seldom;
        }
    }
}
