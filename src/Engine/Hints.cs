using Dorvane.Engine.Input;

namespace Dorvane.Engine;

/// <summary>The hint of the widget under the pointer. It only comes after the pointer has moved there, and not because something has opened below it.</summary>
/// <param name="getFront">Returns what the player looks at: the top window, or else the scene.</param>
sealed class Hints(Desktop desktop, Ui ui, GameInput input, Func<Widget> getFront)
{
    /// <summary>The position of the pointer when something opened, or at the last click. No new hint is shown until it moves.</summary>
    Point? _restsAt;
    string? _text;

    public void Hide() => desktop.HideTooltip();

    /// <summary>Shows none until the pointer moves.</summary>
    public void Rest()
    {
        Hide();
        _restsAt = input.Position;
    }

    /// <summary>Called in each frame.</summary>
    public void Update()
    {
        // What a click brings under the pointer isn't what the player wants explained.
        if (input.WasPressed && desktop.Tooltip is null) _restsAt = input.Position;
        // A click may have changed the text of an open hint.
        if (desktop.Tooltip?.Tag is not Widget widget || widget.Tooltip == _text) return;
        Hide();
        desktop.ShowTooltip(widget, Point.Zero);
    }

    public Widget Make(Widget widget)
    {
        if (input.Position == _restsAt) return new Panel();
        _restsAt = null;
        // Tags are for texts that are seen all the time.
        var hint = ui.Hint(TextMarkup.Plain(TextMarkup.Strip(widget.Tooltip)));
        var size = hint.Measure(Canvas.Bounds.Size);
        const int Below = 20, Reach = 100, Gap = 8;
        var (pointer, place) = (input.Position, widget.Place());
        var (left, top) = (Math.Min(pointer.X, Canvas.Width - Gap - size.X), pointer.Y + Below);
        // The hint stands below the button it describes, or above it at the lower edge, so that it doesn't hide its text.
        if (place.Bottom <= pointer.Y + Reach) top = Math.Max(top, place.Bottom + Gap);
        var above = Math.Max(place.Top, pointer.Y - Reach) - Gap - size.Y;
        // It is also placed above if it hides less there, such as the text of the next button.
        if (top + size.Y > Canvas.Height || above >= 0 && CountHidden(above) < CountHidden(top)) top = above;
        _text = widget.Tooltip;
        // The desktop uses the tag to remove the hint when the pointer leaves the widget.
        return new ShowLayer { Tag = widget }.Sized(Canvas.Width, Canvas.Height).With(hint.At(left, top));

        int CountHidden(int top) => FreePlace.CountHidden(getFront(), new(new(left, top), size));
    }
}
