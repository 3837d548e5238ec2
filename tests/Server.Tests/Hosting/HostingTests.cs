/*
 * Runs a real server for each test, in a temporary folder of its own, and talks to it over HTTP.
 * The tests also reach into that folder while the server runs: they write settings.json, or open
 * the database directly to prepare data and measure what a request writes. Only the aborted
 * request is passed straight to Refusal.Answer, without HTTP.
 */
using System.Net;
using Dapper;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Server.Hosting;
using Dorvane.Server.Settings;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Http;
using Microsoft.Data.Sqlite;

namespace Dorvane.Server.Tests.Hosting;

public sealed class HostingTests : IAsyncLifetime
{
    readonly string _folder = Directory.CreateTempSubdirectory("dorvane").FullName;
    readonly HttpClient _http = new();
    GameServer _server = null!;

    /// <summary>
    /// xUnit awaits this before each test. The client gets its base address here because the port
    /// is known only once the server has started.
    /// </summary>
    public async Task InitializeAsync()
    {
        _server = await GameServer.StartAsync(new ServerOptions { DataFolder = _folder });
        _http.BaseAddress = _server.Address;
    }

    public async Task DisposeAsync()
    {
        _http.Dispose();
        // The server has to stop before the folder goes, because its database lies in there.
        await _server.DisposeAsync();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public async Task The_server_starts_on_a_free_port_and_has_some_public_endpoints()
    {
        Assert.Equal(HttpStatusCode.OK, (await _http.SendAsync(new(HttpMethod.Head, "probe"))).StatusCode);
        Assert.Contains("127.0.0.1", await _http.GetStringAsync("ip?format=json"));
    }

    /// <summary>Otherwise a player who changes the name all the time would keep the disk busy.</summary>
    [Fact]
    public async Task Changing_the_name_doesnt_rewrite_the_profile_picture()
    {
        var player = await _server.SignIn('p');
        var id = (await player.Get<UserInfo>("game/user")).userId;
        var file = Path.Combine(_folder, "dorvane.db");
        using (var connection = new SqliteConnection($"Data Source={file};Pooling=False")) connection.Execute("PRAGMA wal_autocheckpoint = 0; UPDATE user SET profile_image = hex(zeroblob(1000000))");
        // Taken after the update, so that the log's growth from here on comes from the change of
        // name and not from storing the picture.
        var before = new FileInfo(file + "-wal").Length;
        player.DefaultRequestHeaders.Add(RequestHeaders.ChangeNumber, Guid.NewGuid().ToString());
        var profile = await player.Ask<UserInfo>($"game/user/{id}", new ProfileRequest { playerName = "Somebody" });
        Assert.Equal(("Somebody", 2_000_000), (profile.playerName, profile.profileImage.Length));
        // SQLite appends a full copy of each changed page to this log. Writing the picture again
        // would add about 2 MB, twenty times what is allowed here.
        Assert.InRange(new FileInfo(file + "-wal").Length - before, 0, 100_000);
    }

    /// <summary>It isn't an error of the server, so it isn't logged.</summary>
    [Fact]
    public Task An_aborted_request_isnt_treated_as_an_error() =>
        Refusal.Answer(new DefaultHttpContext(), static _ => throw new TaskCanceledException("", new ConnectionAbortedException()));

    [Fact]
    public async Task Secret_settings_stay_private_and_an_access_code_replaces_only_its_own_default()
    {
        // The file holds two secrets in their proper places and two outside them: a section in
        // another spelling, and a client secret at the top level.
        await File.WriteAllTextAsync(Path.Combine(_folder, "settings.json"),
            """
            { "ACCESS_CODES": { "ARENA": "SUNRISE" }, "PARTNERS": { "HALVORA_CLIENT_SECRET": "hush", "HALVORA_URL": "https://partner.example" },
              "Access_Codes": { "ARENA": "SUNSET" }, "HALVORA_CLIENT_SECRET": "silence" }
            """);
        var document = await _http.GetStringAsync("static-api/consul.json");
        // Misspelt or misplaced ones stay out too.
        Assert.DoesNotMatch("SUNRISE|hush|SUNSET|silence", document);
        // Reads the same file directly, to show that the partner's secret is kept from the public
        // document but not lost. The value has to be the one inside PARTNERS, not the one at the
        // top level.
        var partners = new PartnerSettings(_folder);
        Assert.Equal(("hush", "https://partner.example", ""), (partners.HalvoraClientSecret, partners.HalvoraUrl, partners.AssetHost));
        using var player = await _server.SignIn('a');
        // The arena's code comes from the file and is accepted in lower case too. The file names
        // no code for TOVREK, so its default must still work.
        foreach (var (door, code) in ((string, string)[])[("ARENA", "sunrise"), ("TOVREK", "tovreknight")])
            Assert.Null((await player.Ask<CommonResponse>("game/access", new AccessRequest(door, code))).error);
    }

    [Fact]
    public async Task Settings_apply_at_once_and_errors_in_them_are_reported()
    {
        var document = await Ask<Consul>("""{"IS_MAINTENANCE":true}""");
        // The file sets only the first value, so the 6 shows that settings it leaves out keep
        // their defaults.
        Assert.Equal((true, 6), (document.IS_MAINTENANCE, document.ULTIMATE_SKILL_UNLOCK_LEVEL));
        string[] slips =
        [
            """{"IS_MAINTENANCE":""", """{"IS_MAINTENANCE":"yes"}""", """{"BANNERS":"[{ title: Party }]"}""", """{"PVP_START_TIME":"8:00"}""",
            """{"ACCESS_CODES":{"ARENA":""}}""", """{"ACCESS_CODES":{"ARENA":"two words"}}""", """{"ACCESS_CODES":{"ARENA":null}}""",
        ];
        // Each slip replaces the file of the one before, and the same running server has to report
        // it in the answer's error.
        foreach (var slip in slips) Assert.Contains("settings.json can't be read", (await Ask<CommonResponse>(slip)).error);

        async Task<T> Ask<T>(string settings)
        {
            await File.WriteAllTextAsync(Path.Combine(_folder, "settings.json"), settings);
            return await _http.Get<T>("static-api/consul.json");
        }
    }
}
