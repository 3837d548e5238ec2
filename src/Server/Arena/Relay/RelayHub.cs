using System.Net;
using System.Security.Cryptography;
using System.Text.Json;

namespace Dorvane.Server.Arena.Relay;

/// <summary>
/// Brings players together and carries their messages. One message at a time changes anything here; battles are fought again outside of that.
/// Everything that comes with a number goes back to its sender with it, or it would be sent for ever. To the others the relay speaks in its own words.
/// </summary>
/// <param name="chance">Replaces what battles draw in tests.</param>
sealed partial class RelayHub(ArenaHours hours, TimeProvider time, Func<long>? chance = null)
{
    const int Stages = 3;

    /// <summary>In letters. Only who enters has a whole team to tell of.</summary>
    const int LongestInBattle = 30_000;

    readonly Lock _turn = new();
    readonly List<RelayClient> _clients = [];
    readonly Dictionary<string, RelayRoom> _rooms = [];
    readonly List<RelayClient> _waiting = [];
    readonly RecentBattles _battles = new(time);

    /// <param name="mostLines">How many one player can have. The oldest goes: it may have been lost, which takes a minute to be noticed.</param>
    /// <param name="home">The address that it comes from.</param>
    public RelayClient Connect(int userId, IPAddress home, Action<string> send, Action? hangUp = null, string token = "", int mostLines = int.MaxValue)
    {
        var client = new RelayClient(userId, home, send, hangUp, token);
        client.Send(new { m = RelayMethod.Connect, clientId = client.Id });
        lock (_turn)
        {
            _clients.Add(client);
            var own = _clients.FindAll(other => other.UserId == userId);
            if (own.Count > mostLines) own[0].HangUp?.Invoke();
        }
        return client;
    }

    /// <summary>Whoever came with this token has signed out.</summary>
    public void HangUp(string token)
    {
        lock (_turn)
        {
            foreach (var client in _clients.FindAll(client => client.Token == token)) client.HangUp?.Invoke();
        }
    }

    /// <summary>A live battle by its room, for players and for who watches.</summary>
    public LiveRecord? FindBattle(string game) => _battles.Find(game);

    /// <param name="describe">Looks up the player with a team of its own, also when somebody else is brought together with it. Null without one.</param>
    /// <exception cref="JsonException">The text is no message.</exception>
    public void Receive(RelayClient client, string text, Func<int, MatchData?> describe)
    {
        var message = GameJson.ReadStrictly<RelayIncoming>(text) ?? throw new JsonException();
        switch (message.m)
        {
            case RelayMethod.Ping:
                client.Send(new { m = RelayMethod.Pong });
                LookAgain(client);
                return;
            case RelayMethod.QuickMatch or RelayMethod.Create or RelayMethod.Join:
                client.LookUp = () => describe(message.userData?.team_id ?? 0);
                var data = client.LookUp();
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
                foreach (var news in FindRoom(client, message)?.Battle?.Missing(message.from, client.PlayerNo) ?? []) client.Send(news);
                return;
            case RelayMethod.TimeoutPing:
                JudgeDelay(client, message, text);
                return;
            case RelayMethod.GameEnd:
                CheckEnd(client, message, text);
                return;
        }
        lock (_turn)
        {
            // Whatever names another game or another player is a mistake or a lie. It is confirmed, and forgotten.
            if (client.Room is { } room && message.Room == room.Id && (message.Sender ?? client.PlayerNo) == client.PlayerNo) Pass(client, room, message, text);
            else if (message.m == RelayMethod.CancelQuickMatch) Cancel(client, message.mid);
            else if (message.mid is not null) client.Send(text);
        }
        LookForLeft();
    }

    public void Disconnect(RelayClient client)
    {
        lock (_turn)
        {
            _clients.Remove(client);
            _waiting.Remove(client);
            Leave(client, null);
        }
        LookForLeft();
    }

    // In a room

