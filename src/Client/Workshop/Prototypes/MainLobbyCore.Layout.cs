/*
 * Builds the pages of the offline lobby: the start page with a figure and its doors, the
 * inventory, two team boards, the picture lists and the map. The methods behind the doors hand
 * their widgets to Open, which replaces the previous page and adds a heading whose button calls
 * GoBack. The figure stand, the teams, the map and the last listed kind are fields and outlive a
 * page, while the lists and boards around them are built anew on each visit.
 */
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using static Dorvane.Client.Workshop.Prototypes.LobbyContent;

namespace Dorvane.Client.Workshop.Prototypes;

public sealed partial class MainLobbyCore
{
    const int Top = 130, SideWide = 440, FigureHigh = 700, Floor = 872;

    /// <summary>The kinds of entries in the inventory.</summary>
    enum ItemType { Fighter, IngameItem, Ticket }

    /// <summary>
    /// The index of an entry is also the index of its tab. The last kind of an entry is the one
    /// that _itemType remembers, so the order within Kinds matters.
    /// </summary>
    static readonly (string Name, ItemType[] Kinds)[] Filters =
        [("NFT", [ItemType.Fighter, ItemType.Ticket]), ("ITEMS", [ItemType.IngameItem]), ("ALL", [ItemType.Fighter, ItemType.IngameItem, ItemType.Ticket])];

    /// <summary>
    /// Its top lies at 872 - 700 = 172, which puts its lower edge on Floor. It is reused whenever
    /// the lobby page is rebuilt, so the figure stays.
    /// </summary>
    readonly Panel _stand = new Panel().Sized(FigureHigh, FigureHigh).At(0, Floor - FigureHigh).Centered();

    /// <summary>The last kind that was listed. The inventory opens with it again.</summary>
    ItemType _itemType;
    /// <summary>
    /// Index into FighterClasses.Each of the figure on the stand. A rebuilt lobby page passes it to
    /// the drop-down, so that both agree.
    /// </summary>
    int _class;

    /// <summary>
    /// Both flags are reset here, so the lobby and the map must set theirs after this call, not
    /// before.
    /// </summary>
    void Open(string title, params ReadOnlySpan<Widget> page)
    {
        (_isLobby, _isMap) = (false, false);
        Root.Widgets.Clear();
        Root.With(page).With(Game.Ui.Heading(GoBack, Game.Ui.Text(title, TextStyles.Title)));
    }

    void OpenLobby()
    {
        var ui = Game.Ui;
        var notice = ui.Panel(ui.Frames.Strip, 14).Centered().FromBottom(24);
        notice.With(new HorizontalStackPanel { Spacing = 20 }.With(
            ui.Text("Nothing here comes from a server, and nothing is saved.", TextStyles.Body).Middle(),
            ui.IconButton("ui/close", "Hide", () => notice.Visible = false, width: 60)));
        Open("Offline lobby", _stand,
            ui.Panel().At(28, Top).With(new VerticalStackPanel { Spacing = 18, Width = SideWide }.With(
                ui.Text("Figure", TextStyles.Subtitle), ui.DropDown([.. FighterClasses.Each.Select(static kind => $"{kind.Id}")], _class, ShowFigure, SideWide),
                ui.Text("Its poses are on the keys:\n1  Idle\n2  Walk\n3  Light blow\n4  Middling blow\n5  Hard blow\n6  Taunt\n7  Struck", TextStyles.Body))),
            new VerticalStackPanel { Spacing = 18 }.At(0, Top).FromRight(28).With(
                Door("INVENTORY", OpenInventory), Door("FIGHTER TEAMS", OpenTeams), Door("PICTURE INVENTORY", OpenPictures),
                Door("PICTURE TEAMS", OpenPictureTeams), Door("MAP", OpenMap)),
            notice);
        _isLobby = true;

        Button Door(string title, Action open) => ui.Button(title, open, ButtonRole.Normal, SideWide, 96);
    }

    void ShowFigure(int index)
    {
        _class = index;
        var kind = FighterClasses.Each.ElementAt(index);
        // Without this, the figures of earlier choices would pile up on the stand.
        _stand.Widgets.Clear();
        _stand.Widgets.Add(Game.Ui.Spot(_figure.Create(kind, FigureHigh), () => Game.Popups.ShowNotice($"{kind.Id}")));
    }

    void OpenInventory()
    {
        var info = new InfoPanel(Game).At(0, Top).FromRight(28);
        var cells = new CellGrid<(Sprite Picture, Action Tell), PickCell>(Game, 7 * Sprite.Step + Scroller.BarRoom, 4 * Sprite.Step,
            () => new(Game.Ui, Sprite.Size, Sprite.Size), (cell, entry) => entry.Picture.ShowIn(cell, Game, entry.Tell));
        // IngameItem leads to tab 1, Fighter and Ticket to tab 0. ALL ends with Ticket, so the
        // visit after it starts on NFT.
        var filter = _itemType == ItemType.IngameItem ? 1 : 0;
        Open("Inventory", info, new VerticalStackPanel { Spacing = 24 }.At(28, Top).With(
            new Tabs(Game, [.. Filters.Select(static one => new Tab(one.Name))], Show, filter).At(0, 0), cells));
        Show(filter);

        void Show(int filter)
        {
            cells.Show([.. Filters[filter].Kinds.SelectMany(Entries)]);
            _itemType = Filters[filter].Kinds[^1];
        }

        IEnumerable<(Sprite, Action)> Entries(ItemType kind) => kind switch
        {
            ItemType.Fighter => playerfighterList.Select(fighter => (fighter.fighterIamge, (Action)(() => info.Show(fighter)))),
            ItemType.Ticket => playerTicketList.Select(Entry),
            _ => playerItemList.Select(Entry),
        };

        (Sprite, Action) Entry(Item item) => (PictureOf(item), () => info.Show(item));
    }

    void OpenTeams()
    {
        // Drops only the position numbers. The fighters stay in their places, and TeamChangeClick
        // works the numbers out again.
        _teams.ClearMarks();
        _itemType = ItemType.Fighter;
        var info = new InfoPanel(Game).At(0, Top).FromRight(28);
        Open($"Fighter teams   <size=30><color=quiet>{playerfighterList.Length}FIGHTERS", info,
            new TeamBoard<PlayerFighterData>(Game, _teams, playerfighterList, static fighter => fighter.fighterIamge, "MEMBER ", info.Show).At(28, Top));
    }

    void OpenPictures() => Open("Picture inventory", new HorizontalStackPanel { Spacing = 64 }.At(0, Top).Centered().With(
        new InventoryCore(Game, "The lobby's pictures", ItemList, clicks: true),
        new InventoryCore(Game, "Its own pictures, without a sound", [.. ItemList.Where(static (_, place) => place % 2 == 0)], clicks: false)));

    /// <summary>
    /// The teams come from a table keyed by the game, so they survive leaving the scene. No action
    /// for details is passed, so this board has no About keys.
    /// </summary>
    void OpenPictureTeams() =>
        Open("Picture teams", new TeamBoard<Sprite>(Game, PictureTeams.GetOrCreateValue(Game),
            [.. ItemList.Where(static sprite => sprite.Kind == 'N')], static sprite => sprite).At(0, Top).Centered());

    void OpenMap()
    {
        Open("Map", _map);
        _isMap = true;
    }
}
