/*
 * Plays through what a player can do with a roster: level up, train, recruit, dismiss, equip and
 * choose skills. Each test signs in its own player, writes the starting state straight into the
 * database, sends requests, and then reads wallet, fighters or items again to see what changed.
 * Refusal gives null for an accepted request and the message otherwise, so refused steps are
 * checked by their text. Recruits are bought as product 3001 of the item shop. Local functions at
 * the end of a test hold the request that it repeats.
 */
using Dorvane.Art.Figures;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Server.Settings;

namespace Dorvane.Server.Tests.Roster;

/// <summary>What it takes to make a fighter better.</summary>
public class RosterTests
{
    [Fact]
    public async Task Each_level_costs_the_price_shown_and_levels_three_and_five_bring_a_skill_point()
    {
        await using var player = await LonePlayer.SignIn();
        // Neither update has a condition, so they reach every row. Experience is at its maximum to
        // leave only the price and the points to be tested.
        player.Write($"UPDATE player SET dv = 1000, ruby = 1000; UPDATE fighter SET exp = {Fighter.MostExperience}");
        var id = (await player.GetFighter()).fighter_id;

        // The points are the total after each level, not the gain: level 4 still shows the one
        // point of level 3, and level 5 makes it two.
        foreach (var (level, points) in new[] { (2, 0), (3, 1), (4, 1), (5, 2), (6, 2) })
        {
            // The price has to be read before the upgrade, because afterwards the same request
            // would be about the next level.
            var price = (await player.Ask<UpgradeRequiredResponse>("fighter/required-upgrade-meterial", new FighterRequest(id))).items_required;
            var before = await player.Get<Wallet>("game/user/wallet");
            Assert.Null(await player.Refusal("fighter/upgrade", new FighterUpgradeRequest(id, 1, level)));
            var after = await player.Get<Wallet>("game/user/wallet");
            // The first two levels take experience alone.
            Assert.Equal(level <= 3 ? 0 : 2, price.Count(static item => item.amount > 0));
            // The wallet must shrink by exactly the amount shown. An item shown with amount 0 must
            // therefore stay untouched.
            Assert.All(price, item => Assert.Equal(item.amount!.Value, before.GetItemAmount(item.item_id!.Value) - after.GetItemAmount(item.item_id.Value)));
            var fighter = await player.GetFighter();
            Assert.Equal((level, points), (fighter.level, fighter.skill_point));
        }
        Assert.Contains("highest level", await player.Refusal("fighter/upgrade", new FighterUpgradeRequest(id, 1)));
    }

    [Fact]
    public async Task Training_takes_no_money_for_experience_that_nobody_can_use()
    {
        await using var player = await LonePlayer.SignIn();
        // One grit more than a fighter can use. The first request asks for all of it and is
        // refused, the second takes MostExperience, and the third is refused although one grit is
        // left. That last grit proves that the refusals cost nothing.
        player.Write($"UPDATE player SET grit = {Fighter.MostExperience + 1}");
        var fighter = (await player.GetFighter()).fighter_id;
        Assert.Contains($"can only gain {Fighter.MostExperience} more", await Train(Fighter.MostExperience + 1));
        Assert.Null(await Train(Fighter.MostExperience));
        Assert.Contains("nothing left to learn", await Train(1));
        Assert.Equal(1, (await player.Get<Wallet>("game/user/wallet")).grit);

        Task<string?> Train(int grit) => player.Refusal("game/exchange/grit-exp", new ExchangeExpRequest(grit, fighter));
    }

    [Fact]
    public async Task A_dismissed_fighter_leaves_its_equipment()
    {
        await using var player = await LonePlayer.SignIn();
        const int glove = 20005;
        var recruit = (await player.Ask<PurchaseResponse>("item-shop/purchase", new PurchaseRequest("3001", 1))).purchasedItems[0].fighter!.fighter_id;
        // Puts the glove on by a direct write, without the equip request. This needs a new player
        // to own item 20005 already, as the update adds no row.
        player.Write($"UPDATE item SET fighter_id = {recruit}, slot_id = 2 WHERE item_id = {glove}");
        // Makes sure that the glove was worn before, as otherwise the 0 after the dismissal would
        // prove nothing.
        Assert.Equal(recruit, (await Find()).itemSelectedByFighterID);
        Assert.Null(await player.Refusal("fighter/off-chain/terminate", new FighterRequest(recruit)));
        Assert.Equal(0, (await Find()).itemSelectedByFighterID);

        async Task<Item> Find() => (await player.Get<ItemsResponse>("game/user/inventory/item")).items.Find(static item => item.item_id == glove)!;
    }

