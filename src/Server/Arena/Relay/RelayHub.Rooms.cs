using System.Security.Cryptography;

namespace Dorvane.Server.Arena.Relay;

// Matches and rooms, until their battle begins.
sealed partial class RelayHub
{
    readonly LetDowns _letDowns = new(time);

    /// <summary>
    /// How many players have lately taken a seat in each room. After too many, the next ones can only watch for some seconds:
    /// all members are sent the team of each new player, and too many messages at once would cost them their connection.
    /// </summary>
    readonly RecentCounts<string> _seatings = new(16, TimeSpan.FromSeconds(2), time);

    readonly WrongCodes _wrongCodes = new(100, time);

    /// <summary>How long a player has to accept an opponent. The game shows the opponent and waits a second and a half longer than this in all.</summary>
    static readonly TimeSpan TimeToAccept = TimeSpan.FromSeconds(31);

    /// <summary>No match begins this shortly before or after a player's game ends the search: its message may be on the way, and would end the match.</summary>
    static readonly TimeSpan OnTheWay = TimeSpan.FromSeconds(1);

    void Enter(RelayClient client, RelayIncoming message, MatchData data)
    {
        // Outside of the lock, because it reads a file.
        var refusal = hours.GetRefusal(isRoom: message.m != RelayMethod.QuickMatch, message.version);
        var patience = TimeSpan.FromSeconds(hours.Settings.FIND_MATCH_DURATION);
        lock (_lock)
        {
            _waiting.Remove(client);
            Leave(client, null);
            (client.Data, client.Patience) = (data, patience);
            if (refusal is not null) client.Send(refusal, message.mid);
            else if (message.m == RelayMethod.QuickMatch)
            {
                // A player can only search in one window, and can't fight in another one meanwhile.
                _waiting.RemoveAll(other => other.UserId == client.UserId);
                foreach (var other in _clients.FindAll(other => other != client && other.UserId == client.UserId && other is { IsPlayer: true, Room.IsMatch: true }))
                {
                    Leave(other, null);
                    other.HangUp?.Invoke();
                }
                Wait(client, message.mid);
            }
            else if (message.m == RelayMethod.Create) Create(client, message.mid);
            else Join(client, message);
        }
    }

    /// <summary>Searches now, and twice again later, because unreliable players are only matched after a while.</summary>
    void Wait(RelayClient client, int? number = null)
    {
        client.Since = time.GetUtcNow();
        client.Send(new { m = RelayMethod.QuickMatch, status = "success" }, number);
        _waiting.Add(client);
        Search(client);
        _ = SearchLater();

        async Task SearchLater()
        {
            for (var tries = 0; tries < 2; tries++)
            {
                // A delay can end a moment too early by the clock that counts.
                await Task.Delay(LetDowns.Reserve + TimeSpan.FromMilliseconds(50), time);
                lock (_lock) Search(client);
            }
        }
    }

    /// <summary>Matches a waiting player with a reliable opponent if possible, and of these with the nearest in rank.</summary>
    void Search(RelayClient client)
    {
        var now = time.GetUtcNow();
        if (!_waiting.Contains(client) || !IsFree(client)) return;
        var opponent = _waiting.Where(other => other != client && IsFree(other) && IsTime(client, other) && IsTime(other, client))
            .MinBy(other => (_letDowns.ReserveOf(other), Math.Abs(other.Data.pvp_division - client.Data.pvp_division)));
        if (opponent is null) return;
        _waiting.Remove(client);
        _waiting.Remove(opponent);
        var room = Open(isMatch: true);
        room.Add(opponent, 1);
        room.Add(client, 2);
        room.SendAll(RelayClient.Write(new { m = RelayMethod.Matched, status = "success", game = room.Describe() }));

        // Equally unreliable players meet at once. Some only share the address of an unreliable player.
        bool IsTime(RelayClient player, RelayClient other) => now - player.Since >= _letDowns.ReserveOf(other) - _letDowns.ReserveOf(player);

        bool IsFree(RelayClient player) => !_letDowns.NeedsBots(player) && (now - player.Since - player.Patience).Duration() >= OnTheWay;
    }

    /// <summary>
    /// Ends a match before its battle. That counts against the client that leaves, or against the other if it hasn't accepted in time. The game offers no way out until then.
    /// If there was still time to accept, the relay searches a new opponent for the other.
    /// </summary>
    void EndMatch(RelayRoom room, RelayClient client)
    {
        if (room is not { IsMatch: true, HasStarted: false }) return;
        var other = room.Player(3 - client.PlayerNo)!;
        var isOver = time.GetUtcNow() - room.Opened >= TimeToAccept;
        if (isOver && client.Data.isReady == true) _letDowns.Add(blamed: other, client);
        else _letDowns.Add(blamed: client, other);
        Close(room);
        if (!isOver) Wait(other);
    }

