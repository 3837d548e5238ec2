namespace Dorvane.Client.Guidance;

/// <summary>All that is left after the story on one page, the next aim marked. A click on one leads there.</summary>
static class OpenAimsWindow
{
    const int Wide = 1120, High = 84, Icon = 56, TextLeft = 90, BarWide = 300, MostSteps = 12, Right = 24;

    /// <param name="go">Opens a screen.</param>
    public static void Open(GameHost game, Action<string> go)
    {
        var (ui, aims) = (game.Ui, OpenAim.Of(game));
        var next = aims.Find(static aim => !aim.IsReached);
        var rows = new VerticalStackPanel { Spacing = 10 };
        foreach (var aim in aims)
        {
            // Many steps would be too narrow to count. A step only shines once all of it is done.
            var steps = Math.Min(aim.All, MostSteps);
            // Whatever has begun shows at least one step.
            var done = Math.Max(Math.Min(aim.Done, 1), aim.Done * steps / aim.All);
            var row = new Panel().With(
                ui.IconImage(aim.Icon, Icon).At(18, 0).Middle(),
                ui.Text($"{aim.Name}{(aim.IsReached || aim.Text.Length == 0 ? "" : $"\n<size=24><color=quiet>{aim.Text}")}", TextStyles.SmallButton).At(TextLeft, 0).Middle(),
                aim.IsReached ? ui.IconImage("ui/check", 48).FromRight(Right).Middle()
                    : new VerticalStackPanel { Spacing = 6 }.FromRight(Right).Middle().With(
                        ui.Text($"{aim.Done:N0} / {aim.All:N0}", TextStyles.SmallButton).FromRight(), new StepBar(ui, done, steps, BarWide)));
            var tile = ui.Tile(row, () =>
            {
                game.Screen.CloseTop();
                aim.Choose?.Invoke();
                go(aim.Scene);
            }, Wide, High);
            (tile.Id, tile.Padding) = (aim.Name, default);
            ui.Choose(tile, aim == next);
            rows.Widgets.Add(tile);
        }
        game.Screen.Open(ui.Window("STILL TO WIN", Wide, rows, ui.Button("CLOSE", () => game.Screen.CloseTop(), ButtonRole.Quiet, 300, 72).Centered()));
    }
}
