/*
 * Checks how quests count, when they pay and which fighters they bring. The tests that need a
 * server sign in a player of their own through LonePlayer, whose clock they move with Time.Pass
 * and whose saved state they set with Write instead of playing for hours. They then read the
 * "quest" list, which is a snapshot and has to be fetched again after a deed, and claim by quest
 * id. Refusal returns null for an accepted claim and the error text otherwise. The remaining tests
 * compare the quest table with the stages and missions in code, or call MissingFighter directly.
 */
using System.Net.Http.Json;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Server.Quests;
using Dorvane.Server.Roster;
using Dorvane.Server.Stages;

namespace Dorvane.Server.Tests.Quests;

public class QuestTests
{
    [Fact]
    public async Task Quests_count_only_what_the_server_has_seen()
    {
        await using var player = await LonePlayer.SignIn();
        // Claims 1000 steps for each quest without doing anything. The replies are ignored,
        // because what counts is that the next reading shows no more than the sign-in.
        foreach (var quest in (await GetQuests()).Values)
            await player.Http.PostAsJsonAsync("quest/complete", new QuestProgressRequest(quest.quest_id, 1000));
        // Completed by the sign-in itself.
        Assert.Equal(["Clock in"], Completed(await GetQuests()));

        Assert.True((await player.Http.PostAsJsonAsync("crafting/craft", new CraftRequest(1, 1))).IsSuccessStatusCode);
        for (var battle = 0; battle < 3; battle++) await player.Http.Win("STG001_1");
        await player.Http.WinAgainst(0);
        var done = await GetQuests();

        // "Known by name" needs the player's second level, for which 65 experience are enough.
        Assert.Equal(["Clock in", "Warm-up", "Handy", "Clean street", "Into the ring", "Taste of victory", "Daily chest", "First steps", "Known by name"], Completed(done));
        // The first victory on the street brings 40 GRIT more than the next ones, and one in the arena 38 GRIT and 20 experience.
        (string Quest, int Steps)[] weekly =
        [
            ("Regular", 1), ("Tool time", 1), ("Restless", 3), ("Street sweeper", 3), ("Ring side", 1), ("Crowd favourite", 1),
            ("Grit your teeth", 3 * 10 + 40 + 38), ("Talk of the town", 3 * 15 + 20),
        ];
        // Looks the quests up in the order of the expected list, so their order in the reply
        // doesn't matter. The sums come to 108 GRIT and 65 experience.
        Assert.Equal(weekly, weekly.Select(expected => (expected.Quest, done[expected.Quest].completed_sub_tasks)));

        // A quest pays once, however often its deed is repeated.
        string[] paid = ["Clean street", "Daily chest"];
        foreach (var quest in paid) Assert.Null(await Claim(quest));
        await player.Http.Win("STG001_1");
        foreach (var quest in paid) Assert.Equal("You've already claimed this reward.", await Claim(quest));

        // Takes the id from the snapshot in "done", so it can be called only once that has been
        // read.
        Task<string?> Claim(string quest) => player.Refusal("quest/claim-rewards", new QuestRequest(done[quest].quest_id));
        // ToDictionary throws on a duplicate key, so two quests with the same name would fail the
        // test here.
        async Task<Dictionary<string, Quest>> GetQuests() => (await player.Get<QuestsResponse>("quest")).quests.ToDictionary(quest => quest.quest_name);
        static IEnumerable<string> Completed(Dictionary<string, Quest> quests) => quests.Values.Where(quest => quest.is_completed).Select(quest => quest.quest_name);
    }

