/*
 * Starts the real game on a temporary profile folder and follows it through the gates, the sign-in
 * and the change to the lobby or the tutorial battle. Tests prepare a situation by writing
 * settings, key or database files, or by stopping a server, before or during a run. Several runs
 * in one test share the folder, which is how a later start on the same computer is played. Most
 * waits look for texts on the screen, so a changed wording breaks them.
 */
using Dapper;
using Dorvane.Client.Tests.Fighters;
using Dorvane.Server;
using DV;
using Microsoft.Data.Sqlite;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Startup;

/// <summary>Everything that can happen between the start of the program and the lobby.</summary>
[Collection(ScreenCollection.Name)]
public sealed class StartTests(ScreenFixture screen) : IDisposable
{
    /// <summary>
    /// xUnit creates a new instance for each test case, so no case sees the files of another.
    /// </summary>
    readonly string _profile = Directory.CreateTempSubdirectory("dorvane-").FullName;

    /// <summary>
    /// Creates the folder when it is missing, so that a test can put files there before a server
    /// has ever run.
    /// </summary>
    string ServerFolder => Directory.CreateDirectory(Path.Combine(_profile, "server")).FullName;

    public void Dispose() => Directory.Delete(_profile, recursive: true);

    /// <summary>
    /// The first row is both under maintenance and outdated, and shows that maintenance is reported
    /// first. The last row is broken JSON.
    /// </summary>
    [Theory]
    [InlineData("""{ "IS_MAINTENANCE": true, "MAINTENANCE_MESSAGE": "Back at noon.", "MIN_VERSION": "99.0.0" }""", "Server maintenance", "Back at noon.")]
    [InlineData("""{ "MIN_VERSION": "99.0.0" }""", "Invalid version", "Your game version is out of date. Please update the new version")]
    [InlineData("""{ "IS_MAINTENANCE": }""", "The server isn't ready", "The server's settings.json can't be read")]
    public void Maintenance_outdated_versions_and_wrong_settings_block_the_start(string settings, string title, string reason)
    {
        var file = Path.Combine(ServerFolder, "settings.json");
        File.WriteAllText(file, settings);
        screen.Play(player =>
        {
            player.WaitFor(() => player.Sees(title) && player.Sees(reason));
            HoldsAgainstEverything(player, title);
            // With the file gone the start succeeds in the same run, so a new attempt has to read
            // the settings again.
            File.Delete(file);
            player.Click("TRY AGAIN");
            player.SignIn();
        }, _profile);
    }

    [Fact]
    public void Maintenance_during_the_sign_in_keeps_the_account()
    {
        screen.Play(player => player.SignIn("Riko"), _profile);
        screen.Play(player =>
        {
            player.WaitFor(() => player.Sees("TAP TO START"));
            // Written only when the game has already passed the check at the start, so that the
            // refusal meets the sign-in itself.
            File.WriteAllText(Path.Combine(ServerFolder, "settings.json"), """{ "IS_MAINTENANCE": true, "MAINTENANCE_MESSAGE": "Back at noon." }""");
            player.Click("TAP TO START");
            player.WaitFor(() => player.Sees("Back at noon.") && player.Sees("TAP TO START"));
            Assert.True(player.Sees("Ready, Riko?"));
        }, _profile);
    }

    [Fact]
    public async Task The_game_starts_only_with_a_connection()
    {
        // Started and stopped just to get an address at which nothing answers any more.
        var server = await GameServer.StartAsync(new ServerOptions { DataFolder = ServerFolder });
        var address = server.Address;
        await server.DisposeAsync();
        screen.Play(player =>
        {
            player.WaitFor(() => player.Sees("No Internet connection"));
            HoldsAgainstEverything(player, "No Internet connection");
            // It must take the same port, because the running game keeps the address that it was
            // given. The script of the player is synchronous, so it blocks here until the server
            // is up.
            server = GameServer.StartAsync(new ServerOptions { DataFolder = ServerFolder, Port = address.Port }).GetAwaiter().GetResult();
            player.Click("TRY AGAIN");
            player.SignIn();
        }, _profile, server: address.ToString());
        // The variable was assigned again inside the run, so this stops the second server.
        await server.DisposeAsync();
    }

    [Fact]
    public async Task The_sign_in_can_be_repeated_after_the_server_was_unreachable()
    {
        var server = await GameServer.StartAsync(new ServerOptions { DataFolder = ServerFolder });
        var address = server.Address;
        screen.Play(player =>
        {
            // With the tutorial marked as completed the sign-in leads to the lobby; otherwise it
            // would open the battle scene.
            player.Game.Settings.SetInt(SavedKeys.TutorialCompleted, 1);
            player.Click("PLAY");
            player.Type("Riko");
            // The server goes away after the name is typed but before Enter, so the failure falls
            // into the sign-in and not into the check at the start.
            player.WaitFor(Task.Run(async () => await server.DisposeAsync()));
            player.WaitFor(() => player.Game.Pictures.Unfinished == 0);
            player.Press(Keys.Enter);
            player.WaitFor(() => player.Sees("Can't reach the server. Please try again in a moment."));
            player.Wait(.5f);
            player.Picture("startup 8 server gone");
            server = GameServer.StartAsync(new ServerOptions { DataFolder = ServerFolder, Port = address.Port }).GetAwaiter().GetResult();
            player.Click("TAP TO START");
            player.WaitForScene("Lobby");
            Assert.True(player.Sees("Riko"));
        }, _profile, server: address.ToString());
        await server.DisposeAsync();
    }

