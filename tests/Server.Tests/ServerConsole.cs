using System.Diagnostics;

namespace Dorvane.Server.Tests;

/// <summary>What the server says where it was started, as a program of its own.</summary>
static class ServerConsole
{
    /// <summary>Waits for the address at which it is reached. The output has to be redirected.</summary>
    public static async Task<Uri> ReadAddress(this Process server)
    {
        var line = "";
        while (!line.Contains("http://")) line = await server.StandardOutput.ReadLineAsync() ?? throw new InvalidOperationException("The server did not start.");
        return new(line[line.IndexOf("http://", StringComparison.Ordinal)..]);
    }
}
