using Dorvane.Rules.Tables;
using Dorvane.Server.Players;
using Dorvane.Server.Settings;
using Dorvane.Server.Stages;

namespace Dorvane.Server.Items;

/// <summary>What boxes hold.</summary>
static class LootBoxes
{
    /// <summary>In every player's first loot box: a Baseball Bat, which stuns somebody in most fights. It suits two founders, so there is a choice who wears it.</summary>
    const int FirstThing = 20025;

    /// <summary>So many streets have to be won before a box can hold a plain stone.</summary>
    const int FirstStreets = 4;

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

    /// <summary>Takes a box away, and draws what was in it.</summary>
    public static List<(int Item, int Amount)> OpenBox(this GameRequest request, Item box)
    {
        if (!Boxes.TryGetValue(box.item_code, out var lines)) throw new Refusal($"{box.item_name} can't be opened.");
        request.Take(box, 1);
        var opened = box.item_id != Item.LootBox ? 0
            : request.Value<int>("UPDATE player SET opened_boxes = opened_boxes + 1 WHERE user_id = @UserId RETURNING opened_boxes", new { request.UserId });
        // On the first stages, artifacts and materials take turns, so that no box is like the one before. Only the first two both hold something to wear.
        if (opened > 0 && request.GetStoryIndex() <= Fitting.LastStage) lines = [.. lines[..^1], opened > 2 && opened % 2 == 1 ? Materials : FirstArtifacts];
        // The first stone is a surprise only if a fight shows what it does.
        else if (box.item_code == "ITM_LT_SHR" && request.GetStoryIndex() <= FirstStreets) lines = [[GoodStones]];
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
