using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;
using Myra;
using Game = Microsoft.Xna.Framework.Game;

namespace Dorvane.Client.Tests.Playing;

/// <summary>The window for tests and benchmarks.</summary>
static class UnseenWindow
{
    /// <summary>Invisible under Linux, also on a computer with a screen. Other systems can't draw without a window, so a small one is shown.</summary>
    public static Game Open()
    {
        if (OperatingSystem.IsLinux()) Set("SDL_VIDEODRIVER", "offscreen");
        Set("ALSOFT_DRIVERS", "null");
        var window = new Game();
        _ = new GraphicsDeviceManager(window);
        window.RunOneFrame();
        return MyraEnvironment.Game = window;
    }

    /// <summary>Only under Windows do native libraries see the environment variables set by .NET.</summary>
    static void Set(string variable, string value)
    {
        if (OperatingSystem.IsWindows()) Environment.SetEnvironmentVariable(variable, value);
        else _ = setenv(variable, value, 1);
    }

    [DllImport("libc")]
    static extern int setenv(string name, string value, int overwrite);
}
