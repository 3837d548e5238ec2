using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Widgets;

/// <summary>Opening boxes, for all screens that show them.</summary>
static class BoxOpening
{
    /// <summary>The most boxes that one click opens: their content still fits on one page.</summary>
    const int MostAtOnce = 10;

    /// <summary>Adds a button that opens as many of the player's boxes as one click can, and shows what is in them.</summary>
    /// <param name="opened">Called when the player has seen the content, which is in the bag then.</param>
    /// <param name="offer"><see cref="Unveiling.Offer"/></param>
    public static ItemWindow AskToOpen(this ItemWindow window, GameHost game, Item box, Action opened, Func<IReadOnlyList<Item>, UnveilingOffer?>? offer = null) =>
        window.Ask(CallFor(box), () => game.Backend.User.OpenLootBoxItem(box.rid ?? 0, CountAtOnce(box)), content => Show(game, box, content, opened, offer), ButtonRole.Primary);

    /// <summary>The word on a button that opens as many of these boxes as one click can.</summary>
    public static string CallFor(Item box) => CountAtOnce(box) is > 1 and var count ? $"OPEN {count}" : "OPEN";

    static int CountAtOnce(Item box) => (int)Math.Clamp(box.amount ?? 1, 1, MostAtOnce);

    /// <summary>Opens boxes of the player at once, as many as there are up to this number.</summary>
    public static void Open(GameHost game, Item box, Action opened, Func<IReadOnlyList<Item>, UnveilingOffer?>? offer = null, long count = 1) =>
        game.Popups.Ask(() => game.Backend.User.OpenLootBoxItem(box.rid ?? 0, (int)Math.Min(count, CountAtOnce(box))), content => Show(game, box, content, opened, offer));

    /// <summary>Opens boxes of the player at once, without a show.</summary>
    /// <returns>What was in them.</returns>
    public static async Task<IReadOnlyList<Item>> Empty(GameHost game, Item box) =>
        [.. ThingsIn(game, await game.Backend.User.OpenLootBoxItem(box.rid ?? 0, CountAtOnce(box)))];

    static IEnumerable<Item> ThingsIn(GameHost game, LootboxResponse content) =>
        content.rewardItems.GroupBy(static reward => reward.item_id).Select(same => Unveiling.Thing(game, same.Key, same.Sum(static reward => reward.amount)));

    static void Show(GameHost game, Item box, LootboxResponse content, Action opened, Func<IReadOnlyList<Item>, UnveilingOffer?>? offer)
    {
        var things = ThingsIn(game, content);
        if (content.rewardItems.Count == 0)
        {
            opened();
            return;
        }
        // Players who have opened many boxes only see the whole show for items that a fighter can use.
        if (Novelty.Routine.IsOpen(game) && offer is not null)
        {
            List<Item> all = [.. things];
            var made = offer(all);
            new Unveiling(game, box.item_name, $"item/{box.item_id}", all) { Offer = _ => made, IsPlain = made is null or UnveilingRemark }.Open(opened);
        }
        else new Unveiling(game, box.item_name, $"item/{box.item_id}", things) { Offer = offer }.Open(opened);
    }
}
