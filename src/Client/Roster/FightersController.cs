/*
 * Builds the roster screen in one pass: Start lays out the heading, the sort choice and a grid of
 * cards, then the figure and skills of the last selected fighter if there is one. The grid's card
 * callback reads the marks for growth from a field, so replacing that set takes a grid refresh to
 * become visible. Sorting replaces the list that the grid shows, and the scroll to a newcomer
 * looks up its index there, so it has to come after the first sort. Opening a fighter goes through
 * the saved selection, which the next scene reads.
 */
using Dorvane.Client.Fighters;
using Dorvane.Client.Guidance;
using Dorvane.Client.Scenery;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Roster;

/// <summary>The player's roster, sorted as the player likes. A click on a fighter opens its page. The fewer fighters there are, the more each card tells.</summary>
public sealed class FightersController(GameHost game) : PlaceScene(game, new(120, 108, 170))
{
    /// <summary>
    /// The list panel, edges included, may be 822 - 120 - 18 = 684 high, which keeps 18 pixels free
    /// above the skills. The width is that of seven thumbnails with their gaps, whatever number of
    /// columns is shown.
    /// </summary>
    const int Columns = 7, ListTop = 120, SkillsTop = 822, Bottom = 1052, ListHigh = SkillsTop - ListTop - 18, Edge = 20, GridWide = Columns * (FighterThumbnail.Wide + CellGrid.Gap) + Scroller.BarRoom;
    /// <summary>
    /// Measured from the right: the list keeps 28 pixels to the canvas edge, and the figure gets
    /// what is left after 28 on its left and 24 before the list.
    /// </summary>
    const int ListLeft = Canvas.Width - 28 - GridWide - 2 * Edge, FigureHigh = 760, FigureWide = ListLeft - 24 - 28;

    List<Fighter> _itemList = game.Session.fighters ?? [];
    HashSet<int> _growing = Trainees.FindGrowing(game);
    CellGrid<Fighter, RosterCard> _grid = null!;

    protected override string Place => "Screen/Lobby";

    public override Task Prepare(IProgress<float> progress) => Task.WhenAll(
        base.Prepare(progress), Game.Films.Prepare(SelectedFighter.Of(Game) is { } fighter ? [FighterLooks.Of(fighter)] : []));

    public override void Start()
    {
        var ui = Game.Ui;
        // Six fighters make 2 columns of 3 rows, nine make 3 of 3, and ten change to 7 columns
        // with 2 rows.
        var columns = _itemList.Count switch { <= 6 => 2, <= 9 => 3, _ => Columns };
        // The list is only as high as the roster needs, so that more of the scene is visible.
        var rows = (_itemList.Count + columns - 1) / columns;
        // An empty roster still gets the height of one thumbnail, which leaves room for the grid's
        // empty text. The upper limit is 684 - 40 = 644, beyond which the grid has to scroll.
        var high = Math.Clamp(rows * (FighterThumbnail.High + CellGrid.Gap), FighterThumbnail.High, ListHigh - 2 * Edge);
        var (newcomer, chosen) = (SelectedFighter.TakeNewcomer(Game), SelectedFighter.Of(Game)?.fighter_id);
        // Fewer columns share the same width, so the cards grow; with seven, each is exactly as
        // wide as a thumbnail.
        _grid = new(Game, GridWide, high, () => new(Game, (GridWide - Scroller.BarRoom) / columns - CellGrid.Gap, OnSelectItem), (card, fighter) =>
        {
            card.SetData(fighter);
            card.Thumbnail.IsNew = fighter.fighter_id == newcomer;
            card.Thumbnail.IsChosen = fighter.fighter_id == chosen;
            // A newcomer doesn't get the mark for growth, even if it is in the set.
            card.Thumbnail.CanGrow = fighter.fighter_id != newcomer && _growing.Contains(fighter.fighter_id);
        }, empty: "You have no fighters yet.");
        var count = new HorizontalStackPanel { Spacing = 24, Tooltip = "Your club is never full: more than 64 can join, too" }.With(ui.Text($"All Fighter   <color=yellow>{_itemList.Count}</color>/64", TextStyles.Body));
        if (_itemList.Count > 64) count.Widgets.Add(ui.Text("More than 64 can join your club, too", TextStyles.Small).Middle());
        Root.With(
            ui.Heading(GoBack, ui.Text("Fighters", TextStyles.Title), count),
            new UserStatusBar(Game),
            RosterOrder.Choice(Game, OnFilterSelect).At(ListLeft, 26),
            ui.Panel(padding: Edge).At(ListLeft, ListTop).Sized(GridWide + 2 * Edge, high + 2 * Edge).With(_grid));
        if (SelectedFighter.Of(Game) is { } last)
        {
            ShowLast(last);
            ShowSkills(last);
        }
        OnFilterSelect();
        LevelPrice.Learn(Game, () =>
        {
            _growing = Trainees.FindGrowing(Game);
            _grid.Refresh();
        });
        // An id that isn't in the list gives -1, which becomes 0, the top.
        if (newcomer != 0) _grid.ScrollTo(Math.Max(0, _itemList.FindIndex(fighter => fighter.fighter_id == newcomer)));
    }

