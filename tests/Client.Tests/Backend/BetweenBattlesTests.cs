/*
 * Plays through the lobby, that is levels, equipment, market, crafting and quests, as a signed-in
 * client against a real server. Each test starts its own LocalServer, so the new player's stock is
 * the same known starting point: 300 GRIT, for example. Calls run through game.Do, which fails on
 * any warning, or through game.Refused, which returns the reason for the refusal. The use cases
 * change the shared session, and the assertions read it. Fighters and items are mostly looked up
 * again after a call, because an update may put other objects into the lists.
 */
using DV;
using Microsoft.Extensions.DependencyInjection;

namespace Dorvane.Client.Tests.Backend;

/// <summary>What players do between battles, with the real client and the real server.</summary>
public class BetweenBattlesTests
{
    [Fact]
    public async Task A_level_needs_experience_and_brings_the_chosen_core()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        var (session, user) = (game.Session(), game.GetRequiredService<IUserUseCase>());

        // The fighter begins with 0 EXP, so the 40 that are missing are the whole threshold for
        // level 2.
        Assert.Contains("needs 40 more EXP", await game.Refused(() => user.FighterLevelUpgrade(session.fighters![0].fighter_id, 2, 2)));
        var fighter = session.fighters![0];
        await game.Do(() => user.ExchangeExp(fighter.fighter_id, 120));
        // One GRIT buys one EXP: 0 + 120 and 300 - 120. The fighter was taken from the session
        // before the exchange, so this also shows that the client updates that object in place.
        Assert.Equal((120, 180), (fighter.exp, session.wallet!.grit));
        await game.Do(() => user.FighterLevelUpgrade(fighter.fighter_id, 2, 2));

