using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>The panel at the lower edge: the fighter whose turn it is, its skills, and what they do.</summary>
public sealed partial class SkillPanel
{
    /// <summary>Numbers of the buttons: skills from 0, then two cards, the ultimate and the item.</summary>
    const int FirstCard = 4, Ultimate = 6, Item = 7;

    readonly GameHost _game;
    readonly BattleWorld _world;
    readonly Targeting _targets;
    readonly ComingBlow _coming;
    readonly Adviser _adviser;
    readonly SkillText _text;
    Player _player = null!;
    Character _fighter = null!;

    /// <summary>The skill that is chosen at the beginning of the turn.</summary>
    SkillCore.Skill? _first;

    /// <summary>The card or the ultimate that Space uses in this turn.</summary>
    SkillCore.Skill? _spending;

    /// <summary>The player has pressed another button in this turn than that of the first choice, or than the lesson asks for.</summary>
    bool _hasChosen;

    /// <summary>The player has pressed a button since the lesson has last explained or asked for one. The panel then shows what was chosen.</summary>
    bool _goesOwnWay;

    /// <summary>The player has pressed a button since the lesson has asked for one, and chooses a target now.</summary>
    public bool HasPicked => _targets.IsOpen && _goesOwnWay;

    /// <summary>The player wanted something that was refused. Space still uses what was chosen before, and the panel says so.</summary>
    bool _isRefused;

    /// <summary>The line above the skills says why one can't be used.</summary>
    bool _saysRefusal;

    /// <summary>This fighter has an answer to a coming blow, but Space would do something else. So nothing lies ready, and the player has to choose.</summary>
    bool _isSpaceWrong;

    public SkillPanel(GameHost game, BattleWorld world, Targeting targets, ComingBlow coming, Adviser adviser)
    {
        (_game, _world, _targets, _coming, _adviser) = (game, world, targets, coming, adviser);
        (targets.Refused, targets.Sought) = (LeaveChoice, TurnTo);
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

    Choice? Current => _targets.Aimed is not { } aimed ? null
        : _targets.Skill is { } skill ? Choice.Use(_fighter, skill, _targets.Together ?? [aimed]) : Choice.Move(_fighter, aimed.positionInTeam);

    public void Open(Player player, Character fighter)
    {
        // In the lesson it opens anew with each page. What would have been chosen at first stays the same.
        var isAgain = _isUp && _fighter == fighter && fighter.Core.IsLesson;
        (_player, _fighter, _pointedAt) = (player, fighter, null);
        if (!isAgain)
        {
            _hasChosen = _goesOwnWay = false;
            _targets.Picked = null;
        }
        Note("OpenPanelSkillAttack");
        _isSpaceWrong = false;
        _targets.Begin(player, fighter);
        var spending = IsGuided ? null : FirstChoice.FindSpending(player, fighter);
        _spending = spending?.Skill;
        _adviser.Begin(player, fighter, _spending, isAgain);
        _targets.BetterPlace = _adviser.WayOut;
        _targets.IsOutOfPlace = _adviser.WayOut is not null && Advice.FindWayBack(player, fighter) is not null;
        ShowSkills(player.GetOfferedSkills(fighter));
        _isUp = true;
        // A usable skill is chosen at once, if possible an attack. Cards and the ultimate are left to the player, unless the spirit is lost otherwise or nothing else works.
        _first = _spending ?? FirstChoice.Order(player, fighter).FirstOrDefault(skill => fighter.skillList.Contains(skill) && !IsHidden(skill) && _targets.GetRefusal(skill).Length == 0
            && FirstChoice.FindTargets(player, fighter, skill, null).Count > 0);
        if (!isAgain) Plain = null;
        // Who can't strike changes places first. In the lesson, the player has to find that out.
        if (_spending is null && !fighter.Core.IsLesson && FirstChoice.FindSwap(player, fighter) is { } mate) ChooseMove(mate);
        else Choose(IsGuided ? null : _first, spending?.Targets[0]);
        Plain ??= Current;
        if (!isAgain) _targets.Suggested = _targets.Aimed;
        CallStrongSkill();
    }

    /// <summary>Tells of a coming blow in this turn.</summary>
    /// <param name="asks">This fighter has an answer, and the player is asked for it.</param>
    public void Face(Danger threat, bool asks)
    {
        _adviser.Face(threat, asks);
        _isSpaceWrong = threat.FindAnswers(_fighter).Count > 0 && !(Plain is { } plain && threat.IsAnswered(_fighter, plain));
        if (_isSpaceWrong) Choose(null);
        else Describe(_targets.Skill);
    }

    /// <summary>What lies ready as long as the player chooses nothing else.</summary>
    SkillCore.Skill? Ready => _isSpaceWrong ? null : _first;

    /// <summary>Somebody is in danger, and the player hasn't chosen anything yet.</summary>
    bool IsLeftToPlayer => _isSpaceWrong && _targets is { Skill: null, IsMoving: false };

    /// <summary>Space answers no danger, however often it is pressed. It only shows what would help, and that the player has to choose. False if there is no danger, or something is chosen.</summary>
    public bool AskForChoice()
    {
        if (!IsLeftToPlayer) return false;
        _adviser.EndThought();
        Describe(null);
        Insist();
        foreach (var button in _buttons)
            if (button.IsRescue) button.Beat();
        return true;
    }

    /// <summary>Takes the player's last choice back. False if there was none.</summary>
    public bool TakeBack()
    {
        if (!_targets.IsOpen || !_targets.IsMoving && _targets.Skill == Ready) return false;
        _game.Sound.PlaySFX("Button_Click");
        _targets.Picked = null;
        Choose(Ready);
        return true;
    }

    /// <summary>After a click on an enemy whom the chosen skill doesn't reach, prepares a free attack that does. Whoever has picked a skill or MOVE means it. False if nothing changes.</summary>
    bool TurnTo(Character enemy)
    {
        if (_targets.Picked is not null || _targets.IsMoving && _hasChosen || enemy.side == _fighter.side
            || FirstChoice.Order(_player, _fighter).FirstOrDefault(skill => skill is { IsFree: true, maxDamage: > 0 } && _targets.Reaches(skill, enemy)) is not { } blow) return false;
        _game.Sound.PlaySFX("Button_Click");
        _hasChosen = _goesOwnWay = true;
        Choose(blow);
        _targets.AimAt(enemy);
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
        if (PlaysAtOnce(skill) && Strike()) return;
        (_hasChosen, _goesOwnWay, _targets.Picked) = (_hasChosen || HasToChoose || skill != Ready, true, skill);
        _adviser.ThinkAnew();
        Choose(skill, _adviser.FindTarget(skill));
        // Whoever picks what saves somebody must not waste it where the mouse happens to be.
        _targets.AimAt(_adviser.FindRescue(skill));
        if (skill.skillProcess.IsForFallen) AskWhoGetsUp();
        // A dummy has only one possible place, so nothing is left to choose.
        else if (skill.skillProcess.BringsFighter) _targets.Confirm(_fighter);
    }

    /// <summary>The next click belongs to a card, not to a target.</summary>
    public bool IsAwaited => HasToChoose || !IsGuided && PlaysAtOnce(_targets.Skill) && _targets.HasOneAim(_targets.Skill!);

    /// <summary>The player has picked this skill, and one more press uses it.</summary>
    bool PlaysAtOnce(SkillCore.Skill? skill) => skill is not null && skill == _targets.Picked && skill == _targets.Skill && !skill.skillProcess.IsForFallen;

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
        _isRefused = !HasToChoose && !IsLeftToPlayer;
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
        IsSuggested = !_hasChosen && aimed == _targets.Suggested;
        _targets.Confirm(aimed);
        IsSuggested = false;
        return true;
    }

