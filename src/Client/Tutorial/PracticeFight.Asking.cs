using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

// What the words ask the player to do. What has been explained once can be used from then on.
public sealed partial class PracticeFight
{
    /// <summary>After so many other actions than the one that is asked for, the lesson goes on without it.</summary>
    const int MostOtherActs = 2;

    readonly List<Exercise> _exercises;
    readonly HashSet<Dialog.Act> _explained = [];
    int _otherActs;

    /// <summary>What the page is about.</summary>
    string _subject = "";

    /// <summary>Whom to strike in this turn, if it matters. Empty otherwise.</summary>
    string _whomToStrike = "";

    /// <summary>What the player is asked to do now. Null if any blow will do.</summary>
    public Exercise? Exercise { get; private set; }

    /// <summary>The player still has to press the button that the words ask for.</summary>
    public bool IsAwaited => Exercise is not null && Panel.Choice.HasToChoose;

    /// <summary>The player has done other things so often that he needn't do this one any more.</summary>
    public bool IsRefused => _otherActs >= MostOtherActs;

    /// <summary>The player has picked the card that the words ask for, and chooses a target now.</summary>
    public bool HasPicked => Panel.IsOpen && Panel.Choice.HasPicked && Exercise?.FindSkill(_asked!) is { } skill && skill == Panel.Chosen;

    /// <summary>Null if nobody in the team can do it. A plain attack will do then.</summary>
    Exercise? FindExercise(Dialog.Act act) => _exercises.Find(one => one.Act == act && _battle.player1.fighterList.Exists(one.CanBeDoneBy));

    /// <summary>Asks for what a page is about.</summary>
    void Ask(Dialog task)
    {
        _otherActs = 0;
        // That is only the target of the attack that the page before has asked for.
        if (task.target == "enemy") return;
        var exercise = FindExercise(task.act);
        // Nothing is chosen yet where the player shall learn to choose.
        Ask(exercise, isGuided: task.actionType == Dialog.ActionType.TARGET_CLICK || exercise is { Act: Dialog.Act.ATTACK });
    }

    /// <summary>Unlocks and marks the button, and gives the turn to whoever can do it.</summary>
    void Ask(Exercise? exercise, bool isGuided)
    {
        (Exercise, _otherActs) = (exercise, 0);
        if (exercise is not null) _explained.Add(exercise.Act);
        Panel.Choice.IsGuided = isGuided;
        Panel.Choice.Wanted = Button;
        if (!Panel.IsOpen) return;
        var fighter = _asked!;
        if (exercise is null || exercise.CanBeDoneBy(fighter))
        {
            Begin(fighter);
            return;
        }
        _follower = _battle.player1.fighterList.Find(exercise.CanBeDoneBy)!;
        fighter.Look.Speak($"Your turn, {World.NameOf(_follower)}!");
        _battle.Choose(Choice.Pass(fighter, byScript: true));
    }

    /// <summary>The player has done it, or doesn't want to, so any blow will do.</summary>
    public void Forgo() => (Exercise, Panel.Choice.Wanted, Panel.Choice.IsGuided) = (null, "", false);

    /// <summary>The player has acted while an exercise was asked for.</summary>
    /// <param name="isAnswered">That has stopped the coming blow.</param>
    void Settle(Exercise exercise, Character fighter, Choice choice, bool isAnswered)
    {
        if (exercise.IsDoneBy(fighter, choice))
        {
            exercise.ShowUse(fighter, choice);
            _done = exercise;
        }
        // An idea of the player's own against the blow is as good. But nothing else shows what an ultimate is like.
        else if (!isAnswered || exercise is { IsAnswer: false } or { Act: Dialog.Act.ULTIMATE })
        {
            // Nobody can attack before places are changed.
            if (++_otherActs < MostOtherActs || exercise.Act == Dialog.Act.MOVE) return;
        }
        Forgo();
    }

