namespace Dorvane.Engine;

/// <summary>Finds a place for a temporary popup or message where it hides as little as possible.</summary>
static class FreePlace
{
    /// <summary>The steps between the places that are tried, down and aside, and their least distance from the upper edge and from the others.</summary>
    const int Step = 40, SideStep = 10, Edge = 12, SideEdge = 28;

    /// <summary>Widgets with a background that are lower than this count as a whole, such as bars and banners. In larger panels only the content counts.</summary>
    const int HighestBar = 120;

    /// <summary>The border of a larger panel. What lies across it would look misplaced.</summary>
    const int Border = 12;

    /// <summary>The place for this size that covers the least content and buttons, as near to the top and the middle as possible.</summary>
    public static Point Find(Widget below, Point size)
    {
        var taken = new List<Rectangle>();
        Collect(below, Canvas.Bounds, taken);
        var (best, least) = (default(Point), int.MaxValue);
        var middle = (Canvas.Width - size.X) / 2;
        for (var top = Edge; top + size.Y + SideEdge < Canvas.Height; top += Step)
            for (var aside = 0; aside <= Math.Max(0, middle - SideEdge); aside = aside > 0 ? -aside : SideStep - aside)
            {
                var place = new Rectangle(new(middle + aside, top), size);
                var distance = 8 * top + 4 * Math.Abs(aside);
                // Too far away to be better, even if it covers nothing.
                if (distance >= least) continue;
                var cost = distance + 4 * CountHidden(taken, place);
                if (cost < least) (best, least) = (place.Location, cost);
            }
        return best;
    }

    /// <summary>How many pixels of content and buttons a widget would cover in this place.</summary>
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

    /// <param name="widget">Searched with all its children.</param>
    /// <param name="view">The visible area; everything outside is ignored.</param>
    /// <param name="taken">Receives the areas.</param>
    static void Collect(Widget widget, Rectangle view, List<Rectangle> taken)
    {
        if (!widget.Visible) return;
        var children = widget.GetChildren(false);
        var isWhole = widget is Button || widget.Background is not null && widget.Bounds.Height < HighestBar || widget is not Panel && !children.Any();
        if (isWhole || widget.ClipToBounds) view = Rectangle.Intersect(view, widget.Place());
        if (isWhole)
        {
            taken.Add(view);
            return;
        }
        if (widget.Background is not null && widget.Place() is var place && place != Canvas.Bounds)
        {
            Rectangle[] sides =
            [
                place with { Width = Border }, place with { X = place.Right - Border, Width = Border },
                place with { Height = Border }, place with { Y = place.Bottom - Border, Height = Border },
            ];
            foreach (var side in sides) taken.Add(Rectangle.Intersect(side, view));
        }
        foreach (var child in children) Collect(child, view, taken);
    }
}
