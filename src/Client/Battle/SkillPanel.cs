using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using DV;

namespace Dorvane.Client.Battle;

/// <summary>The panel at the lower edge: the fighter whose turn it is, its skills, and what they do.</summary>
public sealed partial class SkillPanel
{
    /// <summary>Numbers of the buttons: skills from 0, then two cards, the ultimate and the item.</summary>
    const int FirstCard = 4, Ultimate = 6, Item = 7;

    const float SmallestAdvice = 18;

    const string Aiming = "Click a fighter with an arrow, or press SPACE.", HelpingMates = "<color=good>Green marks your own team.</color> Click one of them.";

    readonly GameHost _game;
    readonly BattleWorld _world;
    readonly Targeting _targets;
    readonly ComingBlow _coming;
    readonly Habits _habits;
    readonly SkillText _text;
    Player _player = null!;
    Character _fighter = null!;

    /// <summary>The skill that is chosen at the beginning of the turn.</summary>
    SkillCore.Skill? _first;

    /// <summary>The target at the beginning of the turn.</summary>
    Character? _suggested;

    /// <summary>The card or the ultimate that Space uses in this turn.</summary>
    SkillCore.Skill? _spending;

    /// <summary>The player has pressed another button in this turn than that of the first choice, or than the lesson asks for.</summary>
    bool _hasChosen;

    /// <summary>The skill that the player has picked himself. Pressing it again uses it on the marked target.</summary>
    SkillCore.Skill? _picked;

    /// <summary>The player has pressed a button since the lesson has last explained or asked for one. The panel then shows what was chosen.</summary>
    bool _goesOwnWay;

    /// <summary>The player has pressed a button since the lesson has asked for one, and chooses a target now.</summary>
    public bool HasPicked => _targets.IsOpen && _goesOwnWay;

    /// <summary>The skills that the advice of this turn has named, and "Move" if it was that.</summary>
    readonly HashSet<string> _named = [];

    /// <summary>At whom the advice of this turn would aim other skills than the chosen one.</summary>
    readonly Dictionary<SkillCore.Skill, Character> _namedTargets = [];

    /// <summary>The player wanted something that was refused. Space still uses what was chosen before, and the panel says so.</summary>
    bool _isRefused;

    /// <summary>The line above the skills says why one can't be used.</summary>
    bool _saysRefusal;

    /// <summary>The skill that the panel describes, and the target for which it shows the damage.</summary>
    SkillCore.Skill? _described;
    Character? _foreseen;

    /// <summary>A line above the heads explained something when the panel gave its advice.</summary>
    bool _wasExplained;

    public SkillPanel(GameHost game, BattleWorld world, Targeting targets, ComingBlow coming, Habits habits)
    {
        (_game, _world, _targets, _coming, _habits) = (game, world, targets, coming, habits);
        targets.Refused = LeaveChoice;
        Build();
        _text = new(game, world, _skillText);
    }

    /// <summary>The panel is open and has stopped moving.</summary>
    public bool IsThere => _targets.IsOpen && _slide <= 2;

    /// <summary>True while the lesson explains the panel. Nothing is chosen then until the player presses it.</summary>
    public bool IsGuided
    {
        get;
        set
        {
            if (field == value) return;
            field = _targets.IsGuided = value;
            if (_targets.IsOpen) Choose(value ? null : _first);
        }
    }

    /// <summary>True while the lesson has something to show and the player can't choose. The panel steps aside then, and ignores the mouse.</summary>
    public bool IsAtRest
    {
        get;
        set => (field, Root.Enabled) = (value, !value);
    }

    /// <summary>Skills that aren't shown, because the tutorial hasn't mentioned them yet.</summary>
    public Predicate<SkillCore.Skill> IsHidden { get; set; } = static _ => false;

    /// <summary>The button that the tutorial asks for: "buff", "debuff", "ultimate" or "move". Space uses it at once.</summary>
    public string Wanted
    {
        get;
        set
        {
            if (field == value) return;
            (field, _goesOwnWay) = (value, false);
            if (_targets.IsOpen) ShowChosen(_targets.Skill);
        }
    } = "";

    /// <summary>The word under the mouse in the text of a skill, if it has an explanation.</summary>
    public string? PointedWord => _targets.IsOpen ? _skillText.PointedLink : null;

