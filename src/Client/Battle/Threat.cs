using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>A coming blow that somebody of the player's team has to be saved from: a <see cref="Danger"/> takes the last HP, a <see cref="ComingStun"/> the next turn.</summary>
public abstract record Threat(Character Striker, SkillCore.Skill Blow, Character Victim)
{
    /// <summary>The chance of an answer that needs no luck, in per cent.</summary>
    public const int Sure = 100;

    /// <summary>The chance that an answer works, in per cent. What is done for the own team always does.</summary>
    public int ForeseeChance(Character fighter, Choice answer)
    {
        if (fighter.FindSkill(answer.Skill) is not { } skill || !answer.Targets.Contains(Striker.ID)) return Sure;
        var hit = skill.maxDamage > 0 ? Advice.ForeseeHit(fighter, skill, Striker) : Sure;
        var (low, high) = skill.maxDamage > 0 ? skill.skillProcess.Foresee(fighter, Striker) : default;
        var beats = !Striker.FallsTo(high) ? 0 : Striker.FallsTo(low) ? Sure : Sure * (high - Striker.HP + 1) / (high - low + 1);
        var hinders = skill.ComingIcons.Where(icon => icon.Target == Buff.BuffTargetType.Enemy && Hinders(icon.Type)).Select(icon => Striker.ForeseeBuff(icon.Type)).DefaultIfEmpty().Max() * SkillWords.ChanceOn(Striker, skill) / Sure;
        return hit * Math.Max(beats, hinders) / Sure;
    }

    /// <summary>An effect on the enemy prevents the blow.</summary>
    protected bool Hinders(Buff.BuffType effect) => Striker.HeavyBlow > 0 && BuffKind.Of(effect).IsDebuff || Striker.IsGullible && effect == Buff.BuffType.Blinded
        || effect == Buff.BuffType.Stunned || effect == Buff.BuffType.Disarm && Blow.skillAttackType == SkillCore.SkillAttackType.Attack;
}
