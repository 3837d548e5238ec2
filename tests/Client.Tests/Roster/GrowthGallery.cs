namespace Dorvane.Client.Tests.Roster;

[Collection(ScreenCollection.Name)]
public sealed class GrowthGallery(ScreenFixture screen)
{
    [Fact]
    public void Fighters_that_grow() => screen.Play(player =>
    {
        player.SignIn();
        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        player.Wait(.5f);
        player.Picture("grow 1 fighters");
        player.Click("DETAILS");
        player.WaitForScene("FighterInfo");
        player.Wait(.5f);
        player.Picture("grow 2 status");
        player.Click("CORE TREE");
        player.Click("Core 2 2");
        player.Wait(.5f);
        player.Picture("grow 3 core");
        player.Click("Core 2 3");
        player.Wait(.5f);
        player.Picture("grow 3 defense");
        player.Click("Core 2 1");
        player.Wait(.5f);
        player.Picture("grow 3 all");
        player.Click("Core 2 2");
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Wait(1);
        player.Picture("grow 4 gym");
        player.Click("ALL FOR LEVEL 2");
        player.Click("TRAIN");
        player.WaitFor(() => player.Sees("Ready for level 2"));
        player.Wait(.5f);
        player.Picture("grow 5 trained");
        player.GoHome();
        player.Wait(.5f);
        player.Picture("grow 5 lobby");
        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        player.Wait(.5f);
        player.Picture("grow 5 ready");
        player.GoHome();
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Click("LEVEL UP");
        player.WaitForScene("FighterInfo");
        player.Click("Core 2 2");
        player.Click("LEVEL UP");
        player.WaitFor(() => player.Sees("LV.2"));
        // It moves as long as somebody looks.
        player.Hold("SKILL POINT: +1", .7f);
        player.Picture("grow 6 light");
        player.Hold("SKILL POINT: +1", 1.1f);
        player.Picture("grow 6 level up");
        player.Wait(2);
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Click("ALL FOR LEVEL 3");
        player.Click("TRAIN");
        player.Click("LEVEL UP");
        player.WaitForScene("FighterInfo");
        player.Click("LEVEL UP");
        player.WaitFor(() => player.Sees("LV.3"));
        player.Click("STATUS");
        player.Wait(3);
        player.Picture("grow 7 points");
        player.Click("Skill Team United");
        player.Wait(.5f);
        player.Picture("grow 7 upgrade");
        player.Click("UPGRADE");
        player.WaitFor(() => player.Sees("Upgrade Successfully"));
        player.Wait(.5f);
        player.Picture("grow 7 upgraded");
        player.Click("SKILL SET");
        player.Click("Custom Skill");
        player.Wait(.5f);
        player.Picture("grow 7 mixer");
        player.Click("CLOSE");
        player.Click("Skill Rampage");
        player.Wait(.5f);
        player.Picture("grow 8 skill");
        player.Click("CLOSE");
        player.Click("Previous");
        player.Hold("STATUS", .3f);
        player.Picture("grow 9 leafing");
        player.WaitFor(() => player.Sees("Jinx"));
        player.Wait(2);
        player.Click("SKILL SET");
        player.Click("Custom Skill");
        player.Wait(.5f);
        player.Picture("grow 9 mixer");
    });
}
