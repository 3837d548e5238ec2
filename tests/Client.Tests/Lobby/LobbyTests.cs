using Dorvane.Client.Engine;
using Dorvane.Client.Tests.Playing;
using DV;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Lobby;

[Collection(ScreenCollection.Name)]
public sealed class LobbyTests(ScreenFixture screen)
{
    [Fact]
    public void A_mode_explains_itself_and_leads_nowhere_until_it_is_open() => screen.Play(player =>
    {
        player.SignIn();
        player.Click("ARENA");
        Assert.True(player.Sees("Arena is coming soon!!"));
        player.Click("About ADVENTURE");
        Assert.True(player.Sees("reveal the dark secret of Veltharn."));
        player.Wait(1);
        Assert.Equal("Lobby", player.Game.Scenes.CurrentName);
    });

    [Fact]
    public void The_reward_of_the_day_is_offered_until_it_is_taken() => screen.Play(player =>
    {
        player.SignIn();
        var bought = player.Game.Session.wallet!.qel;
        Assert.True(player.Sees(bought.ToString()!));
        Return(player);
        Assert.False(player.Sees("DAILY REWARDS"));
        player.Click("Daily rewards");
        Assert.True(player.Sees("The next one waits tomorrow.") && !player.Sees("CLAIM"));
    });

    [Fact]
    public void News_show_by_themselves_until_they_have_been_closed() => screen.Play(player =>
    {
        player.SignIn();
        var settings = player.Game.Session.consul!;
        (settings.BANNERS_VERSION, settings.BANNERS) = (4, """[{ "title": "<size=900>Big news" }, { "title": "More" }]""");
        Return(player);
        Assert.True(player.Sees("Big news"));
        player.Click("Next");
        player.Click("CLOSE");
        Return(player);
        Assert.False(player.Sees("More"));
        player.Click("News");
        player.Click("News 2");
        Assert.True(player.Sees("More"));
    });

    [Fact]
    public void The_player_takes_another_name_and_face() => screen.Play(player =>
    {
        player.SignIn("Riko");
        var other = player.Game.Session.fighters!.Last();
        player.Click("Settings");
        player.Click("PICTURE");
        player.Click("Face " + other.fighter_id);
        player.WaitFor(() => player.Game.Settings.GetInt("ProfileFighterID") == other.fighter_id);
        player.Click("LOG OUT");
        player.Press(Keys.Escape);
        player.Click("NAME");
        player.Erase();
        player.Type("Zo-e é");
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("From now on you are Zoe"));
        Assert.True(player.Sees("SETTINGS"));

        player.WaitFor(player.Game.Backend.User.initialize());
        var stored = player.Game.Session.userInfo!;
        Assert.Equal("Zoe", stored.playerName);
        Assert.StartsWith("iVBOR", stored.profileImage);
    });

    [Fact]
    public void A_refused_name_is_still_there_to_be_mended() => screen.Play(player =>
    {
        player.SignIn("Riko");
        var session = player.Game.Session;
        var userId = session.getUserId();
        session.setUserId("0");
        player.Click("Settings");
        player.Click("NAME");
        player.Type("_2");
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("Edit Player Name"));
        session.setUserId(userId);
        player.Click("SAVE");
        player.WaitFor(() => player.Sees("From now on you are Riko_2"));
    });

    [Fact]
    public void A_quick_fight_is_a_battle_of_the_story_even_after_the_arena() => screen.Play(player =>
    {
        player.SignIn();
        var session = player.Game.Session;
        Assert.False(player.Sees("QUICK FIGHT"));
        session.userStageIndex = 5;
        Return(player);
        player.Picture("lobby 5 quick fight");
        session.gameMode = 2;
        player.Click("QUICK FIGHT");
        player.WaitForScene("Play");
        Assert.Equal((1, "STG001_6"), (session.gameMode, session.selectedStage));
    });

    [Theory]
    [InlineData("https://example.com/news?id=1", true)]
    [InlineData("http://example.com", true)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("javascript:alert(1)", false)]
    [InlineData("/usr/bin/env", false)]
    [InlineData("calc.exe", false)]
    [InlineData("", false)]
    [InlineData(null, false)]
    public void Only_pages_of_the_web_are_opened(string? address, bool opens) => Assert.Equal(opens, WebPage.Find(address) is not null);

    static void Return(GamePlayer player)
    {
        player.Game.SceneChanger.BackToLobby();
        player.WaitForScene("Lobby");
        player.Wait(.5f);
    }
}
