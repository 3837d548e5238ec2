using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

// What the panel says: about the skill that is chosen or under the mouse, and in the line above the skills what would be wise.
public sealed partial class SkillPanel
{
    const float SmallestAdvice = 18;

    const string Aiming = "Click a fighter with an arrow, or press SPACE.", OwnChoice = "Click a skill, or press its letter. SPACE does nothing before that.", HelpingMates = "<color=good>Green marks your own team.</color> Click one of them.";

    /// <summary>The skill that the panel describes, and the target for which it shows the damage.</summary>
    SkillCore.Skill? _described;
    Character? _foreseen;

    /// <summary>A line above the heads explained something when the panel gave its advice.</summary>
    bool _wasExplained;

    /// <param name="isPointed">The mouse is on its button.</param>
    void Describe(SkillCore.Skill? skill, bool isPointed = false)
    {
        var isMoving = _targets.IsMoving;
        _game.Ui.Paint(_move, isMoving ? ButtonRole.Primary : _targets.CanMove ? ButtonRole.Normal : ButtonRole.Quiet);
        // The player reads about what the tutorial asks for before pressing it.
        var wanted = HasToChoose && Wanted != "move" ? _buttons[IndexOf(Wanted)].Skill : null;
        if (HasToChoose && !isPointed) (skill, isMoving) = (wanted, Wanted == "move");
        isMoving &= !isPointed;
        NameSkill(isMoving ? "Swap places" : skill?.name ?? (IsLeftToPlayer ? "It's your choice" : ""));
        var refusal = skill is null ? "" : _targets.GetRefusal(skill);
        // The second line says who could help.
        var (reason, help) = refusal.Split('\n') is [var first, var second] ? (first, second) : (refusal, "");
        var isLocked = skill is not null && _player.GetLock(_fighter, skill).Length > 0;
        _skillText.Text = isMoving ? MoveText : IsOnPlaces ? _text.TellPlaces(_fighter, skill, help, isPointed) : skill is null ? IsLeftToPlayer ? OwnChoice : "" : _text.Tell(_fighter, skill, help);
        (_described, _foreseen, _coming.Saved) = (skill, null, null);
        _coming.Consider(null, _fighter, null, null);
        ShowReach(skill);
        (_advised, _targets.BetterPlace) = (null, _adviser.WayOut);
        if (HasToChoose && (!isPointed || skill == wanted)) Advise($"<color=yellow>Click {wanted?.name.TrimEnd('!') ?? "MOVE"}, or press SPACE.");
        else if (refusal.Length > 0) Advise($"<color={(isLocked ? "gold" : "bad")}>{TextMarkup.Strip(reason)}", isRefusal: true);
        else if (_isRefused) Advise(SayWhatIsChosen(skill));
        else if (HasToChoose) Advise("<color=yellow>Click it to use this one instead.");
        else if (isMoving) SayWhereItLeads();
        else SayWhatIsWise(skill);
    }

    /// <summary>What the skill does to the marked target beyond its text, and how often it can still be used.</summary>
    string SayOutcome(SkillCore.Skill skill) => (SkillWords.Outcome(skill, _fighter, _foreseen, _foreseen is null ? null : _targets.Together)
        + _coming.SayWhatHolds() + SkillWords.Uses(skill, _fighter)).TrimStart();

    bool IsExplained => _world.Explanations is { IsShown: true };

    /// <summary>Gives advice about a better choice, or else says how to use the skill.</summary>
    void SayWhatIsWise(SkillCore.Skill? skill)
    {
        _wasExplained = IsExplained;
        var tip = _adviser.Advise(skill, isLed: Wanted.Length > 0 || LeavesChoice);
        _advised = tip is { IsMove: true } ? _move : tip?.Skill is { } named ? ButtonOf(named) : null;
        ShowRescues();
        // Space uses what is chosen, not what the arrow shows.
        var key = _advised is SkillButton button ? $" Press {button.Key}." : "";
        Advise(tip is { } one ? one.Text + key : SayHowToUse(skill));
    }

    /// <summary>Says what would help when the player has thought long enough.</summary>
    void Think(float seconds)
    {
        if (_game.Screen.HasPopup || !_adviser.Think(seconds)) return;
        _world.Explanations?.Renew();
        // Otherwise the next click would bring the answer, and not the time.
        if (_described != _targets.Skill && !_targets.IsPreview || _targets.IsMoving) return;
        Describe(_described, _targets.IsPreview);
        CallStrongSkill();
    }

    /// <summary>The button of the first recommended strong skill in a fight draws attention to itself.</summary>
    void CallStrongSkill()
    {
        if (_hasCalled || _advised is not SkillButton button) return;
        _hasCalled = true;
        // Wait until the panel has opened.
        _game.Clock.After(button, CallDelay, button.Beat);
    }

    /// <summary>Explains what the player meets here for the first time. The button of a new card draws attention to itself.</summary>
    public void ExplainNews()
    {
        if (_adviser.ExplainNews(card => ButtonOf(card)!.Key) is { } card) _game.Clock.After(ButtonOf(card)!, CallDelay, ButtonOf(card)!.Beat);
    }

