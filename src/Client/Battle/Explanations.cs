using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>
/// Explains in a line above the heads what the player meets for the first time. It waits for a turn without danger in which no fighter speaks, and stays until the choice is made.
/// A call is larger: a fighter is in danger, or automatic play has stopped. Nothing else is said until that is over.
/// </summary>
public sealed class Explanations
{
    /// <summary>A line counts as read when it was visible for so many seconds. After quicker choices it comes again.</summary>
    const float ReadingTime = 2.5f;

    /// <summary>Where the line is, in the arena below the clock, and how fast it appears.</summary>
    const int Top = 118, TopInArena = 156;
    const float FadeTime = .2f;

    /// <summary>The widest call, and the distance of the lines from the edge and from the tags of the turn order.</summary>
    const int CallWidth = 1260, Edge = 16;

    readonly GameHost _game;
    readonly BattleWorld _world;
    readonly Panel _strip, _callBox;
    readonly TextView _text, _callText;
    readonly TurnTags _tags;
    readonly List<(string Key, Func<string> Say)> _news = [];

    /// <summary>The fighter whose turn it is.</summary>
    Character? _chooser;
    float _age, _seen;

    /// <summary>The width of the shown line in one row.</summary>
    int _wide;

    public Explanations(GameHost game, BattleWorld world, TurnTags tags)
    {
        var ui = game.Ui;
        (_game, _world, _tags, _text) = (game, world, tags, ui.Text("", TextStyles.Small with { Color = Palette.Paper, Glyphs = ui.BuffGlyphs }));
        _callText = ui.Text("", TextStyles.Body with { Face = FontFace.Title, Size = 34, Color = Palette.Paper }, TextAlign.Center, CallWidth);
        _strip = ui.Panel(ui.Frames.Strip, 0).With(_text);
        _callBox = ui.Panel(ui.Frames.Alarm, 0).With(_callText);
        (_strip.Padding, _strip.Visible) = (new(24, 5, 24, 9), false);
        (_callBox.Padding, _callBox.Visible, _callBox.TransformOrigin) = (new(32, 8, 32, 14), false, new(.5f, .5f));
        Root.With(_strip, _callBox);
    }

    /// <summary>What the player has to know before anything else in this turn. Empty if there is nothing.</summary>
    public string Call { private get; set; } = "";

    /// <summary>A fighter could lose the last HP before the player's next turn. Everything else waits then.</summary>
    public bool IsHushed { private get; set; }

    public ShowLayer Root { get; } = new();

    /// <summary>Something is explained in this turn, or will be as soon as no fighter speaks.</summary>
    public bool IsShown { get; private set; }

    /// <param name="key">A setting that is 1 once the player has read it.</param>
    /// <param name="say">The line, or an empty text if it isn't true any more.</param>
    /// <param name="isUrgent">It may soon be over, so it comes before all others that wait.</param>
    public void Add(string key, Func<string> say, bool isUrgent = false)
    {
        if (!_world.HasPlayer || _game.Settings.GetInt(key) != 0 || _news.Exists(one => one.Key == key)) return;
        _news.Insert(!isUrgent ? _news.Count : IsShown ? 1 : 0, (key, say));
    }

    /// <param name="seconds">Of the player.</param>
    /// <param name="chooser">The fighter whose turn it is: the player can read while choosing.</param>
    public void Update(float seconds, Character? chooser)
    {
        // Two turns can follow each other within a frame.
        if (IsShown && (chooser != _chooser || Call.Length > 0 || IsHushed)) Hide();
        _chooser = chooser;
        ShowCall(chooser is null ? "" : Call);
        if (chooser is not null && !IsShown && !_callBox.Visible && !IsHushed) Show();
        if (!IsShown || !_strip.Visible && _world.HasSpeech) return;
        _strip.Visible = true;
        Place(_strip, _text);
        (_age, _seen) = (_age + seconds, _seen + seconds);
        _strip.Opacity = Math.Min(1, _age / FadeTime);
        _world.Headroom.Cover(_strip.Place().Bottom);
    }

    /// <summary>Puts a line in the middle, or beside the tags of the turn order, where it can need a second row.</summary>
    void Place(Panel line, TextView text, int widest = Canvas.Width)
    {
        var left = _tags.Place.IsEmpty ? Edge : _tags.Place.Right + Edge;
        var (room, around) = (Canvas.Width - Edge - left, line.Padding.Left + line.Padding.Right);
        var width = Math.Min(Math.Min(widest, room - around), _wide + 1);
        if (text.Width != width) (text.Wraps, text.Width) = (true, width);
        line.At(Math.Max(left, (Canvas.Width - width - around) / 2), _world.Surroundings.IsArena ? TopInArena : Top);
    }

    void ShowCall(string call)
    {
        if (call.Length == 0)
        {
            if (_callBox.Visible) _world.Headroom.Clear();
            _callBox.Visible = false;
            return;
        }
        if (!_callBox.Visible || _callText.Text != call)
        {
            Write(_callText, call);
            _callBox.Visible = true;
            _game.Clock.Animate(_callBox, FadeTime, t => _callBox.Scale = new Vector2(1.15f - .15f * t));
        }
        Place(_callBox, _callText, CallWidth);
        _world.Headroom.Cover(_callBox.Place().Bottom);
    }

    void Write(TextView text, string line) => (text.Text, _wide) = (line, new TextLayout(line, text.Style).Size.X);

    void Show()
    {
        while (_news is [var (key, say), ..])
        {
            // The player may have found out meanwhile.
            if (_game.Settings.GetInt(key) == 0 && say() is { Length: > 0 } line)
            {
                Write(_text, line);
                (IsShown, _strip.Opacity, _age) = (true, 0, 0);
                return;
            }
            _news.RemoveAt(0);
            _seen = 0;
        }
    }

    void Hide()
    {
        (IsShown, _strip.Visible) = (false, false);
        _world.Headroom.Clear();
        if (_seen < ReadingTime) return;
        _game.Settings.SetInt(_news[0].Key, 1);
        _news.RemoveAt(0);
        _seen = 0;
    }
}
