using Dorvane.Rules.Battle.View;
using static Dorvane.Rules.Battle.Buff;

namespace Dorvane.Rules.Battle;

public abstract partial class SkillProcess
{
    /// <summary>What an attack returns when it hit nobody, and when the skill deals no damage at all.</summary>
    public const int Miss = -2, NoDamage = -1;

    /// <summary>Resolves and stages an attack. Returns the damage of the last target, or <see cref="Miss"/>.</summary>
    public int DealDamage(Character F, List<Character> targets, bool isCombo = false, BuffType comboType = BuffType.ExecuteCombo)
    {
        var core = F.Core;
        var accuracy = skill.accuracy;
        if (F.IsHasBuff(BuffType.Blinded)) accuracy = (100 - Character.GetBuffMagnitue(BuffType.Blinded)) * accuracy / 100;
        core.skillUsed = skill;
        core.skillUser = F;

        // The first roll is the user's own: some skills need no more than that.
        var crit = false;
        var hits = CalculateHit(core, accuracy);
        var result = hits || isCombo && comboType == BuffType.ExecuteCombo || F.isRaging ? CalculateDamage(F, out crit) : Miss;
        if (skill.useOnSide != SkillCore.SideName.Enemy) return result;

        var element = skill.element.Length > 0 ? skill.element : F.characterElement;
        if (isCombo && (F.side == 1 || core.Kind.IsLive) && targets.Exists(target => target.hasCombo(F.ID)))
        {
            PlayCombo(F, targets, result, accuracy, crit);
            F.DecreaseNumberOfExpireBuff(BuffEvent.Attack);
        }
        else if (skill.skillType == SkillCore.SkillType.Ultimate || isSuperMove)
        {
            CastUltimateMove(F, targets);
            result = DealDamageEnemy(F, targets, result, accuracy, crit, 1, element, []);
        }
        else
        {
            F.Attack(skill);
            F.DecreaseNumberOfExpireBuff(BuffEvent.Attack);
            foreach (var target in targets.ToArray()) result = Strike(F, target, accuracy, isCombo, comboType, element, ref crit);
            F.isAttackMissed = result < 1;
        }

        F.OnSelfTurnEffect(false, targets, skill.ID, result > 0, crit);
        if (result > 0) F.GainFromPassives(PassiveBuff.PassiveBuffType.GainBuffWhenHit, null, result);
        return result;
    }

    int Strike(Character F, Character T, int accuracy, bool isCombo, BuffType comboType, string element, ref bool crit)
    {
        var core = F.Core;
        var hit = CalculateHit(core, GetHitChance(F, T, accuracy));
        var dodged = false;
        if (F.isGuaranteeHit)
        {
            F.isGuaranteeHit = false;
            hit = true;
        }
        else if (hit && T.dodge > 0 && CalculateDodge(core, (int)T.dodge))
        {
            (hit, dodged) = (false, true);
        }

        int rolled = Miss, damage = Miss;
        BuffType? combo = null;
        if (isCombo || hit || F.isRaging)
        {
            rolled = CalculateDamage(F, out crit);
            if (isCombo && ComboFactor(T, comboType) is > 1 and var factor)
            {
                rolled = (int)(rolled * factor);
                combo = comboType;
            }
            damage = T.IsHasBuff(BuffType.Weakened) ? rolled + (int)(.5f * rolled) : rolled;
        }
        var dealt = ChangeDamage(F, T, damage);
        dealt += ExtraDamage(dealt);
        T.Damaged(skill, dealt, crit, combo, element);
        T.OnEnemyTurnEffect(hit, dodged, [F]);
        if (dealt > 0 && damageChange?.Type == DamageChangeType.DEBUFF_STACK) T.ClearAllDeBuff();
        if (dealt > 0) core.score.Hit(F, T, dealt, crit);
        Counter(F, T);

        if (crit && F.side == 1 && core.Decoration.Next(0, 100) <= 30) core.sound.PlaySFX("GAME_INCREDIBLE", 2);
        T.DecreaseNumberOfExpireBuff(BuffEvent.Damaged, rolled);
        if (hit) T.GainFromPassives(PassiveBuff.PassiveBuffType.GainBuffWhenDamaged, F);
        return rolled;
    }

