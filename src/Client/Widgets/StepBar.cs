/*
 * Fills a row with equal panels once, in the constructor: the first `done` are gold, the rest
 * grooves.
 */
namespace Dorvane.Client.Widgets;

/// <summary>A progress bar with separate steps.</summary>
sealed class StepBar : HorizontalStackPanel
{
    const int Gap = 5, High = 14;

    public StepBar(Ui ui, int done, int steps, int width)
    {
        (Spacing, Height) = (Gap, High);
        // The last panel has no gap after it, hence width + Gap: 295 over 5 steps gives 55 each; a
        // remainder leaves the row narrower.
        for (var step = 0; step < steps; step++)
            Widgets.Add(new Panel { Background = step < done ? ui.Frames.Bar(Palette.Gold) : ui.Frames.Groove }.Sized((width + Gap) / steps - Gap, High));
    }
}
