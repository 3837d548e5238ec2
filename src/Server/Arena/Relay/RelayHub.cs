using System.Net;
using System.Security.Cryptography;
using System.Text.Json;

namespace Dorvane.Server.Arena.Relay;

/// <summary>
/// Matches players and tells them of each other's moves. One lock protects everything here; battles are replayed outside of it.
/// A message with a number is confirmed by sending it back, or the client would repeat it for ever. The messages to the other clients are written by the relay itself.
/// </summary>
/// <param name="chance">Replaces the random seed of battles in tests.</param>
sealed partial class RelayHub(ArenaHours hours, TimeProvider time, Func<long>? chance = null)
{
    const int Stages = 3;

    /// <summary>In letters. Only messages that enter a match or a room are longer, because they contain a whole team.</summary>
    const int LongestInBattle = 30_000;

    /// <summary>Every client sends a ping each ten seconds. Who has been silent for so long will lose the connection too.</summary>
    static readonly TimeSpan LongestSilence = TimeSpan.FromSeconds(30);

    readonly Lock _lock = new();
    readonly List<RelayClient> _clients = [];
    readonly Dictionary<string, RelayRoom> _rooms = [];
    readonly List<RelayClient> _waiting = [];
    readonly RecentBattles _battles = new(time);

    /// <param name="mostLines">Connections of one player. With one more, the oldest is closed: it may be dead, which takes a minute to notice.</param>
    /// <param name="home">The client's network address.</param>
    public RelayClient Connect(int userId, IPAddress home, Action<string> send, Action? hangUp = null, string token = "", int mostLines = int.MaxValue)
    {
        var client = new RelayClient(userId, home, send, hangUp, token) { Heard = time.GetTimestamp() };
        client.Send(new { m = RelayMethod.Connect, clientId = client.Id });
        lock (_lock)
        {
            _clients.Add(client);
            var own = _clients.FindAll(other => other.UserId == userId);
            // Not only the first: a program can open many before one is closed.
            foreach (var old in own.SkipLast(mostLines)) old.HangUp?.Invoke();
        }
        return client;
    }

    /// <summary>Closes the connections of a token that has been signed out.</summary>
    public void HangUp(string token)
    {
        lock (_lock)
        {
            foreach (var client in _clients.FindAll(client => client.Token == token)) client.HangUp?.Invoke();
        }
    }

    /// <summary>A live battle by its room, for players and spectators.</summary>
    public LiveRecord? FindBattle(string game) => _battles.Find(game);

    /// <param name="describe">Loads the player with the given team. Null for an empty one.</param>
    /// <exception cref="JsonException">The text is no message.</exception>
    public void Receive(RelayClient client, string text, Func<int, MatchData?> describe)
    {
        var message = GameJson.ReadStrictly<RelayIncoming>(text) ?? throw new JsonException();
        client.Heard = time.GetTimestamp();
        switch (message.m)
        {
            case RelayMethod.Ping:
                client.Send(new { m = RelayMethod.Pong });
                lock (_lock) Search(client);
                return;
            case RelayMethod.QuickMatch or RelayMethod.Create or RelayMethod.Join:
                var data = describe(message.userData?.team_id ?? 0);
                if (LiveTeam.FindFault(data) is { } fault) Refuse(client, message.mid, fault);
                else Enter(client, message, data!);
                return;
            case var _ when text.Length > LongestInBattle:
                throw new JsonException();
            case RelayMethod.Move:
                Move(client, message, text);
                return;
            case RelayMethod.RoundStart:
                client.Send(text);
                if (FindFight(client, message) is { } fight) PassOn(fight);
                return;
            case RelayMethod.Missing:
                if (FindRoom(client, message) is not { Battle: { } battle } room) return;
                foreach (var news in battle.Missing(message.from, client.PlayerNo)) client.Send(news);
                // Spectators hear of the end from the players. If both have left or stopped playing, only the relay can tell them.
                if (!client.IsPlayer && !battle.IsGoingOn && battle.JudgeDelay() is { } winner) client.Send(new GameEndRequest(room.Id, 3 - winner, winner));
                return;
            case RelayMethod.TimeoutPing:
                JudgeDelay(client, message, text);
                return;
            case RelayMethod.GameEnd:
                CheckEnd(client, message, text);
                return;
        }
        lock (_lock)
        {
            if (message.m == RelayMethod.CancelQuickMatch) Cancel(client, message.mid);
            else if (message.m == RelayMethod.Return) Return(client, message.g);
            // A message that names another room or another player is a mistake or a forgery. It is confirmed and ignored.
            else if (client.Room is { } room && message.Room == room.Id && (message.Sender ?? client.PlayerNo) == client.PlayerNo) Pass(client, room, message, text);
            else if (message.mid is not null) client.Send(text);
        }
        // Now, and not at the first question or at the end: many matches can end at once.
        if (message.m == RelayMethod.Ready) client.Room?.Battle?.WorkOut();
    }

