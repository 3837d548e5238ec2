using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>The top row of the battle screen: turn order, wave and round, and the buttons for automatic play, speed and pause.</summary>
public sealed class BattleStatus
{
    /// <summary>Where the row ends. What is shown above the heads stays below it.</summary>
    public const int Bottom = 116;

    /// <summary>The room that the buttons take at the right edge.</summary>
    const int SwitchesWidth = 424;

    /// <summary>How much and how fast the button pulses that shortens a decided fight.</summary>
    const float Pulse = .05f, PulseSpeed = 6;

    readonly GameHost _game;
    readonly BattleWorld _world;
    readonly PlayScene _scene;
    readonly AutoPlay _play;
    readonly TextView _wave, _round, _speed, _autoText;
    readonly Button _auto, _fast;
    readonly Panel _counts;
    readonly BossBar _boss;
    PlayCore _battle = null!;
    float _waveTime = 1;

    /// <summary>What the buttons were written for.</summary>
    (bool IsAuto, bool IsFinish, bool IsFast, int Wave)? _written;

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
        _auto.TransformOrigin = new(.5f, .5f);
        var pause = ui.Button("II", () => scene.Panel.OpenPause(), ButtonRole.Quiet, 82, 66);
        pause.Id = "Pause";
        _boss = new(game, world);
        Root.With(_counts, Order, _boss.Root, new HorizontalStackPanel { Spacing = 12 }.At(0, 22).FromRight(28).With(_auto, _fast, pause));
    }

    public Panel Root { get; } = new();
    public TurnStrip Order { get; }
    public TextView Headline => _wave;

    /// <summary>The fighter whose face in the turn order, or whose long bar, is at a place of the canvas.</summary>
    public Character? FighterAt(Point place) => Order.FighterAt(place) ?? _boss.FighterAt(place);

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
        _round.Text = Occasion.Length > 0 ? Occasion : $"Round {round}";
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

    /// <param name="time">Time of the battle.</param>
    public void Update(float time)
    {
        ShowSwitches();
        _boss.Update(time);
        _waveTime += time;
        _wave.Scale = Announcements.Pop(_waveTime);
    }

    /// <summary>Draws attention to the button that shortens a decided wave.</summary>
    void ShowSwitches()
    {
        _auto.Visible = _play.IsOffered;
        var canFinish = _play.CanFinish && !_play.GoesOn;
        var state = (_play.GoesOn, _play.IsFinishing || canFinish, _scene.IsFast, _battle.wave);
        if (state != _written) WriteSwitches(state);
        _auto.Scale = new(canFinish ? 1 + Pulse + Pulse * MathF.Sin((float)_game.Clock.Now * PulseSpeed) : 1);
    }

    void WriteSwitches((bool IsAuto, bool IsFinish, bool IsFast, int Wave) state)
    {
        _written = state;
        _autoText.Text = !state.IsFinish ? "AUTO" : _battle.IsLastWave ? "FINISH" : "<size=23>FINISH WAVE";
        _auto.Tooltip = state.IsFinish ? "Your team finishes this wave on its own. If anyone is in danger, it's your turn again."
            : $"Your team fights on its own. {_play.SayHowLong()}. Click an enemy to have everyone attack it. Cards and ultimates are left to you, but no full spirit is lost.";
        _speed.Text = state.IsFast ? "x2" : "x1";
        _game.Ui.Paint(_auto, state.IsAuto || state.IsFinish ? ButtonRole.Primary : ButtonRole.Quiet);
        _game.Ui.Paint(_fast, state.IsFast ? ButtonRole.Primary : ButtonRole.Quiet);
    }
}
