using Dorvane.Rules.Records;
using static Dorvane.Rules.Records.Item.EquipmentEffect;

namespace Dorvane.Rules.Battle;

public sealed partial class Character
{
    // Stat bonuses from items by the event that gave them. They are taken back when that event comes again.
    Dictionary<(EventType, Fighter.ExtraStatsType), int> _itemStats = [];

    /// <summary>The stones that have been named in this battle.</summary>
    HashSet<string>? _named;

    /// <summary>The outcome of an action, which effects of items can react to.</summary>
    readonly record struct Deed(string? SkillId = null, bool IsHit = false, bool IsCritical = false, bool IsDodged = false);

    public void OnGameStartEffect()
    {
        RunEquipment(EventType.GAME_START, static (effect, _) => effect.conditionType == Effect.ConditionType.NONE, null);
        // What a stone adds to each blow is the same in every turn, so it is seen before the first one.
        RunEquipment(EventType.SELF_TURN, static (effect, key) => IsOfStone(key) && effect is { conditionType: Effect.ConditionType.NONE, skillStatType: SkillCore.ExtraSkillStatType.DAMAGE, chance: 100 }, null);
    }

    public void OnRoundStartEffect()
    {
        if (equipmentEffect is null) return;
        TakeBack(EventType.ROUND_START);
        RunEquipment(EventType.ROUND_START, (_, _) => true, null);
        Look.Refresh();
    }

    /// <summary>When a turn starts, stones check the state of the battle. When it ends, stones and the artifact of the used skill react to the action.</summary>
    public void OnSelfTurnEffect(bool isTurnBegin, List<Character> targetList, string skillId = "", bool isHit = false, bool isCri = false)
    {
        if (isTurnBegin) isGuaranteeHit = false;
        if (equipmentEffect is not null) RunSelfTurn(isTurnBegin, targetList, new(skillId, isHit, isCri));
    }

    // A separate method, because its closure is allocated on entry and most fighters wear nothing.
    void RunSelfTurn(bool isTurnBegin, List<Character> targetList, Deed deed)
    {
        if (isTurnBegin)
        {
            TakeBack(EventType.SELF_TURN);
            foreach (var skill in skillList.Concat(cardSkillList)) skill.ResetExtras();
        }
        RunEquipment(EventType.SELF_TURN, (effect, key) => IsOfStone(key)
            ? isTurnBegin ? effect.IsStateCheck || effect.conditionType == Effect.ConditionType.NONE : !effect.IsStateCheck
            : !isTurnBegin, targetList, deed);
        Look.Refresh();
    }

    public void OnEveryTurnEffect(bool isTurnBegin)
    {
        if (equipmentEffect is null) return;
        TakeBack(EventType.ALWAYS);
        RunEquipment(EventType.ALWAYS, isTurnBegin ? static (effect, _) => effect.IsStateCheck : static (effect, _) => !effect.IsStateCheck, null);
    }

    public void OnEnemyTurnEffect(bool isHit, bool isDodge, List<Character> attackerList)
    {
        if (equipmentEffect is null) return;
        RunEquipment(EventType.ENEMY_TURN, (_, _) => true, attackerList, new(IsHit: isHit, IsDodged: isDodge));
        Look.Refresh();
    }

    void RunEquipment(EventType moment, Func<Effect, string, bool> isTried, List<Character>? targets, Deed deed = default)
    {
        if (Fighter.SelectEquipmentEvent(moment, equipmentEffect, deed.SkillId ?? "") is not { } selected) return;
        // Effects for the whole battle always apply. In turns, only one of several random buffs is drawn.
        var (isSure, isDrawn) = (moment == EventType.GAME_START, moment is EventType.SELF_TURN or EventType.ENEMY_TURN);
        foreach (var (key, effects) in selected)
        {
            var pool = new List<Effect>();
            foreach (var effect in effects)
            {
                if (!isTried(effect, key) || !isSure && !IsMet(effect, deed)) continue;
                if (isDrawn && effect.effectType == Effect.EffectType.RANDOM_ADD_BUFF) pool.Add(effect);
                else Apply(moment, key, effect, targets);
            }
            if (pool.Count > 0) Apply(moment, key, Dice.Pick(pool), targets);
        }
    }

    bool IsMet(Effect effect, Deed deed)
    {
        if (effect.conditionType == Effect.ConditionType.NONE) return effect.IsApplyable(Dice);
        if (effect.conditionType == Effect.ConditionType.TEAM_DIE)
            return effect.IsApplyable(Dice) && player.fighterList.Count(static mate => mate.IsStanding) < memberInTeam_before;
        if (!effect.IsStateCheck) return effect.CheckAttackEvent(deed.IsHit, deed.IsCritical, deed.IsDodged, Dice);
        return effect.CheckState(new(HP, maxHP, BaseEnemyAi.GetTargetTypeByPosition(positionInTeam),
            player.fighterList.Count, Enemies.Count,
            Core.fighterAttackQueueList.IndexOf(this), Core.fighterAttackQueueList.Count), Dice);
    }