        // The server's data matches the changes that the client has made itself.
        await game.Do(user.GetFightersList);
        // Taken from the list again, because the variable above holds what the client worked out
        // by itself and would prove nothing about the server.
        var stored = session.fighters![0];
        Assert.Equal((2, 2, fighter.extra_ResMove), (stored.level, stored.stats_upgrade_1, stored.extra_ResMove));
        Assert.Contains("no skill point", await game.Refused(() => user.SkillUpgrade(fighter.fighter_id, 1)));
    }

    [Fact]
    public async Task Two_windows_of_a_player_cannot_spend_the_same_grit_or_gain_the_same_level()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        // Without a key, SignIn uses the shared Calls.Key, so both clients are the same player
        // with separate sessions.
        await using var other = await server.Play().SignIn();
        IUserUseCase[] windows = [game.GetRequiredService<IUserUseCase>(), other.GetRequiredService<IUserUseCase>()];
        var fighter = game.Session().fighters![0].fighter_id;

        // The player has 300 GRIT, and both windows try to spend most of it at once.
        await Race(window => window.ExchangeExp(fighter, 260), "You need 260 GRIT for this.");
        // There is enough experience for two levels, but each window has chosen a core for the first one.
        await Race(window => window.FighterLevelUpgrade(fighter, 1, 2), "already at level 2");
        // Both know the result. Otherwise a refused player would be refused again and again.
        foreach (var window in new[] { game, other }) Assert.Equal((40, 260, 2), (window.Session().wallet!.grit, window.Session().fighters![0].exp, window.Session().fighters![0].level));

        async Task Race(Func<IUserUseCase, Task> step, string refusal)
        {
            // Select starts both calls before either is awaited, which makes them overlap.
            // Recording the exceptions keeps WhenAll from throwing, so the result of both windows
            // can be examined.
            var faults = await Task.WhenAll(windows.Select(async window => await Record.ExceptionAsync(() => step(window))));
            // Exactly one window must fail, whichever it is. Two successes would mean that the
            // GRIT was spent twice, and two failures that nobody got anything.
            Assert.Contains(refusal, Assert.Single(faults, fault => fault is not null)!.Message);
        }
    }

    [Fact]
    public async Task Equipment_goes_where_it_fits_and_moves_with_its_owner()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        var (session, user) = (game.Session(), game.GetRequiredService<IUserUseCase>());
        var (rounder, duelist) = (session.fighters![0], session.fighters[2]);
        // A function and not a variable, because each inventory update may bring new objects. Once
        // the glove is sold it returns null, despite the exclamation mark.
        Item Glove() => session.items!.Find(item => item.item_code == "ITM_ATF_002")!;

        await game.Do(() => user.SaveEquipment(new Equipment(2, rounder.fighter_id, Glove().rid!.Value)));
        await game.Do(user.UpdateInventory);
        Assert.Equal(rounder.fighter_id, Glove().itemSelectedByFighterID);
        Assert.NotNull(session.fighters![0].GetEquipmentEffect(session.content));
        await game.Do(() => user.SaveEquipment(new Equipment(3, duelist.fighter_id, Glove().rid!.Value)));
        await game.Do(user.UpdateInventory);
        // The glove was never taken off the first fighter explicitly. Giving it to the other one
        // has to do that, so the counts are 0 and 1 and not 1 and 1.
        Assert.Equal([0, 1], new[] { 0, 2 }.Select(place => session.fighters![place].equipments!.Count));
        // The same glove was accepted in places 2 and 3, so it is place 0 that refuses it.
        Assert.Contains("doesn't fit", await game.Refused(() => user.SaveEquipment(new Equipment(0, rounder.fighter_id, Glove().rid!.Value))));

        // Read before the sale, because afterwards there is no glove left to ask for its price.
        var (money, price) = (session.wallet!.qel, Glove().resell_price!.Value);
        await game.Do(() => user.DeleteItem(Glove(), isResell: true));
        Assert.Null(Glove());
        Assert.Equal(money + price, session.wallet!.qel);
    }

    [Fact]
    public async Task Where_several_things_change_hands_at_once_a_refused_one_is_told_and_stops_no_other()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        var (session, user) = (game.Session(), game.GetRequiredService<IUserUseCase>());
        var (rounder, duelist) = (session.fighters![0].fighter_id, session.fighters[2].fighter_id);
        Item Find(string code) => session.items!.Find(item => item.item_code == code)!;
        // The rid values are kept across all changes below, while owners are read from the session
        // each time.
        var (glove, plasters) = (Find("ITM_ATF_002").rid!.Value, Find("ITM_HP_001").rid!.Value);
        await game.Do(() => user.SaveEquipment(new(3, duelist, glove)));

        // The first list is taken off and the second put on. The glove leaves the duelist but is
        // refused in place 0, so it ends with owner 0, while the plasters behind it in the list
        // still reach the rounder.
        Assert.Contains("doesn't fit", await game.Refused(() => user.ChangeOutfits([new(3, duelist, glove)], [new(0, rounder, glove), new(Fighter.CombatItemSlot, rounder, plasters)])));
        Assert.Equal((0, rounder), (Find("ITM_ATF_002").itemSelectedByFighterID, Find("ITM_HP_001").itemSelectedByFighterID));

        // The plasters are in both lists, so they have to be taken from the rounder before the
        // duelist gets them. The glove now gets place 2, which fits.
        await game.Do(() => user.ChangeOutfits([new(Fighter.CombatItemSlot, rounder, plasters)], [new(2, rounder, glove), new(Fighter.CombatItemSlot, duelist, plasters)]));
        Assert.Equal((rounder, duelist), (Find("ITM_ATF_002").itemSelectedByFighterID, Find("ITM_HP_001").itemSelectedByFighterID));
    }

    [Fact]
    public async Task A_fighter_gives_back_its_plasters_before_one_of_them_is_sold()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        var (session, user) = (game.Session(), game.GetRequiredService<IUserUseCase>());
        Item Plasters() => session.items!.Find(item => item.item_code == "ITM_HP_001")!;
        await game.Do(() => user.SaveEquipment(new Equipment(Fighter.CombatItemSlot, session.fighters![0].fighter_id, Plasters().rid!.Value)));
        await game.Do(user.UpdateInventory);
        Assert.Equal((3, session.fighters![0].fighter_id), (Plasters().amount, Plasters().itemSelectedByFighterID));

        // One of three is sold. The remaining two go back to the inventory with owner 0, and the
        // fighter's equipment is empty, without another UpdateInventory.
        await game.Do(() => user.DeleteItem(Plasters(), isResell: true));
        Assert.Equal((2, 0), (Plasters().amount, Plasters().itemSelectedByFighterID));
        Assert.Empty(session.fighters[0].equipments!);
    }

    [Fact]
    public async Task The_market_sells_until_the_money_or_the_goods_run_out()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        var (session, shop) = (game.Session(), game.GetRequiredService<IItemshopUseCase>());
        var products = (await game.Do(shop.GetAllProduct)).products;
        Assert.All(products, product => Assert.NotNull(product.Price()));

        var scout = products.Find(product => product.product_id == 3001)!;
        var bought = await game.Do(() => shop.Purchase(scout, 1));
        Assert.Contains(session.fighters!, fighter => fighter.fighter_id == bought.purchasedItems[0].fighter!.fighter_id);
        // A scout costs 1,000 QEL, so 1,500 pays for the second one below but not for a third.
        Assert.Equal(1500, session.wallet!.qel);

        var bundle = products.Find(product => product.limit_per_user == 1)!;
        await game.Do(() => shop.Purchase(bundle, 1));
        // The limit of this product is one per player, so the second purchase fails because of the
        // goods and not the money.
        Assert.Contains("sold out", await game.Refused(() => shop.Purchase(bundle, 1)));
        await game.Do(() => shop.Purchase(scout, 1));
        Assert.Equal("You need 1,000 QEL for this.", await game.Refused(() => shop.Purchase(scout, 1)));
        Assert.Equal(6, session.fighters!.Count);

        var team = game.GetRequiredService<ITeamUseCase>().getCurrentTeam()!;
        // The newest fighter joins the team first, to show that deleting it also empties its place
        // there.
        team.fighters[0] = session.fighters[5];
        await game.Do(() => shop.DeleteOffChainFighter(session.fighters[5].fighter_id));
        Assert.Null(team.fighters[0]);
        Assert.Contains("is a founder", await game.Refused(() => shop.DeleteOffChainFighter(session.fighters[0].fighter_id)));
        // Six less the deleted one. The refused founder is still in the list.
        Assert.Equal(5, session.fighters.Count);
    }

    [Fact]
    public async Task Materials_become_artifacts_and_boxes_hold_something()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        var (session, user, shop) = (game.Session(), game.GetRequiredService<IUserUseCase>(), game.GetRequiredService<IItemshopUseCase>());
        var recipe = (await game.Do(shop.GetAllRecipe)).recipes[0];
        var before = session.items!.Count;
        var made = (await game.Do(() => shop.CraftItem(recipe.recipe_id, 1))).craft_items;
        // One more entry, although materials were used up: the first material still has 2 left and
        // therefore keeps its entry.
        Assert.Equal(before + 1, session.items!.Count);
        Assert.Contains(session.items, item => item.rid == made[0].rid && item.item_id == made[0].item_id);
        Assert.Equal(2, session.items.Find(item => item.item_id == recipe.material1_id)!.amount);
        Assert.Contains("don't have enough", await game.Refused(() => shop.CraftItem(recipe.recipe_id, 1)));

        var box = session.items.Find(item => item.IsBox)!;
        Assert.NotEmpty((await game.Do(() => user.OpenLootBoxItem(box.rid!.Value))).rewardItems);
        // Looked up only now, because the box may have contained another one.
        var drink = session.items.Find(item => item.item_code == "ITM_ENG_S")!;
        // Worked out before the drink is used, because the client may change the amount in this
        // very object.
        var left = drink.amount - 1;
        await game.Do(() => user.ItemUse(drink.rid!.Value, drink.item_id));
        Assert.InRange(session.userStatus!.current_energy, 150, 180);
        // An entry that is used up may be gone from the list, which counts as 0. With a single
        // drink, left is 0 and a missing entry matches it.
        Assert.Equal(left, session.items.Find(item => item.rid == drink.rid)?.amount ?? 0);
    }

    [Fact]
    public async Task Quests_count_what_is_done_and_pay_once_a_day()
    {
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        var (session, quests) = (game.Session(), game.GetRequiredService<IQuestUseCase>());
        Quest Find(int id) => session.userQuests!.Find(quest => quest.quest_id == id)!;

        // Signing in is the first quest of the day, and a step of a weekly one.
        await game.Do(quests.GetQuest);
        // Quest 1 comes first in the list, and the weekly quest 7 has one step so far.
        Assert.Equal((1, 1), (session.userQuests![0].quest_id, Find(7).completed_sub_tasks));
        var money = session.wallet!.qel;
        await game.Do(() => quests.ClaimQuestRewards(1));
        Assert.Equal(money + 50, session.wallet!.qel);
        Assert.Equal("You've already claimed this reward.", await game.Refused(() => quests.ClaimQuestRewards(1)));
        // Quest 2 is not done yet, which has to give another reason than a reward that was already
        // paid.
        Assert.Equal("Your quest is not complete !!", await game.Refused(() => quests.ClaimQuestRewards(2)));

        await game.Do(quests.ClaimCheckinRewards);
        Assert.Contains("already", await game.Refused(quests.ClaimCheckinRewards));
        // The server reads this clock, so a new day begins without a restart or a wait.
        server.Time.Pass(TimeSpan.FromDays(1));
        await game.SignIn();
        await game.Do(quests.GetQuest);
        // The daily quest can be claimed again, while the weekly one keeps yesterday's step and
        // gains today's: 1 + 1 = 2.
        Assert.Equal((false, 2), (Find(1).is_rewards_claimed, Find(7).completed_sub_tasks));
        // The check-in has moved on to day 2, whose reward is still unclaimed.
        Assert.Equal((2, false), (session.userStatus!.daily_checkin_info.day, session.userStatus.daily_checkin_info.is_claim));
    }
}