    /// <summary>A fighter that counters strikes back whether the blow reached it or not.</summary>
    void Counter(Character F, Character T)
    {
        if (!T.IsHasBuff(BuffType.Counter) || skill.Ignores(BuffType.Counter)) return;
        var damage = (int)(T.Power / 10f * ((100 - F.defense) / 100));
        F.DamagedWithOutAttack(damage);
        F.Look.ShowLoss(damage, IFighterLook.LossKind.Counter);
        F.Look.ShowCounter(striking: false);
        T.Look.ShowCounter(striking: true);
    }

    static float ComboFactor(Character target, BuffType comboType) => comboType switch
    {
        BuffType.ExecuteLockCombo => (target.IsHasBuff(BuffType.SetCombo) ? 1.5f : 1) * (target.IsHasBuff(BuffType.Locked) ? 1.3f : 1),
        BuffType.ExecuteWeakCombo => target.IsHasBuff(BuffType.Weakened) ? 1.25f : 1,
        BuffType.ExecuteStunCombo => target.IsHasBuff(BuffType.Stunned) ? 1.3f : 1,
        _ => 1,
    };

    int ExtraDamage(int dealt) => (int)MathF.Round(skill.extraDamage * dealt);

    static bool CalculateHit(PlayCore core, int chance) => 1 + chance * -.01f < core.dice.NextFloat();
    static bool CalculateDodge(PlayCore core, int chance) => chance >= core.dice.Next(1, 101);

    public int GetHitChance(Character attacker, Character target, int _hitchance)
    {
        // Sure aim looks through every dodge.
        if (attacker.IsHasBuff(BuffType.AccUp)) return _hitchance + 50;
        if (target.IsHasBuff(BuffType.DodgeUpEx) && !skill.Ignores(BuffType.DodgeUpEx)) return _hitchance - 60;
        if (target.IsHasBuff(BuffType.DodgeUp) && !skill.Ignores(BuffType.DodgeUp)) return _hitchance - 40;
        return _hitchance;
    }

    /// <summary>The attacker's roll, before the target has its say.</summary>
    public int CalculateDamage(Character F, out bool outCri)
    {
        outCri = false;
        var (low, high) = GetBlow(F);
        var roll = F.Core.dice.Next(low, high);

        if (F.IsHasBuff(BuffType.AttackUpEx)) roll += (int)(.75f * roll);
        else if (F.IsHasBuff(BuffType.AttackUp)) roll += (int)(.5f * roll);
        else if (F.IsHasBuff(BuffType.AttackDown)) roll -= (int)(.5f * roll);
        else if (F.GetPassiveBuff(PassiveBuff.PassiveBuffType.Rage) is { } rage) roll += (int)(rage.magnitue / 100f * roll);
        if (F.IsHasBuff(BuffType.Drain)) F.Heal(roll / 2, 0, true);

        if (skill.criticalChance is not (0 or -1))
        {
            var chance = skill.criticalChance + skill.extraCriticalChance + (F.IsHasBuff(BuffType.Crit) ? 100 : 0) + (int)F.criRate;
            if (CalculateHit(F.Core, chance) || F.isGuaranteeHit)
            {
                roll = (int)(roll * 1.3f);
                outCri = true;
            }
        }
        if (skill.minDamage == -1 || skill.maxDamage == -1)
        {
            outCri = false;
            return NoDamage;
        }
        if (F.side == 1 && F.Core.Kind.IsStage) F.Core.score.DamageDone(roll);
        return roll;
    }

    /// <summary>What a blow of this fighter deals by its power alone, without buffs and luck.</summary>
    public (int Low, int High) GetBlow(Character F)
    {
        var power = F.Power * .005f;
        var (min, max) = DamageRange(F);
        return (min + skill.extraMinDamage + (int)(power * (min + skill.extraMaxDamage)), max + skill.extraMinDamage + (int)(power * (max + skill.extraMaxDamage)));
    }

    protected virtual (int Min, int Max) DamageRange(Character F) => (skill.minDamage, skill.maxDamage);

    int ChangeDamage(Character F, Character T, int damage)
    {
        if (damageChange is not var (type, share)) return damage;
        switch (type)
        {
            case DamageChangeType.SAME_CLASS:
                var same = T.fighter is { } other ? other.class_id == F.fighter?.class_id
                    : T.isMonsterFighter && T.GetFighterMonsterClassName().Equals(F.characterType.ToString(), StringComparison.OrdinalIgnoreCase);
                return same ? damage + (int)(share * damage) : damage;
            case DamageChangeType.DEBUFF_STACK:
                var debuffs = T.SelectBuffByType(false).Count;
                return debuffs == 0 ? 1 : damage + (int)(share * debuffs * damage);
            default:
                return damage + (int)(share * damage);
        }
    }