    void Apply(EventType moment, string key, Effect effect, List<Character>? targets)
    {
        switch (effect.effectType)
        {
            case Effect.EffectType.FIGHTER_STAT:
                ChangeStat(moment, effect);
                break;
            case Effect.EffectType.SKILL_STAT or Effect.EffectType.RANDOM_SKILL_STAT:
                // A stone affects every skill, an artifact only the one it is on.
                foreach (var skill in skillList.Concat(cardSkillList))
                    if (IsOfStone(key) || skill.ID == key)
                        if (skill.AddExtra(effect, moment == EventType.SELF_TURN, Dice)) isGuaranteeHit = true;
                break;
            case Effect.EffectType.ADD_BUFF or Effect.EffectType.RANDOM_ADD_BUFF when effect.buffType1 is not (Buff.BuffType.None or Buff.BuffType.Buff):
                if (effect.target == Buff.BuffTargetType.Self)
                {
                    Name(key, this);
                    if (effect.buffType1 == Buff.BuffType.Heal) Heal(effect.CalculateStatMagnitude(Dice), 0, true);
                    else AddBuff(effect.buffType1, effect.turn, ID);
                }
                // The name is shown over the first of several targets only.
                else if (effect.target == Buff.BuffTargetType.Enemy && Array.FindAll(FindEnemies(targets), target => Afflict(effect, target)) is [var first, ..]) Name(key, first);
                break;
            case Effect.EffectType.CHANGE_BUFF when IsHasBuff(effect.buffType1):
                Name(key, this);
                RemoveBuff(effect.buffType1);
                AddBuff(effect.buffType2, effect.turn, ID);
                break;
            case Effect.EffectType.RANDOM_REMOVE_BUFF when effect.buffType1 != Buff.BuffType.None && effect.target == Buff.BuffTargetType.Enemy:
                Name(key, this);
                foreach (var target in FindEnemies(targets)) target.RandomRemoveBuff(effect.buffType1);
                break;
        }
    }

    /// <summary>The targets that an effect for enemies reaches. A helpful skill has targets on its own side, which are left out.</summary>
    Character[] FindEnemies(List<Character>? targets) => targets?.FindAll(target => target.side != side).ToArray() ?? [];

    /// <summary>Shows the item's name above the fighter who gets its effect. Stones can work with every blow, so each is only named once.</summary>
    void Name(string key, Character receiver)
    {
        if (IsOfStone(key) && !(_named ??= []).Add(key)) return;
        if (fighter?.GetNameOfEquipment(key) is { } name) receiver.Look.ShowNote(name);
    }

    /// <summary>False if the target resists, or has fallen already.</summary>
    bool Afflict(Effect effect, Character target)
    {
        var (place, count) = (target.positionInTeam, target.GetBuffCount(effect.buffType1));
        switch (effect.buffType1)
        {
            case Buff.BuffType.MoveBack:
                target.MoveBackward(1);
                return target.positionInTeam != place && target.IsStanding;
            case Buff.BuffType.Counter:
                var damage = effect.CalculateStatMagnitude(Dice);
                target.DamagedWithOutAttack(damage);
                target.Look.ShowLoss(damage, View.IFighterLook.LossKind.Counter);
                target.Look.ShowCounter(striking: false);
                Look.ShowCounter(striking: true);
                return true;
            default:
                target.AddBuff(effect.buffType1, effect.turn, ID);
                return target.GetBuffCount(effect.buffType1) > count && target.IsStanding;
        }
    }

    void ChangeStat(EventType moment, Effect effect)
    {
        var (stat, amount) = (effect.fighterStatType, effect.CalculateStatMagnitude(Dice));
        if (stat == Fighter.ExtraStatsType.EXTRA_HEAL)
        {
            // A factor instead of points, and permanent.
            extraHeal += effect.magnitude1;
            return;
        }
        AddToStat(stat, amount);
        // Only when the battle starts: a bonus that returns each round must not heal each time.
        if (stat == Fighter.ExtraStatsType.EXTRA_HP && moment == EventType.GAME_START) HP += amount;
        // Only the latest amount of a stat is remembered, so only that one is taken back.
        if (moment is EventType.ROUND_START or EventType.SELF_TURN || moment == EventType.ALWAYS && stat == Fighter.ExtraStatsType.EXTRA_RESMOVE)
            _itemStats[(moment, stat)] = amount;
    }

    void TakeBack(EventType moment)
    {
        foreach (var ((span, stat), amount) in _itemStats)
            if (span == moment)
            {
                AddToStat(stat, -amount);
                _itemStats.Remove((span, stat));
            }
    }

    void AddToStat(Fighter.ExtraStatsType stat, int amount)
    {
        switch (stat)
        {
            case Fighter.ExtraStatsType.EXTRA_HP: maxHP += amount; break;
            case Fighter.ExtraStatsType.EXTRA_ATTACK: Power += amount; basePower += amount; break;
            case Fighter.ExtraStatsType.EXTRA_SPEED: Speed += amount; baseSpeed += amount; break;
            case Fighter.ExtraStatsType.EXTRA_DODGE: dodge += amount; break;
            case Fighter.ExtraStatsType.EXTRA_CRIRATE: criRate += amount; break;
            case Fighter.ExtraStatsType.EXTRA_CRIDAMAGE: criDamage += amount; break;
            case Fighter.ExtraStatsType.EXTRA_ACCURACY: accuracy += amount; break;
            case Fighter.ExtraStatsType.EXTRA_DEFENSE: defense += amount; break;
            case Fighter.ExtraStatsType.EXTRA_RESSTUN: resStun += amount; break;
            case Fighter.ExtraStatsType.EXTRA_RESDEBUFF: resDebuf += amount; break;
            case Fighter.ExtraStatsType.EXTRA_RESMOVE: resMove += amount; break;
        }
    }
}