    public void Disconnect(RelayClient client)
    {
        lock (_lock)
        {
            _clients.Remove(client);
            _waiting.Remove(client);
            Leave(client, null);
        }
    }

    // In a room

    void Pass(RelayClient client, RelayRoom room, RelayIncoming message, string text)
    {
        switch (message.m)
        {
            // Too late: the opponent's client is about to search again. It would miss the start of the battle and lose.
            case RelayMethod.Ready when room is { IsMatch: true, HasStarted: false } && time.GetUtcNow() - room.Opened >= TimeToAccept:
                Refuse(client, message.mid, "Your opponent has left. Please search again.");
                break;
            case RelayMethod.Ready when client.IsPlayer:
                SetReady(client, room, message);
                break;
            case RelayMethod.Leave:
                Leave(client, message.mid);
                break;
            case RelayMethod.TurnOrderReceived when client.PlayerNo == 2 && room.RoundHeard < room.Battle?.Round:
                room.RoundHeard = room.Battle.Round;
                client.Send(text);
                room.SendAll(RelayClient.Write(new TurnOrderReceivedRequest(room.Id, client.PlayerNo, client.Id)), except: client);
                break;
            default:
                if (message.mid is not null) client.Send(text);
                break;
        }
    }

    void SetReady(RelayClient client, RelayRoom room, RelayIncoming message)
    {
        client.Data.isReady = message.isReady;
        client.Send(DescribeReady(client), message.mid);
        // Not during the battle: sent again and again, it could fill the opponent's connection, and closing that would lose the battle.
        if (room.HasStarted) return;
        room.SendInside(RelayClient.Write(DescribeReady(client)), except: client);
        TellCrowd(room);
        if (!room.IsReady) return;

        // 53 bits, which every reader of JSON keeps as they are.
        var seed = chance?.Invoke() ?? (long)(BitConverter.ToUInt64(RandomNumberGenerator.GetBytes(8)) >> 11);
        var battle = new LiveRecord(room.Id, 1 + (int)(seed % Stages), seed, room.Player(1)!.Data, room.Player(2)!.Data, hours.Settings, time);
        _battles.Add(battle);
        if (room.HasNewPlayer) ShowPlayers(room);
        room.Start(battle);
        room.SendAll(RelayClient.Write(Begin(battle)));
        if (room.IsMatch) _ = Remember(battle, room.Player(1)!, room.Player(2)!);
    }

    static object DescribeReady(RelayClient player) =>
        new { m = RelayMethod.Ready, status = "success", playerNo = player.PlayerNo, player.Data.isReady, clientId = player.Id };

    /// <summary>Tells the others that a player's connection was lost in the middle of a battle.</summary>
    public void TellCut(RelayClient client)
    {
        lock (_lock)
        {
            if (client.Room is { } room)
                room.SendAll(RelayClient.Write(new { m = RelayMethod.Disconnect, g = room.Id, playerNo = client.PlayerNo, clientId = client.Id, clients_count = room.Players.Count() }), except: client);
        }
    }

