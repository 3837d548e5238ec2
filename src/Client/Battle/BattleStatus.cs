using Dorvane.Rules.Battle;
using Myra.Graphics2D;

namespace Dorvane.Client.Battle;

/// <summary>The top row of the battle screen: turn order, wave and round, and the buttons for automatic play, speed and pause.</summary>
public sealed class BattleStatus
{
    /// <summary>Where the row ends. What is shown above the heads stays below it.</summary>
    public const int Bottom = 116;

    /// <summary>The room that the buttons take at the right edge.</summary>
    const int SwitchesWidth = 424;

    /// <summary>The line below the buttons. It fits above the bands of announcements.</summary>
    const int ShortcutTop = 92, ShortcutHigh = 36, ShortcutRight = 28;

    /// <summary>How long each line about automatic play is shown, in seconds.</summary>
    const float ReadingTime = 4;

    /// <summary>How much and how fast the button pulses that shortens a decided fight.</summary>
    const float Pulse = .05f, PulseSpeed = 6;

    readonly GameHost _game;
    readonly BattleWorld _world;
    readonly PlayScene _scene;
    readonly AutoPlay _play;
    readonly TextView _wave, _round, _speed, _autoText, _shortcutText;
    readonly Button _auto, _fast;
    readonly Panel _counts, _shortcut;
    readonly BossBar _boss, _double;
    PlayCore _battle = null!;
    float _waveTime = 1;

    /// <summary>What the line below the buttons keeps off.</summary>
    readonly SignRoom _room = new();

    /// <summary>What is still to be said about automatic play, and all that has been said since it was switched on.</summary>
    readonly Queue<string> _toSay = new();
    readonly HashSet<string> _toldOfAuto = [];

    /// <summary>How long the first of these lines has been shown.</summary>
    float _read;

    /// <summary>What the buttons and the words below them were written for.</summary>
    (bool IsAuto, bool CanHunt, bool IsFinishing, bool CanFinish, bool IsFast, string ReasonOfStop, int Wave, Character? Prey, Character? Caller)? _said;

    public BattleStatus(GameHost game, BattleWorld world, PlayScene scene, AutoPlay play)
    {
        (_game, _world, _scene, _play) = (game, world, scene, play);
        var ui = game.Ui;
        _wave = ui.Text("", TextStyles.Subtitle with { Outline = 4 }).Centered();
        _wave.TransformOrigin = new(.5f, .5f);
        _round = ui.Text("", TextStyles.Small with { Color = Palette.Paper, Outline = 3 }).Centered();
        _counts = ui.Panel(ui.Frames.Strip, 12).At(0, 16).Centered().With(new VerticalStackPanel().With(_wave, _round));
        Order = new TurnStrip(game, world).At(28, 20);
        (_auto, _autoText) = ui.KeyButton("AUTO", "Z", play.Switch, ButtonRole.Quiet, 150, 66);
        (_fast, _speed) = ui.KeyButton("x1", "X", () => scene.SetSpeed(scene.IsFast ? 1 : 2), ButtonRole.Quiet, 116, 66);
        _auto.TransformOrigin = _fast.TransformOrigin = new(.5f, .5f);
        var pause = ui.Button("II", () => scene.Panel.OpenPause(), ButtonRole.Quiet, 82, 66);
        pause.Id = "Pause";
        _shortcutText = ui.Text("", TextStyles.Small with { Color = Palette.Gold }).Middle();
        _shortcut = ui.Panel(ui.Frames.Strip, 0).At(0, ShortcutTop).FromRight(ShortcutRight).With(_shortcutText);
        (_shortcut.Height, _shortcut.Padding, _shortcut.Visible) = (ShortcutHigh, new Thickness(14, 0, 14, 2), false);
        (_boss, _double) = (new(game, world), new(game, world, isOfDouble: true));
        Root.With(_counts, Order, _boss.Root, _double.Root, _shortcut, new HorizontalStackPanel { Spacing = 12 }.At(0, 22).FromRight(28).With(_auto, _fast, pause));
    }

    public Panel Root { get; } = new();
    public TurnStrip Order { get; }
    public TextView Headline => _wave;

    /// <summary>The fighter whose face in the turn order, or whose long bar, is at a place of the canvas.</summary>
    public Character? FighterAt(Point place) => Order.FighterAt(place) ?? _boss.FighterAt(place) ?? _double.FighterAt(place);

    /// <summary>Replaces the number of the round, unless it is empty.</summary>
    public string Occasion
    {
        get;
        set
        {
            field = value;
            ShowRound();
        }
    } = "";

    public void Begin(PlayCore battle)
    {
        _battle = battle;
        ShowWave();
        // The wave pops up again just before the fight begins.
        _world.After(2.5f, () =>
        {
            _waveTime = 0;
            _game.Sound.PlaySFX("GAME_BUFF");
        });
        // Only the time of a turn may cover the middle, where the street has its signs.
        if (!battle.Kind.IsArena) _counts.FromRight(SwitchesWidth);
        _fast.Visible = !battle.Kind.IsLive;
    }

    public void ShowWave() => (_wave.Text, _waveTime) = ($"Wave {_battle.wave} <size=24>/</size> {_battle.score.maxWaveCount}", 0);

