/*
 * Checks the shop against a real local server: when a seasonal product is listed and sold, how
 * purchases count for quests, and what a refusal does to the session. The tests change what the
 * server knows behind the client's back, through its clock, its database or a second client, and
 * then buy through the use case. Purchases go to the server with a product from an earlier list,
 * so the server has to decide whether it can still be bought.
 */
using DV;
using Microsoft.Extensions.DependencyInjection;

namespace Dorvane.Client.Tests.Backend;

public class ShopTests
{
    [Fact]
    public async Task A_seasonal_product_is_sold_only_on_its_dates()
    {
        await using var server = await LocalServer.Start();
        const int crate = 3004;
        Product? sold = null;
        // The days must ascend, because one server runs through them all and its clock is moved on
        // from day to day. On 2027-01-31 the product is still listed but sold out, and a day later
        // it's gone from the list.
        foreach (var (day, isListed, isLeft) in new[] { ("2026-12-19", false, false), ("2026-12-20", true, true), ("2027-01-30", true, true), ("2027-01-31", true, false), ("2027-02-01", false, false) })
        {
            // Passes the time that is missing until noon UTC of the day, for example 41 days from
            // 2026-12-20 to 2027-01-30.
            server.Time.Pass(DateTimeOffset.Parse(day + "T12:00Z") - server.Time.GetUtcNow());
            await using var game = await server.Play().SignIn();
            var shop = game.GetRequiredService<IItemshopUseCase>();
            var product = (await game.Do(shop.GetAllProduct)).products.Find(one => one.product_id == crate);
            Assert.Equal(isListed, product is not null);
            // Keeps the product from the last day it was listed, so that buying it can be tried on
            // 2027-02-01, too. On the first day there's nothing to try yet.
            sold = product ?? sold;
            if (sold is not null && !isLeft) Assert.Contains(isListed ? "sold out" : "This product", await game.Refused(() => shop.Purchase(sold, 1)));
            // While it's on sale, the only obstacle is the player's lack of money.
            if (isLeft) Assert.StartsWith("You need", await game.Refused(() => shop.Purchase(product!, 1)));
        }
    }

    [Fact]
    public async Task Every_recruit_from_the_market_counts_for_quests_at_once()
    {
        const int scout = 3001, veteran = 3408;
        await using var server = await LocalServer.Start();
        await using var game = await server.Play().SignIn();
        // The scout costs all of the 1,000 QEL, so the veteran has to be paid for with the tokens.
        server.Write("UPDATE player SET qel = 1000, pvp_token = 150");
        var shop = game.GetRequiredService<IItemshopUseCase>();
        var market = (await game.Do(shop.GetAllProduct)).products;
        foreach (var id in (int[])[scout, veteran]) await game.Do(() => shop.Purchase(market.Find(product => product.product_id == id)!, 1));
        // Both purchases must have been counted in the session without another sign-in.
        Assert.All(game.Session().userQuests!.Where(static quest => quest.mission_type == Mission.Recruit), static quest => Assert.Equal(2, quest.completed_sub_tasks));
    }

    /// <summary>The same player on two devices: the second one still shows money that the first has spent.</summary>
    [Fact]
    public async Task A_refused_purchase_updates_the_session()
    {
        await using var server = await LocalServer.Start();
        await using var here = await server.Play().SignIn();
        await using var there = await server.Play().SignIn();
        var (shop, other) = (here.GetRequiredService<IItemshopUseCase>(), there.GetRequiredService<IItemshopUseCase>());
        var scout = (await here.Do(shop.GetAllProduct)).products.Find(product => product.product_id == 3001)!;
        // Spends 2,000 QEL on the other device. The session here isn't told and still has the old
        // wallet and fighters.
        for (var i = 0; i < 2; i++) await there.Do(() => other.Purchase(scout, 1));

        Assert.Equal("You need 1,000 QEL for this.", await here.Refused(() => shop.Purchase(scout, 1)));
        // The refused purchase has brought the 500 QEL that are left, and the two new recruits,
        // into this session.
        Assert.Equal((500, 6), (here.Session().wallet!.qel, here.Session().fighters!.Count));

        // Recruiting from two fighters takes another way through the use case, but must be refused
        // with the same words.
        var (first, second) = (here.Session().fighters![0], here.Session().fighters![1]);
        Assert.Equal("You need 1,000 QEL for this.", await here.Refused(() => shop.MintOffChainFighter(0, first.fighter_id, second.fighter_id)));
    }
}
