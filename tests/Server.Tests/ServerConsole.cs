using System.Diagnostics;

namespace Dorvane.Server.Tests;

/// <summary>The console output of a server that runs as a process of its own.</summary>
static class ServerConsole
{
    /// <summary>Waits for the server's address. The output has to be redirected.</summary>
    public static async Task<Uri> ReadAddress(this Process server)
    {
        var line = "";
        while (!line.Contains("http://")) line = await server.StandardOutput.ReadLineAsync() ?? throw new InvalidOperationException("The server did not start.");
        return new(line[line.IndexOf("http://", StringComparison.Ordinal)..]);
    }
}
