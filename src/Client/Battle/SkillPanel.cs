using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>The panel at the lower edge: the fighter whose turn it is, its skills, and what they do.</summary>
public sealed class SkillPanel
{
    public const int PanelHeight = 236;

    const int ButtonWidth = 124, ButtonsLeft = 380, SkillsLeft = ButtonsLeft + ButtonWidth + 12, AdviceTop = 12, AdviceWidth = 330, Gap = 14;

    /// <summary>How far the frame around the recommended button reaches beyond it, and how far it beats.</summary>
    const int FrameEdge = 8, FrameBeat = 4;

    /// <summary>A button only draws attention to itself when the panel has opened, so many seconds later.</summary>
    const float CallDelay = .4f;

    readonly GameHost _game;
    readonly BattleWorld _world;
    readonly Targeting _targets;
    readonly Adviser _adviser;
    readonly FirstMeetings _news;
    readonly FighterPlate _plate;
    readonly SkillButtons _buttons;
    readonly PanelWords _words;
    readonly Button _move, _pass;
    readonly Panel _frame;
    Widget? _pointedAt;

    float _slide = PanelHeight + 40;

    public SkillPanel(GameHost game, BattleWorld world, Targeting targets, ComingBlow coming, Adviser adviser)
    {
        (_game, _world, _targets, _adviser, _news) = (game, world, targets, adviser, new(game, world, targets));
        var ui = game.Ui;
        (_plate, _buttons) = (new(game), new(game, targets));
        Choice = new(game, world, targets, adviser, _buttons);
        _words = new(game, world, targets, coming, adviser, _buttons, Choice);
        (Choice.Changed, Choice.Refused) = (ShowChosen, Refuse);
        _move = ui.KeyButton("MOVE", "S", Move, ButtonRole.Normal, ButtonWidth, 74).Button.At(ButtonsLeft, 28);
        _pass = ui.KeyButton("PASS", "A", Choice.Pass, ButtonRole.Quiet, ButtonWidth, 74).Button.At(ButtonsLeft, 116);
        WhilePointedAt(_move, () => Explain("Swap places", PanelWords.Moving));
        WhilePointedAt(_pass, () => Explain("Pass", "Skip this turn. It costs " + (Choice.Fighter.Core.Kind.IsArena ? "nothing." : "a point of spirit.")));
        foreach (var button in _buttons.All)
        {
            button.Pressed += Choice.Press;
            button.Held += skill => new SkillDetail(_game, Choice.Fighter, skill).Open();
            WhilePointedAt(button, () => Preview(button.Skill));
        }
        (Root.Height, Root.Background) = (PanelHeight, ui.Frames.Panel);
        Root.FromBottom().With([_frame = new Panel { Background = ui.Frames.PaleRing }, _plate, _move, _pass, _words.Advice.View.At(SkillsLeft, AdviceTop), .. _buttons.Widgets, _words.Info]);
    }

    public Panel Root { get; } = new();

    public PlayerChoice Choice { get; }

    /// <summary>The panel is open and has stopped moving.</summary>
    public bool IsThere => _targets.IsOpen && _slide <= 2;

    /// <summary>True while the lesson has something to show and the player can't choose. The panel steps aside then, and ignores the mouse.</summary>
    public bool IsAtRest
    {
        get;
        set => (field, Root.Enabled) = (value, !value);
    }

    /// <summary>The word under the mouse in the text of a skill, if it has an explanation.</summary>
    public string? PointedWord => _targets.IsOpen ? _words.Info.Text.PointedLink : null;

    /// <summary>What the line above the skills says.</summary>
    public string Advised => _words.Advice.Text;

    /// <inheritdoc cref="AdviceLine.Called"/>
    public string Called { set => _words.Advice.Called = value; }

    public void Open(Player player, Character fighter)
    {
        Note(fighter, "OpenPanelSkillAttack");
        _pointedAt = null;
        var isNew = Choice.Begin(player, fighter);
        ShowButtons(player, fighter);
        Choice.Prepare(isNew);
    }

    void ShowButtons(Player player, Character fighter)
    {
        var urgent = FirstChoice.LosesSpirit(fighter) ? Choice.Spending : null;
        var right = Math.Max(_buttons.Show(player, fighter, Choice.IsHidden, urgent, SkillsLeft), SkillsLeft + AdviceWidth);
        _words.Info.Fill(right);
        _words.Advice.View.Width = right - SkillsLeft - Gap;
        _adviser.Offered = [.. _buttons.All.Select(static button => button.Skill).OfType<SkillCore.Skill>().Where(player.GetOfferedSkills(fighter).Contains)];
        _pass.Visible = !_targets.IsUntold(null);
        _move.Visible = _pass.Visible && !fighter.IsHasBuff(Buff.BuffType.Locked);
        _plate.Show(fighter, _world.NameOf(fighter));
    }

    public void Close()
    {
        if (_targets.IsOpen) Note(Choice.Fighter, "ClosePanelSkillAttack");
        Choice.End();
    }

    /// <summary>Writes a line to the battle's trace.</summary>
    static void Note(Character fighter, string line) => fighter.Core.log?.SaveLog(line);

