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
    const int LongLog = 20_000, WorthAMillisecond = 400;

    sealed record Result(long busy, long log, long checkpointed);

    protected override async Task ExecuteAsync(CancellationToken stop)
    {
        using var timer = new PeriodicTimer(TimeSpan.FromSeconds(1));
        using var connection = database.Connect();
        var (tryAt, last) = (LongLog, 0);
        while (await timer.WaitForNextTickAsync(stop))
        {
            var state = Move("PASSIVE");
            // A reader has been there for more than a second, as a backup is. Waiting for it would be useless.
            var isHeldUp = state.checkpointed < last;
            var length = (int)state.log;
            last = length;
            if (length < LongLog) tryAt = LongLog;
            if (length < tryAt || isHeldUp) continue;
            // The log restarts only when all of it was moved and nobody reads from it. With steady traffic that takes a writer's turn; nearly everything is moved by then.
            // Current readers are waited for, and the longer the log, the more patiently.
            connection.Execute($"PRAGMA busy_timeout = {length / WorthAMillisecond}");
            await using var turn = await database.Writers.Join(IPAddress.None);
            // If a reader such as a backup prevented it, the log has to grow by half before the next try. Otherwise all writers would wait for the backup once a second.
            tryAt = Move("RESTART").busy > 0 ? length + length / 2 : LongLog;
        }

        Result Move(string how)
        {
            try
            {
                return connection.QuerySingle<Result>($"PRAGMA wal_checkpoint({how})");
            }
            catch (SqliteException fault)
            {
                // The disk may be full. Nothing is lost: the log still has everything, and the next try comes soon.
                log.LogWarning("The database file can't be written: {Reason}", fault.Message);
                return new(0, 0, 0);
            }
        }
    }
}
