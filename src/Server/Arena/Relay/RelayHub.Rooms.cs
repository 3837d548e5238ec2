using System.Security.Cryptography;

namespace Dorvane.Server.Arena.Relay;

// Who meets whom, until their battle begins.
sealed partial class RelayHub
{
    readonly LetDowns _letDowns = new(time);

    /// <summary>Whose opponent has gone before the battle.</summary>
    readonly Queue<RelayClient> _left = [];

    readonly WrongCodes _wrongCodes = new(100, time);

    /// <summary>A game shows the opponent, and then waits for its player to accept: half a second more than this.</summary>
    static readonly TimeSpan TimeToAccept = TimeSpan.FromSeconds(32);

    void Enter(RelayClient client, RelayIncoming message, MatchData data)
    {
        // It looks into a file, for which nobody else has to wait.
        var refusal = hours.GetRefusal(isRoom: message.m != RelayMethod.QuickMatch, message.version);
        object? welcome = null;
        lock (_turn)
        {
            _waiting.Remove(client);
            Leave(client, null);
            (client.Data, client.Since) = (data, time.GetUtcNow());
            if (refusal is not null) client.Send(refusal, message.mid);
            else if (message.m == RelayMethod.QuickMatch)
            {
                // The same player in another window has changed its mind.
                _waiting.RemoveAll(other => other.UserId == client.UserId);
                _waiting.Add(client);
                client.Send(new { m = RelayMethod.QuickMatch, status = "success" }, message.mid);
            }
            else if (message.m == RelayMethod.Create) Create(client, message.mid);
            else welcome = Join(client, message);
        }
        LookForLeft();
        if (welcome is not null)
        {
            // Two whole teams: thousands who come to watch would have the relay for themselves.
            var text = RelayClient.Write(welcome, message.mid);
            lock (_turn) client.Welcome(text);
        }
        if (message.m != RelayMethod.QuickMatch || refusal is not null) return;
        Look(client);
        _ = LookOnceMore(client);
    }

    /// <summary>Its game says only every ten seconds that it is there, and looks no longer than that.</summary>
    async Task LookOnceMore(RelayClient client)
    {
        await Task.Delay(LetDowns.ReserveOfNeighbours, time);
        LookAgain(client);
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
        var fault = LiveTeam.FindFault(data);
        lock (_turn)
        {
            // Somebody may have found it meanwhile, or it has gone elsewhere, with another team.
            if (!_waiting.Contains(client)) return;
            if (fault is null) client.Data = data!;
            else
            {
                _waiting.Remove(client);
                Refuse(client, null, fault);
            }
        }
        Look(client);
    }

    /// <summary>Null when there is nobody, or the player doesn't wait any more.</summary>
    RelayClient? FindOpponent(RelayClient client)
    {
        lock (_turn) return _waiting.Contains(client) ? ChooseFrom(_waiting, client) : null;
    }

    /// <summary>First those who are as reliable, and of them the nearest in rank.</summary>
    RelayClient? ChooseFrom(IEnumerable<RelayClient> others, RelayClient client)
    {
        var (now, own) = (time.GetUtcNow(), _letDowns.ReserveFrom(client));
        return others.Where(other => other.UserId != client.UserId && IsTime(other))
            .MinBy(other => ((_letDowns.ReserveFrom(other) - own).Duration(), Math.Abs(other.Data.pvp_division - client.Data.pvp_division)));

        // It goes by how long the more reliable one has looked.
        bool IsTime(RelayClient other)
        {
            var gap = _letDowns.ReserveFrom(other) - own;
            return now - (gap < TimeSpan.Zero ? other : client).Since >= gap.Duration();
        }
    }

