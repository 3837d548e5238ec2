using Dorvane.Rules.Battle;
using Myra.Graphics2D;

namespace Dorvane.Client.Battle;

// The widgets of the battle.
public sealed partial class UIPlayCore
{
    const int PanelHeight = 216, SkillSize = 122, UltimateSize = 146, Gap = 10, SkillsLeft = 462;

    readonly List<SkillButton> _buttons = [];
    readonly Panel _panel = new(), _banner = new(), _status = new();
    TextView _round = null!, _wave = null!, _name = null!, _numbers = null!, _skillName = null!, _skillText = null!, _skillNumbers = null!, _action = null!;
    TurnStrip _order = null!;
    PlaceStrip _places = null!;
    Panel _portrait = null!, _info = null!;
    Meter _health = null!, _spirit = null!;
    Button _auto = null!, _fast = null!, _move = null!, _pass = null!;
    (int HP, int SP) _shown;
    float _slide = PanelHeight + 40, _slideTarget = PanelHeight + 40, _bannerTime, _bannerLife, _actionTime;

    public Panel Root { get; } = new();

    IEnumerable<SkillCore.Skill> Offered => _buttons.Select(button => button.Skill).OfType<SkillCore.Skill>();

    SkillCore.Skill? SkillAt(int index) => _buttons[index].Skill;

    void Build()
    {
        var ui = _game.Ui;

        // Above: whose turn comes next, the wave, and the switches.
        _wave = ui.Text("", TextStyles.Subtitle).Centered();
        _round = ui.Text("", TextStyles.Small).Centered();
        var counts = ui.Panel(ui.Frames.Strip, 14).At(0, 18).Centered().With(new VerticalStackPanel().With(_wave, _round));
        counts.Width = 330;
        _order = new TurnStrip(_game).At(28, 20);
        _auto = ui.Button("AUTO", () => SetAuto(!IsAuto), ButtonRole.Quiet, 130, 66);
        _fast = ui.Button("x1", () => SetFast(!_scene.IsFast), ButtonRole.Quiet, 92, 66);
        var pause = ui.Button("II", OpenPause, ButtonRole.Quiet, 82, 66);
        pause.Id = "Pause";
        ShowSwitches();

        BuildPanel();
        _status.Widgets.Add(_card = new(ui));
        _action = ui.Text("", BattleText.Skill).At(0, 150).Centered();
        _action.Visible = false;
        _banner.At(0, -150).Centered().Middle().TransformOrigin = new(.5f, .5f);
        Root.With(counts, _order, new HorizontalStackPanel { Spacing = 12 }.At(0, 22).FromRight(28).With(_auto, _fast, pause), _panel, _action, _banner, _status);
    }

    void BuildPanel()
    {
        var ui = _game.Ui;
        (_panel.Height, _panel.Background) = (PanelHeight, ui.Frames.Panel);
        _panel.FromBottom();

        // Left: who acts.
        _portrait = Put(new Panel { Background = ui.Frames.Card }.Sized(150, 150), 26, 22);
        _name = Put(ui.Text("", TextStyles.Subtitle), 194, 20);
        _health = Put(ui.Meter(Palette.Green, 250, 28), 194, 74);
        _spirit = Put(ui.Meter(Palette.Cyan, 250, 22), 194, 110);
        _numbers = Put(ui.Text("", TextStyles.Small), 194, 140);

        // Middle: what it can do. Where each stands depends on how many there are.
        _move = Put(ui.Button("MOVE", PressMove, ButtonRole.Normal, 118, 70), SkillsLeft, 22);
        _pass = Put(ui.Button("PASS", PressPass, ButtonRole.Quiet, 118, 70), SkillsLeft, 102);
        for (var i = 0; i <= Ultimate; i++)
        {
            var button = new SkillButton(_game, "QWEDRTF"[i].ToString(), i == Ultimate ? UltimateSize : SkillSize);
            button.Pressed += Press;
            button.Pointed += Preview;
            button.Held += skill => new SkillDetail(_game, _fighter!, skill).Open();
            _buttons.Add(button);
            Put(button, 0, i == Ultimate ? 20 : 32);
        }

        // Right: what the chosen skill does.
        _info = Put(new Panel { Height = PanelHeight - 30, Background = ui.Frames.Inset, Padding = new Thickness(20, 10, 16, 8) }, 0, 12);
        _skillName = ui.Text("", TextStyles.Body with { Face = FontFace.Title, Size = 28 });
        _skillNumbers = ui.Text("", TextStyles.Small);
        _skillText = ui.Text("", TextStyles.Small with { Color = Palette.Paper, Glyphs = ui.BuffGlyphs }, wraps: 100);
        _places = new(ui);
        _info.With(_skillName, _skillNumbers.At(0, 36), _places.At(0, 66), _skillText.At(0, 96));

        T Put<T>(T widget, int left, int top) where T : Widget
        {
            _panel.Widgets.Add(widget.At(left, top));
            return widget;
        }
    }
}
