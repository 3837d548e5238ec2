using Dorvane.Rules.Battle.View;
using static Dorvane.Rules.Battle.Buff;

namespace Dorvane.Rules.Battle;

public abstract partial class SkillProcess
{
    /// <summary>What an attack returns when it hit nobody, and when the skill deals no damage at all.</summary>
    public const int Miss = -2, NoDamage = -1;

    const int SureAim = 50;

    /// <summary>Resolves and stages an attack, perhaps one that finishes a combination. Returns the damage of the last target, or <see cref="Miss"/>.</summary>
    public int DealDamage(Character attacker, List<Character> targets, BuffType? finisher = null)
    {
        var core = attacker.Core;
        var accuracy = GetAccuracy(attacker);
        core.skillUsed = skill;
        core.skillUser = attacker;

        // The first roll is the user's own: some skills need no more than that.
        var crit = false;
        var hits = CalculateHit(core, accuracy);
        var result = hits || finisher == BuffType.ExecuteCombo || attacker.isRaging ? CalculateDamage(attacker, out crit) : Miss;
        if (skill.useOnSide != SkillCore.SideName.Enemy) return result;

        var element = GetElement(attacker);
        if (finisher is not null && attacker.player.IsLedByPerson && targets.Exists(target => target.hasCombo(attacker.ID)))
        {
            PlayCombo(attacker, targets, result, accuracy, crit);
            attacker.DecreaseNumberOfExpireBuff(BuffEvent.Attack);
        }
        else if (IsGreat)
        {
            CastUltimateMove(attacker, targets);
            result = DealDamageEnemy(attacker, targets, result, accuracy, ref crit, 1, element, []);
        }
        else
        {
            attacker.Attack(skill);
            // The blow that uses a buff up still has it, and what it brings is for the next one.
            attacker.CountDown(BuffEvent.Attack);
            foreach (var target in targets.ToArray()) result = Strike(attacker, target, targets, accuracy, finisher, element, out crit);
            attacker.UpdateExpireBuff();
            attacker.isAttackMissed = result < 1;
        }

        attacker.OnSelfTurnEffect(false, targets, skill.ID, result > 0, crit);
        if (result > 0) attacker.GainFromPassives(PassiveBuff.PassiveBuffType.GainBuffWhenHit, null, result);
        return result;
    }

    /// <summary>Has the show of an ultimate, and deals its damage in one go.</summary>
    bool IsGreat => skill.skillType == SkillCore.SkillType.Ultimate || isSuperMove;

    /// <summary>In which element this fighter strikes with it.</summary>
    public string GetElement(Character attacker) => skill.element.Length > 0 ? skill.element : attacker.characterElement;

    int Strike(Character attacker, Character target, List<Character> targets, int accuracy, BuffType? finisher, string element, out bool crit)
    {
        var core = attacker.Core;
        var hit = CalculateHit(core, GetHitChance(attacker, target, accuracy));
        var dodged = false;
        if (attacker.isGuaranteeHit)
        {
            attacker.isGuaranteeHit = false;
            hit = true;
        }
        else if (hit && target.dodge > 0 && CalculateDodge(core, (int)target.dodge))
        {
            (hit, dodged) = (false, true);
        }

        var rolled = Miss;
        BuffType? combo = null;
        crit = false;
        if (finisher is not null || hit || attacker.isRaging)
        {
            rolled = CalculateDamage(attacker, out crit);
            if (FinishCombo(attacker, target, finisher, ref rolled)) combo = finisher;
        }
        var damage = Weaken(target, rolled);
        if (damage > 0) damage += attacker.GetExtraDamageOnAttack(damage, targets);
        var dealt = WithExtra(ChangeDamage(attacker, target, damage));
        target.Damaged(skill, dealt, crit, combo, element);
        target.OnEnemyTurnEffect(hit, dodged, [attacker]);
        if (dealt > 0 && damageChange?.Type == DamageChangeType.DEBUFF_STACK) target.ClearAllDeBuff();
        if (dealt > 0) core.CountHit(attacker, target, dealt, crit);
        Counter(attacker, target);

        if (crit) attacker.OnCritHit(rolled);
        else attacker.OnMissCri();
        if (crit && attacker.side == core.view.Side && core.Decoration.Next(0, 100) <= 30) core.sound.PlaySFX("GAME_INCREDIBLE", 2);
        target.DecreaseNumberOfExpireBuff(BuffEvent.Damaged, rolled);
        if (hit) target.GainFromPassives(PassiveBuff.PassiveBuffType.GainBuffWhenDamaged, attacker);
        return rolled;
    }

