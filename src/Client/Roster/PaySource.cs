using Dorvane.Client.Market;
using Dorvane.Client.Pve;
using Dorvane.Client.Quests;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Roster;

/// <summary>Where a missing currency comes from soonest.</summary>
/// <param name="Text">Names it, and what it brings.</param>
/// <param name="Way">What the button says that leads there.</param>
/// <param name="Scene">Where that is.</param>
/// <param name="Amount">So much of the currency comes from there at once.</param>
/// <param name="Quest">Its reward waits on the quest board.</param>
sealed record PaySource(string Text, string Way, string Scene, int Amount = 0, Quest? Quest = null)
{
    const string Street = "SelectStage", Arena = "Arena_V2";

    /// <summary>It is won there.</summary>
    Challenge? Fight { get; init; }

    /// <summary>The tab of the market that sells it.</summary>
    int Shelf { get; init; }

    /// <summary>The share of its steps from which on a quest counts as nearly done, and how many fights it may still take.</summary>
    const float Nearly = .6f;
    const int FewFights = 3;

    /// <summary>What brings all that is missing at once: something that only has to be taken, the market, the next fight, or a quest that is nearly done. If nothing does, it is the fight, and how many of them it takes.</summary>
    /// <param name="price">All that has to be paid. What is there for the rest of it isn't spent on this part, and what else is missing is named if it comes from there, too.</param>
    public static PaySource Of(GameHost game, Cost lack, IEnumerable<Cost>? price = null)
    {
        var (currency, missing) = (lack.Name, lack.Needed - lack.Owned);
        var waiting = FindWaiting(game, currency);
        if (waiting is null && FindBox(game, currency) is { } box) return box;
        var lacks = (price ?? []).Where(part => !part.IsMet && part.Name != currency).Prepend(lack).ToList();
        var fight = FindFight(game, currency, lacks);
        PaySource?[] ways = [waiting, FindOffer(game, lack, price ?? []), fight, FindQuest(game, currency, lacks)];
        return Array.Find(ways, way => way?.Amount >= missing) ?? fight ?? waiting ?? new($"Win fights and finish quests to earn {currency}.", "TO THE STREET", Street);
    }

    /// <summary>"610 GRIT, 34 DV": what something pays of all that is missing.</summary>
    static string TellPay(List<Cost> lacks, Func<string, int> payOf) => string.Join(", ", lacks.Where(lack => payOf(lack.Name) > 0).Select(lack => $"{payOf(lack.Name):N0} {lack.Name}"));

    /// <summary>All that is missing, if the player can buy it for GRIT or QEL. Nothing rarer is offered for it.</summary>
    /// <param name="price">What has to be paid besides.</param>
    static PaySource? FindOffer(GameHost game, Cost lack, IEnumerable<Cost> price)
    {
        foreach (var product in game.Session.products ?? [])
        {
            if (product is not { items: [{ amount: > 0 and var each } thing] } || Cost.Item(game, thing.item_id, 0).Name != lack.Name || product.Price() is not ("GRIT" or "QEL", > 0 and var cost) offer) continue;
            var money = Cost.Money(game, offer.Currency, cost);
            // The first recruit comes before anything else that takes QEL.
            var saved = price.FirstOrDefault(part => part.Name == money.Name)?.Needed ?? (money.Name == "QEL" && Recruits.HasOnlyFounders(game) ? Coaching.PriceInQel : 0);
            var count = (int)Math.Ceiling((lack.Needed - lack.Owned) / each);
            if (count * cost <= money.Owned - saved && count <= product.GetItemLeftAmount(game.ServerClock.Now)) return new($"The market sells {count * each:N0} {lack.Name} for {count * cost:N0} {money.Name}.", "TO THE MARKET", "Market", (int)(count * each)) { Shelf = Product.Tabs.Index().First(tab => product.CheckCategory(tab.Index)).Index };
        }
        return null;
    }

    /// <summary>Only quests that are fought for, because all others take money themselves.</summary>
    static PaySource? FindQuest(GameHost game, string currency, List<Cost> lacks)
    {
        if (QuestsFor(game, currency).Where(quest => IsNear(quest) && QuestListData.PlaceOf(quest) is Street or Arena).MaxBy(DoneOf) is not { } nearest) return null;
        var place = QuestListData.PlaceOf(nearest);
        return new($"<color=white>{nearest.description.Split('.')[0]}</color> for {TellPay(lacks, name => PaidBy(nearest, name))}: {nearest.completed_sub_tasks} of {nearest.total_sub_task} done.", place == Street ? "TO THE STREET" : "TO THE ARENA", place, PaidBy(nearest, currency));
    }

