using System.Diagnostics;

namespace Dorvane.Client.Workshop.Panels;

/// <summary>The first version of the market, with identical tiles, and five tabs that do nothing but remember the selection.</summary>
sealed class MarketCore : Panel
{
    /// <summary>An item for sale, without a picture of its own.</summary>
    public sealed record MarketItem(int ID, string priceTag);

    const int Edge = 18, Gap = 10, TileHigh = 230;

    static readonly string[] Areas = ["PACK", "POTION", "QEL", "VASK", "DAILY"];

    readonly Ui _ui;
    readonly Tabs _tabs;
    readonly HorizontalStackPanel _shelf = new() { Spacing = Gap };

    public MarketCore(GameHost game, IReadOnlyList<MarketItem> items, int width, int height)
    {
        (_ui, Background, Padding) = (game.Ui, game.Ui.Frames.Panel, new(Edge));
        this.Sized(width, height);
        _tabs = new Tabs(game, [.. Areas.Select(static area => new Tab(area))], static _ => { });
        this.With(new VerticalStackPanel { Spacing = 14 }.With(_ui.Text("MarketCore", TextStyles.SmallButton), _tabs, _shelf));
        RenderItems(items, (width - 2 * Edge - (items.Count - 1) * Gap) / items.Count);
    }

    /// <summary>The index of the selected tab.</summary>
    public int itemArea => _tabs.Selected;

    void RenderItems(IReadOnlyList<MarketItem> items, int wide)
    {
        _shelf.Widgets.Clear();
        foreach (var item in items)
        {
            Trace.TraceInformation($"RenderItems{item}");
            _shelf.Widgets.Add(_ui.Panel(_ui.Frames.Card, 10).Sized(wide, TileHigh).With(
                _ui.IconImage("ui/shop", 110).At(0, 12).Centered(), _ui.Text("GOODS", TextStyles.SmallButton).Centered().FromBottom(16)));
        }
    }
}