    [Fact]
    public void A_damaged_database_is_reported_and_left_unchanged()
    {
        var file = Path.Combine(ServerFolder, "dorvane.db");
        // Question marks are no SQLite header, so the file can't be opened as a database.
        File.WriteAllText(file, new string('?', 5000));
        screen.Play(player =>
        {
            player.WaitFor(() => player.Sees("Your progress can't be opened"));
            HoldsAgainstEverything(player, "Your progress can't be opened");
            // After several failed attempts the old content must still be there; the game may not
            // replace it with a new database by itself. Only when the test deletes the file does a
            // fresh start work.
            Assert.Equal('?', File.ReadAllText(file)[0]);
            File.Delete(file);
            player.Click("TRY AGAIN");
            player.SignIn();
        }, _profile);
    }

    /// <summary>
    /// Checks that a gate stays closed: another attempt and a cancelled exit both lead back to the
    /// same title, and no way to sign in appears. The cause must still exist during the call, so
    /// callers remove it afterwards.
    /// </summary>
    static void HoldsAgainstEverything(GamePlayer player, string title)
    {
        player.Picture("gate " + title);
        player.Click("TRY AGAIN");
        // Gives the attempt time to run, since the title from before the click could otherwise
        // satisfy the wait at once.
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
    public void A_second_start_remembers_the_player_and_the_key_stays_secret()
    {
        var log = GameLog.During(() =>
        {
            screen.Play(player => player.SignIn("Riko"), _profile);
            screen.Play(player =>
            {
                player.WaitFor(() => player.Sees("TAP TO START"));
                Assert.True(player.Sees("Riko"));
                player.Picture("startup 6 second start");
                // A click anywhere on the screen is enough.
                player.Click(new Point(1500, 300));
                player.WaitForScene("Lobby");
                Assert.True(player.Sees("Riko"));
            }, _profile);
        });

        // Single also demands that two starts leave one key file and not a second one.
        var key = File.ReadAllText(Directory.GetFiles(_profile, "*.key").Single());
        Assert.Equal(64, key.Length);
        // Proves that the log covers the sign-in; without that, the missing key in the next check
        // would mean nothing.
        Assert.Contains("/api/authen", log);
        Assert.DoesNotContain(key, log);
        // Searches the subfolders too, and with them the server's database, which therefore may
        // not hold the key as plain text.
        foreach (var file in Directory.GetFiles(_profile, "*", SearchOption.AllDirectories).Where(file => !file.EndsWith(".key")))
            Assert.DoesNotContain(key, File.ReadAllText(file));
    }

    [Fact]
    public void Damaged_settings_do_not_prevent_the_sign_in()
    {
        screen.Play(player => player.SignIn("Riko"), _profile);
        // The account survives because its key lies in a file of its own. The tutorial mark is
        // lost with the settings, so the next run sets it again.
        File.WriteAllText(Path.Combine(_profile, "settings.json"), "{ torn");
        screen.Play(player =>
        {
            player.Game.Settings.SetInt(SavedKeys.TutorialCompleted, 1);
            player.Click("TAP TO START");
            player.WaitForScene("Lobby");
            Assert.True(player.Sees("Riko"));
        }, _profile);
        // The unreadable text is kept under another name instead of being overwritten.
        Assert.Equal("{ torn", File.ReadAllText(Path.Combine(_profile, "settings.damaged.json")));
    }

    [Fact]
    public async Task The_name_survives_an_early_exit_and_a_change_of_server()
    {
        screen.Play(player =>
        {
            player.Click("PLAY");
            player.Type("Riko");
            player.Press(Keys.Enter);
            // The progress may be too short to be seen, on a fast or a busy computer.
            player.WaitFor(() => player.Sees("Getting ready   ") || player.Game.Scenes.CurrentName != "Login");
        }, _profile);
        screen.Play(player =>
        {
            player.WaitFor(() => player.Sees("Ready, Riko?"));
            player.Click("TAP TO START");
            player.WaitForScene("Play");
        }, _profile);
        // Its data lies inside the profile folder. It is stopped at the end of this method, before
        // Dispose deletes that folder.
        await using var elsewhere = await GameServer.StartAsync(new ServerOptions { DataFolder = Path.Combine(_profile, "elsewhere") });
        // First the usual server, which knows the player, then one with an empty folder. Riko must
        // appear on both, so the name can't come from the first server's data alone.
        foreach (var server in (string[])["", elsewhere.Address.ToString()])
            screen.Play(player =>
            {
                player.Game.Settings.SetInt(SavedKeys.TutorialCompleted, 1);
                player.WaitFor(() => player.Sees("Ready, Riko?"));
                player.Click("TAP TO START");
                player.WaitForScene("Lobby");
                Assert.True(player.Sees("Riko"));
            }, _profile, server: server);
    }

    [Fact]
    public void A_refused_name_does_not_prevent_the_sign_in()
    {
        // A key of the usual length of 64, but of an account that the server has not seen yet.
        File.WriteAllText(Path.Combine(_profile, "elixir.key"), new string('k', 64));
        screen.Play(player =>
        {
            player.Game.Settings.SetInt(SavedKeys.TutorialCompleted, 1);
            // These 20 characters exceed the limit of 15, so the server refuses the name while the
            // sign-in goes on.
            player.Game.Settings.SetString("PLAYER_NAME_ELIXIR", "longer than any name");
            player.Click("TAP TO START");
            player.WaitFor(() => player.Sees("Couldn't save your name: A name needs 1 to 15 letters."));
            player.WaitForScene("Lobby");
        }, _profile);
    }

    [Fact]
    public void Without_energy_for_the_tutorial_the_lobby_opens_with_an_explanation()
    {
        screen.Play(player =>
        {
            player.SignIn();
            // Like on a computer where nobody has played the tutorial yet.
            player.Game.Settings.SetInt(SavedKeys.TutorialCompleted, 0);
        }, _profile);
        // Changes the database between two runs, when no game is using it. Without pooling the
        // file is released as soon as the connection is disposed; a pooled connection would keep
        // it open for the next server and for the deletion of the folder.
        using (var data = new SqliteConnection($"Data Source={Path.Combine(ServerFolder, "dorvane.db")};Pooling=False"))
            data.Execute("UPDATE player SET energy = 0, energy_time = unixepoch()");
        screen.Play(player =>
        {
            player.Click("TAP TO START");
            player.WaitFor(() => player.Sees("You need 10 energy for a battle."));
            player.WaitForScene("Lobby");
        }, _profile);
    }

    [Fact]
    public void An_empty_key_file_leads_to_a_new_account()
    {
        // The file exists but holds no key, and the sign-in must run as on a first start.
        File.WriteAllText(Path.Combine(_profile, "elixir.key"), "");
        screen.Play(player => player.SignIn(), _profile);
    }

    [Fact]
    public void A_refused_sign_in_is_explained_and_another_account_can_be_used()
    {
        // Five characters instead of 64, so the server answers with a refusal and a reason, and
        // both have to be shown.
        File.WriteAllText(Path.Combine(_profile, "elixir.key"), "short");
        screen.Play(player =>
        {
            player.Click("TAP TO START");
            player.WaitFor(() => player.Sees("Login Failed: Your user ID or password is incorrect"));
            Assert.True(player.Sees("PLAY") && player.Sees("This key is too short to protect an account."));
            player.Wait(.5f);
            player.Picture("startup 9 refused");
            player.Game.Settings.SetInt(SavedKeys.TutorialCompleted, 1);
            player.Click("OTHER ACCOUNT");
            player.Type("Zoe");
            player.Press(Keys.Enter);
            player.WaitForScene("Lobby");
        }, _profile);
    }

    [Fact]
    public void An_unreadable_server_answer_counts_as_no_connection()
    {
        // Answers with a web page, as the login page of a public network does, so a reply alone
        // must not count as a connection.
        using var server = new PictureServer { Picture = "<html>Welcome to the hotel!</html>"u8.ToArray() };
        screen.Play(player => player.WaitFor(() => player.Sees("No Internet connection")), _profile, server: server.Address);
    }

    [Fact]
    public void Two_accounts_keep_their_names()
    {
        screen.Play(player =>
        {
            player.SignIn("Riko");
            Assert.Equal((16, "Riko"), (player.Game.Session.elixirUserId.Length, player.Game.Session.elixirNickname));
            // Left behind on purpose: both accounts use the same running game, and the second must
            // not inherit this from the first.
            player.Game.Session.removedTeam = new(new(), 0, []);
            LogOut(player);
            player.Click("OTHER ACCOUNT");
            player.Type("Zoe");
            player.Press(Keys.Enter);
            player.WaitFor(() => player.Sees("Welcome: Zoe!"));
            player.Picture("startup 10 welcome");
            player.WaitForScene("Lobby");
            Assert.True(player.Sees("Zoe") && !player.Sees("Riko"));
            Assert.Equal("", player.Game.Session.elixirUserId);
            Assert.Null(player.Game.Session.removedTeam);
            player.TakeDailyReward();
            LogOut(player);
            player.WaitFor(() => player.Sees("as Riko") && player.Sees("as Zoe"));
            player.Picture("startup 7 accounts");
            // PLAY continues with Riko, although Zoe was the last to sign in.
            player.Click("PLAY");
            player.Click("TAP TO START");
            player.WaitForScene("Lobby");
            Assert.True(player.Sees("Riko"));
        }, _profile);

        // Returns only when the login scene is open, so that the next click finds its buttons.
        static void LogOut(GamePlayer player)
        {
            player.Click("Settings");
            player.Click("LOG OUT");
            player.Click("Confirm");
            player.WaitForScene("Login");
        }
    }
}
