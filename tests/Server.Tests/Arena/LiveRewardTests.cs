using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace Dorvane.Server.Tests.Arena;

/// <summary>What live battles pay, also if their players report something else, or nothing, or too late.</summary>
public sealed class LiveRewardTests : IAsyncLifetime
{
    readonly string _folder = Directory.CreateTempSubdirectory("dorvane").FullName;
    GameServer _server = null!;
    LiveLine _winner = null!, _loser = null!;

    public async Task InitializeAsync()
    {
        _server = await GameServer.StartAsync(new ServerOptions { DataFolder = _folder });
        (_winner, _loser) = (await LiveLine.SignIn(_server, 'w'), await LiveLine.SignIn(_server, 'l'));
    }

    public async Task DisposeAsync()
    {
        _winner.Dispose();
        _loser.Dispose();
        await _server.DisposeAsync();
        Directory.Delete(_folder, recursive: true);
    }

    static Task<GameEndResponse> Read(HttpResponseMessage reply) => reply.Read<GameEndResponse>();

    /// <summary>Everything that a battle can change.</summary>
    static async Task<(int Money, int Energy, int Score, int Shield)> Look(LiveLine player)
    {
        var status = await player.Status();
        return (await player.Money(), status.current_energy, status.pvp.pvp_score, status.pvp.pvp_shield);
    }

    /// <summary>Uses up the player's energy: twelve battles take what a new player has.</summary>
    static async Task Tire(LiveLine player)
    {
        for (var battle = 0; battle < 12; battle++) await player.Http.Start(new(1, "STG001_1", 0, 0, 0, ""));
        Assert.True((await player.Status()).current_energy < 10);
    }

    [Fact]
    public async Task A_victory_costs_energy_even_if_the_winner_opens_the_battle_after_its_end()
    {
        await LiveLine.Meet(_winner, _loser);
        var (money, energy) = (await _winner.Money(), (await _winner.Status()).current_energy);
        var token = await _loser.Open();
        await _loser.Lose();
        await Read(await _loser.Report(token, isVictory: false));
        Assert.Equal((money + 80, energy - 10, 3), (await _winner.Money(), (await _winner.Status()).current_energy, (await _winner.Status()).pvp.pvp_score));

        // The winner's game opens the battle when it is over. It gets the same reward as its answer, and nothing is paid twice.
        var reward = (await Read(await _winner.Report(await _winner.Open(), isVictory: true))).rewards!;
        Assert.Equal((80, 3), (reward.qel, reward.pvp_score));
        Assert.Equal((money + 80, energy - 10), (await _winner.Money(), (await _winner.Status()).current_energy));
    }

    /// <summary>Friends could give each other victories all day. Beyond ten they are practice and cost no energy. The fights against absent players are counted apart.</summary>
    [Fact]
    public async Task Victories_without_a_fight_are_rewarded_ten_times_a_day()
    {
        var clock = new SetClock();
        await _server.DisposeAsync();
        _server = await GameServer.StartAsync(new ServerOptions { DataFolder = _folder, Time = clock });
        var (money, before) = await Look();
        for (var battle = 0; battle < 11; battle++)
        {
            // Until then, the winner would search for better opponents first. The energy is full again.
            clock.Pass(600);
            // Each loser plays only twice, because unreliable players are matched last.
            using var winner = await LiveLine.SignIn(_server, 'w');
            using var loser = await LiveLine.SignIn(_server, "abcdef"[battle / 2]);
            await LiveLine.Meet(winner, loser);
            var token = await winner.Open();
            await loser.Lose();
            Assert.Equal(battle < 10 ? 80 : null, (await Read(await winner.Report(token, isVictory: true))).rewards!.qel);
            Assert.Equal(before.current_energy - (battle < 10 ? 10 : 0), (await winner.Status()).current_energy);
        }
        var (earned, after) = await Look();
        Assert.Equal((money + 800, 30, 10), (earned, after.pvp.pvp_score, after.pvp.pvp_energy));

        async Task<(int Money, UserStatus Status)> Look()
        {
            using var winner = await LiveLine.SignIn(_server, 'w');
            return (await winner.Money(), await winner.Status());
        }
    }

