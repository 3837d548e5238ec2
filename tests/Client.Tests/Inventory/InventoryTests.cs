/*
 * Checks the bag and what hangs on it: piles, marks for new things, sorting, selling, using,
 * giving and equipping. Most tests sign in, put known items on the server with Give, act through
 * clicks on widgets and then compare the session with what the page shows. Tiles are addressed as
 * "Item" plus rid and fighters as "Fighter" plus id, so tests look those numbers up in the session
 * first. A few tests skip the page and ask GearShare, Spares, Stack or Wearers directly.
 */
using Dorvane.Client.Guidance;
using Dorvane.Client.Inventory;
using Dorvane.Client.Widgets;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Inventory;

[Collection(ScreenCollection.Name)]
public sealed class InventoryTests(ScreenFixture screen)
{
    [Fact]
    public void Only_as_many_fighters_carry_an_item_as_there_are_in_the_bag() => screen.Play(player =>
    {
        player.SignIn();
        // The items the player starts with are removed first, so that only the given ones can turn
        // up in the shares.
        player.Forget("item");
        foreach (var amount in (int[])[1, 2])
        {
            player.Give((139, amount));
            var shares = GearShare.Among(player.Game, player.Game.Backend.Teams.GetMembers(), packs: true);
            // The things of all members are counted together: an amount of 1 must reach one
            // fighter and an amount of 2 two of them.
            Assert.Equal(amount, shares.SelectMany(static share => share.Things).Count(static thing => thing.Item.item_id == 139));
        }
    });

    [Fact]
    public void New_items_are_marked_until_seen_and_lead_to_a_fighter_who_can_wear_them() => screen.Play(player =>
    {
        player.SignIn();
        // The count before the gift is the baseline, so things that already wait after signing in
        // don't disturb the test.
        var waiting = new NewThings(player.Game).Waiting;
        player.Give((10033, 1));
        Assert.Equal(waiting + 1, new NewThings(player.Game).Waiting);
        var session = player.Game.Session;
        var stone = session.items!.Find(item => item.item_id == 10033)!;
        // The wearer is looked up by the rules instead of being fixed, so the test doesn't depend
        // on which fighters the player owns.
        var wearer = session.fighters!.Find(fighter => fighter.CanEverWear(stone, session.content))!;
        player.Click("BAG");
        player.WaitForScene("Inventory");
        Assert.Single(player.Texts, "NEW");
        player.Click($"Item {stone.rid}");
        player.Click($"Fighter {wearer.fighter_id}");
        player.WaitForScene("FighterInfo");
        player.Click("EQUIP");
        // The fighter is fetched by id on each check, so the wait also works if the session
        // replaces its fighter objects meanwhile.
        player.WaitFor(() => session.getFighterById(wearer.fighter_id)!.equipments!.Exists(worn => worn.item_id == 10033));
        Assert.True(player.Sees("Element points") && player.Sees(wearer.name));

        // It can be taken off from the bag just as quickly.
        player.Click("Back");
        player.WaitForScene("Inventory");
        player.Click("Consumables");
        player.Click($"Item {stone.rid}");
        player.Click($"Fighter {wearer.fighter_id}");
        player.WaitForScene("FighterInfo");
        player.Click("UNEQUIP");
        // An empty list is the right sign here only because the stone was the one thing this
        // fighter wore.
        player.WaitFor(() => session.getFighterById(wearer.fighter_id)!.equipments!.Count == 0);

        // The bag is left and entered again, as the mark must stay away on a new visit and not
        // just vanish from the open page.
        player.GoHome();
        player.Click("BAG");
        player.WaitForScene("Inventory");
        player.Click("Consumables");
        Assert.False(player.Sees("NEW"));
    });

