namespace Dorvane.Rules.Battle;

/// <summary>
/// What a fighter does with its turn. Fighters and skills are named by their IDs, so a choice can be stored, printed and sent.
/// The targets are those that were aimed at, even if another fighter takes the blow in the end.
/// </summary>
/// <param name="Place">The place to move to.</param>
/// <param name="ByScript">Chosen by a script. Scripts pay nothing and follow rules of their own, except in live battles.</param>
public sealed record Choice(string Fighter, SkillDecision.DecisionType Type, string Skill, IReadOnlyList<string> Targets, int Place, bool ByScript)
{
    public static Choice Use(Character fighter, SkillCore.Skill skill, IEnumerable<Character> targets, bool byScript = false) =>
        new(fighter.ID, SkillDecision.DecisionType.USE_SKILL, skill.ID, [.. targets.Select(static target => target.ID)], 0, byScript);

    public static Choice Move(Character fighter, int place, bool byScript = false) => new(fighter.ID, SkillDecision.DecisionType.MOVE, "", [], place, byScript);
    public static Choice Pass(Character fighter, bool byScript = false) => new(fighter.ID, SkillDecision.DecisionType.PASS_TURN, "", [], 0, byScript);

    public override string ToString() => Type switch
    {
        SkillDecision.DecisionType.USE_SKILL => $"{Fighter} uses {Skill} on {string.Join(", ", Targets)}",
        SkillDecision.DecisionType.MOVE => $"{Fighter} goes to place {Place}",
        _ => $"{Fighter} passes",
    };
}
