using System.Runtime.InteropServices;
using Dorvane.Client;
using Dorvane.Client.Tests.Playing;
using Dorvane.Engine.Sound;
using Microsoft.Xna.Framework;

namespace Dorvane.Benchmarks;

/// <summary>Runs the real game in an invisible window, and measures its cost on the game's thread.</summary>
public static class Offscreen
{
    // Fonts keep their letters in textures of the first window, so all games share one.
    static readonly Game Window = UnseenWindow.Open();

    /// <summary>Plays with a new player, whose folder is deleted afterwards, or with an existing folder.</summary>
    /// <param name="preparesAhead">Prepares the next battle in the background, as the real game does. This would disturb other measurements.</param>
    public static void Play(Action<GamePlayer> play, string scene = SceneTable.First, Action<GameHost>? before = null,
        ILoudspeakers? loudspeakers = null, string? profile = null, bool preparesAhead = false)
    {
        var folder = profile ?? Directory.CreateTempSubdirectory("dorvane-").FullName;
        using (var player = new GamePlayer(Window.GraphicsDevice, new GameOptions { Profile = folder, Seed = 1, PreparesAhead = preparesAhead }, scene, before, loudspeakers))
            play(player);
        if (profile is null) Directory.Delete(folder, recursive: true);
    }

    /// <summary>The CPU time of this thread in milliseconds. Excludes other programs and the rasteriser's threads. Linux only.</summary>
    public static double CpuTime()
    {
        const int thisThread = 3;
        if (clock_gettime(thisThread, out var time) != 0) throw new PlatformNotSupportedException();
        return time.Seconds * 1e3 + time.Nanoseconds / 1e6;
    }

    /// <summary>The memory of the game in megabytes, with its current screen.</summary>
    public static long Memory(GamePlayer player)
    {
        // Released textures are only freed when the window shows new frames.
        for (var picture = 0; picture < 3; picture++)
        {
            player.Look();
            player.Game.Device.Present();
        }
        GC.Collect();
        return Environment.WorkingSet >> 20;
    }

    readonly record struct Moment(long Seconds, long Nanoseconds);

    [DllImport("libc")]
    static extern int clock_gettime(int clock, out Moment time);
}
