/*
 * Checks what players buy, craft, use and find in boxes: odds, prices, limits, and how well finds
 * suit the team. The test of the odds rolls in memory; the others each sign in a LonePlayer with a
 * server and database of its own, so they share no rows or clock. Where a test needs a certain
 * bag, balance or team, it writes them straight into the database before the requests that depend
 * on them. Refusal returns null when the server raises no objection, so Assert.Null on it means
 * that the request was accepted.
 */
using System.Net;
using System.Net.Http.Json;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Dorvane.Server.Market;
using Dorvane.Server.Settings;

namespace Dorvane.Server.Tests.Market;

public class MarketTests
{
    /// <summary>
    /// Sets only class and rarity, the two things in which the masters of these offers differ.
    /// </summary>
    static Fighter Master(Fighter.Class kind, int rarity) => new() { class_id = (int)kind, rarity_id = rarity };

    /// <summary>
    /// The text only names the offer in the test's name and in the failure message; the odds are
    /// what is tested.
    /// </summary>
    public static TheoryData<string, PotentialOutcome> Offers => new()
    {
        { "a scout", Coaching.Scouted },
        { "common masters", Coaching.Of(Master(Fighter.Class.Duelist, 1), Master(Fighter.Class.Trickster, 1)) },
        { "legendary masters", Coaching.Of(Master(Fighter.Class.Bodyguard, 5), Master(Fighter.Class.Destroyer, 5)) },
    };

    [Theory]
    [MemberData(nameof(Offers))]
    public void Recruits_match_the_shown_odds(string offer, PotentialOutcome odds)
    {
        // The tolerance below shrinks with the square root of this count, so a smaller count makes
        // the test less strict. The fixed seed repeats the same rolls in each run, so a failure
        // can be reproduced.
        const int count = 10_000;
        var luck = new Random(5);
        var newcomers = Enumerable.Range(0, count).Select(_ => ScoutEndpoints.Roll(odds, luck.NextSingle)).ToList();

        Compare(odds.classRate, newcomers.CountBy(static one => one.Class));
        Compare(odds.RarityRates, newcomers.CountBy(static one => one.Rarity));

        // Allows four standard deviations in both directions.
        void Compare<T>(IEnumerable<(T One, float Rate)> promised, IEnumerable<KeyValuePair<T, int>> counted) where T : notnull
        {
            // Turns the counts into percentages, the unit of the promised rates: 2,500 of 10,000
            // become 25.
            var shares = counted.ToDictionary(one => one.Key, one => one.Value * 100.0 / count);
            // The first argument is the permitted set, so this fails when something was rolled
            // that the offer doesn't list.
            Assert.Subset(promised.Select(one => one.One).ToHashSet(), shares.Keys.ToHashSet());
            // The standard deviation of a share in percent is the root of rate * (100 - rate) /
            // count. For a rate of 50 that is the root of 2500 / 10000, or 0.5, so 48 to 52
            // passes. For a rate of 0 or 100 the tolerance is zero and the share must match
            // exactly. A kind that was never rolled counts as 0.
            Assert.All(promised, one => Assert.True(
                Math.Abs(shares.GetValueOrDefault(one.One) - one.Rate) <= 4 * Math.Sqrt(one.Rate * (100 - one.Rate) / count),
                $"{offer}: {one.One} came in {shares.GetValueOrDefault(one.One)} of 100"));
        }
    }

