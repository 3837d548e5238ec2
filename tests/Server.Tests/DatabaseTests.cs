/*
 * Opens the database from a second task while a first connection is still creating its tables in a
 * transaction.
 */
using Dapper;
using Dorvane.Server.Hosting;
using Microsoft.Data.Sqlite;

namespace Dorvane.Server.Tests;

public class DatabaseTests
{
    [Fact]
    public async Task A_game_that_is_started_twice_makes_its_tables_once()
    {
        var folder = Directory.CreateTempSubdirectory("dorvane").FullName;
        using var first = new SqliteConnection($"Data Source={Path.Combine(folder, "dorvane.db")};Pooling=False");
        first.Open();
        first.Execute("PRAGMA journal_mode = WAL");
        // Takes the write lock at once, so the other task can't write before the commit.
        using var transaction = first.BeginTransaction();
        var second = Task.Run(() => Database.Open(folder));
        // Long enough for it to have come to the tables, where it has to wait.
        await Task.WhenAny(second, Task.Delay(300));
        first.Execute("CREATE TABLE user (user_id INTEGER); PRAGMA user_version = 1000", transaction: transaction);
        transaction.Commit();
        // Awaiting rethrows any error from Open, which is the only check here.
        await second;
    }
}
