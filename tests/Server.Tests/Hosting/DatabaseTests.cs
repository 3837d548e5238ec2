using System.Buffers.Binary;
using System.Net.Http.Json;
using Dapper;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Server.Hosting;
using Microsoft.Data.Sqlite;
using SQLitePCL;

namespace Dorvane.Server.Tests.Hosting;

public sealed class DatabaseTests : IDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("dorvane").FullName;

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Fact]
    public async Task Starting_twice_at_once_creates_the_tables_only_once()
    {
        using var first = new SqliteConnection($"Data Source={Path.Combine(_folder, "dorvane.db")};Pooling=False");
        first.Open();
        first.Execute("PRAGMA journal_mode = WAL");
        using var transaction = first.BeginTransaction();
        var second = Task.Run(() => Database.Open(_folder));
        // Long enough to reach the tables, where it has to wait.
        await Task.WhenAny(second, Task.Delay(300));
        first.Execute("CREATE TABLE user (user_id INTEGER); PRAGMA user_version = " + Database.Migrations.Count(), transaction: transaction);
        transaction.Commit();
        await second;
    }

    /// <summary>Many readers lock the file for an instant now and then. The library would sleep for 150 ms each time, and all other writers would wait for that.</summary>
    [Fact]
    public async Task A_writer_goes_on_as_soon_as_the_file_is_free()
    {
        using var writer = Database.Open(_folder).Connect();
        using var other = new SqliteConnection($"Data Source={Path.Combine(_folder, "dorvane.db")};Pooling=False");
        other.Open();
        var transaction = other.BeginTransaction();
        // Without the library, so that only SQLite itself can wait.
        var begun = Task.Run(() => raw.sqlite3_exec(writer.Handle, "BEGIN IMMEDIATE"));
        await Task.WhenAny(begun, Task.Delay(100));
        transaction.Dispose();
        Assert.Equal(raw.SQLITE_OK, await begun);
    }

    [Fact]
    public void Only_the_owner_can_read_the_database_files()
    {
        if (OperatingSystem.IsWindows()) return;
        File.WriteAllText(Path.Combine(_folder, "dorvane.db"), "");
        using (Database.Open(_folder).Connect()) Database.Copy(_folder, Path.Combine(_folder, "copy.db"));
        foreach (var file in Directory.GetFiles(_folder, "*.db*")) Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file));
        Assert.Throws<IOException>(() => Database.Copy(_folder, Path.Combine(_folder, "copy.db")));
    }

    /// <summary>It could be restored, and the server would start without any players.</summary>
    [Fact]
    public void An_unfinished_backup_does_not_look_like_a_whole_one()
    {
        var (data, copy) = (Path.Combine(_folder, "dorvane.db"), Path.Combine(_folder, "copy.db"));
        File.WriteAllText(data, new string('x', 10_000));
        Assert.Throws<SqliteException>(() => Database.Copy(_folder, copy));
        Assert.False(File.Exists(copy));

        File.Delete(data);
        Database.Open(_folder).Close();
        // Left by a backup that was killed.
        File.WriteAllText(copy + ".part", "half");
        Database.Copy(_folder, copy);
        Assert.Equal([copy], Directory.GetFiles(_folder, "copy*"));
    }

    /// <summary>The database stores only the last number, so a script with a number that is used twice could be skipped.</summary>
    [Fact]
    public void Migrations_are_numbered_without_gaps() =>
        Assert.Equal(Enumerable.Range(1, Database.Migrations.Count()), Database.Migrations.Select(migration => migration.Number));

    /// <summary>The old file's player has won three stages of the story, the first hard one and an event.</summary>
    [Fact]
    public async Task An_older_database_is_migrated_with_all_progress()
    {
        using (var file = new SqliteConnection($"Data Source={Path.Combine(_folder, "dorvane.db")};Pooling=False;Foreign Keys=False"))
        {
            file.Open();
            file.Execute(File.ReadAllText("Databases/version-4.sql"));
            // Recruits from that version are like all others of their class, however rare.
            file.Execute("INSERT INTO fighter (user_id, token_id, class_id, rarity_id, name) VALUES (1, 10005, 8, 5, 'Axle')");
            // The player has called the last one Rook, but not the one before.
            file.Execute("INSERT INTO fighter (user_id, token_id, class_id, rarity_id, name) VALUES (1, 10025, 1, 1, 'Rook'), (1, 10030, 1, 1, 'Rook')");
        }
        for (var start = 0; start < 2; start++)
        {
            await using var server = await GameServer.StartAsync(new ServerOptions { DataFolder = _folder });
            using var http = await Requests.SignIn(server.Address, new string('k', 64));
            var status = (await http.Get<UserStatusResponse>("game/user/status")).user_status!;
            Assert.Equal((3, 1, 192), (status.stage_index, status.stage_index_hard, status.current_exp));
            Assert.Equal((10, 4500), (status.pvp.pvp_energy, status.pvp.pvp_shield));
            Assert.Equal("DV#1", (await http.Get<UserInfo>("game/user")).playerName);
            var fighters = (await http.Get<FightersResponse>("game/user/inventory/1")).fighters;
            Assert.Equal([("Rook", 0, 0), ("Anvil", 0, 0), ("Sable", 0, 0), ("Jinx", 0, 0), ("Axle", 0, 0), ("Marrow", 0, 0), ("Rook", 0, 0)],
                fighters.Select(static fighter => (fighter.name, fighter.generation_id, fighter.sub_class_id)));
            Assert.Equal(12, (await http.Get<ItemsResponse>("game/user/inventory/item")).items.Count);
        }
    }

    /// <summary>All fights against bots have the same opponent id, and the query runs while others wait to write.</summary>
    [Fact]
    public void The_battle_log_query_uses_its_index()
    {
        using var connection = Database.Open(_folder).Connect();
        var plan = connection.Query("EXPLAIN QUERY PLAN SELECT log_id FROM battle_log WHERE attacker_id = 1 AND defender_id = 0 ORDER BY log_id DESC").Select(static step => (string)step.detail);
        Assert.Contains("(attacker_id=? AND defender_id=?)", Assert.Single(plan));
    }

    /// <summary>Many requests read all rows of a player, and some while others wait to write.</summary>
    [Fact]
    public void Every_table_finds_the_rows_of_a_player_by_an_index()
    {
        using var connection = Database.Open(_folder).Connect();
        var tables = connection.Query<string>("SELECT name FROM sqlite_master AS tables WHERE type = 'table' AND EXISTS (SELECT 1 FROM pragma_table_info(tables.name) WHERE name = 'user_id')").ToList();
        Assert.Contains("score", tables);
        Assert.All(tables, table => Assert.StartsWith("SEARCH", (string)connection.QuerySingle($"EXPLAIN QUERY PLAN SELECT * FROM {table} WHERE user_id = 1").detail));
    }

    /// <summary>Otherwise a crowd that signs in or buys would use up all files that the computer can open. Only Linux lists the open ones.</summary>
    [Fact]
    public async Task Requests_that_wait_to_write_open_no_file()
    {
        if (!OperatingSystem.IsLinux()) return;
        await using var server = await GameServer.StartAsync(new ServerOptions { DataFolder = _folder });
        var database = Path.Combine(_folder, "dorvane.db");
        var buyers = await Task.WhenAll(Enumerable.Range(0, 50).Select(player => Requests.SignIn(server.Address, $"{player}".PadLeft(40, '!'))));
        using var writer = new SqliteConnection($"Data Source={database};Pooling=False");
        writer.Open();
        using var transaction = writer.BeginTransaction();
        var before = CountOpen();
        var crowd = Enumerable.Range(0, 50).Select(player => Requests.SignIn(server.Address, $"{player}".PadLeft(40, '.'))).ToList();
        var purchases = buyers.Select(static buyer => buyer.PostAsJsonAsync("item-shop/purchase", new PurchaseRequest("3201", 1))).ToList();
        await Task.Delay(1000);
        // Some requests still read something before they wait. What they have opened for that stays open for the next ones.
        const int spare = 60;
        for (var tries = 0; tries < 80 && CountOpen() > before + spare; tries++) await Task.Delay(250);
        var open = CountOpen();
        transaction.Rollback();
        await Task.WhenAll(purchases);
        foreach (var player in buyers.Concat(await Task.WhenAll(crowd))) player.Dispose();
        Assert.InRange(open, 1, before + spare);

        int CountOpen() => new DirectoryInfo("/proc/self/fd").GetFileSystemInfos().Count(file => file.LinkTarget == database);
    }

    /// <summary>The write-ahead log can only restart while nobody reads it. Without a restart it would fill the disk.</summary>
    [Fact]
    public async Task The_write_ahead_log_restarts_despite_constant_reads_and_writes()
    {
        await using var server = await GameServer.StartAsync(new ServerOptions { DataFolder = _folder });
        using var http = await server.SignIn('p');
        var database = $"Data Source={Path.Combine(_folder, "dorvane.db")};Pooling=False";
        using (var filler = new SqliteConnection(database)) filler.Execute("PRAGMA wal_autocheckpoint = 0; CREATE TABLE filler AS SELECT zeroblob(100000000)");
        using var stop = new CancellationTokenSource(TimeSpan.FromMinutes(5));
        List<Thread> readers = [new(Read), new(Read), new(Read)];
        foreach (var reader in readers) reader.Start();

        var (first, score) = (CountRestarts(_folder), 0);
        await Task.WhenAll(Write(), Write(), Write(), Write());
        Assert.False(stop.IsCancellationRequested);
        await stop.CancelAsync();
        foreach (var reader in readers) reader.Join();

        async Task Write()
        {
            while (CountRestarts(_folder) == first && !stop.IsCancellationRequested)
                await http.PutAsJsonAsync("game/gamedemo/submit-score", new DemoScoreRequest("", Interlocked.Increment(ref score)));
        }

        void Read()
        {
            using var connection = new SqliteConnection(database);
            connection.Open();
            while (!stop.IsCancellationRequested)
            {
                using var transaction = connection.BeginTransaction(deferred: true);
                connection.ExecuteScalar("SELECT count(*) FROM user", transaction: transaction);
                Thread.Sleep(5);
            }
        }
    }

    /// <summary>The log's header counts them.</summary>
    static int CountRestarts(string folder)
    {
        using var log = new FileStream(Path.Combine(folder, "dorvane.db-wal"), FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        log.Position = 12;
        var count = new byte[4];
        log.ReadExactly(count);
        return BinaryPrimitives.ReadInt32BigEndian(count);
    }

    /// <summary>During a backup the log can grow by gigabytes. All writers would wait if the space were freed while they play.</summary>
    [Fact]
    public async Task A_very_long_write_ahead_log_is_cut_only_when_the_server_starts()
    {
        const int length = 200_000_000;
        var killed = Directory.CreateDirectory(Path.Combine(_folder, "killed")).FullName;
        using (var first = Fill(_folder))
            foreach (var end in (string[])["", "-wal"]) File.Copy(Path.Combine(_folder, "dorvane.db" + end), Path.Combine(killed, "dorvane.db" + end));
        var log = new FileInfo(Path.Combine(killed, "dorvane.db-wal"));
        Assert.InRange(log.Length, length, long.MaxValue);

        await using var server = await GameServer.StartAsync(new ServerOptions { DataFolder = killed });
        log.Refresh();
        // While nobody is connected, there is none at all.
        Assert.True(!log.Exists || log.Length < length / 2);

        Fill(killed).Dispose();
        using var http = await server.SignIn('p');
        var (restarts, score) = (CountRestarts(killed), 0);
        for (; CountRestarts(killed) == restarts && score < 600; await Task.Delay(100)) await http.PutAsJsonAsync("game/gamedemo/submit-score", new DemoScoreRequest("", ++score));
        Assert.InRange(score, 1, 599);
        log.Refresh();
        Assert.InRange(log.Length, length, long.MaxValue);

        static SqliteConnection Fill(string folder)
        {
            var filler = new SqliteConnection($"Data Source={Path.Combine(folder, "dorvane.db")};Pooling=False");
            filler.Open();
            filler.Execute($"PRAGMA journal_mode = WAL; PRAGMA wal_autocheckpoint = 0; CREATE TABLE filler{Random.Shared.Next()} AS SELECT zeroblob({length})");
            return filler;
        }
    }

    [Fact]
    public void A_database_of_a_newer_version_isnt_opened()
    {
        using (var connection = Database.Open(_folder).Connect()) connection.Execute("PRAGMA user_version = 1000");
        Assert.Contains("newer version", Assert.Throws<IOException>(() => Database.Open(_folder)).Message);
    }

    /// <summary>As after years of battles and new teams.</summary>
    [Fact]
    public async Task Ids_dont_run_out()
    {
        await using var player = await LonePlayer.SignIn();
        player.Write("UPDATE sqlite_sequence SET seq = 9223372036854775807 WHERE name IN ('team', 'battle'); INSERT INTO sqlite_sequence SELECT 'team', 9223372036854775807");
        var fighter = (await player.GetFighter()).fighter_id;
        List<int> numbers = [];
        for (var round = 0; round < 3; round++)
        {
            var reply = await player.Http.PutAsJsonAsync($"game/team/{player.Id}", new Team.AddTeamRequest("New", fighter));
            numbers.Add((await reply.Read<Rules.Messages.Teams>()).teams!.Single().teamId);
            Assert.NotEmpty(await player.Http.Open(new(1, "STG001_1", numbers[^1], 0, 0, "")));
            Assert.Null(await player.Refusal($"game/team/{player.Id}/delete", new Team.RemoveTeamRequest(numbers[^1])));
        }
        Assert.Single(numbers.Distinct());
    }

    /// <summary>Deleting them all at once would hold up other writers.</summary>
    [Fact]
    public async Task Expired_tokens_are_deleted_in_small_batches()
    {
        await using var player = await LonePlayer.SignIn();
        player.Write("""
            INSERT INTO user (user_id, username, secret, created) VALUES (99, 'other', '', 0);
            WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < 250) INSERT INTO token SELECT 'ended ' || i, 99, 5 FROM n
            """);
        List<int> left = [];
        for (var visit = 0; visit < 3; visit++)
        {
            await player.SignInAgain();
            left.Add(player.Count("token WHERE user_id = 99"));
        }
        Assert.Equal([150, 50, 0], left);
    }
}
