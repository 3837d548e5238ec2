using System.Net;
using Dapper;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Moves what was written from the log into the database file.
/// Left to the file, a player's purchase would do it now and then, and everybody would wait for the disk.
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
            // Somebody has been reading for more than a second, as a backup does. To wait for it would be in vain.
            var isHeldUp = state.checkpointed < last;
            var length = (int)state.log;
            last = length;
            if (length < LongLog) tryAt = LongLog;
            if (length < tryAt || isHeldUp) continue;
            // The log begins anew only when all of it was moved and nobody reads there. While people come without a pause, that takes a turn; nearly everything is done by then.
            // Whoever is still reading is waited for, and the longer the log has become, the more patiently.
            connection.Execute($"PRAGMA busy_timeout = {length / WorthAMillisecond}");
            await using var turn = await database.Writers.Join(IPAddress.None);
            // While hardly anybody writes, a backup doesn't show, and everybody would wait for it once a second.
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
                // The disk may be full. Nothing is lost: all of it stands in the log, and the next try comes soon.
                log.LogWarning("The database file can't be written: {Reason}", fault.Message);
                return new(0, 0, 0);
            }
        }
    }
}
