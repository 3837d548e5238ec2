using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>The quickest way to get a missing currency.</summary>
/// <param name="Text">Describes it, and what it brings.</param>
/// <param name="Way">The text on the button that leads there.</param>
/// <param name="Scene">The scene that the button opens.</param>
/// <param name="Amount">How much of the currency it brings at once.</param>
/// <param name="Quest">A finished quest with the currency among its rewards.</param>
sealed record PaySource(string Text, string Way, string Scene, int Amount = 0, Quest? Quest = null)
{
    const string Street = "SelectStage", Arena = "Arena_V2";

    /// <summary>The fight that pays the currency.</summary>
    Challenge? Fight { get; init; }

    public bool IsNextFight(GameHost game) => Fight is not null && Fight.Battle.Stage == Challenge.Of(game)?.Battle.Stage;

    /// <summary>The tab of the market that sells the currency.</summary>
    int Shelf { get; init; }

    /// <summary>A quest counts as nearly done if at least this share of its steps is done, and no more than a few fights are left.</summary>
    const float Nearly = .6f;
    const int FewFights = 3;

    /// <summary>Looks for something that brings all that is missing at once: a reward that can be claimed, the market, the next fight, or a quest that is nearly done. If there is nothing, tells how many fights it takes.</summary>
    /// <param name="price">The whole price. What the player already has for its other parts isn't spent on this one. If another part is missing too, the text also says how much of that comes from the same place.</param>
    public static PaySource Of(GameHost game, Cost lack, IEnumerable<Cost>? price = null)
    {
        var waiting = FindWaiting(game, lack.Name);
        if (waiting is null && FindBox(game, lack.Name) is { } box) return box;
        // The given currency comes first.
        List<Cost> lacks = [lack, .. (price ?? []).Where(part => !part.IsMet && part.Name != lack.Name)];
        var fight = FindFight(game, lacks);
        PaySource?[] ways = [waiting, FindOffer(game, lack, price ?? []), fight, FindQuest(game, lacks)];
        return Array.Find(ways, way => way?.Amount >= lack.Missing) ?? fight ?? waiting
            ?? new($"Win fights and finish quests to earn {lack.Name}.", "TO THE STREET", Street);
    }

    /// <summary>"610 GRIT, 34 DV": how much of the missing currencies something pays.</summary>
    static string TellPay(List<Cost> lacks, Func<string, int> payOf) =>
        string.Join(", ", lacks.Where(lack => payOf(lack.Name) > 0).Select(lack => $"{payOf(lack.Name):N0} {lack.Name}"));

    /// <summary>An offer of the market for the whole missing amount, if the player can pay it in GRIT or QEL. Nothing rarer should be spent on it.</summary>
    /// <param name="price">The whole price, of which nothing is spent here.</param>
    static PaySource? FindOffer(GameHost game, Cost lack, IEnumerable<Cost> price)
    {
        foreach (var product in game.Session.products ?? [])
        {
            if (product is not { items: [{ amount: > 0 and var each } thing] } || Cost.Item(game, thing.item_id, 0).Name != lack.Name) continue;
            if (product.Price() is not ("GRIT" or "QEL", > 0) offer) continue;
            var count = (int)Math.Ceiling(lack.Missing / each);
            var money = Cost.Money(game, offer.Currency, count * offer.Amount);
            if (money.Needed > money.Owned - SavedOf(money.Name) || count > product.GetItemLeftAmount(game.ServerClock.Now)) continue;
            return new($"The market sells {count * each:N0} {lack.Name} for {money.Needed:N0} {money.Name}.", "TO THE MARKET", "Market", (int)(count * each))
            {
                Shelf = Product.Tabs.Index().First(tab => product.CheckCategory(tab.Index)).Index,
            };
        }
        return null;

        long SavedOf(string currency)
        {
            if (price.FirstOrDefault(part => part.Name == currency) is { } part) return part.Needed;
            // The first recruit is more important than anything else for QEL.
            return currency == "QEL" && Recruits.HasOnlyFounders(game) ? Coaching.PriceInQel : 0;
        }
    }

    /// <summary>The best quest that is nearly done. Only quests that take fights, because all others cost money themselves.</summary>
    static PaySource? FindQuest(GameHost game, List<Cost> lacks)
    {
        var nearest = QuestsFor(game, lacks[0].Name).Where(quest => IsNear(quest) && QuestWay.SceneOf(quest) is Street or Arena).MaxBy(DoneOf);
        if (nearest is null) return null;
        var place = QuestWay.SceneOf(nearest);
        var text = $"<color=white>{nearest.description.Split('.')[0]}</color> for {TellPay(lacks, name => PaidBy(nearest, name))}: {nearest.completed_sub_tasks} of {nearest.total_sub_task} done.";
        return new(text, place == Street ? "TO THE STREET" : "TO THE ARENA", place, PaidBy(nearest, lacks[0].Name));
    }

