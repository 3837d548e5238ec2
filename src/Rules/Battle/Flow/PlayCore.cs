using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;

namespace Dorvane.Rules.Battle;

/// <summary>
/// One battle from start to end. The caller advances the time: a window by frame time, a test as fast as it can.
/// Time advances in equal steps, so the result never depends on the frame rate.
/// </summary>
public sealed partial class PlayCore
{
    public enum GameMode { PVA, Stage, PVP, AVA }

    public enum GameState { None, StartGame, FighterSpeaking, StartFighterTurn, NextFighterTurn, End }

    /// <summary>Seconds per step.</summary>
    public const float StepTime = 1 / 30f;

    const float TickTime = .5f;

    /// <summary>Longer than any action takes to start. If nothing has moved for so long, the turn ends.</summary>
    const float LongestPause = 10;

    public Dice dice { get; internal set; }
    /// <summary>Random numbers for sounds and decoration. They never change the battle.</summary>
    public Dice Decoration { get; private set; }
    public Clock clock { get; private set; } = new();
    public IBattleView view { get; private set; }
    public IBattleSound sound { get; private set; }
    public readonly BattleKind Kind;
    public readonly BaseStage? currentStage;

    /// <summary>The first fight of a new player, in which the game is explained.</summary>
    public bool IsLesson => currentStage is { hasTutorial: true };

    public readonly Consul settings;
    public readonly GameContent content;
    /// <summary>Null unless the setup asks for a log.</summary>
    public LogCore? log { get; private set; }

    readonly Action<Exception>? _failed;
    Tally[] _tallies;
    Queue<GameState> queueStateList = new();
    List<Character> _everybody = [];
    float _tick, _behind, _pause;

    public Player player1, player2;
    /// <summary>Both count from 1. Every wave starts again with round 1.</summary>
    public int round, wave = 1;
    public bool gameEnd;

    // Counted for the result
    public bool saveFighterFromLastStand, firstKill;
    public int fighterCritical, fighterEnterRageMode, enemyDieCount;

    /// <summary>The skill of the last attack.</summary>
    public SkillCore.Skill? skillUsed;
    /// <summary>The fighter that last attacked or cast.</summary>
    public Character? skillUser;

    public PlayCore(BattleSetup setup)
    {
        dice = new(setup.Seed);
        Decoration = new(~setup.Seed);
        _whims = new(setup.Seed ^ 1ul << 63);
        (view, sound, Kind, currentStage) = (setup.View, setup.Sound, setup.Kind, setup.Stage);
        (content, settings, log, _failed, _given) = (setup.Content, setup.Settings, setup.Log, setup.Failed, setup.Choices);
        currentStage?.Seed = setup.Seed;
        _waves = currentStage?.eventBlockList ?? [];
        if (!Kind.IsStage) _waves = [.. _waves.Take(1)];
        _tallies = [CreateTally(1), CreateTally(2)];

        var recruits = setup.Recruits.ToLookup(static recruit => recruit.side);
        if (setup.Opponents is not null || recruits.Contains(2)) _waves.Clear();
        while (wave < setup.StartAtWave && _waves.Count > 1)
        {
            _waves.RemoveAt(0);
            wave++;
        }
        player1 = CreatePlayer(1, setup.AutoBattle, recruits.Contains(1) ? Enlist(recruits[1]) : Enlist(setup.Team), onField: true);
        player2 = CreatePlayer(2, !Kind.IsLive, recruits.Contains(2) ? Enlist(recruits[2])
            : setup.Opponents is { } opponents ? Enlist(opponents) : NextEnemies(), onField: true);
        foreach (var tally in _tallies) tally.Score.CountTeams(player1.fighterList.Count, player2.fighterList.Count);

        if (currentStage is not null) sound.PlayBGM(currentStage.Music);
        // The tutorial starts with a dialogue instead.
        if (!IsLesson) sound.PlaySFX("GAME_ENTERING", .5f);
        ChangeState(GameState.StartGame, 3);
    }

    /// <summary>How far time has advanced from the last step to the next, from 0 to 1. Used to interpolate movement.</summary>
    public float Between => _behind / StepTime;

    public void Advance(float seconds)
    {
        _behind += seconds;
        while (_behind >= StepTime)
        {
            _behind -= StepTime;
            Step();
        }
    }

    /// <summary>Plays the battle to its end without a screen. Returns false if <paramref name="longest"/> seconds aren't enough.</summary>
    public bool Run(float longest = 3600)
    {
        for (var time = 0f; time < longest && !gameEnd; time += StepTime) Step();
        return gameEnd;
    }

    void Step()
    {
        view.Step(StepTime);
        try
        {
            if (_chooser is { } fighter) Think(fighter);
            else Move();
        }
        catch (Exception failure) when (_failed is not null)
        {
            EndFailedTurn(failure);
        }
    }

    void EndFailedTurn(Exception failure)
    {
        _failed!(failure);
        if (_chooser is { } fighter)
        {
            // Recorded as a pass. A script fails again when the server repeats the battle, but a screen doesn't, so then the pass is the person's own.
            Choose(Choice.Pass(fighter, byScript: fighter.player.AI));
            return;
        }
        // The step after the end of the turn has failed, so end the turn once more.
        if (queueStateList.Count == 0) _turnEnds = false;
        EndTurn();
    }

    void Move()
    {
        clock.Advance(StepTime);
        if (!gameEnd && (_tick -= StepTime) <= 0)
        {
            _tick = TickTime;
            if (queueStateList.TryDequeue(out var state)) Enter(state);
        }
        if (!gameEnd)
        {
            player1.Update(StepTime);
            player2.Update(StepTime);
        }
        foreach (var fighter in Everybody()) fighter.Update(StepTime);
        WatchForStandstill();
    }

    /// <summary>A snapshot of all fighters, for loops during which teams may change. The next call reuses the list.</summary>
    List<Character> Everybody()
    {
        _everybody.Clear();
        _everybody.AddRange(player1.fighterList);
        _everybody.AddRange(player2.fighterList);
        return _everybody;
    }

    /// <summary>Ends a turn that a skill or a script has left unfinished.</summary>
    void WatchForStandstill()
    {
        _pause = !gameEnd && _hasActed && !_turnEnds && IsAllFighterIdleState() ? _pause + StepTime : 0;
        if (_pause > LongestPause) EndTurn();
    }

    void Enter(GameState state)
    {
        switch (state)
        {
            case GameState.StartGame: StartGame(); break;
            case GameState.FighterSpeaking: FighterSpeaking(); break;
            case GameState.StartFighterTurn: StartFighterTurn(); break;
            case GameState.NextFighterTurn: NextFighterAttack(); break;
        }
    }

    /// <summary>Queues a state. One is processed per tick; a delay postpones the next tick.</summary>
    public void ChangeState(GameState Set, float SetDelay = 0)
    {
        log?.SaveLog($"ChangeState: {Set}");
        queueStateList.Enqueue(Set);
        if (SetDelay != 0) _tick = SetDelay;
    }

    void ForceChangeState(GameState Set)
    {
        log?.SaveLog($"ForceChangeState: {Set}");
        queueStateList.Clear();
        Enter(Set);
    }
}
