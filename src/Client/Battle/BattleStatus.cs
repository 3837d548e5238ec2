using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using DV;
using Myra.Graphics2D;

namespace Dorvane.Client.Battle;

/// <summary>The top row of the battle screen: turn order, wave and round, and the buttons for automatic play, speed and pause.</summary>
public sealed class BattleStatus
{
    readonly GameHost _game;

    /// <summary>The room that the buttons take at the right edge.</summary>
    const int SwitchesWidth = 424;

    /// <summary>From the right edge to the words below the buttons.</summary>
    const int ShortcutRight = 28;

    /// <summary>How much and how fast the button pulses that shortens a decided fight.</summary>
    const float Pulse = .05f, PulseSpeed = 6;

    /// <summary>Whoever wanted to stop automatic play just when it stopped by itself doesn't start it again, in seconds.</summary>
    const float Overlap = 2;

    /// <summary>Presses that follow each other so soon count as one, in seconds.</summary>
    const float SamePress = .4f;

    const string Offer = "Leave the rest to your team", Finishing = "Your team finishes this wave", Haste = "x2 speeds it up", Handover = "AUTO leaves the boss to you", Danger = "This could still go wrong",
        GoOn = "Press AUTO to go on anyway", GoOnAfterAll = "Press AUTO again to go on anyway";

    readonly BattleWorld _world;
    readonly PlayScene _scene;
    readonly Hunt _hunt;
    readonly Announcements _news;
    readonly TextView _wave, _round, _speed, _autoText, _shortcutText;
    readonly Button _auto, _fast;
    readonly Panel _counts, _shortcut;
    readonly BossBar _boss;
    PlayCore _battle = null!;
    Lookout _lookout = null!;
    float _waveTime = 1;

    /// <summary>What the words below the AUTO button were written for.</summary>
    (bool IsAuto, bool IsFinishing, bool CanFinish, string Handover, int Wave, Character? Prey, Character? Caller)? _said;

    /// <summary>The enemies of this wave have lost heart and are no danger. Then the AUTO button only finishes the wave.</summary>
    bool _canFinish;

    /// <summary>Whoever hasn't won the first street yet wants to fight, and isn't asked to leave that to the team.</summary>
    bool _isFirstFight;

    /// <summary>The team would finish this wave without a danger, as long as the player doesn't lead it elsewhere.</summary>
    bool _isSafe;

    /// <summary>Why automatic play has stopped in this wave. Empty once the player has fought a round.</summary>
    string _handover = "";

    /// <summary>The round in which automatic play has stopped by itself.</summary>
    int _stoppedIn;

    /// <summary>Why the player was called last, and when.</summary>
    (string Reason, double Time) _lastCall = ("", -Overlap);

    /// <summary>The last wave about which the player has been warned. Whoever switches automatic play on again after that means it, and isn't called for another danger until then.</summary>
    int _warnedUntil;

    /// <summary>The battle waits until it is known whether somebody is in danger.</summary>
    public bool IsLookingAhead { get; private set; }

    /// <summary>Why automatic play has stopped by itself, until the player has been called. Otherwise empty.</summary>
    string _dueCall = "";

