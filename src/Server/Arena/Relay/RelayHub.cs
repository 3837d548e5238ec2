using System.Security.Cryptography;
using System.Text.Json;

namespace Dorvane.Server.Arena.Relay;

/// <summary>
/// Brings players together and carries their messages. One message at a time changes anything here; battles are fought again outside of that.
/// Everything that comes with a number goes back to its sender with it, or it would be sent for ever. To the others the relay speaks in its own words.
/// </summary>
/// <param name="chance">Replaces what battles draw in tests.</param>
sealed class RelayHub(ArenaHours hours, TimeProvider time, Func<long>? chance = null)
{
    const int Stages = 3;

    /// <summary>In letters. Only who enters has a whole team to tell of.</summary>
    const int LongestInBattle = 30_000;

    /// <summary>How long results are known to who comes back late.</summary>
    static readonly TimeSpan Memory = TimeSpan.FromHours(2);

    /// <summary>Lines of one player on a shared server.</summary>
    const int MostLines = 5;

    const string NoTeam = "Put somebody into your team first.";

    readonly Lock _turn = new();
    readonly List<RelayClient> _clients = [];
    readonly Dictionary<string, RelayRoom> _rooms = [];
    readonly List<RelayClient> _waiting = [];
    readonly List<LiveRecord> _battles = [];

    /// <summary>Who was brought together lately, and hasn't fought. After two times they look for others.</summary>
    readonly List<((int, int) Pair, DateTimeOffset Time)> _missed = [];
    static readonly TimeSpan Grudge = TimeSpan.FromMinutes(5);

    /// <param name="hangUp">Ends the line when the player has too many. The oldest goes: it may have been lost, which takes a minute to be noticed.</param>
    public RelayClient Connect(int userId, Action<string> send, Action? hangUp = null)
    {
        var client = new RelayClient(userId, send, hangUp);
        client.Send(new { m = RelayMethod.Connect, clientId = client.Id });
        lock (_turn)
        {
            _clients.Add(client);
            var own = _clients.FindAll(other => other.UserId == userId);
            if (own.Count > MostLines) own[0].HangUp?.Invoke();
        }
        return client;
    }

    /// <summary>A live battle by its room, for players and for who watches.</summary>
    public LiveRecord? FindBattle(string game)
    {
        lock (_turn) return _battles.FindLast(battle => battle.Game == game);
    }

