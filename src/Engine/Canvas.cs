namespace Dorvane.Engine;

/// <summary>The picture that every screen is made for. A window of any size shows the whole of it, with bars where the shapes differ.</summary>
public static class Canvas
{
    public const int Width = 1920, Height = 1080;

    public static readonly Rectangle Bounds = new(0, 0, Width, Height);

    /// <summary>Where the canvas stands in a window.</summary>
    public static Rectangle Fit(Point window)
    {
        var scale = Math.Min(window.X / (float)Width, window.Y / (float)Height);
        var (width, height) = ((int)MathF.Round(Width * scale), (int)MathF.Round(Height * scale));
        return new((window.X - width) / 2, (window.Y - height) / 2, width, height);
    }

    /// <summary>A point of the window as the screens know it.</summary>
    public static Point FromWindow(Point point, Point window)
    {
        var place = Fit(window);
        return place.Width == 0 ? point : new((point.X - place.X) * Width / place.Width, (point.Y - place.Y) * Height / place.Height);
    }
}
