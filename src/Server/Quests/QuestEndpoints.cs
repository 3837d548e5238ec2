using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Server.Players;
using Dorvane.Server.Roster;
using Dorvane.Server.Stages;

namespace Dorvane.Server.Quests;

/// <summary>Quests of the day, of the week and of the story, and the reward for looking in every day.</summary>
static class QuestEndpoints
{
    // How many quests of its list a chest asks for.
    static readonly Dictionary<int, int> Chests = new() { [Quest.DailyChest] = Quest.DailyChestNeeds, [Quest.WeeklyChest] = Quest.WeeklyChestNeeds };

    /// <summary>The last of the first streets.</summary>
    static readonly string LastStreet = StagePlace.All.First(static place => place is { IsEvent: false, Difficulty: StagePlace.Normal, Index: StagePlace.StagesBeforeHard }).Name;

    internal static readonly List<Row> Rows = [.. GameData.Rows(typeof(QuestEndpoints).Assembly, "quests.tsv")];

    sealed record Progress(long quest_id, string period, long steps, long is_claimed);

    public static void Map(IEndpointRouteBuilder api)
    {
        api.MapGet("/quest", (GameRequest request) =>
        {
            // Players who stay past midnight have signed in on the new day too.
            request.CountSignIn();
            return new QuestsResponse { quests = GetQuests(request) };
        }).WithMetadata(new ChangesData(), new HarmlessTwice());
        api.MapPost("/quest/complete", CheckStep).WithMetadata(new OnlyReads());
        api.MapPost("/quest/claim-rewards", Claim);
        api.MapGet("/quest/check-in-event/claim-reward", CheckIn).WithMetadata(new ChangesData());
    }

    /// <summary>The day or week within which steps count; empty for the story's quests, which have no end.</summary>
    internal static string Period(GameRequest request, int type) => type switch { Quest.Daily => Calendar.Day(request.Now), Quest.Weekly => Calendar.Week(request.Now), _ => "" };

    /// <summary>The ids of all that players get for their levels up to this one.</summary>
    internal static IEnumerable<int> GiftsUpTo(int level) =>
        Rows.Where(row => row["mission"] == Mission.Level && row.Int("steps") <= level).SelectMany(static row => row.Things("items")).Select(static thing => thing.Item);

    static List<Quest> GetQuests(GameRequest request)
    {
        var progress = request.Query<Progress>("SELECT quest_id, period, steps, is_claimed FROM quest WHERE user_id = @UserId", new { request.UserId })
            .ToDictionary(row => (int)row.quest_id);
        var stars = request.GetStars();
        var reached = new Dictionary<string, int>
        {
            [Mission.Story] = request.GetStoryIndex(),
            [Mission.HardStory] = request.GetStoryIndex(StagePlace.Hard),
            [Mission.Level] = request.GetLevel(),
            [Mission.TeamLevel] = request.Query<int>("SELECT level FROM fighter WHERE user_id = @UserId ORDER BY level DESC LIMIT @Size", new { request.UserId, Team.Size }).DefaultIfEmpty().Min(),
            [Mission.Rank] = MasterRankData.GetDivision(request.Value<int>("SELECT pvp_score FROM player WHERE user_id = @UserId", new { request.UserId })),
            [Mission.Stars] = stars.Where(static won => StagePlace.Find(won.Key) is { IsEvent: false }).Sum(static won => won.Value),
        };
        // New players can win some events on automatic play, so their prizes wait until the first streets are won too.
        var arePrizesOpen = reached[Mission.Story] >= StagePlace.StagesBeforeHard;
        var quests = Rows.ConvertAll(row =>
        {
            var type = row.Int("type");
            var own = progress.GetValueOrDefault(row.Int("id")) is { } found && found.period == Period(request, type) ? found : null;
            var isClaimed = own?.is_claimed is > 0;
            if (row["mission"] == Mission.BeatStage)
            {
                var isWon = stars.ContainsKey(row["after"]);
                var prize = Describe(row, isWon && arePrizesOpen ? row.Int("steps") : 0, isClaimed);
                prize.description = $"{TellWay(isWon, arePrizesOpen)}: {prize.description}";
                return prize;
            }
            // A later district's quest counts stages from there on.
            if (reached.TryGetValue(row["mission"], out var now)) return Describe(row, now - StoryProgress.CountUpTo(row["after"]), isClaimed);
            return Describe(row, (int)(own?.steps ?? 0), isClaimed);
        });
        OpenChests(quests);
        return quests;
    }

    /// <summary>What is left to do for the prize of an event.</summary>
    static string TellWay(bool isWon, bool arePrizesOpen) => arePrizesOpen ? "Win once" : (isWon ? "Won! Now win " : "Win this and ") + LastStreet;