    /// <summary>The answer to the purchase was lost. Before the next try, the player puts on and sells everything that the bag is full of.</summary>
    [Fact]
    public async Task A_purchase_that_is_repeated_after_many_sales_is_paid_once()
    {
        // Twelve separate rows of one plaster each, with row ids 1 to 12, so that each can be put
        // on and sold by its own request.
        const int plaster = 139, things = 12;
        await using var player = await LonePlayer.SignIn();
        var fighter = await player.GetFighter();
        player.Write("DELETE FROM item");
        for (var rid = 1; rid <= things; rid++) player.Write($"INSERT INTO item (rid, user_id, item_id, amount) VALUES ({rid}, {player.Id}, {plaster}, 1)");
        // Both tries of the purchase carry this number, which marks the second as a repetition and
        // not as a new purchase.
        var scout = Guid.NewGuid();
        await Change(scout, "item-shop/purchase", new PurchaseRequest($"{Product.SingleScout}", 1));
        // These two loops put 24 other changes, each with a new number, between the two tries. A
        // server that remembered only a few recent numbers would have forgotten the purchase by
        // then.
        for (var rid = 1; rid <= things; rid++) await Change(Guid.NewGuid(), "equipment/equip", new Equipment(Fighter.CombatItemSlot, fighter.fighter_id, rid));
        for (var rid = 1; rid <= things; rid++) await Change(Guid.NewGuid(), "game/user/inventory/item-terminate", new DeleteItemRequest(rid, plaster, true));
        // Read after the sales, so that only the repeated purchase can still alter the balance.
        var money = (await player.Get<Wallet>("game/user/wallet")).qel;
        await Change(scout, "item-shop/purchase", new PurchaseRequest($"{Product.SingleScout}", 1));
        Assert.Equal(money, (await player.Get<Wallet>("game/user/wallet")).qel);

        async Task Change(Guid number, string address, object body)
        {
            // The body is declared as object, so its runtime type is passed along for the
            // serializer.
            using var request = new HttpRequestMessage(HttpMethod.Post, address) { Content = JsonContent.Create(body, body.GetType()) };
            request.Headers.Add(RequestHeaders.ChangeNumber, number.ToString());
            // The repetition must be answered with OK too. A refusal would also leave the money
            // alone, but the player would never learn that the purchase had worked.
            Assert.Equal(HttpStatusCode.OK, (await player.Http.SendAsync(request)).StatusCode);
        }
    }

    [Fact]
    public async Task The_same_money_cant_be_spent_by_simultaneous_purchases()
    {
        await using var player = await LonePlayer.SignIn();
        async Task<HttpStatusCode> Buy() => (await player.Http.PostAsJsonAsync("item-shop/purchase", new PurchaseRequest("3001", 1))).StatusCode;
        async Task<int> CountFighters() => (await player.Get<FightersResponse>($"game/user/inventory/{player.Id}")).fighters.Count;
        // A new player's money is enough for two scouts.
        Assert.Equal(HttpStatusCode.OK, await Buy());
        // Counted after the first purchase, which leaves money for exactly one more scout.
        var before = await CountFighters();

        // Starts all 20 requests before awaiting any, so that they compete for the same balance.
        var answers = await Task.WhenAll(Enumerable.Range(0, 20).Select(_ => Buy()));

        Assert.Single(answers, HttpStatusCode.OK);
        // The losers must be refused properly. Another status, such as a server error from a
        // locked database, fails here.
        Assert.Equal(19, answers.Count(static answer => answer == HttpStatusCode.BadRequest));
        // The stored fighters are counted as well, because a scout could be handed out even though
        // its request was refused.
        Assert.Equal(before + 1, await CountFighters());
    }

    /// <summary>It is Monday evening, so the week ends in six days and a few hours.</summary>
    [Theory]
    [InlineData("day", 0, 1)]
    [InlineData("week", 6, 7)]
    // The clock was a year fast.
    [InlineData("week", 0, -365)]
    public async Task Purchase_limits_reset_daily_or_on_Monday(string span, int tooEarly, int again)
    {
        // Both numbers are days counted from the first purchase. With 6 and 7, the limit must
        // still hold after six days and be lifted one day later. With 0 and -365, the clock goes
        // back a year, and the old purchase must not block the player until the wrong date comes
        // round again.
        await using var player = await LonePlayer.SignIn();
        // Fills four balances, so that a lack of money isn't what refuses a purchase.
        player.Write("UPDATE player SET qel = 99999, grit = 99999, dv = 99999, pvp_token = 99999");
        // A product without this limit gives null, and null > 0 is false, so the search below
        // skips it.
        int? Limit(Product product) => span == "day" ? product.daily_limit_per_user : product.limit_per_week;
        var product = (await player.Get<ProductsResponse>("item-shop/listing")).products.First(one => Limit(one) > 0);
        Task<string?> Buy(int amount) => player.Refusal("item-shop/purchase", new PurchaseRequest(product.product_id.ToString(), amount));

        // Uses up the whole limit in one purchase, so that a single further piece is too many.
        Assert.Null(await Buy(Limit(product)!.Value));
        player.Time.Pass(tooEarly * 24 * 3600);
        Assert.Contains("sold out", await Buy(1));
        // Passes only the rest of the time, since the clock has moved already: 7 - 6 is one more
        // day.
        player.Time.Pass((again - tooEarly) * 24 * 3600);
        Assert.Null(await Buy(1));
    }