    /// <summary>Prepares the first choice or a change of places when nothing is aimed at. The fighter passes if neither is possible.</summary>
    public void FindWayOn()
    {
        if (!_targets.IsOpen || _targets.IsUntold(null)) return;
        if (_targets.IsMoving)
        {
            AimNext(1);
            return;
        }
        if (_first != _targets.Skill) Choose(_first);
        if (_targets.Aimed is null && _targets.CanMove && Advice.FindWayOut(_player, _fighter) is { } way) ChooseMove(way);
        if (_targets.Aimed is null) Pass();
    }

    void Move()
    {
        if (!_targets.IsOpen) return;
        if (!_targets.CanMove)
        {
            _targets.Refuse("Nobody can swap places with this fighter now.");
            LeaveChoice();
            return;
        }
        Note("OpenPanelSwapFighterToPosition");
        _hasChosen = _goesOwnWay = true;
        _adviser.ThinkAnew();
        ChooseMove();
    }

    /// <param name="mate">Whose place is wanted, if that is known.</param>
    void ChooseMove(Character? mate = null)
    {
        _isRefused = false;
        _targets.ChooseMove(mate ?? _targets.BetterPlace ?? FirstChoice.FindSwap(_player, _fighter)
            ?? (_fighter.Core.IsLesson ? null : RowOrder.FindLikeliest(_fighter, _player.GetSwapPartners(_fighter).Where(_targets.IsWorthMoving))));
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
        _adviser.Offered = [.. _buttons.Select(static button => button.Skill).OfType<SkillCore.Skill>()];
        // Whoever carries something sees why it stays in the bag.
        if (item is null && _fighter.itemSkill is { } barred && _fighter.Core.Kind.IsArena)
        {
            Fill(Item, barred);
            _itemName.Text = _targets.GetRefusal(barred);
        }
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
            _buttons[index].Show(skill, _fighter, refusal, unlockLevel, isShut, isUrgent: IsUrgent(skill),
                isAside: !_fighter.Core.IsLesson && Habits.IsBeginner(_fighter.Core) && (unlockLevel > 0 || _fighter.SP < skill.magnitue4));
            _buttons[index].ShowPartner(refusal.Length == 0 && !isShut && Combination.FindOpened(_fighter, skill) is var (mate, _) ? _world.Cast.Of(mate) : null);
        }
    }

    /// <summary>The best use of a full spirit that is lost otherwise. Nothing else said about it may hold the player back.</summary>
    bool IsUrgent(SkillCore.Skill skill) => skill == _spending && FirstChoice.LosesSpirit(_fighter);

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
            _adviser.ThinkAnew();
        }
        Describe(skill ?? _targets.Skill, isPointed: skill is not null);
        _targets.Preview(skill, skill is null || skill == _targets.Skill ? null : _adviser.FindTarget(skill));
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
    }
}
