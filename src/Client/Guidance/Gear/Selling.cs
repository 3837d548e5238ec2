using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>Selling items, for all screens that show them.</summary>
static class Selling
{
    /// <summary>Adds a button that sells one copy of an item. Boxes are thrown away instead. The last copy goes first, so that the others keep their place in the list.</summary>
    public static ItemWindow AskToSell(this ItemWindow window, GameHost game, Item item, Action sold, bool isResell = true)
    {
        var copies = (game.Session.items ?? []).FindAll(other => Stack.AreEqual(other, item));
        var count = copies.Sum(static copy => copy.amount);
        return window.Ask("SELL", () => game.Backend.User.DeleteItem(copies.LastOrDefault() ?? item, isResell), sold, ButtonRole.Danger,
            $"Sell Item will not be recover. Continue sell? \nPrice: {item.resell_price ?? 0} QEL{(count > 1 ? $" for one of {count:N0}" : "")}");
    }
}
