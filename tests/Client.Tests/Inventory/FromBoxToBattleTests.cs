/*
 * Plays one story across two client sessions that share a profile directory. The first session
 * wins a box, opens boxes until three equal bars allow crafting, crafts until a fighter can wear
 * the result, equips it, fights with it and sells the loose gear. It ends by writing wallet, items
 * and fighters to a text. The second session signs in again on the same profile and must produce
 * the same text. The helpers below drive the lobby, bag and crafting pages, and each of them reads
 * the live session, so they have to run in the order of the story.
 */
using System.Text.RegularExpressions;
using Dorvane.Client.Guidance;
using Dorvane.Client.Widgets;
using DV;

namespace Dorvane.Client.Tests.Inventory;

/// <summary>
/// xUnit runs the test classes of one collection one after another and hands them the same fixture,
/// so two classes never drive the screen at once.
/// </summary>
[Collection(ScreenCollection.Name)]
public sealed class FromBoxToBattleTests(ScreenFixture screen)
{
    /// <summary>
    /// These are item ids: WinBox watches the amount of Box, and CanCraft looks for three of either
    /// bar.
    /// </summary>
    const int Holobar = 1, Goldbar = 2, Box = 147;

    [Fact]
    public void An_item_made_from_a_won_box_can_be_worn_in_the_next_battle()
    {
        // Both Play calls get this directory, which is how the second session finds what the first
        // one left.
        var profile = Directory.CreateTempSubdirectory("dorvane-").FullName;
        var left = "";
        screen.Play(player =>
        {
            player.SignIn();
            player.Set("energy = 100000");
            // With one bar of each kind to begin with, two more of the same kind are enough for
            // CanCraft.
            player.Give((Holobar, 1), (Goldbar, 1));
            var session = player.Game.Session;

            player.ChooseStage();
            player.BeginFight();
            player.FightOn();
            WinBox(player);

            // The content of boxes and the crafted items are random, so more boxes are opened until a fighter can wear something.
            var (made, fighter, slot) = (new Item(), (Fighter?)null, 0);
            while (fighter is null)
            {
                GoTo(player, "BAG", "Inventory");
                player.Click("Misc");
                // Each round opens the boxes at hand and tests again. When none is left, 50 more
                // are given and the bag is entered anew before the next test.
                while (!CanCraft(session))
                {
                    player.Click($"Item {Find(session, Box).rid}");
                    player.Click(BoxOpening.CallFor(Find(session, Box)));
                    player.Click("Collect");
                    if (Count(session, Box) > 0) continue;
                    player.Give((Box, 50));
                    GoTo(player, "BAG", "Inventory");
                    player.Click("Misc");
                }
                // If nobody can wear the crafted item, PlaceFor gives a null fighter and the outer
                // loop crafts another one.
                made = Craft(player);
                (fighter, slot) = PlaceFor(session, made);
            }
            GoTo(player);
            EquipmentTests.OpenPage(player, fighter.fighter_id);
            player.Click($"Slot {slot}");
            // Equal things are one tile, which stands for the first of them.
            made = session.items!.Find(item => item.item_id == made.item_id && item.itemSelectedByFighterID == 0)!;
            player.Click($"Item {made.rid}");
            player.Click("EQUIP");
            player.WaitFor(() => session.items!.Exists(item => item.rid == made.rid && item.itemSelectedByFighterID == fighter.fighter_id));

            GoTo(player);
            player.ChooseStage();
            // Battle fighters carry their id as text, hence the interpolation. One effect is
            // expected, for the one item just put on.
            Assert.Equal(1, player.BeginFight().Battle.player1.fighterList.Find(one => one.ID == $"{fighter.fighter_id}")?.equipmentEffect?.Count);
            player.FightOn();

            GoTo(player, "BAG", "Inventory");
            // The loop below searches the list again after each sale, because selling changes it.
            // It ends when the worn item is the only artifact or stone.
            player.Click("All");
            while (session.items!.Find(item => (item.IsArtifact || item.IsStone) && item.itemSelectedByFighterID == 0) is { } rest) Sell(player, rest);
            Assert.Equal(made.rid, Assert.Single(session.items!, item => item.IsArtifact || item.IsStone).rid);
            left = Belongings(session);
        }, profile);

        screen.Play(player =>
        {
            player.SignInAgain();
            // The comparison is between JSON texts, so a changed order of items or fighters would
            // fail it as well as a changed value.
            Assert.Equal(left, Belongings(player.Game.Session));
        }, profile);
        Directory.Delete(profile, recursive: true);
    }