    static PaySource? FindFight(GameHost game, List<Cost> lacks)
    {
        var next = Challenge.Of(game);
        if (next is { Stage: { } stage } && !StoryMap.IsWon(game.Session, stage)) return FromFight(game, next, lacks, "TO THE FIGHT");
        // An event or a stage that is left for its stars can be too hard for the team, and a defeat pays nothing.
        // Until it is known where the team surely wins, no stage is named: it would soon change.
        if (!game.Outlook.Sure.IsCompleted) return null;
        if (game.Outlook.Sure is { IsCompletedSuccessfully: true, Result: { } sure })
        {
            var pay = PayOf(game, sure, lacks[0].Name);
            var average = next is null ? 0 : PayOf(game, next, lacks[0].Name) * (game.Outlook.Now?.Result.Wins ?? 0);
            if (pay >= lacks[0].Missing || pay >= average) return FromFight(game, sure, lacks, $"EARN {lacks[0].Name}", again: " again");
        }
        return next is null ? null : FromFight(game, next, lacks, "TO THE FIGHT");
    }

    /// <summary>Tells what a fight pays of the missing currencies, or how many such fights bring enough. Null if it doesn't pay the first currency.</summary>
    static PaySource? FromFight(GameHost game, Challenge fight, List<Cost> lacks, string call, string again = "")
    {
        var pay = PayOf(game, fight, lacks[0].Name);
        if (pay == 0) return null;
        var text = $"<color=white>{fight.Name}</color> pays {TellPay(lacks, name => PayOf(game, fight, name))}{again}.";
        if (lacks.Max(FightsFor) is > 1 and var fights && FightsFor(lacks[0]) > 0)
        {
            var paid = lacks.FindAll(lack => FightsFor(lack) > 0);
            var what = paid.Count == lacks.Count ? "" : $" for the {string.Join(" and ", paid.Select(static lack => lack.Name))}";
            text = $"About {fights:N0} fights like <color=white>{fight.Name}</color>{what}.";
        }
        return new(text, call, "StageDetails", pay) { Fight = fight };

        // 0 if no number of them is enough.
        long FightsFor(Cost lack)
        {
            var rest = lack.Missing - PayOf(game, fight, lack.Name);
            if (rest <= 0) return 1;
            // In the story, the next stage pays as much for its first victory. An event does so only once.
            var each = PayOf(game, fight, lack.Name, isFirst: fight.Stage is not null);
            return each == 0 ? 0 : 1 + (rest + each - 1) / each;
        }
    }

    static int PayOf(GameHost game, Challenge fight, string currency, bool isFirst = true)
    {
        if (fight.Battle.GetStage(game) is not { } stage) return 0;
        var pay = currency switch { "GRIT" => stage.gritReward, "QEL" => stage.qelReward, "DV" => stage.dvReward, _ => 0 };
        if (!isFirst) return pay;
        var gifts = FirstVictory.Ahead(game, fight.Battle.Stage).Where(thing => Cost.Item(game, thing.item_id, 0).Name == currency);
        var prize = EventPrize.Of(game, fight.Battle.Stage);
        return pay + gifts.Sum(static thing => thing.amount ?? 0) + (prize is null ? 0 : PaidBy(prize, currency));
    }

    /// <summary>Finished quests that pay this currency, or else the daily reward. Null if there is nothing to claim.</summary>
    public static PaySource? FindWaiting(GameHost game, string currency)
    {
        var done = QuestsFor(game, currency).FindAll(static quest => quest.IsWaiting);
        if (done.MaxBy(quest => PaidBy(quest, currency)) is { } best)
        {
            var sum = done.Sum(quest => PaidBy(quest, currency));
            var names = done.Count > 1 ? $"{done.Count} quests are" : $"<color=white>\"{best.quest_name}\"</color> is";
            return new($"{names} done: {sum:N0} {currency} to claim.", "TO THE QUESTS", "Quest", sum, best);
        }
        if (game.Session.userStatus?.daily_checkin_info is not { is_claim: false } daily || daily.rewards.ElementAtOrDefault(daily.day - 1) is not { } today) return null;
        if (MasterItemData.Find(today.reward_item_id)?.item_name != currency) return null;
        return new($"Your daily reward is {today.reward_amount:N0} {currency}.", "TO THE REWARD", "Lobby", today.reward_amount);
    }

    /// <summary>A loot box in the bag, which always holds QEL.</summary>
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

    public void Follow(GameHost game) => game.SceneChanger.LoadScene(Prepare(game));

    /// <summary>Selects the quest, the fight or the market's tab, and returns the scene to open.</summary>
    public string Prepare(GameHost game)
    {
        if (Quest is not null) QuestWay.LeadTo(game, Quest);
        Fight?.Choose(game);
        if (Shelf > 0) MarketWay.LeadTo(game, Shelf);
        return Scene;
    }

    /// <summary>Whether a quest is nearly done. The player's own levels and ranks take too many fights.</summary>
    static bool IsNear(Quest quest)
    {
        if (quest.mission_type is Mission.Level or Mission.Rank || DoneOf(quest) < Nearly) return false;
        return quest.mission_type is Mission.EarnGrit or Mission.EarnExp || quest.total_sub_task - quest.completed_sub_tasks <= FewFights;
    }

    static float DoneOf(Quest quest) => quest.completed_sub_tasks / (float)Math.Max(1, quest.total_sub_task);
}
