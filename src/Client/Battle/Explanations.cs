using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>
/// Explains in a line above the heads what the player meets for the first time. It waits for the player's turn and stays until the choice is made.
/// </summary>
public sealed class Explanations
{
    /// <summary>A line counts as read when it was visible for so many seconds. After quicker choices it comes again.</summary>
    const float ReadingTime = 2.5f;

    /// <summary>Where the line is, in the arena below the clock, and how fast it appears.</summary>
    const int Top = 108, TopInArena = 156;
    const float FadeTime = .2f;

    readonly GameHost _game;
    readonly BattleWorld _world;
    readonly Panel _strip;
    readonly TextView _text;
    readonly List<(string Key, Func<string> Say)> _news = [];
    Character? _chooser;
    float _age, _seen;

    public Explanations(GameHost game, BattleWorld world)
    {
        (_game, _world, _text) = (game, world, game.Ui.Text("", TextStyles.Body with { Size = 28, Glyphs = game.Ui.BuffGlyphs }));
        _strip = game.Ui.Panel(game.Ui.Frames.Bubble(Palette.Cyan), 0).At(0, world.Surroundings.IsArena ? TopInArena : Top).Centered().With(_text);
        (_strip.Padding, _strip.Visible) = (new(28, 8, 28, 12), false);
        Root.With(_strip);
    }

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
        if (_strip.Visible && chooser != _chooser) Hide();
        _chooser = chooser;
        if (chooser is not null && !_strip.Visible) Show();
        if (!_strip.Visible) return;
        (_age, _seen) = (_age + seconds, _seen + seconds);
        _strip.Opacity = Math.Min(1, _age / FadeTime);
        _world.Ceiling = _strip.Place().Bottom;
    }

    /// <summary>Says the line again, because there is more to say about it.</summary>
    public void Renew()
    {
        if (_strip.Visible && _news[0].Say() is { Length: > 0 } line) _text.Text = line;
    }

    void Show()
    {
        while (_news.Count > 0)
        {
            // The player may have found out meanwhile.
            if (_game.Settings.GetInt(_news[0].Key) == 0 && _news[0].Say() is { Length: > 0 } line)
            {
                (_text.Text, _strip.Visible, _strip.Opacity, _age) = (line, true, 0, 0);
                return;
            }
            Forget();
        }
    }

    void Hide()
    {
        (_strip.Visible, _world.Ceiling) = (false, 0);
        if (_seen < ReadingTime) return;
        _game.Settings.SetInt(_news[0].Key, 1);
        Forget();
    }

    void Forget()
    {
        _news.RemoveAt(0);
        _seen = 0;
    }
}
