namespace Dorvane.Engine;

/// <summary>The fixed coordinate space of all screens. It is scaled to fit a window of any size, with bars where the proportions differ.</summary>
public static class Canvas
{
    public const int Width = 1920, Height = 1080;

    /// <summary>Beyond this a screen looks no better, and its pictures would fill the memory.</summary>
    const float LargestScale = 2;

    public static readonly Rectangle Bounds = new(0, 0, Width, Height);

    /// <summary>Pixels drawn per pixel of the canvas. Letters and edges get finer in a large window, while everything keeps its place.</summary>
    public static float Scale { get; private set; } = 1;

    /// <summary>The scale at which pictures between widgets are drawn. It only has two steps, so that resizing the window doesn't redraw them all the time.</summary>
    public static int Detail => Scale > 1 ? 2 : 1;

    /// <summary>Transforms sprites from canvas coordinates to drawn pixels.</summary>
    public static Matrix Transform { get; private set; } = Matrix.Identity;

    /// <summary>The size of the canvas in drawn pixels.</summary>
    public static Point DrawnSize => new((int)MathF.Round(Width * Scale), (int)MathF.Round(Height * Scale));

    /// <summary>Sets the scale for a window of this size. It is static, because all games in a process share one window.</summary>
    public static void SuitWindow(Point window)
    {
        Scale = Math.Clamp(Math.Min(window.X / (float)Width, window.Y / (float)Height), 1, LargestScale);
        Transform = Matrix.CreateScale(Scale, Scale, 1);
    }

    /// <summary>The area of the window that the canvas takes.</summary>
    public static Rectangle Fit(Point window)
    {
        var scale = Math.Min(window.X / (float)Width, window.Y / (float)Height);
        var (width, height) = ((int)MathF.Round(Width * scale), (int)MathF.Round(Height * scale));
        return new((window.X - width) / 2, (window.Y - height) / 2, width, height);
    }

    /// <summary>Converts a point of the window to canvas coordinates.</summary>
    public static Point FromWindow(Point point, Point window)
    {
        var place = Fit(window);
        return place.Width == 0 ? point : new((point.X - place.X) * Width / place.Width, (point.Y - place.Y) * Height / place.Height);
    }
}
