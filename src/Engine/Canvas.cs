namespace Dorvane.Engine;

/// <summary>The picture that every screen is made for. A window of any size shows the whole of it, with bars where the shapes differ.</summary>
public static class Canvas
{
    public const int Width = 1920, Height = 1080;

    /// <summary>Nobody sees more on a screen that is larger still, and its pictures would fill the memory.</summary>
    const float LargestScale = 2;

    public static readonly Rectangle Bounds = new(0, 0, Width, Height);

    /// <summary>How many pixels are drawn for each one of the canvas. A large window shows finer letters and edges, and everything stays in its place.</summary>
    public static float Scale { get; private set; } = 1;

    /// <summary>How many pixels pictures between widgets have for each one of the canvas. Few steps, so that a window which is pulled larger draws them once.</summary>
    public static int Detail => Scale > 1 ? 2 : 1;

    /// <summary>Brings sprites from their places on the canvas to where they are drawn.</summary>
    public static Matrix Transform { get; private set; } = Matrix.Identity;

    /// <summary>The size in which the canvas is drawn.</summary>
    public static Point DrawnSize => new((int)MathF.Round(Width * Scale), (int)MathF.Round(Height * Scale));

    /// <summary>Draws as finely as a window of this size can show it. All games of a program have the same window.</summary>
    public static void SuitWindow(Point window)
    {
        Scale = Math.Clamp(Math.Min(window.X / (float)Width, window.Y / (float)Height), 1, LargestScale);
        Transform = Matrix.CreateScale(Scale, Scale, 1);
    }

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
