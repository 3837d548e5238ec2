using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>Selling items, for all screens that show them.</summary>
static class Selling
{
    /// <summary>Adds a button that sells one copy of an item. Boxes are thrown away instead.</summary>
    public static ItemWindow AskToSell(this ItemWindow window, GameHost game, Item item, Action sold, bool isResell = true) =>
        window.Ask("SELL", () => game.Backend.User.DeleteItem(item, isResell), sold, ButtonRole.Danger, $"Sell Item will not be recover. Continue sell? \nPrice: {item.resell_price ?? 0}");
}
