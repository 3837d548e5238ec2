/*
 * Takes one helmet from its first level to its last, sells it and compares the price with the
 * cost. The inventory and the money are set in the database, so that each refusal has exactly one
 * cause.
 */
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace Dorvane.Server.Tests.Roster;

public class ClothesTests
{
    /// <summary>An epic helmet takes 400 Qel for the second level and 4,000 in all. The last two levels take a blueprint as well.</summary>
    [Fact]
    public async Task Upgraded_clothes_sell_for_more_than_their_upgrades_cost()
    {
        await using var player = await LonePlayer.SignIn();
        player.Write($"""
            UPDATE player SET qel = 4000;
            DELETE FROM item;
            INSERT INTO item (rid, user_id, item_id, amount) VALUES (1, {player.Id}, 773, 1), (2, {player.Id}, 601, 1);
            """);
        // Three upgrades lead to level 4, and the last of them uses up the one blueprint. Level 5
        // needs another, so the next try is refused until one is added.
        for (var level = 2; level <= 4; level++) Assert.Null(await Improve());
        Assert.Equal("You don't have enough Head Blueprint.", await Improve());
        player.Write($"INSERT INTO item (user_id, item_id, amount) VALUES ({player.Id}, 601, 1)");
        Assert.Null(await Improve());
        Assert.Contains("already at its best", await Improve());

        var helmet = Assert.Single((await player.Get<ItemsResponse>("game/user/inventory/item")).items);
        Assert.Equal((5, (int)Item.ItemRariy.EPIC, 5360), (helmet.level, helmet.rarity, helmet.resell_price));
        Assert.Null(await player.Refusal("game/user/inventory/item-terminate", new DeleteItemRequest(1, 773, true)));
        // The wallet holds exactly the resale price, so the 4,000 Qel were spent to the last one.
        // The sale brings 1,360 more than the upgrades cost.
        Assert.Equal(5360, (await player.Get<Wallet>("game/user/wallet")).qel);

        Task<string?> Improve() => player.Refusal("equipment/upgrade", new OwnedItemRequest(1));
    }
}