    /// <summary>The computer's clock was wrong when it started. Otherwise a program would win by asking at that moment.</summary>
    [Fact]
    public async Task Nobody_is_late_because_the_servers_clock_was_put_right()
    {
        var clock = new WallClock();
        await _server.DisposeAsync();
        _server = await GameServer.StartAsync(new ServerOptions { DataFolder = _folder, Time = clock });
        using var one = await LiveLine.SignIn(_server, 'w');
        using var two = await LiveLine.SignIn(_server, 'l');
        await LiveLine.Meet(one, two);
        clock.Date = clock.Date.AddHours(1);
        foreach (var player in (LiveLine[])[one, two])
        {
            await player.Say(new { m = RelayMethod.TimeoutPing, g = player.Game, mid = 5 });
            // The same message comes back while the opponent still has time.
            await player.Hear(RelayMethod.TimeoutPing);
        }
    }

    [Fact]
    public async Task Who_gets_tired_of_an_opponent_that_never_moves_loses_nothing()
    {
        var clock = new SetClock();
        await _server.DisposeAsync();
        _server = await GameServer.StartAsync(new ServerOptions { DataFolder = _folder, Time = clock });
        using var one = await LiveLine.SignIn(_server, 'w');
        using var two = await LiveLine.SignIn(_server, 'l');
        await LiveLine.Meet(one, two);
        var (host, guest) = one.Player == 1 ? (one, two) : (two, one);
        await host.Say(new { m = RelayMethod.RoundStart, g = host.Game, playerNo = 1 });
        var first = Message.Parse(await guest.Hear(RelayMethod.RoundStart))!.Read<RoundStartMessage>()!.fighters[0].fighter_id;
        var hosts = (await host.Http.Get<FightersResponse>($"game/user/inventory/{host.Id}")).fighters;
        var (idle, tired) = hosts.Exists(fighter => $"{fighter.fighter_id}" == first) ? (host, guest) : (guest, host);
        var before = (await Look(idle), await Look(tired));
        var token = await idle.Open();
        await tired.Open();
        // After half a minute of silence, the relay takes a connection for dead.
        for (var pings = 0; pings < 5; pings++)
        {
            clock.Pass(18);
            foreach (var player in (LiveLine[])[idle, tired])
            {
                await player.Say(new { m = RelayMethod.Ping });
                await player.Hear(RelayMethod.Pong);
            }
        }
        await tired.Lose();
        await Read(await idle.Report(token, isVictory: true));
        Assert.Equal(before, (await Look(idle), await Look(tired)));
    }

    [Fact]
    public async Task A_victory_without_energy_isnt_rewarded()
    {
        await Tire(_winner);
        var money = await _winner.Money();
        await LiveLine.Meet(_winner, _loser);
        await _loser.Lose();
        await Read(await _loser.Report(await _loser.Open(), isVictory: false));
        Assert.Equal((money, 0), (await _winner.Money(), (await _winner.Status()).pvp.pvp_score));
    }

    /// <summary>Otherwise a strong player without energy would take stars from others and could never lose any.</summary>
    [Theory]
    [InlineData(true, false)]
    // What was never paid doesn't come back either.
    [InlineData(false, false)]
    [InlineData(true, true)]
    public async Task Nobody_loses_anything_to_a_player_who_only_practises(bool hasOpened, bool isTiredLater)
    {
        if (!isTiredLater) await Tire(_winner);
        // Below the full store, where energy can come back.
        await _loser.Http.Start(new(1, "STG001_1", 0, 0, 0, ""));
        var before = await _loser.Status();
        await LiveLine.Meet(_winner, _loser);
        if (isTiredLater) await Tire(_winner);
        if (hasOpened) await _loser.Open();
        await _loser.Lose();
        await Read(await _winner.Report(await _winner.Open(), isVictory: true));
        var after = await _loser.Status();
        // A point comes back by itself each minute.
        Assert.InRange(after.current_energy - before.current_energy, 0, 2);
        Assert.Equal(before.pvp.pvp_shield, after.pvp.pvp_shield);
    }

    /// <summary>A player who is losing could spend the energy elsewhere to avoid the defeat.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_defeat_counts_even_if_the_energy_was_spent_during_the_battle(bool comesLate)
    {
        await LiveLine.Meet(_winner, _loser);
        var shield = (await _loser.Status()).pvp.pvp_shield;
        await Tire(_loser);
        if (comesLate) await _loser.Open();
        await _loser.Lose();
        await Read(await _winner.Report(await _winner.Open(), isVictory: true));
        Assert.True((await _loser.Status()).pvp.pvp_shield < shield);
    }

