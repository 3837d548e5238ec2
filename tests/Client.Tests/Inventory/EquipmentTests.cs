/*
 * Tests how equipment is worn, swapped, recommended and refused, from the fighter's page, from an
 * opened box and in the calculation behind the proposals. A test signs in, changes the account
 * with Give or Lose, and then either clicks like a player or calls the backend directly to reach
 * its starting point faster. Changes arrive some time after they are requested, so tests wait for
 * a text or for the session before they check the result. Most checks compare what the screen says
 * with session.items and session.fighters. OpenPage is the common way to the equipment page and
 * needs the lobby to be open.
 */
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Client.Widgets;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Tables;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Inventory;

/// <summary>
/// An item_id names a kind of item and a rid one owned copy. Widgets and SaveEquipment go by the
/// rid, so tests look it up in session.items first. An Equipment is made of slot, fighter_id and
/// rid, in this order.
/// </summary>
[Collection(ScreenCollection.Name)]
public sealed class EquipmentTests(ScreenFixture screen)
{
    [Fact]
    public void Equipment_can_be_put_on_and_taken_off() => screen.Play(player =>
    {
        player.SignIn();
        var session = player.Game.Session;
        var fighter = session.fighters![0];
        OpenPage(player, fighter.fighter_id);
        player.Click("Slot 2");
        player.Click($"Item {session.items!.Find(item => item.item_id == 20005)!.rid}");
        player.Click("EQUIP");
        // The item costs 2 points: 10 of 10 becomes 8 of 10 here and goes back to 10 of 10 after
        // UNEQUIP. Both texts serve as the sign that the change has arrived.
        player.WaitFor(() => player.Sees("8 of 10"));
        Assert.Equal(20005, session.getFighterById(fighter.fighter_id)!.equipments!.Single().item_id);
        player.Click("Slot 2");
        player.Click("UNEQUIP");
        player.WaitFor(() => player.Sees("10 of 10"));

        // A stone changes the fighter's stats.
        player.Click("Slot 0");
        player.Click($"Item {session.items!.Find(item => item.item_id == 10035)!.rid}");
        player.Click("EQUIP");
        // The slot was emptied above, so a count of 1 can only be the stone.
        player.WaitFor(() => session.getFighterById(fighter.fighter_id)!.equipments!.Count == 1);
        player.Click("STATUS");
        // The base value of 80 stays visible, with the 6 added by the stone shown beside it.
        Assert.True(player.Sees("80 +6") && player.Sees("ULTIMATE from level 6"));
    });

    [Fact]
    public void A_weapon_is_seen_in_the_hand_of_its_owner() => screen.Play(player =>
    {
        player.SignIn();
        player.Give((20025, 1));
        var (game, rook) = (player.Game, player.Game.Session.fighters!.Find(static fighter => fighter.name == "Rook")!.fighter_id);
        OpenPage(player, rook);
        Assert.False(Figure().Look.IsArmed);
        // Saved through the backend while the page is open, so the figure has to follow a change
        // that no click on this page has made.
        player.WaitFor(game.Backend.User.SaveEquipment(new Equipment(2, rook, game.Session.items!.Find(static item => item.item_id == 20025)!.rid!.Value)));
        player.PointAt("EQUIPMENT");
        Assert.True(Figure().Look.IsArmed);
        player.Picture("bat in the hand", after: 1);
        // RemoveEquipment takes the fighter before the slot, the other way round from Equipment.
        player.WaitFor(game.Backend.User.RemoveEquipment(rook, 2));
        player.PointAt("EQUIPMENT");
        Assert.False(Figure().Look.IsArmed);

        // Searches the widgets anew at each call, so a check can't look at a figure from before
        // the change. Single also fails if the page shows none or more than one.
        FighterView Figure() => player.Widgets().OfType<FighterView>().Single();
    });