    [Fact]
    public async Task Buying_and_crafting_two_pieces_costs_twice_as_much()
    {
        await using var player = await LonePlayer.SignIn();
        // Known amounts make the sums below exact; the bag is emptied first, so that nothing else
        // is counted.
        player.Write($"""
            UPDATE player SET qel = 100;
            DELETE FROM item;
            INSERT INTO item (user_id, item_id, amount) VALUES ({player.Id}, 1, 10), ({player.Id}, 601, 10);
            """);

        // Plasters cost 40 Qel, and a head pattern takes two blueprints and a holobar.
        Assert.Null(await player.Refusal("item-shop/purchase", new PurchaseRequest("3201", 2)));
        Assert.Null(await player.Refusal("crafting/craft", new CraftRequest(7, 2)));

        // Two times 40 Qel from 100 leaves 20.
        Assert.Equal(20, (await player.Get<Wallet>("game/user/wallet")).qel);
        var left = (await player.Get<ItemsResponse>("game/user/inventory/item")).items.ToLookup(static item => item.item_id, static item => item.amount);
        // Two crafts take 2 of item 1 and 4 of item 601, so 10 and 10 become 8 and 6. The 6
        // plasters come from two purchases of three. Single also demands that each of these items
        // lies in one row.
        Assert.Equal((8, 6, 6), (left[1].Single(), left[601].Single(), left[139].Single()));

        var recipes = (await player.Get<GetRecipeResponse>("crafting/recipes")).recipes;
        // Count puts its text behind FROM, so a condition can follow the table name. The result is
        // 1 if the player has gained the recipe's experience exactly twice.
        Assert.Equal(1, player.Count($"player WHERE craft_exp = {2 * recipes.Find(static recipe => recipe.recipe_id == 7)!.exp}"));

        // The crafting level is checked, however many materials the player has.
        var difficult = recipes.MaxBy(static recipe => recipe.required_lv)!;
        Assert.Contains("needs crafting level", await player.Refusal("crafting/craft", new CraftRequest(difficult.recipe_id, 1)));
    }

    /// <summary>A different booster would replace what is left of the first one.</summary>
    [Fact]
    public async Task A_used_item_is_gone_and_a_different_booster_is_refused_and_kept()
    {
        const int charge = 157, weak = 134, strong = 138;
        await using var player = await LonePlayer.SignIn();
        player.Write($"DELETE FROM item; INSERT INTO item (user_id, item_id, amount) VALUES ({player.Id}, {charge}, 1), ({player.Id}, {weak}, 3), ({player.Id}, {strong}, 1)");
        // Row ids are read once, before anything is used. The second use of the charge therefore
        // names a row that is gone, which must be refused.
        var bag = (await player.Get<ItemsResponse>("game/user/inventory/item")).items.ToDictionary(static item => item.item_id, static item => item.rid!.Value);
        Task<string?> Use(int item) => player.Refusal("game/user/inventory/item-use", new ItemUseRequest(bag[item], item));

        Assert.Null(await Use(charge));
        Assert.Equal("This item was not found.", await Use(charge));
        // Two boosters of the same kind add up in battles, not in strength: 2 * 5 gives 10
        // battles, still at 10 percent.
        for (var i = 0; i < 2; i++) Assert.Null(await Use(weak));
        Assert.Equal("Another booster is still active.", await Use(strong));
        player.Write("UPDATE player SET exp = 30000");
        // Tries the weak booster, because the strong one would be refused for being different,
        // whatever the level.
        Assert.Equal("You have reached the highest level, so more EXP would bring you nothing.", await Use(weak));
        player.Write("UPDATE player SET exp = 0");

        // Each booster lasts for five battles.
        var status = (await player.Get<UserStatusResponse>("game/user/status")).user_status!;
        Assert.Equal((150, 10, 10), (status.current_energy, status.exp_boost_amount, status.exp_boost_percent));
        // Three weak ones minus two uses leave one. Both refused uses have cost nothing, and the
        // charge is missing from the list.
        Assert.Equal([(weak, 1), (strong, 1)], (await player.Get<ItemsResponse>("game/user/inventory/item")).items.Select(static item => (item.item_id, item.amount)));
    }

