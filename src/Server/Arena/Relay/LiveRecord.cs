using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using Dorvane.Server.Settings;

namespace Dorvane.Server.Arena.Relay;

/// <summary>
/// A live battle as the relay plays it. It repeats every move, so it knows whose turn it is, since when, and who has won, without trusting the clients.
/// It also writes the messages that tell clients about moves: only the choice in them comes from the player.
/// </summary>
sealed partial class LiveRecord(string game, int stageId, long seed, MatchData first, MatchData second, Consul settings, TimeProvider time)
{
    sealed record Move(Choice Choice, RelayClient Sender, int Network, int Ping, bool IsSlow);

    /// <summary>How many choices a move may be ahead: a client whose message was lost can be a few of its own turns ahead.</summary>
    const int FarthestAhead = 20;

    /// <summary>Missed messages in one answer. A client that misses more asks again.</summary>
    const int MostAtOnce = 100;

    /// <summary>With spectators, how much sooner a move may come than the slower client has shown all moves before it. The other client may have loaded the battle faster.</summary>
    static readonly TimeSpan MostHurried = TimeSpan.FromSeconds(12);

    /// <summary>Time for the slower client to load the battle and show the fighters.</summary>
    static readonly TimeSpan Entrance = TimeSpan.FromSeconds(15);

    /// <summary>Tolerance for short connection problems after a turn's time is up. The game itself waits longer than this before it reports the opponent.</summary>
    static readonly TimeSpan Grace = TimeSpan.FromSeconds(5);

    /// <summary>The longest time without a move while a battle is still played: before that, a game that waits reports its opponent.</summary>
    static readonly TimeSpan LongestPause = TimeSpan.FromMinutes(2);

    /// <summary>Protects the battle and all messages about it.</summary>
    readonly Lock _lock = new();

    readonly int[] _users = [first.user_id, second.user_id];

    List<Fighter>[] _teams = [first.fighters, second.fighters];

    /// <summary>Moves that can't be played yet, because an earlier one is still on its way.</summary>
    readonly Dictionary<(int Number, int Player), Move> _early = [];

    /// <summary>All messages about moves and new rounds, with the number of the last choice and the player who already knows.</summary>
    readonly List<(int Number, int? Player, KeptText Text)> _told = [];

    /// <summary>Messages since the last <see cref="TakeNews"/>.</summary>
    List<(int? Player, string Text)> _news = [];
    readonly TaskCompletionSource<int> _end = new(TaskCreationOptions.RunContinuationsAsynchronously);

    readonly ThinkingTime[] _thinking = [new(), new()];

    long _lastMove = time.GetUtcNow().UtcTicks;
    PlayCore? _battle;
    bool _isOver;

    /// <summary>When both clients have shown all moves so far. Moves that come at once are still shown one after the other.</summary>
    DateTimeOffset _shown = time.GetUtcNow() + Entrance;
    DateTimeOffset _timeIsUp = DateTimeOffset.MaxValue;

    public string Game => game;
    public int StageId => stageId;
    public long Seed => seed;
    public Consul Settings => settings;
    public DateTimeOffset Started { get; } = time.GetUtcNow();

    public IReadOnlyList<int> Users => _users;

    /// <summary>1 or 2; 0 for everybody else.</summary>
    public int PlayerOf(int userId) => Array.IndexOf(_users, userId) + 1;
    public int UserOf(int player) => _users[player - 1];
    public int OpponentOf(int userId) => UserOf(3 - PlayerOf(userId));

    // The battle

    /// <summary>Completes with the number of the player who has won. Cancelled when the battle counts for nobody.</summary>
    public Task<int> End => _end.Task;

    /// <summary>1 or 2, or null while the battle goes on.</summary>
    public int? GetWinner()
    {
        lock (_lock)
        {
            Fight();
            Judge();
            return Winner;
        }
    }

    /// <summary>The battle isn't decided, and there was a move lately.</summary>
    public bool IsGoingOn => !End.IsCompleted && time.GetUtcNow().UtcTicks < Volatile.Read(ref _lastMove) + LongestPause.Ticks;

    int? Winner => End.IsCompletedSuccessfully ? End.Result : null;

    /// <summary>The round of the last move.</summary>
    public int Round { get; private set; }

    /// <summary>Takes a player's move. False when it comes too early and has to be sent again.</summary>
    /// <param name="isWatched">There are spectators. Then moves that no game could have shown yet are refused: sent to thousands of spectators at once, they would delay all other players.</param>
    public bool Add(RelayClient sender, RelayIncoming message, bool isWatched = false)
    {
        if (LiveMoves.Read(message.d?.ToAction()) is not { } choice) return true;
        lock (_lock)
        {
            var number = message.d!.choice!.number;
            if (Fight() is not { } battle || number < battle.Choices.Count) return true;
            if (isWatched && _shown - time.GetUtcNow() > MostHurried) return false;
            // Only the player whose move is missing can be ahead: the other hasn't seen that move yet.
            if (number > battle.Choices.Count && (number > battle.Choices.Count + FarthestAhead || battle.GetNowTurnFighter()!.side != sender.PlayerNo)) return false;
            if (_early.TryAdd((number, sender.PlayerNo), new(choice, sender, message.n, message.i, message.penalty))) Fight();
            return true;
        }
    }

    /// <summary>Plays the battle up to the next turn. The beginning takes the longest.</summary>
    public void WorkOut()
    {
        lock (_lock) Fight();
    }

