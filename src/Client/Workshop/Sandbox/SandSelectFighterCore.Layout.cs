/*
 * Lays out the battle sandbox and keeps its widgets in step with the FighterStore. Build makes a
 * tile for each of the eight places, the choices of stage and wave, and a tile for each mode, and
 * ShowPlace fills a place's tile from the store. A click on a place opens the list of saved
 * fighters, where a row either puts its fighter there through Select or deletes it through
 * RemoveFighter. Changes go to the store first, and ShowPlace or UpdateFighters then reads them
 * back, so a change to the store needs one of these calls to become visible.
 */
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;
using Myra.Graphics2D;

namespace Dorvane.Client.Workshop.Sandbox;

public sealed partial class SandSelectFighterCore
{
    const int PlaceWide = 222, PlaceHigh = 600, FigureHigh = 250, Gap = 8, RowWide = 900, RowHigh = 84, MostWaves = 12;

    readonly Button[] _places = new Button[FighterStore.Places];
    /// <summary>
    /// Null until OpenFighters runs for the first time. Each opening makes a new grid, and
    /// UpdateFighters fills the latest one.
    /// </summary>
    CellGrid<Character.CharacterData, FighterRow>? _fighters;

    void Build()
    {
        var ui = Game.Ui;
        var field = new HorizontalStackPanel { Spacing = Gap }.At(0, 126).Centered();
        // In the order of the battlefield, with both fronts in the middle.
        foreach (var place in (ReadOnlySpan<int>)[3, 2, 1, 0, 4, 5, 6, 7])
        {
            // The tile must be in _places before ShowPlace runs below, which replaces the empty
            // panel given here. Each pass has its own place variable, so a click opens the list
            // for the right position.
            var tile = _places[place] = ui.Tile(new Panel(), () => OpenFighters(place), PlaceWide, PlaceHigh);
            (tile.Id, tile.Padding) = ($"Place {place}", new Thickness(8, 12));
            // Place 4 follows place 0 in this row, so the extra gap falls between the two sides.
            if (place == FighterStore.SideSize) field.Widgets.Add(new Panel { Width = 24 });
            field.Widgets.Add(tile);
            ShowPlace(place);
        }
        var training = ui.Toggle("The others let their turns go by", _isTraining, on => _isTraining = on).Middle();
        training.Tooltip = "Whoever plays on its own does, your side on AUTO too.";
        var modes = new HorizontalStackPanel { Spacing = 16 }.Centered().FromBottom(28);
        foreach (var mode in Modes)
        {
            var words = new VerticalStackPanel { Spacing = 4 }.With(ui.Text(mode.Title, TextStyles.Subtitle), ui.Text(mode.Text, TextStyles.Small, wraps: 400));
            var tile = ui.Tile(words, () => Play(mode), 452, 140);
            tile.Padding = new(24, 18);
            modes.Widgets.Add(tile);
        }
        // The list of waves counts from 0 but _wave from 1, so index 2 means wave 3. _stage is
        // only taken from Stages, so IndexOf finds it.
        Root.With(
            field,
            new HorizontalStackPanel { Spacing = 28 }.At(28, 766).With(
                ui.Text("Stage", TextStyles.Body).Middle(),
                ui.DropDown(Stages, Array.IndexOf(Stages, _stage), index => _stage = Stages[index], 460),
                ui.DropDown([.. Enumerable.Range(1, MostWaves).Select(static wave => $"From wave {wave}")], _wave - 1, index => _wave = index + 1, 260),
                training),
            ui.Text("Choose how to fight", TextStyles.Subtitle).Centered().FromBottom(182),
            ui.Button("FILL SIDE 1", FillWithDemo, ButtonRole.Normal, 300, 68).At(0, 766).FromRight(28),
            modes);
    }

