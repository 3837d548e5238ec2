using System.Diagnostics;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Time;

namespace Dorvane.Client.Battle.Live;

/// <summary>
/// A live battle on one of its computers. It sends the choices made here, and plays those of the others when it is their turn.
/// All computers run the same battle, so only choices have to travel. Their results are compared, and the relay's hold.
/// </summary>
public sealed class LiveBattle(WebSocketClient relay, Clock clock, LiveMatch match)
{
    /// <summary>Seconds between a choice and its message.</summary>
    const float SendAfter = 1;

    /// <summary>Seconds to wait for an expected move before asking for it, and before asking again.</summary>
    const float AskAfter = 2;

    /// <summary>For how many seconds a lost connection is made again, and the pause after a try that has failed. The relay keeps the player's place for as long.</summary>
    const float TimeToReturn = 15, TryAgainAfter = 1;

    /// <summary>How many moves another computer can be ahead of this one.</summary>
    const int FarthestAhead = 100;

    readonly Dictionary<(int Player, int Number), MoveMessage> _arrived = [];
    PlayCore _battle = null!;
    MoveMessage? _playing;
    int _round, _cutPlayer;
    int? _reportedWinner;
    double _askAt;
    double? _lostAt;
    bool _hasAsked;

    /// <summary>A move of the opponent has arrived. It also says whether the opponent was slow, and how long messages take.</summary>
    public event Action<MoveMessage>? Moved;

    /// <summary>The player here has used up its time for the whole battle.</summary>
    public event Action? TimeUsedUp;

    /// <summary>The relay gives the opponent more time.</summary>
    public event Action? Delayed;

    /// <summary>Why the battle has ended before its time, for the player to read.</summary>
    public string Reason { get; private set; } = "";

    /// <summary>The relay has stopped answering. Only the server can say then how the battle has ended.</summary>
    public bool IsCutOff { get; private set; }

    /// <summary>The move of another player is due, but hasn't arrived yet.</summary>
    public bool IsWaiting { get; private set; }

    /// <summary>The connection of the player who has to move is lost. It may come back.</summary>
    public bool IsMoverCut => _cutPlayer > 0 && Mover == (_cutPlayer == 2 ? match.Second : match.First);

    /// <summary>The player who has to move now.</summary>
    public MatchData Mover => _battle.GetNowTurnFighter() is { side: 2 } ? match.Second : match.First;

    /// <summary>The player here was slow. Moves tell that to the other computers.</summary>
    public bool IsPenalty { get; set; }

    public void Begin(PlayCore battle)
    {
        _battle = battle;
        relay.OnWebSocketMessageReceived = Receive;
        if (!match.IsWatched) relay.OnDisconnected = Return;
        relay.DispatchMessageQueue();
    }

    /// <summary>The connection was lost. The battle goes on over a new one, if that comes in time.</summary>
    void Return()
    {
        if (_lostAt is null)
        {
            _lostAt = clock.Now;
            relay.Return();
        }
        else if (clock.Now - _lostAt < TimeToReturn) clock.After(this, TryAgainAfter, relay.Return);
        else LoseConnection();
    }

    /// <summary>Ends the battle as lost, because the relay doesn't answer any more.</summary>
    public void LoseConnection()
    {
        IsCutOff |= !_battle.gameEnd;
        End(3 - match.PlayerNo, "The connection was lost.");
    }

    /// <summary>Stops listening when the screen closes. Messages on their way are still sent.</summary>
    public void Leave()
    {
        if (relay.OnWebSocketMessageReceived == Receive) relay.OnWebSocketMessageReceived = null;
        relay.OnDisconnected = null;
        clock.Stop(this);
        if (relay.IsReturning) relay.DisconnectWebSocket();
    }

    // From this computer to the others

    public void Tell(Choice choice)
    {
        IsWaiting = false;
        var action = LiveMoves.Write(_battle, choice);
        if (_playing is { } far)
        {
            Compare(far);
            return;
        }
        if (match.IsWatched || _battle.GetCharacterByID(choice.Fighter)?.side != match.Side) return;
        var isPenalty = IsPenalty;
        clock.After(relay, SendAfter, () => relay.SendMove(action, isPenalty));
    }

    /// <summary>The order of turns has changed: perhaps a round has begun.</summary>
    public void TellRound()
    {
        if (_battle is null || _battle.round == _round || _battle.fighterAttackQueueList.Count == 0) return;
        _round = _battle.round;
        if (match.PlayerNo == 1) relay.SendRoundStart(_round, LiveMoves.Write(_battle));
    }

    public void TellEnd(bool isSideOne)
    {
        IsWaiting = false;
        var winner = isSideOne ? 1 : 2;
        relay.playerWinner = winner;
        // The move that has decided the battle is sent first.
        if (!match.IsWatched) clock.After(relay, SendAfter, () => relay.SendGameEnd(winner == match.PlayerNo));
    }

