using Dapper;
using Microsoft.Extensions.Hosting;

namespace Dorvane.Server.Hosting;

/// <summary>Moves what was written from the log into the database file. Left to the file, a player's purchase would do it now and then, and everybody would wait for the disk.</summary>
sealed class Checkpoints(Database database) : BackgroundService
{
    const int LongLog = 20_000;

    sealed record Result(long busy, long log, long checkpointed);

    protected override async Task ExecuteAsync(CancellationToken stop)
    {
        using var timer = new PeriodicTimer(TimeSpan.FromSeconds(1));
        using var connection = database.Connect();
        while (await timer.WaitForNextTickAsync(stop))
        {
            if (Move().log < LongLog) continue;
            // The log begins anew only when all of it was moved. While people write without a pause, that takes a turn; nearly everything is done by then.
            await database.Writers;
            Move();
            database.Writers.Leave();
            await Task.Yield();
        }

        Result Move() => connection.QuerySingle<Result>("PRAGMA wal_checkpoint(PASSIVE)");
    }
}
