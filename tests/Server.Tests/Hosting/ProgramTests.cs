using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Dorvane.Server.Tests.Hosting;

public class ProgramTests
{
    [Fact]
    public void Command_line_options_are_read()
    {
        var options = ServerOptions.Read(["--port", "0", "--host", "*", "--data", "/tmp", "--connections", "20000"])!;
        Assert.Equal((0, "*", true, 20_000), (options.Port, options.Host, options.IsShared, options.MostConnections));
        Assert.Equal((8060, "127.0.0.1"), (ServerOptions.Read([])!.Port, ServerOptions.Read([])!.Host));
    }

    [Theory]
    [InlineData("--port", "many")]
    [InlineData("--port", "70000")]
    [InlineData("--port")]
    [InlineData("--connections", "0")]
    [InlineData("--prot", "1")]
    [InlineData("--host", "127.0.0.l")]
    public void Invalid_options_are_refused(params string[] arguments) => Assert.Null(ServerOptions.Read(arguments));

    /// <summary>The server also runs without a home folder here, as service accounts often have none.</summary>
    [Fact]
    public async Task The_server_ignores_settings_files_of_other_programs()
    {
        var folder = Directory.CreateTempSubdirectory("dorvane").FullName;
        await File.WriteAllTextAsync(Path.Combine(folder, "appsettings.json"), """{ "Kestrel": { "Endpoints": { "Http": { "Url": "http://0.0.0.0:0" } } } }""");
        using var server = Start(folder);
        var address = await server.ReadAddress();
        await End(server, folder);
        Assert.Equal("127.0.0.1", address.Host);
    }

    /// <summary>With a line for each, a stranger could fill the disk. Only Linux has so many local addresses.</summary>
    [Fact]
    public async Task Aborted_connections_arent_logged()
    {
        if (!OperatingSystem.IsLinux()) return;
        var folder = Directory.CreateTempSubdirectory("dorvane").FullName;
        using var server = Start(folder);
        var port = (await server.ReadAddress()).Port;
        for (var connection = 0; connection < 2000; connection++)
        {
            using var line = new TcpClient(new IPEndPoint(IPAddress.Parse("127.0.0.2"), 0));
            await line.ConnectAsync(IPAddress.Loopback, port);
        }
        using (var http = new HttpClient()) await http.GetAsync($"http://127.0.0.1:{port}/probe");
        await End(server, folder);
        Assert.Empty(await server.StandardOutput.ReadToEndAsync());
    }

    /// <summary>Without a free file, the server couldn't accept connections any more, and would fill the memory by trying.</summary>
    [Fact]
    public async Task The_number_of_connections_respects_the_limit_of_open_files()
    {
        if (!OperatingSystem.IsLinux()) return;
        var folder = Directory.CreateTempSubdirectory("dorvane").FullName;
        using var server = Start(folder, "sh", "-c", "ulimit -n 800; exec \"$@\"", "sh", "dotnet");
        var port = (await server.ReadAddress()).Port;
        var lines = new List<TcpClient>();
        for (var connection = 0; connection < 900; connection++)
        {
            lines.Add(new(new IPEndPoint(IPAddress.Parse("127.0.0.2"), 0)));
            try
            {
                await lines[^1].ConnectAsync(IPAddress.Loopback, port);
            }
            catch (SocketException refusal) when (refusal.SocketErrorCode == SocketError.ConnectionReset)
            {
                // The server has already closed it, because there was no room.
            }
        }
        Assert.False(server.WaitForExit(TimeSpan.FromSeconds(5)));
        foreach (var line in lines) line.Dispose();
        // The server takes a moment to notice that there is room again.
        await Task.Delay(3000);
        using (var http = new HttpClient { Timeout = TimeSpan.FromSeconds(30) }) Assert.True((await http.GetAsync($"http://127.0.0.1:{port}/servertime")).IsSuccessStatusCode);
        await End(server, folder);
    }

    /// <summary>Otherwise the operator would look for a broken disk.</summary>
    [Fact]
    public async Task A_server_that_cant_start_because_of_a_full_disk_says_so()
    {
        if (!OperatingSystem.IsLinux()) return;
        var folder = Directory.CreateTempSubdirectory("dorvane").FullName;
        await using (await GameServer.StartAsync(new() { DataFolder = folder })) { }
        // No file can grow beyond 8 KB. .NET would need a longer one for its own code, unless it keeps that writable.
        using var server = Start(folder, "sh", "-c", "trap '' XFSZ; ulimit -f 16; DOTNET_EnableWriteXorExecute=0 exec \"$@\" 2>&1", "sh", "dotnet");
        var said = await server.StandardOutput.ReadToEndAsync();
        await End(server, folder);
        Assert.StartsWith("The server can't start: The disk is full.", said);
    }

    static Process Start(string folder, params string[] program)
    {
        if (program.Length == 0) program = ["dotnet"];
        var start = new ProcessStartInfo(program[0], [.. program[1..], typeof(GameServer).Assembly.Location, "--data", folder, "--port", "0"])
        {
            WorkingDirectory = folder,
            RedirectStandardOutput = true,
        };
        (start.Environment["HOME"], start.Environment["XDG_DATA_HOME"]) = ("/dev/null/home", null);
        return Process.Start(start)!;
    }

    static async Task End(Process server, string folder)
    {
        server.Kill();
        await server.WaitForExitAsync();
        Directory.Delete(folder, recursive: true);
    }
}