    [Fact]
    public void Equal_stones_share_a_cell_and_are_sold_one_after_the_other() => screen.Play(player =>
    {
        const int stone = 10033, other = 10006;
        player.SignIn();
        // One stone comes first, then the other kind, then seven more stones. That makes eight
        // entries of the first kind with a different one in between, so a change of order after a
        // sale would show.
        player.Give([(stone, 1), (other, 1), .. Enumerable.Repeat((stone, 1), 7)]);
        player.Click("BAG");
        player.WaitForScene("Inventory");
        player.Click("Consumables");
        // Two sales in a row: the pile shows x8 and 7 are left, then it shows x7 and 6 are left.
        foreach (var count in (int[])[8, 7])
        {
            player.WaitFor(() => player.Texts.Count(text => text == $"x{count}") == 1);
            // After a sale, the next one is chosen.
            player.Click("SELL");
            Assert.True(player.Sees($"24 QEL for one of {count}"));
            player.Click("Confirm");
            player.WaitFor(() => player.Game.Session.items!.Count(static item => item.item_id == stone) == count - 1);
            // The others stay where they are.
            Assert.Equal([stone, other], player.Game.Session.items!.Select(static item => item.item_id).Where(static kind => kind is stone or other).Distinct());
        }
    });

    [Fact]
    public void Equal_stones_that_are_worn_share_a_cell_of_their_own()
    {
        // Stones 1 and 3 are free, 2 and 4 are worn by different fighters. The result is two piles
        // of two: being worn separates stones, but who wears them does not.
        Item[] stones = [Stone(1), Stone(2, wearer: 7), Stone(3), Stone(4, wearer: 8)];
        Assert.Equal([2, 2], Stack.Pile(stones, static _ => false).Select(static stack => stack.Count));

        // A wearer of 0 stands for nobody, as elsewhere in the items of the session.
        static Item Stone(int rid, int wearer = 0) => new() { item_id = 10033, rid = rid, itemSelectedByFighterID = wearer };
    }

    [Fact]
    public void An_item_that_several_members_could_wear_is_no_spare() => screen.Play(player =>
    {
        const int stone = 10037;
        player.SignIn();
        // Twelve copies are far more than the four that the range below allows as useful, so some
        // must be left over as spares.
        player.Give([.. Enumerable.Repeat((stone, 1), 12)]);
        var game = player.Game;
        // Collects the copies that the sharing would hand to members of the team. These are the
        // ones that must not be offered for sale.
        var useful = GearShare.Among(game, game.Backend.Teams.GetMembers(), packs: false).SelectMany(static share => share.Things).Select(static thing => thing.Item).Where(static item => item.item_id == stone).ToList();
        // At least two copies have to be useful, or the test would say nothing about several
        // members wanting the same item.
        Assert.InRange(useful.Count, 2, 4);
        var spares = Spares.Find(game);
        Assert.NotEmpty(spares);
        Assert.Empty(spares.Intersect(useful));
    });

    [Fact]
    public void Items_offered_for_sale_are_never_recommended_to_a_fighter() => screen.Play(player =>
    {
        // Only Sable can wear both, and is outside the team.
        const int best = 10029, other = 10039;
        player.SignIn();
        var game = player.Game;
        var team = game.Backend.Teams.getCurrentTeam()!;
        // Places in a team can be empty, hence the null check. An empty place passes the filter
        // and stays empty.
        team.fighters = [.. team.fighters.Where(static member => member?.name != "Sable")];
        // The server has to know the smaller team before the items arrive, because the spares are
        // judged with Sable outside it.
        player.WaitFor(game.Backend.Teams.UpdateTeam(team));
        player.Give((best, 1), (other, 1), (best, 1), (other, 1));
        var spares = Spares.Find(game);
        // Of two copies each, one of the best is kept while the second and both of the other kind
        // are spare. Sorting by id makes the comparison independent of the order in which Find
        // lists them.
        Assert.Equal([best, other, other], spares.Select(static item => item.item_id).Where(static item => item is best or other).Order());
        Assert.False(IsGood(best) || IsGood(other));
        // Selling exactly the listed spares leaves a single copy of the best item. From then on
        // another one is worth recommending, while the other kind still is not.
        player.WaitFor(game.Backend.User.SellItems(spares));
        Assert.True(IsGood(best));
        player.Give((other, 1));
        Assert.False(IsGood(other));

        // Works out the recommendation anew on each call, so the same question gets different
        // answers before and after the sale.
        bool IsGood(int item) => Wearers.TellLater(game, Unveiling.Thing(game, item, 1)).Contains("good for Sable");
    });

