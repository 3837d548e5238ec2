namespace Dorvane.Server.Hosting;

/// <summary>How many files this process can have open, connections included. Without a spare one the server can't accept anybody.</summary>
static class OpenFiles
{
    const string Limits = "/proc/self/limits", Name = "Max open files";

    /// <summary>What the server needs itself, for its parts and for open databases.</summary>
    const int Own = 500;

    /// <summary>Known only on Linux.</summary>
    static readonly int? Most = Read();

    /// <summary>Connections that were accepted, but not let in yet.</summary>
    public static readonly int MostWaiting = Math.Min(1000, Most / 4 ?? int.MaxValue);

    /// <summary>How many connections there is room for, and as many relay connections besides.</summary>
    public static int MostConnections() => Most is { } most ? Math.Max(20, (most - Own - MostWaiting) / 2) : int.MaxValue;

    /// <summary>
    /// How many connections there is room for from this computer itself, beside all others. A proxy brings all clients through these, and needs one for each request that waits.
    /// So there are several times as many, if enough files can be open.
    /// </summary>
    public static int MostLocal(int connections) => Math.Clamp((Most ?? int.MaxValue) - Own - MostWaiting - 2 * connections, connections, 5 * connections);

    static int? Read()
    {
        var limit = File.Exists(Limits) ? File.ReadLines(Limits).FirstOrDefault(static line => line.StartsWith(Name, StringComparison.Ordinal)) : null;
        return int.TryParse(limit?[Name.Length..].Split(' ', StringSplitOptions.RemoveEmptyEntries)[0], out var most) ? most : null;
    }
}
