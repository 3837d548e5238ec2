/*
 * Draws a groove and over it a bar whose length follows Value with a delay. Each drawing moves
 * _shown nearer to Value, and Settle skips that slide.
 */
using Dorvane.Client.Engine.Theme;
using Microsoft.Xna.Framework;
using Myra.Graphics2D;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Engine.Widgets;

/// <summary>A bar that fills from the left. A change slides instead of jumping.</summary>
public sealed class Meter : Widget
{
    readonly IBrush _track, _fill;
    readonly int _edge;
    float _shown;

    public Meter(Ui ui, Color color, int width, int height)
    {
        (_track, _fill) = (ui.Frames.Groove, ui.Frames.Bar(color));
        (Width, Height) = (width, height);
        // The rim around the bar: 4 pixels at a height of 30, and never less than 3.
        _edge = Math.Max(3, height / 7);
    }

    /// <summary>0 to 1.</summary>
    public float Value { get; set; }

    /// <summary>Shows the value at once.</summary>
    public void Settle() => _shown = Value;

    public override void InternalRender(RenderContext context)
    {
        // Each frame covers 18% of what is left, so from 0 to 1 it shows .18, then about .33, ever
        // more slowly.
        _shown += (Math.Clamp(Value, 0, 1) - _shown) * .18f;
        var place = ActualBounds;
        _track.Draw(context, place, Color.White);
        var width = (int)((place.Width - 2 * _edge) * _shown);
        if (width > 1) _fill.Draw(context, new(place.X + _edge, place.Y + _edge, width, place.Height - 2 * _edge), Color.White);
    }
}
