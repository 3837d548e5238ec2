/*
 * Plays the first copy of the game by holding the profile lock in the test itself, while the real
 * game is started on the same folder as the second.
 */
using Dorvane.Engine;

namespace Dorvane.Client.Tests.Startup;

[Collection(ScreenCollection.Name)]
public sealed class SecondCopyTests(ScreenFixture screen)
{
    [Fact]
    public void A_second_copy_of_the_game_starts_only_after_the_first_and_keeps_its_settings()
    {
        var profile = Directory.CreateTempSubdirectory("dorvane-").FullName;
        var first = ProfileLock.Take(profile);
        screen.Play(player =>
        {
            player.WaitFor(() => player.Sees("Dorvane is already running."));
            player.Picture("gate already running");
            player.Click("TRY AGAIN");
            player.WaitFor(() => player.Sees("Dorvane is already running."));
            // Written while the lock is still held. The second copy finds this value only if it
            // reads the settings after it has got the lock.
            new SavedSettings(profile).SetString("Introduction", "Written by the first");
            first.Dispose();
            player.Click("TRY AGAIN");
            player.WaitFor(() => player.Sees("PLAY"));
            player.SignIn();
            Assert.Equal("Written by the first", player.Game.Settings.GetString("Introduction"));
            // The running game now owns the lock, so taking it again must fail.
            Assert.Throws<ProfileInUseException>(() => ProfileLock.Take(profile));
        }, profile);
        Directory.Delete(profile, recursive: true);
    }
}