    [Fact]
    public void Better_equipment_is_marked_and_replaces_the_old() => screen.Play(player =>
    {
        const int lifeStone = 10035, better = 10025;
        player.SignIn();
        player.Give((better, 1));
        var session = player.Game.Session;
        var fighter = session.fighters![0].fighter_id;
        // Reads session.items at each call, so the asserts after the swap see the current wearer
        // and not the one from the start.
        Item Find(int id) => session.items!.Find(item => item.item_id == id)!;
        // The weaker stone must be worn before the page opens, so that slot 0 is taken and the
        // other stone counts as an improvement on it.
        player.WaitFor(player.Game.Backend.User.SaveEquipment(new Equipment(0, fighter, Find(lifeStone).rid!.Value)));
        OpenPage(player, fighter);
        Assert.True(player.Sees("Better, and in your bag: "));
        // Empty slots come first.
        Assert.True(player.Sees("GEAR FOR "));
        player.Click("Slot 0");
        Assert.True(player.Sees("UNEQUIP") && player.Widgets().OfType<ItemThumbnail>().Any(static cell => cell.IsBetter));
        player.Click($"Item {Find(better).rid}");
        Assert.True(player.Sees("In place of Life Stone"));
        player.Click("EQUIP");
        player.WaitFor(() => !player.Game.Screen.HasPopup);
        // One EQUIP does both halves of the swap: the old stone is free again, with 0 as its
        // wearer, and the new one belongs to the fighter.
        Assert.Equal((0, fighter), (Find(lifeStone).itemSelectedByFighterID, Find(better).itemSelectedByFighterID));
        Assert.False(player.Sees("Better, and in your bag: "));
    });

    [Fact]
    public void Equal_stones_are_offered_once_and_those_of_others_only_when_none_is_left() => screen.Play(player =>
    {
        const int stone = 10007;
        player.SignIn();
        // Two copies of one kind. The first goes to Jinx, which leaves one free for Rook to be
        // offered. Once Rook wears that one, Sable can only be offered a copy that somebody else
        // wears.
        player.Give((stone, 1), (stone, 1));
        var (game, session) = (player.Game, player.Game.Session);
        Wear("Jinx");
        Assert.Equal(0, Offered("Rook", "Slot 1").itemSelectedByFighterID);
        player.Picture("equal stones", after: .5f);
        player.Click("CLOSE");
        Wear("Rook");
        Assert.NotEqual(0, Offered("Sable", "Slot 0").itemSelectedByFighterID);

        // Takes a copy that nobody wears, so the second call can't pull the stone off Jinx. With
        // no free copy left, Find gives null and the test breaks here.
        void Wear(string name) => player.WaitFor(game.Backend.User.SaveEquipment(new Equipment(1, Find(name), session.items!.Find(static item => item is { item_id: stone, itemSelectedByFighterID: 0 })!.rid!.Value)));

        int Find(string name) => session.fighters!.Find(fighter => fighter.name == name)!.fighter_id;

        Item Offered(string name, string slot)
        {
            // OpenPage starts in the lobby, but an earlier call may have left a fighter's page
            // open.
            game.Scenes.Load("Lobby");
            player.WaitForScene("Lobby");
            OpenPage(player, Find(name));
            player.Click(slot);
            // Single is the check for "offered once": two cells with this stone would throw, and
            // so would none. Cells without an item are passed over by the null check.
            return player.Widgets().OfType<ItemThumbnail>().Select(static cell => cell.Item).Single(static item => item?.item_id == stone)!;
        }
    });

    [Fact]
    public void One_click_equips_the_best_items_of_the_bag() => screen.Play(player =>
    {
        player.SignIn();
        player.Give((20025, 1), (10022, 1), (10007, 1), (10045, 1));
        var session = player.Game.Session;
        var fighter = session.fighters![0].fighter_id;
        OpenPage(player, fighter);
        player.Click("WEAR THE BEST");
        player.WaitFor(() => player.Sees("BEST GEAR ON"));
        player.Picture("best gear", after: 3);
        var worn = session.getFighterById(fighter)!.equipments!;
        // The best outfit depends on the whole bag, so just the bat is named. The count shows that
        // more than one slot was filled by the single click.
        Assert.True(worn.Count > 1 && worn.Exists(static one => one.item_id == 20025));
        // Nothing may be left to propose after the click. The buttons for single slots are
        // searched by their Id, as the texts alone don't cover them.
        Assert.False(player.Sees("WEAR THE BEST") || player.Sees("Better, and in your bag: ") || player.Widgets().Any(static widget => widget.Id?.StartsWith("GEAR FOR ", StringComparison.Ordinal) == true));
    });

