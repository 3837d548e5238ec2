using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>
/// Explains in a line above the heads what the player meets for the first time. It waits for the player's turn and stays until the choice is made.
/// A danger is larger, and nothing else is said until it is over.
/// </summary>
public sealed class Explanations
{
    /// <summary>A line counts as read when it was visible for so many seconds. After quicker choices it comes again.</summary>
    const float ReadingTime = 2.5f;

    /// <summary>Where the line is, in the arena below the clock, and how fast it appears.</summary>
    const int Top = 108, TopInArena = 156;
    const float FadeTime = .2f;

    /// <summary>The widest danger.</summary>
    const int DangerWidth = 1260;

    readonly GameHost _game;
    readonly BattleWorld _world;
    readonly Panel _strip, _alarm;
    readonly TextView _text, _danger;
    readonly List<(string Key, Func<string> Say)> _news = [];
    Character? _chooser;
    float _age, _seen;

    public Explanations(GameHost game, BattleWorld world)
    {
        var ui = game.Ui;
        (_game, _world, _text) = (game, world, ui.Text("", TextStyles.Body with { Size = 26, Color = Palette.Paper, Glyphs = ui.BuffGlyphs }));
        _danger = ui.Text("", TextStyles.Body with { Face = FontFace.Title, Size = 34, Color = Palette.Paper }, TextAlign.Center, DangerWidth);
        _strip = ui.Panel(ui.Frames.Strip, 0).At(0, Top).Centered().With(_text);
        _alarm = ui.Panel(ui.Frames.Alarm, 0).At(0, Top).Centered().With(_danger);
        (_strip.Padding, _strip.Visible) = (new(24, 5, 24, 9), false);
        (_alarm.Padding, _alarm.Visible, _alarm.TransformOrigin) = (new(32, 8, 32, 14), false, new(.5f, .5f));
        Root.With(_strip, _alarm);
    }

    /// <summary>A blow that the fighter whose turn it is can prevent. Empty if there is none.</summary>
    public string Danger { private get; set; } = "";

    public ShowLayer Root { get; } = new();

    public bool IsShown => _strip.Visible;

    /// <summary>Whether the line that is shown explains what this setting stands for.</summary>
    public bool Says(string key) => _strip.Visible && _news[0].Key == key;

    /// <param name="key">A setting that is 1 once the player has read it.</param>
    /// <param name="say">The line, or an empty text if it isn't true any more.</param>
    /// <param name="isUrgent">It may soon be over, so it comes before all others that wait.</param>
    public void Add(string key, Func<string> say, bool isUrgent = false)
    {
        if (_world.HasPlayer && _game.Settings.GetInt(key) == 0 && !_news.Exists(one => one.Key == key)) _news.Insert(!isUrgent ? _news.Count : _strip.Visible ? 1 : 0, (key, say));
    }

    /// <param name="seconds">Of the player.</param>
    /// <param name="chooser">For whom the player chooses, and can read meanwhile.</param>
    public void Update(float seconds, Character? chooser)
    {
        // Two turns can follow each other within a frame.
        if (_strip.Visible && (chooser != _chooser || Danger.Length > 0)) Hide();
        _chooser = chooser;
        Warn(chooser is null ? "" : Danger);
        if (chooser is not null && !_strip.Visible && !_alarm.Visible) Show();
        if (!_strip.Visible) return;
        _strip.Top = _world.Surroundings.IsArena ? TopInArena : Top;
        (_age, _seen) = (_age + seconds, _seen + seconds);
        _strip.Opacity = Math.Min(1, _age / FadeTime);
        _world.Ceiling = _strip.Place().Bottom;
    }

    void Warn(string danger)
    {
        if (danger.Length == 0)
        {
            if (_alarm.Visible) (_alarm.Visible, _world.Ceiling) = (false, 0);
            return;
        }
        if (!_alarm.Visible || _danger.Text != danger)
        {
            (_danger.Text, _alarm.Visible) = (danger, true);
            _danger.Width = Math.Min(DangerWidth, new TextLayout(danger, _danger.Style).Size.X + 1);
            _game.Clock.Animate(_alarm, FadeTime, t => _alarm.Scale = new Vector2(1.15f - .15f * t));
        }
        _world.Ceiling = _alarm.Place().Bottom;
    }

    /// <summary>Says the line again, because there is more to say about it.</summary>
    public void Renew()
    {
        if (_strip.Visible && _news[0].Say() is { Length: > 0 } line) _text.Text = line;
    }

    void Show()
    {
        while (_news is [var (key, say), ..])
        {
            // The player may have found out meanwhile.
            if (_game.Settings.GetInt(key) == 0 && say() is { Length: > 0 } line)
            {
                (_text.Text, _strip.Visible, _strip.Opacity, _age) = (line, true, 0, 0);
                return;
            }
            _news.RemoveAt(0);
            _seen = 0;
        }
    }

    void Hide()
    {
        (_strip.Visible, _world.Ceiling) = (false, 0);
        if (_seen < ReadingTime) return;
        _game.Settings.SetInt(_news[0].Key, 1);
        _news.RemoveAt(0);
        _seen = 0;
    }
}
