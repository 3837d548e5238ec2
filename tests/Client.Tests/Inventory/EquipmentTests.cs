using Dorvane.Client.Engine.Widgets;
using Dorvane.Client.Inventory;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Tests.Inventory;

[Collection(ScreenCollection.Name)]
public sealed class EquipmentTests(ScreenFixture screen)
{
    [Fact]
    public void A_fighter_puts_on_what_fits_and_takes_it_off_again() => screen.Play(player =>
    {
        player.SignIn();
        var session = player.Game.Session;
        var changes = 0;
        var fighter = session.fighters![0];
        player.Game.Screen.Open(player.Game.Ui.Panel(player.Game.Ui.Frames.Window, 40).With(new EquipmentPanel(player.Game, fighter, () => changes++)), closesOutside: false);
        player.Click("Slot 2");
        player.Click($"Item {session.items!.Find(item => item.item_id == 20005)!.rid}");
        player.Click("EQUIP");
        player.WaitFor(() => changes == 1);
        Assert.Equal(20005, session.getFighterById(fighter.fighter_id)!.equipments!.Single().item_id);
        Assert.True(player.Sees("8/10"));
        player.Click("Slot 2");
        player.Click("UNEQUIP");
        player.WaitFor(() => changes == 2);
        Assert.True(player.Sees("10/10"));
    });

    [Fact]
    public void What_the_server_refuses_leaves_the_fighter_as_it_was() => screen.Play(player =>
    {
        player.SignIn();
        var session = player.Game.Session;
        var (owner, other) = (session.fighters![0].fighter_id, session.fighters[2].fighter_id);
        player.WaitFor(player.Game.Backend.User.SaveEquipment(new Equipment(2, owner, session.items!.Find(item => item.item_id == 20005)!.rid!.Value)));
        player.Game.Screen.Open(player.Game.Ui.Panel(player.Game.Ui.Frames.Window, 40).With(new EquipmentPanel(player.Game, session.getFighterById(other)!, () => Assert.Fail("nothing has changed"))), closesOutside: false);
        var attack = Enumerable.Range(2, 3).First(slot => session.getFighterById(other)!.WhyNotEquip(session.items!.Find(item => item.item_id == 20005)!, slot).Length == 0);
        player.Click($"Slot {attack}");
        player.Click($"Item {session.items!.Find(item => item.item_id == 20005)!.rid}");
        Assert.True(player.Sees("Worn by " + session.getFighterById(owner)!.name));
        player.Lose(20005);
        player.Click("EQUIP");
        player.WaitFor(() => player.Sees("This item was not found."));
        player.Click("Close");
        Assert.True(player.Sees("Nothing in the bag fits here. Boxes and the forge have more."));
        player.Click("CLOSE");
        Assert.True(player.Sees("10/10"));
    });
}