    static PaySource? FindFight(GameHost game, string currency, List<Cost> lacks)
    {
        var next = Challenge.Of(game);
        // An event or a stage that is left for its stars can be too hard for the team, and a defeat pays nothing. Then it is the best paid one that the team surely wins, if that is enough or brings more in the long run.
        if (next?.Stage is not { } stage || StoryMap.IsWon(game.Session, stage))
        {
            // Until that is known, no other stage is named: it would soon change.
            if (!game.Outlook.Sure.IsCompleted) return null;
            if (game.Outlook.Sure is { IsCompletedSuccessfully: true, Result: { } sure } && (next is null || PayOf(sure, currency) >= lacks[0].Needed - lacks[0].Owned || PayOf(next, currency) * (game.Outlook.Now?.Result.Wins ?? 0) <= PayOf(sure, currency))) return Tell(sure, " again", $"EARN {currency}");
        }
        return next is null ? null : Tell(next, "", "TO THE FIGHT");

        PaySource? Tell(Challenge way, string again, string call)
        {
            if (PayOf(way, currency) is not (> 0 and var pay)) return null;
            return new(lacks.Max(FightsFor) is > 1 and var fights && FightsFor(lacks[0]) > 0
                ? $"About {fights:N0} fights like <color=white>{way.Name}</color>{(lacks.TrueForAll(lack => FightsFor(lack) > 0) ? "" : $" for the {string.Join(" and ", lacks.Where(lack => FightsFor(lack) > 0).Select(static lack => lack.Name))}")}."
                : $"<color=white>{way.Name}</color> pays {TellPay(lacks, name => PayOf(way, name))}{again}.", call, "StageDetails", pay) { Fight = way };

            // In the story, the next stage pays as much for its first victory. An event does so only once. 0 if no number of them is enough.
            long FightsFor(Cost lack) => lack.Needed - lack.Owned - PayOf(way, lack.Name) is var rest and > 0 ? PayOf(way, lack.Name, isFirst: way.Stage is not null) is > 0 and var each ? 1 + (rest + each - 1) / each : 0 : 1;
        }

        int PayOf(Challenge way, string currency, bool isFirst = true) => way.Battle.GetStage(game) is not { } fight ? 0
            : currency switch { "GRIT" => fight.gritReward, "QEL" => fight.qelReward, "DV" => fight.dvReward, _ => 0 }
                + (!isFirst ? 0 : FirstVictory.Ahead(game, way.Battle.Stage).Where(thing => Cost.Item(game, thing.item_id, 0).Name == currency).Sum(static thing => thing.amount ?? 0)
                    + (EventPrize.Of(game, way.Battle.Stage) is { } prize ? PaidBy(prize, currency) : 0));
    }

    /// <summary>Finished quests that pay this currency, or else the reward of the day. Null if there is nothing to claim.</summary>
    public static PaySource? FindWaiting(GameHost game, string currency)
    {
        var done = QuestsFor(game, currency).FindAll(QuestController.IsWaiting);
        if (done.MaxBy(quest => PaidBy(quest, currency)) is { } best)
        {
            var sum = done.Sum(quest => PaidBy(quest, currency));
            return new($"{(done.Count > 1 ? $"{done.Count} quests are" : $"<color=white>\"{best.quest_name}\"</color> is")} done: {sum:N0} {currency} to claim.", "TO THE QUESTS", "Quest", sum, best);
        }
        var daily = game.Session.userStatus?.daily_checkin_info;
        return daily is { is_claim: false } && daily.rewards.ElementAtOrDefault(daily.day - 1) is { } today && MasterItemData.Find(today.reward_item_id)?.item_name == currency
            ? new($"Your daily reward is {today.reward_amount:N0} {currency}.", "TO THE REWARD", "Lobby", today.reward_amount) : null;
    }

    /// <summary>"4 DV to claim", or "20 GRIT, 1 DV missing" if too little waits. Empty for a price that the player can pay.</summary>
    public static string TellLack(GameHost game, IReadOnlyCollection<Cost> price) => price.FirstOrDefault(static cost => !cost.IsMet) is not { } lack ? ""
        : FindWaiting(game, lack.Name) is { } source && source.Amount >= lack.Needed - lack.Owned ? $"{source.Amount:N0} {lack.Name} to claim" : $"{LevelPrice.TellLack(price)} missing";

    /// <summary>A loot box holds several currencies, but no GRIT.</summary>
    static PaySource? FindBox(GameHost game, string currency) =>
        currency == "QEL" && game.Session.items?.Find(static item => item is { item_id: Item.LootBox, amount: > 0 }) is { } box
            ? new($"Your <color=white>{box.item_name}</color> holds QEL.", "TO THE BAG", "Inventory") : null;

    static List<Quest> QuestsFor(GameHost game, string currency) => (game.Session.userQuests ?? []).FindAll(quest => !quest.is_rewards_claimed && PaidBy(quest, currency) > 0);

    static int PaidBy(Quest quest, string currency) => quest.GetRewards().Where(thing => thing.item_name == currency).Sum(static thing => thing.amount ?? 0);

    /// <summary>A button that names the source, and leads there.</summary>
    public Button MakeButton(GameHost game, int width, int height, ButtonRole role = ButtonRole.Primary)
    {
        var way = game.Ui.Button(game.Ui.Text($"<size=24>{Text}</size>\n{Way}", TextStyles.Button, TextAlign.Center, width - 24), () => Follow(game), role).Sized(width, height);
        way.Id = Way;
        return way;
    }

    /// <summary>Goes there.</summary>
    public void Follow(GameHost game) => game.SceneChanger.LoadScene(Prepare(game));

    /// <summary>Chooses the quest, the fight or the shelf, and names the scene.</summary>
    public string Prepare(GameHost game)
    {
        if (Quest is not null) QuestController.LeadTo(game, Quest);
        Fight?.Choose(game);
        if (Shelf > 0) MarketController.LeadTo(game, Shelf);
        return Scene;
    }

    /// <summary>Each of the player's own levels and each rank takes many fights, so none of them is near.</summary>
    static bool IsNear(Quest quest) => quest.mission_type is not (Mission.Level or Mission.Rank) && DoneOf(quest) >= Nearly
        && (quest.mission_type is Mission.EarnGrit or Mission.EarnExp || quest.total_sub_task - quest.completed_sub_tasks <= FewFights);

    static float DoneOf(Quest quest) => quest.completed_sub_tasks / (float)Math.Max(1, quest.total_sub_task);
}
