using Dorvane.Client.Pve;
using Dorvane.Client.Quests;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>Where a missing currency comes from soonest: a quest that pays it and is done or nearly so, otherwise the next fight.</summary>
/// <param name="Text">Names it.</param>
/// <param name="Way">What the button says that leads there.</param>
/// <param name="Scene">Where that is.</param>
/// <param name="Quest">Its reward waits on the quest board.</param>
sealed record PaySource(string Text, string Way, string Scene, Quest? Quest = null)
{
    const string Street = "SelectStage";

    /// <summary>The share of its steps from which on a quest counts as nearly done.</summary>
    const float Nearly = .6f;

    public static PaySource Of(GameHost game, string currency)
    {
        var quests = (game.Session.userQuests ?? []).Where(quest => !quest.is_rewards_claimed && PaidBy(quest) > 0).ToList();
        if (quests.Where(QuestController.IsWaiting).MaxBy(PaidBy) is { } done)
            return new($"<color=white>{done.quest_name}</color> is done: {PaidBy(done):N0} {currency} to claim.", "TO THE QUESTS", "Quest", done);
        var nearest = quests.Where(quest => DoneOf(quest) >= Nearly && QuestListData.PlaceOf(quest) is { Length: > 0 } place && place != "Gym" && game.Scenes.Has(place)).MaxBy(DoneOf);
        if (nearest is not null)
        {
            var place = QuestListData.PlaceOf(nearest);
            return new($"<color=white>{nearest.quest_name}</color> pays {PaidBy(nearest):N0} {currency}: {nearest.completed_sub_tasks} of {nearest.total_sub_task} done.",
                place == Street ? "TO THE STREET" : "CONTINUE", place);
        }
        var next = StoryMap.NextStage(game, StoryMap.StartOf(game).IsHard);
        var pay = next is null || currency != "GRIT" ? 0 : next.gritReward + next.firstRewards.Where(static thing => thing.item_id == Item.Grit).Sum(static thing => thing.amount);
        return new(next is null ? $"Win fights and finish quests to earn {currency}." : pay > 0 ? $"<color=white>{next.stageName}</color> pays {pay:N0} {currency}."
            : $"Win fights to earn {currency}. Next: <color=white>{next.stageName}</color>", "TO THE STREET", Street);

        int PaidBy(Quest quest) => quest.GetRewards().Where(thing => thing.item_name == currency).Sum(static thing => thing.amount ?? 0);
    }

    /// <summary>Goes there.</summary>
    public void Follow(GameHost game)
    {
        if (Quest is not null) QuestController.LeadTo(game, Quest);
        game.SceneChanger.LoadScene(Scene);
    }

    static float DoneOf(Quest quest) => quest.completed_sub_tasks / (float)Math.Max(1, quest.total_sub_task);
}
