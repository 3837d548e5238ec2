/*
 * Carries a script's choice in plain mutable fields. A new object starts as USE_SKILL with no
 * skill, so Pass has to set its type.
 */
namespace Dorvane.Rules.Battle;

/// <summary>What a script wants its fighter to do.</summary>
public sealed class SkillDecision
{
    public enum DecisionType { USE_SKILL, MOVE, PASS_TURN }

    public SkillCore.Skill? skillUse;
    public List<Character> targetfighters = [];
    public int targetMovePosition;
    public DecisionType decisionType;

    public static SkillDecision Pass() => new() { decisionType = DecisionType.PASS_TURN };
}