    public void GiveUp()
    {
        relay.SendLeave();
        if (!match.IsWatched) _battle.GiveUp(match.Side);
    }

    // From the others to this computer

    void Receive(Message message)
    {
        if (message.gameId != match.GameId) return;
        switch (message.method)
        {
            case RelayMethod.Move when message.Read<MoveMessage>() is { } move:
                // Copies of this game's own messages have a number. Without one, the relay itself speaks about the player here.
                if (move.playerNo == match.PlayerNo && message.messageId is not > 0 && move.isReduceTime) TimeUsedUp?.Invoke();
                Keep(move);
                break;
            case RelayMethod.RoundStart when match.PlayerNo == 2:
                relay.SendTurnOrderRecieved();
                break;
            case RelayMethod.Leave or RelayMethod.Disconnect when message.Read<LeaveMessage>() is { clients_count: <= 1 } leave:
                if (!match.IsWatched && leave.clientId != relay.clientId) End(match.PlayerNo, "Your opponent has left.");
                break;
            case RelayMethod.GameEnd when match.IsWatched && message.Read<LeaveMessage>() is { winnerPlayerNo: 1 or 2 } end:
                _reportedWinner = end.winnerPlayerNo;
                break;
            case RelayMethod.Return when message.IsRefusal:
                LoseConnection();
                break;
            case RelayMethod.Disconnect when message.Read<LeaveMessage>() is { } lost:
                _cutPlayer = lost.playerNo;
                break;
            case RelayMethod.Return:
                (_lostAt, _cutPlayer) = (null, 0);
                break;
            case RelayMethod.TimeoutPing:
                Delayed?.Invoke();
                break;
            case RelayMethod.TimeoutPong when !match.IsWatched:
                if (message.e == "n") End(3 - match.PlayerNo, "You ran out of time.");
                else End(match.PlayerNo, "Your opponent ran out of time.");
                break;
        }
    }

    /// <summary>Keeps a move of another player that can still be played.</summary>
    void Keep(MoveMessage move)
    {
        if (move.playerNo == match.PlayerNo || move.playerNo is not (1 or 2)) return;
        if (LiveMoves.Read(move.decision) is null
            || move.decision!.choice!.number is var number && (number < _battle.Choices.Count || number > _battle.Choices.Count + FarthestAhead))
            return;
        if (_arrived.TryAdd((move.playerNo, number), move)) Moved?.Invoke(move);
    }

    void End(int winner, string reason)
    {
        if (_battle.gameEnd) return;
        Reason = reason;
        if (winner == 1) _battle.Victory();
        else _battle.Defeat();
        // A victory because the opponent has left isn't flawless.
        _battle.GetTally(winner).Result.isFlawlessVictory = false;
    }

    /// <summary>Each frame: plays the move that the battle waits for, if it is there.</summary>
    public void Update()
    {
        if (_battle.gameEnd || !_battle.IsWaitingForChoice || _battle.GetNowTurnFighter() is not { } fighter || fighter.side == match.Side && !match.IsWatched) return;
        if (!IsWaiting) (IsWaiting, _hasAsked, _askAt) = (true, false, clock.Now + AskAfter);
        if (_arrived.Remove((fighter.side, _battle.Choices.Count), out var move)) Play(move);
        else if (clock.Now >= _askAt)
        {
            // Spectators see all moves before the end that the players have reported.
            if (_reportedWinner is { } winner && _hasAsked) End(winner, "");
            else relay.SendMissing(_battle.Choices.Count);
            (_hasAsked, _askAt) = (true, clock.Now + AskAfter);
        }
    }

    void Play(MoveMessage move)
    {
        _playing = move;
        var refusal = _battle.Choose(LiveMoves.Read(move.decision)!);
        _playing = null;
        // The other computers refuse it as well. The relay decides when the time is up.
        if (refusal.Length > 0) Trace.TraceWarning($"Live battle {match.GameId}: player {move.playerNo}'s move {_battle.Choices.Count} is refused. {refusal}");
    }

    /// <summary>
    /// Takes over the HP that the relay reports after a move. But no message can beat a fighter or revive one.
    /// </summary>
    void Compare(MoveMessage move)
    {
        foreach (var told in move.decision?.targetList ?? [])
        {
            if (_battle.GetCharacterByID(told.fighter_id) is not { } fighter || fighter.HP == told.hp) continue;
            Trace.TraceWarning($"Live battle {match.GameId}: after move {_battle.Choices.Count - 1} {fighter.ID} has {fighter.HP} HP here and {told.hp} at the relay.");
            if (fighter.HP < 1) continue;
            fighter.HP = Math.Clamp(told.hp, 1, fighter.maxHP);
            fighter.Look.Refresh();
        }
    }
}
