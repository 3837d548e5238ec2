/*
 * Checks for which stages a saved team still counts, and which changes among the fighters end
 * that. The steps build on each other in one session: each answer depends on the saves and changes
 * before it, so they can't be reordered. A save for STG001_3 also holds for STG001_9, but not for
 * STG002_1.
 */
using Dorvane.Client.Pve;

namespace Dorvane.Client.Tests.Pve;

[Collection(ScreenCollection.Name)]
public sealed class FormedTeamTests(ScreenFixture screen)
{
    [Fact]
    public void A_team_that_was_taken_stays_until_there_is_news() => screen.Play(player =>
    {
        player.SignIn();
        var (game, fighters) = (player.Game, player.Game.Session.fighters!);
        Assert.False(FormedTeam.Holds(game, "STG001_3"));
        FormedTeam.Save(game, "STG001_3");
        Assert.True(FormedTeam.Holds(game, "STG001_9"));
        Assert.False(FormedTeam.Holds(game, "STG002_1"));
        // Whoever goes back to the first district hears nothing again.
        FormedTeam.Save(game, "STG002_1");
        // The last districts have one stage each.
        Assert.False(FormedTeam.Holds(game, "STG006_1"));
        FormedTeam.Save(game, "STG004_1");
        Assert.True(FormedTeam.Holds(game, "STG006_1"));
        Assert.True(FormedTeam.Holds(game, "STG001_9"));

        player.Change(fighters[0], "level = 4");
        Assert.True(FormedTeam.Holds(game, "STG001_9"));
        player.Change(fighters[1], "level = 2");
        Assert.False(FormedTeam.Holds(game, "STG001_9"));

        // The level of fighters[1] has just ended the hold, so a new save is needed before
        // recruits can be tested.
        FormedTeam.Save(game, "STG001_9");
        player.Set("qel = 9000");
        for (var recruits = 0; recruits < 4; recruits++) player.Recruit("token_id = 10011, class_id = 8, rarity_id = 5, generation_id = 3, body_part_top_id = 1077, body_part_body_id = 2029");
        Assert.True(FormedTeam.Holds(game, "STG001_9"));
        // The last recruit is looked up in the session, as fighters was read before the
        // recruiting.
        player.Change(game.Session.fighters![^1], "level = 2");
        Assert.False(FormedTeam.Holds(game, "STG001_9"));
    });
}
