using System.Data.Common;

namespace Dorvane.Server;

/// <summary>Starts the server on its own, for players who share one.</summary>
public static class ServerProgram
{
    public static async Task<int> Main(string[] arguments)
    {
        if (ServerOptions.Read(arguments) is not { } options)
        {
            Console.Error.WriteLine(ServerOptions.Help);
            return 2;
        }
        // Requests read the database on these threads. With one for each core, a few slow ones would keep all others waiting.
        ThreadPool.SetMinThreads(8 * Environment.ProcessorCount, Environment.ProcessorCount);
        try
        {
            if (options.BackupFile is { } file)
            {
                Database.Copy(options.DataFolder, file);
                return 0;
            }
            if (OpenFiles.MostConnections() is var most && most < options.MostConnections)
            {
                Console.WriteLine($"This computer limits open files, so the server takes {most} connections instead of {options.MostConnections}.");
                options = options with { MostConnections = most };
            }
            await using var server = await GameServer.StartAsync(options);
            Console.WriteLine($"Dorvane server on {server.Address}");
            await server.WaitForShutdownAsync();
            return 0;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or DbException)
        {
            Console.Error.WriteLine(
                $"{(options.BackupFile is null ? "The server can't start" : "The backup failed")}: {failure.Message}\nThe data is in {options.DataFolder}");
            return 1;
        }
    }
}
