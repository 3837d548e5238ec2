/*
 * Reads the arguments, opens the game's window and runs it until it ends. The exit code is 0 after
 * help or a normal end, 1 without a suitable graphics device, and 2 for arguments that can't be
 * read.
 */
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Client;

/// <summary>The program that the player starts.</summary>
public static class ClientProgram
{
    public static int Main(string[] arguments)
    {
        // Matches only if it is the sole argument; with others beside it, GameOptions.Read
        // decides.
        if (arguments is ["--help"])
        {
            Console.WriteLine(GameOptions.Help);
            return 0;
        }
        if (GameOptions.Read(arguments) is not { } options)
        {
            Console.Error.WriteLine(GameOptions.Help);
            return 2;
        }
        LinuxDesktop.Quieten();
        // Disposed on each way out, also after the exception below.
        using var window = new DorvaneWindow(options, SceneTable.For(options), SceneTable.First);
        if (LinuxDesktop.IsUnseen && options.ProbeSeconds is null)
            Console.WriteLine("No display found, so the game runs unseen. For a picture of it, start it with: --probe 5 picture.png");
        try
        {
            window.Run();
            return 0;
        }
        catch (NoSuitableGraphicsDeviceException)
        {
            Console.Error.WriteLine(
                "The game needs OpenGL. Install your graphics driver, or on Debian and Ubuntu: sudo apt-get install libegl1 libgl1");
            return 1;
        }
    }
}