    /// <summary>Players who leave as soon as the battle has begun, or never move, are remembered as unreliable too.</summary>
    async Task Remember(LiveRecord battle, RelayClient one, RelayClient two)
    {
        if (await battle.FindLetDown() is not { } blamed) return;
        lock (_lock)
        {
            if (blamed == 1) _letDowns.Add(one, two);
            else _letDowns.Add(two, one);
        }
    }

    /// <summary>Ends a search, or the match that it has led to. The client may not know of that match yet.</summary>
    void Cancel(RelayClient client, int? number)
    {
        if (client.Room is { } room) EndMatch(room, client);
        // After a whole search the game begins a fight against bots.
        if (_waiting.Remove(client) && time.GetUtcNow() - client.Since >= client.Patience - OnTheWay) _letDowns.MeetBots(client);
        client.Send(new { m = RelayMethod.CancelQuickMatch }, number);
    }

    RelayRoom Open(bool isMatch)
    {
        while (true)
        {
            // Long enough that thousands of players at dozens of addresses can't find one by trying.
            var code = RandomNumberGenerator.GetInt32(100_000_000, 1_000_000_000).ToString();
            if (!_rooms.ContainsKey(code) && _battles.Find(code) is null) return _rooms[code] = new(code, isMatch, time.GetUtcNow());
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
        if (_wrongCodes.AreTooMany(client.Home, client.UserId))
        {
            RefuseCode("Too many tries. Please wait a minute.");
            return;
        }
        if (!_rooms.TryGetValue(message.gameId, out var room) || room.IsOver || room is { IsMatch: true, HasStarted: false })
        {
            _wrongCodes.Add(client.Home, client.UserId);
            RefuseCode("Room not found");
            return;
        }
        // Two connections of one player can't fight each other: both teams would be the same fighters.
        var mayFight = !room.HasStarted && !_seatings.AreTooMany(room.Id) && !room.Players.Any(player => player.UserId == client.UserId);
        var number = mayFight && room.Player(1) is null ? 1 : mayFight && room.Player(2) is null ? 2 : 0;
        if (number > 0) _seatings.Add(room.Id);
        room.Add(client, number);
        var news = Welcome(room, number);
        client.Send(news, message.mid);
        if (client.IsPlayer)
        {
            // Players see their opponent at once.
            room.SendInside(RelayClient.Write(news), except: client);
            room.HasNewPlayer = true;
        }
        // Late spectators see the battle from its beginning, and the players needn't hear of them.
        if (room.Battle is { } battle) client.Send(Begin(battle));
        else TellCrowd(room);

        void RefuseCode(string reason) => client.Send(new { m = RelayMethod.Join, status = "error", message = reason }, message.mid);
    }

    static object Welcome(RelayRoom room, int number) => new { m = RelayMethod.Join, status = "success", joinedPlayerNo = number, game = room.Describe() };

    /// <summary>Tells spectators of several changes at once, after a delay that grows with their number. Otherwise a few players who come and go could keep the relay busy.</summary>
    void TellCrowd(RelayRoom room)
    {
        const int ToldInASecond = 20;
        // A match has no spectators before it begins.
        if (room.HasNews || room.IsMatch) return;
        room.HasNews = true;
        _ = Tell();

        async Task Tell()
        {
            // Randomised, so that the crowds of many rooms aren't all told in the same instant.
            await Task.Delay(TimeSpan.FromSeconds(1 + Random.Shared.NextDouble() + room.Members.Count / ToldInASecond), time).ConfigureAwait(false);
            lock (_lock)
            {
                room.HasNews = false;
                if (room.HasStarted) return;
                if (room.HasNewPlayer) ShowPlayers(room);
                else foreach (var player in room.Players) room.SendCrowd(RelayClient.Write(DescribeReady(player)));
                room.SendAll(RelayClient.Write(Count(room, null)));
            }
        }
    }

    /// <summary>Tells the spectators who plays.</summary>
    static void ShowPlayers(RelayRoom room)
    {
        room.HasNewPlayer = false;
        room.SendCrowd(RelayClient.Write(Welcome(room, 0)));
    }

    static object Begin(LiveRecord battle) => new StartMessage
    {
        method = RelayMethod.Start,
        status = "success",
        stageId = battle.StageId,
        seed = battle.Seed,
        skill4Level = battle.Settings.SKILL4_UNLOCK_LEVEL,
        ultimateLevel = battle.Settings.UltimateLevel,
    };
}
