using System.Globalization;

namespace Dorvane.Client;

/// <summary>The command line's options.</summary>
public sealed record GameOptions
{
    /// <summary>The folder for settings, pictures and the built-in server's data.</summary>
    public string Profile { get; init; } = Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.Create), "Dorvane");

    /// <summary>Where the built-in server keeps the player's progress.</summary>
    public string ServerFolder => Path.Combine(Profile, "server");

    /// <summary>A server elsewhere; empty starts one inside the game.</summary>
    public string Server { get; init; } = "";

    public bool FullScreen { get; init; }

    /// <summary>Gives every battle the same random numbers, to reproduce how one went, and on the game's own server also every recruit and find.</summary>
    public ulong? Seed { get; init; }

    /// <summary>Logs each battle step by step to the profile's folder "trace".</summary>
    public bool Trace { get; init; }

    /// <summary>Draws the map and the next battle in advance. Most tests turn it off, because they leave the screen too soon to profit.</summary>
    public bool PreparesAhead { get; init; } = true;

    /// <summary>Opens the workshop with its development tools instead of the lobby.</summary>
    public bool Workshop { get; init; }

    /// <summary>Runs this long from the first frame on, then saves a picture and ends. For checks on a machine without a display.</summary>
    public float? ProbeSeconds { get; init; }

    public string ProbePicture { get; init; } = "";

    public const string Help = """
        Dorvane [--profile <folder>] [--server <http://address>] [--full-screen]
          --profile      another folder for settings and progress
          --server       play on a server elsewhere instead of the built-in one
          --full-screen  start without a window frame
          --seed <n>     let chance repeat itself in every battle, and what the built-in server draws
          --trace        write each battle down in the profile's folder "trace"
          --workshop     open the tools that the game is made with
          --probe <seconds> [<picture.png>]  come up, stay up this long, save a picture and end
        """;

    /// <summary>Null when the arguments can't be understood.</summary>
    public static GameOptions? Read(string[] arguments)
    {
        var options = new GameOptions();
        for (var i = 0; i < arguments.Length; i++)
        {
            var value = arguments.ElementAtOrDefault(i + 1) ?? "";
            switch (arguments[i])
            {
                case "--full-screen":
                    options = options with { FullScreen = true };
                    break;
                case "--trace":
                    options = options with { Trace = true };
                    break;
                case "--workshop":
                    options = options with { Workshop = true };
                    break;
                case "--profile" when value.Length > 0:
                    options = options with { Profile = Path.GetFullPath(value) };
                    i++;
                    break;
                case "--server" when Uri.TryCreate(value, UriKind.Absolute, out var address) && address.Scheme is "http" or "https":
                    options = options with { Server = value };
                    i++;
                    break;
                case "--seed" when ulong.TryParse(value, out var seed):
                    options = options with { Seed = seed };
                    i++;
                    break;
                case "--probe" when float.TryParse(value, CultureInfo.InvariantCulture, out var seconds):
                    options = options with { ProbeSeconds = seconds };
                    i++;
                    if (arguments.ElementAtOrDefault(i + 1) is { } picture && !picture.StartsWith("--"))
                    {
                        options = options with { ProbePicture = picture };
                        i++;
                    }
                    break;
                case "-rei" when value.Length > 0:
                    // A launcher passes its key this way. Local accounts need none, so it is ignored.
                    i++;
                    break;
                default:
                    return null;
            }
        }
        return options;
    }
}