    /// <summary>A player whose connection was lost goes on over a new one. The old one may still seem to be there.</summary>
    void Return(RelayClient client, string game)
    {
        // Already back, or somewhere else.
        if (client.Room is not null) return;
        if (_rooms.GetValueOrDefault(game) is not { HasStarted: true } room || room.Players.FirstOrDefault(player => player.UserId == client.UserId) is not { } old)
        {
            client.Send(new { m = RelayMethod.Return, g = game, status = "error", message = "The battle has gone on without you." });
            return;
        }
        // Otherwise the player could be matched with a new opponent in the middle of this battle.
        _waiting.Remove(client);
        room.Replace(old, client);
        old.HangUp?.Invoke();
        room.SendAll(RelayClient.Write(new { m = RelayMethod.Return, g = game, status = "success" }));
        // What the player has missed. The moves are asked for.
        if (room.Battle is { IsFoughtOut: false, End: { IsCompletedSuccessfully: true, Result: var winner } }) TellJudgement(room, winner, client);
        else if (room.Player(3 - client.PlayerNo) is null) client.Send(Count(room, null));
    }

    /// <param name="number">The number of the client's message; null for a lost connection.</param>
    void Leave(RelayClient client, int? number)
    {
        if (client.Room is not { } room) return;
        EndMatch(room, client);
        room.Remove(client);
        if (client.IsPlayer && room.Battle is { } battle)
        {
            // If both connections are lost, the cause is probably a proxy or the server's own network.
            // The battle then counts for neither player: otherwise the first to be cut off would lose.
            // A player who is gone doesn't win either when the other gives up.
            var opponent = room.Player(3 - client.PlayerNo);
            if ((opponent is { IsCut: true } || client.IsCut && !IsThere(opponent)) && battle.Cancel()) _battles.Drop(battle);
            else battle.GiveUp(client.PlayerNo);
        }
        if (number is not null) client.Send(Count(room, client), number);
        if (room.HasStarted)
        {
            // When a battle was fought to its end, the other client may still show the last blow.
            if (client.IsPlayer && !room.Battle!.IsFoughtOut) room.SendAll(RelayClient.Write(Count(room, client)));
        }
        else if (client.PlayerNo == -1)
        {
            // This number tells the others that the room is closed.
            room.SendAll(RelayClient.Write(Count(room, client), 100_000));
            Close(room);
        }
        else
        {
            if (client.IsPlayer)
            {
                room.SendInside(RelayClient.Write(Count(room, client)));
                room.HasNewPlayer = true;
            }
            TellCrowd(room);
        }
        if (room.Members.Count == 0) Close(room);
    }

    bool IsThere(RelayClient? player) => player is { IsCut: false } && time.GetElapsedTime(player.Heard) < LongestSilence;

    /// <summary>Tells how many players and spectators are still there.</summary>
    /// <param name="left">Null when the numbers are sent for another reason.</param>
    static object Count(RelayRoom room, RelayClient? left) => new
    {
        m = RelayMethod.Leave,
        g = room.Id,
        playerNo = left?.PlayerNo ?? 0,
        clientId = left?.Id ?? "",
        clients_count = room.Players.Count(),
        observers_count = room.Members.Count(static member => !member.IsPlayer),
    };

    void Close(RelayRoom room)
    {
        foreach (var member in room.Members.ToArray()) room.Remove(member);
        _rooms.Remove(room.Id);
        // In the background, because it may have to wait for a move in progress.
        if (room.Battle is { } battle) Task.Run(battle.Forget);
    }

    // Messages about a running battle. Its moves are replayed outside of the lock.

    /// <summary>The client's room, if the message is about it.</summary>
    RelayRoom? FindRoom(RelayClient client, RelayIncoming message)
    {
        lock (_lock) return client.Room is { } room && room.Id == message.g ? room : null;
    }

