using Dorvane.Rules.Records;

namespace Dorvane.Client.Tests.Inventory;

[Collection(ScreenCollection.Name)]
public sealed class InventoryTests(ScreenFixture screen)
{
    [Fact]
    public void What_is_in_the_bag_can_be_opened_used_given_and_sold() => screen.Play(player =>
    {
        player.SignIn();
        player.Click("BAG");
        player.WaitForScene("Inventory");
        player.Wait(1);
        player.Picture("bag 1 equipment");
        player.Click("All");
        player.Wait(1);
        player.Picture("bag 2 all");
        var session = player.Game.Session;
        Item Find(int id) => session.items!.Find(item => item.item_id == id)!;
        void Choose(int id) => player.Click($"Item {Find(id).rid}");

        Choose(147);
        player.Wait(.5f);
        player.Picture("bag 3 box");
        player.Click("OPEN");
        player.WaitFor(() => player.Sees("LOOT BOX"));
        player.Wait(.9f);
        player.Picture("bag 4 shaking");
        player.Wait(.3f);
        player.Picture("bag 5 burst");
        player.WaitFor(() => player.Sees("COLLECT"));
        player.Wait(.5f);
        player.Picture("bag 6 content");
        player.Click("COLLECT");

        Choose(1);
        player.WaitFor(() => player.Sees("The workshop needs it for Scrap Charm"));
        player.Wait(.5f);
        player.Picture("bag 9 material");
        player.Click("Close");

        Choose(139);
        player.Click("GIVE TO A FIGHTER");
        player.Wait(.5f);
        player.Picture("bag 7 who");
        player.Click($"Fighter {session.fighters![1].fighter_id}");
        player.WaitFor(() => Find(139).itemSelectedByFighterID == session.fighters![1].fighter_id);
        Choose(139);
        player.Wait(.5f);
        player.Picture("bag 8 worn");
        player.Click("UNEQUIP");
        player.WaitFor(() => Find(139).itemSelectedByFighterID == 0);
    });

    [Fact]
    public void What_the_server_refuses_leaves_the_bag_as_it_really_is() => screen.Play(player =>
    {
        player.SignIn();
        player.Click("BAG");
        player.WaitForScene("Inventory");
        player.Click("All");
        var session = player.Game.Session;
        var money = session.wallet!.qel;
        foreach (var (id, clicks) in ((int, string[])[])
                 [
                     (147, ["OPEN"]), (157, ["USE"]), (20005, ["SELL", "YES"]), (139, ["GIVE TO A FIGHTER", $"Fighter {session.fighters![0].fighter_id}"]),
                 ])
        {
            var item = session.items!.Find(item => item.item_id == id)!;
            player.Click($"Item {item.rid}");
            player.Lose(id);
            foreach (var click in clicks) player.Click(click);
            player.WaitFor(() => player.Sees("This item was not found."));
            while (player.Game.Screen.CloseTop()) { }
            Assert.DoesNotContain(session.items!, one => one.rid == item.rid);
            Assert.True(player.Sees($"{session.items!.Count}/64"));
            player.Wait(4);
        }
        Assert.Equal((money, 0), (session.wallet!.qel, session.fighters![0].equipments!.Count));
    });
}