    [Fact]
    public void Items_that_no_fighter_needs_are_sold_together_and_the_player_can_keep_some() => screen.Play(player =>
    {
        const int common = 10033, rare = 10025, epic = 10006, legend = 20029;
        player.SignIn();
        player.Give([.. new[] { common, rare, epic, legend }.SelectMany(static kind => Enumerable.Repeat((kind, 1), 6))]);
        var session = player.Game.Session;
        var worn = session.items!.Find(static item => item.item_id == common)!;
        // Looks through slots 0 and 1 of each fighter for a place that accepts the item. First
        // throws if there is none, so the test can't go on with nothing worn.
        var (wearer, socket) = session.fighters!.SelectMany(static fighter => new[] { (fighter, 0), (fighter, 1) }).First(place => place.fighter.WhyNotEquip(worn, place.Item2, session.content).Length == 0);
        // One common copy is put on through the backend, without the page, to show later that
        // clearing the bag leaves worn things alone.
        player.WaitFor(player.Game.Backend.User.SaveEquipment(new(socket, wearer.fighter_id, worn.rid!.Value)));
        player.Click("BAG");
        player.WaitForScene("Inventory");
        player.Click("Clear the bag");
        player.Picture("bag spare things", after: .5f);
        // One of the copies stands for all of them.
        player.Click(session.items!.Where(static item => item.item_id == rare).Select(static item => $"Item {item.rid}").First(id => player.Widgets().Any(widget => widget.Id == id)));
        // The click has marked the whole pile of the rare kind as kept, which is why all six must
        // survive the sale.
        Assert.True(player.Sees("KEPT"));
        var money = session.wallet!.qel;
        player.Click("Sell spares");
        player.WaitFor(() => player.Sees("things sold for"));
        // All six rare ones remain because the player kept them, and all six legends remain
        // although nobody clicked them.
        Assert.Equal((6, 6), (Count(rare), Count(legend)));
        // The epic kind is sold in part: at least one of the six goes and at least one stays.
        Assert.InRange(Count(epic), 1, 5);
        // If the worn copy had been sold, the search would give null and the comparison would
        // fail.
        Assert.Equal(wearer.fighter_id, session.items!.Find(item => item.rid == worn.rid)?.itemSelectedByFighterID);
        Assert.True(session.wallet!.qel > money);

        // Counts entries and not amounts, which fits here because the copies were given one by
        // one.
        int Count(int kind) => session.items!.Count(item => item.item_id == kind);
    });

    [Fact]
    public void Several_fighters_take_things_of_one_pile_into_battle() => screen.Play(player =>
    {
        const int plaster = 139;
        player.SignIn();
        var (game, session) = (player.Game, player.Game.Session);
        int[] ids = [.. session.fighters!.Take(2).Select(static fighter => fighter.fighter_id)];
        // The picker is opened directly, with a callback that does nothing, so the test needs no
        // way through the bag.
        new CombatItemPicker(game, session.items!.Find(static item => item.item_id == plaster)!, static () => { }).Open();
        foreach (var id in ids)
        {
            player.Click($"Fighter {id}");
            // Each handover is awaited before the next click, so the second fighter chooses from a
            // pile that the first has already taken from.
            player.WaitFor(() => Carries(id));
        }
        player.Picture("who takes it into battle", after: .5f);
        // The first fighter must still have its item after the second took one, or the pile would
        // merely have moved on.
        Assert.True(Carries(ids[0]));
        // Another click puts it back.
        player.Click($"Fighter {ids[0]}");
        player.WaitFor(() => !Carries(ids[0]));
        Assert.True(Carries(ids[1]));

        bool Carries(int id) => session.getFighterById(id)!.combatItem?.item_id == plaster;
    });

