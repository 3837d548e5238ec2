using Dorvane.Rules.Battle.View;
using static Dorvane.Rules.Battle.Buff;

namespace Dorvane.Rules.Battle;

public abstract partial class SkillProcess
{
    /// <summary>The results of an attack that has hit no target, and of a skill without damage.</summary>
    public const int Miss = -2, NoDamage = -1;

    /// <summary>How many times the damage a critical hit deals.</summary>
    public const float CriticalFactor = 1.3f;

    /// <summary>Whether the current attack has hit any target. The attacker's stones react to that.</summary>
    bool _hasHit, _hasHitCritically;

    /// <summary>Resolves and stages an attack, perhaps one that finishes a combination. Returns the damage to the last target, or <see cref="Miss"/>.</summary>
    public int DealDamage(Character attacker, List<Character> targets, BuffType? finisher = null)
    {
        var core = attacker.Core;
        var accuracy = GetAccuracy(attacker);
        core.skillUsed = skill;
        core.skillUser = attacker;
        _hasHit = _hasHitCritically = false;

        // The first roll belongs to the user. Skills for its own side need no other.
        var crit = false;
        var hits = CalculateHit(core, accuracy);
        var result = hits || finisher == BuffType.ExecuteCombo || HitsInRage(attacker) ? CalculateDamage(attacker, out crit) : Miss;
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
            result = DealDamageEnemy(attacker, targets, result, accuracy, crit, 1, element, []);
        }
        else
        {
            attacker.Attack(skill);
            // Buffs that this attack uses up still apply to it. Buffs that it brings start with the next one.
            attacker.CountDown(BuffEvent.Attack);
            foreach (var target in targets.ToArray()) result = Strike(attacker, target, targets, accuracy, finisher, element);
            attacker.UpdateExpireBuff();
            attacker.isAttackMissed = result < 1;
        }