    public BattleStatus(GameHost game, BattleWorld world, PlayScene scene, Hunt hunt, Announcements news)
    {
        (_game, _world, _scene, _hunt, _news) = (game, world, scene, hunt, news);
        var ui = game.Ui;
        _wave = ui.Text("", TextStyles.Subtitle with { Outline = 4 }).Centered();
        _wave.TransformOrigin = new(.5f, .5f);
        _round = ui.Text("", TextStyles.Small with { Color = Palette.Paper, Outline = 3 }).Centered();
        _counts = ui.Panel(ui.Frames.Strip, 12).At(0, 16).Centered().With(new VerticalStackPanel().With(_wave, _round));
        Order = new TurnStrip(game, world).At(28, 20);
        (_auto, _autoText) = ui.KeyButton("AUTO", "Z", SwitchAuto, ButtonRole.Quiet, 150, 66);
        (_fast, _speed) = ui.KeyButton("x1", "X", () => SetFast(!scene.IsFast), ButtonRole.Quiet, 116, 66);
        _auto.TransformOrigin = _fast.TransformOrigin = new(.5f, .5f);
        var pause = ui.Button("II", () => scene.Panel.OpenPause(), ButtonRole.Quiet, 82, 66);
        pause.Id = "Pause";
        _shortcut = ui.Panel(ui.Frames.Strip, 0).At(0, 116).FromRight(ShortcutRight).With(_shortcutText = ui.Text("", TextStyles.Body with { Color = Palette.Gold }));
        (_shortcut.Padding, _shortcut.Visible) = (new Thickness(16, 2, 16, 8), false);
        _boss = new(game, world);
        Root.With(_counts, Order, _boss.Root, _shortcut, new HorizontalStackPanel { Spacing = 12 }.At(0, 22).FromRight(28).With(_auto, _fast, pause));
    }

    /// <summary>A warning crosses the place of the words below the buttons.</summary>
    public bool IsCrossed { private get; set; }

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

    /// <summary>Whether the AUTO button is shown.</summary>
    public bool HasAuto { set => _auto.Visible = value; }

    /// <summary>The player's side of the battle.</summary>
    public Player Own => _world.OwnSide == 1 ? _battle.player1 : _battle.player2;

    /// <summary>The player's team fights automatically. Off at the beginning of every stage.</summary>
    public bool IsAuto => Own.AI;

    /// <summary>The team plays automatically, but only until this wave is won or somebody is in danger.</summary>
    public bool IsFinishing { get; private set; }

    /// <summary>The player can choose whom the automatic team strikes.</summary>
    public bool CanHunt => IsAuto && _auto.Visible && _battle is { gameEnd: false, Kind.IsArena: false };

    public void Begin(PlayCore battle)
    {
        (_battle, _lookout) = (battle, new(battle, _world.Cast, () => _scene.Apart()));
        _isFirstFight = Habits.IsBeginner(battle, streets: 1) && _game.Backend.Stages.GetStageResultRate(battle.currentStage!.stageId) == 0;
        ShowWave();
        // The wave pops up again just before the fight begins.
        _world.After(2.5f, () =>
        {
            _waveTime = 0;
            _game.Sound.PlaySFX("GAME_BUFF");
        });
        var kind = battle.Kind;
        // Only the time of a turn may cover the middle, where the street has its signs.
        if (!kind.IsArena) _counts.FromRight(SwitchesWidth);
        if (kind.IsLive) SaveAuto(false);
        // Arena fights have no automatic play, and live ones no double speed.
        if (kind.IsArena && kind.Pvp != PvpType.AI_VS_AI) _auto.Visible = false;
        else if (kind.IsArena && _game.Settings.GetString(SavedKeys.AutoBattler(_game.Session)) == "TRUE") Own.SetAutoBattle(true);
        _fast.Visible = !kind.IsLive;
        ShowSwitches();
    }

    public void ShowWave()
    {
        (_wave.Text, _waveTime) = ($"Wave {_battle.wave} <size=24>/</size> {_battle.score.maxWaveCount}", 0);
        (_canFinish, _isSafe, _handover, _dueCall) = (false, false, "", "");
        if (IsFinishing) Finish(false);
        if (IsAuto && _world.Cast.CallsPlayer) HandOver(Handover);
        else if (IsAuto) _ = LookForDefeat();
        ShowSwitches();
    }

    /// <summary>Returns the choice to the player, who is called at the team's next turn.</summary>
    void HandOver(string reason)
    {
        _handover = reason;
        _stoppedIn = Math.Max(1, _battle.round);
        SetAuto(false);
        Stop(reason);
    }

    /// <summary>From now on a late click doesn't start automatic play again.</summary>
    void Stop(string reason) => (_dueCall, _lastCall) = (reason, (reason, _game.Clock.Now));

