/*
 * Checks what popups, notices and waiting do to the screen beneath them, and which clicks get
 * through. Each test plays its own game on the thread of the shared fixture. Tests that need the
 * server or the lobby sign in first, the others start in the login scene and put their own button
 * or popup there.
 */
using Dorvane.Client.Widgets;
using Microsoft.Xna.Framework;

namespace Dorvane.Client.Tests.Popups;

[Collection(ScreenCollection.Name)]
public sealed class PopupTests(ScreenFixture screen)
{
    [Fact]
    public void The_screen_waits_for_all_steps_of_a_request() => screen.Play(player =>
    {
        player.SignIn();
        var (game, isHalfway, rest) = (player.Game, false, new TaskCompletionSource());
        // The request has two steps: a real call to the server, and a task that ends only when the
        // test says so. Halfway, one answer has already come, and the screen must still wait for
        // the other step.
        game.Popups.Ask(async () =>
        {
            await game.Backend.User.GetUserStatus(false);
            isHalfway = true;
            await rest.Task;
        });
        player.WaitFor(() => isHalfway);
        Assert.True(game.Screen.IsWaiting);
        rest.SetResult();
        player.WaitFor(() => !game.Screen.IsWaiting);
    });

    [Fact]
    public void Notices_do_not_block_clicks() => screen.Play(player =>
    {
        var pressed = 0;
        // Centred on a screen 1920 wide, the button reaches from 510 to 1410 across and from 100
        // to 300 down, so all three clicks below lie on it.
        var button = player.Game.Ui.Button("UNDER IT", () => pressed++, width: 900, height: 200);
        (button.HorizontalAlignment, button.Top) = (Myra.Graphics2D.UI.HorizontalAlignment.Center, 100);
        player.Game.Scenes.Current!.Root.Widgets.Add(button);
        player.Game.Popups.ShowNotice("The team is saved");
        player.Wait(.5f);
        // Clicks on its frame, its icon and its text.
        foreach (var x in (int[])[800, 838, 960]) player.Click(new Point(x, 190));
        Assert.Equal(3, pressed);
    }, scene: "Login");

    [Fact]
    public void Notices_close_with_their_screen_but_errors_stay() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        game.Popups.ShowNotice("Only here");
        player.Wait(.5f);
        player.Click("TEAM");
        // Right after the click the old scene is still there, and its notice with it. Only when
        // the next scene has opened must the notice be gone.
        Assert.True(player.Sees("Only here"));
        player.WaitForScene("TeamSetup");
        Assert.False(player.Sees("Only here"));
        // Shown before the scene changes, so that the error has to survive the way back to the
        // lobby.
        game.Popups.ShowWarnError("The door was closed");
        game.SceneChanger.PreviousScene();
        player.WaitForScene("Lobby");
        Assert.True(player.Sees("The door was closed"));
    });

    [Fact]
    public void An_accidental_second_click_does_not_reach_the_screen_under_a_window() => screen.Play(player =>
    {
        var pressed = 0;
        // Covers the whole screen, so a click that gets past the window is counted wherever it
        // lands.
        player.Game.Scenes.Current!.Root.Widgets.Add(player.Game.Ui.Button("UNDER IT", () => pressed++, width: 1920, height: 1080));
        player.Game.Popups.OpenDefaultPopup("Gym", "You have no fighters to train yet.");
        player.Click("OK");
        // The pointer is still where OK was, so this is the second half of a double click. The
        // window has already closed, yet the button must not be pressed.
        player.Click(player.Game.Input.Position);
        Assert.Equal((0, false), (pressed, player.Game.Screen.HasPopup));
        player.Wait(.5f);
        // The same click counts after half a second, so the protection must not last longer than
        // that.
        player.Click(player.Game.Input.Position);
        Assert.Equal(1, pressed);
        // Windows that don't ask anything are also closed by a click beside them.
        player.Game.Popups.OpenDefaultPopup("Gym", "You have no fighters to train yet.");
        player.Click(new Point(20, 20));
        Assert.False(player.Game.Screen.HasPopup);
    }, scene: "Login");

    [Fact]
    public void View_more_shows_the_rest_of_a_message() => screen.Play(player =>
    {
        player.Game.Popups.OpenDefaultPopup("Tournament", "Everybody starts even.", "Your own cores don't count there.");
        Assert.False(player.Sees("Your own cores"));
        player.Click("View More");
        // The rest is added to the message after a line break, and doesn't replace it.
        Assert.True(player.Sees("Everybody starts even.\nYour own cores don't count there."));
        player.Click("View Less");
        Assert.False(player.Sees("Your own cores"));
    }, scene: "Login");

    /// <summary>
    /// The typed text is added to the name already in the field: 4 and 13 letters make 17, which is
    /// over the limit of 15.
    /// </summary>
    [Theory]
    [InlineData("Riko", "!", "Can't type special character !")]
    [InlineData("Riko", "_of_the_Roofs", "Can't type more than 15 character !")]
    public void Invalid_names_are_explained(string before, string typed, string reason) => screen.Play(player =>
    {
        player.Game.Popups.OpenInputPopup(PlayerName.Question(before), _ => { });
        player.Type(typed);
        Assert.True(player.Sees(reason));
    }, scene: "Login");
}