    [Fact]
    public void An_item_that_only_helps_outside_the_team_says_why() => screen.Play(player =>
    {
        const int safeguard = 20013;
        player.SignIn();
        player.Give((safeguard, 1));
        var session = player.Game.Session;
        // Only the team in the session is changed. Without its EARTH fighters nobody in it can use
        // the item, while fighters outside it still may.
        player.Game.Backend.Teams.getCurrentTeam()!.fighters = [.. session.fighters!.Where(static fighter => fighter.element != "EARTH")];
        player.Click("BAG");
        player.WaitForScene("Inventory");
        player.Click($"Item {session.items!.Find(static item => item.item_id == safeguard)!.rid}");
        player.WaitFor(() => player.Sees("Nobody in your team can use") && player.Sees("Click a fighter to see what it would gain"));
        player.Picture("bag outside the team", after: .5f);
    });

    [Fact]
    public void The_bag_can_be_sorted_by_rarity() => screen.Play(player =>
    {
        player.SignIn();
        player.Give((10006, 1), (20029, 1));
        player.Click("BAG");
        player.WaitForScene("Inventory");
        player.Click("All");
        // This button shows the current order. Clicking it offers the others, from which the next
        // click chooses.
        player.Click("By date");
        player.Click("By rarity");
        var items = player.Game.Session.items!;
        // Turns the widgets, in their order on the page, back into items. Widgets that aren't item
        // tiles find nothing and are dropped, and an item without a rarity counts as 1.
        var shown = player.Widgets().Select(widget => items.Find(item => widget.Id == $"Item {item.rid}")).OfType<Item>().Select(item => item.rarity ?? 1).ToList();
        Assert.Equal(5, shown[0]);
        // Items of equal rarity may stand in any order among themselves, since only the sequence
        // of rarities is compared.
        Assert.Equal(shown.OrderDescending(), shown);

        // Fighters are sorted in the same way.
        player.GoHome();
        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        // The order chosen in the bag applies to the fighters as well, without being chosen again.
        Assert.True(player.Sees("By rarity"));
        // Sorting by team makes no sense for items.
        player.Click("By rarity");
        player.Click("Team first");
        player.GoHome();
        player.Click("BAG");
        player.WaitForScene("Inventory");
        // The bag falls back to its order by date instead of showing one that it doesn't offer.
        Assert.True(player.Sees("By date"));
    });

    [Fact]
    public void Items_can_be_opened_used_and_given_to_fighters() => screen.Play(player =>
    {
        player.SignIn();
        player.Give((134, 2), (138, 1), (147, 3));
        player.Click("BAG");
        player.WaitForScene("Inventory");
        player.Click("Misc");
        var session = player.Game.Session;
        // Searches anew on each call, because opening, using and giving change the items during
        // the test. The item must exist.
        Item Find(int id) => session.items!.Find(item => item.item_id == id)!;
        void Choose(int id) => player.Click($"Item {Find(id).rid}");

        // Enter opens all boxes, one kind after the other. What came last is first.
        player.WaitFor(() => player.Sees("OPEN 3"));
        // One press opens one kind, so the loop runs until no kind of box is left, including boxes
        // that came out of other boxes.
        while (session.items!.Exists(static item => item.IsBox))
        {
            player.Wait(1);
            player.Press(Keys.Enter);
            player.Click("Collect");
        }
        // The boxes are gone, so Enter has nothing to open any more.
        player.Wait(1);
        player.Press(Keys.Enter);
        player.Wait(1);
        Assert.False(player.Sees("not found"));
        player.Click("All");

        player.Set("energy = 20");
        Choose(157);
        player.Click("USE");
        player.WaitFor(() => player.Sees("Energy Boost Up!"));
        // From 20 the energy rises by 30, and up to two points more are tolerated.
        Assert.InRange(session.userStatus!.current_energy, 50, 52);

        // A stronger booster can't be used until the weaker one is used up, while an equal one extends it.
        foreach (var (booster, answer) in ((int, string)[])[(134, "EXP Boost Up!"), (138, "Another booster is still active."), (134, "EXP Boost Up!")])
        {
            Choose(booster);
            player.Click("USE");
            player.WaitFor(() => player.Sees(answer));
            // The first and the last round expect the same answer, so messages are closed and
            // given time to go before the next round looks for its own.
            while (player.Game.Screen.CloseTop()) { }
            player.Wait(4);
        }
        // The refused booster is still there with its amount of 1, and the boost has kept the
        // percentage of the weaker one.
        Assert.Equal((10, 10, 1), (session.userStatus!.exp_boost_amount, session.userStatus.exp_boost_percent, Find(138).amount));

        Choose(1);
        player.WaitFor(() => player.Sees("For crafting new gear."));

        Choose(139);
        player.Click("GIVE TO A FIGHTER");
        player.Click($"Fighter {session.fighters![1].fighter_id}");
        // Both sides of the link are checked: the item names its fighter, and below the fighter
        // names its item. The second click on the same fighter has to undo both.
        player.WaitFor(() => Find(139).itemSelectedByFighterID == session.fighters![1].fighter_id);
        Assert.Equal(139, session.fighters![1].combatItem?.item_id);
        player.Click($"Fighter {session.fighters![1].fighter_id}");
        player.WaitFor(() => Find(139).itemSelectedByFighterID == 0 && session.fighters![1].combatItem is null);
    });