    public override void GoBack() => Game.SceneChanger.PreviousScene();

    /// <summary>Shows the fighter that was selected last, with a button to its page. That page has no button in the same place, so a second click does no harm.</summary>
    void ShowLast(Fighter fighter)
    {
        var ui = Game.Ui;
        Root.With(
            ui.Spot(new FighterView(Game, fighter, FigureHigh) { Width = FigureWide, IsLarge = true }, () => OnSelectItem(fighter)).At(28, Bottom - FigureHigh),
            ui.Panel(padding: 18).At(28, ListTop).Sized(FigureWide, 154).With(
                ui.Text($"{TextMarkup.Plain(fighter.name)}\n<size=26><sprite={fighter.element}> {fighter.class_name}   <color=yellow>LV.{fighter.level}",
                    TextStyles.Title with { Glyphs = ui.ElementGlyphs }).Middle(),
                ui.Button("DETAILS", () => OnSelectItem(fighter), ButtonRole.Primary, 220, 100).FromRight().Middle()));
    }

    /// <summary>Shows the stats and the skills of the fighter on the left, always in the same place.</summary>
    void ShowSkills(Fighter fighter)
    {
        const int places = 5, gap = 12, icon = 60, edge = 8, wide = (GridWide - (places - 1) * gap) / places;
        var (ui, ready) = (Game.Ui, ReadyFighter.Of(Game, fighter));
        var skills = new HorizontalStackPanel { Spacing = gap };
        // Fighter skills come before card skills, so with more than five in all, the card skills
        // are the first to be left out.
        foreach (var skill in ready.skillList.Concat(ready.cardSkillList).Take(places))
        {
            var name = ui.Text(skill.name + (SkillWords.IsNamesake(skill, ready) ? "\n<color=quiet>CARD" : ""), TextStyles.Small with { Size = 24, Color = Palette.Paper }, wraps: wide - icon - gap - 2 * edge).Middle();
            var tile = ui.Tile(new HorizontalStackPanel { Spacing = gap }.Middle().With(ui.IconImage("skill/" + skill.ID, icon).Middle(), name),
                () => new SkillDetail(Game, ready, skill).Open(), wide, SkillRow.High);
            (tile.Padding, tile.Id) = (new Thickness(edge, 0), "Skill " + skill.name);
            skills.Widgets.Add(tile);
        }
        Root.Widgets.Add(ui.Panel(padding: Edge).At(ListLeft, SkillsTop).Sized(GridWide + 2 * Edge, Bottom - SkillsTop)
            .With(new VerticalStackPanel { Spacing = gap }.With(StatusPanel.MainStats(ui, ready, GridWide), skills)));
    }

    void OnFilterSelect() => _grid.Show(_itemList = RosterOrder.Sort(Game, _itemList));

    void OnSelectItem(Fighter fighter)
    {
        // The fighter page takes its fighter from this selection when it starts, so it is saved
        // before the scene changes.
        SelectedFighter.Save(Game, fighter);
        Game.SceneChanger.LoadScene("FighterInfo");
    }
}
