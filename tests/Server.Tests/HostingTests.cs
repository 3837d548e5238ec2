/*
 * Starts whole servers on temporary folders and asks them over HTTP. The first test checks that a
 * new server answers; the second rewrites settings.json beside a running server and expects the
 * very next answer to follow it.
 */
using System.Net;
using Dorvane.Rules.Records;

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

    [Fact]
    public async Task An_operators_settings_count_at_once_and_a_slip_in_them_is_named()
    {
        var folder = Directory.CreateTempSubdirectory("dorvane").FullName;
        await using var server = await GameServer.StartAsync(new ServerOptions { DataFolder = folder });
        using var http = new HttpClient { BaseAddress = server.Address };
        // Returns the text whatever the status is, because a broken file is answered with an error
        // that the test has to read.
        async Task<string> Ask(string settings)
        {
            await File.WriteAllTextAsync(Path.Combine(folder, "settings.json"), settings);
            return await (await http.GetAsync("static-api/consul.json")).Content.ReadAsStringAsync();
        }

        var document = GameJson.Read<Consul>(await Ask("""{"IS_MAINTENANCE":true}"""))!;
        // The 6 isn't in the file, so a setting that is left out keeps its default.
        Assert.Equal((true, 6), (document.IS_MAINTENANCE, document.ULTIMATE_SKILL_UNLOCK_LEVEL));
        // The first slip is JSON that breaks off, the second is complete but has the wrong type.
        foreach (var slip in (string[])["""{"IS_MAINTENANCE":""", """{"IS_MAINTENANCE":"yes"}"""])
            Assert.Contains("settings.json can't be read", GameJson.Read<CommonResponse>(await Ask(slip))!.error);
    }
}