    /// <summary>
    /// Somebody ends a match in which nobody has fought. It is the other's fault who has had the time to accept, and hasn't.
    /// If there was still time, the other waits for nobody who is gone, and is searched an opponent for again.
    /// </summary>
    void EndMatch(RelayRoom room, RelayClient client)
    {
        if (room is not { IsMatch: true, HasStarted: false }) return;
        var (other, isOver) = (room.Player(3 - client.PlayerNo), time.GetUtcNow() - room.Opened >= TimeToAccept);
        if (other is not null) _letDowns.Add(client.Data.isReady == true && isOver ? other : client);
        Close(room);
        if (other is null || isOver) return;
        other.Since = time.GetUtcNow();
        other.Send(new { m = RelayMethod.QuickMatch, status = "success" });
        _waiting.Add(other);
        _left.Enqueue(other);
    }

    /// <summary>Looks around for those who have just been left. Called outside of the relay's turn: their teams are looked up for it.</summary>
    void LookForLeft()
    {
        while (true)
        {
            RelayClient? next;
            lock (_turn)
                if (!_left.TryDequeue(out next)) return;
            LookAgain(next);
            _ = LookOnceMore(next);
        }
    }

    /// <summary>False when the opponent is gone, or has no team any more, and the player has to look for another one.</summary>
    bool Match(RelayClient client, RelayClient opponent, MatchData? data)
    {
        var fault = LiveTeam.FindFault(data);
        lock (_turn)
        {
            if (!_waiting.Contains(client)) return true;
            if (!_waiting.Remove(opponent)) return false;
            if (fault is not null)
            {
                Refuse(opponent, null, fault);
                return false;
            }
            _waiting.Remove(client);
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
        while (true)
        {
            // So long that thousands of players at dozens of addresses don't find one by trying.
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

    /// <summary>Gives what somebody who watches still has to be told.</summary>
    object? Join(RelayClient client, RelayIncoming message)
    {
        if (_wrongCodes.AreTooMany(client.Home, client.UserId))
        {
            RefuseCode("Too many tries. Please wait a minute.");
            return null;
        }
        if (!_rooms.TryGetValue(message.gameId, out var room) || room.IsOver || room is { IsMatch: true, HasStarted: false })
        {
            _wrongCodes.Add(client.Home, client.UserId);
            RefuseCode("Room not found");
            return null;
        }
        // Two connections of one player can't fight each other: both teams would be the same fighters.
        var mayFight = !room.HasStarted && !room.Players.Any(player => player.UserId == client.UserId);
        var number = mayFight && room.Player(1) is null ? 1 : mayFight && room.Player(2) is null ? 2 : 0;
        room.Add(client, number);
        var news = Welcome(room, number);
        if (client.IsPlayer)
        {
            client.Send(news, message.mid);
            // Whoever has a part in the battle sees the opponent at once.
            room.SendInside(RelayClient.Write(news), except: client);
            room.HasNewPlayer = true;
            TellCrowd(room);
            return null;
        }
        client.ExpectWelcome();
        // Who comes late sees the battle from its beginning, and nobody who fights needs to know.
        if (room.Battle is { } battle) client.Send(Begin(battle));
        else TellCrowd(room);
        return news;

        void RefuseCode(string reason) => client.Send(new { m = RelayMethod.Join, status = "error", message = reason }, message.mid);
    }

    static object Welcome(RelayRoom room, int number) => new { m = RelayMethod.Join, status = "success", joinedPlayerNo = number, game = room.Describe() };

    /// <summary>People come and go in crowds, and players change their minds. A room hears of all of them together, and the more there are, the later: otherwise a few who come again and again would keep the relay busy.</summary>
    void TellCrowd(RelayRoom room)
    {
        const int ToldInASecond = 100;
        // Nobody watches a match before it begins.
        if (room.HasNews || room.IsMatch) return;
        room.HasNews = true;
        _ = Tell();

        async Task Tell()
        {
            await Task.Delay(TimeSpan.FromSeconds(1 + room.Members.Count / ToldInASecond), time).ConfigureAwait(false);
            lock (_turn)
            {
                room.HasNews = false;
                if (room.HasStarted) return;
                if (room.HasNewPlayer) ShowPlayers(room);
                else foreach (var player in room.Players) room.SendCrowd(RelayClient.Write(DescribeReady(player)));
                room.SendAll(RelayClient.Write(Count(room, null)));
            }
        }
    }

    /// <summary>To those who watch.</summary>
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
