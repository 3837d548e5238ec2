/*
 * Checks how command line options are read, and starts the server as a real process to see which
 * address it opens.
 */
using System.Diagnostics;

namespace Dorvane.Server.Tests;

public class ProgramTests
{
    [Fact]
    public void A_server_starts_as_it_is_told()
    {
        var options = ServerOptions.Read(["--port", "0", "--host", "*", "--data", "/tmp", "--connections", "20000"])!;
        Assert.Equal((0, "*", true, 20_000), (options.Port, options.Host, options.IsAlone, options.MostConnections));
        Assert.Equal((8060, "127.0.0.1"), (ServerOptions.Read([])!.Port, ServerOptions.Read([])!.Host));
    }

    /// <summary>
    /// Not a number, above 65535, no value, zero, a misspelled option, and an address that ends in
    /// the letter l.
    /// </summary>
    [Theory]
    [InlineData("--port", "many")]
    [InlineData("--port", "70000")]
    [InlineData("--port")]
    [InlineData("--connections", "0")]
    [InlineData("--prot", "1")]
    [InlineData("--host", "127.0.0.l")]
    public void A_slip_starts_nothing(params string[] arguments) => Assert.Null(ServerOptions.Read(arguments));

    /// <summary>Its account has no home either, like that of many a service.</summary>
    [Fact]
    public async Task Settings_of_another_program_open_no_door()
    {
        var folder = Directory.CreateTempSubdirectory("dorvane").FullName;
        await File.WriteAllTextAsync(Path.Combine(folder, "appsettings.json"), """{ "Kestrel": { "Endpoints": { "Http": { "Url": "http://0.0.0.0:0" } } } }""");
        // The working directory holds an appsettings.json that asks for all network interfaces.
        // HOME lies below /dev/null, where no folder can exist, and the null removes
        // XDG_DATA_HOME.
        var start = new ProcessStartInfo("dotnet", [typeof(GameServer).Assembly.Location, "--data", folder, "--port", "0"])
        {
            WorkingDirectory = folder,
            RedirectStandardOutput = true,
        };
        (start.Environment["HOME"], start.Environment["XDG_DATA_HOME"]) = ("/dev/null/home", null);
        using var server = Process.Start(start)!;
        // Skips other output until the server names its address; null means that the output has
        // ended.
        var line = "";
        while (!line.StartsWith("Dorvane")) line = await server.StandardOutput.ReadLineAsync() ?? throw new InvalidOperationException("The server did not start.");
        server.Kill();
        // The process must be gone before its data folder is deleted.
        await server.WaitForExitAsync();
        Directory.Delete(folder, recursive: true);
        Assert.StartsWith("Dorvane server on http://127.0.0.1:", line);
    }
}
