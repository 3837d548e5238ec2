using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Myra.Graphics2D;

namespace Dorvane.Client.Battle;

// The widgets of the panel.
public sealed partial class SkillPanel
{
    public const int PanelHeight = 236;

    /// <summary>The height from the upper edge of the skills to below the numbers in their corners.</summary>
    const int SpiritHeight = 44;

    const int SkillSize = 128, UltimateSize = 136, ItemSize = 50, Gap = 14, GroupGap = 8, AdviceWidth = 330;
    const int ButtonWidth = 124, ButtonsLeft = 380, SkillsLeft = ButtonsLeft + ButtonWidth + 12, SkillsBottom = 180;

    /// <summary>Where the places of a skill are below its name, and its text below them.</summary>
    const int PlacesTop = 32, TextTop = 90, PlaceWidth = 42, PlaceHeight = 50;

    /// <summary>Around the description, and inside its frame.</summary>
    const int InfoTop = 8, InfoRight = 18, InfoEdges = 12, InfoSides = 30;

    /// <summary>The room for what a skill does.</summary>
    public const int TextHeight = PanelHeight - 2 * InfoTop - InfoEdges - TextTop;

    /// <summary>Between the name of a skill and what it does to its target, and between its places and its chances.</summary>
    const int NumbersGap = 16, ChancesGap = 10, ChancesWidth = 96;

    /// <summary>Where the two chances of a blow are, one below the other. They have no letters that reach below the line.</summary>
    const int AccuracyTop = 31, CriticalTop = 57;

    const int ArrowSize = 60, ArrowHop = 8;

    /// <summary>A button only draws attention to itself when the panel has opened, so many seconds later.</summary>
    const float CallDelay = .4f;

    const string MoveText = "Choose a teammate next to this fighter: click, or press SPACE. This uses up the turn.";

    readonly List<SkillButton> _buttons = [];
    TextView _name = null!, _numbers = null!, _skillName = null!, _skillText = null!, _outcome = null!, _accuracy = null!, _critical = null!, _advice = null!, _itemName = null!;
    Panel _portrait = null!, _info = null!;
    PlaceStrip _places = null!;
    Meter _health = null!, _spirit = null!;
    Button _move = null!, _pass = null!;
    Widget? _pointedAt, _question;
    Widget _arrow = null!;

    /// <summary>The button that the current tip is about.</summary>
    Widget? _advised;

