using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Fighters;

/// <summary>The skills and cards that a fighter brings itself.</summary>
static class OwnSkills
{
    /// <summary>The skill that takes most spirit, or else hits hardest. Null if the fighter has none.</summary>
    /// <param name="ready">The same fighter as in battle.</param>
    public static SkillCore.Skill? Greatest(Fighter fighter, Character ready)
    {
        var own = fighter.skills ?? fighter.generateNormalSkillsByClass();
        return ready.skillList.Where(skill => own.Exists(one => one.skill_code == skill.ID)).Concat(ready.cardSkillList)
            .MaxBy(static skill => (skill.magnitue4, skill.DealsDamage, skill.IsArea, skill.maxDamage));
    }
}