    /// <summary>The fighter can still be in a live battle, which tells fighters apart by their ids.</summary>
    [Fact]
    public async Task The_id_of_a_dismissed_fighter_is_not_used_again()
    {
        await using var player = await LonePlayer.SignIn();
        var first = await Scout();
        Assert.Null(await player.Refusal("fighter/off-chain/terminate", new FighterRequest(first)));
        // The first recruit is gone by now. Ids counted on from the highest one still in the
        // roster would give its number again, and the lower bound of first + 1 catches that.
        Assert.InRange(await Scout(), first + 1, int.MaxValue);

        async Task<int> Scout() => (await player.Ask<PurchaseResponse>("item-shop/purchase", new PurchaseRequest("3001", 1))).purchasedItems[0].fighter!.fighter_id;
    }

    [Fact]
    public async Task The_first_recruit_brings_a_class_that_the_team_lacks_and_looks_different()
    {
        await using var player = await LonePlayer.SignIn();
        player.Write("UPDATE player SET qel = 100000");
        // Read before the first purchase, so no recruit is among the founders.
        var founders = (await player.Get<FightersResponse>($"game/user/inventory/{player.Id}")).fighters;
        // A single recruit could pass by chance, so the first purchase is repeated twelve times.
        for (var times = 0; times < 12; times++)
        {
            var recruit = (await player.Ask<PurchaseResponse>("item-shop/purchase", new PurchaseRequest("3001", 1))).purchasedItems[0].fighter!;
            // A recruit fails if it shares either its class or its hair with any founder.
            Assert.DoesNotContain(founders, founder => founder.class_id == recruit.class_id || LookOf(founder).HasHairOf(LookOf(recruit)));
            Assert.Null(await player.Refusal("fighter/off-chain/terminate", new FighterRequest(recruit.fighter_id)));
            // Together with the dismissal this makes the next purchase a first one again. Without
            // it, only the first round would test the rule.
            player.Write("DELETE FROM purchase");
        }
    }

    /// <summary>Otherwise players could let recruits go and live on what the next ones bring.</summary>
    [Fact]
    public async Task Only_the_first_recruit_brings_what_its_training_costs()
    {
        await using var player = await LonePlayer.SignIn();
        // The order counts too: the fighter comes before the grit.
        Assert.Equal([Item.RandomFighter, Item.Grit], await Scout());
        Assert.Equal([Item.RandomFighter], await Scout());

        async Task<IEnumerable<int>> Scout() => (await player.Ask<PurchaseResponse>("item-shop/purchase", new PurchaseRequest("3001", 1))).purchasedItems.Select(static thing => thing.item_id);
    }

    [Fact]
    public async Task The_stone_of_a_level_takes_the_place_of_no_other()
    {
        await using var player = await LonePlayer.SignIn();
        var fighter = await player.GetFighter();
        player.Write($"UPDATE fighter SET level = 3, exp = 1000, stats_upgrade_1 = 1 WHERE fighter_id = {fighter.fighter_id}; UPDATE player SET dv = 1000, ruby = 1000");
        // For each of the sockets 0 and 1, takes the last stone in the table with the shape of
        // that socket. Last throws if no stone fits.
        int[] worn = [.. ((int[])[0, 1]).Select(socket => ContentTable.Content.Stones.Last(stone => (int)stone.shape == fighter.GetSocketShape(socket)).id)];
        // Index pairs each stone with its position, which is also its socket, so the slot_id
        // matches the shape chosen above.
        foreach (var (socket, stone) in worn.Index()) player.Write($"INSERT INTO item (user_id, item_id, amount, fighter_id, slot_id) VALUES ({player.Id}, {stone}, 1, {fighter.fighter_id}, {socket})");

        Assert.Null(await player.Refusal("fighter/upgrade", new FighterUpgradeRequest(fighter.fighter_id, 1)));

        // Compares everything the fighter wears, in order of slots. A stone that the upgrade adds,
        // removes or swaps would fail here.
        Assert.Equal(worn, (await player.GetFighter()).equipments!.OrderBy(static one => one.slot_id).Select(static one => one.item_id));
    }

    /// <summary>Skills and elements follow from the number, as the colour of the hair does.</summary>
    [Fact]
    public async Task Players_cant_choose_the_next_recruit_by_the_fighters_they_keep()
    {
        await using var player = await LonePlayer.SignIn();
        player.Write("UPDATE player SET qel = 100000");
        // A fighter for each colour of hair but the last.
        var looks = (await player.Get<FightersResponse>($"game/user/inventory/{player.Id}")).fighters.ConvertAll(LookOf);
        List<int> others = [];
        for (var token = 5001; token < 5501; token++)
        {
            var look = FigureLooks.ForFighter(1, token);
            // Keeps a token only if none of the looks so far has its hair. The looks of the team
            // are in the list from the start, so their colours are never added again.
            if (looks.Exists(look.HasHairOf)) continue;
            looks.Add(look);
            others.Add(token);
        }
        // The last token found is left out, so looks[^1] has the one collected colour that nobody
        // in the team has.
        foreach (var token in others.SkipLast(1)) player.Write($"INSERT INTO fighter (user_id, token_id, class_id, rarity_id, name) VALUES ({player.Id}, {token}, 1, 1, 'F{token}')");
        var withLastColour = 0;
        for (var times = 0; times < 40; times++)
        {
            var recruit = (await player.Ask<PurchaseResponse>("item-shop/purchase", new PurchaseRequest("3001", 1))).purchasedItems[0].fighter!;
            if (LookOf(recruit).HasHairOf(looks[^1])) withLastColour++;
            // Letting the recruit go keeps the team the same for each purchase, with the last
            // colour still missing.
            Assert.Null(await player.Refusal("fighter/off-chain/terminate", new FighterRequest(recruit.fighter_id)));
        }
        // If the server chose hair that the team lacks, nearly all 40 recruits would have the last
        // colour. Up to 25 leaves room for chance.
        Assert.InRange(withLastColour, 0, 25);
    }

