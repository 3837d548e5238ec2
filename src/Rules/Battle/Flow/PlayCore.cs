using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;

namespace Dorvane.Rules.Battle;

/// <summary>
/// One battle from its first greeting to its end. Somebody lets its time pass: a window by frame time, a test as fast as it can.
/// Inside it goes in even steps, so the result never depends on the frame rate.
/// </summary>
public sealed partial class PlayCore
{
    public enum GameMode { PVA, Stage, PVP, AVA }

    public enum GameState { None, StartGame, FighterSpeaking, StartFighterTurn, NextFighterTurn, End }

    /// <summary>Time goes in steps of so many seconds.</summary>
    public const float StepTime = 1 / 30f;

    const float TickTime = .5f;

    /// <summary>Longer than any action takes to start: after this a turn in which nothing moves is over.</summary>
    const float LongestPause = 10;

    public readonly Dice dice;
    /// <summary>For what sounds and sparkles: it never changes the battle.</summary>
    public readonly Dice Decoration;
    /// <summary>For the choices of scripts. It is a source of its own, so the battle's draws are the same whoever chooses.</summary>
    public Dice Whim { get; private set; }
    public readonly Clock clock = new();
    public readonly IBattleView view;
    public readonly IBattleSound sound;
    public readonly BattleKind Kind;
    public readonly BaseStage? currentStage;
    public readonly Consul settings;
    public readonly GameContent content;
    /// <summary>Only there when somebody wants to read it.</summary>
    public readonly LogCore? log;

    readonly Action<Exception>? _failed;
    readonly Tally[] _tallies;
    readonly Queue<GameState> queueStateList = new();
    readonly List<Character> _everybody = [];
    float _tick, _behind, _pause;

    public Player player1, player2;
    /// <summary>Both count from 1; every wave begins with a new first round.</summary>
    public int round, wave = 1;
    public bool gameEnd;

    // Counted for the result
    public bool saveFighterFromLastStand, firstKill;
    public int fighterCritical, fighterEnterRageMode, enemyDieCount;

    /// <summary>The skill that struck last.</summary>
    public SkillCore.Skill? skillUsed;
    /// <summary>Who has used a skill last, be it a blow or a cast.</summary>
    public Character? skillUser;

    public PlayCore(BattleSetup setup)
    {
        dice = new(setup.Seed);
        Decoration = new(~setup.Seed);
        Whim = new(setup.Seed ^ 1ul << 63);
        (view, sound, Kind, currentStage) = (setup.View, setup.Sound, setup.Kind, setup.Stage);
        (content, settings, log, _failed, _given) = (setup.Content, setup.Settings, setup.Log, setup.Failed, setup.Choices);
        currentStage?.Seed = setup.Seed;
        _waves = Kind.IsStage ? currentStage?.eventBlockList ?? [] : [.. (currentStage?.eventBlockList ?? []).Take(1)];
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
        // The lesson begins quietly: somebody talks.
        if (currentStage is not { hasTutorial: true }) sound.PlaySFX("GAME_ENTERING", .5f);
        view.BattleCreated();
        ChangeState(GameState.StartGame, 3);
    }

    /// <summary>How far the picture is between the last two steps, from 0 to 1.</summary>
    public float Between => _behind / StepTime;

    /// <summary>Lets time pass.</summary>
    public void Advance(float seconds)
    {
        _behind += seconds;
        while (_behind >= StepTime)
        {
            _behind -= StepTime;
            Step();
        }
    }

    /// <summary>Fights to the end without a picture. False when the time runs out first.</summary>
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
            // A choice that nobody could make is kept as a pass.
            Choose(Choice.Pass(fighter, byScript: true));
            return;
        }
        // What should have followed the end of the turn has failed: it ends once more.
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

    /// <summary>All fighters as they are now, for a walk during which teams may change. The next call fills the same list anew.</summary>
    List<Character> Everybody()
    {
        _everybody.Clear();
        _everybody.AddRange(player1.fighterList);
        _everybody.AddRange(player2.fighterList);
        return _everybody;
    }

    /// <summary>A turn always ends, whatever a skill or a script has left undone.</summary>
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

    /// <summary>Queues a state; one runs at each tick. A delay puts the next tick off.</summary>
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
