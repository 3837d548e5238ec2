/*
 * Offers the boxes in the bag as a growth step, one kind at a time. Find picks an entry with boxes
 * left, or gives null, and Take opens its whole amount at once.
 */
using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Opens all boxes of one kind.</summary>
sealed class BoxStep(Item box) : GrowthStep($"item/{box.item_id}", box.amount > 1 ? "OPEN YOUR BOXES" : "OPEN A BOX", box.amount > 1 ? $"{box.item_name} x{box.amount}" : box.item_name)
{
    public override bool IsGift => true;

    public override bool CanWait => true;

    /// <summary>The loot boxes of victories come first.</summary>
    public static GrowthStep? Find(GameHost game) =>
        game.Session.items?.Where(static item => item is { IsBox: true, amount: > 0 }).MaxBy(static item => item.item_id == Item.LootBox) is { } box ? new BoxStep(box) : null;

    /// <summary>
    /// What came out goes to WearOffer.Make, which gives null if none of it can be worn.
    /// </summary>
    public override void Take(GameHost game, Action<string> go, Action done) =>
        BoxOpening.Open(game, box, done, got => WearOffer.Make(game, got), box.amount ?? 1);
}
