using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Battle;

public sealed partial class Character
{
    /// <summary>The effect of the element wheel on the last hit: empty, the attacker's element if it is strong, or "RESIST".</summary>
    public string elementEffect = "";

    /// <summary>Damage of the last hit in this turn, whether it was critical, and the HP before it.</summary>
    public (int Damage, bool IsCritical, int Before)? LastHit { get; internal set; }

    /// <summary>The effect of the element wheel on a hit: empty, the attacker's element if it is strong, or "RESIST".</summary>
    public string GetElementEffect(string attackerElement)
    {
        if (attackerElement == characterElement || !MasterElementData.IsBattleElement(attackerElement)
            || !MasterElementData.IsBattleElement(characterElement)) return "";
        var row = MasterElementData.Find(attackerElement)!;
        return row.Strong.Contains(characterElement) ? attackerElement : row.Weak.Contains(characterElement) ? "RESIST" : "";
    }

    /// <summary>The damage that is left after element, shields, barrier, immunity and protection.</summary>
    /// <param name="gained">A shield or a barrier that the fighter doesn't have yet.</param>
    public int Withstand(int damage, SkillCore.Skill skill, string attackElement, Buff.BuffType? gained = null)
    {
        // Strong elements deal a fifth more, weak ones a fifth less.
        var share = (int)MathF.Round(damage / 100f * 20);
        damage += GetElementEffect(attackElement) switch { "" => 0, "RESIST" => -share, _ => share };
        if (damage <= 0) return damage;
        damage -= (int)(damage * ShareOfShield(skill, gained));
        if (IsHasBuff(Buff.BuffType.Barrier) || gained == Buff.BuffType.Barrier) damage = 0;
        if (damage > 0 && IsHasBuff(Buff.BuffType.Immune) && !skill.Ignores(Buff.BuffType.Immune)) damage = 1;
        if (FrontLineProtection + protection is > 0 and var kept) damage -= (int)(damage * (kept / 100f));
        return damage;
    }

    /// <summary>The part of a hit that a shield keeps off, or else the rage of a full spirit.</summary>
    /// <param name="skill">Some go through shields. Null for a plain hit.</param>
    float ShareOfShield(SkillCore.Skill? skill, Buff.BuffType? gained = null)
    {
        if (Holds(Buff.BuffType.ShieldEx)) return BuffKind.Of(Buff.BuffType.ShieldEx).Share;
        if (Holds(Buff.BuffType.Shield)) return BuffKind.Of(Buff.BuffType.Shield).Share;
        return GetPassiveBuff(PassiveBuff.PassiveBuffType.Rage) is { } rage ? rage.magnitue / 100f : 0;

        bool Holds(Buff.BuffType shield) => (IsHasBuff(shield) || shield == gained) && skill?.Ignores(shield) != true;
    }

    bool HasShield(Buff.BuffType? gained = null) => gained is Buff.BuffType.Shield or Buff.BuffType.ShieldEx || IsHasBuff(Buff.BuffType.Shield) || IsHasBuff(Buff.BuffType.ShieldEx);

    /// <summary>How much of a plain hit is kept off now, in per cent.</summary>
    public float Defences => IsHasBuff(Buff.BuffType.Barrier) || IsHasBuff(Buff.BuffType.Immune) ? 100 : 100 - (1 - ShareOfShield(skill: null)) * (100 - Math.Max(0, FrontLineProtection + protection));

    /// <summary>This damage beats the fighter, instead of bringing it into last stand.</summary>
    public bool FallsTo(int damage) => damage > 0 && damage >= HP && (!hasLastStand || lastStand);