    /// <summary>
    /// Callers must know that the item is there, since a missing one comes back as null. Count is
    /// the one to use when it may be absent, as it then gives 0.
    /// </summary>
    static Item Find(GameSession session, int id) => session.items!.Find(item => item.item_id == id)!;
    static int Count(GameSession session, int id) => session.items!.Find(item => item.item_id == id)?.amount ?? 0;
    static bool CanCraft(GameSession session) => Count(session, Holobar) >= 3 || Count(session, Goldbar) >= 3;

    /// <summary>The stage gives one of three items at random. Further victories are only reported, not fought.</summary>
    static void WinBox(GamePlayer player)
    {
        var (session, user) = (player.Game.Session, player.Game.Backend.User);
        // The amount before the first report is the yardstick: reports go on until it differs,
        // however many victories that takes.
        for (var before = Count(session, Box); Count(session, Box) == before;)
        {
            player.WaitFor(user.GameStart());
            player.WaitFor(user.GameEnd(new StageResult { isPassed = true, progress = 100, score = 100 }));
        }
    }

    static Item Craft(GamePlayer player)
    {
        var session = player.Game.Session;
        // Remembering the rids beforehand lets Single pick out the crafted item. It throws if
        // crafting added no entry or more than one.
        var known = session.items!.Select(item => item.rid).ToHashSet();
        GoTo(player, "CRAFTING", "Crafting");
        // The charm is the fallback, so the caller must have made sure with CanCraft that one of
        // the two bars suffices.
        player.Click(Count(session, Goldbar) >= 3 ? "Pocket Stone" : "Scrap Charm");
        player.Click("CRAFT");
        player.Click("Collect");
        return session.items!.Single(item => !known.Contains(item.rid));
    }

    /// <summary>
    /// Tries slots 0 to 6 of each fighter in turn and takes the first for which WhyNotEquip has no
    /// objection, that is, an empty text. Without a match the default pair (null, 0) is returned,
    /// which callers read as "craft again".
    /// </summary>
    static (Fighter?, int) PlaceFor(GameSession session, Item item) =>
        session.fighters!.SelectMany(fighter => Enumerable.Range(0, 7).Select(slot => (fighter, slot)))
            .FirstOrDefault(place => place.fighter.WhyNotEquip(item, place.slot, session.content).Length == 0);

    static void Sell(GamePlayer player, Item item)
    {
        // Taken before the sale, so that exactly one entry less and exactly one resell price more
        // can be checked afterwards.
        var (money, count) = (player.Game.Session.wallet!.qel, player.Game.Session.items!.Count);
        // Any of several equal things can stand for all.
        var equals = player.Game.Session.items!.Where(other => Stack.AreEqual(other, item)).Select(static other => $"Item {other.rid}").ToList();
        player.WaitFor(() => player.Widgets().Any(widget => equals.Contains(widget.Id)));
        player.Click(player.Widgets().First(widget => equals.Contains(widget.Id)).Id!);
        player.Click("SELL");
        player.Click("Confirm");
        // Of equal things, any one can go.
        player.WaitFor(() => player.Game.Session.items!.Count < count);
        Assert.Equal(money + item.resell_price, player.Game.Session.wallet!.qel);
    }

    /// <summary>Goes through the lobby, whose buttons have names.</summary>
    static void GoTo(GamePlayer player, string door = "", string scene = "")
    {
        if (player.Game.Scenes.CurrentName != "Lobby")
        {
            player.Game.SceneChanger.LoadScene("Lobby");
            player.WaitForScene("Lobby");
        }
        // Windows left open are closed first, so that the click on the door meets the bare lobby.
        // Without a door the walk ends here.
        while (player.Game.Screen.CloseTop()) { }
        if (door.Length == 0) return;
        player.Click(door);
        player.WaitForScene(scene);
    }

    /// <summary>Without the addresses of pictures, which change with each start of the server.</summary>
    static string Belongings(GameSession session) =>
        Regex.Replace(GameJson.Write(new object?[] { session.wallet, session.items, session.fighters }), @"127\.0\.0\.1:\d+", "");
}
