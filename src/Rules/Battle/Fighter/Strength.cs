using Dorvane.Rules.Records;
using static Dorvane.Rules.Records.Item.EquipmentEffect.Effect;

namespace Dorvane.Rules.Battle;

/// <summary>
/// Rates a fighter with its trained skills and equipment, for example to find the best equipment.
/// Health, speed and damage count as in a team's power. Effects that only happen in battle add a share of that.
/// </summary>
public static class Strength
{
    /// <summary>How much a point of each stat adds.</summary>
    public const float Health = 5.5f, Speed = 10, Attack = 5;

    /// <summary>The weight of what doesn't always happen, such as resistances, cards and conditional effects.</summary>
    const float Seldom = .25f, Rarely = .1f;

    /// <summary>The weight of a trained skill and of the hardest one: players use them most.</summary>
    const float Favourite = 2;

    /// <summary>The bonus for each trained skill that deals no damage.</summary>
    const float TrainedCast = .05f;

    /// <summary>The attack that doubles the damage of a blow.</summary>
    const int Doubling = 200;

    public static float Of(Character fighter)
    {
        var health = fighter.maxHP * (1 + (fighter.dodge + Seldom * (fighter.resStun + fighter.resMove + fighter.resDebuf)) / 100);
        // Damage is a whole number, so a little more attack may change no blow. It still counts, because more can be added later.
        var attack = Doubling * GainOfBlows(fighter) + Rarely * fighter.Power;
        var now = health * Health + fighter.Speed * Speed + attack * Attack;
        var heals = fighter.extraHeal != 0 && Has(fighter, Buff.BuffType.Heal) ? Seldom * fighter.extraHeal : 0;
        var casts = TrainedCast * fighter.skillList.Count(static skill => skill is { HasGrown: true, maxDamage: <= 0 });
        // A stone affects the whole fighter, an artifact a single skill. Effects at the start of a battle are already in the stats.
        return now * (1 + heals + casts + (fighter.equipmentEffect ?? []).Sum(thing => (Item.EquipmentEffect.IsOfStone(thing.Key) ? 1 : Seldom)
            * thing.Value.effectList.Where(moment => Counts(fighter, thing.Key, moment.Key))
                .Sum(moment => moment.Value.Sum(effect => effect.chance / 100f * ChanceOf(fighter, effect) * ShareOf(fighter, effect) / CountDrawn(moment.Value, effect)))));
    }

    /// <summary>Of several random effects, a battle draws only one. One that helps an enemy counts in full: nobody wants to be told to take that.</summary>
    static int CountDrawn(List<Item.EquipmentEffect.Effect> all, Item.EquipmentEffect.Effect effect) =>
        effect.effectType == EffectType.RANDOM_ADD_BUFF && !HelpsEnemy(effect) ? all.Count(static one => one.effectType == EffectType.RANDOM_ADD_BUFF) : 1;

    /// <summary>Whether an effect gives an enemy something good.</summary>
    public static bool HelpsEnemy(Item.EquipmentEffect.Effect effect) => effect.target == Buff.BuffTargetType.Enemy && BuffKind.Of(effect.buffType1).IsPositive;

    /// <summary>Whether effects of this kind are still to come in a battle.</summary>
    static bool Counts(Character fighter, string key, Item.EquipmentEffect.EventType moment) => moment switch
    {
        Item.EquipmentEffect.EventType.GAME_START => false,
        Item.EquipmentEffect.EventType.SELF_TURN => !fighter.cardSkillList.Exists(card => card.ID == key && !Item.EquipmentEffect.IsSetOffBy(card)),
        _ => true,
    };

    /// <summary>Whether one of the skills or cards that the fighter can use has this buff.</summary>
    static bool Has(Character fighter, Buff.BuffType buff) =>
        fighter.skillList.Concat(fighter.cardSkillList).Any(skill => CanUse(fighter, skill) && skill.ComingIcons.Any(icon => icon.Type == buff));

    /// <summary>How often a fighter brings this buff on itself. A card takes much spirit, so it seldom does.</summary>
    static float ChanceToGain(Character fighter, Buff.BuffType buff)
    {
        return fighter.skillList.Exists(Brings) ? 1 : fighter.cardSkillList.Exists(Brings) ? Seldom : 0;

        bool Brings(SkillCore.Skill skill) => CanUse(fighter, skill) && skill.ComingIcons.Any(icon => icon.Type == buff
            && (icon.Target is Buff.BuffTargetType.Self or Buff.BuffTargetType.SelfAndTarget || icon.Target != Buff.BuffTargetType.Enemy && skill.useOnSide != SkillCore.SideName.AllyNotSelf));
    }

    /// <summary>Whether the fighter's place allows a skill. A fighter without a team has no place yet.</summary>
    static bool CanUse(Character fighter, SkillCore.Skill skill) => fighter.player.fighterList.Count < 2 || skill.IsPositionCanUseSkill(fighter.positionInTeam);