    /// <summary>Takes a hit off the fighter's HP, unless a guard stops it. Returns the damage.</summary>
    int TakeDamage(int damage, SkillCore.Skill skill, string attackElement, out bool deadly)
    {
        elementEffect = GetElementEffect(attackElement);
        damage = isGuarded ? 0 : Withstand(damage, skill, attackElement);
        if (damage > 0 && HasShield()) _isHelped = true;

        // In last stand any hit is deadly, even one without damage, and so are the later blows of the same attack.
        deadly = hasLastStand ? lastStand && damage >= 0 && HP < 2 && !isGuarded : damage >= HP;
        if (damage > 0) HP -= damage;
        if (HP < 1)
        {
            HP = 0;
            if (hasLastStand && !lastStand)
            {
                EnterLastStand();
                Core.sound.PlayGamePlaySound("SND_Status_Last Stand");
            }
        }
        if (deadly) HP = 0;
        HP = Math.Min(HP, maxHP);
        Core.log?.SaveLogFighter(ID, damage == SkillProcess.Miss ? $"{skill.ID} misses" : $"{skill.ID} takes {damage}, {HP} HP left");
        return damage;
    }

    /// <summary>Takes a hit or a miss, and shows the reaction.</summary>
    public void Damaged(SkillCore.Skill skill, int SetDamage, bool SetCri, Buff.BuffType? comboType, string attackElement)
    {
        var before = HP;
        var taken = TakeDamage(SetDamage, skill, attackElement, out var deadly);
        LastHit = (taken, SetCri, before);
        Stagger(skill, new(taken, SetCri, deadly, true, comboType, elementEffect, skill.Landing));
    }

    /// <summary>Takes one of several hits. HP falls at once, the reaction is shown when the blow lands.</summary>
    public void ComboDamaged(int queue, bool isLastAttack, SkillCore.Skill skill, int SetDamage, bool SetCri, float delayTextDamaged, string attackElement)
    {
        var before = HP;
        var taken = TakeDamage(SetDamage, skill, attackElement, out var deadly);
        LastHit = (taken, SetCri, before);
        var hit = new IFighterLook.Hit(taken, SetCri, deadly, isLastAttack, null, elementEffect, skill.Landing + delayTextDamaged);
        Core.clock.After(this, ActionShow.SetsOut(queue), () => Stagger(skill, hit));
    }

    void Stagger(SkillCore.Skill skill, IFighterLook.Hit hit)
    {
        if (moveState is MoveState.Dying or MoveState.Death) return;
        if (hit.Critical) Core.fighterCritical++;
        ChangeSkin(hit.Damage);
        if (!isGuarded) Look.ShowHit(hit);
        if (IsHasBuff(Buff.BuffType.Provoked) && !skill.Ignores(Buff.BuffType.Provoked)) ShowTrait(Trait.TraitType.PROVOKED);
        else if (isGuarded) ShowTrait(Trait.TraitType.GUARDED);
        else if ((IsHasBuff(Buff.BuffType.Shield) || IsHasBuff(Buff.BuffType.ShieldEx)) && !skill.skillProcess.BreaksShields) ShowTrait(Trait.TraitType.SHIELD);
        Look.SetAnimation(hit.Damage < 1 ? Pose.OneFrameIdle : Pose.Damaged, skill.Landing);
        Look.ShowSkill(skill, received: true);
        Look.Refresh();
        // A fighter that is acting must finish its action, because that ends the turn.
        if (IsActing) return;
        Glide(MoveState.ToDamaged, Field.DamagePoint(side, positionInTeam, size));
    }

    /// <summary>Changes the body of a boss when one more such hit would take it below the next mark. A big hit can skip one, and none comes back.</summary>
    void ChangeSkin(int damage)
    {
        if (extraSkin is null) return;
        foreach (var skin in extraSkin.OrderBy(skin => skin.HP))
        {
            if (skin.monsterID == monsterID) return;
            if (skin.HP <= HP - damage) continue;
            UpdateNewSkin(skin.monsterID);
            return;
        }
    }

    public void UpdateNewSkin(string monsterId)
    {
        if (monsterID == monsterId) return;
        monsterID = monsterId;
        Look.ChangeBody(monsterId);
    }
}
