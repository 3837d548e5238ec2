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
    const int LongLog = 20_000, WorthAMillisecond = 1000;

    /// <summary>How often the log is moved again before it restarts. Each time, less was written meanwhile.</summary>
    const int MovesBefore = 4;

    /// <summary>For writers, while the disk catches up. Players hardly notice it.</summary>
    static readonly TimeSpan Pause = TimeSpan.FromMilliseconds(50);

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
            // A backup may have begun since, and writers would wait for it below.
            length = (int)Move("PASSIVE").log;
            await Task.Delay(Pause, stop);
            if (Move("PASSIVE").checkpointed < length) continue;
            // On a slow disk, the last move can have taken seconds, and as much was written meanwhile.
            for (var move = 0; move < MovesBefore; move++) await SlowDown(database.Writers, Task.Run(() => Move("PASSIVE"), stop));
            // The log restarts only when all of it was moved and nobody reads from it. With steady traffic that takes a writer's turn; nearly everything is moved by then.
            // Current readers are waited for, and after each try in vain more patiently.
            connection.Execute($"PRAGMA busy_timeout = {tryAt / WorthAMillisecond}");
            using var turn = await database.Writers.Join(IPAddress.None);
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

    /// <summary>Lets writers go on, but with pauses, until something is done.</summary>
    /// <param name="writers">The queue of all writers.</param>
    /// <param name="work">What has to be done.</param>
    /// <param name="clock">Replaces the clock in tests.</param>
    internal static async Task SlowDown(WaitingLine writers, Task work, TimeProvider? clock = null)
    {
        while (!work.IsCompleted)
            using (await writers.Join(IPAddress.None)) await Task.WhenAny(work, Task.Delay(Pause, clock ?? TimeProvider.System));
        await work;
    }
}
