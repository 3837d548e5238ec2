using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using Dorvane.Server.Settings;

namespace Dorvane.Server.Arena.Relay;

/// <summary>
/// A live battle as the relay itself sees it. It fights along with every move, so it knows whose turn it is, since when, and who has won,
/// whatever the two sides say. What one side hears of the other's moves is written here: nothing but the choice comes from its player.
/// </summary>
sealed class LiveRecord(string game, int stageId, long seed, MatchData first, MatchData second, Consul settings, TimeProvider time)
{
    sealed record Move(Choice Choice, RelayClient Sender, int Network, int Ping, bool IsSlow);

    /// <summary>A game that has lost a message on its way can be a few of its own turns ahead.</summary>
    const int FarthestAhead = 20;

    /// <summary>Moves that are sent again in one answer. Whoever misses more asks again.</summary>
    const int MostAtOnce = 100;

    /// <summary>Until the slower machine has loaded the battle and shown who fights.</summary>
    static readonly TimeSpan Entrance = TimeSpan.FromSeconds(30);

    /// <summary>Every game waits longer than this before it complains. Whoever does so at once wins nothing by a moment's trouble on the other's line.</summary>
    static readonly TimeSpan Grace = TimeSpan.FromSeconds(5);

    readonly int[] _users = [first.user_id, second.user_id];

    List<Fighter>[] _teams = [first.fighters, second.fighters];

    /// <summary>Moves whose turn hasn't come: one before them is still on its way.</summary>
    readonly Dictionary<(int Number, int Player), Move> _early = [];

    /// <summary>All moves and beginnings of rounds, by the number of the last choice, with the player who knows of it already.</summary>
    readonly List<(int Number, int? Player, KeptText Text)> _told = [];

    /// <summary>What has happened since the last <see cref="TakeNews"/>.</summary>
    List<(int? Player, string Text)> _news = [];
    readonly TaskCompletionSource<int> _end = new(TaskCreationOptions.RunContinuationsAsynchronously);

    readonly ThinkingTime[] _thinking = [new(), new()];

    /// <summary>Whoever still plays lets no more time go by without a move, or complains.</summary>
    static readonly TimeSpan LongestPause = TimeSpan.FromMinutes(2);

    long _lastMove = time.GetUtcNow().UtcTicks;
    PlayCore? _battle;
    bool _isOver;

    /// <summary>When both machines have shown all that has happened. Moves that are sent at once are still shown one after the other.</summary>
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

    /// <summary>Ends with the number of the player who has won.</summary>
    public Task<int> End => _end.Task;

    /// <summary>1 or 2, or null while the battle goes on.</summary>
    public int? GetWinner()
    {
        lock (_early)
        {
            Fight();
            if (Winner is { } winner) CountStanding(winner);
            return Winner;
        }
    }

    /// <summary>It isn't decided, and somebody still plays it.</summary>
    public bool IsGoingOn => !End.IsCompleted && time.GetUtcNow().UtcTicks < Volatile.Read(ref _lastMove) + LongestPause.Ticks;

    int? Winner => End.IsCompleted ? End.Result : null;

    /// <summary>Its moves have decided it, and every machine gets to see them.</summary>
    public bool IsFoughtOut { get; private set; }

    /// <summary>All of the winner's team still stood.</summary>
    public bool IsFlawless { get; private set; }

    /// <summary>There was a fight: the loser's team has lost somebody or half of its health, and that took its time.</summary>
    public bool IsFought { get; private set; }

    /// <summary>The last move came when no machine could have shown the battle as far as that: a program has played.</summary>
    bool _isHurried;

    /// <summary>Live battles go at their own pace. Half of the time is left to clocks that go wrong.</summary>
    const int SlowestHurry = 2;

    void CountStanding(int winner)
    {
        if (_isOver) return;
        var loser = winner == 1 ? _battle?.player2 : _battle?.player1;
        IsFought = !_isHurried && loser is not null
            && (loser.fighterDeadList.Count > 0 || loser.fighterList.Sum(static fighter => fighter.HP) * 2 <= loser.fighterList.Sum(static fighter => fighter.maxHP));
        var standing = _battle?.GetFighterList(winner).Count(static fighter => fighter is { IsStanding: true, isDummy: false }) ?? _teams[winner - 1].Count;
        IsFlawless = standing >= Team.Size;
    }

    /// <summary>The round of the last move.</summary>
    public int Round { get; private set; }

    /// <summary>Takes a player's move. False when it comes too early, and has to come again.</summary>
    public bool Add(RelayClient sender, RelayIncoming message)
    {
        if (LiveMoves.Read(message.d?.ToAction()) is not { } choice) return true;
        lock (_early)
        {
            var number = message.d!.choice!.number;
            if (Fight() is not { } battle || number < battle.Choices.Count) return true;
            if (number > battle.Choices.Count + FarthestAhead) return false;
            if (_early.TryAdd((number, sender.PlayerNo), new(choice, sender, message.n, message.i, message.penalty))) Fight();
            return true;
        }
    }

    /// <summary>What has happened since the last call, each with the player who knows of it already.</summary>
    public List<(int? Player, string Text)> TakeNews()
    {
        lock (_early)
        {
            Fight();
            var news = _news;
            _news = [];
            return news;
        }
    }