    /// <summary>Otherwise a computer whose clock has run ahead for a while would hold back all rewards until that day.</summary>
    [Fact]
    public async Task Setting_the_clock_back_holds_no_rewards_back()
    {
        await using var player = await LonePlayer.SignIn();
        // The steps add up: the rounds take place on day 0, day 20 and day 1. The last is 19 days
        // before the latest claim but on a day without one, so it has to pay again.
        foreach (var days in (int[])[0, 20, -19])
        {
            player.Time.Pass(3600 * 24 * days);
            // One arena fight leaves 9, so there were 10 before it, on each of the three days. The
            // second call on the same day finds both rewards taken and leaves 8, which shows that
            // the energy isn't refilled twice.
            Assert.Equal((true, true, 9), await TakeAll());
            Assert.Equal((false, false, 8), await TakeAll());
        }

        // Nobody signs in again after the clock has moved, so quest 1 has to be completed by these
        // requests themselves. The tuple is evaluated from left to right: the fight comes first,
        // then both claims, and the energy is read last.
        async Task<(bool Reward, bool Quest, int Fights)> TakeAll()
        {
            await player.Get<QuestsResponse>("quest");
            await player.Http.WinAgainst(0);
            return ((await player.Http.GetAsync("quest/check-in-event/claim-reward")).IsSuccessStatusCode,
                await player.Refusal("quest/claim-rewards", new QuestRequest(1)) is null,
                (await player.Get<UserStatusResponse>("game/user/status")).user_status!.pvp.pvp_energy);
        }
    }

    [Fact]
    public async Task Daily_quests_start_anew_each_day_and_weekly_ones_go_on()
    {
        // Both quests count stage victories. The daily one needs two: it can be claimed after two
        // on Monday, but not after one on Tuesday.
        const int today = 4, thisWeek = 10;
        await using var player = await LonePlayer.SignIn();
        for (var battle = 0; battle < 2; battle++) await player.Http.Win("STG001_1");
        Assert.Null(await Claim());

        // From Monday evening into Tuesday.
        player.Time.Pass(5 * 3600);
        await player.Http.Win("STG001_1");
        var quests = (await player.Get<QuestsResponse>("quest")).quests.ToDictionary(quest => quest.quest_id);
        // Monday's two victories are gone from the daily quest, which shows 1, while the weekly
        // one has 2 + 1 = 3.
        Assert.Equal((1, 3), (quests[today].completed_sub_tasks, quests[thisWeek].completed_sub_tasks));
        // Monday's claim doesn't matter here: the refusal is about the missing step, not about a
        // reward already taken. The next victory makes it claimable again.
        Assert.Equal("Your quest is not complete !!", await Claim());
        await player.Http.Win("STG001_1");
        Assert.Null(await Claim());

        Task<string?> Claim() => player.Refusal("quest/claim-rewards", new QuestRequest(today));
    }

    [Fact]
    public async Task Each_daily_reward_is_paid_once_and_all_seven_repeat()
    {
        await using var player = await LonePlayer.SignIn();
        var days = new List<int>();
        // Seven rounds take each reward once, and the eighth shows that the row starts again at
        // day 1.
        for (var day = 0; day < 8; day++)
        {
            var today = (await player.Get<UserStatusResponse>("game/user/status")).user_status!.daily_checkin_info;
            days.Add(today.day);
            // Days count from 1 and the list from 0, so day 1 is at index 0.
            var promised = today.rewards[today.day - 1];
            // Compares the amounts before and after the claim, because the player may own some of
            // the item already.
            var before = await Own(promised.reward_item_id);
            Assert.Null((await player.Get<CommonResponse>("quest/check-in-event/claim-reward")).error);
            Assert.Equal(promised.reward_amount, await Own(promised.reward_item_id) - before);
            // Three hours later it is still the same day, so the reward has to stay taken and the
            // day must not move on. With the 21 hours below, a round lasts 24 hours, and the next
            // one begins at the same time of the next day.
            player.Time.Pass(3 * 3600);
            var taken = (await player.Get<UserStatusResponse>("game/user/status")).user_status!.daily_checkin_info;
            Assert.Equal((today.day, true), (taken.day, taken.is_claim));
            Assert.Equal("You've already claimed today's reward.", (await player.Get<CommonResponse>("quest/check-in-event/claim-reward")).error);
            player.Time.Pass(21 * 3600);
            await player.SignInAgain();
        }
        Assert.Equal([1, 2, 3, 4, 5, 6, 7, 1], days);

        // Qel is a field of the wallet. Other items can be in the wallet or in the inventory, so
        // both amounts are added; an item without an amount counts as 0.
        async Task<double> Own(int item) => item == Item.Qel ? (await player.Get<Wallet>("game/user/wallet")).qel
            : (await player.Get<Wallet>("game/user/wallet")).GetItemAmount(item)
                + (await player.Get<ItemsResponse>("game/user/inventory/item")).items.Where(one => one.item_id == item).Sum(static one => one.amount ?? 0);
    }

