/*
 * Draws a team grid and turns clicks into calls on it. The rules for filling, swapping and
 * removing are the grid's; this board keeps no copy of the teams. Clicks that change the grid go
 * through Do, which runs the change and then calls Show to bring tabs, places, hint and fighter
 * list up to date. The constructor must create all of these before its own first call of Show.
 */
namespace Dorvane.Client.Workshop.Prototypes;

/// <summary>Shows a <see cref="TeamGrid{T}"/>: the four positions of a team, and below them the available fighters.</summary>
sealed class TeamBoard<T> : VerticalStackPanel where T : class
{
    /// <summary>
    /// The width is that of seven cells without the gap after the last one. The places share it
    /// after the three gaps between them are taken off.
    /// </summary>
    const int Columns = 7, Wide = Columns * Sprite.Step - CellGrid.Gap, Gap = 16, PlaceWide = (Wide - 3 * Gap) / TeamGrid<T>.Size, TileSize = 196, KeyGap = 8;

    readonly GameHost _game;
    readonly TeamGrid<T> _teams;
    readonly Func<T, Sprite> _pictureOf;
    readonly Action<T>? _tell;
    readonly Tabs _tabs;
    readonly Button[] _places = new Button[TeamGrid<T>.Size];
    readonly TextView _hint;
    readonly CellGrid<T, PickCell> _fighters;

    /// <param name="teams">The teams that are changed by clicks.</param>
    /// <param name="fighters">The available fighters.</param>
    /// <param name="pictureOf">Gets a fighter's picture.</param>
    /// <param name="member">The text before the position number of a team member.</param>
    /// <param name="tell">Shows the details of a fighter, if there are any.</param>
    public TeamBoard(GameHost game, TeamGrid<T> teams, IReadOnlyList<T> fighters, Func<T, Sprite> pictureOf, string member = "", Action<T>? tell = null)
    {
        (_game, _teams, _pictureOf, _tell, Spacing, Width) = (game, teams, pictureOf, tell, 20, Wide + Scroller.BarRoom);
        var ui = game.Ui;
        _tabs = new(game, [.. Enumerable.Range(1, TeamGrid<T>.Teams).Select(static number => new Tab($"TEAM {number}"))], team => Do(() => teams.TeamChangeClick(team)));
        _hint = ui.Text("", TextStyles.Body);
        _fighters = new(game, Wide + Scroller.BarRoom, 2 * Sprite.Step, () => new(ui, Sprite.Size, Sprite.Size), (cell, fighter) =>
        {
            // A fighter with mark 2 reads "MEMBER 2" if member is "MEMBER ", and just "2" if it is
            // empty.
            pictureOf(fighter).ShowIn(cell, game, () => Choose(fighter), teams.MarkOf(fighter) is { } mark ? member + mark : "", teams.IsOffered(fighter));
            // While a place waits for a fighter, those who already have a mark can't be clicked.
            // Otherwise all can, to see their details.
            cell.Enabled = teams.Picking is null || teams.IsOffered(fighter);
        });
        var places = new HorizontalStackPanel { Spacing = Gap };
        // Place gets the number as its own parameter. Click handlers written directly in this loop
        // would share one variable and all see its final value, 4.
        for (var place = 0; place < TeamGrid<T>.Size; place++) places.Widgets.Add(Place(place));
        this.With(
            new Panel { Width = Wide }.At(0, 0).With(_tabs.At(0, 0), new HorizontalStackPanel { Spacing = Gap }.FromRight().Middle().With(
                ui.Button("REMOVE", () => Do(teams.RemoveButton), ButtonRole.Normal, 200), ui.Button("CLEAR", () => Do(teams.ClearClick), ButtonRole.Danger, 200))),
            places, _hint, _fighters);
        _fighters.Show(fighters);
        Show();
    }

    Widget Place(int place)
    {
        var ui = _game.Ui;
        // The empty panel is only there until Show sets the content.
        var tile = _places[place] = ui.Tile(new Panel(), () => Do(() => _teams.RemoveHero(place)), TileSize, TileSize);
        (tile.Id, tile.Padding) = ($"Place {place + 1}", new(KeyGap));
        var keys = new VerticalStackPanel { Spacing = KeyGap }.With(Key("ui/plus", "Fill", () => Do(() => _teams.TeamRollClick(place))));
        if (_tell is not null) keys.Widgets.Add(Key("ui/info", "About", () =>
        {
            // Looked up at the time of the click, so it is the fighter of the team shown then. An
            // empty place does nothing.
            if (_teams[place] is { } fighter) _tell(fighter);
        }));
        return new HorizontalStackPanel { Spacing = KeyGap }.With(tile, keys);

        Button Key(string icon, string id, Action press) => ui.IconButton(icon, $"{id} {place + 1}", press, ButtonRole.Normal, PlaceWide - TileSize - KeyGap);
    }

    /// <summary>
    /// If no place is waiting, the click adds nobody and only cancels a started swap, but the
    /// details still appear.
    /// </summary>
    void Choose(T fighter)
    {
        Do(() => _teams.ItemClick(fighter));
        _tell?.Invoke(fighter);
    }

    void Do(Action click)
    {
        click();
        Show();
    }

    void Show()
    {
        _tabs.Selected = _teams.Team;
        foreach (var (place, tile) in _places.Index())
        {
            tile.Content = _teams[place] is { } fighter ? _pictureOf(fighter).Show(_game, TileSize - 2 * KeyGap)
                : _game.Ui.Text($"Place {place + 1}", TextStyles.Small).Centered().Middle();
            // If nothing is waiting, both are null and equal no place, so no tile is highlighted.
            _game.Ui.Choose(tile, place == _teams.Swapping || place == _teams.Picking);
        }
        // Picking comes before removing, and removing before swapping, as more than one can be
        // set. Places are counted from 1 here, so index 1 reads as place 2.
        _hint.Text = _teams.Picking is { } picking ? $"Who shall come into place {picking + 1}?"
            : _teams.IsRemoving ? "Click whoever shall leave the team."
            : _teams.Swapping is { } swapping ? $"Click the place that place {swapping + 1} shall swap with."
            : "Fill a place with its plus, or click two places to swap them.";
        _fighters.Refresh();
    }
}
