/*
 * Uses the profile screen like a player, and compares what it shows with the session, the local
 * settings and the server. One test makes all changes in a row, the other looks at the hint about
 * further frames. Many changes take effect only after a while, so the steps wait for a value
 * before they go on.
 */
namespace Dorvane.Client.Tests.Profile;

[Collection(ScreenCollection.Name)]
public sealed class ProfileTests(ScreenFixture screen)
{
    [Fact]
    public void The_player_takes_a_frame_a_face_a_name_and_an_introduction() => screen.Play(player =>
    {
        player.SignIn("Riko");
        player.Click("Profile");
        player.WaitForScene("Profile");
        var session = player.Game.Session;
        player.Click("Street Chalk");
        player.WaitFor(() => session.userStatus!.equipped_frame_id == 2);
        Assert.True(player.Sees("Drawn by hand on the first day."));

        player.Click("PICTURE");
        var other = session.fighters!.Last();
        player.Click("Fighter " + other.fighter_id);
        player.WaitFor(() => player.Game.Settings.GetInt("ProfileFighterID") == other.fighter_id);
        // A second click brings back the face that the player had before.
        player.Click("Fighter " + other.fighter_id);
        // Also waits for the end of the request, or the picture could show a waiting screen.
        player.WaitFor(() => player.Game.Settings.GetInt("ProfileFighterID") == 0 && !player.Game.Screen.IsWaiting);
        player.Picture("profile first face", after: 1);

        player.Click("Rename");
        // The field may still hold the old name, and typing adds to what is there.
        player.Erase();
        player.Type("Zoe");
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("Your name is now Zoe"));

        player.Click("ABOUT ME");
        player.Click("Introduction");
        player.Type("I <b>never</b> run");
        player.Click("SAVE");
        // A zero-width space after the bracket keeps the text from being read as markup, so the
        // player sees the tag as it was typed.
        Assert.True(player.Sees("I <\u200bb>never"));

        player.Click("INVITE");
        player.WaitFor(() => player.Sees("DV000001"));

        // Everything except the introduction is saved on the server.
        player.WaitFor(player.Game.Backend.User.GetUserStatus(false));
        // The status has just been fetched again, so this is the server's value and not one that
        // only the client remembers.
        Assert.Equal(2, session.userStatus!.equipped_frame_id);
        player.Click("FRAME");
        player.Click("Street Chalk");
        // Clicking the frame in use takes it off, which leaves null and not another frame.
        player.WaitFor(() => session.userStatus.equipped_frame_id is null);
    });

    [Fact]
    public void No_frame_is_promised_after_the_last() => screen.Play(player =>
    {
        player.SignIn();
        foreach (var (won, isMore) in ((int, bool)[])[(1009, true), (2009, false)])
        {
            player.Set($"story_mark = {won}");
            // Loads the scene again for each mark, so that the hint is decided anew: shown at
            // 1009, gone at 2009.
            player.Game.SceneChanger.LoadScene("Profile");
            player.WaitForScene("Profile");
            player.Wait(.1f);
            Assert.Equal(isMore, player.Sees("Win story stages to earn more"));
            player.GoHome();
        }
    });
}