    /// <param name="steps">What the player has done for it, also beyond what it asks for.</param>
    static Quest Describe(Row row, int steps, bool isClaimed)
    {
        var total = row.Int("steps");
        return new()
        {
            quest_id = row.Int("id"),
            quest_type = row.Int("type"),
            quest_name = row["name"],
            mission_type = row["mission"],
            attribute1 = row["mission"] switch
            {
                Mission.BeatStage => row["after"],
                Mission.Story => LastStageOf(row, StagePlace.Normal),
                Mission.HardStory => LastStageOf(row, StagePlace.Hard),
                _ => "",
            },
            description = row["description"],
            total_sub_task = total,
            completed_sub_tasks = Math.Clamp(steps, 0, total),
            is_completed = steps >= total,
            is_rewards_claimed = isClaimed,
            qel_reward = Reward("qel"),
            grit_reward = Reward("grit"),
            dv_reward = Reward("dv"),
            fighter_rarity = row["recruit"].Length > 0 ? (int)RarityOf(row["recruit"]) : null,
            rewards = [.. row.Things("items").Select(static thing => new QuestRewardItem { item_id = thing.Item, amount = thing.Amount })],
        };

        int? Reward(string column) => row[column].Length > 0 ? row.Int(column) : null;
    }

    /// <summary>The stage whose victory completes a quest of the story.</summary>
    static string LastStageOf(Row row, int difficulty) =>
        StagePlace.All.First(place => !place.IsEvent && place.Difficulty == difficulty && place.Index == StoryProgress.CountUpTo(row["after"]) + row.Int("steps")).Stage;

    /// <summary>A chest is complete as soon as enough others of its list are.</summary>
    static void OpenChests(List<Quest> quests)
    {
        foreach (var chest in quests.Where(static quest => !quest.is_completed && Chests.ContainsKey(quest.quest_id)))
        {
            if (quests.Count(quest => quest.quest_type == chest.quest_type && quest.is_completed) < Chests[chest.quest_id]) continue;
            (chest.completed_sub_tasks, chest.is_completed) = (chest.total_sub_task, true);
        }
    }

    /// <summary>Answers the game's report of a step. The server has counted it already, so it only checks that the quest exists and that a chest can be opened.</summary>
    static CommonResponse CheckStep(QuestProgressRequest body, GameRequest request)
    {
        if (!Rows.Exists(row => row.Int("id") == body.quest_id)) throw Refusal.NotFound("This quest");
        if (Chests.TryGetValue(body.quest_id, out var needed) && !GetQuests(request).Exists(one => one.quest_id == body.quest_id && one.is_completed))
            throw new Refusal($"Finish {needed} quests first.");
        return new();
    }

    static ClaimQuestResponse Claim(QuestRequest body, GameRequest request)
    {
        var quest = GetQuests(request).Find(one => one.quest_id == body.quest_id) ?? throw Refusal.NotFound("This quest");
        if (!quest.is_completed) throw new Refusal("Your quest is not complete !!");
        if (quest.is_rewards_claimed) throw new Refusal("You've already claimed this reward.");
        request.Execute("""
            INSERT INTO quest (user_id, quest_id, period, steps, is_claimed) VALUES (@UserId, @quest_id, @period, @completed_sub_tasks, 1)
            ON CONFLICT DO UPDATE SET period = excluded.period, steps = excluded.steps, is_claimed = 1
            """, new { request.UserId, quest.quest_id, period = Period(request, quest.quest_type), quest.completed_sub_tasks });
        var things = quest.rewards.Where(static reward => reward.item_id != Item.RandomFighter).Select(static reward => Awards.Thing((reward.item_id, reward.amount)));
        request.Award(new() { qel = quest.qel_reward, grit = quest.grit_reward, dv = quest.dv_reward, items = [.. things] });
        return new() { fighter = Recruit(request, Rows.Find(row => row.Int("id") == quest.quest_id)!["recruit"]) };
    }

    /// <summary>Who joins the player with a reward, as "Acrobat:Rare", "Any:Epic" or "Missing:Legendary"; null when nobody does.</summary>
    static Fighter? Recruit(GameRequest request, string who)
    {
        if (who.Length == 0) return null;
        return request.GetReadyFighter(who.Split(':')[0] switch
        {
            "Any" => request.Recruit(request.Luck.Pick(Coaching.Scouted.classRate).Class, RarityOf(who)),
            "Missing" => request.RecruitForTeam(RarityOf(who)),
            var name => request.RecruitForTeam(RarityOf(who), Enum.Parse<Fighter.Class>(name)),
        });
    }

    static Fighter.Rarity RarityOf(string who) => Enum.Parse<Fighter.Rarity>(who.Split(':')[1]);

    static CommonResponse CheckIn(GameRequest request)
    {
        var today = request.GetStatus().daily_checkin_info;
        if (today.is_claim) throw new Refusal("You've already claimed today's reward.");
        var reward = today.rewards[today.day - 1];
        request.Give(reward.reward_item_id, reward.reward_amount);
        request.Execute("UPDATE player SET checkin_count = checkin_count + 1, checkin_date = @day WHERE user_id = @UserId",
            new { day = Calendar.Day(request.Now), request.UserId });
        return new();
    }
}