    [Fact]
    public void The_same_thing_is_proposed_for_one_place_only() => screen.Play(player =>
    {
        player.SignIn();
        player.WaitFor(player.Game.Backend.User.UpdateInventory());
        var sable = player.Game.Backend.Teams.GetMembers().Find(static fighter => fighter.name == "Sable")!;
        // Both items are made from the master data and get their rids by hand. The knuckle is
        // marked as worn by Sable, which has to agree with the outfit she is given below.
        Item gloves = MasterItemData.Take(20018, 1)!, knuckle = MasterItemData.Take(20004, 1)!;
        (gloves.rid, knuckle.rid, knuckle.itemSelectedByFighterID) = (900, 901, sable.fighter_id);
        // Replaces the whole bag in the session, so the search has nothing but these two to choose
        // from.
        player.Game.Session.items = [gloves, knuckle];
        sable = Outfit.Dress(sable, 2, knuckle);
        // The gloves would do a little more where the knuckle is.
        var things = BestOutfit.Find(player.Game, sable);
        // The gloves would be a gain in slot 2 as well as in slot 3. There is one pair, so one
        // proposal is expected, for slot 3, and the knuckle stays where it is.
        Assert.Equal([(3, gloves)], things.Select(static thing => (thing.Slot, thing.Item)));
        gloves.itemSelectedByFighterID = sable.fighter_id;
        // With the proposal carried out, a second search must come back empty. Otherwise the page
        // would go on proposing changes for ever.
        Assert.Empty(BestOutfit.Find(player.Game, Outfit.Dress(sable, things)));
    });

    [Fact]
    public void Wearing_the_best_leaves_what_the_player_has_put_on_and_fills_the_rest() => screen.Play(player =>
    {
        const int lifeStone = 10035, better = 10025, bat = 20025, toolbox = 20012;
        player.SignIn();
        player.Give((better, 1), (bat, 1), (toolbox, 1));
        var (session, fighter) = (player.Game.Session, player.Game.Session.fighters![0].fighter_id);
        OpenPage(player, fighter);
        player.Click("Slot 0");
        player.Click($"Item {session.items!.Find(static item => item.item_id == lifeStone)!.rid}");
        // Put on by clicks on purpose. After a direct SaveEquipment of the same stone, another
        // test here finds "Better, and in your bag: ", while a stone chosen on the page is called
        // "Your choice."
        player.Click("EQUIP");
        player.WaitFor(() => player.Sees("Your choice. Stronger: "));
        player.Click("WEAR THE BEST");
        player.WaitFor(() => player.Sees("BEST GEAR ON"));
        player.Picture("own stone stays", after: 2);
        // ToDictionary throws on a repeated key, so this also fails if two worn items claim the
        // same slot.
        var worn = session.getFighterById(fighter)!.equipments!.ToDictionary(static one => one.slot_id, static one => one.item_id);
        Assert.Equal(lifeStone, worn[0]);
        Assert.Contains(bat, worn.Values);
        // The stronger stone is still in the bag, yet the button is gone: a slot the player has
        // chosen for doesn't count as open to improvement.
        Assert.False(player.Sees("WEAR THE BEST") || player.Widgets().Any(static widget => widget.Id?.StartsWith("GEAR FOR ", StringComparison.Ordinal) == true));
    });

    [Fact]
    public void An_item_without_effect_on_a_card_says_so() => screen.Play(player =>
    {
        const int toolbox = 20012;
        player.SignIn();
        player.Give((toolbox, 1));
        OpenPage(player, player.Game.Session.fighters!.Find(static fighter => fighter.name == "Jinx")!.fighter_id);
        // A card that is only cast never sets it off.
        player.Click("Slot 6");
        player.Click($"Item {player.Game.Session.items!.Find(static item => item.item_id == toolbox)!.rid}");
        // The item can still be selected for this slot. The page just tells the player that it
        // would do nothing.
        Assert.True(player.Sees("Toolbox doesn't help Jinx here."));
    });

