/*
 * Paints a slider's groove and fills it up to the middle of the knob, reading the slider's value
 * at each drawing.
 */
using Myra.Graphics2D;

namespace Dorvane.Engine.Widgets;

/// <summary>The track of a slider, filled up to its knob.</summary>
sealed class SliderTrack(Ui ui, HorizontalSlider slider) : IBrush
{
    const int Edge = 5;

    readonly IBrush _track = ui.Frames.Groove, _fill = ui.Frames.Bar(Palette.Indigo);

    public void Draw(RenderContext context, Rectangle dest, Color color)
    {
        _track.Draw(context, dest, color);
        var knob = slider.ImageButton.Content.Width ?? 0;
        // Expects values from 0 to 1: with 300 of width, a knob of 40 and 0.5, this is 260 * 0.5 +
        // 20 = 150.
        var width = (int)((dest.Width - knob) * slider.Value) + knob / 2;
        _fill.Draw(context, new(dest.X + Edge, dest.Y + Edge, width - Edge, dest.Height - 2 * Edge), color);
    }
}
