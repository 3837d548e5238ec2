using Dorvane.Client.Battle.Live;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Time;
using Dorvane.Server;
using Dorvane.Server.Arena.Relay;

namespace Dorvane.Client.Tests.Battle.Live;

/// <summary>Two games that find each other on a relay and fight, in one thread and as fast as possible.</summary>
sealed class LivePlay
{
    const float Frame = .1f;

    readonly Clock _clock = new();
    readonly SteppedTime _time;
    LivePlayer? _watcher;

    public LivePlay(ulong seed, bool isBadNetwork)
    {
        var chance = new Dice(seed);
        _time = new(_clock);
        Relay = new(new(new(new ServerOptions { DataFolder = "" }), _time), _time, () => (long)seed);
        Network = new(Relay, _clock, chance);
        One = Play(1, speed: 1);
        // Two computers never run at exactly the same speed.
        Two = Play(2, speed: 1.1f);
        Run(2);
        Network.IsBad = isBadNetwork;

        LivePlayer Play(int user, float speed)
        {
            var data = new MatchData { user_id = user, player_name = "Player " + user };
            // Some fighters can't fight alone, so teams are created until one is valid.
            do data.fighters = [.. Enumerable.Range(user * 10, chance.Next(1, 5)).Select(id => Fighter.Create((Fighter.Class)chance.Next(1, 9), id, chance.Next(1, 7)))];
            while (LiveTeam.FindFault(data) is not null);
            return new(Connect(user, data), _clock, data, new(seed + (ulong)user), speed);
        }
    }

    public RelayHub Relay { get; }
    public Network Network { get; }
    public LivePlayer One { get; }
    public LivePlayer Two { get; }

    public bool IsOver => One.Battle is { gameEnd: true } && Two.Battle is { gameEnd: true };

    /// <summary>The winner according to the relay.</summary>
    public int? Winner => Relay.FindBattle(One.Relay.gameId)?.GetWinner();

    public void Run(float seconds)
    {
        for (; seconds > 0 && !IsOver; seconds -= Frame) Step();
    }

    /// <summary>Advances the time, even if the battle is over.</summary>
    public void Rest(float seconds)
    {
        for (; seconds > 0; seconds -= Frame) Step();
    }

    /// <summary>Adds a client that isn't part of the battle.</summary>
    public WebSocketClient AddStranger()
    {
        var stranger = Connect(3, new());
        stranger.ConnectWebSocket();
        return stranger;
    }

    /// <summary>Adds an observer.</summary>
    public LivePlayer AddWatcher() => _watcher = new(Connect(4, new()), _clock, new(), new(0), room: One.Relay.gameId);

    WebSocketClient Connect(int user, MatchData data) => new(_clock, static () => new(new("http://127.0.0.1")), () => Network.Connect(user, data));

    public void Step()
    {
        _clock.Advance(Frame);
        One.Play(Frame);
        Two.Play(Frame);
        _watcher?.Play(Frame);
    }

    /// <summary>The winner, the HP of all fighters who are left, and the order of the turns. A fighter without an attack falls some seconds after the battle is decided, so it counts as fallen.</summary>
    public static string Describe(PlayCore battle)
    {
        return $"""
            {(battle.HasWon ? 1 : 2)} has won
            {string.Join(", ", battle.GetFighterList(1).Concat(battle.GetFighterList(2)).Select(fighter => $"{fighter.ID}: {(fighter == battle.Stranded ? 0 : fighter.HP)}"))}
            {string.Join(" ", battle.Choices.Select(choice => choice.Fighter))}
            """;
    }

    /// <summary>The current state of both games.</summary>
    public override string ToString() => string.Join("; ", new[] { One, Two }.Select(static player => player.Battle is { } battle
        ? $"round {battle.round}, {battle.Choices.Count} choices, {battle.GetNowTurnFighter()?.ID} is {(player.Live!.IsWaiting ? "awaited" : "asked")}, over: {battle.gameEnd}" : "no battle"));

    sealed class SteppedTime(Clock clock) : TimeProvider
    {
        static readonly DateTimeOffset Start = new(2026, 5, 4, 20, 0, 0, TimeSpan.Zero);

        public override DateTimeOffset GetUtcNow() => Start.AddSeconds(clock.Now);
    }
}
