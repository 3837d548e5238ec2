namespace Dorvane.Server;

/// <summary>Starts the server on its own, for players who share one.</summary>
public static class ServerProgram
{
    public static void Main() => Console.WriteLine("Dorvane server");
}
