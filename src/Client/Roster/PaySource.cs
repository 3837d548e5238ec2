using Dorvane.Client.Pve;
using Dorvane.Client.Quests;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

/// <summary>Where a missing currency comes from soonest: what only has to be taken, then a quest that is nearly done, otherwise the next fight.</summary>
/// <param name="Text">Names it.</param>
/// <param name="Way">What the button says that leads there.</param>
/// <param name="Scene">Where that is.</param>
/// <param name="Quest">Its reward waits on the quest board.</param>
/// <param name="Waiting">So much of the currency only has to be claimed.</param>
sealed record PaySource(string Text, string Way, string Scene, Quest? Quest = null, int Waiting = 0)
{
    const string Street = "SelectStage";

    /// <summary>It is won there.</summary>
    Challenge? Fight { get; init; }

    /// <summary>The share of its steps from which on a quest counts as nearly done, and how many fights it may still take.</summary>
    const float Nearly = .6f;
    const int FewFights = 3;

    public static PaySource Of(GameHost game, string currency)
    {
        if ((FindWaiting(game, currency) ?? FindBox(game, currency)) is { } waiting) return waiting;
        var quests = QuestsFor(game, currency);
        var nearest = quests.Where(quest => IsNear(quest) && QuestListData.PlaceOf(quest) is { Length: > 0 } place && place != "Gym" && game.Scenes.Has(place)).MaxBy(DoneOf);
        if (nearest is not null)
        {
            var place = QuestListData.PlaceOf(nearest);
            return new($"<color=white>\"{nearest.quest_name}\"</color> pays {PaidBy(nearest, currency):N0} {currency}: {nearest.completed_sub_tasks} of {nearest.total_sub_task} done.",
                place == Street ? "TO THE STREET" : "CONTINUE", place);
        }
        if (FindFight(game) is not { } next) return new($"Win fights and finish quests to earn {currency}.", "TO THE STREET", Street);
        var first = next.Stage is { } stage && game.Backend.Stages.GetStageResultRate(stage.stageId) == 0 ? stage.firstRewards : [];
        var pay = currency != "GRIT" ? 0 : (next.Battle.GetStage(game)?.gritReward ?? 0) + first.Where(static thing => thing.item_id == Item.Grit).Sum(static thing => thing.amount);
        return new(pay > 0 ? $"<color=white>{next.Name}</color> pays {pay:N0} {currency}." : $"Win fights to earn {currency}. Next: <color=white>{next.Name}</color>", "TO THE FIGHT", "StageDetails") { Fight = next };
    }

    /// <summary>The next fight. If that is an event that is too hard for the team, it is one that it surely wins: a defeat pays nothing.</summary>
    static Challenge? FindFight(GameHost game)
    {
        var next = Challenge.Of(game, StoryMap.StartOf(game).IsHard);
        return next is { Stage: null } && game.Outlook.Sure is { IsCompletedSuccessfully: true, Result: { } sure } ? sure : next;
    }

    /// <summary>Finished quests that pay this currency, or else the reward of the day. Null if there is nothing to claim.</summary>
    public static PaySource? FindWaiting(GameHost game, string currency)
    {
        var done = QuestsFor(game, currency).FindAll(QuestController.IsWaiting);
        if (done.MaxBy(quest => PaidBy(quest, currency)) is { } best)
        {
            var sum = done.Sum(quest => PaidBy(quest, currency));
            return new($"{(done.Count > 1 ? $"{done.Count} quests are" : $"<color=white>\"{best.quest_name}\"</color> is")} done: {sum:N0} {currency} to claim.", "TO THE QUESTS", "Quest", best, sum);
        }
        var daily = game.Session.userStatus?.daily_checkin_info;
        return daily is { is_claim: false } && daily.rewards.ElementAtOrDefault(daily.day - 1) is { } today && MasterItemData.Find(today.reward_item_id)?.item_name == currency
            ? new($"Your daily reward is {today.reward_amount:N0} {currency}.", "TO THE REWARD", "Lobby", Waiting: today.reward_amount) : null;
    }

    /// <summary>"4 DV to claim", or "20 GRIT, 1 DV missing" if nothing waits. Empty for a price that the player can pay.</summary>
    public static string TellLack(GameHost game, IReadOnlyCollection<Cost> price) => price.FirstOrDefault(static cost => !cost.IsMet) is not { } lack ? ""
        : FindWaiting(game, lack.Name) is { } source ? $"{source.Waiting:N0} {lack.Name} to claim" : $"{LevelPrice.TellLack(price)} missing";

    /// <summary>A loot box holds several currencies, but no GRIT.</summary>
    static PaySource? FindBox(GameHost game, string currency) =>
        currency is "QEL" or "DV" or "RUBY" && game.Session.items?.Find(static item => item is { item_id: Item.LootBox, amount: > 0 }) is { } box
            ? new($"Your <color=white>{box.item_name}</color> {(currency == "QEL" ? "holds" : "may hold")} {currency}.", "TO THE BAG", "Inventory") : null;

    static List<Quest> QuestsFor(GameHost game, string currency) => (game.Session.userQuests ?? []).FindAll(quest => !quest.is_rewards_claimed && PaidBy(quest, currency) > 0);

    static int PaidBy(Quest quest, string currency) => quest.GetRewards().Where(thing => thing.item_name == currency).Sum(static thing => thing.amount ?? 0);

    /// <summary>A button that names the source, and leads there.</summary>
    public Button MakeButton(GameHost game, int width, int height)
    {
        var way = game.Ui.Button(game.Ui.Text($"<size=24>{Text}</size>\n{Way}", TextStyles.Button, TextAlign.Center), () => Follow(game), ButtonRole.Primary).Sized(width, height);
        way.Id = Way;
        return way;
    }

    /// <summary>Goes there.</summary>
    public void Follow(GameHost game) => game.SceneChanger.LoadScene(Prepare(game));

    /// <summary>Chooses the quest, and names the scene.</summary>
    public string Prepare(GameHost game)
    {
        if (Quest is not null) QuestController.LeadTo(game, Quest);
        Fight?.Choose(game);
        return Scene;
    }

    /// <summary>Each of the player's own levels takes many fights, so none of them is near.</summary>
    static bool IsNear(Quest quest) => quest.mission_type != Mission.Level && DoneOf(quest) >= Nearly
        && (quest.mission_type is Mission.EarnGrit or Mission.EarnExp || quest.total_sub_task - quest.completed_sub_tasks <= FewFights);

    static float DoneOf(Quest quest) => quest.completed_sub_tasks / (float)Math.Max(1, quest.total_sub_task);
}