    /// <summary>
    /// The look follows from class and token id alone, so tests can work it out without asking the
    /// server.
    /// </summary>
    static FigureLook LookOf(Fighter fighter) => FigureLooks.ForFighter(fighter.class_id, fighter.token_id);

    [Fact]
    public async Task A_skill_is_trained_once()
    {
        await using var player = await LonePlayer.SignIn();
        player.Write("UPDATE fighter SET level = 5, skill_point = 2");
        var id = (await player.GetFighter()).fighter_id;
        // The two points pay for skill 2 and skill 1. The second try at skill 2 is refused without
        // taking a point, or skill 1 could not follow, and skill 3 finds none left.
        foreach (var (skill, refusal) in new[] { (2, null), (2, "This skill is already at its best."), (1, null), (3, "has no skill point") })
        {
            var answer = await player.Refusal("fighter/skill-upgrade", new SkillUpgradeRequest(id, skill));
            if (refusal is null) Assert.Null(answer);
            else Assert.Contains(refusal, answer);
        }
        var fighter = await player.GetFighter();
        // These fields hold the numbers of the trained skills in the order of training, not
        // levels: skill 2 came first, then skill 1.
        Assert.Equal((2, 1, 0), (fighter.skill_upgrade_1, fighter.skill_upgrade_2, fighter.skill_point));
    }

    [Fact]
    public async Task An_invalid_skill_set_is_refused()
    {
        await using var player = await LonePlayer.SignIn();
        var id = (await player.GetFighter()).fighter_id;
        // The unsound sets have to come before the two sound ones, because the check at the end
        // expects that nothing has been saved yet.
        foreach (var (slot, code, rate, isAlwaysActive, isSound) in new[]
        {
            (1, "SKI_ARD_001", 0, false, false), // in another's place
            (0, "SKI_DUL_001", 0, false, false), // of another class
            (7, "", 0, false, false),
            (0, "SKI_ARD_001", 101, false, false),
            (0, "SKI_ARD_001", 50, true, false), // an attack
            (1, "SKI_ARD_002", 50, true, false), // a debuff
            (2, "SKI_ARD_004", 50, true, true),
            (0, "SKI_ARD_001", 50, false, true),
        })
        {
            var set = GameJson.Write(new List<Fighter.CustomSkill> { new() { skillSlot = slot, skillCode = code, castRate = rate, isAlwaysActive = isAlwaysActive } });
            Assert.Equal(isSound ? null : "This skill set doesn't fit the fighter.",
                await player.Refusal("fighter/update-custom-skill", new CustomSkillRequest(id, set)));
            // A sound set is stored as the very text that was sent.
            Assert.Equal(isSound ? set : null, (await player.GetFighter()).custom_skill);
        }
    }

    [Fact]
    public async Task New_equipment_replaces_the_old_and_has_one_wearer()
    {
        const int plaster = 139, other = 141;
        await using var player = await LonePlayer.SignIn();
        player.Write($"INSERT INTO item (user_id, item_id, amount) VALUES ({player.Id}, {other}, 1)");
        // Maps item ids to row numbers. ToDictionary throws if a player has two rows of the same
        // item, so each has to lie in one pile.
        var things = (await player.Get<ItemsResponse>("game/user/inventory/item")).items.ToDictionary(static item => item.item_id, static item => item.rid!.Value);
        var (first, second) = ((await Roster())[0].fighter_id, (await Roster())[1].fighter_id);

        Assert.Null(await Wear(first, plaster));
        Assert.Null(await Wear(first, other));
        Assert.Equal([other], (await Roster())[0].equipments!.Select(static worn => worn.item_id));
        // The first fighter has to keep its item when the second puts on the same row, as both are
        // counted below.
        Assert.Null(await Wear(second, other));
        // Several can use the same pile.
        Assert.Equal([1, 1], (await Roster()).Take(2).Select(static fighter => fighter.equipments!.Count));

        async Task<List<Fighter>> Roster() => (await player.Get<FightersResponse>($"game/user/inventory/{player.Id}")).fighters;
        // The request names the row of the item, not its item id, so the number is looked up
        // first.
        Task<string?> Wear(int fighter, int item) => player.Refusal("equipment/equip", new Equipment(Fighter.CombatItemSlot, fighter, things[item]));
    }
}
