using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

/// <summary>Something that the player learns by doing it in the <see cref="PracticeFight"/>, which has a list of all exercises.</summary>
/// <param name="act">The name by which a page of the script asks for it.</param>
/// <param name="button">Its button in the skill panel.</param>
sealed class Exercise(Dialog.Act act, string button)
{
    public Dialog.Act Act => act;
    public string Button => button;

    /// <summary>Whether a fighter can do it. By default, a fighter needs such a skill that works from its place.</summary>
    public Predicate<Character>? Needs { private get; init; }

    /// <summary>The spirit that it takes.</summary>
    public Func<Character, int> Cost { get; init; } = static _ => 0;

    /// <summary>Why the player should press the button.</summary>
    public required string Why { get; init; }

    /// <summary>Whether it protects the team from an enemy who is about to attack.</summary>
    public bool IsAnswer { get; init; }

    /// <summary>What the team-mate does for it, before the player can choose an action.</summary>
    public Action<Character> Prepare { get; init; } = static _ => { };

    /// <summary>Shows the player its effect.</summary>
    public Action<Character> ShowUse { get; init; } = static _ => { };

    public bool CanBeDoneBy(Character fighter) =>
        Needs?.Invoke(fighter) ?? fighter.skillList.Exists(skill => Takes(fighter, skill) && skill.IsPositionCanUseSkill(fighter.positionInTeam));

    public bool IsDoneBy(Character fighter, Choice choice) =>
        choice.Type == SkillDecision.DecisionType.MOVE ? act == Dialog.Act.MOVE : fighter.FindSkill(choice.Skill) is { } skill && Takes(fighter, skill);

    /// <summary>What the player has to click.</summary>
    public string NameFor(Character fighter) =>
        fighter.skillList.Concat(fighter.cardSkillList).Append(fighter.ultimateSkill).FirstOrDefault(skill => skill is not null && Takes(fighter, skill)) is { } used ? $"\"{used.name.TrimEnd('!')}\"" : "MOVE";

    bool Takes(Character fighter, SkillCore.Skill skill) => skill == fighter.ultimateSkill ? button == "ultimate" : SkillButtons.IsOfKind(skill, button);
}
