using SkiaSharp;

namespace Dorvane.Art.Scenery.City;

/// <summary>The whole city at night, seen from above, with a landmark for each of its ten districts.</summary>
public static class CityMap
{
    public const int Width = 1920, Height = 1080;

    /// <summary>The distance between two streets, and the built-up part of it, in squares.</summary>
    const float Pitch = 3, Built = 2.2f;

    /// <summary>The height of the houses in front of a landmark, in pixels.</summary>
    const int LowRoof = 30;

    static readonly SKColor Asphalt = new(0xFF1A1236), Pavement = new(0xFF33265E), Water = new(0xFF142A52);

    /// <summary>A district: the position of its landmark in blocks, the colours of its walls and lights, and its height.</summary>
    sealed record District(int U, int V, SKColor Wall, SKColor Light, int Tall, Action<Ground, float, float> Landmark);

    static readonly District[] Districts =
    [
        new(3, 8, new(0xFF5A3468), new(0xFFFFB45A), 46, Landmarks.Streets),
        new(6, 7, new(0xFF3E3E70), new(0xFFFFE0A0), 40, Landmarks.Station),
        new(7, 5, new(0xFF2E4A74), new(0xFF7AE8FF), 90, Landmarks.Containers),
        new(9, 4, new(0xFF64305A), new(0xFFFF7AB8), 50, Landmarks.Bar),
        new(7, 1, new(0xFF4A2A44), new(0xFFFF6A50), 44, Landmarks.Pit),
        new(5, 3, new(0xFF3A3A7C), new(0xFFFFF0B0), 56, Landmarks.Stadium),
        new(4, 5, new(0xFF2C4C48), new(0xFF9CFF6A), 42, Landmarks.Factory),
        new(1, 5, new(0xFF4C3A78), new(0xFFFFD27A), 120, Landmarks.Ring),
        new(2, 2, new(0xFF34407E), new(0xFF9AD8FF), 130, Landmarks.Tower),
        new(3, 0, new(0xFF6A3038), new(0xFFFFC860), 48, Landmarks.Palace),
    ];

    /// <summary>The middle of each district's landmark, in the order of the story.</summary>
    public static IReadOnlyList<SKPoint> Places { get; } = [.. Districts.Select(district => Ground.Place(district.U * Pitch + (Pitch + Built) / 2, district.V * Pitch + (Pitch + Built) / 2))];

    /// <param name="scale">Pixels per pixel of the canvas. A higher scale lets the camera come closer.</param>
    public static SKBitmap Render(float scale)
    {
        var bitmap = Bitmaps.Create((int)(Width * scale), (int)(Height * scale));
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(Asphalt);
        canvas.Scale(scale);
        using var brush = new Brush(canvas, 23);
        var ground = new Ground(brush);
        // From back to front, so that nearer buildings cover those behind them.
        for (var row = -10; row < 24; row++)
            for (var u = -14; u < 26; u++) Block(ground, u, row - u);
        brush.Fade(0, 0, Width, Height, new(14, 8, 44, 100), new(14, 8, 44, 0), new(14, 8, 44, 0), new(14, 8, 34, 90));
        return bitmap;
    }

    static void Block(Ground ground, int blockU, int blockV)
    {
        var (u, v) = (blockU * Pitch, blockV * Pitch);
        var middle = Ground.Place(u + Built / 2, v + Built / 2);
        if (middle.X is < -160 or > Width + 160 || middle.Y is < -80 or > Height + 220) return;
        foreach (var district in Districts)
        {
            var (du, dv) = (blockU - district.U, blockV - district.V);
            if (du is not (0 or 1) || dv is not (0 or 1)) continue;
            // A landmark takes four blocks, and is drawn together with the second row of them.
            if ((du, dv) != (1, 0)) return;
            ground.Plane(district.U * Pitch, district.V * Pitch, Pitch + Built, Pitch + Built, Pavement);
            district.Landmark(ground, district.U * Pitch, district.V * Pitch);
            return;
        }
        if (blockU - blockV > 7)
        {
            Sea(ground, u, v);
            return;
        }
        Traffic(ground, u, v);
        ground.Plane(u, v, Built, Built, Pavement);
        var near = Districts.MinBy(district => Math.Abs(district.U + .5f - blockU) + Math.Abs(district.V + .5f - blockV))!;
        Houses(ground, u + .08f, v + .08f, Built - .16f, near, isLow: Array.Exists(Districts, district => HidesLandmark(blockU - district.U, blockV - district.V)));
    }

