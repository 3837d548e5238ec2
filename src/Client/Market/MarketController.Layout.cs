using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Recruit;
using Dorvane.Client.Widgets;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Market;

public sealed partial class MarketController
{
    const int ShelfLeft = 482, ShelfTop = 222, ShelfWide = 1410, ShelfHigh = 846, PosterWide = 693, PosterHigh = 826;

    static readonly FigureLook Keeper = FigureLooks.ForMonster("ENE003_Madam");

    /// <summary>Whom a scout could bring.</summary>
    static readonly FigureLook[] Strangers = [FigureLooks.ForFighter(4, 90), FigureLooks.ForFighter(7, 91), FigureLooks.ForFighter(5, 92)];

    static readonly Tab[] Categories =
        [new("FEATURED"), new("BUNDLES"), new("SCOUT"), new("QEL SHOP", "currency/1"), new("GRIT SHOP", "currency/0"), new("CURRENCY")];

    UserStatusBar _balances = null!;
    CellGrid<Product, MarketThumbnail> _shelf = null!;
    readonly Panel _scout = new Panel { Visible = false }.At(ShelfLeft, ShelfTop);

    void Build()
    {
        var ui = Game.Ui;
        Root.With(
            new FighterView(Game, Keeper, 800).At(-170, 250),
            ui.Heading(GoBack, ui.Text(_isArena ? "Arena Shop" : "Market", TextStyles.Title), ui.Text(_isArena ? "New goods every Monday" : "The city sells, day and night.", TextStyles.Small)),
            _balances = new(Game),
            _shelf = new CellGrid<Product, MarketThumbnail>(Game, ShelfWide, ShelfHigh, () => new(Game, OnSelectProduct),
                (cell, product) => cell.SetData(product, WhyNot(product)), empty: "Nothing lies here today.").At(ShelfLeft, ShelfTop),
            _scout);
        if (!_isArena) Root.Widgets.Add(new Tabs(Game, Categories, ClickToggleType).At(ShelfLeft, 120));
    }

    void RenderProducts()
    {
        (_shelf.Visible, _scout.Visible) = (_tab != ScoutTab, _tab == ScoutTab);
        if (_tab == ScoutTab) RenderScouts();
        else _shelf.Show(_products.FindAll(product => product.CheckCategory(_tab)));
    }

    /// <summary>Two posters: somebody whom a scout picks off the street, and somebody whom the player's own fighters bring up.</summary>
    void RenderScouts()
    {
        var ui = Game.Ui;
        _scout.Widgets.Clear();
        if (_products.Find(product => product.product_id == SingleScout) is { } scout && scout.Price() is var (currency, amount))
        {
            var reason = WhyNot(scout);
            var cost = Cost.Money(Game, currency, amount);
            var price = new HorizontalStackPanel { Spacing = 26 }.With(ui.Text("SCOUT", TextStyles.BigButton).Middle(), ui.Price(cost.Icon, amount, cost.IsMet));
            var hire = ui.Button(price, () => ClickPurchase(scout), ButtonRole.Primary).Sized(PosterWide - 60, 116);
            (hire.Id, hire.Enabled) = (scout.product_name, reason.Length == 0);
            _scout.Widgets.Add(Poster("WHO COMES NEXT?", reason.Length > 0 ? $"<color=bad>{reason}." : "A scout brings one fighter of any class.", Palette.Violet, Strangers, isSecret: true,
                new RarityOdds(ui, Coaching.Scouted, PosterWide - 60), hire));
        }
        var masters = (Game.Session.fighters ?? []).OrderByDescending(static fighter => fighter.rarity_id).ThenByDescending(static fighter => fighter.level).Take(2).Select(FighterLooks.Of);
        _scout.Widgets.Add(Poster("TWO MASTERS, ONE HEIR", "Choose who teaches. Their classes come first, and rare masters raise rare fighters.", Palette.Pink, [.. masters], isSecret: false,
            ui.Button("RECRUIT", () => Game.SceneChanger.LoadScene("Recruit"), ButtonRole.Normal, PosterWide - 60, 116)).At(PosterWide + 20, 0));
    }

    Panel Poster(string title, string text, Color color, IReadOnlyList<FigureLook> people, bool isSecret, params ReadOnlySpan<Widget> foot)
    {
        const int height = 470, step = 190;
        var ui = Game.Ui;
        var poster = new Panel { Background = ui.Frames.Graded(color, PosterWide, PosterHigh, 320), ClipToBounds = true }.Sized(PosterWide, PosterHigh);
        foreach (var (index, look) in people.Index())
            poster.Widgets.Add(new FighterView(Game, look, height) { IsShadow = isSecret, IsMirrored = !isSecret && index == 1 }
                .At((int)(PosterWide / 2 - height / 2 + (index - (people.Count - 1) / 2f) * (isSecret ? step : 300)), 36));
        return poster.With(
            ui.Text(title, TextStyles.Title with { Size = 56, Outline = 5 }).At(0, 22).Centered(),
            new VerticalStackPanel { Spacing = 20 }.Centered().FromBottom(32).With([ui.Text(text, TextStyles.Body with { Size = 25 }, TextAlign.Center, PosterWide - 60), .. foot]));
    }
}