    [Fact]
    public async Task A_lost_battle_cant_be_reported_as_won_after_the_next_one_has_begun()
    {
        await LiveLine.Meet(_winner, _loser);
        var (money, token) = (await _loser.Money(), await _loser.Open());
        await _loser.Lose();
        await LiveLine.Meet(_winner, _loser);
        var reply = await Read(await _loser.Report(token, isVictory: true));
        Assert.Equal((money, null), (await _loser.Money(), reply.rewards!.qel));
    }

    [Fact]
    public async Task A_live_battle_that_a_restart_interrupted_isnt_rewarded()
    {
        await LiveLine.Meet(_winner, _loser);
        var (money, token) = (await _loser.Money(), await _loser.Open());
        await _server.DisposeAsync();
        _server = await GameServer.StartAsync(new ServerOptions { DataFolder = _folder });
        using var again = await LiveLine.SignIn(_server, 'l');
        Assert.Contains("was cut off", (await Read(await again.Report(token, isVictory: true))).error);
        Assert.Equal(money, await again.Money());
    }

    /// <summary>A stopping server cuts one player before the other, while it still answers a report that waits for the end.</summary>
    [Fact]
    public async Task Nobody_wins_a_live_battle_because_the_server_stops()
    {
        var before = (await Look(_winner), await Look(_loser));
        await LiveLine.Meet(_winner, _loser);
        _ = _winner.Report(await _winner.Open(), isVictory: true);
        // This request was sent after the report and is answered, so the report has arrived.
        await _loser.Money();
        await _server.DisposeAsync();
        _server = await GameServer.StartAsync(new ServerOptions { DataFolder = _folder });
        using var winner = await LiveLine.SignIn(_server, 'w');
        using var loser = await LiveLine.SignIn(_server, 'l');
        Assert.Equal(before, (await Look(winner), await Look(loser)));
    }

    /// <summary>A proxy that stops cuts all connections, one after the other. In between it can wait for a client that reads nothing, until the system ends it.</summary>
    [Theory]
    [InlineData(true, .2)]
    [InlineData(false, .2)]
    [InlineData(false, 5)]
    public async Task Nobody_wins_a_live_battle_because_a_proxy_stops(bool isWinnerFirst, double seconds)
    {
        var before = (await Look(_winner), await Look(_loser));
        await LiveLine.Meet(_winner, _loser);
        var (winners, losers) = (await _winner.Open(), await _loser.Open());
        (isWinnerFirst ? _winner : _loser).Cut();
        await Task.Delay(TimeSpan.FromSeconds(seconds));
        (isWinnerFirst ? _loser : _winner).Cut();
        // As soon as the relay knows that nobody is there.
        Assert.Contains("nothing is won or lost", (await Read(await _winner.Report(winners, isVictory: true))).error);
        await Read(await _loser.Report(losers, isVictory: false));
        Assert.Equal(before, (await Look(_winner), await Look(_loser)));
    }

    [Fact]
    public async Task Whoever_is_gone_wins_nothing_when_the_other_gives_up()
    {
        await LiveLine.Meet(_winner, _loser);
        var token = await _winner.Open();
        _winner.Cut();
        await Task.Delay(200);
        await _loser.Say(new LeaveRequest(_loser.Game, _loser.Player, ""));
        Assert.Contains("nothing is won or lost", (await Read(await _winner.Report(token, isVictory: true))).error);
    }

    /// <summary>While the opponent thinks, the game sends nothing else for a minute.</summary>
    [Fact]
    public async Task A_player_who_only_sends_pings_wins_when_the_opponent_is_gone()
    {
        var clock = new SetClock();
        await _server.DisposeAsync();
        _server = await GameServer.StartAsync(new ServerOptions { DataFolder = _folder, Time = clock });
        using var winner = await LiveLine.SignIn(_server, 'w');
        using var loser = await LiveLine.SignIn(_server, 'l');
        await LiveLine.Meet(winner, loser);
        var token = await winner.Open();
        for (var pings = 0; pings < 4; pings++)
        {
            clock.Pass(10);
            await winner.Say(new PingRequest(new string('0', 16)));
            await winner.Hear(RelayMethod.Pong);
        }
        loser.Cut();
        Assert.Null((await Read(await winner.Report(token, isVictory: true))).error);
    }

