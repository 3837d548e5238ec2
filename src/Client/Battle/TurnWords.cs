/*
 * Words an enemy's coming turn as one line of marked-up text, and separately a hint at how to
 * counter it. Say takes the first pattern that fits, so an attack is told before a change, a heal
 * or any other skill. After the targets of an attack come damage and effects, which bring their
 * own leading comma or are empty.
 */
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>Says what an enemy is about to do, and what would stop it.</summary>
sealed class TurnWords(BattleWorld world)
{
    /// <summary>"perhaps Punch on Anvil, 7-12 DMG, can stun".</summary>
    /// <param name="hasDamage">False in the lesson's practice, where the strength of a blow is felt rather than counted.</param>
    public string Say(ComingTurn turn, bool hasDamage = true) => (turn.IsUnsure ? "perhaps " : "") + turn switch
    {
        { Skill: { } blow, IsAttack: true } => $"{world.NameOf(turn.Striker, blow)} on {SayWhom(turn.Targets)}{(hasDamage ? SayDamage(turn) : "")}{SayEffects(turn, blow)}",
        { HasChange: true } when !(turn.Patients is [var patient] && patient != turn.Striker) => $"{turn.Skill!.name} <color=bad>({turn.TellChange(world.NameOf)})</color>",
        { Skill: { } heal, Patients.Count: > 0 } => SayHeal(turn, heal),
        { Skill: { } other } => other.name,
        _ => turn.Striker.IsHasBuff(Buff.BuffType.Stunned) ? "stunned" : "no attack",
    };

    /// <summary>
    /// Three targets give "3 of you", two give both names joined by "and".
    /// </summary>
    public string SayWhom(List<Character> targets) => targets.Count > 2 ? $"{targets.Count} of you" : string.Join(" and ", targets.Select(world.NameOf));

    static string SayDamage(ComingTurn turn)
    {
        if (turn.Chance <= 0) return ", <color=good>will miss</color>";
        var misses = turn.Chance < 100 ? $", <color=good>{100 - turn.Chance}% to miss</color>" : "";
        // Only a single loss gets a number. With several losses, or one of no HP, just the chance
        // to miss is told.
        if (turn.Losses is not [var (target, loss)] || loss.High <= 0) return misses;
        // Damage goes in front of the miss part: a loss of 7 to 12 at a chance of 80 reads ", 7-12
        // DMG, 20% to miss".
        return misses.Insert(0, loss.High == 1 && target.IsHasBuff(Buff.BuffType.Immune) ? ", who is immune"
            : loss.Low >= target.maxHP ? ", takes all HP" : $", {SkillWords.Range(loss)} DMG");
    }

    /// <summary>What can cost the victim its next turn, unless the blow misses, or what comes in place of a blow.</summary>
    string SayEffects(ComingTurn turn, SkillCore.Skill blow) => turn.Chance <= 0 ? ""
        : (turn.HasChange ? $", {turn.TellChange(world.NameOf)}" : "") + (turn.Stunned.Count > 0 ? ", can stun" : "")
        + (turn.Displaced is [var victim, ..] ? $", {(blow.Pushes ? "pushes" : "pulls")} {(turn.Targets.Count > 1 ? world.NameOf(victim) + " " : "")}out of place" : "");

    string SayHeal(ComingTurn turn, SkillCore.Skill heal)
    {
        var whom = turn.Patients is not [var only] ? $"{turn.Patients.Count} enemies" : only == turn.Striker ? "itself" : world.NameOf(only);
        // The points are those of the first patient. Say calls this only when there is one.
        return $"<color=bad>{heal.name} heals {whom}{(heal.skillProcess.GetHeal(turn.Striker, turn.Patients[0]) is > 0 and var points ? $", +{points} HP" : "")}</color>";
    }

    /// <summary>
    /// Needs at least one target, and also a skill unless HeavyBlow is above 0.
    /// </summary>
    public string SayWhatHelps(ComingTurn turn)
    {
        var (striker, skill, targets) = turn;
        var (name, victim) = (world.NameOf(striker), world.NameOf(targets[0]));
        if (striker.HeavyBlow > 0)
            return !turn.IsDeadly ? $"Halved by your help, so {victim} survives."
                : $"Heal or shield {victim}{(striker.AimsFirmly ? $". {name} resists debuffs" : $", or use any debuff on {name}")}.";
        // An attack by a gullible striker gives "beat, blind, stun or disarm". Without either it
        // is "beat or stun".
        var ways = skill!.skillAttackType == SkillCore.SkillAttackType.Attack ? ", stun or disarm" : " or stun";
        return $"To stop it, beat{(striker.IsGullible ? ", blind" : "")}{ways} {name} first.";
    }
}
