using Dorvane.Rules.Tables;
using Dorvane.Server.Players;
using Dorvane.Server.Settings;

namespace Dorvane.Server.Items;

/// <summary>What boxes hold.</summary>
static class LootBoxes
{
    /// <summary>The Baseball Bat in every player's first loot box. It stuns an enemy in most fights, and two of the founders can wear it.</summary>
    const int FirstThing = 20025;

    /// <summary>An amount of one of several items, all equally likely.</summary>
    sealed record Find(int Amount, params int[] Kinds);

    /// <summary>The gains of common ones are too small to be noticed, and the rarest are for those who win or make them.</summary>
    static readonly Find[] Artifacts = [.. ContentTable.Content.Artifacts.Where(static artifact => artifact.rarity is Item.ItemRariy.SUPERIOR or Item.ItemRariy.RARE)
        .GroupBy(static artifact => artifact.rarity).Select(static alike => new Find(1, [.. alike.Select(static artifact => artifact.id)]))];

    /// <summary>What can be made into something to wear.</summary>
    static readonly Find[] Materials = [new(2, 1), new(2, 2), new(2, 3)];

    /// <summary>A fight shows what they do.</summary>
    static readonly Find Stones = new(1, [.. ContentTable.Content.Stones.Where(static stone => stone.id != Item.Trophy && stone.rarity >= Item.ItemRariy.RARE).Select(static stone => stone.id)]);

    // A box holds one find of each line, and a loot box something to wear or materials besides. The market describes that to buyers, see products.tsv.
    static readonly Dictionary<string, Find[][]> Boxes = new()
    {
        ["ITM_LT_BOX"] =
        [
            [new(80, Item.Qel), new(150, Item.Qel), new(300, Item.Qel)], [new(20, Item.Ruby), new(40, Item.Ruby), new(3, Item.Dv), new(1, 157)],
        ],
        ["ITM_RW_BOX"] = [[new(60, Item.Qel), new(10, Item.Ruby)]],
        ["ITM_LT_SHR"] = [[Stones]],
    };

    /// <summary>Takes a box away, and draws what was in it.</summary>
    public static List<(int Item, int Amount)> OpenBox(this GameRequest request, Item box)
    {
        if (!Boxes.TryGetValue(box.item_code, out var lines)) throw new Refusal($"{box.item_name} can't be opened.");
        request.Take(box, 1);
        var opened = box.item_id != Item.LootBox ? 0
            : request.Value<int>("UPDATE player SET opened_boxes = opened_boxes + 1 WHERE user_id = @UserId RETURNING opened_boxes", new { request.UserId });
        // Artifacts and materials take turns, so that no box is like the one before. Only the first two both hold something to wear.
        if (opened > 0) lines = [.. lines, opened > 2 && opened % 2 == 1 ? Materials : Artifacts];
        var fitting = new Fitting(request);
        var found = lines.Select(request.Luck.Pick).Select(find => (Item: Choose(request, fitting, find.Kinds), find.Amount)).ToList();
        if (opened == 1) found[^1] = (FirstThing, 1);
        return found;
    }

    static int Choose(GameRequest request, Fitting fitting, int[] kinds)
    {
        var thing = request.Luck.Pick(fitting.Choose(kinds.Select(static kind => MasterItemData.Find(kind)!)));
        fitting.Keep(thing);
        return thing.item_id;
    }
}