    /// <summary>Calls the player if automatic play has stopped by itself.</summary>
    public void CallPlayer()
    {
        if (_dueCall.Length > 0 && !IsAuto)
        {
            _lastCall.Time = _game.Clock.Now;
            _news.CallPlayer(_dueCall);
        }
        _dueCall = "";
    }

    /// <summary>Hands over while the player can still help somebody whom automatic play would lose.</summary>
    async Task LookForLoss()
    {
        if (!HasLookout || IsWarned || IsLookingAhead) return;
        var wave = _battle.wave;
        IsLookingAhead = true;
        try
        {
            if (await _lookout.SeesLoss() is not { } fighter || !IsAuto || !IsAt(wave)) return;
            _warnedUntil = wave;
            HandOver($"{_world.NameOf(fighter)} is in danger");
        }
        finally
        {
            IsLookingAhead = false;
        }
    }

    /// <summary>Hands over before automatic play loses the battle.</summary>
    async Task LookForDefeat()
    {
        var wave = _battle.wave;
        if (!HasLookout || IsWarned || await _lookout.SeesDefeat() is not { } victor || !IsAuto || !IsAt(wave)) return;
        _warnedUntil = victor.Core.wave;
        HandOver(_warnedUntil > wave ? "AUTO would lose the next wave" : $"AUTO would lose to {FighterWords.NameOf(victor)}");
    }

    /// <summary>Offers to finish a wave that looks dangerous, but isn't.</summary>
    async Task LookForEnd()
    {
        var (wave, choices) = (_battle.wave, _battle.Choices.Count);
        var isSafe = HasLookout && await _lookout.SeesEnd();
        if (!IsAt(wave) || _battle.Choices.Count != choices) return;
        _isSafe = isSafe;
        JudgeDanger();
    }

    bool IsWarned => _battle.wave <= _warnedUntil;
    bool HasLookout => _world.HasPlayer && _battle.Kind.IsStage;
    bool IsAt(int wave) => _battle.wave == wave && !_battle.gameEnd && !_scene.Left.IsCancellationRequested;
    bool CanFinish => _auto.Visible && !_isFirstFight && _world.Disheartened == false && (_isSafe && _hunt.Prey is null || Rout.IsSafe(Own));

    public void StartTurn()
    {
        JudgeDanger();
        if (!_auto.Visible || _world.Turn is not { } turn || !_world.IsOwn(turn)) return;
        if (IsAuto && !IsFinishing)
        {
            // Who could finish the wave without a danger needs no call.
            if (!_canFinish) _ = LookForLoss();
        }
        else if (_world.Disheartened == false) _ = LookForEnd();
    }

    /// <summary>Decides whether the wave can be left to the team, and returns the choice to the player when somebody is in danger.</summary>
    void JudgeDanger()
    {
        var couldFinish = _canFinish;
        _canFinish = CanFinish;
        if (couldFinish == _canFinish) return;
        if (!IsFinishing)
        {
            ShowSwitches();
            return;
        }
        Finish(false);
        Stop(Danger);
    }

    public void ShowOrder(IReadOnlyList<Character> order)
    {
        ShowRound();
        Order.Show(order);
    }

    void ShowRound() => _round.Text = Occasion.Length > 0 ? Occasion : "Round " + Math.Max(1, _battle?.round ?? 1);

    public void PressAuto()
    {
        if (!_auto.Visible && !_scene.IsWatched && _battle.Kind.IsArena) _game.Screen.Toast("In the arena, you fight by hand.");
        Press(_auto);
    }

    public void PressFast() => Press(_fast);

    static void Press(Button button)
    {
        if (button.Visible) button.DoClick();
    }

    void SaveAuto(bool on) => _game.Settings.SetString(SavedKeys.AutoBattler(_game.Session), on ? "TRUE" : "FALSE");

