namespace Dorvane.Client.Club;

/// <summary>An example of what a club could earn, and what its next level would cost. Clubs earn nothing yet.</summary>
static class FightClubUpgradePanel
{
    const int Width = 820, Edge = 26, Inner = Width - 2 * Edge, Gap = 70, Half = (Inner - Gap) / 2;

    public static void Open(GameHost game)
    {
        var ui = game.Ui;
        // Nothing here can be clicked yet, so nothing looks like a button.
        var page = ui.Panel(ui.Frames.Inset, Edge).With(new VerticalStackPanel { Spacing = 22, Width = Inner }.With(
            new Panel { Width = Inner }.With(ui.Text("Level : 10", TextStyles.Subtitle).Middle(), Amounts(("currency/1", "x5000"), ("ruby", "x120")).FromRight()),
            new HorizontalStackPanel { Spacing = Gap }.With(Growth("Slot []", "1", "+1"), Growth("Daliy Income", "100", "+20")),
            new Panel { Width = Inner }.With(ui.Text("Price of the next level", TextStyles.Body).Middle(), Amounts(("currency/1", "500")).FromRight())));
        game.Screen.Open(ui.Window("FIGHT CLUB", Width,
            ui.Text("What a great club earns", TextStyles.Subtitle).Centered(), page,
            ui.Text("Yours earns nothing yet.", TextStyles.Small).Centered(),
            ui.Button("CLOSE", () => game.Screen.CloseTop(), ButtonRole.Primary, 320, 84).Centered()));

        Widget Amounts(params ReadOnlySpan<(string Icon, string Text)> amounts)
        {
            var row = new HorizontalStackPanel { Spacing = 40 }.Middle();
            foreach (var (icon, text) in amounts)
                row.Widgets.Add(new HorizontalStackPanel { Spacing = 10 }.With(ui.IconImage(icon, 54).Middle(), ui.Text(text, TextStyles.Number).Middle()));
            return row;
        }

        Widget Growth(string name, string now, string more) => new Panel().Sized(Half, 54).With(
            ui.Text(name, TextStyles.Body).Middle(), ui.Text($"{now} <color=#8EE058>{more}", TextStyles.Number).FromRight().Middle());
    }
}
