/*
 * Creates the widgets that lie over the battlefield and hangs them into Root: a top row with the
 * order of turns, the wave and the switches, a bottom panel with the fighter, its skills and their
 * description, and the announcements between them. Build makes everything and calls BuildPanel for
 * the bottom part. Both fill fields that the rest of the class reads, so Build has to run before
 * any of these is used. The skill buttons pass presses, hovering and holding on to Press, Preview
 * and SkillDetail.
 */
using Dorvane.Rules.Battle;
using Myra.Graphics2D;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Battle;

// The widgets of the battle.
public sealed partial class UIPlayCore
{
    /// <summary>The width of a face that is announced.</summary>
    public const int FaceSize = 190;

    const int PanelHeight = 232, SkillSize = 114, UltimateSize = 142, Gap = 10, SkillsLeft = 404, BandTop = 132, BandHeight = 236;
    const string MoveText = "Choose a team-mate next to this fighter. That takes the turn.";
    const float CountTime = .95f;

    /// <summary>
    /// Filled once by BuildPanel, one button for each index from 0 to Ultimate. SkillAt and Find go
    /// by that index, so the order must stay.
    /// </summary>
    readonly List<SkillButton> _buttons = [];
    readonly Panel _top = new(), _panel = new(), _band = new(), _banner = new(), _status = new();
    TextView _round = null!, _wave = null!, _name = null!, _numbers = null!, _skillName = null!, _skillText = null!, _skillNumbers = null!, _action = null!, _advice = null!, _count = null!, _speed = null!;
    TurnStrip _order = null!;
    PlaceStrip _places = null!;
    Panel _portrait = null!, _info = null!, _actionStrip = null!;
    Meter _health = null!, _spirit = null!;
    Button _auto = null!, _fast = null!, _move = null!, _pass = null!;
    Widget? _pointedAt;
    (int HP, int SP) _shown;
    /// <summary>
    /// The panel starts 272 away from its place, its own height and 40 more. Find gives null for
    /// most parts while _slide is above 2.
    /// </summary>
    float _slide = PanelHeight + 40, _slideTarget = PanelHeight + 40, _bannerTime, _bannerLife, _actionTime, _countTime = CountTime, _waveTime = CountTime;

    public Panel Root { get; } = new();

    /// <summary>
    /// OfType drops the buttons without a skill, since it skips null. Visibility isn't checked
    /// here.
    /// </summary>
    IEnumerable<SkillCore.Skill> Offered => _buttons.Select(button => button.Skill).OfType<SkillCore.Skill>();

    /// <summary>
    /// The index must lie between 0 and Ultimate, or the list throws. A button without a skill
    /// gives null.
    /// </summary>
    SkillCore.Skill? SkillAt(int index) => _buttons[index].Skill;

    /// <summary>
    /// Nothing is cleared first, so a second call would add a second set of widgets to Root.
    /// </summary>
    void Build()
    {
        var ui = _game.Ui;

        // Above: whose turn comes next, the wave, and the switches.
        _wave = ui.Text("", TextStyles.Subtitle).Centered();
        _wave.TransformOrigin = new(.5f, .5f);
        _round = ui.Text("", TextStyles.Small).Centered();
        var counts = ui.Panel(ui.Frames.Strip, 14).At(0, 18).Centered().With(new VerticalStackPanel().With(_wave, _round));
        counts.Width = 330;
        _order = new TurnStrip(_game).At(28, 20);
        (_auto, _) = KeyButton("AUTO", "Z", () => SetAuto(!IsAuto), ButtonRole.Quiet, 150, 66);
        (_fast, _speed) = KeyButton("x1", "X", () => SetFast(!_scene.IsFast), ButtonRole.Quiet, 116, 66);
        var pause = ui.Button("II", OpenPause, ButtonRole.Quiet, 82, 66);
        // KeyButton takes the Id from the text, but this button is made without it and needs its
        // own.
        pause.Id = "Pause";

        BuildPanel();
        _status.Widgets.Add(_card = new(ui));
        _action = ui.Text("", BattleText.Skill);
        _actionStrip = ui.Panel(ui.Frames.Strip, 12).At(0, 140).Centered().With(_action);
        (_actionStrip.Visible, _actionStrip.Padding) = (false, new Thickness(40, 4, 40, 10));
        _count = ui.Text("", BattleText.HitCount).At(560, -70).Centered().Middle();
        _count.TransformOrigin = new(.5f, .5f);

        // What is announced stands on a dark band, over the heads of everybody.
        (_band.Width, _band.Height, _band.Background) = (Canvas.Width, BandHeight, new SolidBrush(Palette.Ink * .74f));
        // The edges lie inside the band: the tops are 0 and 230, and with a height of 6 the lower
        // one ends at 236, exactly at the band's end.
        foreach (var edge in (int[])[0, BandHeight - 6]) _band.Widgets.Add(new Panel { Width = Canvas.Width, Height = 6, Top = edge, Background = new SolidBrush(Palette.Orange) });
        _band.At(0, BandTop);
        // A widget in the middle takes its top as a distance from the middle of the canvas. The
        // band's middle is 132 + 118 = 250 from above, so half the canvas height is taken off to
        // centre the banner on the band.
        _banner.At(0, BandTop + BandHeight / 2 - Canvas.Height / 2).Centered().Middle().TransformOrigin = new(.5f, .5f);
        _top.With(counts, _order, new HorizontalStackPanel { Spacing = 12 }.At(0, 22).FromRight(28).With(_auto, _fast, pause));
        // Later widgets are drawn over earlier ones: the band lies under everything, the banner
        // over the band and the panel, and the fighter's card on top.
        Root.With(_band, _top, _panel, _actionStrip, _count, _banner, _status);
    }