    /// <summary>
    /// Rebuilds the whole content of one tile from the store. A fighter that is missing or can't be
    /// read gives the empty tile with the plus.
    /// </summary>
    void ShowPlace(int place)
    {
        var ui = Game.Ui;
        var inside = new Panel();
        _places[place].Content = inside;
        if (_store[place] is not { } fighter)
        {
            // Place 6, for example, is shown as side 1 + 6 / 4 = 2 and place 1 + 6 % 4 = 3.
            inside.With(
                ui.Text($"Side {1 + place / FighterStore.SideSize}\nPlace {1 + place % FighterStore.SideSize}", TextStyles.Small, TextAlign.Center).Centered(),
                ui.IconImage("ui/plus", 64).Centered().Middle());
            return;
        }
        // The width is the tile's 222 less its padding of 8 on either side. Places 4 to 7 are
        // mirrored, so that the sides face each other.
        if (FighterLooks.Of(fighter) is { } look)
            inside.Widgets.Add(new FighterView(Game, look, FigureHigh) { Width = PlaceWide - 16, IsMirrored = place >= FighterStore.SideSize }.Centered());
        inside.Widgets.Add(ui.Text(
            $"<color=white>{fighter.ID}</color>\nHP: {fighter.HP}\nSP: {fighter.SP}\nPower: {fighter.Power}\nSpeed: {fighter.Speed}\n{string.Join('\n', fighter.skillList)}",
            TextStyles.Small, TextAlign.Center).At(0, FigureHigh + 10).Centered());
    }

    /// <summary>Opens the list of all test fighters, to choose one for a position.</summary>
    void OpenFighters(int place)
    {
        var ui = Game.Ui;
        _fighters = new(Game, RowWide + Scroller.BarRoom, 7 * (RowHigh + CellGrid.Gap), () => new(Game), (row, fighter) => row.Show(fighter, () =>
        {
            // The list is the top window when a row is clicked, so it is closed before the place
            // is filled.
            Game.Screen.CloseTop();
            Select(place, fighter);
        }, () => RemoveFighter(fighter)), empty: "Nobody has been made yet.");
        Game.Screen.Open(ui.Window("FIGHTERS", RowWide + Scroller.BarRoom, _fighters, new HorizontalStackPanel { Spacing = 24 }.Centered().With(
            ui.Button("NEW FIGHTER", () => new FighterForm(Game, _skills, AddFighter).Open(), ButtonRole.Primary, 360, 84),
            ui.Button("DELETE ALL", ClearFighters, ButtonRole.Danger, 300, 84))));
        UpdateFighters();
    }

    /// <summary>
    /// Needed after each change to the saved list. A damaged list shows a warning and no rows,
    /// while an empty one shows no rows only.
    /// </summary>
    void UpdateFighters()
    {
        var fighters = _store.Load();
        if (fighters is null) Game.Popups.ShowWarnError("The saved fighters can't be read. They stay as they are until you delete all.");
        _fighters?.Show(fighters ?? []);
    }

    /// <summary>A fighter in the list, with a button that deletes it.</summary>
    sealed class FighterRow : HorizontalStackPanel
    {
        readonly GameHost _game;
        readonly PickCell _cell;
        readonly Button _remove;
        Action _delete = static () => { };

        public FighterRow(GameHost game)
        {
            (_game, Spacing, Width, Height) = (game, Gap, RowWide, RowHigh);
            // Takes 900 - 84 - 8 = 808, which leaves room for the delete button and the spacing.
            _cell = new(game.Ui, RowWide - RowHigh - Gap, RowHigh);
            // The lambda reads _delete at the click, so the button follows whatever fighter Show
            // was last given.
            _remove = game.Ui.IconButton("ui/close", "", () => _delete(), ButtonRole.Danger, RowHigh);
            this.With(_cell, _remove);
        }

        public void Show(Character.CharacterData fighter, Action select, Action delete)
        {
            (_delete, _remove.Id) = (delete, "Remove " + fighter.ID);
            _cell.Show(FighterLooks.Of(fighter) is { } look ? new FaceView(_game, look, RowHigh - 16) : null, fighter.ID, select);
        }
    }
}
