/*
 * Pictures the quest board while daily quests are claimed one by one, then together and from the
 * chest, before it turns to the weekly and story lists.
 */
namespace Dorvane.Client.Tests.Quests;

[Collection(ScreenCollection.Name)]
public sealed class QuestGallery(ScreenFixture screen)
{
    [Fact]
    public void Quest_board() => screen.Play(player =>
    {
        player.SignIn();
        player.Finish(2, 3, 4, 5, 8, 9);
        player.Click("QUESTS");
        player.WaitForScene("Quest");
        player.Picture("quests 1 daily", after: 1);
        player.Ask("Claim Clock in");
        player.Picture("quests 1 claimed", after: 1);
        player.Ask("CLAIM ALL");
        player.Picture("quests 2 all claimed", after: .5f);
        player.WaitFor(() => player.Sees("COLLECT"));
        player.Picture("quests 3 chest", after: .7f);
        player.Click("Collect");
        player.WaitFor(() => !player.Game.Screen.HasPopup);
        player.Click("WEEKLY");
        player.Picture("quests 3 weekly", after: 3.5f);
        player.Set("story_mark = 1009");
        // The mark was set behind the client's back, so the quests are fetched again before the
        // story list is opened.
        player.WaitFor(player.Game.Backend.Quests.GetQuest());
        player.Click("STORY");
        player.Picture("quests 4 story", after: .5f);
    });
}
