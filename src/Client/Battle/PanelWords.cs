using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>What the panel says: on the right about the skill that is chosen or under the mouse, and above the skills what would be wise.</summary>
sealed class PanelWords
{
    /// <summary>What MOVE does.</summary>
    public const string Moving = "Choose a teammate next to this fighter: click, or press SPACE. This uses up the turn.";

    const string Aiming = "Click a fighter with an arrow, or press SPACE.", HelpingMates = "<color=good>Green marks your own team.</color> Click one of them.";
    const string OwnChoice = "Click a skill, or press its letter.";

    readonly BattleWorld _world;
    readonly Targeting _targets;
    readonly ComingBlow _coming;
    readonly Adviser _adviser;
    readonly SkillButtons _buttons;
    readonly PlayerChoice _choice;
    readonly SkillText _text;

    /// <summary>The skill that is described, whether the mouse is on its button, and the target for which its numbers are shown.</summary>
    SkillCore.Skill? _described;
    bool _isPointed;
    Character? _target;

    /// <summary>What the advice was written for: whether a line above the heads explained something, and whether the player's last choice was refused.</summary>
    (bool IsExplained, bool IsRefused) _said;

    public PanelWords(GameHost game, BattleWorld world, Targeting targets, ComingBlow coming, Adviser adviser, SkillButtons buttons, PlayerChoice choice)
    {
        (_world, _targets, _coming, _adviser, _buttons, _choice) = (world, targets, coming, adviser, buttons, choice);
        (Info, Advice) = (new(game, world), new(game));
        _text = new(game, world, Info.Text);
    }

    public SkillInfo Info { get; }
    public AdviceLine Advice { get; }

    /// <summary>What the current tip recommends, unless that is chosen already.</summary>
    public Adviser.Tip? Tip { get; private set; }

    Character Fighter => _choice.Fighter;

    /// <param name="isPointed">The mouse is on its button.</param>
    public void Describe(SkillCore.Skill? skill, bool isPointed = false)
    {
        var (hasToChoose, isMoving) = (_choice.HasToChoose, _targets.IsMoving && !isPointed);
        // The player reads about what the tutorial asks for before pressing it.
        var wanted = hasToChoose ? _choice.WantedSkill : null;
        if (hasToChoose && !isPointed) (skill, isMoving) = (wanted, wanted is null);
        (_described, _isPointed, _target, _coming.Saved) = (skill, isPointed, null, null);
        _said = (IsExplained, _choice.IsRefused);
        if (skill is not null) ShowSkill(skill);
        else if (isMoving) Info.Show("Swap places", Moving, null, Fighter);
        else if (_choice.IsOnPlaces) Info.Show("", _text.TellPlaces(Fighter, null, "", isPointed), _buttons.OfKind("attack")?.Skill, Fighter);
        else if (_choice.IsLeftToPlayer) Info.Show("It's your choice", OwnChoice, null, Fighter);
        else Info.Show("", "", null, Fighter);
        Tip = null;
        var refusal = skill is null ? "" : _targets.GetRefusal(skill);
        if (hasToChoose && (!isPointed || skill == wanted)) Advice.Say($"<color=yellow>Click {wanted?.name.TrimEnd('!') ?? "MOVE"}, or press SPACE.");
        else if (refusal.Length > 0) Advice.Say($"<color={(IsLocked(skill!) ? "gold" : "bad")}>{TextMarkup.Strip(refusal.Split('\n')[0])}", isRefusal: true);
        else if (_choice.IsRefused) Advice.Say(SayWhatIsChosen(skill));
        else if (hasToChoose) Advice.Say("<color=yellow>Click it to use this one instead.");
        else if (isMoving) SayWhereItLeads();
        else SayWhatIsWise(skill);
    }

    bool IsLocked(SkillCore.Skill skill) => Fighter.player.GetLock(Fighter, skill).Length > 0;

    /// <summary>Explains a button beside the skills.</summary>
    public void Explain(string name, string text)
    {
        _described = null;
        Info.Show(name, text, null, Fighter);
        Advice.Say("");
    }

    /// <summary>The panel says already why a skill can't be used, because the mouse is on its button.</summary>
    public bool Says(SkillCore.Skill skill, string refusal) => _described == skill && Advice.Text.EndsWith(TextMarkup.Strip(refusal.Split('\n')[0]), StringComparison.Ordinal);

    /// <summary>The player has thought long enough, and sees what would help.</summary>
    public void EndThought()
    {
        if (!_targets.IsMoving) Describe(_described, _targets.IsPreview);
    }

