/*
 * Takes pictures of the lobby for people to look at, and checks little beyond reaching each page.
 * One test opens the windows of the lobby and then fills the session with rare states, the other
 * walks through the early story marks.
 */
namespace Dorvane.Client.Tests.Lobby;

[Collection(ScreenCollection.Name)]
public sealed class LobbyGallery(ScreenFixture screen)
{
    [Fact]
    public void Lobby_and_its_windows() => screen.Play(player =>
    {
        player.SignIn();
        player.Picture("lobby 1", after: 1);
        // A long address shows whether the settings window has room for it.
        player.Game.Session.userInfo!.walletAddress = "0x51c0ffee0000000000000000000000000000d0e5";
        player.Click("Settings");
        player.Picture("lobby 2 settings", after: .5f);
        player.Click("CLOSE");
        player.Click(player.Game.Session.fighters![0].name);
        player.WaitForScene("FighterInfo");
        player.Picture("lobby 3 fighter", after: 1);

        var session = player.Game.Session;
        // From here on the session is changed by hand, without the server, so that boosts, a
        // locked fighter, a legendary one, a tournament and an empty place in the team appear in
        // one picture.
        session.userStageIndex = 9;
        (session.userStatus!.exp_boost_amount, session.userStatus.exp_boost_percent) = (3, 20);
        (session.fighters![0].is_locked, session.fighters[1].rarity_id) = (true, (int)Fighter.Rarity.Legendary);
        (session.consul!.BANNERS, session.consul.IS_ELIXIR_TOURNAMENT_ON, session.consul.ELIXIR_TOURNAMENT_URL) = ("[{}]", true, "https://example.com");
        session.teams![0].fighters[2] = null;
        // The lobby is loaded again, so that it is built from the changed values.
        player.Game.SceneChanger.BackToLobby();
        player.WaitForScene("Lobby");
        player.Picture("lobby 4 everything", after: 1.5f);
        player.Click("Daily rewards");
        player.Picture("lobby 5 daily rewards", after: .5f);
        player.Click("CLOSE");
        player.Click("News");
        player.Picture("lobby 6 news", after: .5f);
    });

    [Fact]
    public void Lobby_as_it_opens_up() => screen.Play(player =>
    {
        player.SignIn();
        player.Picture("opening 0", after: 1);
        foreach (var mark in (int[])[1001, 1002, 1003, 1005, 1007, 1009])
        {
            player.Set($"story_mark = {mark}");
            player.Game.SceneChanger.BackToLobby();
            // The lobby is already the current scene, so waiting for its name alone could succeed
            // before the reload has begun.
            player.WaitFor(() => player.Game.Scenes.IsChanging);
            player.WaitForScene("Lobby");
            player.Picture($"opening {mark} a", after: 1);
            // A second picture, much later, shows the lobby after whatever moves at the start has
            // settled.
            player.Picture($"opening {mark} b", after: 12);
        }
    });
}
