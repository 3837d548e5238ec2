using SkiaSharp;

namespace Dorvane.Art.Scenery;

/// <summary>One sheet of a battlefield's background. Its left and right edge fit together, so it can scroll for ever.</summary>
/// <param name="Name">bg, mg, road, fg or superFG, from the sky to what passes before the fighters.</param>
public sealed record BackdropLayer(string Name, Action<SKCanvas> Draw)
{
    /// <summary>A layer whose middle is drawn in one piece; the edges meet far to the side.</summary>
    public static BackdropLayer Centred(string name, Action<SKCanvas> draw, params IEnumerable<Lamp> lamps) => new(name, canvas =>
    {
        canvas.Translate(-Backdrop.Width / 2f, 0);
        draw(canvas);
    })
    { Lamps = [.. lamps.Select(lamp => lamp with { X = lamp.X - Backdrop.Width / 2f })] };

    public Lamp[] Lamps { get; private init; } = [];

    /// <summary>Not null when the layer is a single thing that crosses the place.</summary>
    public Passage? Passage { get; init; }

    /// <summary>Not null when the layer holds people who stand beside each other and watch.</summary>
    public Audience? Audience { get; init; }

    /// <summary>Letters that go out while a name is read before them.</summary>
    public bool IsWriting { get; init; }

    public SKBitmap Render()
    {
        var bitmap = Bitmaps.Create(Backdrop.Width, Backdrop.Height);
        using var canvas = new SKCanvas(bitmap);
        // What reaches over an edge comes in again at the other one.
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

/// <summary>The background of a battlefield, sky first.</summary>
public sealed record Backdrop(string Path, IReadOnlyList<BackdropLayer> Layers)
{
    /// <summary>Size of every layer, in pixels of the 1080-high canvas, with room for the camera around it.</summary>
    public const int Width = 2880, Height = 1200;

    /// <summary>Where the houses meet the pavement, and where the fighters' feet are.</summary>
    public const int Pavement = 740, Feet = 985;
}