    /// <summary>The client's room, if the message is about it, and the client plays in its battle.</summary>
    RelayRoom? FindFight(RelayClient client, RelayIncoming message) => client.IsPlayer && FindRoom(client, message) is { HasStarted: true } room ? room : null;

    void Move(RelayClient client, RelayIncoming message, string text)
    {
        var room = message.p == client.PlayerNo ? FindFight(client, message) : null;
        var wasOver = room?.Battle!.End.IsCompleted;
        // Not confirmed, so the client sends it again.
        if (room?.Battle!.Add(client, message, isWatched: room.Members.Count > 2) == false) return;
        client.Send(text);
        if (room is null) return;
        PassOn(room);
        // The relay has refused the move, which has lost the battle. The clients don't know that yet.
        if (wasOver == false && room.Battle is { IsFoughtOut: false, End: { IsCompletedSuccessfully: true, Result: var winner } }) TellJudgement(room, winner);
    }

    /// <summary>Tells everybody in the room what has happened in the battle.</summary>
    void PassOn(RelayRoom room)
    {
        // One at a time, so that others go on in between: a program can send many moves at once, and thousands may watch.
        foreach (var (player, text) in room.Battle!.TakeNews())
            lock (_lock) room.SendAll(text, except: player is { } known ? room.Player(known) : null);
    }

    /// <summary>A player reports the end. The others hear of it if it is true; a player who admits a defeat is believed.</summary>
    void CheckEnd(RelayClient client, RelayIncoming message, string text)
    {
        var room = message.playerNo == client.PlayerNo ? FindFight(client, message) : null;
        if (message.winnerPlayerNo == 3 - client.PlayerNo) room?.Battle!.GiveUp(client.PlayerNo);
        client.Send(text);
        if (room is null || room.Battle!.GetWinner() != message.winnerPlayerNo) return;
        lock (_lock)
        {
            if (room.IsOver) return;
            room.SendAll(RelayClient.Write(new GameEndRequest(room.Id, client.PlayerNo, message.winnerPlayerNo)), except: client);
            room.IsOver = true;
        }
        if (!room.Battle.IsFoughtOut) _ = ReleaseWinner(room, message.winnerPlayerNo);
    }

    /// <summary>A player has admitted defeat. If that wasn't the end of the fight, the other game would wait for that player's next move.</summary>
    async Task ReleaseWinner(RelayRoom room, int winner)
    {
        // The last move may still be on its way.
        await Task.Delay(TimeSpan.FromSeconds(5), time);
        if (!room.Battle!.IsFoughtOut) TellJudgement(room, winner);
    }

    /// <summary>A client reports that its opponent's move is missing.</summary>
    void JudgeDelay(RelayClient client, RelayIncoming message, string text)
    {
        var room = FindFight(client, message);
        if (room?.Battle!.JudgeDelay() is not { } winner)
        {
            // The opponent still has time, or only a message was lost.
            client.Send(text);
            return;
        }
        TellJudgement(room, winner, client, message.mid);
    }

    /// <param name="asked">The client that has asked, with the message of this number.</param>
    void TellJudgement(RelayRoom room, int winner, RelayClient? asked = null, int? number = null)
    {
        lock (_lock)
        {
            // When a battle was fought to its end, the other client still shows the last blow.
            var isKnown = room.IsJudged || room.Battle!.IsFoughtOut;
            foreach (var player in room.Players.Where(player => player == asked || !isKnown))
                player.Send(new { m = RelayMethod.TimeoutPong, g = room.Id, e = player.PlayerNo == winner ? "y" : "n" }, player == asked ? number : null);
            room.IsJudged = true;
        }
    }

    static void Refuse(RelayClient client, int? number, string reason) => client.Send(new { m = RelayMethod.Error, message = reason }, number);
}