    [Fact]
    public async Task A_loot_box_contains_three_items_and_can_be_opened_once()
    {
        await using var player = await LonePlayer.SignIn();
        const int lootBox = 147;
        player.Write($"INSERT INTO item (user_id, item_id, amount) VALUES ({player.Id}, {lootBox}, 1)");
        // The database chose the row id, so it has to be looked up through the inventory.
        var box = new OwnedItemRequest((await player.Get<ItemsResponse>("game/user/inventory/item")).items.Find(static item => item.item_id == lootBox)!.rid!.Value);
        Assert.Equal(3, (await player.Ask<LootboxResponse>("game/user/inventory/open-lootbox", box)).rewardItems.Count);
        // The only box of the row is used up, so the same row id must no longer be found.
        Assert.Equal("This item was not found.", await player.Refusal("game/user/inventory/open-lootbox", box));
    }

    [Theory]
    [InlineData(2001)]
    [InlineData(10001)]
    public async Task Every_loot_box_holds_materials_or_something_to_wear(int storyMark)
    {
        // All 30 boxes lie in one row, so the same request can open them one after another.
        const int lootBox = 147, boxes = 30;
        int[] materials = [1, 2, 3];
        string[] founders = ["EARTH", "ELECTRIC", "FIRE"];
        await using var player = await LonePlayer.SignIn();
        player.Write($"INSERT INTO item (user_id, item_id, amount) VALUES ({player.Id}, {lootBox}, {boxes})");
        player.Write($"UPDATE player SET story_mark = {storyMark} WHERE user_id = {player.Id}");
        var box = new OwnedItemRequest((await player.Get<ItemsResponse>("game/user/inventory/item")).items.Find(static item => item.item_id == lootBox)!.rid!.Value);
        // Looks only at the last reward of each box. Expected are an artifact from boxes 1 and 2,
        // materials from 3, an artifact from 4, materials from 5, and so on.
        var found = new List<Item>();
        while (found.Count < boxes) found.Add(MasterItemData.Find((await player.Ask<LootboxResponse>("game/user/inventory/open-lootbox", box)).rewardItems[^1].item_id)!);
        // Both kinds take turns after the first two boxes.
        Assert.Equal(Enumerable.Range(1, boxes).Select(static number => number == 1 || number % 2 == 0 ? "an artifact for the team" : "materials"), found.Select(KindOf));
        // Pairs each find with the one after it, so the same item may come again, but not twice in
        // a row.
        Assert.All(found.Zip(found.Skip(1)), static pair => Assert.NotEqual(pair.First.item_name, pair.Second.item_name));

        // Anything unexpected is returned under its own name, which then shows up in the failure
        // message.
        string KindOf(Item thing) => materials.Contains(thing.item_id) ? "materials"
            : founders.Contains($"{thing.GetArtifact(ContentTable.Content)?.element}") ? "an artifact for the team" : thing.item_name;
    }