    /// <summary>The plainest choice of this turn: the first skill, on the enemy in front or the last one struck. Better ones are praised.</summary>
    public Choice? Plain { get; private set; }

    /// <summary>True while Space carries out what was chosen for the player when the turn began.</summary>
    public bool IsSuggested { get; private set; }

    /// <summary>True while the player has to find out alone what helps against the coming blow. The panel then only tells of that blow.</summary>
    public bool LeavesChoice { private get; set; }

    /// <summary>Whether a tip of this turn has named what the player does now.</summary>
    public bool HasNamed(Choice choice) => _named.Contains(choice.Type == SkillDecision.DecisionType.MOVE ? nameof(Move) : choice.Skill);

    Choice? Current => _targets.Aimed is not { } aimed ? null
        : _targets.Skill is { } skill ? Choice.Use(_fighter, skill, _targets.Together ?? [aimed]) : Choice.Move(_fighter, aimed.positionInTeam);

    IEnumerable<SkillCore.Skill> Offered => _buttons.Select(button => button.Skill).OfType<SkillCore.Skill>();

    public void Open(Player player, Character fighter)
    {
        // In the lesson it opens anew with each page. What would have been chosen at first stays the same.
        var isAgain = _isUp && _fighter == fighter && fighter.Core.IsLesson;
        (_player, _fighter, _pointedAt) = (player, fighter, null);
        if (!isAgain)
        {
            _named.Clear();
            _namedTargets.Clear();
            _hasChosen = _goesOwnWay = false;
            _picked = null;
            _thought = 0;
        }
        _isPatient = Habits.IsBeginner(fighter.Core) && !fighter.Core.IsLesson && LastReaction != Reaction.Missed;
        Note("OpenPanelSkillAttack");
        (_threat, _isSpaceWrong, _hasWarned) = (null, false, false);
        _targets.Begin(player, fighter);
        var spending = IsGuided ? null : FirstChoice.FindSpending(player, fighter);
        _spending = spending?.Skill;
        _targets.BetterPlace = _wayOut = FindPlaceToStrike();
        _targets.IsOutOfPlace = _wayOut is not null && Advice.FindWayBack(player, fighter) is not null;
        ShowSkills(player.GetOfferedSkills(fighter));
        _isUp = true;
        _marked = FindMarked();
        // A usable skill is chosen at once, if possible an attack. Cards and the ultimate are left to the player, unless the spirit is lost otherwise or nothing else works.
        _first = _spending ?? FirstChoice.Order(player, fighter).FirstOrDefault(skill => fighter.skillList.Contains(skill) && !IsHidden(skill) && _targets.GetRefusal(skill).Length == 0
            && FirstChoice.FindTargets(player, fighter, skill, null).Count > 0);
        if (!isAgain) Plain = null;
        LayReady(spending?.Targets[0]);
        Plain ??= Current;
        if (!isAgain) _suggested = _targets.Aimed;
        CallStrongSkill();
    }

    /// <summary>Prepares what Space does.</summary>
    void LayReady(Character? target)
    {
        // Who can't strike changes places first. In the lesson, the player has to find that out.
        if (_spending is null && !_fighter.Core.IsLesson && FirstChoice.FindSwap(_player, _fighter) is { } mate) ChooseMove(mate);
        else Choose(IsGuided ? null : _first, target);
    }

    /// <summary>Takes the player's last choice back. False if there was none.</summary>
    public bool TakeBack()
    {
        var first = IsLeftToPlayer ? null : _first;
        if (!_targets.IsOpen || !_targets.IsMoving && _targets.Skill == first) return false;
        _game.Sound.PlaySFX("Button_Click");
        Choose(first);
        return true;
    }

    public void Close()
    {
        if (_targets.IsOpen) Note("ClosePanelSkillAttack");
        // The turn can time out while this question is open.
        if (_question is not null) _game.Screen.Close(_question);
        _targets.End();
        _isUp = false;
    }

    /// <summary>Writes a line to the battle's trace.</summary>
    void Note(string line) => _fighter.Core.log?.SaveLog(line);

    /// <summary>Presses a button by its number.</summary>
    public void Press(int index)
    {
        if (_buttons[index].Skill is { } skill) Press(skill);
        else if (index < FirstCard) Note($"no found skill:{index}");
    }