    /// <summary>A common item replaces a rare one only if that does nothing, and the player is told so.</summary>
    [Theory]
    [InlineData(0, false)]
    [InlineData(2, true)]
    public void A_stone_for_the_front_is_replaced_only_further_back(int place, bool isReplaced) => screen.Play(player =>
    {
        const int frontStone = 10015, lifeStone = 10035;
        player.SignIn();
        player.Give((frontStone, 1));
        var game = player.Game;
        var rook = game.Session.fighters![0];
        var team = game.Backend.Teams.getCurrentTeam()!;
        // Takes Rook out before he is put back at the wanted place, so he isn't in the team twice.
        // For example, Rook, A, B becomes A, B and, with place 2, A, B, Rook. Empty places are
        // null and are kept, because null differs from his id.
        team.fighters = [.. team.fighters.Where(member => member?.fighter_id != rook.fighter_id)];
        team.fighters.Insert(place, rook);
        player.WaitFor(game.Backend.Teams.UpdateTeam(team));
        player.WaitFor(game.Backend.User.SaveEquipment(new Equipment(0, rook.fighter_id, game.Session.items!.Find(static item => item.item_id == frontStone)!.rid!.Value)));
        OpenPage(player, rook.fighter_id);
        player.Picture($"front stone {place}", after: 1);
        // Place 0 is the front, where the stone works and stays. At place 2 it does nothing, so
        // the page says why and WEAR THE BEST puts the Life Stone into slot 0.
        Assert.Equal(isReplaced, player.Sees("It works only in front."));
        player.Click("WEAR THE BEST");
        player.WaitFor(() => player.Sees("BEST GEAR ON"));
        player.Picture($"front stone {place} after", after: 3);
        Assert.Equal(isReplaced, player.Sees("Life Stone: HP 80 › "));
        Assert.Equal(isReplaced ? lifeStone : frontStone, game.Session.getFighterById(rook.fighter_id)!.equipments!.Find(static worn => worn.slot_id == 0)!.item_id);
    });

    [Theory]
    [InlineData(20025, "Sable with Baseball Bat: 15% chance to stun on a hit with Wind Blast", "Sable took it")]
    // This stone only helps in front. Jinx could wear it too, but stands at the back.
    [InlineData(10015, "Rook with Frontline Fury Stone: Rampage 12-19 › 13-21", "Rook put it on")]
    public void Something_new_can_be_put_on_as_soon_as_it_is_unveiled(int thing, string offer, string thanks) => screen.Play(player =>
    {
        player.SignIn();
        player.Give((thing, 1));
        var game = player.Game;
        // Opens the box screen directly, without a real box. The thing must already be in the bag
        // through Give, or there would be nothing to put on. Offer turns the unveiled things into
        // the proposal whose text is awaited below.
        new Unveiling(game, "Box", "chest/closed", [Unveiling.Thing(game, thing, 1)]) { Offer = things => WearOffer.Make(game, things) }.Open();
        player.WaitFor(() => player.Sees(offer));
        player.Click("Wear");
        player.WaitFor(() => player.Sees(thanks));
        Assert.Contains(game.Session.fighters!, fighter => fighter.equipments?.Exists(worn => worn.item_id == thing) == true);
        player.Click("Collect");
        player.WaitFor(() => !game.Screen.HasPopup);
    });