    /// <summary>A button that says which key does the same.</summary>
    (Button Button, TextView Label) KeyButton(string text, string key, Action onClick, ButtonRole role, int width, int height)
    {
        var label = _game.Ui.Text(text, TextStyles.Button);
        var button = _game.Ui.Button(new HorizontalStackPanel { Spacing = 9 }.With(label, _game.Ui.Text(key, TextStyles.Small).Middle()), onClick, role).Sized(width, height);
        (button.Id, button.Padding) = (text, new Thickness(4, 2, 4, 10));
        // The label is returned too, so that its text can change later, as with the speed. The Id
        // keeps the first text.
        return (button, label);
    }

    void BuildPanel()
    {
        var ui = _game.Ui;
        (_panel.Height, _panel.Background) = (PanelHeight, ui.Frames.Panel);
        _panel.FromBottom();

        // Left: who acts.
        _portrait = Put(new Panel { Background = ui.Frames.Card }.Sized(150, 150), 26, 22);
        _name = Put(ui.Text("", TextStyles.Subtitle), 194, 20);
        _health = Put(ui.Meter(Palette.Green, 190, 28), 194, 74);
        _spirit = Put(ui.Meter(Palette.Cyan, 190, 22), 194, 110);
        _numbers = Put(ui.Text("", TextStyles.Small), 194, 140);

        // Middle: what it can do. Where each stands depends on how many there are.
        _move = Put(KeyButton("MOVE", "S", PressMove, ButtonRole.Normal, 140, 74).Button, SkillsLeft, 28);
        _pass = Put(KeyButton("PASS", "A", PressPass, ButtonRole.Quiet, 140, 74).Button, SkillsLeft, 116);
        Explain(_move, "Change places", MoveText);
        Explain(_pass, "Pass", "Let this turn go by. That costs a point of fighting spirit.");
        _places = Put(new PlaceStrip(ui), SkillsLeft + 158, 20);
        // Starts 14 to the right of the place strip. PlaceStrip has to set its Width in the
        // constructor, because an unset one would throw here.
        _advice = Put(ui.Text("", TextStyles.Small, wraps: 100), SkillsLeft + 158 + _places.Width!.Value + 14, 14);
        for (var i = 0; i <= Ultimate; i++)
        {
            // The letter is the key shown for this index, so 0 gives Q and 3 gives D. Ultimate
            // can't go beyond 6 without another letter in the string.
            var button = new SkillButton(_game, "QWEDRTF"[i].ToString(), i == Ultimate ? UltimateSize : SkillSize);
            button.Pressed += Press;
            // The skill is read when the mouse arrives, not now, so the same button can show
            // another skill each turn.
            WhilePointedAt(button, () => Preview(button.Skill));
            button.Held += skill => new SkillDetail(_game, _fighter!, skill).Open();
            _buttons.Add(button);
            // The left edge is only a start. The tops differ so that both sizes share a middle
            // line: 52 + 142 / 2 and 66 + 114 / 2 are both 123.
            Put(button, 0, i == Ultimate ? 52 : 66);
        }

        // Right: what the chosen skill does.
        _info = Put(new Panel { Height = PanelHeight - 26, Background = ui.Frames.Inset, Padding = new Thickness(18, 8, 12, 4) }, 0, 12);
        _skillName = ui.Text("", TextStyles.Body with { Face = FontFace.Title, Size = 28 });
        _skillNumbers = ui.Text("", TextStyles.Small);
        _skillText = ui.Text("", TextStyles.Small with { Color = Palette.Paper, Glyphs = ui.BuffGlyphs }, wraps: 100);
        _info.With(_skillName, _skillNumbers.At(0, 36), _skillText.At(0, 68));

        // Returns the widget with its own type, so that one statement can place it and keep it in
        // a field.
        T Put<T>(T widget, int left, int top) where T : Widget
        {
            _panel.Widgets.Add(widget.At(left, top));
            return widget;
        }
    }
}
