using Dorvane.Client.Guidance;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Inventory;

/// <summary>The bag with all items of the player. The chosen one is shown beside it, with its actions.</summary>
public sealed partial class InventoryController(GameHost game) : PlaceScene(game, new(150, 140, 190), isShaded: false)
{
    /// <summary>The size of the bag. Items beyond that aren't lost.</summary>
    const int Places = 64;

    /// <summary>The index of the page that opens first.</summary>
    const int Equipments = 1;

    const int Consumables = 2;

    /// <param name="Types">The types of items on this page; all types if there are none.</param>
    sealed record Page(string Name, string Icon, params string[] Types)
    {
        public bool Shows(Item item) => Types.Length == 0 || Types.Contains(item.item_type.ToUpperInvariant());
    }

    static readonly Page[] Pages =
    [
        new("All", "ui/bag"), new("Equipments", "ui/arena", "EQUIPMENT", "ARTIFACT"),
        new("Consumables", "item/139", "CONSUMABLE", "STONE"), new("Misc", "ui/chest", "MISC"),
    ];

    /// <summary>Sorted by date, boxes come first, then the latest items, and those that are worn last.</summary>
    static readonly (string Name, Func<Item, IComparable> Rank)[] Orders =
    [
        ("By date", static item => (!item.IsBox, item.IsWorn, -item.rid)), ("By rarity", static item => -(item.rarity ?? 1)),
        ("By level", static item => -(item.level ?? 1)), ("By kind", static item => item.item_id),
    ];

    readonly NewThings _new = new(game);
    int _page = Equipments;
    int? _chosen;

    /// <summary>The ids of the items that WEAR THE BEST would put on fighters.</summary>
    HashSet<int> _better = [];

    /// <summary>The order is shared with the list of fighters. Its "Team first" makes no sense for items, which are sorted by date then.</summary>
    int Order => Game.Settings.GetInt(SavedKeys.OrderBy) is var order && order < Orders.Length ? order : 0;

    IEnumerable<Item> Items => (Game.Session.items ?? []).Where(static item => item.amount > 0);

    protected override string Place => "Screen/Gym";

    public override void Start()
    {
        // Opened anew, the bag shows the new items that the number on the lobby's button has counted.
        if (Game.SceneChanger.Page == 0)
            Game.SceneChanger.Page = Enumerable.Range(Equipments, Pages.Length - Equipments).FirstOrDefault(page => Items.Where(Pages[page].Shows).Any(_new.Calls), Equipments);
        _page = Game.SceneChanger.Page;
        Build();
        LoadItems();
    }

    public override void Settle() => LookAway();

    public override void GoBack() => Game.SceneChanger.PreviousScene();

    /// <summary>Shows the session's current items.</summary>
    void LoadItems()
    {
        var shown = Items.Where(Pages[_page].Shows)
            .OrderByDescending(item => Order == 0 && _new.Calls(item))
            // Among the consumables, items for battles come before the many stones that the player has seen already. Goods come after what can be worn.
            .ThenBy(item => _page == Consumables && item.IsStone || _page == Equipments && item.IsClothes)
            .ThenBy(Orders[Order].Rank).ThenBy(Orders[0].Rank).ToList();
        var stretches = shown.Count > Places ? "   <size=24><color=quiet>Your bag stretches: nothing gets lost." : "";
        _count.Text = $"All Item   <color=yellow>{shown.Count}</color>/{Places}{stretches}";
        // The numbers on the tabs count new items, and boxes that can be opened.
        for (var page = 1; page < Pages.Length; page++) _tabs.SetCount(page, Items.Where(Pages[page].Shows).Count(_new.Calls));
        // The free places are those of the whole bag, on every page.
        var stacks = Stack.Pile(shown, item => _chosen is null ? _new.IsNew(item) : item.rid == _chosen).ToList();
        _better = [.. GearShare.Among(Game, Game.Backend.Teams.GetMembers(), packs: false).SelectMany(static share => share.Things).Select(static thing => thing.Item.item_id)];
        FindSpares();
        _grid.Show([.. stacks, .. Enumerable.Repeat<Stack?>(null, Math.Max(0, Places - Items.Count()))]);
        _balances.Refresh();
        // Selects a new item or a box, or else the first item. If the chosen item is used up, none is selected, because the next click could use up another one.
        var chosen = _chosen is null ? stacks.Find(stack => _new.Calls(stack.Item)) ?? stacks.FirstOrDefault() : stacks.Find(stack => stack.Item.rid == _chosen);
        if (chosen is null)
        {
            ShowHint(shown.Count > 0 ? "Choose an item to see what it does." : "Nothing here yet. Win fights, open boxes or visit the market.");
            return;
        }
        _grid.ScrollTo(stacks.IndexOf(chosen));
        OnSelectItem(chosen.Item);
    }

