/*
 * Builds one tile for each class from Legends.Of and, below, one row for each entry of
 * Legends.Ways, both read once as the window opens. A click on either goes through Leave, which
 * closes the window, runs the preparation that belongs to the tile, and hands the screen name it
 * returns to the caller's go.
 */
namespace Dorvane.Client.Guidance;

/// <summary>The legends whom the player has, those still missing, and what is left to win.</summary>
static class LegendsWindow
{
    /// <summary>
    /// Wide holds eight face tiles and the seven gaps between them: 8 * (112 + 20 + 12) - 12 =
    /// 1140.
    /// </summary>
    const int Face = 112, Edge = 10, Gap = 12, Wide = 8 * (Face + 2 * Edge + Gap) - Gap, High = 84, BarWide = 300, BarSteps = 12, Side = 24;

    /// <param name="go">Opens a screen.</param>
    public static void Open(GameHost game, Action<string> go)
    {
        var ui = game.Ui;
        var faces = new HorizontalStackPanel { Spacing = Gap };
        foreach (var (kind, fighter) in Legends.Of(game))
        {
            var name = ui.Text($"{kind.Id}", TextStyles.SmallButton with { Size = 24, Color = fighter is null ? Palette.Muted : Palette.Gold }).Centered();
            // The tile is enabled only where there is a fighter, and the "!" in the click relies
            // on that.
            var tile = ui.Tile(new VerticalStackPanel { Spacing = 4 }.Centered().Middle().With(Legends.Picture(game, kind, fighter, Face), name), () => Leave(() =>
            {
                SelectedFighter.Save(game, fighter!);
                return "FighterInfo";
            }), Face + 2 * Edge, Face + 60);
            (tile.Id, tile.Padding, tile.Enabled) = ($"{kind.Id}", default, fighter is not null);
            faces.Widgets.Add(tile);
        }
        var ways = new VerticalStackPanel { Spacing = 10 };
        foreach (var way in Legends.Ways(game))
        {
            // The bar counts in whole numbers, so a step lights up only once it is complete: 3 of
            // 8 gives 12 * 3 / 8 = 4 steps.
            var row = new Panel().With(
                ui.Text(way.Prize is { } prize ? $"{way.Name}\n<size=24><color=gold>A legend joins you</color>  {EventPrize.TellDowry(prize.GetRewards())}" : way.Name,
                    TextStyles.SmallButton with { Glyphs = ui.IconGlyphs }).At(Side, 0).Middle(),
                new VerticalStackPanel { Spacing = 6 }.FromRight(Side).Middle().With(
                    ui.Text($"{way.Done} / {way.Steps}", TextStyles.SmallButton).FromRight(),
                    new StepBar(ui, BarSteps * way.Done / way.Steps, BarSteps, BarWide)));
            var tile = ui.Tile(row, () => Leave(way.Prepare), Wide, High);
            (tile.Id, tile.Padding) = (way.Name, default);
            ways.Widgets.Add(tile);
        }
        var told = ways.Widgets.Count > 0 ? "Left to win:" : "You have won everything.";
        game.Screen.Open(ui.Window(Legends.Aim, Wide, faces, ui.Text(told, TextStyles.Small), ways,
            ui.Button("CLOSE", () => game.Screen.CloseTop(), ButtonRole.Quiet, 300, 72).Centered()));

        // Closing comes first, so that CloseTop takes this window and not one opened later. The
        // preparation must come before go, since it sets what the next screen opens with.
        void Leave(Func<string> prepare)
        {
            game.Screen.CloseTop();
            go(prepare());
        }
    }
}
