using System.Runtime.InteropServices;
using Dorvane.Client;
using Dorvane.Client.Tests.Playing;
using Dorvane.Engine.Sound;
using Microsoft.Xna.Framework;

namespace Dorvane.Benchmarks;

/// <summary>The real game in a window nobody sees, and what it costs the thread that plays it.</summary>
public static class Offscreen
{
    // Fonts keep their letters in textures of the first window, so there is only one.
    static readonly Game Window = UnseenWindow.Open();

    /// <summary>Plays with a new player, whose folder is gone afterwards, or with a folder that stays.</summary>
    /// <param name="preparesAhead">Gets the next battle ready meanwhile, as in the real game. That would blur what else is measured.</param>
    public static void Play(Action<GamePlayer> play, string scene = SceneTable.First, Action<GameHost>? before = null,
        ISpeakers? speakers = null, string? profile = null, bool preparesAhead = false)
    {
        var folder = profile ?? Directory.CreateTempSubdirectory("dorvane-").FullName;
        using (var player = new GamePlayer(Window.GraphicsDevice, new GameOptions { Profile = folder, Seed = 1, PreparesAhead = preparesAhead }, scene, before, speakers))
            play(player);
        if (profile is null) Directory.Delete(folder, recursive: true);
    }

    /// <summary>Milliseconds that this thread has worked. Other programs on the computer, and the threads that rasterise, don't count. Linux only.</summary>
    public static double CpuTime()
    {
        const int thisThread = 3;
        if (clock_gettime(thisThread, out var time) != 0) throw new PlatformNotSupportedException();
        return time.Seconds * 1e3 + time.Nanoseconds / 1e6;
    }

    /// <summary>Megabytes that the game holds with what is on its screen now.</summary>
    public static long Memory(GamePlayer player)
    {
        // Textures that were given back go when the window shows a picture.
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
