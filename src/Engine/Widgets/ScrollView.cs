/*
 * Scrolls a single widget by arranging it at its full length and shifting it by a negative Left or
 * Top. Each arrangement measures the content and reports a changed length to Scroller, which then
 * limits the offset and calls Place.
 */
namespace Dorvane.Engine.Widgets;

/// <summary>Makes any widget scrollable.</summary>
public sealed class ScrollView : Scroller
{
    const int Endless = 1 << 20;

    readonly Widget _content;

    public ScrollView(Ui ui, Widget content, int width, int height, bool isHorizontal = false) : base(ui, width, height, isHorizontal)
    {
        _content = content;
        Widgets.Insert(0, content);
    }

    protected override void InternalArrange()
    {
        var place = ActualBounds;
        Bar.Arrange(place);
        var length = Measure(place.Size);
        // Content that is too long is measured again beside the bar, for example at 276 instead of
        // 300, because narrower text can wrap into more lines.
        if (length > Room) length = Measure(place.Size -= IsHorizontal ? new(0, BarRoom) : new(BarRoom, 0));
        // The content gets its full length, not just that of the visible part.
        if (IsHorizontal) place.Width = Math.Max(length, Room);
        else place.Height = Math.Max(length, Room);
        _content.Arrange(place);
        if (length != Length) Resize(length);

        int Measure(Point room) => IsHorizontal ? _content.Measure(new(Endless, room.Y)).X : _content.Measure(new(room.X, Endless)).Y;
    }

    protected override void Place(int offset) => (_content.Left, _content.Top) = IsHorizontal ? (-offset, 0) : (0, -offset);
}
