using SkiaSharp;

namespace Dorvane.Art.Scenery;

/// <summary>One layer of a place's background. Its left and right edges fit together, so it can scroll endlessly.</summary>
/// <param name="Name">bg, mg, road, fg or superFG: from the sky to what passes in front of the fighters.</param>
public sealed record BackdropLayer(string Name, Action<SKCanvas> Draw)
{
    /// <summary>A layer that is drawn around its middle, so that the seam is far away from it.</summary>
    public static BackdropLayer Centred(string name, Action<SKCanvas> draw, params IEnumerable<Lamp> lamps) => new(name, canvas =>
    {
        canvas.Translate(-Backdrop.Width / 2f, 0);
        draw(canvas);
    })
    { Lamps = [.. lamps.Select(lamp => lamp with { X = lamp.X - Backdrop.Width / 2f })] };

    public Lamp[] Lamps { get; private init; } = [];

    /// <summary>Set if the layer is a single thing that crosses the place.</summary>
    public Passage? Passage { get; init; }

    /// <summary>Set if the layer consists of spectators.</summary>
    public Audience? Audience { get; init; }

    public SKBitmap Render()
    {
        var bitmap = Bitmaps.Create(Backdrop.Width, Backdrop.Height);
        using var canvas = new SKCanvas(bitmap);
        // Repeats the drawing on both sides, so that parts beyond one edge appear at the other.
        foreach (var shift in (float[])[0, -Backdrop.Width, Backdrop.Width])
        {
            canvas.Save();
            canvas.Translate(shift, 0);
            Draw(canvas);
            canvas.Restore();
        }
        return bitmap;
    }
}

/// <summary>The background of a place, with its layers from back to front.</summary>
public sealed record Backdrop(string Path, IReadOnlyList<BackdropLayer> Layers)
{
    /// <summary>The size of each layer in pixels of the canvas, which is 1080 high. The rest is room for camera movements.</summary>
    public const int Width = 2880, Height = 1200;

    /// <summary>The row where houses meet the pavement, and that of the fighters' feet.</summary>
    public const int Pavement = 740, Feet = 985;
}