    /// <summary>Marks the items of the open page as seen.</summary>
    void LookAway() => _new.See(Items.Where(Pages[_page].Shows));

    void OnSelectItem(Item item)
    {
        _chosen = item.rid;
        _grid.Refresh();
        var window = new ItemWindow(Game, item);
        if (item.IsArtifact || item.IsStone) window.ShowWearers(Game, item, DetailInner);
        if (item.IsMaterial) window.Go("SEE RECIPES", () => GoToForge(SavedKeys.CraftMaterial, item.item_id));
        if (item.IsBox) window.AskToOpen(Game, item, () => Opened(item), things => WearOffer.Make(Game, things));
        else if (item.IsBoost || item.IsEnergy) window.Ask("USE", () => Game.Backend.User.ItemUse(item.rid ?? 0, item.item_id), () => Used(item), ButtonRole.Primary);
        else if (item.IsCombatItem) window.Go("GIVE TO A FIGHTER", () => new CombatItemPicker(Game, item, LoadItems).Open(), ButtonRole.Primary);
        else if (item.IsClothes) window.Go("UPGRADE", () => GoToForge(SavedKeys.UpgradeEquipment, item.rid ?? 0), ButtonRole.Primary);
        if (!item.IsWorn || item.item_type.Equals("misc", StringComparison.OrdinalIgnoreCase)) window.AskToSell(Game, item, () => Sold(item), isResell: !item.IsBox);
        window.ShowIn(_detail, refused: LoadItems);
        // Enter opens one box after the other. Everything else here is a choice.
        Game.Screen.NextStep = item.IsBox ? window.MainAction : null;
    }

    /// <param name="key">The setting in which the forge finds the id.</param>
    void GoToForge(string key, int id)
    {
        Game.Settings.SetInt(key, id);
        Game.SceneChanger.LoadScene("Crafting");
    }

    /// <summary>After the last box of a kind, chooses other boxes on the same page, or else something new there that can be worn.</summary>
    void Opened(Item box)
    {
        if (!Items.Any(item => item.rid == box.rid))
        {
            var page = Items.Where(Pages[_page].Shows).ToList();
            _chosen = (page.Find(static item => item.IsBox) ?? page.Where(item => (item.IsArtifact || item.IsStone) && _new.IsNew(item)).MaxBy(static item => item.rid))?.rid ?? _chosen;
        }
        LoadItems();
    }

    void Used(Item item)
    {
        Game.Sound.PlaySFX("UI_QUESTREWARD");
        Game.Popups.ShowNotice(item.IsEnergy ? "Energy Boost Up!" : "EXP Boost Up!");
        LoadItems();
    }

    void Sold(Item item)
    {
        // If there are more items like it, the next one is chosen.
        _chosen = Items.FirstOrDefault(other => Stack.AreEqual(other, item))?.rid ?? _chosen;
        Game.Sound.PlaySFX("UI_SHOPBUYACCESS");
        Game.Popups.ShowNotice("Item has been sold");
        LoadItems();
    }

    /// <summary>Looks in the background for items that no fighter needs, and offers to sell them.</summary>
    void FindSpares()
    {
        var items = Game.Session.items;
        _spareSale.Widgets.Clear();
        _ = UseCase.Init(Left).withAction(() => Task.Run(() => Spares.Find(Game))).withSuccessAction(found =>
        {
            // The bag has changed in the meantime, and another search has begun.
            if (items == Game.Session.items && found.Count >= Spares.Heap) OfferSpareSale(found);
        }).excute();
    }

    void SoldSpares(int count, int price, Rectangle place)
    {
        Game.Sound.PlaySFX("UI_SHOPBUYACCESS");
        Game.Popups.ShowNotice($"{count:N0} things sold for {price:N0} QEL");
        _balances.Collect((Unveiling.Thing(Game, Item.Qel, price), place));
        _chosen = null;
        LoadItems();
    }
}
