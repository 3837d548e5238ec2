namespace Dorvane.Client.Guidance;

/// <summary>The way into the market.</summary>
static class MarketWay
{
    const string TabKey = "MarketPage";

    /// <summary>Whether the server lets players into the market. The arena has a shop of its own.</summary>
    public static bool IsOpen(GameHost game) => game.Session.consul?.IS_SHOP_ENABLE != false;

    /// <summary>Opens a tab when the player enters the market next.</summary>
    public static void LeadTo(GameHost game, int tab) => game.Settings.SetInt(TabKey, tab);

    /// <summary>The tab that the player has come for; 0 for none.</summary>
    public static int TakeTab(GameHost game) => game.Settings.TakeInt(TabKey);
}
