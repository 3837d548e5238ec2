using System.Security.Cryptography;
using Dorvane.Rules.Tables;
using Dorvane.Server.Battles;
using Dorvane.Server.Players;
using Dorvane.Server.Settings;
using Dorvane.Server.Stages;

namespace Dorvane.Server.Items;

/// <summary>Using, opening, selling and throwing away what is in the inventory.</summary>
static class ItemEndpoints
{
    const int BoostedBattles = 5;

    /// <summary>In every player's first loot box: a Baseball Bat, which stuns somebody in most fights. It suits two founders, so there is a choice who wears it.</summary>
    const int FirstThing = 20025;

    const int FirstStreets = 4;

    static readonly Dictionary<string, int> EnergyOf = new() { ["ITM_ENG_S"] = 30, ["ITM_ENG_L"] = 100 };
    static readonly Dictionary<string, int> BoostOf = new() { ["ITM_EX_001"] = 10, ["ITM_EX_002"] = 25, ["ITM_EX_003"] = 50, ["ITM_EX_004"] = 75, ["ITM_EX_005"] = 100 };

    /// <summary>An amount of one of several items, all equally likely.</summary>
    sealed record Find(int Amount, params int[] Kinds);

    /// <summary>Everything that a fighter can take into a battle.</summary>
    static readonly IEnumerable<Find> CombatItems = MasterItemData.masterItemList.Where(static item => item.skill.Length > 0)
        .Select(static item => new Find(1, item.item_id));

    /// <summary>Artifacts of the first rarities. Rarer ones are for those who win or make them.</summary>
    static readonly IEnumerable<Find> Artifacts = ContentTable.Content.Artifacts.Where(static artifact => artifact.rarity <= Item.ItemRariy.RARE)
        .GroupBy(static artifact => artifact.rarity).Select(static alike => new Find(1, [.. alike.Select(static artifact => artifact.id)]));

    /// <summary>Those in the first boxes. The gains of the first rarity are too small to be noticed.</summary>
    static readonly Find[] FirstArtifacts = [.. Artifacts.Where(static find => MasterItemData.Find(find.Kinds[0])!.GetRarity(ContentTable.Content) > (int)Item.ItemRariy.COMMON)];

    /// <summary>What can be made into something to wear.</summary>
    static readonly Find[] Materials = [new(2, 1), new(2, 2), new(2, 3)];

    static readonly Find GoodStones = Stones(static rarity => rarity >= Item.ItemRariy.RARE);

    // A box holds one find of each line. The market describes that to buyers, see products.tsv.
    static readonly Dictionary<string, Find[][]> Boxes = new()
    {
        ["ITM_LT_BOX"] =
        [
            [new(80, Item.Qel), new(150, Item.Qel), new(300, Item.Qel)], [new(20, Item.Ruby), new(40, Item.Ruby), new(3, Item.Dv), new(1, 157)],
            [.. Materials, .. Artifacts, new(1, Item.SkipPass), .. CombatItems],
        ],
        ["ITM_RW_BOX"] = [[new(60, Item.Qel), new(10, Item.Ruby)]],
        ["ITM_LT_SHR"] = [[Stones(static rarity => rarity < Item.ItemRariy.RARE), GoodStones]],
    };

    static Find Stones(Func<Item.ItemRariy, bool> which) => new(1, [.. ContentTable.Content.Stones.Where(stone => stone.id != Item.Trophy && which(stone.rarity)).Select(static stone => stone.id)]);

    public static void Map(IEndpointRouteBuilder api)
    {
        api.MapPost("/game/user/inventory/item-use", Use);
        api.MapPost("/game/user/inventory/open-lootbox", Open).WithMetadata(new OneOfMany());
        api.MapPost("/game/user/inventory/item-terminate", Delete).WithMetadata(new OneOfMany());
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
        var box = request.GetItem(body.rid);
        if (!Boxes.TryGetValue(box.item_code, out var lines)) throw new Refusal($"{box.item_name} can't be opened.");
        request.Take(box, 1);
        var opened = box.item_id != Item.LootBox ? 0
            : request.Value<int>("UPDATE player SET opened_boxes = opened_boxes + 1 WHERE user_id = @UserId RETURNING opened_boxes", new { request.UserId });
        // On the first stages, artifacts and materials take turns, so that no box is like the one before. Only the first two both hold something to wear.
        if (opened > 0 && request.GetStoryIndex() <= Fitting.LastStage) lines = [.. lines[..^1], opened > 2 && opened % 2 == 1 ? Materials : FirstArtifacts];
        // The first stone is a surprise only if a fight shows what it does.
        else if (box.item_code == "ITM_LT_SHR" && request.GetStoryIndex() <= FirstStreets) lines = [[GoodStones]];
        var fitting = new Fitting(request);
        var rewards = lines.Select(static line => line[RandomNumberGenerator.GetInt32(line.Length)]).Select(find => (Item: Choose(fitting, find.Kinds), find.Amount)).ToList();
        if (opened == 1) rewards[^1] = (FirstThing, 1);
        foreach (var (item, amount) in rewards) request.Give(item, amount);
        return new()
        {
            rewardItems = [.. rewards.Select(reward => new LootboxResponse.RewardItem
            {
                item_id = reward.Item, item_code = MasterItemData.Find(reward.Item)!.item_code, amount = reward.Amount,
            })],
        };
    }

    static int Choose(Fitting fitting, int[] kinds)
    {
        var best = fitting.Choose(kinds.Select(static kind => MasterItemData.Find(kind)!));
        var thing = best[RandomNumberGenerator.GetInt32(best.Count)];
        fitting.Keep(thing);
        return thing.item_id;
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
