/*
 * Plays through quests over HTTP and compares their counts by quest number. The first test claims
 * progress without any deeds, then crafts and fights, and reads the quests anew after each phase,
 * because a reading is a snapshot. The second needs no server: it compares the missions in the
 * quest table with the deeds that are counted.
 */
using System.Net.Http.Json;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Server.Quests;

namespace Dorvane.Server.Tests;

public class QuestTests
{
    [Fact]
    public async Task Quests_count_what_the_server_has_seen_and_not_what_it_is_told()
    {
        await using var player = await LonePlayer.SignIn();
        foreach (var quest in await GetQuests())
            await player.Http.PostAsJsonAsync("quest/complete", new QuestProgressRequest(quest.Key, 1000));
        var told = await GetQuests();
        // Signing in was a deed.
        Assert.Equal([1], told.Values.Where(quest => quest.is_completed).Select(quest => quest.quest_id));
        Assert.Equal(1, told[7].completed_sub_tasks);

        Assert.True((await player.Http.PostAsJsonAsync("crafting/craft", new CraftRequest(1, 1))).IsSuccessStatusCode);
        for (var battle = 0; battle < 3; battle++) await player.Http.Win("STG001_1");
        await player.Http.WinAgainst(0);
        var done = await GetQuests();

        // Six of the day's are done now, which opens the chest; the week goes on.
        Assert.Equal([1, 2, 3, 4, 5, 6, 15, 21], done.Values.Where(quest => quest.is_completed).Select(quest => quest.quest_id));
        // One sign-in, one craft, three stage victories and one arena fight give these 1s and 3s.
        // The arena victory adds nothing to the 3s.
        Assert.Equal([1, 1, 3, 3, 1, 1], Enumerable.Range(7, 6).Select(quest => done[quest].completed_sub_tasks));
        // A victory in the arena is worth 38 Grit and 20 experience.
        Assert.Equal((3 * 10 + 38, 3 * 15 + 20), (done[13].completed_sub_tasks, done[14].completed_sub_tasks));

        // Each pays once, however often its deed is done again.
        int[] paid = [4, 15];
        // Null means that the claim was accepted. The victory between the two rounds repeats a
        // deed, and the second round has to be refused all the same.
        foreach (var quest in paid) Assert.Null(await Claim(quest));
        await player.Http.Win("STG001_1");
        foreach (var quest in paid) Assert.Equal("You have taken this reward already.", await Claim(quest));

        Task<string?> Claim(int quest) => player.Refusal("quest/claim-rewards", new QuestRequest(quest));
        async Task<Dictionary<int, Quest>> GetQuests() => (await player.Get<QuestsResponse>("quest")).quests.ToDictionary(quest => quest.quest_id);
    }

    [Fact]
    public void Every_quest_is_about_something_that_is_counted() =>
        Assert.All(QuestEndpoints.Rows.Select(row => row["mission"]).Except(["STORY", "STORY_HARD", "CHEST"]), mission => Assert.Contains(mission, Deeds.All));
}
