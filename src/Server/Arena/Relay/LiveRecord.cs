using System.Collections.Concurrent;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;

namespace Dorvane.Server.Arena.Relay;

/// <summary>
/// What the relay itself knows of a live battle: how it was set up, and every move. With that it fights the battle once more and sees who has won,
/// whatever the two sides say.
/// </summary>
sealed class LiveRecord(string game, int stageId, long seed, MatchData first, MatchData second, Consul settings, TimeProvider time)
{
    sealed record Move(string Text, Choice Choice, List<FighterLite> Told);

    /// <summary>Nobody can claim that the opponent's time is up before this. An honest game waits longer.</summary>
    static readonly TimeSpan ShortestWait = TimeSpan.FromSeconds(15);

    // As both machines read it.
    readonly MatchData[] _teams = [Copy(first), Copy(second)];
    readonly SortedDictionary<(int Number, int Player), Move> _moves = [];
    readonly ConcurrentDictionary<int, (int Battle, bool IsPaid)> _opened = [];
    readonly Dictionary<int, Reward> _rewards = [];
    DateTimeOffset _lastMove = time.GetUtcNow();
    int? _winner, _lost;
    (int Moves, (int? Winner, int Waiting, bool IsFlawless) Result) _fought = (-1, default);

    public string Game => game;
    public int StageId => stageId;
    public long Seed => seed;
    public DateTimeOffset Started { get; } = time.GetUtcNow();

    /// <summary>1 or 2; 0 for everybody else.</summary>
    public int PlayerOf(int userId) => Array.FindIndex(_teams, team => team.user_id == userId) + 1;
    public int UserOf(int player) => _teams[player - 1].user_id;
    public int OpponentOf(int userId) => UserOf(3 - PlayerOf(userId));

    static MatchData Copy(MatchData data) => GameJson.Read<MatchData>(GameJson.Write(data))!;

    /// <summary>Keeps a move. False for one that is here already, or that can't be one.</summary>
    public bool Add(int player, PlayerAction? action, string text)
    {
        if (LiveMoves.Read(action) is not { } choice) return false;
        lock (_moves)
        {
            if (!_moves.TryAdd((action!.choice!.number, player), new(text, choice, action.targetList ?? []))) return false;
            _lastMove = time.GetUtcNow();
            return true;
        }
    }

    /// <summary>The others' moves from a number on.</summary>
    public List<string> Missing(int from, int player)
    {
        lock (_moves) return [.. _moves.Where(move => move.Key.Number >= from && move.Key.Player != player).Select(static move => move.Value.Text)];
    }

    /// <summary>A player has left, or given up. If the battle isn't decided by then, that decides it.</summary>
    public void GiveUp(int player)
    {
        lock (_moves) _lost ??= player;
    }

    /// <summary>1 or 2, or null while the battle goes on.</summary>
    public int? GetWinner()
    {
        lock (_moves) return _winner ??= Fight().Winner ?? 3 - _lost;
    }

    /// <summary>Somebody says that the opponent has stopped playing. The one whose move is missing has lost; null when it still has time.</summary>
    public int? JudgeDelay()
    {
        lock (_moves)
        {
            if (_winner is null && time.GetUtcNow() - _lastMove < ShortestWait) return null;
            if (GetWinner() is { } winner) return winner;
            GiveUp(Fight().Waiting);
            return GetWinner();
        }
    }

    /// <summary>
    /// The battle as far as its moves go: who has won, or whose move comes next. A move that the rules forbid has lost it,
    /// unless the other side had told something wrong before.
    /// </summary>
    (int? Winner, int Waiting, bool IsFlawless) Fight()
    {
        if (_fought.Moves != _moves.Count) _fought = (_moves.Count, FightAgain());
        return _fought.Result;
    }

    (int? Winner, int Waiting, bool IsFlawless) FightAgain()
    {
        // More than the highest number of moves can take.
        const int LongestBattle = 24 * 3600;
        var battle = new PlayCore(new()
        {
            Seed = (ulong)seed,
            Team = _teams[0].fighters,
            Opponents = _teams[1].fighters,
            Stage = StageLibrary.Create($"STG{stageId:000}_1"),
            Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_HUMAN),
            Settings = settings,
            Failed = static _ => { },
        });
        int? wrong = null;
        for (var seconds = 0; seconds < LongestBattle && !battle.Run(1); seconds++)
        {
            if (!battle.IsWaitingForChoice) continue;
            var side = battle.GetNowTurnFighter()!.side;
            if (!_moves.TryGetValue((battle.Choices.Count, side), out var move)) return (null, side, false);
            if (battle.Choose(move.Choice).Length > 0) return (3 - (wrong ?? side), side, false);
            if (move.Told.Exists(told => battle.GetCharacterByID(told.fighter_id) is { } fighter && fighter.HP != told.hp)) wrong ??= side;
        }
        if (!battle.gameEnd) return (null, battle.GetNowTurnFighter()?.side ?? 1, false);
        var winner = battle.HasWon ? 1 : 2;
        return (winner, 0, battle.GetTally(winner).Result.isFlawlessVictory);
    }

    /// <summary>A player has entered the battle, under this number of the server's books.</summary>
    public void Open(int userId, int battle, bool isPaid) => _opened[userId] = (battle, isPaid);

    public bool Knows(int userId, long battle) => _opened.TryGetValue(userId, out var opened) && opened.Battle == battle;

    /// <summary>Who has never entered has still lost it.</summary>
    public bool IsPaid(int userId) => !_opened.TryGetValue(userId, out var opened) || opened.IsPaid;

    /// <summary>All of the winner's team still stood.</summary>
    public bool IsFlawless
    {
        get
        {
            lock (_moves) return Fight() is { Winner: not null, IsFlawless: true };
        }
    }

    /// <summary>Both have got what they earned.</summary>
    public bool IsSettled
    {
        get
        {
            lock (_rewards) return _rewards.Count > 0;
        }
    }

    /// <summary>What each player has got for the battle. It is paid once, whoever asks first.</summary>
    public Reward Settle(int userId, Func<Dictionary<int, Reward>> pay)
    {
        lock (_rewards)
        {
            if (_rewards.Count == 0)
                foreach (var (user, reward) in pay()) _rewards[user] = reward;
            return _rewards[userId];
        }
    }
}
