/*
 * Builds a row of equally wide buttons, one for each core choice, all as high as the tallest text
 * needs. The constructor creates and measures the texts first, then puts each into its tile. A
 * click matches tiles to choices by index, so the row must hold only these tiles, in the order of
 * the choices.
 */
using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>The cores that a level can bring, as small tiles in a row. The tooltips say which fighters they are good for.</summary>
sealed class CoreTiles : HorizontalStackPanel
{
    const int High = 50, Gap = 10, Icon = 28, Edge = 6;

    /// <param name="choose">Called with the id of the core that is clicked.</param>
    public CoreTiles(Ui ui, Fighter fighter, IReadOnlyList<CoreChoice> choices, int level, int width, CoreChoice chosen, Action<int> choose)
    {
        Spacing = Gap;
        // Needs at least one choice, as the count is the divisor. Three choices in 620 pixels get
        // (620 - 20) / 3 = 200 each.
        var wide = (width - Gap * (choices.Count - 1)) / choices.Count;
        var (style, room) = (TextStyles.SmallButton with { Size = 24 }, wide - Icon - 5 * Edge);
        // The list keeps the measured widgets, so the same ones go into the tiles.
        var texts = choices.Select(Write).ToList();
        var high = Math.Max(High, texts.Max(static words => words.Measure(Canvas.Bounds.Size).Y) + 4 * Edge);
        foreach (var (choice, words) in choices.Zip(texts))
        {
            var what = new HorizontalStackPanel { Spacing = Edge }.Centered().Middle()
                .With(ui.IconImage(FighterStat.IconOf(choice.Core), Icon).Middle(), words);
            var content = new Panel().Sized(wide, high).With(what);
            if (choice.IsProposed) content.Widgets.Add(CoreChoice.TipSign(ui, fighter).At(0, -14).FromRight(8));
            var tile = ui.Tile(content, () =>
            {
                // Marks the clicked tile and unmarks the others before the caller hears of it.
                foreach (var (index, other) in Widgets.Index()) ui.Choose((Button)other, choices[index] == choice);
                choose(choice.Core.id);
            }, wide, high);
            (tile.Padding, tile.Id, tile.Tooltip) = (default, $"Core {level} {choice.Core.id}", $"{choice.Amounts}\n{CoreSlot.TellWhom(choice.Core)}");
            ui.Choose(tile, choice == chosen);
            Widgets.Add(tile);
        }

        TextView Write(CoreChoice choice)
        {
            var about = $"{CoreSlot.Promise(choice.Core)}</color>\n<color=quiet>{choice.BriefAmounts}";
            var words = ui.Text(about, style).Middle();
            // Only a text wider than the room is made again, with that width as its limit.
            return words.Measure(Canvas.Bounds.Size).X > room ? ui.Text(about, style, TextAlign.Center, room).Middle() : words;
        }
    }
}
