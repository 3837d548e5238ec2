/*
 * Draws the widgets, the thumbnails and the text styles on a page above the login scene and takes
 * pictures of them. Each test builds its page inside screen.Play and hands it to Show, which opens
 * it as a popup and takes the first picture. Most of the result is meant to be looked at; Items
 * also clicks, scrolls and filters, and asserts what must follow. Row lines widgets up and is
 * internal, so other tests can use it as well.
 */
using Dorvane.Client.Widgets;
using Dorvane.Engine.Theme;
using Dorvane.Engine.Typography;
using Dorvane.Engine.Widgets;
using Dorvane.Rules.Tables;
using Dorvane.Server.Settings;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Engine;

/// <summary>Pictures of all widgets and text styles.</summary>
[Collection(ScreenCollection.Name)]
public sealed class WidgetGallery(ScreenFixture screen)
{
    [Fact]
    public void Widgets() => screen.Play(player =>
    {
        var ui = player.Game.Ui;
        static void Nothing() { }

        // The callbacks do nothing, because the looks matter here and not the actions.
        var off = ui.Button("DISABLED", Nothing, width: 250);
        off.Enabled = false;
        var chosen = ui.Tile(ui.Text("Chosen tile", TextStyles.Body), Nothing, 250, 90);
        ui.Choose(chosen, true);
        var meter = ui.Meter(Palette.Green, 420);
        meter.Value = .7f;
        var rows = new VerticalStackPanel { Spacing = 26 }.With(
            Row(ui.Button("PRIMARY", Nothing, ButtonRole.Primary, 300, 120), ui.Button("NORMAL", Nothing, width: 250),
                ui.Button("DANGER", Nothing, ButtonRole.Danger, 250), ui.Button("QUIET", Nothing, ButtonRole.Quiet, 250), off),
            Row(ui.IconButton("ui/settings", "Settings", Nothing), ui.IconButton("ui/close", "Close", Nothing, ButtonRole.Danger, 56),
                ui.Tile(ui.Text("Tile", TextStyles.Body), Nothing, 250, 90), chosen, ui.Price("energy", 10, true), ui.Price("currency/1", 1500, false)),
            Row(ui.Toggle("On", true, _ => { }), ui.Toggle("Off", false, _ => { }), ui.Slider(.4f, _ => { }, 420), meter),
            Row(ui.Field("A hint", 420), ui.DropDown(["Newest first", "Strongest first", "By name"], 0, _ => { })),
            Row(ui.Panel().Sized(300, 150).With(ui.Text("Panel", TextStyles.Body)), ui.Panel(ui.Frames.Window).Sized(300, 150).With(ui.Text("Window", TextStyles.Body)),
                ui.Panel(ui.Frames.Inset).Sized(300, 150).With(ui.Text("Inset", TextStyles.Body)),
                ui.Panel(ui.Frames.Strip).Sized(300, 150).With(ui.Text("Strip", TextStyles.Body)),
                ui.Scroll(ui.Text("1\n2\n3\n4\n5\n6\n7", TextStyles.Body), 200, 150)));
        Show(player, rows, "widgets");
        // The drop-down shows its chosen entry, so a click on that text opens the list for the
        // second picture.
        player.Click("Newest first");
        player.Picture("widgets open");
    }, scene: "Login");

    /// <summary>A list with very many fighters, in all their states.</summary>
    [Fact]
    public void Fighters() => screen.Play(player =>
    {
        var game = player.Game;
        // Ids from 1 to 300 spread over eight classes and the levels 1 to 20. Id 8, for example,
        // gives class 1 and level 9.
        List<Fighter> fighters = [.. Enumerable.Range(1, 300).Select(id => Fighter.Create((Fighter.Class)(id % 8 + 1), id, id % 20 + 1))];
        // The remainders by 5, 7 and 6 share no factor, so every mix of rarity, lock and
        // generation turns up within 210 fighters. Generation and element both depend on the
        // remainder by 6, so those two always go together.
        foreach (var (index, fighter) in fighters.Index())
        {
            (fighter.rarity_id, fighter.is_locked, fighter.generation_id) = (index % 5 + 1, index % 7 == 3, index % 6 == 2 ? 1 : 0);
            fighter.element = ((MasterElementData.Element)(index % 6)).ToString();
        }
        // The first function makes a cell, the second fills it with a fighter. Filling also writes
        // the null and the -1, so a cell doesn't keep a mark from a fighter it showed before.
        var grid = new CellGrid<Fighter, FighterThumbnail>(game, 1540, 800, () => new(game, _ => { }), (cell, fighter) =>
        {
            cell.SetData(fighter);
            cell.Packed = fighter.fighter_id % 9 == 5 ? MasterItemData.Find(139) : null;
            cell.UpdateSelectFighter(fighter.fighter_id < 3 ? fighter.fighter_id : -1);
        });
        grid.Show(fighters);
        Show(player, grid, "widgets fighters");
    }, scene: "Login");

