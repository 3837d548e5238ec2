namespace Dorvane.Engine;

/// <summary>Looks for a place where something that comes for a moment hides least.</summary>
static class FreePlace
{
    /// <summary>From one place that is tried to the next, and how far all of them stay away from the edge.</summary>
    const int Step = 40, Edge = 12;

    /// <summary>Bars and banners, which are lower than this, count as a whole; of a large panel only what is in it.</summary>
    const int HighestBar = 120;

    /// <summary>Where something of this size covers least of what can be read or pressed, as near to the top and the middle as that allows.</summary>
    public static Point Find(Widget below, Point size)
    {
        var taken = new List<Rectangle>();
        Collect(below, Canvas.Bounds, taken);
        var (best, least) = (default(Point), int.MaxValue);
        var middle = (Canvas.Width - size.X) / 2;
        for (var top = Edge; top + size.Y + Edge < Canvas.Height; top += Step)
            for (var aside = 0; aside < middle; aside = aside > 0 ? -aside : Step - aside)
            {
                var place = new Rectangle(new(middle + aside, top), size);
                var cost = 8 * top + 4 * Math.Abs(aside) + 4 * CountHidden(taken, place);
                if (cost < least) (best, least) = (place.Location, cost);
            }
        return best;
    }

    /// <summary>How much of what can be read or pressed lies under this place, in pixels of the canvas.</summary>
    public static int CountHidden(Widget below, Rectangle place)
    {
        var taken = new List<Rectangle>();
        Collect(below, Canvas.Bounds, taken);
        return CountHidden(taken, place);
    }

    static int CountHidden(List<Rectangle> taken, Rectangle place)
    {
        var hidden = 0;
        foreach (var one in taken)
        {
            var covered = Rectangle.Intersect(one, place);
            hidden += covered.Width * covered.Height;
        }
        return hidden;
    }

    /// <param name="widget">With everything in it.</param>
    /// <param name="view">What lies outside can't be seen.</param>
    /// <param name="taken">Gets all places.</param>
    static void Collect(Widget widget, Rectangle view, List<Rectangle> taken)
    {
        if (!widget.Visible) return;
        var children = widget.GetChildren(false);
        var isWhole = widget is Button || widget.Background is not null && widget.Bounds.Height < HighestBar || widget is not Panel && !children.Any();
        if (isWhole || widget.ClipToBounds) view = Rectangle.Intersect(view, widget.Place());
        if (isWhole) taken.Add(view);
        else foreach (var child in children) Collect(child, view, taken);
    }
}
