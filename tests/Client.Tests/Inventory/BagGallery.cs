namespace Dorvane.Client.Tests.Inventory;

/// <summary>The bag, the workshop and what a fighter wears, for looking at them.</summary>
[Collection(ScreenCollection.Name)]
public sealed class BagGallery(ScreenFixture screen)
{
    [Fact]
    public void Bag() => screen.Play(player =>
    {
        player.SignIn();
        player.Give((10006, 1), (20029, 1), (20022, 1), (701, 1), (601, 3), (152, 2));
        var items = player.Game.Session.items!;
        player.Click("BAG");
        player.WaitForScene("Inventory");
        Show(player, "bag 1 equipment");
        player.Click("All");
        Show(player, "bag 2 all");
        player.Click($"Item {items.Find(item => item.item_id == 147)!.rid}");
        Show(player, "bag 3 box");
        player.Click("Close");
        foreach (var (item, picture) in ((int, string)[])[(20005, "bag 3 artifact"), (20022, "bag 3 fragment")])
        {
            player.Click($"Item {items.Find(one => one.item_id == item)!.rid}");
            Show(player, picture);
            player.Click("Close");
        }
        player.Click($"Item {items.Find(item => item.item_id == 147)!.rid}");
        player.Click("OPEN");
        player.WaitFor(() => player.Sees("LOOT BOX"));
        player.Wait(.7f);
        player.Picture("bag 4 shaking");
        player.Wait(.6f);
        player.Picture("bag 5 burst");
        player.WaitFor(() => player.Sees("COLLECT"));
        Show(player, "bag 6 content");
        player.Click("COLLECT");
        player.Click($"Item {items.Find(item => item.item_id == 139)!.rid}");
        player.Click("GIVE TO A FIGHTER");
        Show(player, "bag 7 who");
    });

    [Fact]
    public void Workshop() => screen.Play(player =>
    {
        player.SignIn();
        player.Give((1, 45));
        player.Click("CRAFTING");
        player.WaitForScene("Crafting");
        player.WaitFor(() => player.Sees("CRAFT"));
        Show(player, "workshop 1");
        player.Click("MAX");
        player.Click("CRAFT");
        player.Wait(2);
        player.Picture("workshop 2 work");
        player.WaitFor(() => player.Sees("COLLECT"));
        Show(player, "workshop 3 done");
        player.Click("COLLECT");
        Show(player, "workshop 4 skill");
    });

    [Fact]
    public void Equipment() => screen.Play(player =>
    {
        player.SignIn();
        player.Give((10033, 1), (10035, 1), (20004, 1), (20013, 1), (20025, 1));
        var session = player.Game.Session;
        EquipmentTests.OpenPage(player, session.fighters![0].fighter_id);
        foreach (var (slot, id) in ((int, int)[])[(0, 10035), (2, 20025), (3, 20013)])
        {
            player.Click($"Slot {slot}");
            player.Click($"Item {session.items!.Find(item => item.item_id == id)!.rid}");
            player.Click("EQUIP");
            player.WaitFor(() => session.items!.Find(item => item.item_id == id)!.itemSelectedByFighterID != 0);
        }
        Show(player, "equipment 1");
        player.Click("Slot 6");
        Show(player, "equipment 2 choice");
        player.Click($"Item {session.items!.Find(item => item.item_id == 20005)!.rid}");
        Show(player, "equipment 3 too few points");
        player.Click("Close");
        player.Click("CLOSE");
        player.GoHome();
        // Whose blows are weak gets little from a little more attack.
        var anvil = session.fighters![1];
        EquipmentTests.OpenPage(player, anvil.fighter_id);
        var stone = session.items!.Find(item => item.item_id == 10033)!;
        player.Click($"Slot {(anvil.WhyNotEquip(stone, 0).Length == 0 ? 0 : 1)}");
        player.Click($"Item {stone.rid}");
        Show(player, "equipment 4 attack");
    });

    static void Show(GamePlayer player, string name)
    {
        player.Wait(.6f);
        player.Picture(name);
    }
}