    /// <summary>A fighter that counters strikes back whether the blow reached it or not.</summary>
    void Counter(Character attacker, Character target)
    {
        if (!target.IsHasBuff(BuffType.Counter) || skill.Ignores(BuffType.Counter)) return;
        target.isCounter = true;
        var damage = (int)(target.Power / 10f * ((100 - attacker.defense) / 100));
        attacker.DamagedWithOutAttack(damage);
        attacker.Look.ShowLoss(damage, IFighterLook.LossKind.Counter);
        attacker.Look.ShowCounter(striking: false);
        target.Look.ShowCounter(striking: true);
    }

    /// <summary>Strengthens a blow against what team-mates have prepared. False when they haven't.</summary>
    static bool FinishCombo(Character attacker, Character target, BuffType? finisher, ref int damage)
    {
        var (first, second) = finisher switch
        {
            BuffType.ExecuteLockCombo => (Bonus(BuffType.SetCombo, 1.5f), Bonus(BuffType.Locked, 1.3f)),
            BuffType.ExecuteWeakCombo => (Bonus(BuffType.Weakened, 1.25f), 1),
            BuffType.ExecuteStunCombo => (Bonus(BuffType.Stunned, 1.3f), 1),
            _ => (1, 1),
        };
        if (first == 1 && second == 1) return false;
        damage = (int)((int)(damage * first) * second);
        damage += attacker.GetExtraDamageFromCombo(damage);
        return true;

        float Bonus(BuffType mark, float factor) => target.IsHasBuff(mark) ? factor : 1;
    }

    /// <summary>A weakened target takes half as much again.</summary>
    static int Weaken(Character target, int damage) => damage != Miss && target.IsHasBuff(BuffType.Weakened) ? damage + (int)(.5f * damage) : damage;

    /// <summary>Adds the share that items give the skill.</summary>
    int WithExtra(int dealt) => dealt > 0 ? dealt + (int)MathF.Round(skill.extraDamage * dealt) : dealt;

    static bool CalculateHit(PlayCore core, int chance) => core.dice.NextFloat() > 1 - chance * .01f;
    static bool CalculateDodge(PlayCore core, int chance) => chance >= core.dice.Next(1, 101);

    /// <summary>How often the fighter aims well now, in per cent: dust in the eyes takes a share of it.</summary>
    int GetAccuracy(Character attacker) => attacker.IsHasBuff(BuffType.Blinded) ? (100 - Character.GetBuffMagnitue(BuffType.Blinded)) * skill.accuracy / 100 : skill.accuracy;

    /// <summary>How often a blow of this fighter hits now, in per cent, whoever doesn't dodge. More than 100 is possible.</summary>
    public int ForeseeAccuracy(Character attacker) => GetAccuracy(attacker) + (attacker.IsHasBuff(BuffType.AccUp) ? SureAim : 0);

    public int GetHitChance(Character attacker, Character target, int _hitchance)
    {
        // Sure aim looks through every dodge.
        if (attacker.IsHasBuff(BuffType.AccUp)) return _hitchance + SureAim;
        if (target.IsHasBuff(BuffType.DodgeUpEx) && !skill.Ignores(BuffType.DodgeUpEx)) return _hitchance - 60;
        if (target.IsHasBuff(BuffType.DodgeUp) && !skill.Ignores(BuffType.DodgeUp)) return _hitchance - 40;
        return _hitchance;
    }

    bool CanBeCritical => skill.criticalChance is not (0 or -1);