        attacker.OnSelfTurnEffect(false, targets, skill.ID, _hasHit, _hasHitCritically);
        if (result > 0) attacker.GainFromPassives(PassiveBuff.PassiveBuffType.GainBuffWhenHit, null, result);
        return result;
    }

    /// <summary>Staged like an ultimate, with all damage dealt at once.</summary>
    bool IsGreat => skill.skillType == SkillCore.SkillType.Ultimate || isSuperMove;

    /// <summary>The element in which this fighter attacks with the skill.</summary>
    public string GetElement(Character attacker) => skill.element.Length > 0 ? skill.element : attacker.characterElement;

    int Strike(Character attacker, Character target, List<Character> targets, int accuracy, BuffType? finisher, string element)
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
        var crit = false;
        if (finisher is not null || hit || HitsInRage(attacker))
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
        CountHit(attacker, target, dealt, crit);
        Counter(attacker, target);

        if (crit) attacker.OnCritHit(rolled);
        else attacker.OnMissCri();
        if (crit && attacker.side == core.view.Side && core.Decoration.Next(0, 100) <= 30) core.sound.PlaySFX("GAME_INCREDIBLE", 2);
        target.DecreaseNumberOfExpireBuff(BuffEvent.Damaged, rolled);
        if (hit) target.GainFromPassives(PassiveBuff.PassiveBuffType.GainBuffWhenDamaged, attacker);
        return rolled;
    }

    void CountHit(Character attacker, Character target, int dealt, bool crit)
    {
        if (dealt < 1) return;
        (_hasHit, _hasHitCritically) = (true, _hasHitCritically || crit);
        attacker.Core.CountHit(attacker, target, dealt, crit);
    }

    /// <summary>A countering fighter strikes back whether it was hit or not.</summary>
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

    /// <summary>Increases the damage to a target that team-mates have prepared. Returns false if it isn't prepared.</summary>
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

    /// <summary>Weakened targets take more.</summary>
    static int Weaken(Character target, int damage) => damage != Miss && target.IsHasBuff(BuffType.Weakened) ? damage + (int)(BuffKind.Of(BuffType.Weakened).Share * damage) : damage;

    /// <summary>Adds the bonus from items.</summary>
    int WithExtra(int dealt) => dealt > 0 ? dealt + (int)MathF.Round(skill.extraDamage * dealt) : dealt;

    static bool CalculateHit(PlayCore core, int chance) => core.dice.NextFloat() > 1 - chance * .01f;
    static bool CalculateDodge(PlayCore core, int chance) => chance >= core.dice.Next(1, 101);

    /// <summary>Blows in a rage always hit, except those of a blinded gullible enemy.</summary>
    static bool HitsInRage(Character attacker) => attacker.isRaging && !(attacker.IsGullible && attacker.IsHasBuff(BuffType.Blinded));

    /// <summary>Accuracy in per cent, lowered while the fighter is blinded.</summary>
    int GetAccuracy(Character attacker) => attacker.HeavyBlow > 0 ? 100
        : !attacker.IsHasBuff(BuffType.Blinded) ? skill.accuracy
        : attacker.IsGullible ? 0 : (100 - BuffKind.Of(BuffType.Blinded).Magnitude) * skill.accuracy / 100;

    /// <summary>The chance to hit a target that doesn't dodge, in per cent. Can be more than 100.</summary>
    public int ForeseeAccuracy(Character attacker) => GetAccuracy(attacker) + (attacker.IsHasBuff(BuffType.AccUp) ? BuffKind.Of(BuffType.AccUp).Magnitude : 0);

    /// <summary>The chance to hit this target, in per cent, with all that lets it dodge.</summary>
    public int ForeseeHit(Character attacker, Character target)
    {
        var (isCombination, accuracy) = (IsJoined(attacker, target), GetAccuracy(attacker));
        var dodged = Math.Clamp((int)target.dodge, 0, 100);
        var hit = Math.Clamp(GetHitChance(attacker, target, accuracy), 0, 100);
        if (!IsGreat && !isCombination) return attacker.isGuaranteeHit || HitsInRage(attacker) ? 100 : hit * (100 - dodged) / 100;
        // A great move that misses still deals the damage of its first roll, unless the target dodges.
        var first = isCombination || HitsInRage(attacker) ? 100 : Math.Clamp(accuracy, 0, 100);
        return (hit * (100 - dodged) + (100 - hit) * first) / 100;
    }

    public int GetHitChance(Character attacker, Character target, int _hitchance)
    {
        if (target.IsGullible && skill.BringsDebuff) return 100;
        // AccUp ignores every dodge.
        if (attacker.IsHasBuff(BuffType.AccUp)) return _hitchance + BuffKind.Of(BuffType.AccUp).Magnitude;
        if (target.IsHasBuff(BuffType.DodgeUpEx) && !skill.Ignores(BuffType.DodgeUpEx)) return _hitchance - BuffKind.Of(BuffType.DodgeUpEx).Magnitude;
        if (target.IsHasBuff(BuffType.DodgeUp) && !skill.Ignores(BuffType.DodgeUp)) return _hitchance - BuffKind.Of(BuffType.DodgeUp).Magnitude;
        return _hitchance;
    }

    bool CanBeCritical => skill.criticalChance is not (0 or -1);

    /// <summary>The chance of a critical hit, in per cent. Can be more than 100.</summary>
    public int GetCriticalChance(Character attacker) => !CanBeCritical || attacker.HeavyBlow > 0 ? 0
        // criticalChance already includes an item's bonus for a turn, so that counts twice.
        : skill.criticalChance + skill.extraCriticalChance + (attacker.IsHasBuff(BuffType.Crit) ? BuffKind.Of(BuffType.Crit).Magnitude : 0) + (int)attacker.criRate;

    /// <summary>Rolls the damage of an attack, before the target's defences.</summary>
    public int CalculateDamage(Character attacker, out bool crit)
    {
        crit = false;
        var (low, high) = GetBlow(attacker);
        var roll = Strengthen(attacker, attacker.Core.dice.Next(low, high));
        if (attacker.IsHasBuff(BuffType.Drain)) attacker.Heal(roll / 2, 0, true);

        if (CanBeCritical && (CalculateHit(attacker.Core, GetCriticalChance(attacker)) || attacker.isGuaranteeHit))
        {
            roll = (int)(roll * CriticalFactor);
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

    /// <summary>Applies the attacker's damage buffs, or its rage if it has none of them.</summary>
    public static int Strengthen(Character attacker, int blow) => FindDamageBuff(attacker) switch
    {
        BuffType.AttackDown => blow - (int)(BuffKind.Of(BuffType.AttackDown).Share * blow),
        { } raise => blow + (int)(BuffKind.Of(raise).Share * blow),
        null => attacker.GetPassiveBuff(PassiveBuff.PassiveBuffType.Rage) is { } rage ? blow + (int)(rage.magnitue / 100f * blow) : blow,
    };

    /// <summary>The buff that raises or lowers the fighter's damage now. Of several, only one counts.</summary>
    public static BuffType? FindDamageBuff(Character attacker)
    {
        foreach (var buff in (ReadOnlySpan<BuffType>)[BuffType.AttackUpEx, BuffType.AttackUp, BuffType.AttackDown])
            if (attacker.IsHasBuff(buff)) return buff;
        return null;
    }

    /// <summary>The damage range from the fighter's power alone, without buffs and chance.</summary>
    /// <param name="gained">A shield that the target could have by then.</param>
    /// <param name="growth">What the skill will have grown by.</param>
    public (int Low, int High) GetBlow(Character attacker, BuffType? gained = null, int growth = 0)
    {
        if (attacker.ForeseeHeavyBlow(gained) is > 0 and var heavy && skill.DealsDamage) return (heavy, heavy);
        var (power, extra) = (attacker.Power * .005f, GetExtraDamage(attacker) + growth);
        return (Grow(skill.minDamage + extra), Grow(skill.maxDamage + extra));

        // Items raise both ends equally for a turn: a bonus to the minimum counts in full, a bonus to the maximum only multiplied by the fighter's power.
        int Grow(int damage) => damage + skill.extraMinDamage + (int)(power * (damage + skill.extraMaxDamage));
    }

    /// <summary>The damage range of an attack now, without chance. With a target, its defences are included.</summary>
    /// <param name="gained">A shield or a barrier that the target could have by then.</param>
    public (int Low, int High) Foresee(Character attacker, Character? target = null, BuffType? gained = null)
    {
        var (low, high) = GetBlow(attacker, gained, target is null ? 0 : GetGrowth(target));
        return (Deal(low), Deal(high));

        int Deal(int blow)
        {
            var damage = Strengthen(attacker, blow);
            if (target is null) return WithExtra(damage);
            // A combination has no element.
            if (IsJoined(attacker, target)) return FindMarkers(attacker, target).Count * Lose(attacker, target, damage / 2, "", gained) + Lose(attacker, target, damage, "", gained);
            return Lose(attacker, target, IsGreat ? damage : Weaken(target, damage), GetElement(attacker), gained);
        }
    }

    /// <summary>What a target loses by the blows of a team combination before the last one, at most with a critical hit. 0 for all other attacks.</summary>
    public (int Low, int High) ForeseeJoined(Character attacker, Character target)
    {
        if (!IsJoined(attacker, target)) return default;
        var ((low, high), blows) = (GetBlow(attacker), FindMarkers(attacker, target).Count);
        return (Deal(low, 1), Deal(high, GetCriticalChance(attacker) > 0 ? CriticalFactor : 1));

        int Deal(int blow, float factor) => blows * Lose(attacker, target, (int)(Strengthen(attacker, blow) * factor) / 2, "");
    }

    /// <summary>Others strike along.</summary>
    bool IsJoined(Character attacker, Character target) => CallsMarkers && attacker.player.IsLedByPerson && target.hasCombo(attacker.ID);

    int Lose(Character attacker, Character target, int damage, string element, BuffType? gained = null) => target.Withstand(WithExtra(ChangeDamage(attacker, target, damage)), skill, element, gained);

    /// <summary>Applies the skill's own change of damage for this target. A miss stays a miss.</summary>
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

    /// <summary>Each fighter that has marked the target strikes once, and then the attacker. Every blow but the last deals half.</summary>
    void PlayCombo(Character attacker, List<Character> targets, int damage, int accuracy, bool crit)
    {
        var marked = targets.Find(static target => target.buffList.Exists(IsMark));
        var casters = marked is null ? [] : FindMarkers(attacker, marked);
        // If the attacker has marked the target too, its two blows follow each other.
        if (casters.Remove(attacker)) casters.Add(attacker);
        var blows = casters.Count + 1;
        for (var i = 0; i < casters.Count; i++) casters[i].AttackCombo(skill, i + 1, blows);
        attacker.AttackCombo(skill, blows, blows);
        DealDamageEnemy(attacker, targets, damage, accuracy, crit, blows, "", casters);
        attacker.Core.sound.PlaySFX("GAME_COMBINATIONSTART");
        attacker.Core.sound.PlaySFX("GAME_ENTERING", .5f);
    }

    /// <summary>Those on the attacker's side who have marked this target for a team combination.</summary>
    public static List<Character> FindMarkers(Character attacker, Character target)
    {
        var markers = new List<Character>();
        foreach (var buff in target.buffList)
            if (IsMark(buff) && attacker.Core.GetCharacterByID(buff.fromCharacterID) is { } marker && marker.side == attacker.side && !markers.Contains(marker))
                markers.Add(marker);
        return markers;
    }

    /// <summary>Whether the fighter who has given this buff joins a team combination, see <see cref="Character.hasCombo"/>.</summary>
    protected static bool IsMark(Buff buff) => buff.buffType is BuffType.SetCombo or BuffType.Weakened or BuffType.Locked or BuffType.Stunned;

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

    /// <summary>Deals several blows to each target. A missed target takes the damage of the one before it, critical or not.</summary>
    int DealDamageEnemy(Character attacker, List<Character> targets, int damage, int accuracy, bool crit, int blows, string element, List<Character> casters)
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
            CountHit(attacker, target, dealt, crit);
        }
        return best;
    }

    /// <summary>Stages a skill without damage. The skill's own steps apply its effects.</summary>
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
