namespace Dorvane.Engine.Widgets;

/// <summary>Fluent methods for combining and placing widgets, so that a layout reads as one piece.</summary>
public static class Placing
{
    public static T With<T>(this T container, params ReadOnlySpan<Widget> parts) where T : Container
    {
        foreach (var part in parts) container.Widgets.Add(part);
        return container;
    }

    /// <summary>Places the widget relative to the upper left corner. The methods below can then change one of the two directions.</summary>
    public static T At<T>(this T widget, int left, int top) where T : Widget
    {
        (widget.HorizontalAlignment, widget.VerticalAlignment, widget.Left, widget.Top) = (HorizontalAlignment.Left, VerticalAlignment.Top, left, top);
        return widget;
    }

    public static T Sized<T>(this T widget, int width, int height) where T : Widget
    {
        (widget.Width, widget.Height) = (width, height);
        return widget;
    }

    /// <summary>Centres the widget horizontally.</summary>
    public static T Centered<T>(this T widget) where T : Widget
    {
        widget.HorizontalAlignment = HorizontalAlignment.Center;
        return widget;
    }

    /// <summary>Centres the widget vertically.</summary>
    public static T Middle<T>(this T widget) where T : Widget
    {
        widget.VerticalAlignment = VerticalAlignment.Center;
        return widget;
    }

    /// <summary>Places the widget at this distance from the right edge.</summary>
    public static T FromRight<T>(this T widget, int distance = 0) where T : Widget
    {
        (widget.HorizontalAlignment, widget.Left) = (HorizontalAlignment.Right, -distance);
        return widget;
    }

    /// <summary>Places the widget at this distance from the lower edge.</summary>
    public static T FromBottom<T>(this T widget, int distance = 0) where T : Widget
    {
        (widget.VerticalAlignment, widget.Top) = (VerticalAlignment.Bottom, -distance);
        return widget;
    }

    /// <summary>The area of a widget on the canvas.</summary>
    public static Rectangle Place(this Widget widget) => new(widget.PlaceOf(Vector2.Zero), widget.Bounds.Size);

    /// <summary>Converts a point of a widget to canvas coordinates.</summary>
    public static Point PlaceOf(this Widget widget, Vector2 point)
    {
        var drawn = widget.ToGlobal(point);
        return Vector2.Round(widget.Desktop?.ToLocal(drawn) ?? drawn).ToPoint();
    }
}
