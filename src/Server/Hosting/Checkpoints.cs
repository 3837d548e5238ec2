using System.Net;
using Dapper;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Moves written data from the write-ahead log into the database file.
/// SQLite itself would do so in the middle of some player's purchase, and everybody would wait for the disk.
/// </summary>
sealed class Checkpoints(Database database, ILogger<Checkpoints> log) : BackgroundService
{
    /// <summary>In pages.</summary>
    const int LongLog = 20_000;

    sealed record Result(long busy, long log, long checkpointed);

    protected override async Task ExecuteAsync(CancellationToken stop)
    {
        using var timer = new PeriodicTimer(TimeSpan.FromSeconds(1));
        using var connection = database.Connect();
        // In milliseconds. A backup can read for minutes, and writers don't wait for it.
        connection.Execute("PRAGMA busy_timeout = 20");
        while (await timer.WaitForNextTickAsync(stop))
        {
            if (Move("PASSIVE") < LongLog) continue;
            // The log starts from its beginning again only when all of it was moved and nobody reads it. That takes a writer's turn; nearly everything is moved by now.
            using var turn = await database.Writers.Join(IPAddress.None);
            Move("RESTART");
        }

        // Returns the length of the log.
        long Move(string how)
        {
            try
            {
                return connection.QuerySingle<Result>($"PRAGMA wal_checkpoint({how})").log;
            }
            catch (SqliteException fault)
            {
                // The disk may be full. Nothing is lost: the log still has everything, and the next try comes soon.
                log.LogWarning("The database file can't be written: {Reason}", fault.Message);
                return 0;
            }
        }
    }
}
