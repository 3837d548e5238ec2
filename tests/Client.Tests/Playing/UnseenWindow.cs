using System.Runtime.InteropServices;
using Microsoft.Xna.Framework;
using Myra;
using Game = Microsoft.Xna.Framework.Game;

namespace Dorvane.Client.Tests.Playing;

/// <summary>The window that tests and benchmarks draw into.</summary>
static class UnseenWindow
{
    /// <summary>Under Linux nobody sees it, on a computer with a screen neither. The others can't draw without a window, so a small one stands there.</summary>
    public static Game Open()
    {
        if (OperatingSystem.IsLinux()) Set("SDL_VIDEODRIVER", "offscreen");
        Set("ALSOFT_DRIVERS", "null");
        var window = new Game();
        _ = new GraphicsDeviceManager(window);
        window.RunOneFrame();
        return MyraEnvironment.Game = window;
    }

    /// <summary>Only Windows tells native libraries what .NET has set.</summary>
    static void Set(string variable, string value)
    {
        if (OperatingSystem.IsWindows()) Environment.SetEnvironmentVariable(variable, value);
        else _ = setenv(variable, value, 1);
    }

    [DllImport("libc")]
    static extern int setenv(string name, string value, int overwrite);
}
