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
        player.Picture("grow 1 fighters", after: .5f);
        player.Click("DETAILS");
        player.WaitForScene("FighterInfo");
        player.Picture("grow 2 status", after: .5f);
        player.Click("CORE TREE");
        player.Click("Core 2 2");
        player.Picture("grow 3 core", after: .5f);
        player.Click("Core 2 3");
        player.Picture("grow 3 defense", after: .5f);
        player.Click("Core 2 1");
        player.Picture("grow 3 all", after: .5f);
        player.Click("Core 2 2");
        player.Click("GYM");
        player.WaitForScene("Gym");
        player.Picture("grow 4 gym", after: 1);
        player.Click("TO LEVEL 2");
        player.WaitFor(() => player.Sees("Ready for level 2"));
        player.Picture("grow 5 trained", after: .5f);
        player.GoHome();
        player.Picture("grow 5 lobby", after: .5f);
        player.Click("FIGHTERS");
        player.WaitForScene("Fighters");
        player.Picture("grow 5 ready", after: .5f);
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
        player.Click("TO LEVEL 3");
        player.Click("LEVEL UP");
        player.WaitForScene("FighterInfo");
        player.Click("LEVEL UP");
        player.WaitFor(() => player.Sees("LV.3"));
        player.Click("STATUS");
        player.Picture("grow 7 points", after: 3);
        player.Click("Skill Team United");
        player.Picture("grow 7 upgrade", after: .5f);
        player.Click("UPGRADE");
        player.WaitFor(() => player.Sees("Upgrade Successfully"));
        player.Picture("grow 7 upgraded", after: .5f);
        player.Click("SKILL SET");
        player.Click("Custom Skill");
        player.Picture("grow 7 mixer", after: .5f);
        player.Click("CLOSE");
        player.Click("Skill Rampage");
        player.Picture("grow 8 skill", after: .5f);
        player.Click("CLOSE");
        player.Click("Previous");
        player.Hold("STATUS", .3f);
        player.Picture("grow 9 leafing");
        player.WaitFor(() => player.Sees("Jinx"));
        player.Wait(2);
        player.Click("SKILL SET");
        player.Click("Custom Skill");
        player.Picture("grow 9 mixer", after: .5f);
    });
}