    void SwitchAuto()
    {
        if (IsFinishing || _canFinish && !IsAuto)
        {
            Finish(!IsFinishing);
            return;
        }
        if (!IsAuto && _game.Clock.Now - _lastCall.Time < Overlap)
        {
            // Who hasn't been called yet will be in a moment.
            if (_dueCall.Length > 0) return;
            _news.CallPlayer(_lastCall.Reason, GoOnAfterAll);
            _lastCall.Time = Math.Min(_lastCall.Time, _game.Clock.Now - Overlap + SamePress);
            return;
        }
        SetAuto(!IsAuto);
        if (!IsAuto) return;
        _news.EndCall();
        StartTurn();
    }

    void Finish(bool on)
    {
        IsFinishing = on;
        Own.SetAutoBattle(on);
        ShowSwitches();
    }

    void SetAuto(bool on)
    {
        _game.Settings.SetInt(SavedKeys.AutoExplained(_game.Session), 1);
        Own.SetAutoBattle(on);
        SaveAuto(on);
        ShowSwitches();
    }

    void SetFast(bool on)
    {
        _scene.SetSpeed(on ? 2 : 1);
        ShowSwitches();
    }

    void ShowSwitches()
    {
        var isFinish = IsFinishing || _canFinish && !IsAuto;
        _autoText.Text = isFinish ? "FINISH" : "AUTO";
        _auto.Tooltip = isFinish ? "Your team finishes this wave on its own. If anyone is in danger, it's your turn again."
            : $"Your team fights on its own until you press this again{(_world.Cast.CallsPlayerLater ? $" or {_world.Cast.CallingBoss} comes" : "")}, and calls you before it would lose or anyone goes down. Click an enemy to have everyone attack it. Cards and ultimates are left to you, but no full spirit is lost.";
        _game.Ui.Paint(_auto, IsAuto || isFinish ? ButtonRole.Primary : ButtonRole.Quiet);
        _game.Ui.Paint(_fast, _scene.IsFast ? ButtonRole.Primary : ButtonRole.Quiet);
        _speed.Text = _scene.IsFast ? "x2" : "x1";
    }

    /// <summary>When automatic play ends, and how to lead the team until then.</summary>
    string SayHowLong() => IsFinishing ? Finishing : (_world.Cast.CallsPlayerLater ? $"AUTO fights until {_world.Cast.CallingBoss} comes or it can't win" : "AUTO fights until you stop it")
        + (_hunt.Say() is { Length: > 0 } hint ? $"\n<color=white>{hint}</color>" : "");

    public void Update(float time)
    {
        if (IsAuto || _battle.round > _stoppedIn) _handover = "";
        // The two fights of the lesson have a button each, for the same speed.
        if (_scene.IsFast != (_speed.Text == "x2")) ShowSwitches();
        ShowHint();
        _boss.Update(time);
        _waveTime += time;
        _wave.Scale = Announcements.Pop(_waveTime);
    }

    /// <summary>Explains automatic play below its button, and draws attention to the button that shortens a decided fight: FINISH, or double speed where there is no automatic play.</summary>
    void ShowHint()
    {
        var said = (CanHunt, IsFinishing, _canFinish, _handover, _battle.wave, _hunt.Prey, _world.Caller);
        if (said != _said)
        {
            _said = said;
            _shortcutText.Text = CanHunt ? SayHowLong() : _canFinish ? Offer : _handover.Length > 0 ? $"{_handover}\n<color=white>{GoOn}</color>" : Haste;
        }
        var offered = _canFinish && !IsAuto ? _auto : !_auto.Visible && _world.IsDecided && _fast.Visible && !_scene.IsFast ? _fast : null;
        _shortcut.Visible = !IsCrossed && (CanHunt || _handover.Length > 0 || offered is not null);
        _world.Notice = _shortcut.Visible ? _shortcut.Place() : default;
        _auto.Scale = _fast.Scale = Vector2.One;
        if (offered is not null) offered.Scale = new(1 + Pulse + Pulse * MathF.Sin((float)_game.Clock.Now * PulseSpeed));
    }
}