    /// <param name="describe">Looks up the player with a team of its own, also when somebody else is brought together with it. Null without one.</param>
    /// <exception cref="JsonException">The text is no message.</exception>
    public void Receive(RelayClient client, string text, Func<int, MatchData?> describe)
    {
        var message = GameJson.ReadStrictly<RelayIncoming>(text) ?? throw new JsonException();
        switch (message.m)
        {
            case RelayMethod.Ping:
                client.Send(new { m = RelayMethod.Pong });
                return;
            case RelayMethod.QuickMatch or RelayMethod.Create or RelayMethod.Join:
                client.LookUp = () => describe(message.userData?.team_id ?? 0);
                if (client.LookUp() is { } data) Enter(client, message, data);
                else Refuse(client, message.mid, NoTeam);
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
    }

    public void Disconnect(RelayClient client)
    {
        lock (_turn)
        {
            _clients.Remove(client);
            _waiting.Remove(client);
            Leave(client, null);
        }
    }

    // Before the battle

    void Enter(RelayClient client, RelayIncoming message, MatchData data)
    {
        // It looks into a file, for which nobody else has to wait.
        var refusal = message.m == RelayMethod.QuickMatch ? hours.GetRefusal(message.version) : null;
        lock (_turn)
        {
            _waiting.Remove(client);
            Leave(client, null);
            client.Data = data;
            if (refusal is not null) client.Send(refusal, message.mid);
            else if (message.m == RelayMethod.QuickMatch) client.Send(new { m = RelayMethod.QuickMatch, status = "success" }, message.mid);
            else if (message.m == RelayMethod.Create) Create(client, message.mid);
            else Join(client, message);
        }
        if (message.m != RelayMethod.QuickMatch || refusal is not null) return;
        // Who has waited may have sold something since. While that is looked up, others go on, and may be sooner.
        while (FindOpponent(client) is { } opponent && !Match(client, opponent, opponent.LookUp())) { }
    }

    /// <summary>Null when there is nobody, and the player waits itself.</summary>
    RelayClient? FindOpponent(RelayClient client)
    {
        lock (_turn)
        {
            // The same player in another window has changed its mind.
            _waiting.RemoveAll(other => other.UserId == client.UserId);
            _missed.RemoveAll(miss => time.GetUtcNow() - miss.Time > Grudge);
            var opponent = _waiting.Where(other => _missed.Count(miss => miss.Pair == PairOf(client, other)) < 2).MinBy(other => Math.Abs(other.Data.pvp_division - client.Data.pvp_division));
            if (opponent is null) _waiting.Add(client);
            return opponent;
        }
    }

    /// <summary>False when the opponent is gone, or has no team any more.</summary>
    bool Match(RelayClient client, RelayClient opponent, MatchData? data)
    {
        lock (_turn)
        {
            if (!_waiting.Remove(opponent)) return false;
            if (data is null)
            {
                Refuse(opponent, null, NoTeam);
                return false;
            }
            opponent.Data = data;
            _missed.Add((PairOf(client, opponent), time.GetUtcNow()));
            var room = Open(isMatch: true);
            room.Add(opponent, 1);
            room.Add(client, 2);
            room.SendAll(RelayClient.Write(new { m = RelayMethod.Matched, status = "success", game = room.Describe() }));
            return true;
        }
    }

    static (int, int) PairOf(RelayClient one, RelayClient two) => (Math.Min(one.UserId, two.UserId), Math.Max(one.UserId, two.UserId));

    void Cancel(RelayClient client, int? number)
    {
        _waiting.Remove(client);
        client.Send(new { m = RelayMethod.CancelQuickMatch }, number);
    }

    RelayRoom Open(bool isMatch)
    {
        string code;
        do code = RandomNumberGenerator.GetInt32(100_000, 1_000_000).ToString();
        while (_rooms.ContainsKey(code) || _battles.Exists(battle => battle.Game == code));
        return _rooms[code] = new(code, isMatch);
    }

    void Create(RelayClient client, int? number)
    {
        var room = Open(isMatch: false);
        room.Add(client, -1);
        client.Send(new { m = RelayMethod.CreateResult, status = "success", game = room.Describe() }, number);
    }

    void Join(RelayClient client, RelayIncoming message)
    {
        if (!_rooms.TryGetValue(message.gameId, out var room) || room.IsOver || room is { IsMatch: true, HasStarted: false })
        {
            client.Send(new { m = RelayMethod.Join, status = "error", message = "Room not found" }, message.mid);
            return;
        }
        // Nobody fights himself: both teams would be the same fighters.
        var mayFight = !room.HasStarted && !room.Players.Any(player => player.UserId == client.UserId);
        var number = mayFight && room.Player(1) is null ? 1 : mayFight && room.Player(2) is null ? 2 : 0;
        room.Add(client, number);
        var news = new { m = RelayMethod.Join, status = "success", joinedPlayerNo = number, game = room.Describe() };
        client.Send(news, message.mid);
        // Who comes late sees the battle from its beginning, and nobody who fights needs to know.
        if (room.Battle is { } battle) client.Send(Begin(battle));
        else room.SendAll(RelayClient.Write(news), except: client);
    }

    static object Begin(LiveRecord battle) => new { m = RelayMethod.Start, status = "success", stageId = battle.StageId, seed = battle.Seed };

    // In a room

    void Pass(RelayClient client, RelayRoom room, RelayIncoming message, string text)
    {
        switch (message.m)
        {
            case RelayMethod.Ready when client.IsPlayer:
                SetReady(client, room, message);
                break;
            case RelayMethod.CancelQuickMatch:
                // The opponent's own time runs out.
                if (room is { IsMatch: true, HasStarted: false }) Close(room);
                Cancel(client, message.mid);
                break;
            case RelayMethod.Leave:
                Leave(client, message.mid);
                break;
            case RelayMethod.Missing:
                foreach (var news in room.Battle?.Missing(message.from, client.PlayerNo) ?? []) client.Send(news);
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
        var news = new { m = RelayMethod.Ready, status = "success", playerNo = client.PlayerNo, message.isReady, clientId = client.Id };
        client.Send(news, message.mid);
        room.SendAll(RelayClient.Write(news), except: client);
        if (room.HasStarted || !room.IsReady) return;

        _battles.RemoveAll(battle => time.GetUtcNow() - battle.Started > Memory);
        // 53 bits, which every reader of JSON keeps as they are.
        var seed = chance?.Invoke() ?? (long)(BitConverter.ToUInt64(RandomNumberGenerator.GetBytes(8)) >> 11);
        var battle = new LiveRecord(room.Id, 1 + (int)(seed % Stages), seed, room.Player(1)!.Data, room.Player(2)!.Data, hours.Settings, time);
        _battles.Add(battle);
        _missed.RemoveAll(miss => miss.Pair == PairOf(room.Player(1)!, room.Player(2)!));
        room.Start(battle);
        room.SendAll(RelayClient.Write(Begin(battle)));
    }

    /// <param name="number">Of the message that said so; a lost connection has none.</param>
    void Leave(RelayClient client, int? number)
    {
        if (client.Room is not { } room) return;
        room.Remove(client);
        if (client.IsPlayer) room.Battle?.GiveUp(client.PlayerNo);
        var isCreator = client.PlayerNo == -1;
        var news = new
        {
            m = RelayMethod.Leave,
            g = room.Id,
            playerNo = client.PlayerNo,
            clientId = client.Id,
            clients_count = room.Players.Count(),
            observers_count = room.Members.Count(static member => !member.IsPlayer),
        };
        if (number is not null) client.Send(news, number);
        // By such a number the others know that the room is closed.
        if (!room.IsOver && (room.HasStarted ? client.IsPlayer : number is not null || isCreator || room.Members.Any(static member => !member.IsPlayer)))
            room.SendAll(RelayClient.Write(news, isCreator ? 100_000 : null));
        if (room.Members.Count == 0 || isCreator && !room.HasStarted) Close(room);
    }

    void Close(RelayRoom room)
    {
        foreach (var member in room.Members.ToArray()) room.Remove(member);
        _rooms.Remove(room.Id);
        room.Battle?.Forget();
    }

    // What only the moves can tell. The battle is fought again while others go on.

    /// <summary>The room in which a player fights, if that is the one the message is about.</summary>
    RelayRoom? FindFight(RelayClient client, RelayIncoming message)
    {
        lock (_turn) return client is { IsPlayer: true, Room: { HasStarted: true } room } && room.Id == message.g ? room : null;
    }

    void Move(RelayClient client, RelayIncoming message, string text)
    {
        var room = message.p == client.PlayerNo ? FindFight(client, message) : null;
        // Without a confirmation it comes again.
        if (room?.Battle!.Add(client, message) == false) return;
        client.Send(text);
        if (room is not null) PassOn(room);
    }

    /// <summary>Everybody hears what the battle has come to, and nothing else.</summary>
    void PassOn(RelayRoom room)
    {
        var news = room.Battle!.TakeNews();
        lock (_turn)
        {
            foreach (var (player, text) in news) room.SendAll(text, except: room.Player(player));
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
        if (FindFight(client, message) is not { Battle: { } battle } room || battle.JudgeDelay() is not { } winner)
        {
            // Nothing is decided, and perhaps only a message was lost.
            client.Send(text);
            return;
        }
        lock (_turn)
        {
            foreach (var player in room.Players)
                player.Send(new { m = RelayMethod.TimeoutPong, g = room.Id, e = player.PlayerNo == winner ? "y" : "n" }, player == client ? message.mid : null);
        }
    }

    static void Refuse(RelayClient client, int? number, string reason) => client.Send(new { m = RelayMethod.Error, message = reason }, number);
}