    /// <summary>The damage that blows have gained over the bare skills: 1 means twice as much.</summary>
    static float GainOfBlows(Character fighter)
    {
        var hardest = fighter.skillList.Where(static skill => skill.DealsDamage).MaxBy(Bare);
        var (now, bare) = (0.0, 0.0);
        foreach (var skill in fighter.skillList) Add(skill, skill.level > 1 || skill == hardest ? Favourite : 1);
        foreach (var card in fighter.cardSkillList) Add(card, Seldom);
        return bare == 0 ? fighter.Power / (float)Doubling : (float)now / (float)bare - 1;

        void Add(SkillCore.Skill blow, float weight)
        {
            if (blow.DealsDamage) (now, bare) = (now + weight * Now(blow), bare + weight * Bare(blow));
        }

        float Now(SkillCore.Skill skill)
        {
            var (low, high) = skill.skillProcess.GetBlow(fighter);
            return Expect(low + high, skill.accuracy, skill.skillProcess.GetCriticalChance(fighter));
        }

        float Bare(SkillCore.Skill skill) => fighter.Core.content.GetSkill(skill.ID) is { } bare ? Expect(bare.minDamage + bare.maxDamage, bare.accuracy, bare.criticalChance) : 0;

        static float Expect(int damage, int accuracy, int critical) => damage * Math.Min(accuracy, 100) * (100 + Seldom * Math.Min(critical, 100));
    }

    /// <summary>How often in a turn the condition of an effect is met.</summary>
    static float ChanceOf(Character fighter, Item.EquipmentEffect.Effect effect) => effect.conditionType switch
    {
        ConditionType.NONE or ConditionType.ATK_ENEMY_HIT or ConditionType.DAMAGED => 1,
        // A fighter without a team has no place yet.
        ConditionType.CHECK_POS => fighter.player.fighterList.Count < 2 ? .5f : BaseEnemyAi.GetTargetTypeByPosition(fighter.positionInTeam) == effect.conditionPosition ? 1 : 0,
        ConditionType.DODGE => fighter.dodge / 100,
        // These effects need a smaller team, which is rare before the first fighter falls.
        ConditionType.TEAM_DIE or ConditionType.ATK_ENEMY_MISS or ConditionType.CHECK_TEAM_LESS or ConditionType.CHECK_COMPARE_TEAM_LESS_ENEMY => Rarely,
        ConditionType.CHECK_QUEUE_FIRST => fighter.player.fighterList.Exists(other => other.Speed > fighter.Speed) ? Rarely : Seldom,
        ConditionType.CHECK_QUEUE_LAST => fighter.player.fighterList.Exists(other => other.Speed < fighter.Speed) ? Rarely : Seldom,
        _ => Seldom,
    };

    /// <summary>What an effect adds to a fighter while it lasts.</summary>
    static float ShareOf(Character fighter, Item.EquipmentEffect.Effect effect)
    {
        var kind = BuffKind.Of(effect.buffType1);
        var buff = Math.Max(Seldom, Math.Abs(kind.Share));
        return effect.effectType switch
        {
            // Only few blows would miss without it.
            EffectType.SKILL_STAT when effect.skillStatType == SkillCore.ExtraSkillStatType.ACCURACY => Rarely,
            EffectType.SKILL_STAT or EffectType.RANDOM_SKILL_STAT => Math.Min(effect.magnitude1, Seldom),
            EffectType.FIGHTER_STAT => Seldom * effect.magnitude1 / (effect.magnitude1 < 1 ? 1 : 100),
            // It turns one buff into another, so the fighter needs the first one.
            EffectType.CHANGE_BUFF => ChanceToGain(fighter, effect.buffType1) * buff,
            // A fixed amount counts as a share of the fighter's health, or of its hardest blow.
            _ when effect.magnitude1 > 0 => effect.magnitude1 / (effect.target == Buff.BuffTargetType.Self ? fighter.maxHP
                : fighter.skillList.Max(skill => Math.Max(1, skill.skillProcess.GetBlow(fighter).High))),
            // A stun takes a whole turn.
            _ when effect.buffType1 == Buff.BuffType.Stunned => 1,
            // Worth less to a fighter with few attacks.
            _ when effect is { target: Buff.BuffTargetType.Self, buffType1: Buff.BuffType.Crit or Buff.BuffType.AttackUp or Buff.BuffType.AttackUpEx or Buff.BuffType.AccUp } =>
                Seldom * buff * fighter.skillList.Count(static skill => skill.DealsDamage) / Math.Max(1, fighter.skillList.Count),
            _ => (effect.target == Buff.BuffTargetType.Enemy ? kind.IsPositive : kind.IsDebuff) ? -Seldom * buff : Seldom * buff,
        };
    }
}
