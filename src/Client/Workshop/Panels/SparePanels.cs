/*
 * Arranges sample panels in three columns: training on the left, market and cells in the middle,
 * item panels on the right. Prepare readies the film of the first fighter, the one that
 * GymFighterPanel selects at once. Start then builds the panels from the player's session and from
 * items that Thing takes by fixed ids. The box is the one part that renews itself, through
 * ShowOpenItem.
 */
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Workshop.Panels;

/// <summary>Shows the panels that no screen uses, side by side and with sample content.</summary>
public sealed class SparePanels(GameHost game) : ToolScene(game, "Spare panels", "No screen of the game opens these.", Gym)
{
    /// <summary>
    /// The side columns mirror each other: Right is Canvas.Width - 628, so a panel 600 wide ends 28
    /// before the edge, as far in as the left one starts.
    /// </summary>
    const int Edge = 28, Gap = 16, SideWide = 600, Middle = Edge + SideWide + Gap, MiddleWide = Canvas.Width - 2 * Middle, Right = Middle + MiddleWide + Gap;
    const int MarketHigh = 400, CellsHigh = (High - MarketHigh - 2 * Gap) / 2, ListHigh = 440, InfoHigh = 200,
        SmallHigh = High - ListHigh - InfoHigh - 2 * Gap, SmallWide = (SideWide - Gap) / 2;

    /// <summary>
    /// Ids in the item table. They must exist there, because Thing passes on the result of Take
    /// without a check for null.
    /// </summary>
    const int Stone = 10033, Artifact = 20013, Helmet = 701, Plaster = 139, Box = 147;

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(
        base.Prepare(progress), Game.Films.Prepare((Game.Session.fighters ?? []).Take(1).Select(FighterLooks.Of)));

    public override void Start()
    {
        base.Start();
        Root.With(
            new GymFighterPanel(Game, SideWide, High).At(Edge, Top),
            new MarketCore(Game, [new(3001, "1,000 QEL"), new(3002, "20 DV"), new(3101, "150 QEL")], MiddleWide, MarketHigh).At(Middle, Top),
            Cells("ItemThumbnail1", PlainCells()).At(Middle, Top + MarketHigh + Gap),
            Cells("PrefabItemThumbnail", OpeningCells()).At(Middle, Top + MarketHigh + CellsHigh + 2 * Gap),
            new SelectItemPopup(Game, SideWide, ListHigh).At(Right, Top),
            new ItemInfoPanel(Game, Thing(Plaster, 3), SideWide, InfoHigh).At(Right, Top + ListHigh + Gap));
        ShowOpenItem();
        Root.Widgets.Add(new PanelBenefitReward(Game, "ui/trophy", "Another place in the club", SmallWide, SmallHigh)
            .At(Right + SmallWide + Gap, Top + ListHigh + InfoHigh + 2 * Gap));
    }

    static Item Thing(int id, int amount) => MasterItemData.Take(id, amount)!;

    /// <summary>Each opened box is replaced by another one.</summary>
    void ShowOpenItem() => Root.Widgets.Add(new OpenItem(Game, Thing(Box, 1), () =>
    {
        // OpenItem has already removed itself when this runs, so the new box takes a free place.
        // The next call waits for another click, so the calls don't pile up.
        Game.Popups.ShowNotice("The box is open");
        ShowOpenItem();
    }, SmallWide, SmallHigh).At(Right, Top + ListHigh + InfoHigh + 2 * Gap));

    Panel Cells(string name, IEnumerable<Widget> cells) => Game.Ui.Panel(padding: 18).Sized(MiddleWide, CellsHigh).With(
        new VerticalStackPanel { Spacing = 14 }.With(Game.Ui.Text(name, TextStyles.SmallButton), new HorizontalStackPanel { Spacing = 10 }.With([.. cells])));

    /// <summary>
    /// Runs lazily: the cells are created when Cells spreads the sequence into its row.
    /// </summary>
    IEnumerable<Widget> PlainCells()
    {
        foreach (var id in (int[])[Stone, Artifact, Helmet, Plaster])
        {
            var cell = new ItemThumbnail1(Game);
            cell.SetItemData(Thing(id, 2));
            yield return cell;
        }
    }

    IEnumerable<Widget> OpeningCells()
    {
        var cells = Enumerable.Range(0, 4).Select(_ => new PrefabItemThumbnail(Game)).ToArray();
        cells[0].SetItemData(Thing(Artifact, 1), hasStartEffect: true, showAllDetail: true);
        cells[1].SetItemData(Plaster, 5, hasStartEffect: true);
        // Without a fighter this cell stays in the row, but unfilled.
        if (Game.Session.fighters is [var first, ..]) cells[2].SetItemData(first, hasStartEffect: true);
        cells[3].SetBlank();
        return cells;
    }
}