    /// <summary>Chooses a skill, or says why it can't be used.</summary>
    void Press(SkillCore.Skill skill)
    {
        if (!_targets.IsOpen) return;
        var refusal = _targets.GetRefusal(skill);
        if (refusal.Length > 0)
        {
            var isSaid = _described == skill && IsRefused(refusal);
            // The refusal asks to change places with somebody, so a click there has to do that.
            if (_targets.WantPlaceFor(skill) is { } mate)
            {
                ChooseMove(mate);
                isSaid = false;
            }
            if (isSaid) Insist();
            else _targets.Refuse(refusal);
            LeaveChoice();
            return;
        }
        _game.Sound.PlaySFX("Button_Click");
        if (PlaysAtOnce(skill) && (WarnOfSpace() || Strike())) return;
        (_hasChosen, _goesOwnWay, _picked) = (_hasChosen || HasToChoose || skill != _first, true, skill);
        ThinkAnew();
        Choose(skill, FindBest(skill));
        ExplainBlinding();
        if (skill.skillProcess.IsForFallen) AskWhoGetsUp();
        // A dummy has only one possible place, so nothing is left to choose.
        else if (skill.skillProcess.BringsFighter) _targets.Confirm(_fighter);
    }

    /// <summary>The next click belongs to a card, not to a target.</summary>
    public bool IsAwaited => HasToChoose || !IsGuided && PlaysAtOnce(_targets.Skill) && _targets.HasOneAim(_targets.Skill!);

    /// <summary>The player has picked this skill, and one more press uses it.</summary>
    bool PlaysAtOnce(SkillCore.Skill? skill) => skill is not null && skill == _picked && skill == _targets.Skill && !skill.skillProcess.IsForFallen;

    /// <summary>The panel says already why, because the mouse is on the button.</summary>
    bool IsRefused(string refusal) => _advice.Text.EndsWith(TextMarkup.Strip(refusal.Split('\n')[0]), StringComparison.Ordinal);

    /// <summary>Draws attention to the words in the panel, in place of saying them again elsewhere.</summary>
    void Insist()
    {
        _game.Sound.PlaySFX("Button_Unavaliable");
        Emphasize();
    }

    void Emphasize() => _game.Clock.Animate(_advice, .2f, t => _advice.Scale = new Vector2(1.12f - .12f * t));

    /// <summary>After a refusal, the panel says what Space uses now.</summary>
    void LeaveChoice()
    {
        _isRefused = !HasToChoose && !IsBlank;
        if (_described == _targets.Skill) Describe(_described);
    }

    public bool IsChosen(int index) => _buttons[index].Skill is { } skill && skill == _targets.Skill;

    /// <param name="best">Whom it suits best, if that is known.</param>
    void Choose(SkillCore.Skill? skill, Character? best = null)
    {
        _isRefused = false;
        _targets.Choose(skill, best);
        Plain ??= Current;
        ShowChosen(skill);
        if (skill is not null && (skill == _fighter.ultimateSkill || skill.skillProcess is { isSuperMove: true, isTeamCombo: false }))
            CutIn.Prepare(_game, _world.Cast.Of(_fighter), FighterBody.PoseOf(skill), skill == _fighter.ultimateSkill);
    }

    /// <summary>The target of a skill that the player picks: whom a tip has named, or whom it saves or pushes out of the way. A free blow finds no such target by itself, except whoever has taken aim.</summary>
    Character? FindBest(SkillCore.Skill skill)
    {
        if (_namedTargets.GetValueOrDefault(skill) is { IsStanding: true } named) return named;
        if (_threat is { Striker.HeavyBlow: > 0 } aimed && aimed.FindAnswers(_fighter).Find(answer => answer.Skill == skill.ID) is { } rescue) return _fighter.Core.GetCharacterByID(rescue.Targets[0]);
        if (skill.maxDamage > 0 && !_fighter.Spends(skill) || skill.skillProcess.isTeamCombo) return null;
        return Question?.FindAnswers(_fighter).Find(answer => answer.Skill == skill.ID) is { } answer ? _fighter.Core.GetCharacterByID(answer.Targets[0])
            : skill.ComingIcons.Any(static icon => icon is { IsShield: true, Target: not Buff.BuffTargetType.Self })
                ? EnemyBlow.FindNext(_fighter)?.Targets.MinBy(static mate => mate.HP)
            : FindGuard(skill)?.Guard;
    }

