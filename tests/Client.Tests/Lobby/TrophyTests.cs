/*
 * Checks which trophies the lobby displays before and after progress is written into the player's
 * state and saved stage results. Each change is followed by Return, which loads the lobby again,
 * and then Shown reads the trophies from the widgets on screen.
 */
using Dorvane.Art.Scenery.Rooms;
using Dorvane.Rules.Stages;
using DV;

namespace Dorvane.Client.Tests.Lobby;

[Collection(ScreenCollection.Name)]
public sealed class TrophyTests(ScreenFixture screen)
{
    /// <summary>
    /// Shown filters this list and keeps its order, so the expected trophies below must be in the
    /// same order.
    /// </summary>
    static readonly string[] Some = [Trophies.Belt, Trophies.Cup, Trophies.Medal(0), Trophies.Medal(1), Trophies.Star(0), Trophies.Star(1)];

    [Fact]
    public void Trophies_in_the_lobby_show_what_was_won() => screen.Play(player =>
    {
        player.SignIn();
        var (settings, session) = (player.Game.Settings, player.Game.Session);
        Assert.Empty(Shown());
        player.Picture("trophies before", after: 1);

        player.Set($"story_mark = {StagePlace.EndOfStory.Mark}, pvp_score = 100000");
        // Results go straight into the saved settings, without a fight being played.
        Rate("STGDgn_HDM", 1);
        // All stars of the first district, and all but one of the second.
        foreach (var place in StagePlace.All.Where(static place => place is { IsEvent: false, Difficulty: StagePlace.Normal, Zone: 1 or 2 })) Rate(place.Stage, StageResult.AllStars);
        // Must come after the loop, which has just given this stage all its stars. One star less
        // keeps Star(1) away, while Star(0) appears.
        Rate("STG002_9", StageResult.AllStars - 1);
        Return();
        Assert.Equal([Trophies.Belt, Trophies.Cup, Trophies.Medal(0), Trophies.Star(0)], Shown());
        for (var at = 1; at <= 6; at++) player.Picture($"trophies {at}", after: .5f);
        Assert.Contains($"{District.All[0].AreaName}: every star is yours", player.Widgets().Select(static widget => widget.Tooltip));

        // The player loses the cup to another one with a better score.
        player.Set("pvp_score = 3");
        Return();
        Assert.DoesNotContain(Trophies.Cup, Shown());

        void Rate(string stage, int stars) => settings.SetInt(SavedKeys.StageResultRate(session, stage), stars);

        void Return()
        {
            player.Game.SceneChanger.BackToLobby();
            player.WaitForScene("Lobby");
        }

        IEnumerable<string> Shown() => Some.Where(trophy => player.Widgets().Any(widget => widget.Id == trophy));
    });
}
