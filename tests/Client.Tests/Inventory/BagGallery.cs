/*
 * Walks through the bag, the workshop and a fighter's equipment page by clicks and takes named
 * pictures on the way. Each test runs inside screen.Play, signs in, receives the items it needs
 * and then moves from screen to screen, so a click depends on what the steps before it have left
 * open. There are no asserts: a lookup that finds nothing breaks the test with a null reference.
 * The equipment test opens its page through EquipmentTests.OpenPage, which starts in the lobby.
 */
using Dorvane.Client.Widgets;

namespace Dorvane.Client.Tests.Inventory;

/// <summary>Pictures of the bag, the forge, and a fighter's equipment.</summary>
[Collection(ScreenCollection.Name)]
public sealed class BagGallery(ScreenFixture screen)
{
    [Fact]
    public void Bag() => screen.Play(player =>
    {
        player.SignIn();
        player.Give((147, 1), (10006, 1), (20029, 1), (20022, 1), (701, 1), (601, 3), (152, 2));
        // Item widgets are named by rid, which belongs to one owned item, while the test knows the
        // item_id of its kind. The clicks below therefore look the rid up in this list first.
        var items = player.Game.Session.items!;
        player.Click("BAG");
        player.WaitForScene("Inventory");
        player.Picture("bag 1 equipment", after: .6f);
        player.Click("All");
        player.Picture("bag 2 all", after: .6f);
        player.Click($"Item {items.Find(item => item.item_id == 147)!.rid}");
        player.Picture("bag 3 box", after: .6f);
        // 20005 isn't among the items given above, so the account has to own it from the start.
        foreach (var (item, picture) in ((int, string)[])[(20005, "bag 3 artifact"), (20022, "bag 3 fragment")])
        {
            player.Click($"Item {items.Find(one => one.item_id == item)!.rid}");
            player.Picture(picture, after: .6f);
        }
        player.Click($"Item {items.Find(item => item.item_id == 147)!.rid}");
        player.Click(BoxOpening.CallFor(items.Find(item => item.item_id == 147)!));
        player.WaitFor(() => player.Sees("LOOT BOX"));
        player.Picture("bag 4 shaking", after: .7f);
        player.Picture("bag 5 burst", after: .6f);
        // The opening may end with either label. The click below names "Collect" in both cases.
        player.WaitFor(() => player.Sees("COLLECT") || player.Sees("LATER"));
        player.Picture("bag 6 content", after: .6f);
        player.Click("Collect");
        player.Click($"Item {items.Find(item => item.item_id == 139)!.rid}");
        player.Click("GIVE TO A FIGHTER");
        player.Picture("bag 7 who", after: .6f);
        player.Click("CLOSE");
        player.Click($"Item {items.Find(item => item.item_id == 20005)!.rid}");
        player.Click($"Fighter {player.Game.Session.fighters![0].fighter_id}");
        player.WaitForScene("FighterInfo");
        player.Picture("bag 8 wear", after: .6f);
        player.Click("EQUIP");
        player.WaitFor(() => player.Sees("8 of 10"));
        player.Picture("bag 9 worn", after: .6f);
    });

    [Fact]
    public void Workshop() => screen.Play(player =>
    {
        player.SignIn();
        player.Give((2, 45));
        player.Click("CRAFTING");
        player.WaitForScene("Crafting");
        player.WaitFor(() => player.Sees("CRAFT"));
        player.Picture("workshop 1", after: .6f);
        player.Click("CRAFT");
        player.Picture("workshop 2 work", after: 2);
        player.WaitFor(() => player.Sees("COLLECT") || player.Sees("LATER"));
        player.Picture("workshop 3 done", after: .6f);
        player.Click("Collect");
        player.Picture("workshop 4 skill", after: .6f);
    });

    [Fact]
    public void Equipment() => screen.Play(player =>
    {
        player.SignIn();
        player.Give((10033, 1), (10035, 1), (20004, 1), (20013, 1), (20025, 1));
        var session = player.Game.Session;
        EquipmentTests.OpenPage(player, session.fighters![0].fighter_id);
        // EQUIP takes effect some time after the click, so each item must be worn before the next
        // slot is opened. An itemSelectedByFighterID of 0 means that nobody wears the item.
        foreach (var (slot, id) in ((int, int)[])[(0, 10035), (2, 20025), (3, 20013)])
        {
            player.Click($"Slot {slot}");
            player.Click($"Item {session.items!.Find(item => item.item_id == id)!.rid}");
            player.Click("EQUIP");
            player.WaitFor(() => session.items!.Find(item => item.item_id == id)!.itemSelectedByFighterID != 0);
        }
        player.Picture("equipment 1", after: .6f);
        player.Click("Slot 6");
        player.Picture("equipment 2 choice", after: .6f);
        // This picture needs the items put on by the loop above, as they have used up points.
        player.Click($"Item {session.items!.Find(item => item.item_id == 20005)!.rid}");
        player.Picture("equipment 3 too few points", after: .6f);
        player.Click("CLOSE");
        // OpenPage begins with a click in the lobby, so the popup is closed and the page left
        // first.
        player.GoHome();
        // Fighters with weak attacks gain little from a bit more attack.
        var anvil = session.fighters![1];
        EquipmentTests.OpenPage(player, anvil.fighter_id);
        var stone = session.items!.Find(item => item.item_id == 10033)!;
        // WhyNotEquip gives an empty result if nothing stands against the item. The stone goes to
        // slot 0 if it fits there, otherwise slot 1 is taken without asking again.
        player.Click($"Slot {(anvil.WhyNotEquip(stone, 0, session.content).Length == 0 ? 0 : 1)}");
        player.Click($"Item {stone.rid}");
        player.Picture("equipment 4 attack", after: .6f);
    });
}
