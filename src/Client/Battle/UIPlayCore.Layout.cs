using Dorvane.Client.Engine;
using Dorvane.Client.Engine.Theme;
using Dorvane.Client.Engine.Typography;
using Dorvane.Client.Engine.Widgets;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Microsoft.Xna.Framework;
using Myra.Graphics2D;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Battle;

// The widgets of the battle and how they move.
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

        // Above: the wave, whose turn comes next, and the switches.
        var head = ui.Panel(ui.Frames.Strip, 14);
        (head.HorizontalAlignment, head.VerticalAlignment, head.Top, head.Width) = (HorizontalAlignment.Center, VerticalAlignment.Top, 18, 330);
        var counts = new VerticalStackPanel();
        _wave = ui.Text("", TextStyles.Subtitle, TextAlign.Center);
        _round = ui.Text("", TextStyles.Small, TextAlign.Center);
        _wave.HorizontalAlignment = _round.HorizontalAlignment = HorizontalAlignment.Stretch;
        counts.Widgets.Add(_wave);
        counts.Widgets.Add(_round);
        head.Widgets.Add(counts);
        Root.Widgets.Add(head);

        _order = new(_game) { Left = 28, Top = 20 };
        Root.Widgets.Add(_order);

        var switches = new HorizontalStackPanel { Spacing = 12, HorizontalAlignment = HorizontalAlignment.Right, Left = -28, Top = 22 };
        _auto = ui.Button("AUTO", () => SetAuto(!IsAuto), ButtonRole.Quiet, 130, 66);
        _fast = ui.Button("x1", () => SetFast(!_scene.IsFast), ButtonRole.Quiet, 92, 66);
        var pause = ui.Button("II", OpenPause, ButtonRole.Quiet, 82, 66);
        pause.Id = "Pause";
        foreach (var button in (Button[])[_auto, _fast, pause]) switches.Widgets.Add(button);
        Root.Widgets.Add(switches);
        ShowSwitches();

        BuildPanel();

        _action = ui.Text("", BattleText.Skill, TextAlign.Center);
        (_action.HorizontalAlignment, _action.Top, _action.Visible) = (HorizontalAlignment.Center, 150, false);
        Root.Widgets.Add(_action);
        (_banner.HorizontalAlignment, _banner.VerticalAlignment, _banner.Top) = (HorizontalAlignment.Center, VerticalAlignment.Center, -150);
        _banner.TransformOrigin = new(.5f, .5f);
        Root.Widgets.Add(_banner);
        Root.Widgets.Add(_status);
    }

    void BuildPanel()
    {
        var ui = _game.Ui;
        (_panel.Height, _panel.VerticalAlignment, _panel.HorizontalAlignment) = (PanelHeight, VerticalAlignment.Bottom, HorizontalAlignment.Stretch);
        _panel.Background = ui.Frames.Panel;
        Root.Widgets.Add(_panel);

        // Left: who acts.
        _portrait = new Panel { Left = 26, Top = 22, Width = 150, Height = 150, Background = ui.Frames.Card };
        _panel.Widgets.Add(_portrait);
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
        (_skillNumbers.Top, _places.Top, _skillText.Top) = (36, 66, 96);
        foreach (var widget in (Widget[])[_skillName, _skillNumbers, _skillText, _places]) _info.Widgets.Add(widget);

        T Put<T>(T widget, int left, int top) where T : Widget
        {
            (widget.Left, widget.Top) = (left, top);
            _panel.Widgets.Add(widget);
            return widget;
        }
    }

    // What is shown

    void ShowSkills(List<SkillCore.Skill> offered)
    {
        var fighter = _fighter!;
        foreach (var button in _buttons) button.Show(null, fighter, "");
        var cards = offered.FindAll(skill => fighter.cardSkillList.Contains(skill));
        var skills = offered.FindAll(skill => !cards.Contains(skill) && skill != fighter.ultimateSkill);
        for (var i = 0; i < skills.Count; i++) Fill(i, skills[i]);
        for (var i = 0; i < cards.Count; i++) Fill(FirstCard + i, cards[i]);
        if (fighter.ultimateSkill is { } ultimate) Fill(Ultimate, ultimate);
        var x = SkillsLeft + 136;
        foreach (var button in _buttons)
        {
            if (!button.Visible) continue;
            button.Left = x;
            x += button.Width!.Value + (button == _buttons[skills.Count - 1] || button == _buttons[Ultimate - 1] ? Gap * 2 : Gap);
        }
        (_info.Left, _info.Width) = (x + Gap, Canvas.Width - x - 40);
        _skillText.Width = _info.Width - 40;
        _move.Enabled = _player!.GetSwapPartners(fighter).Count > 0;
        ShowFighter(fighter);

        void Fill(int index, SkillCore.Skill skill) => _buttons[index].Show(skill, fighter, _player!.GetRefusal(fighter, skill));
    }

    void ShowFighter(Character fighter)
    {
        _name.Text = _world.Find(fighter)?.Name ?? fighter.fighterName;
        _shown = default;
        ShowNumbers(fighter);
        _portrait.Widgets.Clear();
        _portrait.Widgets.Add(new FaceView(_game.Ui, FighterLooks.Of(fighter), 130) { HorizontalAlignment = HorizontalAlignment.Center, VerticalAlignment = VerticalAlignment.Center });
    }

    void ShowChosen(SkillCore.Skill? skill)
    {
        foreach (var button in _buttons) button.IsChosen = skill is not null && button.Skill == skill;
        Describe(skill);
    }

    /// <summary>Shows a skill while the mouse is on it, and the chosen one again afterwards.</summary>
    void Preview(SkillCore.Skill? skill)
    {
        if (_player is null) return;
        Describe(skill ?? _skill);
        if ((skill ?? _skill) is { } shown) ShowTargets(shown);
    }

    void Describe(SkillCore.Skill? skill)
    {
        _skillName.Text = skill?.name ?? (_isMoving ? "Change places" : "");
        _skillText.Text = (skill is null ? null : SkillDetail.Describe(skill)) ?? (_isMoving ? "Choose a team-mate next to this fighter. That takes the turn." : "");
        _skillNumbers.Text = skill is null ? "" : SkillDetail.Numbers(skill);
        _places.Show(skill);
    }

    void ShowWaveNumber() => _wave.Text = $"Wave {_battle.wave} <size=24>/</size> {_battle.score.maxWaveCount}";

    public void ShowOrder(IReadOnlyList<Character> order)
    {
        _round.Text = "Round " + Math.Max(1, _battle?.round ?? 1);
        _order.Show(order);
    }

    public void ShowTurn(Character fighter)
    {
        _game.Sound.PlaySFX("GAME_TURNSTART");
        _order.Mark(fighter);
    }

    public void ShowAction(Character fighter, SkillCore.Skill skill, ActionKind kind, int hits)
    {
        _isActing = kind is ActionKind.Ultimate or ActionKind.Combination;
        if (kind == ActionKind.Ultimate)
        {
            ShowCutIn(fighter, skill.name);
            return;
        }
        _action.Text = kind == ActionKind.Combination ? $"TEAM COMBINATION  x{hits}" : skill.name.ToUpperInvariant();
        _actionTime = 1.3f;
    }

    /// <summary>The face of whoever gives everything, and the name of what comes now.</summary>
    void ShowCutIn(Character fighter, string name)
    {
        var row = new HorizontalStackPanel { Spacing = 10 };
        row.Widgets.Add(Framed(fighter, 280));
        var words = _game.Ui.Text(name.ToUpperInvariant(), BattleText.Banner with { Size = 110, Outline = 8 });
        words.VerticalAlignment = VerticalAlignment.Center;
        row.Widgets.Add(words);
        ShowBanner(row, 1.6f);
    }

    Panel Framed(Character fighter, int size)
    {
        var frame = _game.Ui.Panel(_game.Ui.Frames.Button(fighter.side == 1 ? Palette.Orange : Palette.Red).Normal, 14);
        frame.Widgets.Add(new FaceView(_game.Ui, FighterLooks.Of(fighter), size, mirrored: fighter.side == 2));
        return frame;
    }

    public void EndAction() => _isActing = false;

    public void ShowWave(bool isBoss)
    {
        ShowWaveNumber();
        Announce(isBoss ? "WARNING" : $"WAVE {_battle.wave}", 1.9f, isBoss ? Palette.Red : null);
    }

    public void IntroduceBoss(Character boss)
    {
        var ui = _game.Ui;
        var row = new HorizontalStackPanel { Spacing = 26 };
        row.Widgets.Add(Framed(boss, 220));
        var words = new VerticalStackPanel { VerticalAlignment = VerticalAlignment.Center };
        words.Widgets.Add(ui.Text("BOSS", TextStyles.Title with { Color = Palette.Red }));
        words.Widgets.Add(ui.Text(boss.fighterName.ToUpperInvariant(), BattleText.Banner with { Size = 96, Outline = 7 }));
        row.Widgets.Add(words);
        ShowBanner(row, 2.2f);
    }

    public void Announce(string text, float seconds, Color? color = null) =>
        ShowBanner(_game.Ui.Text(text, color is { } lower ? BattleText.Banner with { LowerColor = lower } : BattleText.Banner), seconds);

    void ShowBanner(Widget content, float seconds)
    {
        _banner.Widgets.Clear();
        _banner.Widgets.Add(content);
        (_bannerTime, _bannerLife) = (0, seconds);
    }

    void ShowSwitches()
    {
        (_auto.Background, _fast.Background) = (Frame(IsAuto), Frame(_scene.IsFast));
        ((TextView)_fast.Content).Text = _scene.IsFast ? "x2" : "x1";

        IBrush Frame(bool on) => _game.Ui.Frames.Button(on ? Palette.Orange : new(84, 64, 140)).Normal;
    }

    /// <summary>A short card beside the fighter under the mouse.</summary>
    void ShowPointed(Character? fighter)
    {
        _status.Widgets.Clear();
        if (fighter is null || _world.Find(fighter) is not { } body) return;
        var ui = _game.Ui;
        var card = ui.Panel(ui.Frames.Card, 18);
        var rows = new VerticalStackPanel { Spacing = 4 };
        rows.Widgets.Add(ui.Text(body.Name, TextStyles.Body with { Face = FontFace.Title }));
        rows.Widgets.Add(ui.Text($"HP {fighter.HP}/{fighter.maxHP}    SP {fighter.SP}/{fighter.maxSP}", TextStyles.Small));
        foreach (var buff in fighter.buffList.Take(6))
            if (BuffKind.Of(buff.buffType) is { ShortText.Length: > 0 } kind)
                rows.Widgets.Add(ui.Text($"<sprite={kind.Glyph ?? 0}> {kind.ShortText.Replace("{n}", buff.number.ToString())}",
                    TextStyles.Small with { Color = kind.IsDebuff ? new(255, 150, 170) : new(160, 226, 255), Glyphs = ui.BuffGlyphs }));
        card.Widgets.Add(rows);
        card.Width = 330;
        card.Left = Math.Clamp(fighter.side == 1 ? body.Place.Right + 16 : body.Place.Left - 346, 20, Canvas.Width - 350);
        card.Top = Math.Max(140, body.Place.Top);
        _status.Widgets.Add(card);
    }

    // Motion

    void SlidePanel(bool open) => _slideTarget = open ? 0 : PanelHeight + 40;

    void UpdateWidgets(float seconds)
    {
        _slide += (_slideTarget - _slide) * Math.Min(1, seconds * 11);
        _panel.Top = (int)_slide;
        if (_fighter is not null && _player is not null) ShowNumbers(_fighter);
        foreach (var button in _buttons) button.Update();
        _actionTime -= seconds;
        _action.Visible = _actionTime > 0;
        _bannerTime += seconds;
        _banner.Visible = _bannerTime < _bannerLife;
        if (!_banner.Visible) return;
        var grown = _bannerTime < .16f ? 2.2f - _bannerTime / .16f * 1.2f : 1 + _bannerTime * .03f;
        _banner.Scale = new Vector2(grown);
        _banner.Opacity = Math.Clamp(Math.Min(_bannerTime / .12f, (_bannerLife - _bannerTime) / .25f), 0, 1);
    }

    void ShowNumbers(Character fighter)
    {
        _health.Value = fighter.HP / (float)Math.Max(1, fighter.maxHP);
        _spirit.Value = fighter.SP / (float)Math.Max(1, fighter.maxSP);
        if (_shown == (fighter.HP, fighter.SP)) return;
        _shown = (fighter.HP, fighter.SP);
        _numbers.Text = $"HP {fighter.HP}/{fighter.maxHP}   SP {fighter.SP}/{fighter.maxSP}";
    }

    // The end

    public void ShowEnd(bool won)
    {
        _isOver = true;
        SlidePanel(false);
        ClearMarks();
        Announce(won ? "VICTORY" : "DEFEAT", 3.4f, won ? null : Palette.Red);
    }
}
