namespace Dorvane.Server.Hosting;

/// <summary>How many files this process can have open, connections included. Without a spare one, .NET fills the memory by trying to accept the next connection.</summary>
static class OpenFiles
{
    const string Limits = "/proc/self/limits", Name = "Max open files";

    /// <summary>What the server needs itself, for its parts and for open databases.</summary>
    const int Own = 500;

    /// <summary>How many connections there is room for, and as many relay connections besides. Known only on Linux.</summary>
    public static int MostConnections()
    {
        var limit = File.Exists(Limits) ? File.ReadLines(Limits).FirstOrDefault(static line => line.StartsWith(Name, StringComparison.Ordinal)) : null;
        return int.TryParse(limit?[Name.Length..].Split(' ', StringSplitOptions.RemoveEmptyEntries)[0], out var most) ? Math.Max(20, (most - Own) / 2) : int.MaxValue;
    }
}