    /// <summary>Some stones only help in front, so it matters who stands there.</summary>
    [Fact]
    public async Task Each_spirit_box_of_the_first_streets_makes_a_member_of_the_team_stronger()
    {
        const int box = 1000, spiritBox = 159, boxes = 20;
        await using var player = await LonePlayer.SignIn();
        var all = (await player.Get<FightersResponse>($"game/user/inventory/{player.Id}")).fighters;
        // Picks the fighters in the order of the tournament team, since position matters. The same
        // four are stored below as the player's team, so the test and the server judge the same
        // line-up.
        var team = Team.OfTournament.Select(token => all.Find(fighter => fighter.token_id == token)!).ToList();
        foreach (var fighter in team) fighter.generateExtraStatus(true, ContentTable.Content);
        player.Write($"""
            INSERT INTO team (user_id, name, fighter_1, fighter_2, fighter_3, fighter_4) VALUES ({player.Id}, 'First', {string.Join(", ", team.Select(static fighter => fighter.fighter_id))});
            INSERT INTO item (rid, user_id, item_id, amount) VALUES ({box}, {player.Id}, {spiritBox}, {boxes});
            """);
        for (var opened = 0; opened < boxes; opened++)
        {
            // Single fails unless this box gives exactly one item.
            var stone = (await player.Ask<LootboxResponse>("game/user/inventory/open-lootbox", new OwnedItemRequest(box))).rewardItems.Single().item_id;
            // The "is var" pattern always matches and only names the value. One member who gains
            // in one slot is enough; the + 1 includes the last card slot.
            Assert.Contains(team, fighter => new GearWorth(fighter, team, ContentTable.Content, new()) is var worth && Enumerable.Range(0, Fighter.LastCardSlot + 1).Any(slot => worth.Gain(slot, MasterItemData.Find(stone)!) > 0));
            // The next box is the first one again.
            player.Write($"DELETE FROM item WHERE item_id = {stone}");
        }
    }

    /// <summary>Of all things that help, only one is missing in the bag: a fighter outside the team wears it.</summary>
    [Fact]
    public async Task A_box_brings_nothing_that_lies_unused_in_the_bag_already()
    {
        const int box = 1000, spiritBox = 159, boxes = 10;
        await using var player = await LonePlayer.SignIn();
        var all = (await player.Get<FightersResponse>($"game/user/inventory/{player.Id}")).fighters;
        // Only the first fighter joins the stored team; the second is there to wear the missing
        // stone.
        var (member, other) = (all[0], all[1]);
        member.generateExtraStatus(true, ContentTable.Content);
        var worth = new GearWorth(member, [member], ContentTable.Content, new());
        // Stones of at least RARE, without the trophy, that improve this one member in some slot.
        // The last of them becomes the missing one.
        var helpful = ContentTable.Content.Stones.Where(stone => stone.rarity >= Item.ItemRariy.RARE && stone.id != Item.Trophy
            && Enumerable.Range(0, Fighter.LastCardSlot + 1).Any(slot => worth.Gain(slot, MasterItemData.Find(stone.id)!) > 0)).Select(static stone => stone.id).ToList();
        var missing = helpful[^1];
        // The separator closes one row and opens the next: ids 5 and 6 of player 1 become (1, 5,
        // 1), (1, 6, 1). Every stone but the missing one lies in the bag, and a copy of that one
        // is worn by the fighter outside the team.
        player.Write($"""
            DELETE FROM item;
            INSERT INTO team (user_id, name, fighter_1) VALUES ({player.Id}, 'One', {member.fighter_id});
            INSERT INTO item (user_id, item_id, amount) VALUES ({string.Join(", 1), (", ContentTable.Content.Stones.Where(stone => stone.id != missing).Select(stone => $"{player.Id}, {stone.id}"))}, 1);
            INSERT INTO item (user_id, item_id, amount, fighter_id, slot_id) VALUES ({player.Id}, {missing}, 1, {other.fighter_id}, 0);
            INSERT INTO item (rid, user_id, item_id, amount) VALUES ({box}, {player.Id}, {spiritBox}, {boxes});
            """);
        for (var opened = 0; opened < boxes; opened++)
        {
            Assert.Equal(missing, (await player.Ask<LootboxResponse>("game/user/inventory/open-lootbox", new OwnedItemRequest(box))).rewardItems.Single().item_id);
            // Removes only the copy in the bag. The worn one has a fighter_id and stays, so each
            // box meets the same situation.
            player.Write($"DELETE FROM item WHERE item_id = {missing} AND fighter_id IS NULL");
        }
    }