    /// <summary>How often a blow of this fighter is critical now, in per cent. More than 100 is possible.</summary>
    public int GetCriticalChance(Character attacker) => !CanBeCritical ? 0
        // What an item adds for a turn is a part of the chance already, and counts twice.
        : skill.criticalChance + skill.extraCriticalChance + (attacker.IsHasBuff(BuffType.Crit) ? 100 : 0) + (int)attacker.criRate;

    /// <summary>The attacker's roll, before the target has its say.</summary>
    public int CalculateDamage(Character attacker, out bool crit)
    {
        crit = false;
        var (low, high) = GetBlow(attacker);
        var roll = Strengthen(attacker, attacker.Core.dice.Next(low, high));
        if (attacker.IsHasBuff(BuffType.Drain)) attacker.Heal(roll / 2, 0, true);

        if (CanBeCritical && (CalculateHit(attacker.Core, GetCriticalChance(attacker)) || attacker.isGuaranteeHit))
        {
            roll = (int)(roll * 1.3f);
            crit = true;
        }
        if (skill.minDamage == -1 || skill.maxDamage == -1)
        {
            crit = false;
            return NoDamage;
        }
        if (attacker.Core.Kind.IsStage) attacker.Core.GetTally(attacker.side).Score.DamageDone(roll);
        return roll;
    }

    /// <summary>What the attacker's buffs make of a blow, or its rage if it has none of them.</summary>
    public static int Strengthen(Character attacker, int blow)
    {
        if (attacker.IsHasBuff(BuffType.AttackUpEx)) return blow + (int)(.75f * blow);
        if (attacker.IsHasBuff(BuffType.AttackUp)) return blow + (int)(.5f * blow);
        if (attacker.IsHasBuff(BuffType.AttackDown)) return blow - (int)(.5f * blow);
        return attacker.GetPassiveBuff(PassiveBuff.PassiveBuffType.Rage) is { } rage ? blow + (int)(rage.magnitue / 100f * blow) : blow;
    }

    /// <summary>What a blow of this fighter deals by its power alone, without buffs and luck.</summary>
    public (int Low, int High) GetBlow(Character attacker)
    {
        var (power, extra) = (attacker.Power * .005f, GetExtraDamage(attacker));
        return (Grow(skill.minDamage + extra), Grow(skill.maxDamage + extra));

        // Items raise both ends alike for a turn: what they add to the least damage counts in full, what they add to the most only as the fighter's power repeats it.
        int Grow(int damage) => damage + skill.extraMinDamage + (int)(power * (damage + skill.extraMaxDamage));
    }

    /// <summary>What a blow of this fighter deals now, without luck: before a target has its say, or what this one loses.</summary>
    public (int Low, int High) Foresee(Character attacker, Character? target = null)
    {
        var (low, high) = GetBlow(attacker);
        return (Deal(low), Deal(high));

        int Deal(int blow)
        {
            var damage = Strengthen(attacker, blow);
            if (target is null) return WithExtra(damage);
            if (!IsGreat) damage = Weaken(target, damage);
            return target.Withstand(WithExtra(ChangeDamage(attacker, target, damage)), skill, GetElement(attacker));
        }
    }

    /// <summary>What the skill makes of a blow by who takes it. A miss stays a miss.</summary>
    int ChangeDamage(Character attacker, Character target, int damage)
    {
        if (damage < 0 || damageChange is not var (type, share)) return damage;
        switch (type)
        {
            case DamageChangeType.SAME_CLASS:
                var same = target.fighter is { } other ? other.class_id == attacker.fighter?.class_id
                    : target.isMonsterFighter && target.GetFighterMonsterClassName().Equals(attacker.characterType.ToString(), StringComparison.OrdinalIgnoreCase);
                return same ? damage + (int)(share * damage) : damage;
            case DamageChangeType.DEBUFF_STACK:
                var debuffs = target.SelectBuffByType(false).Count;
                return debuffs == 0 ? 1 : damage + (int)(share * debuffs * damage);
            default:
                return damage + (int)(share * damage);
        }
    }