    /// <summary>The game opens a battle some seconds after the relay has begun it. By then the relay can have forgotten it.</summary>
    [Fact]
    public async Task Nobody_loses_a_live_battle_that_was_still_loading_when_the_server_stopped()
    {
        var before = await Look(_loser);
        await LiveLine.Meet(_winner, _loser);
        await _server.DisposeAsync();
        _server = await GameServer.StartAsync(new ServerOptions { DataFolder = _folder });
        using var loser = await LiveLine.SignIn(_server, 'l');
        var start = await (await loser.Http.Start(new(2, "STG001_1", 0, loser.Id, _winner.Id, _loser.Game))).Read<GameStartResponse>();
        Assert.Contains("nothing is won or lost", start.error);
        Assert.Equal(before, await Look(loser));
    }

    /// <summary>The last move can arrive after the report.</summary>
    [Fact]
    public async Task A_report_waits_for_the_end_of_the_live_battle()
    {
        await LiveLine.Meet(_winner, _loser);
        var report = _winner.Report(await _winner.Open(), isVictory: true);
        // This request was sent after the report and is answered, so the report has arrived.
        await _loser.Money();
        await _loser.Lose();
        Assert.Equal(80, (await Read(await report)).rewards?.qel);
    }

    /// <summary>The log has a row for each of the two players, and each sees only the own one.</summary>
    [Fact]
    public async Task Each_player_has_one_log_entry_per_battle_even_if_time_passes_meanwhile()
    {
        await _server.DisposeAsync();
        _server = await GameServer.StartAsync(new ServerOptions { DataFolder = _folder, Time = new HurriedClock() });
        using var winner = await LiveLine.SignIn(_server, 'w');
        using var loser = await LiveLine.SignIn(_server, 'l');
        await LiveLine.Meet(winner, loser);
        var token = await loser.Open();
        await loser.Lose();
        await Read(await loser.Report(token, isVictory: false));
        foreach (var player in (LiveLine[])[winner, loser])
            Assert.Single((await player.Http.Get<BattleLogResponse>("pvp/battle-log")).battle_log);
    }

    /// <summary>A clock that advances by a second at each reading.</summary>
    sealed class HurriedClock : TimeProvider
    {
        int _looks;

        public override DateTimeOffset GetUtcNow() => DateTimeOffset.UnixEpoch.AddSeconds(Interlocked.Increment(ref _looks));
    }

    /// <summary>The winner's screen doesn't say so either.</summary>
    [Fact]
    public async Task A_victory_over_an_opponent_who_has_left_at_once_is_not_flawless()
    {
        await LiveLine.Meet(_winner, _loser);
        var token = await _winner.Open();
        await _loser.Say(new { m = RelayMethod.Leave, g = _loser.Game, playerNo = _loser.Player });
        await _winner.Hear(RelayMethod.Leave);
        await Read(await _winner.Report(token, isVictory: true));
        Assert.False((await _winner.Http.Get<BattleLogResponse>("pvp/battle-log")).battle_log.Single().is_flawless_victory);
    }

    /// <summary>Otherwise hundreds of reports would use up all files that the computer can open. Only Linux lists the open ones.</summary>
    [Fact]
    public async Task Reports_that_wait_for_the_end_of_a_battle_keep_no_file_open()
    {
        if (!OperatingSystem.IsLinux()) return;
        var players = new List<LiveLine>();
        var reports = new List<Task<HttpResponseMessage>>();
        foreach (var key in "abcdefghijkl") players.Add(await LiveLine.SignIn(_server, key));
        foreach (var pair in players.Chunk(2))
        {
            await LiveLine.Meet(pair[0], pair[1]);
            foreach (var player in pair) reports.Add(player.Report(await player.Open(), isVictory: true));
        }
        await Task.Delay(500);
        var open = new DirectoryInfo("/proc/self/fd").GetFileSystemInfos().Count(file => file.LinkTarget == Path.Combine(_folder, "dorvane.db"));
        Assert.All(reports, static report => Assert.False(report.IsCompleted));
        foreach (var loser in players.Where((_, index) => index % 2 == 0)) await loser.Lose();
        foreach (var report in reports) await Read(await report);
        foreach (var player in players) player.Dispose();
        Assert.InRange(open, 1, 8);
    }

    [Fact]
    public async Task Battles_without_energy_dont_count_for_quests()
    {
        await Tire(_loser);
        for (var battle = 0; battle < 5; battle++) await _loser.Http.WinAgainst(0);
        var quests = (await _loser.Http.Get<QuestsResponse>("quest")).quests;
        Assert.All(quests.Where(quest => quest.mission_type!.EndsWith("_PVP")), quest => Assert.Equal(0, quest.completed_sub_tasks));
    }
}