    [Fact]
    public void A_material_leads_to_its_recipe_and_back_to_the_same_page() => screen.Play(player =>
    {
        const int handsBlueprint = 602;
        player.SignIn();
        player.Give((handsBlueprint, 1));
        player.Click("BAG");
        player.WaitForScene("Inventory");
        player.Click("Misc");
        player.Click($"Item {player.Game.Session.items!.Find(static item => item.item_id == handsBlueprint)!.rid}");
        player.Click("SEE RECIPES");
        player.WaitForScene("Crafting");
        // One mention isn't enough to pass: the name must be on the page more than once.
        player.WaitFor(() => player.Texts.Count(static text => text == "Hand Pattern") > 1);
        player.Press(Keys.Escape);
        player.WaitForScene("Inventory");
        const int misc = 3;
        // Going back must restore the tab with index 3, which was open when the recipe was looked
        // up.
        Assert.Equal(misc, player.Widgets().OfType<Tabs>().Single().Selected);
    });

    [Fact]
    public void Items_that_the_server_no_longer_has_disappear_from_the_bag() => screen.Play(player =>
    {
        player.SignIn();
        player.Give((147, 1));
        player.Click("BAG");
        player.WaitForScene("Inventory");
        player.Click("All");
        var session = player.Game.Session;
        var money = session.wallet!.qel;
        // Each case pairs an item with the clicks that try to use it up: opening, using, selling
        // and giving.
        foreach (var (id, clicks) in ((int, string[])[])
                 [
                     (147, ["OPEN"]), (157, ["USE"]), (20005, ["SELL", "Confirm"]), (139, ["GIVE TO A FIGHTER", $"Fighter {session.fighters![0].fighter_id}"]),
                 ])
        {
            var item = session.items!.Find(item => item.item_id == id)!;
            player.Click($"Item {item.rid}");
            // The order matters: the item is chosen first and taken from the server afterwards, so
            // the client still shows it and only the last click finds out.
            player.Lose(id);
            foreach (var click in clicks) player.Click(click);
            player.WaitFor(() => player.Sees("This item was not found."));
            while (player.Game.Screen.CloseTop()) { }
            Assert.DoesNotContain(session.items!, one => one.rid == item.rid);
            // The number of used places must follow at once, so the lost item is gone from the
            // page as well as from the session.
            Assert.True(player.Sees($"{session.items!.Count}/64"));
            player.Wait(4);
        }
        // None of the failed attempts may have brought money or put something on the fighter.
        Assert.Equal((money, 0), (session.wallet!.qel, session.fighters![0].equipments!.Count));
    });
}