    [Fact]
    public async Task A_quest_of_a_district_counts_its_own_stages()
    {
        await using var player = await LonePlayer.SignIn();
        // The fifth stage of the second district: the fourteenth of the story.
        player.Write("UPDATE player SET story_mark = 2005");
        var quests = (await player.Get<QuestsResponse>("quest")).quests.ToDictionary(quest => quest.quest_id);
        // The first district has nine stages, which leaves 14 - 9 = 5 for the second. That
        // completes its quest of five steps (26) and leaves the one of nine (25) open, and quest
        // 27 has nothing yet.
        Assert.Equal([(9, 9, true), (5, 5, true), (5, 9, false), (0, 5, false)],
            ((int[])[24, 26, 25, 27]).Select(quest => (quests[quest].completed_sub_tasks, quests[quest].total_sub_task, quests[quest].is_completed)));
    }

    [Fact]
    public async Task The_first_victory_in_an_event_completes_its_quest_and_no_other_once_the_first_streets_are_won()
    {
        await using var player = await LonePlayer.SignIn();
        Assert.Empty(await Won());
        Assert.StartsWith("Win this and The Street 09: ", await Promise(), StringComparison.Ordinal);
        await player.Http.Win("STGDgn_HDM");
        // The event is won, but the quest stays open until the ninth stage of the first district
        // is won too. Its description changes at once and names what is still missing.
        Assert.Empty(await Won());
        Assert.StartsWith("Won! Now win The Street 09: ", await Promise(), StringComparison.Ordinal);
        // Stands for winning the first nine stages. The event isn't fought again, so its earlier
        // victory must have been remembered.
        player.Write("UPDATE player SET story_mark = 1009");
        Assert.Equal(["STGDgn_HDM"], await Won());

        async Task<string> Promise() => (await player.Get<QuestsResponse>("quest")).quests.Find(static quest => quest.attribute1 == "STGDgn_HDM")!.description;

        // Lists the completed quests about beating one stage by that stage's name. Comparing the
        // whole list also proves that no other such quest was completed along the way.
        async Task<IEnumerable<string>> Won() =>
            (await player.Get<QuestsResponse>("quest")).quests.Where(static quest => quest is { mission_type: Mission.BeatStage, is_completed: true }).Select(static quest => quest.attribute1);
    }

    [Fact]
    public async Task The_most_stars_of_each_stage_of_the_story_count_and_the_rank_in_the_arena()
    {
        await using var player = await LonePlayer.SignIn();
        Assert.Equal((0, 1), await Reached());
        // The best result so far. The same stage is fought four times, so a better fight has to
        // replace the earlier stars rather than add to them, and a worse one must not lower them.
        var most = 0;
        for (var battle = 0; battle < 4; battle++)
        {
            // These battles are really fought, since the number of stars comes from the result.
            // Win would report a fixed score instead.
            var fight = await player.Http.FightOut(new(1, "STG001_1", 0, 0, 0, ""));
            await player.Http.Tell(fight.Report);
            most = Math.Max(most, fight.Battle.Result.resultRate);
            Assert.Equal((most, 1), await Reached());
        }
        // A victory in an event must add no stars, so the expected number stays the same. A score
        // of 36 lifts the rank from 1 to 4.
        await player.Http.Win("STGDgn_HDM");
        player.Write("UPDATE player SET pvp_score = 36");
        Assert.Equal((most, 4), await Reached());

        // Several quests share a mission and differ in their steps. The highest count among them
        // is the one that shows how far the player has come.
        async Task<(int Stars, int Rank)> Reached()
        {
            // The last ones have the most steps.
            var quests = (await player.Get<QuestsResponse>("quest")).quests.ToLookup(static quest => quest.mission_type, static quest => quest.completed_sub_tasks);
            return (quests[Mission.Stars].Max(), quests[Mission.Rank].Max());
        }
    }

