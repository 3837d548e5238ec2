/*
 * Builds the market's widgets and fills them for the page in _tab. Build runs once from Start,
 * before OpenPage or any rendering, because those use the tabs and shelves it creates.
 * RenderProducts filters _products and either hands them to one of two shelves or lets
 * RenderScouts make two posters. Clicks go to the handlers in the other half of the class, which
 * change the tab, buy or reload, and then render again.
 */
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Market;

public sealed partial class MarketController
{
    /// <summary>
    /// Two posters with the gap of 20 from AddOffer need 2 * 693 + 20 = 1406, which fits into the
    /// 1410 beside the scroll bar.
    /// </summary>
    const int ShelfLeft = 482, ShelfTop = 222, ShelfWide = 1410 + Scroller.BarRoom, ShelfHigh = 846, InRow = 4, PosterWide = 693, PosterHigh = 826, PosterInside = PosterWide - 60;

    static readonly FigureLook Keeper = Speakers.Trader;

    /// <summary>Silhouettes of fighters whom a scout could find.</summary>
    static readonly FigureLook[] Strangers = [FigureLooks.ForFighter(4, 90), FigureLooks.ForFighter(7, 91), FigureLooks.ForFighter(5, 92)];

    /// <summary>Items that a scout could find, and materials for crafting.</summary>
    static readonly int[] Finds = [20025, 20012, 10026, 10022, 20015], Materials = [3, 1, 2];

    /// <summary>
    /// A tab's position here is also its number in _tab, so the order must stay that of
    /// Product.Tabs. The cut before ArenaTab keeps the arena's goods out of the usual market.
    /// </summary>
    static readonly Tab[] Categories = [.. Product.Tabs.Take(Product.ArenaTab).Select(static tab => new Tab(tab.Title, tab.Icon))];

    /// <summary>The two best masters for a recruit, shown on a poster.</summary>
    FigureLook[] Masters => [.. (Game.Session.fighters ?? []).OrderByDescending(static fighter => fighter.rarity_id)
        .ThenByDescending(static fighter => fighter.level).Take(2).Select(FighterLooks.Of)];

    /// <summary>
    /// Build assigns this and the other fields marked null!, so nothing may touch them earlier.
    /// </summary>
    UserStatusBar _balances = null!;
    Tabs _scouts = null!;
    /// <summary>
    /// Stays null in the arena's shop, which has a single page. OpenPage relies on it and is called
    /// only for the usual market.
    /// </summary>
    Tabs? _categories;

    /// <summary>The usual shelf, and one with larger products for pages that have only a few.</summary>
    CellGrid<Product, MarketThumbnail> _shelf = null!, _largeShelf = null!;
    /// <summary>
    /// Lies exactly where the shelves lie, so RenderProducts must show only one of the three at a
    /// time.
    /// </summary>
    readonly Panel _scout = new Panel { Visible = false }.At(ShelfLeft, ShelfTop).Sized(ShelfWide, ShelfHigh);

    void Build()
    {
        var ui = Game.Ui;
        var heading = _isArena
            ? ui.Heading(GoBack, ui.Text("Arena Shop", TextStyles.Title), new HorizontalStackPanel { Spacing = 10 }.With(
                ui.Text("Win tokens in the arena. New stock in", TextStyles.Small),
                new Countdown(Game, Game.ServerClock.NextMonday, style: TextStyles.Small with { Color = Palette.Gold })))
            : ui.Heading(GoBack, ui.Text("Market", TextStyles.Title));
        Root.With(
            new FighterView(Game, Keeper, 800) { IsLarge = true }.At(-170, 250),
            heading,
            _balances = new(Game, showsAll: true),
            _shelf = Shelf(isTall: false), _largeShelf = Shelf(isTall: true),
            _scout, _scouts = new Tabs(Game, [new("FIGHTERS"), new("EQUIPMENT")], OnClickScount) { Visible = false }.At(0, 120).FromRight(28));
        if (!_isArena) Root.Widgets.Add(_categories = new Tabs(Game, Categories, ClickToggleType).At(ShelfLeft, 120));
    }

    /// <summary>
    /// The reason from WhyNot is worked out when a cell is filled, so after a change of money or
    /// stock the shelf has to be shown again.
    /// </summary>
    CellGrid<Product, MarketThumbnail> Shelf(bool isTall) => new CellGrid<Product, MarketThumbnail>(Game, ShelfWide, ShelfHigh, () => new(Game, OnSelectProduct, isTall),
        (cell, product) => cell.SetData(product, WhyNot(product)), empty: "Nothing for sale here today.").At(ShelfLeft, ShelfTop);

    void RenderProducts()
    {
        var goods = _products.FindAll(product => product.CheckCategory(_tab));
        // One to four products fit a single row and get the large shelf. With none, the usual
        // shelf is chosen, since it shows the text for an empty page.
        var areFew = goods.Count is > 0 and <= InRow;
        _scout.Visible = _scouts.Visible = _tab == Product.ScoutTab;
        (_shelf.Visible, _largeShelf.Visible) = (_tab != Product.ScoutTab && !areFew, _tab != Product.ScoutTab && areFew);
        if (_tab == Product.ScoutTab) RenderScouts();
        else (areFew ? _largeShelf : _shelf).Show(goods);
    }