    void Pass(RelayClient client, RelayRoom room, RelayIncoming message, string text)
    {
        switch (message.m)
        {
            // Its opponent's game is about to look for another one. It would miss the beginning, and lose by that.
            case RelayMethod.Ready when room is { IsMatch: true, HasStarted: false } && time.GetUtcNow() - room.Opened >= TimeToAccept:
                Refuse(client, message.mid, "Your opponent is gone. Please look for another one.");
                break;
            case RelayMethod.Ready when client.IsPlayer:
                SetReady(client, room, message);
                break;
            case RelayMethod.CancelQuickMatch:
                EndMatch(room, client);
                Cancel(client, message.mid);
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
        // Said again and again during the battle, it would fill the other's line, and whose line is full has lost.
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
    }

    static object DescribeReady(RelayClient player) =>
        new { m = RelayMethod.Ready, status = "success", playerNo = player.PlayerNo, player.Data.isReady, clientId = player.Id };

    /// <param name="number">Of the message that said so; a lost connection has none.</param>
    void Leave(RelayClient client, int? number)
    {
        if (client.Room is not { } room) return;
        EndMatch(room, client);
        room.Remove(client);
        if (client.IsPlayer) room.Battle?.GiveUp(client.PlayerNo);
        var isCreator = client.PlayerNo == -1;
        if (number is not null) client.Send(Count(room, client), number);
        // By such a number the others know that the room is closed.
        if (client.PlayerNo == 0 && !room.HasStarted) TellCrowd(room);
        else if (!room.IsOver && (room.HasStarted ? client.IsPlayer : isCreator)) room.SendAll(RelayClient.Write(Count(room, client), isCreator ? 100_000 : null));
        else if (!room.HasStarted && (number is not null || room.Members.Any(static member => !member.IsPlayer)))
        {
            room.SendInside(RelayClient.Write(Count(room, client)));
            room.HasNewPlayer = true;
            TellCrowd(room);
        }
        if (room.Members.Count == 0 || isCreator && !room.HasStarted) Close(room);
    }

    /// <summary>How many are still there.</summary>
    /// <param name="left">Null when nobody in particular has left.</param>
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
        // A move may just be fought.
        if (room.Battle is { } battle) Task.Run(battle.Forget);
    }

    // What only the moves can tell. The battle is fought again while others go on.

    /// <summary>The room that somebody is in, if that is the one the message is about.</summary>
    RelayRoom? FindRoom(RelayClient client, RelayIncoming message)
    {
        lock (_turn) return client.Room is { } room && room.Id == message.g ? room : null;
    }

    /// <summary>The same for a player who fights there.</summary>
    RelayRoom? FindFight(RelayClient client, RelayIncoming message) => client.IsPlayer && FindRoom(client, message) is { HasStarted: true } room ? room : null;

    void Move(RelayClient client, RelayIncoming message, string text)
    {
        var room = message.p == client.PlayerNo ? FindFight(client, message) : null;
        var wasOver = room?.Battle!.End.IsCompleted;
        // Without a confirmation it comes again.
        if (room?.Battle!.Add(client, message) == false) return;
        client.Send(text);
        if (room is null) return;
        PassOn(room);
        // The relay has refused it. Nobody else knows that the battle is over.
        if (wasOver == false && room.Battle is { IsFoughtOut: false, End: { IsCompleted: true, Result: var winner } }) TellJudgement(room, winner);
    }

    /// <summary>Everybody hears what the battle has come to, and nothing else.</summary>
    void PassOn(RelayRoom room)
    {
        var news = room.Battle!.TakeNews();
        lock (_turn)
        {
            RelayClient.Show(() =>
            {
                foreach (var (player, text) in news) room.SendAll(text, except: player is { } known ? room.Player(known) : null);
            });
        }
    }

    /// <summary>A player reports the end. The others hear of it if it is true; a player who admits a defeat is believed.</summary>
    void CheckEnd(RelayClient client, RelayIncoming message, string text)
    {
        var room = message.playerNo == client.PlayerNo ? FindFight(client, message) : null;
        if (message.winnerPlayerNo == 3 - client.PlayerNo) room?.Battle!.GiveUp(client.PlayerNo);
        client.Send(text);
        if (room is null || room.Battle!.GetWinner() != message.winnerPlayerNo) return;
        lock (_turn)
        {
            if (!room.IsOver) room.SendAll(RelayClient.Write(new GameEndRequest(room.Id, client.PlayerNo, message.winnerPlayerNo)), except: client);
            room.IsOver = true;
        }
    }

    /// <summary>A player waits in vain for the other's move.</summary>
    void JudgeDelay(RelayClient client, RelayIncoming message, string text)
    {
        var room = FindFight(client, message);
        if (room?.Battle!.JudgeDelay() is not { } winner)
        {
            // Nothing is decided, and perhaps only a message was lost.
            client.Send(text);
            return;
        }
        TellJudgement(room, winner, client, message.mid);
    }

    /// <param name="asked">Who wanted to know it, by the message of this number.</param>
    void TellJudgement(RelayRoom room, int winner, RelayClient? asked = null, int? number = null)
    {
        lock (_turn)
        {
            // Of a battle that was fought to its end, the other still watches the last blow.
            foreach (var player in room.Players.Where(player => player == asked || !room.Battle!.IsFoughtOut))
                player.Send(new { m = RelayMethod.TimeoutPong, g = room.Id, e = player.PlayerNo == winner ? "y" : "n" }, player == asked ? number : null);
        }
    }

    static void Refuse(RelayClient client, int? number, string reason) => client.Send(new { m = RelayMethod.Error, message = reason }, number);
}
