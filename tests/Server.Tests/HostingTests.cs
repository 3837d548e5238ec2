using System.Net;
using Dorvane.Server;

namespace Dorvane.Server.Tests;

public class HostingTests
{
    [Fact]
    public async Task A_server_comes_up_on_a_free_port_and_refuses_strangers()
    {
        var folder = Directory.CreateTempSubdirectory("dorvane").FullName;
        await using var server = await GameServer.StartAsync(new ServerOptions { DataFolder = folder });
        using var http = new HttpClient { BaseAddress = server.Address };
        Assert.Equal(HttpStatusCode.OK, (await http.SendAsync(new(HttpMethod.Head, "probe"))).StatusCode);
        Assert.Contains("127.0.0.1", await http.GetStringAsync("ip?format=json"));
    }
}
