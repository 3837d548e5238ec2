using Dorvane.Art.Figures;
using Dorvane.Client.Guidance;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Market;

/// <summary>Sells items, energy and fighters. Opened from the arena, it sells for the arena's tokens.</summary>
public sealed partial class MarketController(GameHost game) : PlaceScene(game, new(150, 130, 190))
{
    /// <summary>The scout's page for equipment. All other pages have the number of their tab.</summary>
    const int EquipmentPage = Product.ArenaTab + 1;

    /// <summary>When the player comes back to the arena's shop, only the page tells that it was this one.</summary>
    readonly bool _isArena = game.Session.isPVP || game.SceneChanger.Page == Product.ArenaTab;
    List<Product> _products = [];
    DateTime _day;
    int _tab = game.Session.isPVP ? Product.ArenaTab : 0;

    protected override string Place => "Stage/STG001 The Streets/BG TheStreet 1";
    protected override bool IsArena => _isArena;

    public override Task Prepare(IProgress<float> progress) =>
        Task.WhenAll(base.Prepare(progress), Game.Films.Prepare([Keeper]), Game.Films.Prepare(Strangers, FigureFinish.Secret));

    public override void Start()
    {
        _day = Game.ServerClock.Now.Date;
        Game.Session.isPVP = _isArena;
        Build();
        var page = MarketWay.TakeTab(Game);
        if (_isArena) Game.SceneChanger.Page = _tab = Product.ArenaTab;
        else OpenPage(page > 0 ? page : Game.SceneChanger.Page);
        // For a poster on a page that the player may open later.
        _ = Game.Films.Prepare(Masters);
        // Sales end by the server's time.
        _ = Game.ServerClock.Ask();
        LoadProduct();
    }

    public override void Update(float seconds)
    {
        base.Update(seconds);
        // There are new products after midnight.
        if (Game.ServerClock.Now.Date > _day) LoadProduct();
    }

    /// <summary>Only the arena's shop needs this. Other screens lead to the usual market again.</summary>
    public override void Settle() => Game.Session.isPVP = false;

    public override void GoBack()
    {
        if (_isArena) Game.SceneChanger.PreviousScene();
        else Game.SceneChanger.BackToLobby();
    }

    void OpenPage(int page)
    {
        _scouts.Selected = page == EquipmentPage ? 1 : 0;
        _categories!.Selected = _tab = page == EquipmentPage ? Product.ScoutTab : page;
        Game.SceneChanger.Page = page;
    }

    void LoadProduct()
    {
        _day = Game.ServerClock.Now.Date;
        _ = Game.Popups.Ask(Game.Backend.Shop.GetAllProduct, listing =>
        {
            // What can be bought now comes first, and what is sold out last, but only from the next visit on: nothing moves under the player's hand.
            _products = [.. listing.products.Where(static product => product.items.Count > 0).OrderBy(static product => product.IsSoldOut).ThenBy(product => WhyNot(product).Length > 0)];
            RenderProducts();
        });
    }

    string WhyNot(Product product) => Game.Session is { userStatus: { } status, wallet: { } wallet }
        ? product.WhyNotBuy(wallet, status, Game.ServerClock.Now) : "";

    /// <summary>Whether the product can be bought, or only the money is missing. In that case the button stays enabled, and tells the player so.</summary>
    bool CanAsk(Product product) =>
        WhyNot(product).Length == 0 || product.IsTooDear(Game.Session.wallet!, Game.Session.userStatus!, Game.ServerClock.Now);

    void ClickToggleType(int tab)
    {
        _tab = tab;
        _shelf.Offset = 0;
        Game.SceneChanger.Page = tab == Product.ScoutTab && _scouts.Selected == 1 ? EquipmentPage : tab;
        RenderProducts();
    }

    void OnClickScount(int kind)
    {
        Game.SceneChanger.Page = kind == 1 ? EquipmentPage : Product.ScoutTab;
        RenderScouts();
    }

    void OnSelectProduct(Product product) => ImgItemInfoPanel.Open(Game, product, WhyNot(product), CanAsk(product), () => ClickPurchase(product));

    void ClickPurchase(Product product)
    {
        if (WhyNot(product).Length > 0) Game.Popups.OpenDefaultPopup("Not enough money", "Sorry, you don't have enough money to purchase this item!");
        else Buy(product);
    }

    /// <summary>A button that opens the boxes just bought, so that the player needn't go to the bag.</summary>
    Button OpenButton(Item box) => Game.Ui.Button(BoxOpening.CallFor(box), () =>
    {
        Game.Screen.CloseBeside();
        BoxOpening.Open(Game, box, ShowMoney, got => WearOffer.Make(Game, got), box.amount ?? 1);
    }, ButtonRole.Primary, 180, 84);

    /// <summary>Prices are red as long as the player can't pay them.</summary>
    void ShowMoney()
    {
        _balances.Refresh();
        RenderProducts();
    }

    /// <summary>If the server refuses, the products shown are outdated, so they are loaded again.</summary>
    void Buy(Product product) => _ = Game.Popups.Ask(() => Game.Backend.Shop.Purchase(product, 1), bought =>
    {
        Game.Sound.PlaySFX("UI_SHOPBUYACCESS");
        _balances.Refresh();
        // A new fighter has an entrance of its own, and shouldn't be seen here before it.
        if (Newcomers.Show(Game, bought)) return;
        RenderProducts();
        var notice = "You have been received " + product.product_name;
        var things = bought.purchasedItems.ConvertAll(item => Unveiling.Thing(Game, item.item_id, item.amount));
        // The items fly from the button that was just clicked.
        _balances.Collect(things.Select(thing => (thing, new Rectangle(Game.Input.Position, Point.Zero))));
        if (product.product_id == Product.EquipmentScout)
            new Unveiling(Game, product.product_name, ProductPicture.IconOf(product.items[0]), things) { Notice = notice, Offer = got => WearOffer.Make(Game, got) }.Open();
        else Game.Popups.ShowReceived(things, notice, Game.Session.items?.Find(item => item is { IsBox: true, amount: > 0 } && item.item_id == things[0].item_id) is { } box ? OpenButton(box) : null);
    }, () =>
    {
        _balances.Refresh();
        LoadProduct();
    });
}
