using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Myra.Graphics2D;

namespace Dorvane.Client.Battle;

// The widgets of the panel.
public sealed partial class SkillPanel
{
    public const int PanelHeight = 232;

    /// <summary>The height from the upper edge of the skills to below the numbers in their corners.</summary>
    const int SpiritHeight = 44;

    const int SkillSize = 128, UltimateSize = 136, ItemSize = 50, Gap = 10, AdviceWidth = 330;
    const int ButtonWidth = 124, ButtonsLeft = 380, SkillsLeft = ButtonsLeft + ButtonWidth + 18, SkillsBottom = 180;

    /// <summary>Where the numbers of a skill stand below its name, and its text below them.</summary>
    const int NumbersTop = 36, TextTop = 68;

    const string MoveText = "Choose a teammate next to this fighter: click, or press SPACE. This uses up the turn.";

    readonly List<SkillButton> _buttons = [];
    TextView _name = null!, _numbers = null!, _goal = null!, _skillName = null!, _skillText = null!, _skillNumbers = null!, _advice = null!, _itemName = null!;
    Panel _portrait = null!, _info = null!;
    Meter _health = null!, _spirit = null!;
    Button _move = null!, _pass = null!;
    Widget? _pointedAt, _question;
    (int HP, int SP) _shown;
    float _slide = PanelHeight + 40;
    bool _isUp;

    public Panel Root { get; } = new();

    void Build()
    {
        var ui = _game.Ui;
        (Root.Height, Root.Background) = (PanelHeight, ui.Frames.Panel);
        Root.FromBottom();

        // Left: the fighter.
        _portrait = Put(new Panel { Background = ui.Frames.Card }.Sized(150, 150), 22, 22);
        _name = Put(ui.Text("", TextStyles.Subtitle), 184, 20);
        _health = Put(ui.Meter(Palette.Green, 184, 28), 184, 66);
        _spirit = Put(ui.Meter(Palette.Cyan, 184, 22), 184, 100);
        _numbers = Put(ui.Text("", TextStyles.Small), 184, 126);
        _goal = Put(ui.Text("", TextStyles.Small with { Size = 21, Color = Palette.Cyan }, wraps: ButtonsLeft - 190), 184, 154);

        // Middle: its skills. Their places depend on how many there are.
        _move = Put(ui.KeyButton("MOVE", "S", Move, ButtonRole.Normal, ButtonWidth, 74).Button, ButtonsLeft, 28);
        _pass = Put(ui.KeyButton("PASS", "A", Pass, ButtonRole.Quiet, ButtonWidth, 74).Button, ButtonsLeft, 116);
        Explain(_move, "Swap places", static () => MoveText);
        Explain(_pass, "Pass", () => "Skip this turn. It costs " + (_fighter.Core.Kind.IsArena ? "nothing." : "a point of spirit."));
        _advice = Put(ui.Text("", TextStyles.Small, wraps: 100), SkillsLeft, 12);
        for (var i = 0; i <= Item; i++)
        {
            var button = new SkillButton(_game, "QWEDRTFG"[i].ToString(), i switch { Item => ItemSize, Ultimate => UltimateSize, _ => SkillSize });
            button.Pressed += Press;
            WhilePointedAt(button, () => Preview(button.Skill));
            button.Held += skill => new SkillDetail(_game, _fighter, skill).Open();
            _buttons.Add(button);
            if (i == Item) Put(button, 184, 156);
            else Put(button, 0, SkillsBottom - button.Height!.Value);
        }

        _itemName = Put(ui.Text("", TextStyles.Small with { Size = 24 }, wraps: 132), 242, 156);

        // Right: what the chosen skill does.
        _info = Put(new Panel { Height = PanelHeight - 26, Background = ui.Frames.Inset, Padding = new Thickness(18, 8, 12, 4) }, 0, 12);
        _skillName = ui.Text("", TextStyles.Body with { Face = FontFace.Title, Size = 28 });
        _skillName.TransformOrigin = _advice.TransformOrigin = new(0, .5f);
        _skillNumbers = ui.Text("", TextStyles.Small with { Glyphs = ui.IconGlyphs });
        _skillNumbers.Tooltip = SkillDetail.Legend;
        _skillText = ui.Text("", TextStyles.Small with { Color = Palette.Paper, Glyphs = ui.BuffGlyphs }, wraps: 100);
        // The battle explains words above the panel.
        _skillText.ExplainLink = null;
        _info.With(_skillName, _skillNumbers.At(0, NumbersTop), _skillText.At(0, TextTop));

        Root.Widgets.Add(_arrow = ui.IconImage("ui/down", ArrowSize));

        T Put<T>(T widget, int left, int top) where T : Widget
        {
            Root.Widgets.Add(widget.At(left, top));
            return widget;
        }
    }

