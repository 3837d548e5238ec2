using System.Diagnostics;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>Logs the last battle to the profile's folder "trace" if the game was started with --trace: "log.txt", and a file for each fighter.</summary>
static class BattleTrace
{
    /// <summary>Two teams. Files of later fighters are created with their first line.</summary>
    const int Fighters = 8;

    /// <summary>Empties all files and returns the log; null without --trace.</summary>
    public static LogCore? Begin(GameOptions options)
    {
        if (!options.Trace) return null;
        var folder = Path.Combine(options.Profile, "trace");
        Write(() =>
        {
            Directory.CreateDirectory(folder);
            foreach (var old in Directory.GetFiles(folder, "log*.txt")) File.Delete(old);
            foreach (var name in (string[])["log", .. Enumerable.Range(1, Fighters).Select(static number => $"log_fighter{number}")])
                File.WriteAllText(Path.Combine(folder, name + ".txt"), "");
        });
        return new((log, line) => Write(() => File.AppendAllText(Path.Combine(folder, log + ".txt"), line + Environment.NewLine)));
    }

    /// <summary>A full disk must not stop a fight.</summary>
    static void Write(Action write)
    {
        try
        {
            write();
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Trace.TraceWarning(failure.Message);
        }
    }
}