    public void ShowOrder(IReadOnlyList<Character> order)
    {
        ShowRound();
        Order.Show(order);
    }

    void ShowRound()
    {
        var round = Math.Max(1, _battle?.round ?? 1);
        _round.Text = Occasion.Length > 0 ? Occasion : _battle?.Soloist is not null ? $"Turn {round} of {PlayCore.SoloTurns}" : $"Round {round}";
    }

    public void PressAuto()
    {
        if (!_play.IsOffered && !_scene.IsWatched && _battle.Kind.IsArena) _game.Screen.Toast("In the arena, you fight by hand.");
        Press(_auto);
    }

    public void PressFast() => Press(_fast);

    static void Press(Button button)
    {
        if (button.Visible) button.DoClick();
    }

    /// <param name="seconds">Real time.</param>
    /// <param name="time">Time of the battle.</param>
    public void Update(float seconds, float time)
    {
        ShowSwitches(seconds);
        _boss.Update(time);
        _double.Update(time);
        _waveTime += time;
        _wave.Scale = Announcements.Pop(_waveTime);
    }

    /// <summary>Draws attention to the button that shortens a decided fight: FINISH, or double speed where there is no automatic play.</summary>
    void ShowSwitches(float seconds)
    {
        _auto.Visible = _play.IsOffered;
        var state = (_play.IsOn, _play.CanHunt, _play.IsFinishing, _play.CanFinish, _scene.IsFast, _play.ReasonOfStop, _battle.wave, _play.Prey, _world.Caller);
        if (state != _said)
        {
            _said = state;
            WriteSwitches();
        }
        var offered = _play.CanFinish && !_play.IsOn ? _auto : !_auto.Visible && _world.Knockouts.IsDecided && _fast.Visible && !_scene.IsFast ? _fast : null;
        ShowLine(FindLine(offered is not null), seconds);
        _auto.Scale = _fast.Scale = Vector2.One;
        if (offered is not null) offered.Scale = new(1 + Pulse + Pulse * MathF.Sin((float)_game.Clock.Now * PulseSpeed));
    }

    void WriteSwitches()
    {
        var isFinish = _play.IsFinishing || _play.CanFinish && !_play.IsOn;
        _autoText.Text = isFinish ? "FINISH" : "AUTO";
        _auto.Tooltip = isFinish ? "Your team finishes this wave on its own. If anyone is in danger, it's your turn again."
            : $"Your team fights on its own. {_play.SayHowLong()}. Click an enemy to have everyone attack it. Cards and ultimates are left to you, but no full spirit is lost.";
        _game.Ui.Paint(_auto, _play.IsOn || isFinish ? ButtonRole.Primary : ButtonRole.Quiet);
        _game.Ui.Paint(_fast, _scene.IsFast ? ButtonRole.Primary : ButtonRole.Quiet);
        _speed.Text = _scene.IsFast ? "x2" : "x1";
        TellOfAuto();
    }

    /// <summary>Adds what hasn't been said about automatic play since it was switched on. Whoever sends the team against an enemy wants to read about nothing else.</summary>
    void TellOfAuto()
    {
        if (!_play.CanHunt) _toldOfAuto.Clear();
        if (!_play.CanHunt || _play.Prey is not null) _toSay.Clear();
        if (!_play.CanHunt) return;
        foreach (var line in _play.IsFinishing ? (string[])["Your team finishes this wave"] : [_play.SayHowLong(), _play.SayWhom()])
            if (line.Length > 0 && _toldOfAuto.Add(line)) _toSay.Enqueue(line);
    }

    /// <summary>The line below the buttons. Empty if everything has been read.</summary>
    string FindLine(bool isOffered)
    {
        if (_play.CanHunt) return _toSay.TryPeek(out var line) ? line : "";
        if (_play.CanFinish && !_play.IsOn) return _battle.IsLastWave ? "Leave the rest to your team" : "Let your team finish this wave";
        return _play.MissedReason is { Length: > 0 } reason ? reason : isOffered ? "x2 speeds it up" : "";
    }

    /// <summary>Keeps the line off the arrows over giants, and off what is beside it in the top row.</summary>
    Rectangle PlaceLine(Rectangle line)
    {
        _room.Clear();
        foreach (var sign in (ReadOnlySpan<Widget>)[_counts, _boss.Root, _double.Root])
            if (sign.Visible) _room.Take(sign.Place());
        foreach (var arrow in _world.Headroom.Arrows) _room.Take(arrow);
        var place = _room.Find(line with { X = Canvas.Width - ShortcutRight - line.Width }, ShortcutTop);
        _shortcut.FromRight(Canvas.Width - place.Right);
        return place;
    }

    /// <param name="seconds">Of the player, who reads as fast at double speed.</param>
    void ShowLine(string line, float seconds)
    {
        // Everything else that is said comes first.
        _shortcut.Visible = line.Length > 0 && !_world.Headroom.HasNews && !_world.HasSpeech;
        _world.Headroom.Note(_shortcut.Visible ? PlaceLine(_shortcut.Place()) : default);
        if (!_shortcut.Visible) return;
        if (_shortcutText.Text != line) (_shortcutText.Text, _read) = (line, 0);
        _read += seconds;
        if (_play.CanHunt && _read > ReadingTime) _toSay.Dequeue();
    }
}
