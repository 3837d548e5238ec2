using System.Diagnostics;
using Dorvane.Client.Tutorial;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Microsoft.Xna.Framework.Graphics;
using Dialog = Dorvane.Client.Tutorial.Dialog;

namespace Dorvane.Client.Battle;

/// <summary>A battle: the rules play, the world shows them, and the panel asks the player.</summary>
public sealed partial class PlayScene(GameHost game) : Scene(game), IBattleView
{
    const string SpeedKey = "GameSpeed";

    ulong _seed = game.Options.Seed ?? (ulong)Random.Shared.NextInt64();
    readonly EffectSheets _effects = game.Effects.Get("battle", () => new(game.Pictures));

    BattleWorld _world = null!;
    UIPlayCore _panel = null!;
    PlayCore _battle = null!;
    Pace _pace = null!;
    FightRecord _record = null!;
    Encounter _encounter = null!;
    BaseStage _stage = null!;
    Cast _cast = null!;
    List<Fighter> _team = [];

    /// <summary>What the fighters take into the fight. The player's own items get fewer with each use, but a repetition needs all of them.</summary>
    Dictionary<int, Item> _packed = [];

    /// <summary>The opponents in the tutorial's practice battle. Empty in all other battles.</summary>
    List<Fighter> _partners = [];
    TutorialController? _tutorial;
    IReadOnlyList<Dialog> _script = [];

    /// <summary>The player is asked whether to leave the fight.</summary>
    bool _isLeaving;

    public override bool HasCurtain => true;

    public override string Prospect => _cast is null || _stage.hasTutorial || _stage.isTournament || _encounter.Opponents is not null ? base.Prospect
        : $"{Cast.MasterOf(_stage).monsterName.ToUpperInvariant()} IS WAITING";

    public PlayCore Battle => _battle;
    public UIPlayCore Panel => _panel;
    public BattleWorld World => _world;
    public TutorialController? Tutorial => _tutorial;

    /// <inheritdoc cref="FightRecord.Seconds"/>
    public float Seconds => _record.Seconds;

    public override void Start()
    {
        _panel = new(Game, _world, this);
        Root.Widgets.Add(_panel.Root);
        Game.Sound.GameStart();
        _battle = new((_isWarmUp ? Alone(SetUp(_stage)) : SetUp(_stage)) with
        {
            AutoBattle = _isWarmUp || _encounter.Kind.Pvp == PvpType.AI_VS_AI,
            View = this,
            Sound = _isWarmUp ? IBattleSound.Silent : new BattleSound(Game.Sound),
            Log = _isWarmUp ? null : BattleTrace.Begin(Game.Options),
            Failed = static fault => Trace.TraceError(fault.ToString()),
        });
        (_pace, _record) = (new(_battle, _world, _panel), new(_battle, _world));
        if (!_isWarmUp) OpenFight.Begin(Game, _encounter);
        Continue();
        _panel.Begin(_battle);
        StartArena();
        if (_stage.hasTutorial && !_isWarmUp) _tutorial = new(Game, _script, _panel, _battle, _world, new(this, _effects, Apart(_partners)), Root);
    }

    /// <summary>The set-up of the battle without a view.</summary>
    BattleSetup SetUp(BaseStage stage) => new()
    {
        Seed = _seed,
        Content = Game.Content,
        Team = _team,
        Stage = stage,
        StartAtWave = _encounter.StartAtWave,
        Opponents = _encounter.Opponents,
        Recruits = _encounter.Recruits,
        Kind = _encounter.Kind,
        Settings = _encounter.Live?.Settings ?? _encounter.Terms?.Settings ?? Game.Session.consul ?? new(),
    };

    public bool IsFast => Game.Settings.GetFloat(SpeedKey, 1) > 1;

    public void SetSpeed(float speed)
    {
        Game.Settings.SetFloat(SpeedKey, speed);
        Clock.Scale = Speed;
    }

    /// <summary>Pauses the battle, except in the arena.</summary>
    public void Pause()
    {
        if (!_encounter.Kind.IsArena) Clock.Scale = 0;
    }

    public void Continue() => Clock.Scale = Speed;

    /// <summary>Live battles always run at normal speed, and so does the end of every battle.</summary>
    float Speed => _encounter.Kind.IsLive || _battle.gameEnd ? 1 : Game.Settings.GetFloat(SpeedKey, 1);

    public override void Update(float seconds)
    {
        if (!_battle.gameEnd && _tutorial is not { IsExplaining: true }) _record.CountTime(Clock.Delta, Clock.Scale);
        _world.IsRushed = _panel.Auto.IsFinishing;
        var pace = _pace.Find(seconds);
        var time = Clock.Delta * pace;
        _world.Tempo.Run(Clock.Scale, pace);
        // Even in a long frame, a blow, its number and its standstill follow each other in short steps.
        var steps = (int)MathF.Ceiling(time / PlayCore.StepTime);
        for (var step = 0; step < steps; step++) Advance(time / steps);
        UpdateArena(seconds);
        // The key or click that ends the practice fight must not also strike.
        var isSeen = _tutorial?.Practice is null;
        _panel.Choice.IsGuided = _tutorial is { IsGuiding: true };
        _tutorial?.Update(seconds, time);
        _panel.Update(seconds, time);
        if (isSeen && !_isWarmUp) _panel.Listen(seconds);
    }

    /// <summary>Advances the battle, and then what is seen of it.</summary>
    void Advance(float seconds)
    {
        var practice = _tutorial?.Practice;
        var time = (practice?.World ?? _world).Tempo.ToBattleTime(seconds);
        _world.Tempo.CountDown(time);
        // Before the first turn, the battle goes on during the introduction, unless the boss has something to say.
        if (_panel.Auto.IsLookingAhead || _world.Tempo.HoldsTurn && (_world.Turns.Current is not null || _isBossSpeaking)) _world.Step(time);
        else _battle.Advance(time * _pace.OfWaits);
        if (practice is not null)
        {
            practice.Advance(seconds, time);
            return;
        }
        _world.Between = _battle.Between;
        _world.Update(seconds, time);
    }

    public override void Draw(SpriteBatch sprites)
    {
        if (_tutorial?.Practice is { } practice)
        {
            practice.Draw(sprites);
            return;
        }
        _world.Draw();
        // What has happened to a fighter is read before what could happen next.
        _panel.DrawMarks(sprites);
        _world.DrawSigns(_panel.ShowsBars);
    }

    public override void GoBack()
    {
        if (!(_tutorial?.Practice?.Panel ?? _panel).Choice.TakeBack()) _panel.OpenPause();
    }

    /// <summary>Closing the window loses the fight, so the player is asked first. Closing it again during the question needs no other one.</summary>
    public override bool AsksToStay()
    {
        if (_isLeaving || _isWarmUp || !OpenFight.IsAtStake(Game, _encounter)) return false;
        _isLeaving = true;
        if (_battle.gameEnd)
        {
            // It is reported after the closing scene. Without that, a victory would be lost, too.
            Game.Screen.Toast("One moment: your result isn't saved yet.");
            return true;
        }
        Pause();
        Game.Popups.OpenConfirmPopup("Leave the fight?", "It counts as lost.", Game.Quit, () =>
        {
            _isLeaving = false;
            // The pause menu may still be open.
            if (!Game.Screen.HasPopup) Continue();
        }, yes: "LEAVE", no: "FIGHT ON", role: ButtonRole.Danger);
        return true;
    }

    public override void End()
    {
        _live?.Leave();
        _tutorial?.Dispose();
        _world.Dispose();
    }
}