    /// <summary>The team keeps the elements that it shares already. The fighter who leaves doesn't count.</summary>
    [Theory]
    [InlineData("ELECTRIC EARTH EARTH FIRE", "EARTH", "EARTH")]
    [InlineData("WATER FIRE EARTH WIND", "WATER", "WIND")]
    [InlineData("FIRE FIRE WATER WIND", "FIRE", "FIRE")]
    [InlineData("FIRE FIRE WATER WIND", "WIND", "WATER")]
    [InlineData("FIRE FIRE WIND WIND", "WIND", "WIND")]
    public void A_recruit_shares_an_element_with_a_fighter_who_stays(string team, string leaving, string element) =>
        Assert.Equal(element, MissingFighter.FindElement([.. team.Split(' ')], leaving));

    [Fact]
    public async Task Each_recruit_has_a_class_that_the_team_and_earlier_recruits_lack()
    {
        await using var player = await LonePlayer.SignIn();
        // Completes the two story quests claimed below and pays for the recruit from the shop.
        player.Write("UPDATE player SET story_mark = 10001, qel = 1000");
        var team = (await player.Get<FightersResponse>($"game/user/inventory/{player.Id}")).fighters.Where(static fighter => fighter.IsFounder()).ToList();
        var quests = (await player.Get<QuestsResponse>("quest")).quests;
        // The claims run one after the other, and the purchase follows. Each newcomer therefore
        // meets a roster that already holds the earlier ones, which is what the check for distinct
        // classes relies on.
        var (friend, legend) = (await Claim("Encore"), await Claim("The city is yours"));
        var recruit = (await player.Ask<PurchaseResponse>("item-shop/purchase", new PurchaseRequest("3001", 1))).purchasedItems[0].fighter!;
        Assert.Equal((int)Fighter.Rarity.Legendary, legend.rarity_id);
        // The shared element is checked for the two fighters from quests, not for the one from the
        // shop.
        Assert.All([friend, legend], newcomer => Assert.Contains(team, member => member.element == newcomer.element));
        Assert.Distinct(team.Append(friend).Append(legend).Append(recruit).Select(static fighter => fighter.class_id));
        // The legend has to wear one artifact for each of its skills. Other equipment is left out
        // of the count.
        Assert.Equal(legend.skills!.Count, legend.equipments!.Count(static worn => MasterItemData.Find(worn.item_id)!.IsArtifact));

        async Task<Fighter> Claim(string name) =>
            (await player.Http.Ask<ClaimQuestResponse>("quest/claim-rewards", new { quests.Find(quest => quest.quest_name == name)!.quest_id })).fighter!;
    }

    [Fact]
    public async Task Each_legend_who_joins_is_of_another_class()
    {
        await using var player = await LonePlayer.SignIn();
        // High enough in story, experience and arena score to complete many quests at once, so
        // that several legends can be claimed in a row.
        player.Write("UPDATE player SET story_mark = 10001, exp = 1000000, pvp_score = 1000");
        var classes = new List<int>();
        foreach (var quest in (await player.Get<QuestsResponse>("quest")).quests.Where(static quest => quest is { is_completed: true, fighter_rarity: (int)Fighter.Rarity.Legendary }))
            classes.Add((await player.Http.Ask<ClaimQuestResponse>("quest/claim-rewards", new { quest.quest_id })).fighter!.class_id);
        // Without this the test would pass with no legends at all, because an empty list is
        // distinct too.
        Assert.True(classes.Count > 5);
        Assert.Distinct(classes);
    }

