using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Fighters;

/// <summary>What a fighter can do.</summary>
/// <param name="Special">Skills and cards that others of its class don't have. Empty for a fighter who has come with the usual ones.</param>
/// <param name="Usual">The skills of its class, without cards.</param>
/// <param name="Showpiece">The greatest of all its moves: the one that takes most spirit. Null if it has none.</param>
sealed record OwnSkills(List<SkillCore.Skill> Special, List<SkillCore.Skill> Usual, SkillCore.Skill? Showpiece)
{
    /// <param name="ready">The same fighter as in battle.</param>
    public static OwnSkills Of(GameHost game, Fighter fighter, Character ready)
    {
        var own = fighter.skills ?? fighter.generateNormalSkillsByClass();
        var usual = fighter.generateNormalSkillsByClass().Select(static skill => skill.skill_code)
            .Concat(game.Content.GetDefaultCards(fighter.class_id).Select(static card => card.script_id)).ToHashSet();
        var skills = ready.skillList.FindAll(skill => own.Exists(one => one.skill_code == skill.ID));
        var special = skills.Concat(ready.cardSkillList).Where(skill => !usual.Contains(skill.ID)).ToList();
        return new(special, [.. skills.Except(special)],
            skills.Concat(ready.cardSkillList).MaxBy(skill => (skill.magnitue4, skill.maxDamage > 0, skill.IsArea, special.Contains(skill), skill.maxDamage)));
    }
}
