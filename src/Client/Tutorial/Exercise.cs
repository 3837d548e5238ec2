using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Tutorial;

/// <summary>What the words of the lesson ask the player to do in practice: who can do it, where that is on the screen, and how it is said. What has been explained once can be used from then on.</summary>
public sealed class Exercise(PlayCore battle, BattleWorld world, UIPlayCore panel)
{
    /// <summary>After so many other actions than the one that is asked for, the lesson goes on without it.</summary>
    const int MostOtherActs = 2;

    readonly HashSet<Dialog.Act> _explained = [];
    bool _showsKinds;
    int _otherActs;
    string _toMark = "";

    /// <summary>The action that the words on the screen ask for.</summary>
    public Dialog.Act Act { get; private set; }

    /// <summary>What the page is about.</summary>
    public string Subject { get; private set; } = "";

    /// <summary>Whom to strike in this turn, if it matters. Empty otherwise.</summary>
    public string WhomToStrike { get; set; } = "";

    /// <summary>The player still has to press the button that the words ask for.</summary>
    public bool IsAwaited => Act != Dialog.Act.NONE && panel.Skills.HasToChoose;

    /// <summary>The player has done other things so often that he needn't do this one any more.</summary>
    public bool IsRefused => _otherActs >= MostOtherActs;

    /// <summary>It is an answer to a coming blow.</summary>
    public bool IsAnswer => Act is Dialog.Act.BUFF or Dialog.Act.DEBUFF or Dialog.Act.ULTIMATE;

    /// <summary>The player has picked the card that the words ask for, and chooses a target now.</summary>
    public bool HasPicked => panel.IsOpen && Act is not (Dialog.Act.NONE or Dialog.Act.MOVE) && panel.Skills.HasPicked && panel.Chosen == FindSkill(world.Turns.Current!);

    /// <summary>Follows the words to a new page.</summary>
    public void Follow(Dialog page)
    {
        Subject = page.target;
        _showsKinds |= page.target == "skills";
        // The skills are there once somebody speaks of them.
        if (page.show == Dialog.Show.BUTTONS) panel.Skills.IsAtRest = false;
    }

    /// <summary>Unlocks and marks what the words ask for. If nobody in the team can do it, a plain attack will do.</summary>
    /// <returns>False if that is only the target of the attack that the page before has asked for.</returns>
    public bool Begin(Dialog task)
    {
        _otherActs = 0;
        if (task.target == "enemy") return false;
        Act = battle.player1.fighterList.Exists(fighter => CanDo(fighter, task.act)) ? task.act : Dialog.Act.NONE;
        if (Act != Dialog.Act.NONE) _explained.Add(Act);
        // Nothing is chosen yet where the player shall learn to choose.
        panel.Skills.IsGuided = task.actionType == Dialog.ActionType.TARGET_CLICK || Act == Dialog.Act.ATTACK;
        panel.Skills.Wanted = PartOf(task);
        return true;
    }

    /// <summary>Asks for the mark that the team combination needs.</summary>
    /// <param name="name">Of whoever gets it.</param>
    public void BeginMark(string name)
    {
        (_otherActs, Act, _toMark) = (0, Dialog.Act.MARK, name);
        _explained.Add(Act);
        (panel.Skills.IsGuided, panel.Skills.Wanted) = (false, PartOf(Act));
    }

    /// <summary>The player has done it.</summary>
    public void End() => (Act, panel.Skills.Wanted) = (Dialog.Act.NONE, "");

    /// <summary>The player doesn't want to do it, so any blow will do.</summary>
    public void Forgo()
    {
        End();
        panel.Skills.IsGuided = false;
    }

    /// <summary>Notes that the player has acted. Only places have to be changed, because nobody can attack before that.</summary>
    /// <returns>Whether the lesson goes on: the player has done what the words ask for, or something else for the second time.</returns>
    public bool Settle()
    {
        if (Act != Dialog.Act.NONE && (++_otherActs < MostOtherActs || Act == Dialog.Act.MOVE)) return false;
        // What the last words asked for must not be asked for once more beside the next ones.
        Forgo();
        return true;
    }

