/*
 * Drives the "Scaffolding" screen as a player would: the roster buttons, the choice of a scene by
 * mouse and keys, and the deletion of saved settings. Each test hands a script to the shared
 * screen fixture, and its steps build on one another, so their order matters. The results are read
 * from the texts on screen, from the game's session and settings, and from the Quitting event.
 */
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Workshop;

[Collection(ScreenCollection.Name)]
public sealed class ScaffoldingTests(ScreenFixture screen)
{
    [Fact]
    public void The_player_is_loaded_and_can_still_go_back() => screen.Open("Scaffolding", player =>
    {
        player.Click("LOAD PLAYER");
        player.WaitFor(() => player.Sees("Total Fighter:  4"));
        player.Click("PUT NINTH FIGHTER FIRST");
        Assert.True(player.Sees("The roster has no ninth fighter."));
        // This is the session's own list, so the button sees the added fighters at once. The
        // roster starts with four; the ninth is added at a count of 8 and so gets the id 908.
        var roster = player.Game.Session.fighters!;
        while (roster.Count < 9) roster.Add(Fighter.Create(Fighter.Class.Trickster, 900 + roster.Count, 1));
        player.Click("PUT NINTH FIGHTER FIRST");
        Assert.True(player.Sees("Fighter 0 :  {\"fighter_id\":908"));
        player.Press(Keys.A);
        player.Wait(.45f);
        player.Picture("workshop scaffolding");
        player.Click("Back");
        player.WaitForScene("Workshop");
    });

    [Fact]
    public void Space_logs_the_chosen_scene_and_Escape_ends_the_game() => screen.Open("Scaffolding", player =>
    {
        var hasQuit = false;
        player.Game.Quitting += () => hasQuit = true;
        player.Click("Lobby");
        player.Click("Market");
        player.Press(Keys.Space);
        Assert.Contains(player.Texts, text => text.StartsWith("Market\n", StringComparison.Ordinal));
        player.StaysIn("Scaffolding");
        player.Press(Keys.Escape);
        Assert.True(hasQuit);
    });

    [Fact]
    public void Settings_are_deleted_only_after_a_confirmation() => screen.Open("Scaffolding", player =>
    {
        player.Game.Settings.SetString("sandbox", "kept");
        player.Click("DELETE ALL SAVED SETTINGS");
        player.Picture("workshop delete settings");
        player.Click("NO");
        Assert.Equal("kept", player.Game.Settings.GetString("sandbox"));
        player.Click("DELETE ALL SAVED SETTINGS");
        player.Click("DELETE");
        Assert.Equal("", player.Game.Settings.GetString("sandbox"));
        // Reading the settings again shows that the deletion also reached the stored copy, not
        // only the values in memory.
        player.Game.Settings.Reload();
        Assert.False(player.Game.Settings.Has("sandbox"));
    });
}
