using System.Diagnostics;
using Dorvane.Client.Tests.Playing;
using Dorvane.Server;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Startup;

/// <summary>What can stand between the start of the program and the lobby.</summary>
[Collection(ScreenCollection.Name)]
public sealed class StartTests(ScreenFixture screen) : IDisposable
{
    readonly string _profile = Directory.CreateTempSubdirectory("dorvane-").FullName;

    string ServerFolder => Directory.CreateDirectory(Path.Combine(_profile, "server")).FullName;

    public void Dispose() => Directory.Delete(_profile, recursive: true);

    [Theory]
    [InlineData("""{ "IS_MAINTENANCE": true, "MAINTENANCE_MESSAGE": "Back at noon.", "MIN_VERSION": "99.0.0" }""", "Server maintenance", "Back at noon.")]
    [InlineData("""{ "MIN_VERSION": "99.0.0" }""", "Invalid version", "Your game version is out of date. Please update the new version")]
    public void A_closed_gate_holds_until_its_reason_is_gone(string settings, string title, string reason)
    {
        var file = Path.Combine(ServerFolder, "settings.json");
        File.WriteAllText(file, settings);
        screen.Play(player =>
        {
            player.WaitFor(() => player.Sees(title) && player.Sees(reason));
            HoldsAgainstEverything(player, title);
            File.Delete(file);
            player.Click("TRY AGAIN");
            player.SignIn();
        }, _profile);
    }

    [Fact]
    public async Task Without_a_connection_nobody_passes_until_there_is_one()
    {
        var server = await GameServer.StartAsync(new ServerOptions { DataFolder = ServerFolder });
        var address = server.Address;
        await server.DisposeAsync();
        screen.Play(player =>
        {
            player.WaitFor(() => player.Sees("No Internet connection"));
            HoldsAgainstEverything(player, "No Internet connection");
            server = GameServer.StartAsync(new ServerOptions { DataFolder = ServerFolder, Port = address.Port }).GetAwaiter().GetResult();
            player.Click("TRY AGAIN");
            player.SignIn();
        }, _profile, server: address.ToString());
        await server.DisposeAsync();
    }

    [Fact]
    public void Damaged_progress_is_reported_and_left_alone()
    {
        var file = Path.Combine(ServerFolder, "dorvane.db");
        File.WriteAllText(file, new string('?', 5000));
        screen.Play(player =>
        {
            player.WaitFor(() => player.Sees("Your progress can't be opened"));
            HoldsAgainstEverything(player, "Your progress can't be opened");
            Assert.Equal('?', File.ReadAllText(file)[0]);
            File.Delete(file);
            player.Click("TRY AGAIN");
            player.SignIn();
        }, _profile);
    }

    static void HoldsAgainstEverything(GamePlayer player, string title)
    {
        player.Picture("gate " + title);
        player.Click("TRY AGAIN");
        player.Wait(1.2f);
        player.WaitFor(() => player.Sees(title));
        player.Press(Keys.Escape);
        Assert.True(player.Sees("Exit Game"));
        player.Click("NO");
        player.Wait(1.2f);
        player.WaitFor(() => player.Sees(title));
        Assert.False(player.Sees("PLAY") || player.Sees("TAP TO START"));
    }

    [Fact]
    public void A_second_start_remembers_the_player_and_tells_nobody_the_key()
    {
        using var log = new StringWriter();
        using var listener = new TextWriterTraceListener(log);
        Trace.Listeners.Add(listener);
        screen.Play(player => player.SignIn("Riko"), _profile);
        screen.Play(player =>
        {
            player.WaitFor(() => player.Sees("TAP TO START"));
            Assert.True(player.Sees("Riko"));
            player.Picture("startup 6 second start");
            player.Click("TAP TO START");
            player.WaitForScene("Lobby");
            Assert.True(player.Sees("Riko"));
        }, _profile);
        Trace.Listeners.Remove(listener);

        var key = File.ReadAllText(Directory.GetFiles(_profile, "*.key").Single());
        Assert.Equal(64, key.Length);
        Assert.Contains("/api/authen", log.ToString());
        Assert.DoesNotContain(key, log.ToString());
        foreach (var file in Directory.GetFiles(_profile, "*", SearchOption.AllDirectories).Where(file => !file.EndsWith(".key")))
            Assert.DoesNotContain(key, File.ReadAllText(file));
    }

    [Fact]
    public void Damaged_settings_cost_neither_the_start_nor_the_account()
    {
        screen.Play(player => player.SignIn("Riko"), _profile);
        File.WriteAllText(Path.Combine(_profile, "settings.json"), "{ torn");
        screen.Play(player =>
        {
            player.Game.Settings.SetInt("IS_TUTORIAL_COMPLETED", 1);
            player.Click("TAP TO START");
            player.WaitForScene("Lobby");
            Assert.True(player.Sees("Riko"));
        }, _profile);
        Assert.Equal("{ torn", File.ReadAllText(Path.Combine(_profile, "settings.damaged.json")));
    }

    [Fact]
    public void Two_accounts_keep_their_names()
    {
        screen.Play(player =>
        {
            player.SignIn("Riko");
            LogOut(player);
            player.Click("OTHER ACCOUNT");
            player.Type("Zoe");
            player.Press(Keys.Enter);
            player.Click("TAP TO START");
            player.WaitForScene("Lobby");
            Assert.True(player.Sees("Zoe") && !player.Sees("Riko"));
            player.TakeDailyReward();
            LogOut(player);
            player.WaitFor(() => player.Sees("as Riko") && player.Sees("as Zoe"));
            player.Picture("startup 7 accounts");
            player.Click("PLAY");
            player.Click("TAP TO START");
            player.WaitForScene("Lobby");
            Assert.True(player.Sees("Riko"));
        }, _profile);

        static void LogOut(GamePlayer player)
        {
            player.Click("Settings");
            player.Click("LOG OUT");
            player.Click("YES");
            player.WaitForScene("Login");
        }
    }
}
