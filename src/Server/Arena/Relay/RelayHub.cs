using System.Collections.Concurrent;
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

    readonly Lock _turn = new();
    readonly List<RelayClient> _clients = [];
    readonly Dictionary<string, RelayRoom> _rooms = [];
    readonly List<RelayClient> _waiting = [];

    /// <summary>By their rooms. Requests look here while they have the database, so nothing can keep them waiting.</summary>
    readonly ConcurrentDictionary<string, LiveRecord> _battles = [];
    readonly Queue<LiveRecord> _byAge = [];

    /// <summary>Who has let opponents down lately, and how often.</summary>
    readonly Dictionary<int, (int Times, DateTimeOffset Last)> _letDowns = [];

    /// <summary>A game shows the opponent, and then waits for its player to accept: half a second more than this.</summary>
    static readonly TimeSpan TimeToAccept = TimeSpan.FromSeconds(32);

    /// <summary>How long others are looked for before somebody meets a player who has let one opponent more down.</summary>
    static readonly TimeSpan Reserve = TimeSpan.FromSeconds(8);

    /// <param name="mostLines">How many one player can have. The oldest goes: it may have been lost, which takes a minute to be noticed.</param>
    public RelayClient Connect(int userId, Action<string> send, Action? hangUp = null, string token = "", int mostLines = int.MaxValue)
    {
        var client = new RelayClient(userId, send, hangUp, token);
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
    public LiveRecord? FindBattle(string game) => _battles.GetValueOrDefault(game);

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
            (client.Data, client.Since) = (data, time.GetUtcNow());
            if (refusal is not null) client.Send(refusal, message.mid);
            else if (message.m == RelayMethod.QuickMatch) client.Send(new { m = RelayMethod.QuickMatch, status = "success" }, message.mid);
            else if (message.m == RelayMethod.Create) Create(client, message.mid);
            else Join(client, message);
        }
        if (message.m != RelayMethod.QuickMatch || refusal is not null) return;
        Look(client);
    }

    /// <summary>Who has waited may have sold something since. While that is looked up, others go on, and may be sooner.</summary>
    void Look(RelayClient client)
    {
        while (FindOpponent(client) is { } opponent && !Match(client, opponent, opponent.LookUp())) { }
    }

    /// <summary>Whoever still waits looks around each time its game says that it is there: by now it may be time for those who are found last.</summary>
    void LookAgain(RelayClient client)
    {
        lock (_turn)
            if (!_waiting.Contains(client) || ChooseFrom(_waiting, client) is null) return;
        var data = client.LookUp();
        if (LiveTeam.FindFault(data) is not null) return;
        client.Data = data!;
        Look(client);
    }

    /// <summary>Null when there is nobody, and the player waits itself.</summary>
    RelayClient? FindOpponent(RelayClient client)
    {
        lock (_turn)
        {
            // The same player in another window has changed its mind.
            _waiting.RemoveAll(other => other.UserId == client.UserId);
            var opponent = ChooseFrom(_waiting, client);
            if (opponent is null) _waiting.Add(client);
            return opponent;
        }
    }

    /// <summary>First those who are as reliable, and of them the nearest in rank.</summary>
    RelayClient? ChooseFrom(IEnumerable<RelayClient> others, RelayClient client)
    {
        var (now, own) = (time.GetUtcNow(), CountLetDowns(client));
        return others.Where(other => other.UserId != client.UserId && IsTime(other))
            .MinBy(other => (Math.Abs(CountLetDowns(other) - own), Math.Abs(other.Data.pvp_division - client.Data.pvp_division)));

        // It goes by how long the more reliable one has looked.
        bool IsTime(RelayClient other)
        {
            var gap = CountLetDowns(other) - own;
            return now - (gap < 0 ? other : client).Since >= Math.Abs(gap) * Reserve;
        }
    }

    int CountLetDowns(RelayClient client) => _letDowns.TryGetValue(client.UserId, out var found) && time.GetUtcNow() - found.Last < Memory ? found.Times : 0;

    /// <summary>Somebody ends a match in which nobody has fought. It is the other's fault who has had the time to accept, and hasn't.</summary>
    void CountLetDown(RelayRoom room, RelayClient client)
    {
        if (room is not { IsMatch: true, HasStarted: false } || room.Player(3 - client.PlayerNo) is not { } other) return;
        var now = time.GetUtcNow();
        var guilty = client.Data.isReady == true && now - room.Opened >= TimeToAccept ? other : client;
        foreach (var (user, _) in _letDowns.Where(old => now - old.Value.Last >= Memory).ToList()) _letDowns.Remove(user);
        _letDowns[guilty.UserId] = (CountLetDowns(guilty) + 1, now);
    }

    /// <summary>False when the opponent is gone, or has no team any more.</summary>
    bool Match(RelayClient client, RelayClient opponent, MatchData? data)
    {
        var fault = LiveTeam.FindFault(data);
        lock (_turn)
        {
            if (!_waiting.Remove(opponent)) return false;
            if (fault is not null)
            {
                Refuse(opponent, null, fault);
                return false;
            }
            opponent.Data = data!;
            var room = Open(isMatch: true);
            room.Add(opponent, 1);
            room.Add(client, 2);
            room.SendAll(RelayClient.Write(new { m = RelayMethod.Matched, status = "success", game = room.Describe() }));
            return true;
        }
    }

    void Cancel(RelayClient client, int? number)
    {
        _waiting.Remove(client);
        client.Send(new { m = RelayMethod.CancelQuickMatch }, number);
    }

    RelayRoom Open(bool isMatch)
    {
        // The more are taken, the longer they get: nobody looks for a free one for long, or finds a room by trying.
        for (var end = 1_000_000; ; end = Math.Min(10 * end, 1_000_000_000))
        {
            var code = RandomNumberGenerator.GetInt32(end / 10, end).ToString();
            if (!_rooms.ContainsKey(code) && !_battles.ContainsKey(code)) return _rooms[code] = new(code, isMatch, time.GetUtcNow());
        }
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
        else if (client.IsPlayer) room.SendAll(RelayClient.Write(news), except: client);
        else TellOfWatchers(room, () => new { m = RelayMethod.Join, status = "success", joinedPlayerNo = 0, game = room.Describe() });
    }

    /// <summary>They come and go in crowds. The room hears of the last one only, once a second at most.</summary>
    void TellOfWatchers(RelayRoom room, Func<object> news)
    {
        var isComing = room.News is not null;
        room.News = news;
        if (!isComing) _ = Tell();

        async Task Tell()
        {
            await Task.Delay(TimeSpan.FromSeconds(1), time).ConfigureAwait(false);
            lock (_turn)
            {
                if (!room.HasStarted) room.SendAll(RelayClient.Write(room.News()));
                room.News = null;
            }
        }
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
                CountLetDown(room, client);
                // The opponent's own time runs out.
                if (room is { IsMatch: true, HasStarted: false }) Close(room);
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
        var news = new { m = RelayMethod.Ready, status = "success", playerNo = client.PlayerNo, message.isReady, clientId = client.Id };
        client.Send(news, message.mid);
        room.SendAll(RelayClient.Write(news), except: client);
        if (room.HasStarted || !room.IsReady) return;

        while (_byAge.TryPeek(out var oldest) && time.GetUtcNow() - oldest.Started > Memory) _battles.TryRemove(_byAge.Dequeue().Game, out _);
        // 53 bits, which every reader of JSON keeps as they are.
        var seed = chance?.Invoke() ?? (long)(BitConverter.ToUInt64(RandomNumberGenerator.GetBytes(8)) >> 11);
        var battle = new LiveRecord(room.Id, 1 + (int)(seed % Stages), seed, room.Player(1)!.Data, room.Player(2)!.Data, hours.Settings, time);
        _battles[battle.Game] = battle;
        _byAge.Enqueue(battle);
        room.Start(battle);
        room.SendAll(RelayClient.Write(Begin(battle)));
    }

    /// <param name="number">Of the message that said so; a lost connection has none.</param>
    void Leave(RelayClient client, int? number)
    {
        if (client.Room is not { } room) return;
        CountLetDown(room, client);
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
        if (client.PlayerNo == 0 && !room.HasStarted) TellOfWatchers(room, () => news);
        else if (!room.IsOver && (room.HasStarted ? client.IsPlayer : number is not null || isCreator || room.Members.Any(static member => !member.IsPlayer)))
            room.SendAll(RelayClient.Write(news, isCreator ? 100_000 : null));
        if (room.Members.Count == 0 || isCreator && !room.HasStarted) Close(room);
    }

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