    public void PressMove() => _move.DoClick();
    public void PressPass() => _pass.DoClick();

    /// <summary>Aims at the next possible target.</summary>
    public void AimNext(int step)
    {
        EndPreview();
        _targets.AimNext(step);
        _isRefused = false;
    }

    /// <summary>Presses the button that the tutorial asks for, unless it is chosen already.</summary>
    public void ChooseWanted()
    {
        if (!_targets.IsOpen || !HasToChoose) return;
        if (Wanted == "move") Move();
        else Press(IndexOf(Wanted));
    }

    /// <summary>The tutorial asks for another button than the chosen one, this fighter has it, and the player hasn't decided otherwise.</summary>
    public bool HasToChoose => !_goesOwnWay && (Wanted == "move" ? !_targets.IsMoving
        : Wanted.Length > 0 && IndexOf(Wanted) >= 0 && !(_targets.Skill is { } chosen && (Wanted == "ultimate" ? chosen == _fighter.ultimateSkill : IsOfKind(chosen, Wanted))));

    /// <summary>Draws attention to a button that can be used from now on.</summary>
    public void Beat(string part)
    {
        if (IndexOf(part) is >= 0 and var index) _buttons[index].Beat();
    }

    /// <summary>Uses the chosen skill on the marked target, even if the mouse rests on another skill. False if nothing was used.</summary>
    public bool Strike()
    {
        EndPreview();
        if (_targets.Aimed is not { } aimed) return false;
        IsSuggested = !_hasChosen && aimed == _suggested;
        _targets.Confirm(aimed);
        IsSuggested = false;
        return true;
    }

    /// <summary>Prepares the first choice or a change of places when nothing is aimed at. The fighter passes if neither is possible.</summary>
    public void FindWayOn()
    {
        if (!_targets.IsOpen || _targets.IsUntold(null)) return;
        if (_first != _targets.Skill) Choose(_first);
        if (_targets.Aimed is null && CanMove && Advice.FindWayOut(_player, _fighter) is { } way) ChooseMove(way);
        if (_targets.Aimed is null) Pass();
    }

    void Move()
    {
        if (!_targets.IsOpen) return;
        if (!CanMove)
        {
            _targets.Refuse("Nobody can swap places with this fighter now.");
            LeaveChoice();
            return;
        }
        Note("OpenPanelSwapFighterToPosition");
        _hasChosen = _goesOwnWay = true;
        ThinkAnew();
        ChooseMove();
    }

    /// <param name="mate">Whose place is wanted, if that is known.</param>
    void ChooseMove(Character? mate = null)
    {
        _isRefused = false;
        _targets.ChooseMove(mate ?? _targets.BetterPlace ?? FirstChoice.FindSwap(_player, _fighter) ?? (_fighter.Core.IsLesson ? null : RowOrder.FindLikeliest(_fighter, _player.GetSwapPartners(_fighter))));
        ShowChosen(null);
    }

    void Pass()
    {
        if (_targets.IsOpen) _player.Pass(_fighter);
    }

    // What is shown

    void ShowSkills(List<SkillCore.Skill> offered)
    {
        foreach (var button in _buttons) button.Show(null, _fighter, "");
        var cards = offered.FindAll(skill => _fighter.cardSkillList.Contains(skill));
        var skills = offered.FindAll(skill => !cards.Contains(skill) && skill != _fighter.ultimateSkill && skill != _fighter.itemSkill);
        for (var i = 0; i < skills.Count; i++) Fill(i, skills[i]);
        for (var i = 0; i < cards.Count; i++) Fill(FirstCard + i, cards[i]);
        var unlockLevel = _fighter.Core.settings.UltimateLevel;
        if (_fighter.ultimateSkill is { } ultimate) Fill(Ultimate, ultimate, _fighter.level < unlockLevel ? unlockLevel : 0);
        var item = offered.Find(skill => skill == _fighter.itemSkill);
        if (item is not null) Fill(Item, item);
        _itemName.Text = item?.name ?? "";
        PlaceButtons();
        _move.Visible = !_fighter.IsHasBuff(Buff.BuffType.Locked) && !_targets.IsUntold(null);
        _pass.Visible = !_targets.IsUntold(null);
        ShowFighter();

        void Fill(int index, SkillCore.Skill skill, int unlockLevel = 0)
        {
            if (IsHidden(skill)) return;
            // A locked skill keeps its colours, because the tutorial explains them.
            var isShut = _targets.IsUntold(skill);
            var refusal = isShut ? "" : _targets.GetRefusal(skill);
            _buttons[index].Show(skill, _fighter, refusal, unlockLevel, isShut, isUrgent: skill == _spending && FirstChoice.LosesSpirit(_fighter),
                isAside: !_fighter.Core.IsLesson && Habits.IsBeginner(_fighter.Core) && (unlockLevel > 0 || _fighter.SP < skill.magnitue4));
            _buttons[index].ShowPartner(refusal.Length == 0 && !isShut && Combination.FindOpened(_fighter, skill) is var (mate, _) ? _world.Cast.Of(mate) : null);
        }
    }

