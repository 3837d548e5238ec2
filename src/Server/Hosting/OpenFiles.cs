namespace Dorvane.Server.Hosting;

/// <summary>How many files a program can have open here, connections included. Without one to spare a server hears nobody any more.</summary>
static class OpenFiles
{
    const string Limits = "/proc/self/limits", Name = "Max open files";

    /// <summary>The server's own: its parts, and the data for each who looks at it.</summary>
    const int Own = 500;

    /// <summary>Connections that haven't been let in yet.</summary>
    public const int MostWaiting = 1000;

    /// <summary>So many connections find room, and as many lines to the relay. Only Linux tells.</summary>
    public static int MostConnections()
    {
        var limit = File.Exists(Limits) ? File.ReadLines(Limits).FirstOrDefault(static line => line.StartsWith(Name, StringComparison.Ordinal)) : null;
        return int.TryParse(limit?[Name.Length..].Split(' ', StringSplitOptions.RemoveEmptyEntries)[0], out var most) ? Math.Max(20, (most - Own - MostWaiting) / 2) : int.MaxValue;
    }
}