    /// <summary>Two posters: one for the scout, and one for recruiting or crafting with what the player already has.</summary>
    void RenderScouts()
    {
        // This runs again after purchases, reloads and tab clicks; without clearing, new posters
        // would pile up on the old ones.
        _scout.Widgets.Clear();
        if (_scouts.Selected == 1)
        {
            AddScout(Product.EquipmentScout, "WHAT WILL YOU FIND?", Palette.Blue, Recipe.Scouted.RarityRates, Things(Finds));
            // The button leads to crafting either way; only its name depends on whether the
            // materials suffice.
            AddOffer("CRAFT YOUR OWN", "Turn bars and chips into artifacts and stones.",
                Guidance.Materials.SufficeForEquipment(Game) ? "CRAFT" : "SEE RECIPES", "Crafting", Things(Materials));
            return;
        }
        // People spreads the figures evenly around the middle: with height 420 and step 205, three
        // of them start at -69, 136 and 341, and their lower edge is at 506.
        AddScout(Product.SingleScout, "WHO WILL JOIN YOU?", Palette.Violet, Coaching.Scouted.RarityRates, People(Strangers, FigureFinish.Secret, 420, 205));
        AddOffer("TWO MASTERS, ONE HEIR", "Need a certain class? Most recruits have the class of one of their masters.",
            "RECRUIT", "Recruit", People(Masters, FigureFinish.Plain, 470, 300));
    }

    void AddScout(int id, string title, Color color, IReadOnlyList<(Fighter.Rarity, float)> odds, IEnumerable<Widget> exhibits)
    {
        // Without a listed product or a known cost there is no poster. The offer beside it keeps
        // its place, because its position is fixed.
        if (_products.Find(product => product.product_id == id) is not { } scout || Cost.Of(Game, scout) is not { } cost) return;
        var ui = Game.Ui;
        var price = new HorizontalStackPanel { Spacing = 26 }.With(ui.Text("SCOUT", TextStyles.BigButton).Middle(), ui.Price(cost.Icon, cost.Needed, cost.IsMet));
        // While only the money is missing, the button looks quiet but stays enabled through
        // CanAsk, so that ClickPurchase can tell the player why nothing is bought.
        var hire = ui.Button(price, () => ClickPurchase(scout), cost.IsMet ? ButtonRole.Primary : ButtonRole.Quiet).Sized(PosterInside, 116);
        (hire.Id, hire.Enabled) = (scout.product_name, CanAsk(scout));
        _scout.Widgets.Add(Poster(title, Describe(scout), color, exhibits, new RarityOdds(ui, odds, PosterInside), hire));
    }

    string Describe(Product scout)
    {
        // The order of the cases below decides what is told: a reason against buying, then the
        // hint for the very first recruit, then the coming prize, and last the description with
        // its limit. Only the scout for fighters has a prize to tell, so equipment passes on an
        // empty text.
        var following = scout.product_id == Product.SingleScout ? RecruitPrize.Tell(Game) : "";
        if (WhyNot(scout) is { Length: > 0 } reason) return $"<color=bad>{reason}.</color>  <color=gold>{following}";
        if (scout is { product_id: Product.SingleScout, purchased_count: 0 } && Recruits.HasOnlyFounders(Game)) return "<color=gold>Your first recruit brings a class your team is missing.";
        if (following.Length > 0) return $"<color=gold>{following}";
        return scout.GetTextLimit(Game.ServerClock.Now) is { Length: > 0 } limit ? $"{scout.description}   <color=quiet>{limit}" : scout.description;
    }

    /// <summary>
    /// Begins at 693 + 20 = 713, to the right of the scout's poster.
    /// </summary>
    void AddOffer(string title, string text, string name, string scene, IEnumerable<Widget> exhibits) => _scout.Widgets.Add(Poster(title, text, Palette.Pink, exhibits,
        Game.Ui.Button(name, () => Game.SceneChanger.LoadScene(scene), ButtonRole.Normal, PosterInside, 116)).At(PosterWide + 20, 0));

    Panel Poster(string title, string text, Color color, IEnumerable<Widget> exhibits, params ReadOnlySpan<Widget> foot)
    {
        var ui = Game.Ui;
        // Clipping cuts off figures that reach past the edge, such as one starting at -69. The
        // exhibits are added first, so that title and text lie over them. The foot is placed from
        // the bottom, so a longer text grows upwards and leaves the button where it is.
        return new Panel { Background = ui.Frames.Graded(color, PosterWide, PosterHigh, 320), ClipToBounds = true }
            .Sized(PosterWide, PosterHigh).With([.. exhibits]).With(
                ui.Text(title, TextStyles.Title with { Size = 56, Outline = 5 }).At(0, 22).Centered(),
                new VerticalStackPanel { Spacing = 20 }.Centered().FromBottom(32)
                    .With([ui.Text(text, TextStyles.Body with { Size = 27 }, TextAlign.Center, PosterInside), .. foot]));
    }

    /// <summary>Figures side by side. Two of them face each other.</summary>
    IEnumerable<Widget> People(FigureLook[] looks, FigureFinish finish, int height, int step) =>
        looks.Select((look, index) => new FighterView(Game, look, height) { Finish = finish, IsMirrored = looks.Length == 2 && index == 1 }
            .At((int)(PosterWide / 2 - height / 2 + (index - (looks.Length - 1) / 2f) * step), 506 - height));

    /// <summary>The first item is large and in the middle, with the others around it.</summary>
    IEnumerable<Widget> Things(int[] items) => items.Select((item, index) => index == 0
        ? Game.Ui.IconImage($"item/{item}", 250).At(PosterWide / 2 - 125, 170)
        : Game.Ui.IconImage($"item/{item}", 150).At(PosterWide / 2 - 75 + (index % 2 == 0 ? 220 : -220), index < 3 ? 130 : 310));
}