    /// <summary>Writes the text again when another target is marked, or when something else is said above the heads.</summary>
    public void Update()
    {
        _coming.Suppose(Fighter, _targets.Partner);
        // The words about a button under the mouse stay.
        if (_said != (IsExplained, _choice.IsRefused) && _described == _targets.Skill) Describe(_described);
        if (_target == _targets.Aimed) return;
        if (_described is not { } skill)
        {
            if (_targets.IsMoving && !_choice.IsRefused) SayWhereItLeads();
            return;
        }
        _target = _targets.Aimed;
        ShowSkill(skill);
        if (!_choice.HasToChoose && !_choice.IsRefused && _targets.GetRefusal(skill).Length == 0) SayWhatIsWise(skill);
    }

    bool IsExplained => _world.Explanations is { IsShown: true };

    /// <summary>Shows what the skill does to the marked target.</summary>
    void ShowSkill(SkillCore.Skill skill)
    {
        // The second line of a refusal says who could help.
        var help = _targets.GetRefusal(skill).Split('\n') is [_, var second] ? second : "";
        var together = _target is null ? null : _targets.Together;
        List<Character> meant = together ?? (_target is null ? [] : [_target]);
        Info.Show(skill.name, _choice.IsOnPlaces ? _text.TellPlaces(Fighter, skill, help, _isPointed) : _text.Tell(Fighter, skill, help, meant), skill, Fighter);
        var outcome = SkillWords.Outcome(skill, Fighter, _target, together) + SkillWords.Uses(skill, Fighter);
        Info.ShowNumbers(skill, Fighter, _target, outcome.TrimStart(), _world.NameOf);
    }

    /// <summary>Gives advice about a better choice, or else says how to use the skill.</summary>
    void SayWhatIsWise(SkillCore.Skill? skill)
    {
        Tip = _adviser.Advise(skill, SayHowToAct(skill), isLed: _choice.Wanted.Length > 0 || _choice.LeavesChoice);
        var button = _buttons.Of(Tip?.Skill);
        _buttons.MarkRescues(_adviser.Danger.ForeseeChance);
        // Space uses what is chosen, not what is framed.
        Advice.Say(Tip is null ? SayHowToUse(skill) : Tip.Text + (button is null ? "" : $" Press {button.Key}."));
    }

    string SayHowToAct(SkillCore.Skill? skill) => skill != _targets.Skill ? "" : _choice.NeedsPress(skill) ? "Click again, or press SPACE," : "Press SPACE";

    string SayWhatIsChosen(SkillCore.Skill? skill) => _targets.IsMoving ? "<color=yellow>SPACE swaps places."
        : skill is null ? _adviser.SayWhatIsLeft() : $"<color=yellow>SPACE uses {FighterWords.End(_targets.Skill?.name ?? skill.name)}";

    /// <summary>Says what the fighter can do in the place of the marked team-mate.</summary>
    void SayWhereItLeads()
    {
        _target = _targets.Aimed;
        if (_target is null) Advice.Say("<color=yellow>Whose place? Click a fighter with an arrow.");
        else if (_adviser.Danger.SayWhoTakesIt(_target) is { } taker) Advice.Say(taker);
        else Advice.Say(_targets.Refusals.SayWhatWorksAt(_target));
    }

    /// <summary>Says how to use the skill, as long as the player may not know it. Later, only what can't be seen.</summary>
    string SayHowToUse(SkillCore.Skill? skill)
    {
        var (isLesson, isBeginner) = (Fighter.Core.IsLesson, FirstStreets.Include(Fighter.Core));
        if (skill is null) return _choice.IsGuided || _choice.IsLeftToPlayer ? "" : _adviser.SayWhatIsLeft();
        if (skill.skillProcess.IsForFallen || skill.skillProcess.BringsFighter) return $"Press {skill.name} to use it.";
        if (isBeginner && skill.useOnSide is SkillCore.SideName.Ally or SkillCore.SideName.AllyNotSelf) return HelpingMates;
        var isPicked = _choice.NeedsPress(skill);
        // One line is enough, unless a second click is needed.
        if (IsExplained && !isLesson && !isPicked) return "";
        if (Fighter.Core.FindProvoker(Fighter, skill) is { } provoker && (_targets.Together is not null || provoker != _targets.Aimed))
            return $"<color=yellow>{_world.NameOf(provoker)} provokes you and may draw the attack.";
        // The lesson asks for the target now, always in the same colour.
        if (_choice.IsGuided && _targets.Aimed is { } asked) return $"<color=yellow>Click {_world.NameOf(asked)}, or press SPACE.";
        if (isPicked) return $"<color=yellow>Click {skill.name} again, or press SPACE.";
        if (_coming.Next is not null && _adviser.Danger.Danger is null && (_choice.LeavesChoice && _choice.Wanted.Length == 0 || !isBeginner)) return _coming.News;
        return isLesson ? "<color=yellow>" + Aiming : isBeginner ? Aiming : "";
    }
}
