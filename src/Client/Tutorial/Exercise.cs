using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

/// <summary>Something that the player learns by doing it in practice. All of them are described in one table of the <see cref="PracticeFight"/>.</summary>
/// <param name="act">How a page asks for it.</param>
/// <param name="button">Its button in the skill panel.</param>
public sealed class Exercise(Dialog.Act act, string button)
{
    public Dialog.Act Act => act;
    public string Button => button;

    /// <summary>Which fighters can do it. Without this, it is those with such a skill that works from their place.</summary>
    public Predicate<Character>? Needs { private get; init; }

    /// <summary>The spirit that it takes.</summary>
    public Func<Character, int> Cost { get; init; } = static _ => 0;

    /// <summary>Why the player should press the button, said after its name. The whole sentence where no skill is needed.</summary>
    public required Func<Character, string> Why { get; init; }

    /// <summary>What is left to do after that. Empty where the panel says it best.</summary>
    public Func<Character, string> Rest { get; init; } = static _ => "";

    /// <summary>What the team does for it before the fighter's turn goes on. The second one is the team-mate.</summary>
    public Action<Character, Character> Prepare { get; init; } = static (_, _) => { };

    /// <summary>Shows in the next turns what it was good for.</summary>
    public Action<Character, Choice> ShowUse { get; init; } = static (_, _) => { };

    /// <summary>It answers a coming blow.</summary>
    public bool IsAnswer { get; init; }

    /// <summary>The next blow of the player's is critical, and somebody says so.</summary>
    public bool BringsFreeHit { get; init; }

    public bool CanBeDoneBy(Character fighter) =>
        Needs?.Invoke(fighter) ?? fighter.skillList.Exists(skill => Takes(fighter, skill) && skill.IsPositionCanUseSkill(fighter.positionInTeam));

    public bool IsDoneBy(Character fighter, Choice choice) =>
        choice.Type == SkillDecision.DecisionType.MOVE ? act == Dialog.Act.MOVE : fighter.FindSkill(choice.Skill) is { } skill && Takes(fighter, skill);

    /// <summary>The skill that this fighter does it with. Null for a change of places.</summary>
    public SkillCore.Skill? FindSkill(Character fighter) =>
        fighter.skillList.Concat(fighter.cardSkillList).Append(fighter.ultimateSkill).FirstOrDefault(skill => skill is not null && Takes(fighter, skill));

    bool Takes(Character fighter, SkillCore.Skill skill) => skill == fighter.ultimateSkill ? button == "ultimate" : SkillButtons.IsOfKind(skill, button);
}