    /// <summary>Places skills, cards and the ultimate in groups. The text gets the remaining room.</summary>
    void PlaceButtons()
    {
        var x = SkillsLeft;
        foreach (var (index, button) in _buttons.Index())
        {
            if (!button.Visible || index == Item) continue;
            if (index is FirstCard or Ultimate) x += Gap;
            button.Left = x;
            x += button.Width!.Value + Gap;
        }
        x = Math.Max(x, SkillsLeft + AdviceWidth);
        (_info.Left, _info.Width) = (x, Canvas.Width - x - 24);
        _skillText.Width = _info.Width - 30;
        _advice.Width = x - SkillsLeft - Gap;
    }

    /// <summary>Shows the numbers of a skill in one line. If that is too long, the letters are smaller. Without numbers, the text takes their place.</summary>
    void ShowNumbers(string text)
    {
        _skillText.Top = text.Length > 0 ? TextTop : NumbersTop;
        var share = _skillText.Width!.Value / (float)Math.Max(1, new TextLayout(text, _skillNumbers.Style).Size.X);
        _skillNumbers.Text = share >= 1 ? text : $"<size={(int)(_skillNumbers.Style.Size * share)}>{text}";
    }

    /// <summary>Asks which fallen fighter gets up. They can't be clicked on the field.</summary>
    void AskWhoGetsUp()
    {
        var ui = _game.Ui;
        var faces = new HorizontalStackPanel { Spacing = 20 }.Centered();
        foreach (var fallen in _player.fighterDeadList)
        {
            var picture = new VerticalStackPanel { Spacing = 8 }.With(
                ui.Panel(ui.Frames.Card, 8).With(new FaceView(_game, FighterLooks.Of(fallen), 180)).Centered(),
                ui.Text(_world.NameOf(fallen), TextStyles.Small with { Color = Palette.Paper }, TextAlign.Center, 220));
            faces.Widgets.Add(ui.Spot(picture, () =>
            {
                _game.Screen.CloseTop();
                _targets.Confirm(fallen);
            }));
        }
        _question = ui.Window("WHO GETS UP?", Math.Max(3, faces.Widgets.Count) * 240, faces,
            ui.Button("CANCEL", () => _game.Screen.CloseTop(), ButtonRole.Quiet, 320, 84).Centered());
        _game.Screen.Open(_question);
    }

    /// <summary>Says what a button beside the skills does while the mouse is on it.</summary>
    void Explain(Button button, string name, Func<string> text) => WhilePointedAt(button, () =>
    {
        Preview(null);
        _described = null;
        NameSkill(name);
        (_skillText.Text, _advice.Text) = (text(), "");
        ShowNumbers("");
    });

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

    /// <summary>True while the lesson explains the places under the skills. The panel then shows what their colours mean.</summary>
    public bool TellsPlaces
    {
        get;
        set
        {
            if (field == value) return;
            (field, _goesOwnWay) = (value, false);
            if (_targets.IsOpen) Describe(_targets.Skill);
        }
    }

    /// <summary>The colours are explained in place of a skill, until the player chooses one.</summary>
    bool IsOnPlaces => TellsPlaces && !_goesOwnWay;

    /// <summary>The place of a part of the panel, for explanations that point at it.</summary>
    public Rectangle? Find(string part) => part switch
    {
        "skills" => FindSkills(),
        _ when IndexOf(part) is >= 0 and var index => _buttons[index].Place(),
        "spirit" => FindSkills() with { Height = SpiritHeight },
        "from" => FindPlaces() is var places ? places with { Width = places.Width / 2 } : null,
        "to" => FindPlaces() is var places ? places with { X = places.Center.X, Width = places.Width / 2 } : null,
        "move" => _move.Place(),
        _ => null,
    };

    Rectangle FindSkills() => _buttons.Take(Item).Where(button => button.Visible).Select(static button => button.Place()).Aggregate(Rectangle.Union);

    Rectangle FindPlaces() => _buttons[Math.Max(0, IndexOf("attack"))].Places.Place();

    /// <summary>The number of the button with the first usable skill of a kind, or else with the first one, or of the "ultimate". -1 if there is none.</summary>
    public int IndexOf(string kind)
    {
        if (kind == "ultimate" && _buttons[Ultimate].Visible) return Ultimate;
        var usable = _targets.IsOpen ? _buttons.FindIndex(button => Is(button) && _targets.GetRefusal(button.Skill!).Length == 0) : -1;
        return usable >= 0 ? usable : _buttons.FindIndex(Is);

        bool Is(SkillButton button) => button.Visible && button.Skill is { } skill && IsOfKind(skill, kind);
    }

    /// <summary>An "attack", a "buff", a "debuff" or a "combination".</summary>
    public static bool IsOfKind(SkillCore.Skill skill, string kind) => kind switch
    {
        "attack" => skill.skillAttackType == SkillCore.SkillAttackType.Attack,
        "buff" => skill.maxDamage < 0 && skill.useOnSide != SkillCore.SideName.Enemy,
        "debuff" => skill.maxDamage < 0 && skill.useOnSide == SkillCore.SideName.Enemy,
        "combination" => skill.skillProcess.isTeamCombo,
        _ => false,
    };
}
