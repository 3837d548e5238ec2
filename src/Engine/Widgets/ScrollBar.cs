using Myra.Graphics2D;

namespace Dorvane.Engine.Widgets;

/// <summary>Shows the position of a <see cref="Scroller"/>. The knob can be dragged, and a press beside it moves it there.</summary>
sealed class ScrollBar : Widget
{
    const int Thick = 18, Shortest = 48;

    readonly Scroller _scroller;
    readonly IBrush _track, _knob;

    /// <summary>Where the knob is held, measured from its start. Null if it isn't held.</summary>
    int? _grip;

    public ScrollBar(Scroller scroller, Frames frames)
    {
        (_scroller, _track, _knob, ZIndex) = (scroller, frames.ScrollTrack, frames.ScrollKnob, 1);
        if (scroller.IsHorizontal) this.Sized(scroller.Room, Thick).FromBottom();
        else this.Sized(Thick, scroller.Room).FromRight();
    }

    int Knob => Math.Max(Shortest, _scroller.Room * _scroller.Room / _scroller.Length);
    int Way => _scroller.Length - _scroller.Room;
    int Start => (int)((long)_scroller.Offset * (_scroller.Room - Knob) / Way);

    public override void OnTouchDown()
    {
        base.OnTouchDown();
        if (Touch is not { } touch) return;
        _grip = touch >= Start && touch < Start + Knob ? touch - Start : Knob / 2;
    }

    public override void InternalRender(RenderContext context)
    {
        if (Touch is not { } touch) _grip = null;
        else if (_grip is { } grip) _scroller.Offset = (touch - grip) * Way / (_scroller.Room - Knob);
        var place = ActualBounds;
        _track.Draw(context, place, Color.White);
        _knob.Draw(context, _scroller.IsHorizontal ? new(place.X + Start, place.Y, Knob, Thick) : new(place.X, place.Y + Start, Thick, Knob), Color.White);
    }

    /// <summary>Where the bar is pressed. While dragging, this can be beyond its ends.</summary>
    int? Touch => Desktop?.TouchPosition is not { } point ? null : _scroller.IsHorizontal ? ToLocal(point).X : ToLocal(point).Y;
}