    /// <summary>Everybody who has marked the first target joins in; each blow but the last deals half.</summary>
    void PlayCombo(Character F, List<Character> targets, int damage, int accuracy, bool crit)
    {
        var casters = new List<Character>();
        var marked = targets.Find(target => target.buffList.Exists(IsMark));
        foreach (var buff in marked?.buffList ?? [])
            if (IsMark(buff) && F.Core.GetCharacterByID(buff.fromCharacterID) is { } caster && caster.side == F.side && caster != F && !casters.Contains(caster)) casters.Add(caster);
        var blows = casters.Count + 1;
        for (var i = 0; i < casters.Count; i++) casters[i].AttackCombo(skill, i + 1, blows);
        F.AttackCombo(skill, blows, blows);
        DealDamageEnemy(F, targets, damage, accuracy, crit, blows, "", casters);
        F.Core.sound.PlaySFX("GAME_COMBINATIONSTART");
        F.Core.sound.PlaySFX("GAME_ENTERING", .5f);

        static bool IsMark(Buff buff) => buff.buffType is BuffType.SetCombo or BuffType.Weakened or BuffType.Locked or BuffType.Stunned;
    }

    void CastUltimateMove(Character F, List<Character> targets)
    {
        var receivers = targets.Where(target => target != F).OrderBy(target => target.positionInTeam).ToList();
        F.StagingUltimateMove(skill, receivers.Count);
        foreach (var receiver in receivers)
        {
            receiver.attackDurationTime = skill.fxDuration;
            receiver.ReceiveBuffWithDelay(skill, 1.7f);
        }
        F.Core.sound.PlaySFX("GAME_COMBINATIONSTART");
        F.Core.sound.PlaySFX("GAME_ENTERING", .5f);
    }

    /// <summary>Several blows on each target. A missed target takes what the one before it was dealt.</summary>
    int DealDamageEnemy(Character A, List<Character> targets, int damage, int accuracy, bool crit, int blows, string element, List<Character> casters)
    {
        var core = A.Core;
        int carried = damage, best = 0;
        foreach (var T in targets.ToArray())
        {
            bool ownCrit = false, hit = false, dodged = false;
            if (CalculateHit(core, GetHitChance(A, T, accuracy)))
            {
                carried = CalculateDamage(A, out ownCrit);
                dodged = T.dodge > 0 && CalculateDodge(core, (int)T.dodge);
                hit = !dodged;
                if (dodged) carried = Miss;
            }
            if (carried != Miss) best = Math.Max(best, T.IsHasBuff(BuffType.Weakened) ? carried + (int)(.5f * carried) : carried);

            var dealt = carried;
            for (var blow = 1; blow <= blows; blow++)
            {
                var last = blow == blows;
                dealt = ChangeDamage(A, T, last ? carried : carried / 2);
                if (dealt > 0 && damageChange?.Type == DamageChangeType.DEBUFF_STACK) T.ClearAllDeBuff();
                best = Math.Max(best, dealt);
                dealt += ExtraDamage(dealt);
                T.ComboDamaged(blow, last, skill, dealt, last ? crit : ownCrit, Math.Max(0, skill.damageDelay), element);
                T.OnEnemyTurnEffect(hit, dodged, casters);
            }
            T.DecreaseNumberOfExpireBuff(BuffEvent.Damaged, dealt);
            if (dealt > 0) core.score.Hit(A, T, dealt, crit);
        }
        return best;
    }

    /// <summary>Stages a skill that deals no blow. What it does is up to the skill itself.</summary>
    public void CastBuff(Character F, List<Character> targets)
    {
        F.Core.skillUsed = skill;
        F.Core.skillUser = F;
        if (skill.skillType == SkillCore.SkillType.Ultimate || isSuperMove)
        {
            CastUltimateMove(F, targets);
            return;
        }
        F.CastBuff(skill);
        F.OnSelfTurnEffect(false, targets, skill.ID, true);
        foreach (var target in targets)
            if (target != F) target.ReceiveBuff(skill);
    }
}
