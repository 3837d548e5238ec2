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
        player.Give((10038, 1), (20004, 1), (20012, 1));
        var changes = 0;
        var fighter = session.fighters![0];
        player.Game.Screen.Open(player.Game.Ui.Panel(player.Game.Ui.Frames.Window, 40).With(new EquipmentPanel(player.Game, fighter, () => changes++)), closesOutside: false);
        player.Wait(.5f);
        player.Picture("equipment 1 empty");
        player.Click("Slot 2");
        player.Wait(.5f);
        player.Picture("equipment 2 choice");
        player.Click($"Item {session.items!.Find(item => item.item_id == 20005)!.rid}");
        player.Wait(.5f);
        player.Picture("equipment 3 item");
        player.Click("EQUIP");
        player.WaitFor(() => changes == 1);
        player.Wait(.5f);
        player.Picture("equipment 4 worn");
        Assert.Equal(20005, session.getFighterById(fighter.fighter_id)!.equipments!.Single().item_id);
        Assert.True(player.Sees("8/10"));
        player.Click("Slot 2");
        player.Wait(.5f);
        player.Picture("equipment 5 worn item");
        player.Click("UNEQUIP");
        player.WaitFor(() => changes == 2);
        Assert.True(player.Sees("10/10"));
    });
}