    /// <summary>Returns the messages since the last call, each with the player who already knows.</summary>
    public List<(int? Player, string Text)> TakeNews()
    {
        lock (_lock)
        {
            Fight();
            var news = _news;
            _news = [];
            return news;
        }
    }

    /// <summary>Returns the messages from the given choice on again, for a client that has missed them.</summary>
    public IEnumerable<string> Missing(int from, int player)
    {
        List<KeptText> texts;
        lock (_lock) texts = [.. _told.Where(news => news.Number >= from && news.Player != player).Take(MostAtOnce).Select(static news => news.Text)];
        // Unpacked outside of the lock, so that the battle can go on.
        return texts.Select(static text => text.ToString());
    }

    /// <summary>A player has left or given up, which decides a battle that is still open. Takes no lock, so it doesn't wait for a move in progress.</summary>
    public void GiveUp(int player)
    {
        if (End.IsCompleted) return;
        _left = time.GetUtcNow();
        _end.TrySetResult(3 - player);
    }

    /// <summary>Nobody is there any more, so the battle counts for nobody. False if it was decided before.</summary>
    public bool Cancel() => _end.TrySetCanceled();

    /// <summary>A client reports that its opponent has stopped playing. Returns the winner, or null while the player whose move is missing still has time.</summary>
    public int? JudgeDelay()
    {
        lock (_lock)
        {
            if (Fight() is { } battle && time.GetUtcNow() >= _timeIsUp + Grace) _end.TrySetResult(3 - battle.GetNowTurnFighter()!.side);
            return Winner;
        }
    }

    /// <summary>Frees the memory when no player or spectator is left.</summary>
    public void Forget()
    {
        lock (_lock)
        {
            Stop();
            _told.Clear();
            _news.Clear();
        }
    }

    /// <summary>
    /// Plays all moves that have arrived. Returns the battle while it waits for a choice, and null when it is over. A forbidden move loses it.
    /// After a player has admitted defeat, the last move may still arrive, and the winner's client waits for it.
    /// </summary>
    PlayCore? Fight()
    {
        // In seconds. Every action is shorter.
        const int LongestAction = 600;
        if (_isOver) return null;
        var battle = _battle ??= Begin();
        Judge();
        while (true)
        {
            if (!battle.IsWaitingForChoice)
            {
                var began = battle.clock.Now;
                for (var seconds = 0; seconds < LongestAction && !battle.Run(1) && !battle.IsWaitingForChoice; seconds++) { }
                if (battle.round != Round && !battle.gameEnd) Tell(battle.Choices.Count - 1, 1, new RoundStartRequest(game, 1, battle.round, LiveMoves.Write(battle)));
                Round = battle.round;
                if (battle.gameEnd)
                {
                    IsFoughtOut = true;
                    _end.TrySetResult(battle.HasWon ? 1 : 2);
                    Stop();
                    return null;
                }
                _shown = _shown.AddSeconds(battle.clock.Now - began);
                _timeIsUp = _shown.AddSeconds(_thinking[battle.GetNowTurnFighter()!.side - 1].BeginTurn());
            }
            var side = battle.GetNowTurnFighter()!.side;
            if (!_early.Remove((battle.Choices.Count, side), out var move)) return battle;
            Play(battle, side, move);
            if (_isOver) return null;
        }
    }

    PlayCore Begin() => new(new()
    {
        Seed = (ulong)seed,
        Content = ContentTable.Content,
        Team = Copy(_teams[0]),
        Opponents = Copy(_teams[1]),
        Stage = StageLibrary.Create($"STG{stageId:000}_1"),
        Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_HUMAN),
        Settings = settings,
        Failed = static _ => { },
    });

    /// <summary>Copied through JSON, to fight with exactly what the clients read.</summary>
    static List<Fighter> Copy(List<Fighter> team) => GameJson.Read<List<Fighter>>(GameJson.Write(team))!;

    void Play(PlayCore battle, int side, Move move)
    {
        Volatile.Write(ref _lastMove, time.GetUtcNow().UtcTicks);
        var (number, now, thinking) = (battle.Choices.Count, time.GetUtcNow(), _thinking[side - 1]);
        var isSlow = thinking.EndTurn((now - _shown).TotalSeconds, move.IsSlow);
        CountIdle(battle, side, move.Choice, now - _shown);
        if (thinking.IsOver || battle.Choose(move.Choice).Length > 0)
        {
            _end.TrySetResult(3 - side);
            Stop();
            return;
        }
        // Only the relay knows when a player's time for the whole battle is used up, so that player's own client has to be told too.
        Tell(number, thinking.IsUsedUp ? null : side, new MoveRequest(game, side, LiveMoves.Write(battle, move.Choice), move.Sender.Id, move.Network, move.Ping, 0, null, isSlow));
        // What the other player has sent ahead was made up: nobody can answer this move before seeing it.
        foreach (var early in _early.Keys)
            if (early.Player != side) _early.Remove(early);
        if (now > _shown) _shown = now;
    }

    /// <param name="player">The player who already knows; null to tell everybody.</param>
    void Tell(int number, int? player, RelayRequest news)
    {
        var text = RelayClient.Write(news);
        _news.Add((player, text));
        _told.Add((number, player, new(text)));
    }

    /// <summary>Drops everything but the result, which is kept for hours.</summary>
    void Stop()
    {
        Judge();
        (_isOver, _battle, _teams) = (true, null, []);
        _early.Clear();
    }
}
