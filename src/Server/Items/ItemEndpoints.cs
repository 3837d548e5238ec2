using Dorvane.Rules.Tables;
using Dorvane.Server.Battles;
using Dorvane.Server.Players;
using Dorvane.Server.Quests;

namespace Dorvane.Server.Items;

/// <summary>Using, opening, selling and throwing away what is in the inventory.</summary>
static class ItemEndpoints
{
    const int BoostedBattles = 5;

    static readonly Dictionary<string, int> EnergyOf = new() { ["ITM_ENG_S"] = 30, ["ITM_ENG_L"] = 100 };
    static readonly Dictionary<string, int> BoostOf = new() { ["ITM_EX_001"] = 10, ["ITM_EX_002"] = 25, ["ITM_EX_003"] = 50, ["ITM_EX_004"] = 75, ["ITM_EX_005"] = 100 };

    public static void Map(IEndpointRouteBuilder api)
    {
        api.MapPost("/game/user/inventory/item-use", Use);
        api.MapPost("/game/user/inventory/open-lootbox", Open);
        api.MapPost("/game/user/inventory/item-terminate", Delete);
        api.MapPost("/game/user/inventory/token-terminate", (TerminateTokenRequest body, GameRequest request) =>
        {
            request.Pay(body.token, body.amount);
            return new CommonResponse();
        });
    }

    /// <summary>An entry of the inventory, if it is the item that the player sees there.</summary>
    static Item GetItem(GameRequest request, int rid, int item_id) =>
        request.GetItem(rid) is var item && item.item_id == item_id ? item : throw Refusal.NotFound("This item");

    static CommonResponse Use(ItemUseRequest body, GameRequest request)
    {
        var item = GetItem(request, body.rid, body.item_id);
        if (EnergyOf.TryGetValue(item.item_code, out var energy)) request.AddEnergy(energy);
        else if (BoostOf.TryGetValue(item.item_code, out var percent)) Boost(request, percent);
        else throw new Refusal($"{item.item_name} can't be used here.");
        request.Take(item, 1);
        return new();
    }

    /// <summary>Equal boosters last one after the other. A different one is refused, because it would replace what is left, and so is one that would bring nothing.</summary>
    static void Boost(GameRequest request, int percent)
    {
        if (request.GetLevel() >= UserStatus.HighestLevel) throw new Refusal("You have reached the highest level, so more EXP would bring you nothing.");
        var isBoosted = request.Execute("""
            UPDATE player SET boost_battles = boost_battles + @BoostedBattles, boost_percent = @percent
            WHERE user_id = @UserId AND (boost_battles = 0 OR boost_percent = @percent)
            """, new { BoostedBattles, percent, request.UserId }) > 0;
        if (!isBoosted) throw new Refusal("Another booster is still active.");
    }

    static LootboxResponse Open(OwnedItemRequest body, GameRequest request)
    {
        var found = request.OpenBox(request.GetItem(body.rid));
        foreach (var (item, amount) in found) request.Give(item, amount);
        request.Count(Mission.OpenBox);
        return new()
        {
            rewardItems = [.. found.Select(static one => new LootboxResponse.RewardItem
            {
                item_id = one.Item, item_code = MasterItemData.Find(one.Item)!.item_code, amount = one.Amount,
            })],
        };
    }

    static CommonResponse Delete(DeleteItemRequest body, GameRequest request)
    {
        // On a bad connection, the report of a victory can arrive first. It has taken what was used.
        if (body.battle is { Length: > 0 } battle && !request.IsFighting(battle)) return new();
        var item = GetItem(request, body.rid, body.item_id);
        request.Take(item, 1);
        if (body.is_resell) request.Earn("QEL", item.resell_price ?? 0);
        else if (item.IsCombatItem) request.CountUsedItem(body.rid);
        return new();
    }
}
