using Dorvane.Rules.Records;

namespace Dorvane.Client.Widgets;

/// <summary>Opening boxes, for all screens that show them.</summary>
static class BoxOpening
{
    /// <summary>Adds a button that opens a box of the player and shows what is in it.</summary>
    /// <param name="opened">Called when the player has seen the content, which is in the bag then.</param>
    /// <param name="offer"><see cref="Unveiling.Offer"/></param>
    public static ItemWindow AskToOpen(this ItemWindow window, GameHost game, Item box, Action opened, Func<IReadOnlyList<Item>, Widget>? offer = null) =>
        window.Ask("OPEN", () => game.Backend.User.OpenLootBoxItem(box.rid ?? 0), content =>
        {
            if (content.rewardItems.Count == 0) opened();
            else new Unveiling(game, box.item_name, $"item/{box.item_id}", content.rewardItems.Select(reward => Unveiling.Thing(game, reward.item_id, reward.amount))) { Offer = offer }.Open(opened);
        }, ButtonRole.Primary);
}