    void ShowFighter()
    {
        _name.Text = _world.Find(_fighter)?.Name ?? "";
        _shown = default;
        ShowNumbers();
        _portrait.Widgets.Clear();
        _portrait.With(new FaceView(_game, FighterLooks.Of(_fighter), 130).Centered().Middle(),
            new LevelTag(_game.Ui) { Level = _fighter.level }.At(10, 0).FromBottom(10));
    }

    void ShowNumbers()
    {
        var fighter = _fighter;
        _health.Value = fighter.HP / (float)Math.Max(1, fighter.maxHP);
        _spirit.Value = fighter.SP / (float)Math.Max(1, fighter.maxSP);
        if (_shown == (fighter.HP, fighter.SP)) return;
        _shown = (fighter.HP, fighter.SP);
        _numbers.Text = $"{FighterBody.HealthOf(fighter)}   Spirit {FighterWords.Spirit(fighter)}";
    }

    void ShowChosen(SkillCore.Skill? skill)
    {
        // While the tutorial asks for another button, only that one has a frame.
        foreach (var button in _buttons) button.IsChosen = skill is not null && button.Skill == skill && !HasToChoose;
        Describe(skill);
    }

    /// <summary>Shows a skill while the mouse is on it, and the chosen one again afterwards.</summary>
    void Preview(SkillCore.Skill? skill)
    {
        if (!_targets.IsOpen) return;
        if (skill is not null)
        {
            _game.Sound.PlaySFX("Button_Hover");
            ThinkAnew();
        }
        Describe(skill ?? _targets.Skill, isPointed: skill is not null);
        _targets.Preview(skill, skill is null || skill == _targets.Skill ? null : FindBest(skill));
    }

    /// <summary>Marks the targets anew, because somebody has come or left while the player chooses.</summary>
    public void MarkAnew()
    {
        if (_targets.IsOpen) _targets.Preview(_targets.IsPreview ? _described : null);
    }

    /// <summary>Shows the chosen skill again, though the mouse still rests on another one.</summary>
    void EndPreview()
    {
        if (_targets.IsPreview) Preview(null);
    }

    /// <param name="isPointed">The mouse is on its button.</param>
    void Describe(SkillCore.Skill? skill, bool isPointed = false)
    {
        var isMoving = _targets.IsMoving;
        _game.Ui.Paint(_move, isMoving ? ButtonRole.Primary : CanMove ? ButtonRole.Normal : ButtonRole.Quiet);
        // The player reads about what the tutorial asks for before pressing it.
        var wanted = HasToChoose && Wanted != "move" ? _buttons[IndexOf(Wanted)].Skill : null;
        if (HasToChoose && !isPointed) (skill, isMoving) = (wanted, Wanted == "move");
        isMoving &= !isPointed;
        NameSkill(isMoving ? "Swap places" : skill?.name ?? "");
        var refusal = skill is null ? "" : _targets.GetRefusal(skill);
        // The second line says who could help.
        var (reason, help) = refusal.Split('\n') is [var first, var second] ? (first, second) : (refusal, "");
        // More spirit wouldn't open an ultimate that the fighter hasn't reached.
        var isLocked = skill is not null && _targets.IsLocked(skill);
        if (isLocked) (reason, help) = (help, "");
        _skillText.Text = isMoving ? MoveText : IsOnPlaces ? _text.TellPlaces(_fighter, skill, help, isPointed) : skill is null ? "" : _text.Tell(_fighter, skill, help);
        (_described, _foreseen, _coming.Saved) = (skill, null, null);
        _coming.Consider(null, _fighter, null, null);
        ShowReach(skill);
        (_advised, _targets.BetterPlace) = (null, _wayOut);
        if (HasToChoose && (!isPointed || skill == wanted)) Advise($"<color=yellow>Click {wanted?.name.TrimEnd('!') ?? "MOVE"}, or press SPACE.");
        else if (refusal.Length > 0) Advise($"<color={(isLocked ? "gold" : "bad")}>{TextMarkup.Strip(reason)}", isRefusal: true);
        else if (_isRefused) Advise(SayWhatIsChosen(skill));
        else if (HasToChoose) Advise("<color=yellow>Click it to use this one instead.");
        else if (isMoving) SayWhereItLeads();
        else SayWhatIsWise(skill);
    }

