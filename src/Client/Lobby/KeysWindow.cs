/*
 * Shows a fixed table of keys in a window, built anew at each opening: every inner array of
 * Columns becomes a column of titled groups, and every row turns into key caps with their use
 * beside them.
 */
using Myra.Graphics2D;

namespace Dorvane.Client.Lobby;

/// <summary>All keys, and what they do.</summary>
static class KeysWindow
{
    const int Column = 500, Gap = 60, KeyHigh = 50, TextLeft = 250;

    /// <summary>The keys of a row are separated by blanks.</summary>
    static readonly (string Title, (string Keys, string Use)[] Rows)[][] Columns =
    [
        [
            ("EVERYWHERE", [("Enter Space", "Next step"), ("Escape", "Back"), ("F11", "Full screen")]),
            ("WHAT A FIGHTER DOES", [("Q W E D", "Skills"), ("R T", "Cards"), ("F", "Ultimate"), ("G", "Item")]),
        ],
        [
            ("IN A FIGHT", [("Left Right", "Choose a target"), ("Space", "Strike"), ("S", "Swap places"), ("A", "Pass"), ("Z", "Auto battle"), ("X", "Double speed"), ("Escape", "Pause")]),
        ],
    ];

    public static void Open(GameHost game)
    {
        var ui = game.Ui;
        var columns = new HorizontalStackPanel { Spacing = Gap }.With([.. Columns.Select(groups =>
            new VerticalStackPanel { Spacing = 40, Width = Column }.With([.. groups.Select(group =>
                new VerticalStackPanel { Spacing = 15 }.With([ui.Text(group.Title, TextStyles.SmallButton with { Color = Palette.Gold }), .. group.Rows.Select(Row)]))]))]);
        // The width counts two columns and one gap, 2 * 500 + 60 = 1060, so it has to change if
        // Columns gets another column.
        game.Screen.Open(ui.Window("KEYS", 2 * Column + Gap, columns, ui.Button("CLOSE", () => game.Screen.CloseTop(), ButtonRole.Primary, 320, 84).Centered()));

        // The use lies over the same panel at a fixed left edge, so all uses line up however many
        // keys a row has. The keys must fit into those 250.
        Widget Row((string Keys, string Use) row) => new Panel { Height = KeyHigh }.With(
            new HorizontalStackPanel { Spacing = 8 }.With([.. row.Keys.Split(' ').Select(Key)]),
            ui.Text(row.Use, TextStyles.Body).At(TextLeft, 0).Middle());

        // A single letter gets a cap at least as wide as it is high, and longer names widen it.
        Widget Key(string name) => new Panel { Background = ui.Frames.Card, Height = KeyHigh, MinWidth = KeyHigh, Padding = new Thickness(14, 0) }
            .With(ui.Text(name, TextStyles.SmallButton).Centered().Middle());
    }
}
