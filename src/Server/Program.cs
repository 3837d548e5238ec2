namespace Dorvane.Server;

/// <summary>Starts the server on its own, for players who share one.</summary>
public static class ServerProgram
{
    public static async Task Main(string[] args)
    {
        string Setting(string name, string otherwise)
        {
            var at = Array.IndexOf(args, "--" + name);
            return at >= 0 && at + 1 < args.Length ? args[at + 1] : otherwise;
        }

        await using var server = await GameServer.StartAsync(new ServerOptions
        {
            DataFolder = Setting("data", Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "Dorvane", "server")),
            Port = int.Parse(Setting("port", "8060")),
            Host = Setting("host", "127.0.0.1"),
            PayloadCipherKey = Environment.GetEnvironmentVariable("DORVANE_PAYLOAD_KEY") ?? ServerOptions.DefaultPayloadCipherKey,
            IsAlone = true,
        });
        Console.WriteLine($"Dorvane server on {server.Address}");
        await server.WaitForShutdownAsync();
    }
}