    /// <summary>Everybody who has marked the first target strikes once, and the attacker once more; each blow but the last deals half.</summary>
    void PlayCombo(Character attacker, List<Character> targets, int damage, int accuracy, bool crit)
    {
        var casters = new List<Character>();
        var marked = targets.Find(target => target.buffList.Exists(IsMark));
        foreach (var buff in marked?.buffList ?? [])
            if (IsMark(buff) && attacker.Core.GetCharacterByID(buff.fromCharacterID) is { } caster && caster.side == attacker.side && !casters.Contains(caster))
                casters.Add(caster);
        // Its own two blows follow one another.
        if (casters.Remove(attacker)) casters.Add(attacker);
        var blows = casters.Count + 1;
        for (var i = 0; i < casters.Count; i++) casters[i].AttackCombo(skill, i + 1, blows);
        attacker.AttackCombo(skill, blows, blows);
        DealDamageEnemy(attacker, targets, damage, accuracy, ref crit, blows, "", casters);
        attacker.Core.sound.PlaySFX("GAME_COMBINATIONSTART");
        attacker.Core.sound.PlaySFX("GAME_ENTERING", .5f);

        static bool IsMark(Buff buff) => buff.buffType is BuffType.SetCombo or BuffType.Weakened or BuffType.Locked or BuffType.Stunned;
    }

    void CastUltimateMove(Character user, List<Character> targets)
    {
        var receivers = targets.Where(target => target != user).OrderBy(target => target.positionInTeam).ToList();
        user.StagingUltimateMove(skill, receivers.Count);
        foreach (var receiver in receivers)
        {
            receiver.attackDurationTime = skill.fxDuration;
            receiver.ReceiveBuffWithDelay(skill, ActionShow.Announcement);
        }
        user.Core.sound.PlaySFX("GAME_COMBINATIONSTART");
        user.Core.sound.PlaySFX("GAME_ENTERING", .5f);
    }

    /// <summary>Several blows on each target. A missed target takes what the one before it was dealt, critical or not.</summary>
    int DealDamageEnemy(Character attacker, List<Character> targets, int damage, int accuracy, ref bool crit, int blows, string element, List<Character> casters)
    {
        var core = attacker.Core;
        int carried = damage, best = 0;
        foreach (var target in targets.ToArray())
        {
            bool hit = false, dodged = false;
            if (CalculateHit(core, GetHitChance(attacker, target, accuracy)))
            {
                carried = CalculateDamage(attacker, out crit);
                dodged = target.dodge > 0 && CalculateDodge(core, (int)target.dodge);
                hit = !dodged;
                if (dodged) (carried, crit) = (Miss, false);
            }
            best = Math.Max(best, Weaken(target, carried));

            var dealt = carried;
            for (var blow = 1; blow <= blows; blow++)
            {
                var last = blow == blows;
                dealt = ChangeDamage(attacker, target, last ? carried : carried / 2);
                if (dealt > 0 && damageChange?.Type == DamageChangeType.DEBUFF_STACK) target.ClearAllDeBuff();
                best = Math.Max(best, dealt);
                dealt = WithExtra(dealt);
                target.ComboDamaged(blow, last, skill, dealt, crit, Math.Max(0, skill.damageDelay), element);
                target.OnEnemyTurnEffect(hit, dodged, casters);
            }
            target.DecreaseNumberOfExpireBuff(BuffEvent.Damaged, dealt);
            if (dealt > 0) core.CountHit(attacker, target, dealt, crit);
        }
        return best;
    }

    /// <summary>Stages a skill that deals no blow. What it does is up to the skill itself.</summary>
    public void CastBuff(Character user, List<Character> targets)
    {
        user.Core.skillUser = user;
        if (IsGreat)
        {
            CastUltimateMove(user, targets);
            return;
        }
        user.CastBuff(skill);
        user.OnSelfTurnEffect(false, targets, skill.ID, true);
        foreach (var target in targets)
            if (target != user) target.ReceiveBuff(skill);
    }
}
