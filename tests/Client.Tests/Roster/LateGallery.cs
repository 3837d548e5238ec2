/*
 * Takes pictures of the game's main screens for an account late in the game, as a single test that
 * checks no values. It first builds the account with many fighters, a full bag and a highly
 * trained first fighter, then walks from the lobby into one scene after another and back. The
 * fighter's pages follow, and the gym is shown again once grit is low.
 */
namespace Dorvane.Client.Tests.Roster;

/// <summary>Pictures for a player after many weeks, with a long roster, a full bag and the highest levels.</summary>
[Collection(ScreenCollection.Name)]
public sealed class LateGallery(ScreenFixture screen)
{
    [Fact]
    public void Late_player() => screen.Play(player =>
    {
        player.SignIn();
        player.Set("qel = 1234567, dv = 4321, ruby = 54321, grit = 98765, energy = 118, craft_exp = 3000");
        for (var i = 0; i < 24; i++) player.WaitFor(player.Game.Backend.Shop.MintOffChainFighter(0));
        // The two ranges give one piece each of 26 and 22 different ids, 20004 to 20029 and 10005
        // to 10026.
        player.Give([.. Enumerable.Range(20004, 26).Concat(Enumerable.Range(10005, 22)).Select(static item => (item, 1)),
            (147, 12), (701, 1), (1, 999), (2, 640), (3, 88)]);
        player.Change(player.Game.Session.fighters![0], $"exp = {Fighter.MostExperience}, level = 6, stats_upgrade_1 = 1, stats_upgrade_2 = 2, stats_upgrade_3 = 3, skillpoint_upgrade_1 = 1, skillpoint_upgrade_2 = 1, skill_point = 2");
        // The 24 mints above make sure that index 20 exists. This fighter is untouched by the
        // change to the first one.
        var newcomer = player.Game.Session.fighters[20];
        foreach (var (door, scene) in ((string, string)[])[("FIGHTERS", "Fighters"), ("GYM", "Gym"), ("BAG", "Inventory"),
            ("CRAFTING", "Crafting"), ("RECRUIT", "Recruit"), ("MARKET", "Market")])
        {
            player.Click(door);
            player.WaitForScene(scene);
            player.Picture($"late {scene.ToLowerInvariant()}", after: 1);
            player.GoHome();
        }
        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        player.Click("DETAILS");
        player.WaitForScene("FighterInfo");
        foreach (var tab in (string[])["STATUS", "CORE TREE", "EQUIPMENT"])
        {
            player.Click(tab);
            player.Picture($"late {tab.ToLowerInvariant()}", after: .5f);
        }
        player.GoHome();
        player.Set("grit = 30");
        player.Game.Settings.SetInt("SelectFighterID", newcomer.fighter_id);
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Picture("late gym little grit", after: 1);
        player.GoHome();
        player.Game.Scenes.Load("TeamSetup");
        player.WaitForScene("TeamSetup");
        player.Click("CHANGE");
        player.Picture("late team", after: .5f);
    });
}
