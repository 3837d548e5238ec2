namespace Dorvane.Client.Tests.Quests;

[Collection(ScreenCollection.Name)]
public sealed class QuestGallery(ScreenFixture screen)
{
    [Fact]
    public void Quest_board() => screen.Play(player =>
    {
        player.SignIn();
        player.Finish(2, 3, 4, 5, 8);
        player.Click("QUESTS");
        player.WaitForScene("Quest");
        player.Wait(1);
        player.Picture("quests 1 daily");
        player.Click("Chest");
        player.WaitFor(() => player.Sees("COLLECT"));
        player.Wait(.7f);
        player.Picture("quests 2 reward");
        player.Click("COLLECT");
        player.Click("WEEKLY");
        player.Wait(3.5f);
        player.Picture("quests 3 weekly");
        player.Click("STORY");
        player.Wait(.5f);
        player.Picture("quests 4 story");
    });
}
