using Dorvane.Client.Pve;
using Dorvane.Client.Quests;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>Where the next GRIT comes from soonest: a quest that pays it and is done or nearly so, otherwise the next fight.</summary>
/// <param name="Text">Names it.</param>
/// <param name="Way">What the button says that leads there.</param>
/// <param name="Scene">Where that is.</param>
sealed record GritSource(string Text, string Way, string Scene)
{
    const string Street = "SelectStage";

    /// <summary>Of a quest that is nearly done, so much is.</summary>
    const float Nearly = .6f;

    public static GritSource Of(GameHost game)
    {
        var quests = (game.Session.userQuests ?? []).Where(static quest => quest is { grit_reward: > 0, is_rewards_claimed: false }).ToList();
        if (quests.Find(QuestController.IsWaiting) is { } done)
            return new($"<color=white>{done.quest_name}</color> is done: {done.grit_reward:N0} GRIT wait for you.", "TO THE QUESTS", "Quest");
        var nearest = quests.Where(quest => DoneOf(quest) >= Nearly && QuestListData.PlaceOf(quest) is { Length: > 0 } place && place != "Gym" && game.Scenes.Has(place)).MaxBy(DoneOf);
        if (nearest is not null)
        {
            var place = QuestListData.PlaceOf(nearest);
            return new($"<color=white>{nearest.quest_name}</color> pays {nearest.grit_reward:N0} GRIT: {nearest.completed_sub_tasks} of {nearest.total_sub_task} done.",
                place == Street ? "TO THE STREET" : "GO ON WITH IT", place);
        }
        var next = StoryMap.NextStage(game, StoryMap.StartOf(game).IsHard);
        return new(next is null ? "Every fight on the street pays GRIT." : $"Fights pay GRIT. The next one: <color=white>{next.stageName}</color>", "TO THE STREET", Street);
    }

    static float DoneOf(Quest quest) => quest.completed_sub_tasks / (float)Math.Max(1, quest.total_sub_task);
}
