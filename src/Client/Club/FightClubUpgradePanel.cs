/*
 * Opens a window that sets the real count of beaten bosses, as text and as a step bar, above a
 * faded sample page whose figures are fixed text. The caller passes both counts, so the window
 * looks nothing up and is as current as the moment it was opened. Open puts the sample together
 * with its local functions Amounts and Growth, and the class keeps no state between openings.
 */
namespace Dorvane.Client.Club;

/// <summary>The club's books: the bosses that it has beaten, and an example of what a club could earn. Clubs earn nothing yet.</summary>
static class FightClubUpgradePanel
{
    /// <summary>
    /// Two columns of Half with the Gap between them fill Inner: 820 - 2 * 26 = 768, and (768 - 70)
    /// / 2 = 349.
    /// </summary>
    const int Width = 820, Edge = 26, Inner = Width - 2 * Edge, Gap = 70, Half = (Inner - Gap) / 2;

    /// <summary>The opacity of the example.</summary>
    const float Later = .6f;

    /// <summary>
    /// A copy with its own size, so the shared number style stays as it is elsewhere.
    /// </summary>
    static readonly TextStyle Number = TextStyles.Number with { Size = 28 };

    public static void Open(GameHost game, int beaten, int bosses)
    {
        var ui = game.Ui;
        // Nothing here can be clicked yet, so nothing looks like a button.
        var page = ui.Panel(ui.Frames.Inset, Edge).With(new VerticalStackPanel { Spacing = 12, Width = Inner, Opacity = Later }.With(
            new Panel { Width = Inner }.With(ui.Text("Level : 10", TextStyles.Small).Middle(), Amounts(("currency/1", "x5000"), ("ruby", "x120")).FromRight()),
            new HorizontalStackPanel { Spacing = Gap }.With(Growth("Slot []", "1", "+1"), Growth("Daliy Income", "100", "+20")),
            new Panel { Width = Inner }.With(ui.Text("Next level costs", TextStyles.Small).Middle(), Amounts(("currency/1", "500")).FromRight())));
        game.Screen.Open(ui.Window("FIGHT CLUB", Width,
            ui.Text($"{beaten} of {bosses} districts taken over", TextStyles.Title).Centered(), new StepBar(ui, beaten, bosses, Width),
            ui.Text("Clubs don't earn anything yet. One day, a great club could bring in:", TextStyles.Small).Centered(), page,
            ui.Button("CLOSE", () => game.Screen.CloseTop(), ButtonRole.Primary, 320, 84).Centered()));

        Widget Amounts(params ReadOnlySpan<(string Icon, string Text)> amounts)
        {
            var row = new HorizontalStackPanel { Spacing = 30 }.Middle();
            foreach (var (icon, text) in amounts)
                row.Widgets.Add(new HorizontalStackPanel { Spacing = 8 }.With(ui.IconImage(icon, 38).Middle(), ui.Text(text, Number).Middle()));
            return row;
        }

        // The colour tag stays open because the gain ends the text.
        Widget Growth(string name, string now, string more) => new Panel().Sized(Half, 38).With(
            ui.Text(name, TextStyles.Small).Middle(), ui.Text($"{now} <color=#8EE058>{more}", Number).FromRight().Middle());
    }
}
