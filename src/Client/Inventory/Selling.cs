using Dorvane.Rules.Records;

namespace Dorvane.Client.Inventory;

/// <summary>How things are sold, wherever one is shown.</summary>
static class Selling
{
    /// <summary>Offers to sell one of a thing. Boxes are thrown away.</summary>
    public static ItemWindow AskToSell(this ItemWindow window, GameHost game, Item item, Action sold, bool isResell = true) =>
        window.Ask("SELL", () => game.Backend.User.DeleteItem(item, isResell), sold, ButtonRole.Danger, $"Sell Item will not be recover. Continue sell? \nPrice: {item.resell_price ?? 0}");
}
