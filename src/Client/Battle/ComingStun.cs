using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>The next stun of this round, even if other enemies act before it, and what the player's team can still do about it.</summary>
public sealed record ComingStun(Character Striker, SkillCore.Skill Blow, Character Victim) : Threat(Striker, Blow, Victim)
{
    /// <summary>Looks ahead from the turn of one of the player's fighters. Null if nobody is about to be stunned.</summary>
    public static ComingStun? Find(Character fighter)
    {
        foreach (var attack in ComingTurn.FindAttacks(fighter))
            if (attack is { Chance: > 0, Stunned: [var victim, ..] }) return new(attack.Striker, attack.Skill!, victim);
        return null;
    }

    /// <summary>"Suspicious Potion prevents that": the surest skill of this turn. Null if there is none.</summary>
    /// <param name="busy">A skill that is aimed at somebody else.</param>
    public (string Text, SkillCore.Skill Own)? SayWhatHelps(Character fighter, SkillCore.Skill? busy)
    {
        var skills = fighter.player.GetOfferedSkills(fighter).Where(skill => skill != busy && fighter.player.GetRefusal(fighter, skill).Length == 0).OrderBy(static skill => skill.magnitue4).ToList();
        if (skills.Find(skill => Reaches(fighter, skill) && Stops(fighter, skill)) is { } stop) return ($"{stop.name} can prevent that", stop);
        if (skills.Find(skill => Wards(fighter, skill) < Risk) is { } ward) return ($"{ward.name} makes that {SayOdds(Wards(fighter, ward))}", ward);
        if (skills.Find(skill => Reaches(fighter, skill) && Advice.Brings(skill, Buff.BuffType.Blinded, Striker)) is { } veil) return ($"{veil.name} {(IsSure(fighter, veil) ? "prevents" : "can prevent")} that", veil);
        return null;
    }

    bool IsSure(Character helper, SkillCore.Skill skill) => ForeseeChance(helper, Choice.Use(helper, skill, [Striker])) == Sure;

    /// <summary>"   Stun 4 times less likely": what a skill does against it on these targets. Empty if it doesn't help.</summary>
    public string SayWhatItDoes(Character fighter, SkillCore.Skill skill, IReadOnlyCollection<Character> targets) =>
        targets.Contains(Victim) && Wards(fighter, skill) is var risk && risk < Risk ? $"   <color=good>Stun {SayOdds(risk)}</color>" : "";

    string SayOdds(int risk) => risk == 0 ? "impossible" : $"{MathF.Round(Risk / (float)risk)} times less likely";

    /// <summary>The chance in per cent that the victim doesn't resist.</summary>
    int Risk => Victim.ForeseeBuff(Buff.BuffType.Stunned);

    /// <summary>The same once a skill has helped the victim.</summary>
    int Wards(Character helper, SkillCore.Skill skill)
    {
        if (skill.useOnSide == SkillCore.SideName.Enemy) return Risk;
        var aim = Aim.Of(helper, skill);
        return skill.ComingIcons.Where(icon => (icon.Target == Buff.BuffTargetType.Self ? helper == Victim : aim.Singles.Contains(Victim) || aim.Group.Contains(Victim)) && Lasts(icon))
            .Select(icon => Victim.ForeseeBuff(Buff.BuffType.Stunned, icon.Type)).DefaultIfEmpty(Risk).Min();
    }

    /// <summary>A blow uses up one count of some buffs before it stuns.</summary>
    bool Lasts(SkillBuff icon) => Blow.maxDamage <= 0 || BuffKind.Of(icon.Type).Expire != Buff.BuffEvent.Damaged || icon.Turns + Victim.GetBuffCount(icon.Type) > 1;

    bool Reaches(Character helper, SkillCore.Skill skill) =>
        skill.useOnSide == SkillCore.SideName.Enemy && Aim.Of(helper, skill) is var aim && (aim.Singles.Contains(Striker) || aim.Group.Contains(Striker));

    bool Stops(Character helper, SkillCore.Skill skill) => ComingTurn.CanStop(skill, helper, Striker) || Blow.skillAttackType == SkillCore.SkillAttackType.Attack && Advice.Brings(skill, Buff.BuffType.Disarm, Striker);
}
