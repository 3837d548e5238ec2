namespace Dorvane.Client;

/// <summary>The program that the player starts.</summary>
public static class ClientProgram
{
    public static int Main(string[] arguments)
    {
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
        using var window = new DorvaneWindow(options, SceneTable.For(options), SceneTable.First);
        window.Run();
        return 0;
    }
}