    [Fact]
    public async Task A_rare_fighter_joins_after_three_recruits_from_scouts_or_masters()
    {
        await using var player = await LonePlayer.SignIn();
        player.Write("UPDATE player SET qel = 10000");
        // Two scouts bring the count to 2 of 3. The third recruit comes from two of the player's
        // own fighters as masters, which proves that both ways feed the same quest.
        for (var recruits = 0; recruits < 2; recruits++) await player.Ask<PurchaseResponse>("item-shop/purchase", new PurchaseRequest($"{Product.SingleScout}", 1));
        var quest = await Next();
        Assert.Equal((2, 3, false), (quest.completed_sub_tasks, quest.total_sub_task, quest.is_completed));
        var masters = (await player.Get<FightersResponse>($"game/user/inventory/{player.Id}")).fighters;
        Assert.Null(await player.Refusal("fighter/off-chain/mint", new MintRequest(0, masters[0].fighter_id, masters[1].fighter_id)));
        Assert.True((await Next()).is_completed);
        Assert.Equal((int)Fighter.Rarity.Rare, (await player.Ask<ClaimQuestResponse>("quest/claim-rewards", new QuestRequest(quest.quest_id))).fighter!.rarity_id);

        // Picks the recruiting quest with the fewest steps, here the one that asks for three.
        async Task<Quest> Next() => (await player.Get<QuestsResponse>("quest")).quests.Where(static quest => quest.mission_type == Mission.Recruit).MinBy(static quest => quest.total_sub_task)!;
    }

    [Fact]
    public async Task The_highest_level_gets_no_experience_but_quests_count_it()
    {
        await using var player = await LonePlayer.SignIn();
        player.Write("UPDATE player SET exp = 1000000");
        var end = await (await player.Http.Win("STG001_1")).Read<GameEndResponse>();
        // The first victory on this stage brings 10 + 40 = 50 grit even at the highest level; the
        // experience is missing from the reply rather than 0.
        Assert.Equal((50, null), (end.rewards!.grit, end.rewards.user_exp));
        // Quest 14 still counts the 15 experience that the victory would have brought.
        Assert.Equal(15, (await player.Get<QuestsResponse>("quest")).quests.Find(quest => quest.quest_id == 14)!.completed_sub_tasks);
    }

    /// <summary>A new stage needs another number in the column "steps".</summary>
    [Fact]
    public void The_last_quest_of_each_district_asks_for_all_of_its_stages()
    {
        // Describes a district by the number of stages before it and its own number of stages. The
        // first one gives (0, 9), and the second starts with 9.
        var districts = StagePlace.All.Where(place => place is { IsEvent: false, Difficulty: StagePlace.Normal })
            .GroupBy(place => place.Zone).Select(zone => (Before: zone.First().Index - 1, Stages: zone.Count()));
        // Groups the story quests by the number of stages up to the one in "after", which matches
        // "Before" above, and takes the highest number of steps in each group.
        var quests = QuestEndpoints.Rows.Where(row => row["mission"] == Mission.Story)
            .GroupBy(row => StoryProgress.CountUpTo(row["after"])).Select(district => (Before: district.Key, Stages: district.Max(row => row.Int("steps"))));
        // Only the quests are sorted, by the stages before them and then by steps. The stages have
        // to be in the order of the story already.
        Assert.Equal(districts, quests.Order());
    }

    /// <summary>A quest with a misspelt word could never be finished.</summary>
    [Fact]
    public void Every_quest_is_about_a_known_mission()
    {
        // Reads the public constants of Mission by reflection, so a new one is known here at once.
        // A public field that isn't a constant would make GetRawConstantValue throw.
        var missions = typeof(Mission).GetFields().Select(static field => field.GetRawConstantValue()).ToHashSet();
        Assert.All(QuestEndpoints.Rows, row => Assert.Contains(row["mission"], missions));
    }
}