    /// <summary>The same once more, from a move on, for somebody who has missed it.</summary>
    public IEnumerable<string> Missing(int from, int player)
    {
        List<KeptText> texts;
        lock (_early) texts = [.. _told.Where(news => news.Number >= from && news.Player != player).Take(MostAtOnce).Select(static news => news.Text)];
        // The battle goes on while they are unpacked.
        return texts.Select(static text => text.ToString());
    }

    /// <summary>A player has left, or given up. If the battle isn't decided by then, that decides it. It waits for no move that is just being fought.</summary>
    public void GiveUp(int player) => _end.TrySetResult(3 - player);

    /// <summary>Somebody says that the opponent has stopped playing. The one whose move is missing has lost; null when it still has time.</summary>
    public int? JudgeDelay()
    {
        lock (_early)
        {
            if (Fight() is { } battle && time.GetUtcNow() >= _timeIsUp + Grace) _end.TrySetResult(3 - battle.GetNowTurnFighter()!.side);
            return Winner;
        }
    }

    /// <summary>Nobody is left who could play or watch.</summary>
    public void Forget()
    {
        lock (_early)
        {
            Stop();
            _told.Clear();
            _news.Clear();
        }
    }

    /// <summary>
    /// Fights on as far as there are moves, and gives the battle while somebody is asked. A move that the rules forbid has lost it.
    /// After a defeat that was admitted, its last move may still come, and the winner waits for it.
    /// </summary>
    PlayCore? Fight()
    {
        // No action takes as long.
        const int LongestAction = 600;
        if (_isOver) return null;
        var battle = _battle ??= Begin();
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
                    var winner = battle.HasWon ? 1 : 2;
                    // Known before the end: whoever has waited for that goes on at once.
                    CountStanding(Winner ?? winner);
                    IsFoughtOut = true;
                    _end.TrySetResult(winner);
                    Stop();
                    return null;
                }
                BeginTurn(battle.clock.Now - began);
            }
            var side = battle.GetNowTurnFighter()!.side;
            if (!_early.Remove((battle.Choices.Count, side), out var move)) return battle;
            Play(battle, side, move);
            if (_isOver) return null;
        }

        void BeginTurn(double seconds)
        {
            _shown = _shown.AddSeconds(seconds);
            _timeIsUp = _shown.AddSeconds(_thinking[battle.GetNowTurnFighter()!.side - 1].BeginTurn());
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

    /// <summary>As both machines read them.</summary>
    static List<Fighter> Copy(List<Fighter> team) => GameJson.Read<List<Fighter>>(GameJson.Write(team))!;

    void Play(PlayCore battle, int side, Move move)
    {
        Volatile.Write(ref _lastMove, time.GetUtcNow().UtcTicks);
        var (number, now, thinking) = (battle.Choices.Count, time.GetUtcNow(), _thinking[side - 1]);
        var isSlow = thinking.EndTurn((now - _shown).TotalSeconds, move.IsSlow);
        _isHurried = (now - Started).TotalSeconds < battle.clock.Now / SlowestHurry;
        if (thinking.IsOver || battle.Choose(move.Choice).Length > 0)
        {
            _end.TrySetResult(3 - side);
            Stop();
            return;
        }
        // Only the relay knows that a player's time for the whole battle is used up, so its own game has to hear it too.
        Tell(number, thinking.IsUsedUp ? null : side, new MoveRequest(game, side, LiveMoves.Write(battle, move.Choice), move.Sender.Id, move.Network, move.Ping, 0, null, isSlow));
        // The other player may have sent a move with the same number. It can't be played any more.
        _early.Remove((number, 3 - side));
        if (now > _shown) _shown = now;
    }

    /// <param name="player">Who knows of it already; null when everybody is to hear it.</param>
    void Tell(int number, int? player, RelayRequest news)
    {
        var text = RelayClient.Write(news);
        _news.Add((player, text));
        _told.Add((number, player, new(text)));
    }

    /// <summary>What is left is small: the result is known for hours.</summary>
    void Stop()
    {
        if (Winner is { } winner) CountStanding(winner);
        (_isOver, _battle, _teams) = (true, null, []);
        _early.Clear();
    }

    // What it pays. Only the request whose turn it is to write looks here, and changes it when its own changes are stored.

    /// <summary>For whom it counts. Who came without the energy stands here from the beginning: to find some after seeing the opponent changes nothing.</summary>
    readonly Dictionary<int, bool> _paid = new[] { first, second }.Where(static player => player.isTired).ToDictionary(static player => player.user_id, static _ => false);
    readonly HashSet<int> _entered = [];

    /// <summary>What each player has got. Both are paid at once, whoever asks first; null before that.</summary>
    public IReadOnlyDictionary<int, Reward>? Rewards { get; set; }

    /// <summary>Whether it counts for a player: it doesn't for who has come without the energy. Null before the others have paid.</summary>
    public bool? IsPaid(int userId) => _paid.TryGetValue(userId, out var isPaid) ? isPaid : null;

    public void Pay(int userId, bool isPaid) => _paid[userId] = isPaid;

    /// <summary>The player's own game has come.</summary>
    public void Enter(int userId) => _entered.Add(userId);

    /// <summary>True for who has nothing to do with it any more. A game may still name its last battle when it begins another.</summary>
    public bool IsPast(int userId) => Rewards is not null && (PlayerOf(userId) == 0 || _entered.Contains(userId));
}