    /// <summary>With a single fighter in the team, fewer than half of them would suit it by chance.</summary>
    [Fact]
    public async Task What_is_crafted_suits_the_team_even_late_in_the_story()
    {
        const int most = 100;
        await using var player = await LonePlayer.SignIn();
        var fighter = await player.GetFighter();
        fighter.generateExtraStatus(true, ContentTable.Content);
        player.Write($"""
            UPDATE player SET story_mark = 9001;
            DELETE FROM item;
            INSERT INTO team (user_id, name, fighter_1) VALUES ({player.Id}, 'One', {fighter.fighter_id});
            INSERT INTO item (user_id, item_id, amount) VALUES ({player.Id}, 2, 10000);
            """);
        var made = new List<ItemCraft>();
        // Five requests of 100 pieces make 500. A refused request would bring no list, and the
        // test would fail here.
        for (var turn = 0; turn < 5; turn++) made.AddRange((await player.Ask<CraftResponse>("crafting/craft", new CraftRequest(2, most))).craft_items!);
        Assert.Equal(5 * most, made.Count);
        Assert.All(made, thing => Assert.True(fighter.CanEverWear(MasterItemData.Find(thing.item_id)!, ContentTable.Content)));
    }

    [Fact]
    public async Task The_first_work_has_an_effect_that_the_player_doesnt_have_yet()
    {
        const int material = 1, metalGloves = 20018;
        await using var player = await LonePlayer.SignIn();
        // Everything SUPERIOR except the metal gloves, so an unowned effect remains to be found.
        int[] owned = [.. ContentTable.Content.Artifacts.Where(static artifact => artifact is { rarity: Item.ItemRariy.SUPERIOR, id: not metalGloves }).Select(static artifact => artifact.id)];
        player.Write($"INSERT INTO item (user_id, item_id, amount) VALUES ({string.Join(", 1), (", owned.Select(id => $"{player.Id}, {id}"))}, 1), ({player.Id}, {material}, 10)");
        // Any item that isn't owned passes; the gloves themselves are not demanded.
        Assert.DoesNotContain((await player.Ask<CraftResponse>("crafting/craft", new CraftRequest(1, 1))).craft_items!.Single().item_id, owned);
    }

    [Fact]
    public async Task The_first_work_is_no_gift_of_the_next_levels()
    {
        const int works = 60;
        int[] gifts = [20012, 10046];
        await using var player = await LonePlayer.SignIn();
        player.Write($"DELETE FROM item; INSERT INTO item (user_id, item_id, amount) VALUES ({player.Id}, 1, 1000), ({player.Id}, 2, 1000)");
        for (var turn = 0; turn < works; turn++)
        {
            // Alternates between recipes 1 and 2, whose materials were both put into the bag.
            var reply = await player.Ask<CraftResponse>("crafting/craft", new CraftRequest(1 + turn % 2, 1));
            // Comes before the list is read, so that a refusal fails with its own message.
            Assert.Null(reply.error);
            var made = reply.craft_items!.Single();
            Assert.DoesNotContain(made.item_id, gifts);
            // The next one is the first again.
            player.Write($"UPDATE player SET craft_exp = 0; DELETE FROM item WHERE item_id = {made.item_id}");
        }
    }

    /// <summary>Other players wait to write meanwhile, and a player can have a thousand fighters and craft a hundred things at once.</summary>
    [Fact]
    public async Task Finds_are_chosen_for_the_team_without_reading_all_fighters()
    {
        const int lootBox = 147;
        await using var player = await LonePlayer.SignIn();
        // Reading this recruit fails.
        player.Write($"INSERT INTO fighter (user_id, token_id, class_id, name) VALUES ({player.Id}, 20000, 99, 'Nobody')");
        player.Write($"INSERT INTO item (rid, user_id, item_id, amount) VALUES (1000, {player.Id}, {lootBox}, 1)");
        // Crafting, opening a box and buying a scout each choose a find. If one of them read all
        // fighters, it would stumble over the recruit with class 99 and fail.
        Assert.Null(await player.Refusal("crafting/craft", new CraftRequest(1, 1)));
        Assert.Null(await player.Refusal("game/user/inventory/open-lootbox", new OwnedItemRequest(1000)));
        Assert.Null(await player.Refusal("item-shop/purchase", new PurchaseRequest($"{Product.EquipmentScout}", 1)));
    }
}
