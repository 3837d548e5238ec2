namespace Dorvane.Client;

/// <summary>The program that the player starts.</summary>
public static class ClientProgram
{
    public static void Main() => Console.WriteLine("Dorvane");
}