    /// <summary>What the skill does to the marked target beyond its text, and how often it can still be used.</summary>
    string SayOutcome(SkillCore.Skill skill) => (SkillWords.Outcome(skill, _fighter, _foreseen, _foreseen is null ? null : _targets.Together)
        + _coming.SayWhatHolds(skill, _fighter, _foreseen, _targets.Together) + SkillWords.Uses(skill, _fighter)).TrimStart();

    bool IsExplained => _world.Explanations is { IsShown: true };

    /// <summary>Gives advice about a better choice, or else says how to use the skill.</summary>
    void SayWhatIsWise(SkillCore.Skill? skill)
    {
        _targets.BetterPlace = _wayOut;
        _wasExplained = IsExplained;
        var tip = FindTip(skill);
        _advised = tip?.Button;
        if (_targets.BetterPlace is not null || _advised == _move) _named.Add(nameof(Move));
        if (_advised is SkillButton { Skill: { } named }) _named.Add(named.ID);
        // Space uses what is chosen, not what the arrow shows.
        var key = _advised is SkillButton button ? $" Press {button.Key}." : "";
        Advise(tip is { } one ? one.Text + key : SayHowToUse(skill));
    }

    (string Text, Widget? Button)? FindTip(SkillCore.Skill? skill)
    {
        if (QuestionTip(skill) is { } question) return question;
        // The lesson allows no other skill than the one that it explains.
        if (Wanted.Length > 0 || LeavesChoice) return null;
        if (_threat is { } threat) return ThreatTip(threat, skill);
        if (WarnOfMark(skill) is { } loss) return (loss, null);
        // A second piece of advice could contradict the first. Only the moment for a team combination doesn't come again, and a full spirit doesn't last.
        if (_wasExplained && !IsUrgent()) return null;
        return Warn(skill) is { } warning ? (warning, null) : Teach(skill) ?? (IsBurningOut && skill is { IsFree: true } ? BurnOutTip(FindDear()) : null);

        bool IsUrgent() => Combination.FindOwn(_fighter) is not null || _fighter.Core.TurnsUntilBurnOut(_fighter) is not null && !_world.Explanations!.Says(SavedKeys.FullSpiritExplained(_game.Session));
    }

    string SayWhatIsChosen(SkillCore.Skill? skill) => _targets.IsMoving ? "<color=yellow>SPACE swaps places." : skill is null ? SayWhatIsLeft() : $"<color=yellow>SPACE uses {FighterWords.End(_targets.Skill?.name ?? skill.name)}";

    /// <summary>Says what the fighter can do in the place of the marked team-mate.</summary>
    void SayWhereItLeads()
    {
        _foreseen = _targets.Aimed;
        Advise(_foreseen is null ? Aiming : SayWhoTakesIt(_foreseen) ?? (_targets.SayWhatComesTo(_foreseen) is { Length: > 0 } danger ? $"<color=bad>Better wait:</color> {danger}" : _targets.SayWhatWorksAt(_foreseen)));
    }

