namespace Dorvane.Server.Hosting;

/// <summary>How many files a program can have open here, connections included. Without one to spare a server hears nobody any more.</summary>
static class OpenFiles
{
    const string Limits = "/proc/self/limits", Name = "Max open files";

    /// <summary>The server's own: its parts, and the data for each who looks at it.</summary>
    const int Own = 500;

    /// <summary>Only Linux tells.</summary>
    static readonly int? Most = Read();

    /// <summary>Connections that haven't been let in yet.</summary>
    public static readonly int MostWaiting = Math.Min(1000, Most / 4 ?? int.MaxValue);

    /// <summary>So many connections find room, and as many lines to the relay.</summary>
    public static int MostConnections() => Most is { } most ? Math.Max(20, (most - Own - MostWaiting) / 2) : int.MaxValue;

    static int? Read()
    {
        var limit = File.Exists(Limits) ? File.ReadLines(Limits).FirstOrDefault(static line => line.StartsWith(Name, StringComparison.Ordinal)) : null;
        return int.TryParse(limit?[Name.Length..].Split(' ', StringSplitOptions.RemoveEmptyEntries)[0], out var most) ? most : null;
    }
}