    /// <summary>Leaves the rest of the turn to the player, once he has picked the attack that the words ask for. Space picks it, too.</summary>
    public bool EndsGuiding()
    {
        if (!panel.IsOpen || Act != Dialog.Act.ATTACK || !panel.Skills.IsGuided || !panel.IsUsed(PartOf(Act))) return false;
        panel.Skills.IsGuided = false;
        return true;
    }

    // Who can do it, and with what

    public bool CanDo(Character fighter) => CanDo(fighter, Act);

    public static bool CanDo(Character fighter, Dialog.Act act) => act switch
    {
        Dialog.Act.NONE or Dialog.Act.MOVE => true,
        // Only skills whose effect the next turns can show.
        Dialog.Act.BUFF => fighter.skillList.Exists(static skill => skill.Lists(Buff.BuffType.Shield)),
        Dialog.Act.ULTIMATE => fighter.ultimateSkill?.useOnSide == SkillCore.SideName.Enemy,
        Dialog.Act.COMBINATION => FindCombination(fighter) is not null,
        // Whoever has the combination himself strikes next.
        Dialog.Act.MARK => FindCombination(fighter) is null && PracticeFight.FindMate(fighter) is { } mate && FindCombination(mate) is not null,
        _ => fighter.skillList.Exists(skill => IsFor(act, fighter, skill) && skill.IsPositionCanUseSkill(fighter.positionInTeam)),
    };

    /// <summary>Whether the choice is what the words ask for. If they ask for nothing, every choice is.</summary>
    public bool IsDoneBy(Choice choice) => Act switch
    {
        Dialog.Act.NONE => true,
        Dialog.Act.MOVE => choice.Type == SkillDecision.DecisionType.MOVE,
        _ => battle.GetCharacterByID(choice.Fighter) is { } fighter && fighter.FindSkill(choice.Skill) is { } skill && IsFor(Act, fighter, skill),
    };

    static bool IsFor(Dialog.Act act, Character fighter, SkillCore.Skill skill) =>
        act == Dialog.Act.ULTIMATE ? skill == fighter.ultimateSkill : skill != fighter.ultimateSkill && SkillPanel.IsOfKind(skill, PartOf(act));

    SkillCore.Skill? FindSkill(Character fighter) => Act == Dialog.Act.ULTIMATE ? fighter.ultimateSkill
        : Act == Dialog.Act.COMBINATION ? FindCombination(fighter) : fighter.skillList.Find(skill => IsFor(Act, fighter, skill));

    public static SkillCore.Skill? FindCombination(Character fighter) => fighter.cardSkillList.Find(static card => card.skillProcess.isTeamCombo);

    // What has been explained

    public bool HasExplained(Dialog.Act act) => _explained.Contains(act);

    /// <summary>Attacks can be used from the start, everything else from the page on that explains it. Null stands for changing places.</summary>
    public bool IsUntold(SkillCore.Skill? skill) => (skill is null ? Dialog.Act.MOVE : ActOf(skill)) is not Dialog.Act.NONE and var act && !HasExplained(act);

    /// <summary>Skills appear with the page about their colours, the ultimate and the team combination with their own. Other cards are never shown in practice.</summary>
    public bool IsHidden(SkillCore.Skill skill) => IsOtherCard(skill, battle) || IsUntold(skill) && (!_showsKinds || ActOf(skill) is Dialog.Act.ULTIMATE or Dialog.Act.COMBINATION);

    /// <summary>The tutorial explains no card but the team combination.</summary>
    public static bool IsOtherCard(SkillCore.Skill skill, PlayCore battle) =>
        !skill.skillProcess.isTeamCombo && battle.player1.fighterList.Exists(fighter => fighter.cardSkillList.Contains(skill));