    /// <summary>Whether a block is right in front of a landmark, whose place is 0 and 1.</summary>
    static bool HidesLandmark(int du, int dv) => Math.Max(du, dv) == 2 && Math.Min(du, dv) >= 0;

    /// <param name="isLow">Whether something behind has to stay visible.</param>
    static void Houses(Ground ground, float u, float v, float size, District district, bool isLow)
    {
        var brush = ground.Brush;
        if (brush.Chance(7))
        {
            Park(ground, u, v, size);
            return;
        }
        var split = size * brush.Roll(42, 60) / 100;
        foreach (var (du, dv, wide, deep) in ((float, float, float, float)[])[(0, 0, split, split), (split, 0, size - split, split), (0, split, split, size - split), (split, split, size - split, size - split)])
        {
            var height = 18 + brush.Roll(0, district.Tall);
            if (isLow) height = Math.Min(height, LowRoof);
            var wall = Brush.Mix(district.Wall, brush.Pick(new SKColor(0xFF2A2458), new SKColor(0xFF58407C), district.Wall), .4f);
            var (x, y, w, d) = (u + du + .05f, v + dv + .05f, wide - .1f, deep - .1f);
            ground.Box(x, y, w, d, height, wall);
            ground.Windows(x, y, w, d, height, district.Light, 38);
            if (brush.Chance(30)) ground.Box(x + w * .3f, y + d * .3f, w * .3f, d * .3f, 8, Brush.Mix(wall, Brush.Ink, .2f), from: height, line: 1.4f);
            if (height > 90) ground.Glow(x + w / 2, y + d / 2, height + 4, 9, new(0xFFFF4A50));
        }
    }

    static void Park(Ground ground, float u, float v, float size)
    {
        ground.Plane(u, v, size, size, new(0xFF1F4A44));
        for (var tree = 0; tree < 9; tree++)
        {
            var place = Ground.Place(u + .2f + tree % 3 * size * .33f, v + .2f + tree / 3 * size * .33f, 10);
            ground.Brush.Oval(place.X, place.Y, 13, 13, Brush.Ink);
            ground.Brush.Oval(place.X, place.Y, 11, 11, new(0xFF2E7A5C));
            ground.Brush.Oval(place.X - 3, place.Y - 4, 5, 5, new(0xFF58B07A));
        }
    }

    /// <summary>Lamps at the corner and headlights on both streets of a block.</summary>
    static void Traffic(Ground ground, float u, float v)
    {
        var brush = ground.Brush;
        var lane = (Pitch - Built) / 2;
        ground.Plane(u, v + Built + lane - .04f, Pitch, .08f, new(255, 186, 110, 90));
        ground.Plane(u + Built + lane - .04f, v, .08f, Pitch, new(255, 186, 110, 90));
        ground.Glow(u + Built + lane, v + Built + lane, 0, 60, new(255, 160, 70, 130));
        for (var car = 0; car < 3; car++)
        {
            var along = brush.Roll(0, 28) / 10f;
            var isComing = brush.Chance(50);
            var side = Built + lane + (isComing ? .2f : -.2f);
            var place = brush.Chance(50) ? Ground.Place(u + along, v + side) : Ground.Place(u + side, v + along);
            brush.Oval(place.X, place.Y, 4, 2.4f, isComing ? new(0xFFFFF2C8) : new(0xFFFF4A4A));
        }
    }

    static void Sea(Ground ground, float u, float v)
    {
        ground.Plane(u - .5f, v - .5f, Pitch + 1, Pitch + 1, Water);
        for (var wave = 0; wave < 3; wave++)
        {
            var place = Ground.Place(u + ground.Brush.Roll(0, 30) / 10f, v + ground.Brush.Roll(0, 30) / 10f);
            ground.Brush.Stroke(place.X - 14, place.Y, place.X + 14, place.Y, 2, new(0x703C78B8));
        }
    }
}