    /// <summary>Shows the damage for the marked target.</summary>
    void Foresee()
    {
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

    string SayHowToUse(SkillCore.Skill? skill) => skill is null ? IsGuided ? "" : SayWhatIsLeft()
        : skill.skillProcess.IsForFallen ? $"Press {skill.name} to choose who gets up."
        : skill.skillProcess.BringsFighter ? $"Press {skill.name} to use it."
        : Habits.IsBeginner(_fighter.Core) && skill.useOnSide is SkillCore.SideName.Ally or SkillCore.SideName.AllyNotSelf ? HelpingMates
        // One line is enough, unless a second click is needed.
        : IsExplained && !_fighter.Core.IsLesson && !HasNothingToAim(skill) ? ""
        : !skill.IsArea && _fighter.Core.FindProvoker(_fighter, skill) is { } provoker ? $"<color=yellow>{TextMarkup.Plain(provoker.fighterName)} provokes you and may draw the attack."
        : (skill == _fighter.ultimateSkill || skill.skillProcess is { isSuperMove: true, isTeamCombo: false }) && skill.maxDamage > 0 && _targets.Aimed?.IsHasBuff(Buff.BuffType.Weakened) == true
            ? "<color=yellow>This uses up Weakened without dealing extra damage."
        // The lesson asks for the target now.
        : IsGuided && _targets.Aimed is { } asked ? $"<color=yellow>Click {_world.NameOf(asked)}, or press SPACE."
        : HasNothingToAim(skill) ? $"<color=yellow>Click {skill.name} again, or press SPACE."
        // In the first stages, the player has to read how to strike, and so has whoever has just picked the card that the lesson asks for.
        : _coming.Text.Length > 0 && _threat is null && (LeavesChoice && Wanted.Length == 0 || !Habits.IsBeginner(_fighter.Core)) ? _coming.News
        // The lesson always calls in the same colour, for a skill and for its target.
        : _fighter.Core.IsLesson ? "<color=yellow>" + Aiming : Aiming;

    bool HasNothingToAim(SkillCore.Skill skill) => PlaysAtOnce(skill) && _targets.HasOneAim(skill);

    /// <summary>Says what a fighter can do for whom nothing is chosen. Few skills are named, because most buttons are dark then.</summary>
    string SayWhatIsLeft() => (Offered.Where(skill => _targets.GetRefusal(skill).Length == 0).Select(static skill => skill.name.TrimEnd('!')).ToList(), CanMove) switch
    {
        ({ Count: > 0 } usable, var canMove) => $"{(usable.Count > NamedCards ? "Choose a skill" : "Use " + string.Join(", ", usable))}{(canMove ? ", MOVE or PASS." : " or PASS.")}",
        (_, true) when Advice.FindWayOut(_player, _fighter) is null => $"Nothing works from here, and MOVE won't help now: PASS.{SayWhyToPass()}",
        (_, true) => _targets.SayPlaces(place => _fighter.skillList.Exists(skill => skill.IsPositionCanUseSkill(place))) is { Length: > 0 } places
            ? $"Nothing works from here, only from {places}: MOVE or PASS." : "Nothing works from here: MOVE or PASS.",
        _ => "Nothing works from here: PASS.",
    };

    /// <summary>Who ends the wave without a change of places, which blow would undo one, or else who can make room in its own turn.</summary>
    string SayWhyToPass()
    {
        if (Advice.FindFinisher(_fighter) is { } finisher) return $" {_world.NameOf(finisher)} can end this.";
        if (Advice.FindWayOut(_player, _fighter, seesTraps: false) is { } way) return " " + _targets.SayWhatComesTo(way);
        foreach (var mate in _player.fighterList.FindAll(mate => mate != _fighter && mate.IsStanding))
            if (Advice.FindRoom(_player, mate) is var (partner, idle) && idle == _fighter) return $" {_world.NameOf(mate)} can make room: swap places with {_world.NameOf(partner)} then.";
        return "";
    }

    bool CanMove => !_targets.IsUntold(null) && _player.GetSwapPartners(_fighter).Count > 0;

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

    public void Update(float seconds)
    {
        PointAtAdvised();
        _world.IsAsking = _isUp;
        _slide += ((_isUp && !IsAtRest ? 0 : PanelHeight + 40) - _slide) * Ease.Share(11, seconds);
        Root.Top = (int)_slide;
        // When the panel has slid out of the picture it isn't drawn at all.
        Root.Visible = _slide < PanelHeight;
        if (!_targets.IsOpen) return;
        Think(seconds);
        ShowNumbers();
        Foresee();
        _targets.IsUndecided = IsUndecided;
    }
}
