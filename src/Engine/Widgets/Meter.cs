using Dorvane.Rules.Time;
using Myra.Graphics2D;

namespace Dorvane.Engine.Widgets;

/// <summary>A bar that fills from the left.</summary>
public sealed class Meter : Widget
{
    const float Speed = 12;

    readonly Clock _clock;
    readonly IBrush _track, _fill;
    readonly int _edge;
    double _seen;
    float _shown;

    public Meter(Ui ui, Color color, int width, int height)
    {
        (_clock, _track, _fill) = (ui.Clock, ui.Frames.Groove, ui.Frames.Bar(color));
        (Width, Height) = (width, height);
        _edge = Math.Max(3, height / 7);
    }

    /// <summary>From 0 to 1.</summary>
    public float Value { get; set; }

    /// <summary>Whether changes are animated. A bar beside its own number moves at once, so that both say the same.</summary>
    public bool IsAnimated { get; set; } = true;

    public override void InternalRender(RenderContext context)
    {
        // A bar that wasn't shown for a while jumps to its value.
        _shown += (Math.Clamp(Value, 0, 1) - _shown) * (IsAnimated ? Ease.Share(Speed, (float)(_clock.Now - _seen)) : 1);
        _seen = _clock.Now;
        var place = ActualBounds;
        _track.Draw(context, place, Color.White);
        var width = (int)((place.Width - 2 * _edge) * _shown);
        if (width > 1) _fill.Draw(context, new(place.X + _edge, place.Y + _edge, width, place.Height - 2 * _edge), Color.White);
    }
}
