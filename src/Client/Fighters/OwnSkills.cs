using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Fighters;

/// <summary>The moves of a fighter's own.</summary>
static class OwnSkills
{
    /// <summary>The one that takes most spirit, or else hits hardest. Null if there is none.</summary>
    /// <param name="ready">The same fighter as in battle.</param>
    public static SkillCore.Skill? Greatest(Fighter fighter, Character ready)
    {
        var own = fighter.skills ?? fighter.generateNormalSkillsByClass();
        return ready.skillList.Where(skill => own.Exists(one => one.skill_code == skill.ID)).Concat(ready.cardSkillList)
            .MaxBy(static skill => (skill.magnitue4, skill.maxDamage > 0, skill.IsArea, skill.maxDamage));
    }
}