    /// <summary>Presses the button of a skill by its number.</summary>
    public void Press(int index)
    {
        if (_buttons.All[index].Skill is { } skill) Choice.Press(skill);
        else Note(Choice.Fighter, $"no found skill:{index}");
    }

    public void PressMove() => _move.DoClick();
    public void PressPass() => _pass.DoClick();

    void Move()
    {
        if (_targets is { IsOpen: true, CanMove: true }) Note(Choice.Fighter, "OpenPanelSwapFighterToPosition");
        Choice.Move();
    }

    /// <summary>Space answers no danger, however often it is pressed. It only shows what would help then, and that the player has to choose.</summary>
    public void PressSpace()
    {
        if (!Choice.IsLeftToPlayer)
        {
            Choice.Act();
            return;
        }
        _adviser.Danger.EndThought();
        _words.Describe(null);
        _words.Advice.Insist();
        foreach (var button in _buttons.All)
            if (button.IsRescue) button.Beat();
    }

    void ShowChosen()
    {
        // While the tutorial asks for another button, only that one has a frame.
        foreach (var button in _buttons.All) button.IsChosen = button.Skill is { } skill && skill == _targets.Skill && !Choice.HasToChoose;
        _game.Ui.Paint(_move, _targets.IsMoving ? ButtonRole.Primary : _targets.CanMove ? ButtonRole.Normal : ButtonRole.Quiet);
        _words.Describe(_targets.Skill);
    }

    /// <summary>Says why a skill can't be used, or points at the line above the skills if that says it already.</summary>
    void Refuse(SkillCore.Skill skill, string reason)
    {
        if (_words.Says(skill, reason)) _words.Advice.Insist();
        else _targets.Refuse(reason);
    }

    // The mouse

    /// <summary>Shows something about a button until the mouse leaves it, and then the chosen skill again.</summary>
    void WhilePointedAt(Widget button, Action show)
    {
        button.MouseEntered += (_, _) => Point();
        button.MouseMoved += (_, _) => Point();
        button.MouseLeft += (_, _) =>
        {
            // With a quick mouse, the next button reports first.
            if (_pointedAt != button) return;
            _pointedAt = null;
            Preview(null);
        };

        void Point()
        {
            // If only the button has moved, the player isn't pointing at it.
            if (!_targets.IsOpen || _pointedAt == button || !_game.Input.HasMoved) return;
            _pointedAt = button;
            show();
        }
    }

    void Explain(string name, string text)
    {
        Preview(null);
        _words.Explain(name, text);
    }

    /// <summary>Shows a skill while the mouse is on it, and the chosen one again afterwards.</summary>
    void Preview(SkillCore.Skill? skill)
    {
        if (!_targets.IsOpen) return;
        if (skill is not null) _game.Sound.PlaySFX("Button_Hover");
        _words.Describe(skill ?? _targets.Skill, isPointed: skill is not null);
        _targets.Preview(skill, skill is null || skill == _targets.Skill ? null : _adviser.FindTarget(skill));
    }

    // Each frame

    public void Update(float seconds)
    {
        FrameAdvised();
        _world.IsAsking = _targets.IsOpen;
        _slide += ((_targets.IsOpen && !IsAtRest ? 0 : PanelHeight + 40) - _slide) * Ease.Share(11, seconds);
        Root.Top = (int)_slide;
        // When the panel has slid out of the picture it isn't drawn at all.
        Root.Visible = _slide < PanelHeight;
        if (!_targets.IsOpen) return;
        if (!_game.Screen.HasPopup && _adviser.Danger.Think(seconds)) _words.EndThought();
        _plate.ShowNumbers(Choice.Fighter);
        _words.Update();
    }

    /// <summary>Frames the recommended button. The lesson has an arrow of its own.</summary>
    void FrameAdvised()
    {
        var advised = _words.Tip is { IsMove: true } ? _move : (Widget?)_buttons.Of(_words.Tip?.Skill);
        _frame.Visible = advised is not null && _targets.IsOpen && _world.HasPlayer && !Choice.Fighter.Core.IsLesson;
        if (!_frame.Visible) return;
        var edge = FrameEdge + (int)(FrameBeat * MathF.Sin((float)_game.Clock.Now * 7));
        _frame.At(advised!.Left - edge, advised.Top - edge).Sized(advised.Width!.Value + 2 * edge, advised.Height!.Value + 2 * edge);
    }

    /// <summary>Explains what the player meets here for the first time. The button of a new card draws attention to itself.</summary>
    public void ExplainNews()
    {
        var card = _news.Explain(Choice.Fighter, _adviser.Offered, card => _buttons.Of(card)!.Key);
        if (_buttons.Of(card) is { } button) _game.Clock.After(button, CallDelay, button.Beat);
    }

    /// <summary>Draws attention to a button that can be used from now on.</summary>
    public void Beat(string part) => _buttons.OfKind(part)?.Beat();

    /// <summary>The place of a part of the panel, for explanations that point at it.</summary>
    public Rectangle? Find(string part) => part == "move" ? _move.Place() : _buttons.Find(part);
}
