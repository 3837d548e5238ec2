namespace Dorvane.Server;

/// <summary>How a server is started.</summary>
public sealed record ServerOptions
{
    /// <summary>Folder of the database file; it is made when it is missing.</summary>
    public required string DataFolder { get; init; }

    /// <summary>0 takes any free port.</summary>
    public int Port { get; init; }

    /// <summary>Only this machine by default. A server for several players listens on "*".</summary>
    public string Host { get; init; } = "127.0.0.1";

    /// <summary>Opens the sealed bodies of battle start and end; the client must hold the same text.</summary>
    public string PayloadCipherKey { get; init; } = SharedPayloadCipherKey;

    /// <summary>Replaces the clock in tests.</summary>
    public TimeProvider Time { get; init; } = TimeProvider.System;

    /// <summary>Gives recruits, finds and battles the same random numbers each time the server starts.</summary>
    public ulong? Seed { get; init; }

    /// <summary>
    /// A server for several players, in a program of its own: it writes errors to the console, ends on Ctrl+C, and limits what each player can ask for.
    /// False for the server that the game starts inside itself.
    /// </summary>
    public bool IsShared { get; init; }

    /// <summary>Simultaneous connections, and as many again for live battles. The computer has to allow that many open files.</summary>
    public int MostConnections { get; init; } = 5000;

    /// <summary>Where to write a copy of all data. The server doesn't start then.</summary>
    public string? BackupFile { get; init; }

    /// <summary>The key of this computer's server and game. People who share a server set the same DORVANE_PAYLOAD_KEY; a local game needs none.</summary>
    public static string SharedPayloadCipherKey => Environment.GetEnvironmentVariable("DORVANE_PAYLOAD_KEY") ?? "DorvaneLocal1";

    public const string Help = """
        Dorvane.Server [--data <folder>] [--port <number>] [--host <address>] [--connections <number>] [--backup <file>]
          --data         where accounts and progress are kept
          --port         8060 unless it is given; 0 takes any free one
          --host         the address of this computer to listen on, or * for all; 127.0.0.1, for nobody else, unless it is given
          --connections  how many are taken at once, 5000 unless it is given, and as many players in the arena beside them
          --backup       copies all data into a new file, also while the server runs, and ends
        """;

    /// <summary>The options of a stand-alone server. Null when the arguments can't be understood.</summary>
    public static ServerOptions? Read(string[] arguments)
    {
        // The account of a service may have no such folder, and needs none.
        var home = Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify);
        var options = new ServerOptions { DataFolder = Path.Combine(home, "Dorvane", "server"), Port = 8060, IsShared = true };
        foreach (var pair in arguments.Chunk(2))
            switch (pair)
            {
                case ["--data", { Length: > 0 } folder]:
                    options = options with { DataFolder = Path.GetFullPath(folder) };
                    break;
                case ["--backup", { Length: > 0 } file]:
                    options = options with { BackupFile = Path.GetFullPath(file) };
                    break;
                case ["--port", var number] when ushort.TryParse(number, out var port):
                    options = options with { Port = port };
                    break;
                case ["--connections", var number] when int.TryParse(number, out var most) && most > 0:
                    options = options with { MostConnections = most };
                    break;
                // ASP.NET Core would take any other name for "*" and open the server to everybody.
                case ["--host", var host] when host == "*" || Uri.CheckHostName(host) == UriHostNameType.IPv4:
                    options = options with { Host = host };
                    break;
                default:
                    return null;
            }
        return options;
    }
}