    /// <summary>Leaves the rest of the turn to the player, once he has picked the attack that the words ask for. Space picks it, too.</summary>
    public bool EndsGuiding()
    {
        if (!Panel.IsOpen || Exercise is not { Act: Dialog.Act.ATTACK } || !Panel.Choice.IsGuided || !Panel.Choice.IsUsed(Button)) return false;
        Panel.Choice.IsGuided = false;
        return true;
    }

    // What can be used

    /// <summary>Attacks can be used from the start, everything else from the page on that explains it. Null stands for changing places.</summary>
    bool IsUntold(SkillCore.Skill? skill) => (skill is null ? Dialog.Act.MOVE : ActOf(skill)) is not Dialog.Act.NONE and var act && !_explained.Contains(act);

    /// <summary>Skills appear with the page about their colours, the ultimate and the team combination with their own.</summary>
    bool IsHidden(SkillCore.Skill skill) =>
        IsOtherCard(skill, _battle) || IsUntold(skill) && (Panel.Skills.IsAtRest || ActOf(skill) is Dialog.Act.ULTIMATE or Dialog.Act.COMBINATION);

    /// <summary>The tutorial explains no card but the team combination.</summary>
    public static bool IsOtherCard(SkillCore.Skill skill, PlayCore battle) =>
        !skill.skillProcess.isTeamCombo && battle.player1.fighterList.Exists(fighter => fighter.cardSkillList.Contains(skill));

    Dialog.Act ActOf(SkillCore.Skill skill) => skill.skillProcess.isTeamCombo ? Dialog.Act.COMBINATION
        : _battle.player1.fighterList.Exists(fighter => fighter.ultimateSkill == skill) ? Dialog.Act.ULTIMATE
        : SkillButtons.IsOfKind(skill, "buff") ? Dialog.Act.BUFF
        : SkillButtons.IsOfKind(skill, "debuff") ? Dialog.Act.DEBUFF : Dialog.Act.NONE;

    // How it is asked for

    /// <summary>The button that the words ask for.</summary>
    string Button => Exercise?.Button ?? (Panel.Choice.IsGuided ? "attack" : "");

    /// <summary>The part of the screen that a page asks the player to use.</summary>
    public string PartOf(Dialog task) => task.target == "enemy" ? task.target : Button;

    /// <summary>What the player shall do, and why. Empty where the panel says it best.</summary>
    public string SayWhatToDo() => Exercise is null ? Panel.Choice.IsAwaited ? "" : _whomToStrike
        : !Panel.Choice.HasToChoose ? Exercise.Rest(_asked!)
        : Exercise.FindSkill(_asked!) is { } card ? $"Click \"{card.name.TrimEnd('!')}\"{Exercise.Why(_asked!)}." : Exercise.Why(_asked!);

    /// <param name="where">The opponents whom the skill reaches. The player can also have picked one for the team.</param>
    string SayTarget(string where = "") =>
        Panel.Chosen is { useOnSide: SkillCore.SideName.Ally or SkillCore.SideName.AllyNotSelf } ? "Now click a team-mate." : $"Now click an opponent{where}.";

    /// <summary>The small squares below the attack are easily missed.</summary>
    string SayWhyNobodyStrikes(Character fighter) => PlainOf(fighter).IsPositionCanUseSkill(fighter.positionInTeam) ? ""
        : $"Pushed off yellow: {PlainOf(fighter).name.TrimEnd('!')} is dark. {Panel.Skills.Advised}";

    /// <summary>Says what is asked for to whoever has clicked elsewhere.</summary>
    public string SayWhatIsMeant(Dialog task) => task.target == "enemy" ? "The arrow shows whom to strike."
        : Button.Length == 0 ? TutorialController.HowToStrike
        : Exercise?.Act == Dialog.Act.MOVE ? "First the MOVE button: swap places."
        : $"Try {(_asked is { } fighter ? Exercise?.FindSkill(fighter)?.name : null) ?? "the skill with the arrow"}, or strike an opponent.";
}
