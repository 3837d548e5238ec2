using Dorvane.Client.Inventory;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>Opens all boxes of one kind.</summary>
sealed class BoxStep(Item box) : GrowthStep($"item/{box.item_id}", box.amount > 1 ? "OPEN YOUR BOXES" : "OPEN A BOX", box.amount > 1 ? $"{box.item_name} x{box.amount}" : box.item_name)
{
    public static GrowthStep? Find(GameHost game) => FindBox(game) is { } box ? new BoxStep(box) : null;

    /// <summary>Whether a box from a fight is still closed.</summary>
    public static bool HasWonBox(GameHost game) => FindBox(game) is { item_id: Item.LootBox };

    /// <summary>What a victory has brought comes first.</summary>
    static Item? FindBox(GameHost game) => game.Session.items?.Where(static item => item is { IsBox: true, amount: > 0 }).MaxBy(static item => item.item_id == Item.LootBox);

    public override void Take(GameHost game, Action<string> go, Action done) =>
        BoxOpening.Open(game, box, done, got => WearOffer.Make(game, got), box.amount ?? 1);
}