    /// <summary>The first strong skill that a tip has recommended in this fight has drawn attention to itself.</summary>
    bool _hasCalled;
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
            if (i == Item) Put(button, 184, 158);
            else Put(button, 0, SkillsBottom - button.Height!.Value);
        }

        _itemName = Put(ui.Text("", TextStyles.Small with { Size = 21 }, wraps: 136), 242, 178);

        // Right: what the chosen skill does.
        _info = Put(new Panel { Height = PanelHeight - 2 * InfoTop, Background = ui.Frames.Inset, Padding = new Thickness(18, 8, 12, 4) }, 0, InfoTop);
        _skillName = ui.Text("", TextStyles.Body with { Face = FontFace.Title, Size = 28 });
        _skillName.TransformOrigin = _advice.TransformOrigin = new(0, .5f);
        _outcome = ui.Text("", TextStyles.Small with { Glyphs = ui.IconGlyphs });
        _places = new(ui, PlaceWidth, PlaceHeight) { FindFace = one => _world.Find(one) is { Elsewhere: not null } ? null : _game.Films.Face(_world.Cast.Of(one), PlaceWidth), Tooltip = PlaceStrip.Legend, TransformOrigin = new(0, 0) };
        (_accuracy, _critical) = (ui.Text("", TextStyles.Small), ui.Text("", TextStyles.Small));
        _outcome.Tooltip = _accuracy.Tooltip = _critical.Tooltip = SkillWords.Legend;
        _skillText = ui.Text("", TextStyles.Small with { Color = Palette.Paper, Glyphs = ui.BuffGlyphs }, wraps: 100);
        // The battle explains words above the panel.
        _skillText.ExplainLink = null;
        _info.With(_skillName, _outcome.At(0, 2).FromRight(), _places.At(0, PlacesTop), _accuracy.At(0, AccuracyTop), _critical.At(0, CriticalTop), _skillText.At(0, TextTop));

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
            if (index is FirstCard or Ultimate) x += GroupGap;
            button.Left = x;
            x += button.Width!.Value + Gap;
        }
        x = Math.Max(x, SkillsLeft + AdviceWidth);
        (_info.Left, _info.Width) = (x, Canvas.Width - x - InfoRight);
        _skillText.Width = _info.Width - InfoSides;
        // A fourth skill leaves less room.
        var share = Math.Min(1, (_skillText.Width.Value - ChancesGap - ChancesWidth) / (float)_places.Width!.Value);
        _places.Scale = new(share);
        _accuracy.Left = _critical.Left = (int)(_places.Width.Value * share) + ChancesGap;
        _advice.Width = x - SkillsLeft - Gap;
    }

    /// <summary>Shows from where to where a skill reaches, and what it does to the marked target. Without a skill, the text takes that place.</summary>
    void ShowReach(SkillCore.Skill? skill)
    {
        // The lesson explains the colours before anything is chosen.
        var shown = skill ?? (IsOnPlaces && IndexOf("attack") is >= 0 and var index ? _buttons[index].Skill : null);
        _places.Show(shown, _fighter);
        _skillText.Top = shown is null ? PlacesTop : TextTop;
        var width = _skillText.Width!.Value;
        Fit(_outcome, skill is null ? "" : SayOutcome(skill), width - NumbersGap - new TextLayout(_skillName.Text, _skillName.Style).Size.X);
        List<string> chances = skill is null ? [] : [.. SkillWords.Chances(skill, _fighter, _foreseen)];
        Fit(_accuracy, chances.ElementAtOrDefault(0) ?? "", width - _accuracy.Left);
        Fit(_critical, chances.ElementAtOrDefault(1) ?? "", width - _critical.Left);
        var reason = skill is null ? "" : SkillWords.SayWhyItMisses(skill, _fighter, _foreseen, _world.NameOf);
        _accuracy.Tooltip = reason.Length > 0 ? $"ACC: chance to hit. {reason}" : SkillWords.Legend;
    }

    /// <summary>A text that is too long gets smaller letters.</summary>
    internal static void Fit(TextView view, string text, int width)
    {
        var share = width / (float)Math.Max(1, new TextLayout(text, view.Style).Size.X);
        view.Text = share >= 1 ? text : $"<size={(int)(view.Style.Size * share)}>{text}";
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

    SkillButton? ButtonOf(SkillCore.Skill skill) => _buttons.Find(button => button.Skill == skill);

    /// <summary>Marks the skills that save somebody from the coming blow, as far as the player may know.</summary>
    void ShowRescues()
    {
        foreach (var button in _buttons) button.RescueChance = _adviser.ForeseeRescue(button.Skill);
        // No arrow reaches down to the item.
        if (_advised == _buttons[Item]) _buttons[Item].RescueChance = Danger.Sure;
        _itemName.Visible = !_buttons[Item].IsRescue;
    }

    /// <summary>Points an arrow at the recommended button, above the panel, where it covers no words.</summary>
    void PointAtAdvised()
    {
        // The lesson has an arrow of its own.
        _arrow.Visible = _advised is not null && _advised != _buttons[Item] && _targets.IsOpen && _world.HasPlayer && !_fighter.Core.IsLesson;
        if (_arrow.Visible) _arrow.At(_advised!.Left + (_advised.Width!.Value - ArrowSize) / 2, -ArrowSize - ArrowHop + (int)(ArrowHop * MathF.Sin((float)_game.Clock.Now * 7)));
    }

    /// <summary>Says what a button beside the skills does while the mouse is on it.</summary>
    void Explain(Button button, string name, Func<string> text) => WhilePointedAt(button, () =>
    {
        Preview(null);
        _described = null;
        NameSkill(name);
        (_skillText.Text, _advice.Text) = (text(), "");
        ShowReach(null);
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
        // What the skill costs is in its upper corner on the right.
        "spirit" when _buttons[Math.Max(0, IndexOf("ultimate"))].Place() is var button => new(button.Center.X, button.Top, button.Width / 2, SpiritHeight),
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