    [Theory]
    // Only Sable has a socket for this shape.
    [InlineData(10039, 10029)]
    [InlineData(10017, 0)]
    public void A_box_says_so_if_no_fighter_should_wear_its_content(int thing, int worn) => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        // A worn of 0 stands for the case in which nobody is dressed beforehand. In the other case
        // Sable already has 10029 in slot 1, which is better than the 10039 from the box, so the
        // box holds no gain for her.
        if (worn > 0)
        {
            player.Give((worn, 1));
            player.WaitFor(game.Backend.User.SaveEquipment(new Equipment(1, game.Session.fighters!.Find(static fighter => fighter.name == "Sable")!.fighter_id, game.Session.items!.Find(item => item.item_id == worn)!.rid!.Value)));
        }
        player.Give((thing, 1));
        new Unveiling(game, "Box", "chest/closed", [Unveiling.Thing(game, thing, 1)]) { Offer = things => WearOffer.Make(game, things) }.Open();
        player.WaitFor(() => player.Sees("Nobody in your team would gain by it now.") && player.Sees("You can sell it in the bag for"));
        Assert.False(player.Sees("PUT IT ON"));
        player.Picture($"nobody wears {thing}", after: 1);
        player.Click("COLLECT");
        player.WaitFor(() => !game.Screen.HasPopup);
    });

    [Fact]
    public void A_box_offers_what_it_held_even_if_the_bag_has_something_better() => screen.Play(player =>
    {
        const int thing = 10030;
        player.SignIn();
        player.Give((thing, 1));
        var game = player.Game;
        new Unveiling(game, "Box", "chest/closed", [Unveiling.Thing(game, thing, 1)]) { Offer = things => WearOffer.Make(game, things) }.Open();
        player.WaitFor(() => player.Sees("PUT IT ON"));
        player.Picture("wear from box", after: 1);
        player.Click("Wear");
        player.WaitFor(() => player.Sees("put it on"));
        // It doesn't matter who wears the item, just that somebody does.
        Assert.Contains(game.Session.fighters!, static fighter => fighter.equipments?.Exists(static worn => worn.item_id == thing) == true);
    });

    [Fact]
    public void A_key_puts_on_what_is_better() => screen.Play(player =>
    {
        const int worn = 10039, better = 10029;
        player.SignIn();
        player.Give((worn, 1));
        var game = player.Game;
        // Looks Sable up again at each call, so the last assert sees her equipment after the swap.
        Fighter Sable() => game.Session.fighters!.Find(static fighter => fighter.name == "Sable")!;
        var old = game.Session.items!.Find(static item => item.item_id == worn)!;
        player.WaitFor(game.Backend.User.SaveEquipment(new Equipment(1, Sable().fighter_id, old.rid!.Value)));
        player.Give((better, 1));
        new Unveiling(game, "Box", "chest/closed", [Unveiling.Thing(game, better, 1)]) { Offer = things => WearOffer.Make(game, things) }.Open();
        // "in place of" shows that the offer is a swap: Sable's slot is taken by the weaker stone.
        player.WaitFor(() => player.Sees("PUT IT ON") && player.Sees("in place of "));
        player.Picture("swap from box", after: 1);
        player.Press(Keys.Enter);
        player.WaitFor(() => player.Sees("put it on"));
        // Single makes sure that the old stone has come off and the two aren't worn together.
        Assert.Equal(better, Sable().equipments!.Single().item_id);
    });

    [Fact]
    public void The_player_chooses_who_puts_on_something_new() => screen.Play(player =>
    {
        const int common = 10047;
        player.SignIn();
        player.Give((common, 1));
        var game = player.Game;
        Fighter Find(string name) => game.Session.fighters!.Find(fighter => fighter.name == name)!;
        new Unveiling(game, "Box", "chest/closed", [Unveiling.Thing(game, common, 1)]) { Offer = things => WearOffer.Make(game, things) }.Open();
        // Sable gains most.
        player.WaitFor(() => player.Sees("Sable with Primative Stone: Wind Blast 15-23 › 16-25"));
        player.Click($"Fighter {Find("Jinx").fighter_id}");
        Assert.True(player.Sees("Jinx with Primative Stone: Smash! 9-16 › 10-17"));
        player.Wait(1);
        // The key must act for Jinx, who was clicked last, and not for Sable, who was proposed
        // first.
        player.Press(Keys.Space);
        player.WaitFor(() => player.Sees("Jinx put it on"));
        Assert.Equal(common, Find("Jinx").equipments!.Single().item_id);
    });

    [Fact]
    public void A_refused_item_leaves_the_fighter_unchanged() => screen.Play(player =>
    {
        player.SignIn();
        var session = player.Game.Session;
        var (owner, other) = (session.fighters![0].fighter_id, session.fighters[2].fighter_id);
        player.WaitFor(player.Game.Backend.User.SaveEquipment(new Equipment(2, owner, session.items!.Find(item => item.item_id == 20005)!.rid!.Value)));
        OpenPage(player, other);
        // Tries slots 2, 3 and 4 and takes the first that accepts the item. First throws if none
        // does, so the test can't go on with a slot that doesn't fit.
        var attack = Enumerable.Range(2, 3)
            .First(slot => session.getFighterById(other)!.WhyNotEquip(session.items!.Find(item => item.item_id == 20005)!, slot, session.content).Length == 0);
        player.Click($"Slot {attack}");
        // A click on the name below an item selects it, too.
        player.Click(session.items!.Find(item => item.item_id == 20005)!.item_name);
        Assert.True(player.Sees("Worn by " + session.getFighterById(owner)!.name));
        // The item goes while it is still selected on the open page, so the refusal comes as the
        // answer to EQUIP.
        player.Lose(20005);
        player.Click("EQUIP");
        player.WaitFor(() => player.Sees("This item was not found."));
        // The refused item has left the choice as well, and the full 10 points below show that
        // nothing was spent on it.
        Assert.True(player.Sees("Nothing in your bag fits here."));
        player.Click("CLOSE");
        Assert.True(player.Sees("10 of 10"));
    });

    /// <summary>Sable still has free slots, but no points for them.</summary>
    [Fact]
    public void An_item_opens_the_slot_where_it_can_be_worn() => screen.Play(player =>
    {
        const int bat = 20025, knuckle = 20004, glove = 20005;
        player.SignIn();
        var game = player.Game;
        player.Lose(glove);
        // Two gloves are needed, one to wear in slot 5 and one to spare. The account's own glove
        // is removed first, so that there isn't a third.
        player.Give((bat, 1), (knuckle, 1), (glove, 1), (glove, 1));
        var sable = game.Session.fighters!.Find(static fighter => fighter.name == "Sable")!.fighter_id;
        foreach (var (slot, thing) in ((int, int)[])[(2, bat), (3, knuckle), (5, glove)])
            player.WaitFor(game.Backend.User.SaveEquipment(new Equipment(slot, sable, Free(thing).rid!.Value)));
        // The first glove is marked as worn by now, so this finds the other one.
        var spare = Free(glove);
        SelectedFighter.ShowEquipment(game, game.Session.getFighterById(sable)!, spare);
        player.WaitForScene("FighterInfo");
        player.Click("EQUIP");
        // Compares the rid, because a glove with the same item_id is already worn in slot 5 and
        // would end the wait at once.
        player.WaitFor(() => game.Session.getFighterById(sable)!.equipments!.Exists(worn => worn.rid == spare.rid));

        Item Free(int id) => game.Session.items!.Find(item => item.item_id == id && item.itemSelectedByFighterID == 0)!;
    });

    /// <summary>The deck weakens or blinds its targets, but may also give them a shield.</summary>
    [Fact]
    public void Nothing_that_may_help_an_enemy_counts_as_better_equipment() => screen.Play(player =>
    {
        player.SignIn();
        var (game, deck) = (player.Game, MasterItemData.Find(20027)!);
        // Tries the deck in each slot of each fighter, against the fighter's present strength
        // beside the same team mates. Equal strength is allowed, since a proposal needs a gain.
        // The deck comes from the master data and needn't be owned.
        foreach (var fighter in game.Session.fighters!)
            foreach (var slot in Enumerable.Range(0, Outfit.Slots))
                Assert.True(Outfit.StrengthWith(game, fighter, slot, deck) <= Strength.Of(ReadyFighter.Of(game, fighter, ReadyFighter.TeamMates(game, fighter))), $"{fighter.name} {slot}");
    });

    [Fact]
    public void Items_and_fighters_removed_in_another_window_disappear() => screen.Play(player =>
    {
        player.SignIn();
        player.Give((20004, 1));
        var session = player.Game.Session;
        // The money is noted before anything happens, as the failed sale must not add to it.
        var (fighter, money) = (session.fighters![0].fighter_id, session.wallet!.qel);
        Item Find(int id) => session.items!.Find(item => item.item_id == id)!;
        OpenPage(player, fighter);
        player.Click("Slot 2");
        player.Click($"Item {Find(20005).rid}");
        player.Click("EQUIP");
        player.WaitFor(() => player.Sees("8 of 10"));

        player.Click("Slot 6");
        player.Click($"Item {Find(20004).rid}");
        player.Lose(20004);
        player.Click("SELL");
        player.Click("Confirm");
        player.WaitFor(() => player.Sees("This item was not found."));
        // This is the name of 20004, which must vanish from the choice after the failed sale.
        Assert.False(player.Sees("Metal Knuckle"));
        player.Click("CLOSE");

        player.Click("Slot 2");
        // The fighter goes while their slot is open, so UNEQUIP asks for a change to somebody who
        // no longer exists.
        player.Dismiss(fighter);
        player.Click("UNEQUIP");
        player.WaitFor(() => player.Sees("This fighter was not found."));
        player.Click("CLOSE");
        // The dismissed fighter stood at 8 of 10. Seeing 10 of 10 with the name of the fighter who
        // is now first shows that the page has moved on to somebody else.
        player.WaitFor(() => player.Sees(session.fighters![0].name) && player.Sees("10 of 10"));
        Assert.Equal((money, 3), (session.wallet!.qel, session.fighters!.Count));
    });

    /// <summary>Opens a fighter's equipment from the lobby.</summary>
    internal static void OpenPage(GamePlayer player, int fighter)
    {
        // Must be called in the lobby, with a fighter_id and not a position in the list. Each
        // change of scene is awaited, because the next click needs a widget of the new scene.
        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        player.Click($"Fighter {fighter}");
        player.WaitForScene("FighterInfo");
        player.Click("EQUIPMENT");
    }
}