    [Fact]
    public void Items() => screen.Play(player =>
    {
        var game = player.Game;
        // Takes every fourth item, copied before the loop below writes to it, since masterItemList
        // is static. The three nulls at the end stand for empty cells.
        List<Item?> items = [.. MasterItemData.masterItemList.Where((_, index) => index % 4 == 0).Select(item => item.Copy()), null, null, null];
        // OfType skips the nulls and passes on the same objects, so the changes reach the list.
        // Squares as amounts run from 0 and 1 to numbers with several digits.
        foreach (var (index, item) in items.OfType<Item>().Index())
            (item.rarity, item.amount, item.itemSelectedByFighterID) = (index % 5 + 1, index * index, index % 7 == 6 ? 1 : 0);
        // Nobody signs in here, so the session gets its content by hand before the thumbnails are
        // filled.
        game.Session.content = ContentTable.Content;
        Item? chosen = null;
        // Declared before it is created, because the click handler inside the constructor call
        // refers to it. The handler runs after a click, when the grid has long been assigned.
        CellGrid<Item?, ItemThumbnail> grid = null!;
        grid = new(game, 1270, 620, () => new(game, item =>
        {
            // The choice has to be stored before Refresh, since filling a cell compares its item
            // with chosen.
            chosen = item;
            grid.Refresh();
        }), (cell, item) =>
        {
            // The null check keeps empty cells unmarked while nothing is chosen. For an empty cell
            // the comparison of the remainder is false, so it isn't dimmed either.
            cell.SetItemData(item);
            (cell.IsChosen, cell.IsDimmed) = (item is not null && item == chosen, item?.item_id % 11 == 4);
        }, empty: "There is nothing here yet.");
        grid.Show(items);
        // The places match those of the tabs. The first entry isn't read, because tab 0 shows the
        // whole list. The last is in lower case and can't equal a type in upper case, so its tab
        // stays empty and shows the message for an empty grid.
        string[] kinds = ["", "ARTIFACT", "STONE", "nothing"];
        var tabs = new Tabs(game, [new("ALL"), new("Artifacts", "socket/5"), new("Stones", "socket/1"), new("Nothing", "ui/mail")],
            tab => grid.Show(tab == 0 ? items : [.. items.Where(item => item?.item_type.ToUpperInvariant() == kinds[tab])]));
        tabs.SetCount(3, 5);
        // Index 11 is "Order 12", the text that is clicked below to open the list.
        var orders = game.Ui.DropDown([.. Enumerable.Range(1, 20).Select(order => $"Order {order}")], 11, _ => { });
        Show(player, new VerticalStackPanel { Spacing = 20 }.With(Row(tabs, orders), grid), "widgets items");

        // A clicked item is marked, also after scrolling away and back.
        player.Click("Item " + items[2]!.item_id);
        Assert.Same(items[2], chosen);
        // A negative turn scrolls down, as the positive offset shows. Turning back by the same
        // amount restores the start.
        player.Turn(-400);
        player.Picture("widgets items scrolled");
        Assert.True(grid.Offset > 0);
        player.Turn(400);
        player.Click("Order 12");
        player.Picture("widgets long list");
        // Choosing an entry closes the long list, so that the next click reaches the tab.
        player.Click("Order 14");
        player.Click("Artifacts");
        player.Picture("widgets artifacts");
        player.Click("Stones");
        player.Picture("widgets stones");
        player.Click("Nothing");
        Assert.True(player.Sees("There is nothing here yet."));
        player.Picture("widgets nothing");
    }, scene: "Login");

    [Fact]
    public void Texts() => screen.Play(player =>
    {
        var ui = player.Game.Ui;
        // The link contains a colour tag. A fixed width of 900 gives the right alignment some room
        // to show.
        var link = ui.Text("A text can hold <link=shop><color=#46D6F6>a link</color></link>.", TextStyles.Body, TextAlign.Right);
        link.Width = 900;
        var rows = new VerticalStackPanel { Spacing = 14 }.With(
            ui.Text("Headline", TextStyles.Headline), ui.Text("Title", TextStyles.Title), ui.Text("Subtitle", TextStyles.Subtitle), ui.Text("Body", TextStyles.Body),
            ui.Text("Small", TextStyles.Small), ui.Text("1,234", TextStyles.Number), ui.Text("Warning", TextStyles.Warning),
            ui.Text("<color=yellow><size=30px>LV.5</color></size><b>/</b> 6   <size=50><sprite=30><size=25><voffset=-0.5em>1,500</size></size>   <color=good>good <color=bad>bad <color=quiet>quiet",
                TextStyles.Body with { Glyphs = ui.BuffGlyphs }),
            link,
            ui.Text("A long text breaks into lines where its room ends, and <sprite=45> pictures take part in it as if they were letters.",
                TextStyles.Body with { Glyphs = ui.BuffGlyphs }, TextAlign.Center, 600));
        Show(player, rows, "texts");
    }, scene: "Login");

    /// <summary>A row of widgets with their centres at the same height.</summary>
    internal static HorizontalStackPanel Row(params Widget[] widgets)
    {
        // Middle changes the widgets themselves, so they stay centred wherever they are placed
        // later.
        foreach (var widget in widgets) widget.Middle();
        return new HorizontalStackPanel { Spacing = 26 }.With(widgets);
    }

    /// <summary>
    /// "PLAY" tells that the login scene is ready; a page opened earlier could be missing its
    /// scene. The page doesn't close on clicks outside, and the picture waits half a second after
    /// opening.
    /// </summary>
    static void Show(GamePlayer player, Widget page, string name)
    {
        player.WaitFor(() => player.Sees("PLAY"));
        player.Game.Screen.Open(player.Game.Ui.Panel(player.Game.Ui.Frames.Window, 40).With(page), closesOutside: false);
        player.Picture(name, after: .5f);
    }
}
