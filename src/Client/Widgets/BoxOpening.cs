using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Widgets;

/// <summary>Opening boxes, for all screens that show them.</summary>
static class BoxOpening
{
    /// <summary>The most boxes that one click opens: their content still fits on one page.</summary>
    const int MostAtOnce = 10;

    /// <summary>Adds a button that opens a box of the player and shows what is in it, and another one that opens several.</summary>
    /// <param name="opened">Called when the player has seen the content, which is in the bag then.</param>
    /// <param name="offer"><see cref="Unveiling.Offer"/></param>
    public static ItemWindow AskToOpen(this ItemWindow window, GameHost game, Item box, Action opened, Func<IReadOnlyList<Item>, UnveilingOffer?>? offer = null)
    {
        Ask("OPEN", 1);
        if (Math.Min(MostAtOnce, box.amount ?? 0) is > 1 and var count) Ask($"OPEN {count}", count);
        return window;

        void Ask(string action, int count) => window.Ask(action, () => game.Backend.User.OpenLootBoxItem(box.rid ?? 0, count),
            content => Show(game, box, content, opened, offer), count == 1 ? ButtonRole.Primary : ButtonRole.Normal);
    }

    /// <summary>Opens boxes of the player at once, as many as there are up to this number.</summary>
    public static void Open(GameHost game, Item box, Action opened, Func<IReadOnlyList<Item>, UnveilingOffer?>? offer = null, long count = 1) =>
        game.Popups.Ask(() => game.Backend.User.OpenLootBoxItem(box.rid ?? 0, (int)Math.Min(count, Math.Min(MostAtOnce, box.amount ?? 1))), content => Show(game, box, content, opened, offer));

    /// <summary>Opens boxes of the player at once, without a show.</summary>
    /// <returns>What was in them.</returns>
    public static async Task<IReadOnlyList<Item>> Empty(GameHost game, Item box) =>
        [.. ThingsIn(game, await game.Backend.User.OpenLootBoxItem(box.rid ?? 0, (int)Math.Min(MostAtOnce, box.amount ?? 1)))];

    static IEnumerable<Item> ThingsIn(GameHost game, LootboxResponse content) =>
        content.rewardItems.GroupBy(static reward => reward.item_id).Select(same => Unveiling.Thing(game, same.Key, same.Sum(static reward => reward.amount)));

    static void Show(GameHost game, Item box, LootboxResponse content, Action opened, Func<IReadOnlyList<Item>, UnveilingOffer?>? offer)
    {
        var things = ThingsIn(game, content);
        if (content.rewardItems.Count == 0) opened();
        else new Unveiling(game, box.item_name, $"item/{box.item_id}", things) { Offer = offer }.Open(opened);
    }
}