    string SayWhatIsChosen(SkillCore.Skill? skill) => _targets.IsMoving ? "<color=yellow>SPACE swaps places." : skill is null ? _adviser.SayWhatIsLeft() : $"<color=yellow>SPACE uses {FighterWords.End(_targets.Skill?.name ?? skill.name)}";

    /// <summary>Says what the fighter can do in the place of the marked team-mate.</summary>
    void SayWhereItLeads()
    {
        _foreseen = _targets.Aimed;
        Advise(_foreseen is null ? "<color=yellow>Whose place? Click a fighter with an arrow." : _adviser.SayWhoTakesIt(_foreseen) ?? (_targets.SayWhatComesTo(_foreseen) is { Length: > 0 } danger ? $"<color=bad>Better wait:</color> {danger}" : _targets.SayWhatWorksAt(_foreseen)));
    }

    /// <summary>Shows the damage for the marked target.</summary>
    void Foresee()
    {
        _coming.Suppose(_fighter, _targets.Partner);
        // The words about a button under the mouse stay.
        if (_wasExplained != IsExplained && _described == _targets.Skill) Describe(_described);
        if (_targets.IsMoving && _described is null && !_isRefused && _foreseen != _targets.Aimed) SayWhereItLeads();
        if (_described is not { } skill || _foreseen == _targets.Aimed) return;
        _foreseen = _targets.Aimed;
        _coming.Consider(skill, _fighter, _foreseen, _targets.Together);
        ShowReach(skill);
        if (!HasToChoose && !_isRefused && _targets.GetRefusal(skill).Length == 0) SayWhatIsWise(skill);
    }

    /// <summary>Shows the name of a skill. A new one appears with a short animation.</summary>
    void NameSkill(string name)
    {
        if (_skillName.Text == name) return;
        _skillName.Text = name;
        _game.Clock.Animate(_skillName, .16f, t => _skillName.Scale = new Vector2(1.3f - .3f * t));
    }

    string SayHowToUse(SkillCore.Skill? skill) => skill is null ? IsGuided ? "" : _adviser.SayWhatIsLeft()
        : skill.skillProcess.IsForFallen ? $"Press {skill.name} to choose who gets up."
        : skill.skillProcess.BringsFighter ? $"Press {skill.name} to use it."
        : Habits.IsBeginner(_fighter.Core) && skill.useOnSide is SkillCore.SideName.Ally or SkillCore.SideName.AllyNotSelf ? HelpingMates
        // One line is enough, unless a second click is needed.
        : IsExplained && !_fighter.Core.IsLesson && !HasNothingToAim(skill) ? ""
        // A single enemy has nothing to draw to itself.
        : !skill.IsArea && _fighter.Enemies.Count(static enemy => enemy.IsStanding) > 1 && _fighter.Core.FindProvoker(_fighter, skill) is { } provoker ? $"<color=yellow>{TextMarkup.Plain(provoker.fighterName)} provokes you and may draw the attack."
        : (skill == _fighter.ultimateSkill || skill.skillProcess is { isSuperMove: true, isTeamCombo: false }) && skill.maxDamage > 0 && !IsUrgent(skill) && _targets.Aimed?.IsHasBuff(Buff.BuffType.Weakened) == true
            ? "<color=yellow>This uses up Weakened without dealing extra damage."
        // The lesson asks for the target now.
        : IsGuided && _targets.Aimed is { } asked ? $"<color=yellow>Click {_world.NameOf(asked)}, or press SPACE."
        : HasNothingToAim(skill) ? $"<color=yellow>Click {skill.name} again, or press SPACE."
        // In the first stages, the player has to read how to strike, and so has whoever has just picked the card that the lesson asks for.
        : _coming.Next is not null && _adviser.Threat is null && (LeavesChoice && Wanted.Length == 0 || !Habits.IsBeginner(_fighter.Core)) ? _coming.News
        // The lesson always calls in the same colour, for a skill and for its target.
        : _fighter.Core.IsLesson ? "<color=yellow>" + Aiming : Aiming;

    bool HasNothingToAim(SkillCore.Skill skill) => PlaysAtOnce(skill) && _targets.HasOneAim(skill);

    /// <summary>What the line above the skills says.</summary>
    public string Advised { get; private set; } = "";

    /// <summary>What the lesson asks for in large letters. Nobody is told two things at once, so the line is empty then, unless it says why a skill can't be used.</summary>
    public string Called
    {
        private get;
        set
        {
            field = value;
            ShowAdvice();
        }
    } = "";

    /// <summary>Shows advice, in smaller letters if it is too long for its line.</summary>
    void Advise(string text, bool isRefusal = false)
    {
        var width = new TextLayout(text, TextStyles.Small).Size.X;
        (Advised, _saysRefusal) = (text, isRefusal);
        ShowAdvice();
        _advice.Text = width > _advice.Width ? $"<size={Math.Max(SmallestAdvice, TextStyles.Small.Size * _advice.Width!.Value / width - 1):0}>{text}" : text;
    }

    void ShowAdvice() => _advice.Visible = Called.Length == 0 || _saysRefusal && Advised != Called;
}