    Dialog.Act ActOf(SkillCore.Skill skill) => skill.skillProcess.isTeamCombo ? Dialog.Act.COMBINATION
        : battle.player1.fighterList.Exists(fighter => fighter.ultimateSkill == skill) ? Dialog.Act.ULTIMATE
        : SkillPanel.IsOfKind(skill, "buff") ? Dialog.Act.BUFF
        : SkillPanel.IsOfKind(skill, "debuff") ? Dialog.Act.DEBUFF : Dialog.Act.NONE;

    // How it is asked for

    /// <summary>The button that the words ask for.</summary>
    public string PartOf(Dialog task) => task.target == "enemy" ? task.target : Act != Dialog.Act.NONE ? PartOf(Act) : panel.Skills.IsGuided ? "attack" : "";

    /// <summary>The name of an action's button in the skill panel.</summary>
    public static string PartOf(Dialog.Act act) => act switch
    {
        Dialog.Act.NONE => "",
        Dialog.Act.MARK => "debuff",
        _ => act.ToString().ToLowerInvariant(),
    };

    /// <summary>What the player shall do, and why. Empty where the panel says it best.</summary>
    public string SayWhatToDo() => Act switch
    {
        Dialog.Act.NONE => panel.Skills.IsAwaited ? "" : WhomToStrike,
        Dialog.Act.MOVE when !panel.Skills.HasToChoose => PracticeFight.FindMate(world.Turns.Current!) is { } mate ? $"Now click {world.NameOf(mate)}." : "",
        // The small squares below the attack are easily missed.
        Dialog.Act.MOVE => world.Turns.Current!.skillList.Find(PracticeFight.IsPlain) is { } attack && !attack.IsPositionCanUseSkill(world.Turns.Current.positionInTeam)
            ? $"Pushed off yellow: {attack.name.TrimEnd('!')} is dark. {panel.Skills.Advised}" : "",
        _ when panel.Skills.HasToChoose && FindSkill(world.Turns.Current!) is { } card => $"Click \"{card.name.TrimEnd('!')}\"{SayWhatFor(world.Turns.Current!)}.",
        // The player can pick another card.
        Dialog.Act.ATTACK or Dialog.Act.DEBUFF when panel.Chosen is { useOnSide: SkillCore.SideName.Ally or SkillCore.SideName.AllyNotSelf } => "Now click a team-mate.",
        Dialog.Act.ATTACK => Subject == "to" ? "Now click an opponent on pink." : "Now click an opponent.",
        Dialog.Act.ULTIMATE => "In a real fight, full spirit soon burns out. Click an opponent.",
        Dialog.Act.DEBUFF => "Now click an opponent.",
        _ => "",
    };

    /// <summary>Why the player should use the card that the words ask for.</summary>
    string SayWhatFor(Character fighter) => Act switch
    {
        Dialog.Act.ATTACK when Subject is "from" or "to" => $": {world.NameOf(fighter)} stands on yellow",
        Dialog.Act.ATTACK => ", an orange skill",
        Dialog.Act.BUFF => ": it softens the next blow",
        Dialog.Act.DEBUFF => ": it makes the next blow miss",
        Dialog.Act.ULTIMATE => ": it stops both opponents",
        Dialog.Act.MARK => $": it marks {_toMark} for a team combination",
        _ => PracticeFight.FindMarked(PracticeFight.FindMate(fighter)!) is { } marked ? $": {world.NameOf(marked)} is marked" : ": you all strike at once",
    };

    /// <summary>Says what a page asks for, to whoever has clicked elsewhere.</summary>
    public string SayWhatIsMeant(Dialog task) => task.target == "enemy" ? "The arrow shows whom to strike." : PartOf(task).Length == 0 ? TutorialController.HowToStrike
        : Act == Dialog.Act.MOVE ? "First the MOVE button: swap places."
        : $"Try {(world.Turns.Current is { } fighter ? FindSkill(fighter)?.name : null) ?? "the skill with the arrow"}, or strike an opponent.";
}
