/*
 * Turns positions on the city's ground into pixels and paints simple solids there, with Place as
 * the one projection behind them. The solids get their points from Place and hand flat shapes to
 * the shared brush, mostly through Shape. Nothing here sorts by depth: what is painted later
 * covers what is there, so callers work from the far corner, where u + v is small, to the near
 * one. Box and Windows are separate calls, and the windows have to follow their box.
 */
using SkiaSharp;

namespace Dorvane.Art.Scenery.City;

/// <summary>Draws solid objects on the city's ground in an isometric view: u runs down to the right, v down to the left, heights are in pixels.</summary>
sealed class Ground(Brush brush)
{
    /// <summary>Half the width and half the height of a ground square.</summary>
    const float Wide = 40, High = 20;

    /// <summary>The width of the dark outline.</summary>
    const float Outline = 2.4f;

    /// <summary>
    /// Lets landmarks paint in plain pixels with the same brush that draws the solids. Inside this
    /// class Brush.Ink and Brush.Mix still reach the static members of the type, because the
    /// property has the same name as its type.
    /// </summary>
    public Brush Brush => brush;

    /// <summary>
    /// One square along u moves 40 pixels right and 20 down, one along v 40 left and 20 down.
    /// Height is subtracted because y grows downwards: Place(3, 1, 10) gives (960 + 80, 80 - 10) =
    /// (1040, 70).
    /// </summary>
    public static SKPoint Place(float u, float v, float height = 0) => new(CityMap.Width / 2f + (u - v) * Wide, (u + v) * High - height);

    public void Plane(float u, float v, float du, float dv, SKColor colour, float line = 0, float height = 0) =>
        Quad(colour, line, Place(u, v, height), Place(u + du, v, height), Place(u + du, v + dv, height), Place(u, v + dv, height));

    /// <summary>A box for houses, walls and steps. Its left side is lighter than its right side.</summary>
    public void Box(float u, float v, float du, float dv, float height, SKColor wall, SKColor? roof = null, float from = 0, float line = Outline)
    {
        // The height counts from the underside, so a box of 22 standing at 40 ends at 62. The dark
        // silhouette goes first, and the three visible faces then cover its inside. The corner at
        // (u, v) appears only in the roof, since the box hides its foot.
        var (top, night) = (from + height, Brush.Ink);
        // The outline of the whole box.
        Shape(night, line, Place(u, v, top), Place(u + du, v, top), Place(u + du, v, from), Place(u + du, v + dv, from), Place(u, v + dv, from), Place(u, v + dv, top));
        Quad(wall, 0, Place(u, v + dv, top), Place(u + du, v + dv, top), Place(u + du, v + dv, from), Place(u, v + dv, from));
        Quad(Brush.Mix(wall, night, .42f), 0, Place(u + du, v + dv, top), Place(u + du, v, top), Place(u + du, v, from), Place(u + du, v + dv, from));
        Plane(u, v, du, dv, roof ?? Brush.Mix(wall, new(0xFFB9A6F0), .3f), 0, top);
    }

    /// <summary>Rows of windows on both sides of a box, some of them lit.</summary>
    public void Windows(float u, float v, float du, float dv, float height, SKColor light, int lit, float from = 0)
    {
        // Windows are gathered into two paths, so a box needs two draws however many windows it
        // has. Rows start 9 above the foot and follow every 13 while they stay below height - 8: a
        // height of 34 gives rows at 9 and 22, a height of 17 or less gives none.
        using var bright = new SKPathBuilder();
        using var dim = new SKPathBuilder();
        for (var z = from + 9; z < from + height - 8; z += 13)
        {
            for (var along = .16f; along < du - .2f; along += .3f) Add(Place(u + along, v + dv, z), Place(u + along + .15f, v + dv, z));
            for (var along = .16f; along < dv - .2f; along += .3f) Add(Place(u + du, v + along, z), Place(u + du, v + along + .15f, z));
        }
        using var brightPath = bright.Detach();
        using var dimPath = dim.Detach();
        brush.Shape(dimPath, Brush.Ink.WithAlpha(120), 0);
        brush.Shape(brightPath, light, 0);

        void Add(SKPoint left, SKPoint right) =>
            (brush.Chance(lit) ? bright : dim).AddPoly([left, right, new(right.X, right.Y - 7), new(left.X, left.Y - 7)], true);
    }

    /// <summary>A round tower, tank or chimney.</summary>
    public void Drum(float u, float v, float radius, float height, SKColor wall, SKColor roof, float from = 0)
    {
        var foot = Place(u, v, from);
        // A circle on the ground reaches about 1.41 (the root of 2) times its radius along the
        // diagonal that runs across the screen. Radius 1 becomes an oval with half axes of 56.4
        // and 28.2.
        var (wide, high) = (radius * Wide * 1.41f, radius * High * 1.41f);
        var canvas = brush.Canvas;
        using var paint = new SKPaint { IsAntialias = true, Color = Brush.Ink };
        // One paint serves both passes: plain ink, grown by the outline, then the gradient, which
        // replaces the colour. Swapping them would bury the wall under ink.
        Body(Outline);
        paint.Shader = SKShader.CreateLinearGradient(new(foot.X - wide, 0), new(foot.X + wide, 0), [Brush.Mix(wall, SKColors.White, .12f), wall, Brush.Mix(wall, Brush.Ink, .5f)], SKShaderTileMode.Clamp);
        Body(0);
        brush.Oval(foot.X, foot.Y - height, wide, high, roof);

        void Body(float more)
        {
            canvas.DrawOval(foot.X, foot.Y, wide + more, high + more, paint);
            canvas.DrawRect(foot.X - wide - more, foot.Y - height, 2 * (wide + more), height, paint);
            canvas.DrawOval(foot.X, foot.Y - height, wide + more, high + more, paint);
        }
    }

    /// <summary>A square roof of tiles, with lower slopes and corners that turn up, as on a pagoda.</summary>
    public void Pagoda(float u, float v, float size, float from, float height, SKColor tiles, SKColor ridge)
    {
        const int Tiles = 16, Steps = 8;
        const float Upturn = 11;
        var tip = Place(u + size / 2, v + size / 2, from + height);
        // The left, front and right corners; the back one is hidden. Each is lifted by Upturn, and
        // At lets the edge between them sag by up to 44 * .5 * .5 = 11, which brings its middle
        // back to the level of from.
        SKPoint[] corners = [Place(u, v + size, from + Upturn), Place(u + size, v + size, from + Upturn), Place(u + size, v, from + Upturn)];
        for (var side = 0; side < 2; side++)
        {
            var (left, right) = (corners[side], corners[side + 1]);
            var colour = side == 0 ? tiles : Brush.Mix(tiles, Brush.Ink, .34f);
            SKPoint At(float across, float down) => Slope(new(left.X + (right.X - left.X) * across, left.Y + (right.Y - left.Y) * across + Upturn * 4 * across * (1 - across)), down);
            Shape(colour, Outline, [tip, .. Range(Steps).Select(down => At(0, down)), .. Range(Tiles).Select(across => At(across, 1)), .. Range(Steps).Reverse().Select(down => At(1, down))]);
            var joint = Brush.Mix(colour, Brush.Ink, .36f);
            for (var tile = 1; tile < Tiles; tile++)
            {
                var across = tile / (float)Tiles;
                // Joints start at step 1, because fifteen lines meeting at the tip would merge
                // into a blot.
                for (var step = 1; step < Steps; step++) Line(joint, 1.5f, At(across, step / (float)Steps), At(across, (step + 1f) / Steps));
                var end = At(across, 1);
                brush.Oval(end.X, end.Y, 2.4f, 2.4f, ridge);
            }
        }
        // The dark strokes of all three corners come before the light ones, so that no outline
        // crosses another ridge where they meet at the tip.
        foreach (var (colour, width) in ((SKColor, float)[])[(Brush.Ink, 7.5f), (ridge, 4)])
            foreach (var corner in corners)
            {
                for (var step = 0; step < Steps; step++) Line(colour, width, Slope(corner, step / (float)Steps), Slope(corner, (step + 1f) / Steps));
                Line(colour, width, corner, new(corner.X + 5 * Math.Sign(corner.X - tip.X), corner.Y - 8));
            }

        static IEnumerable<float> Range(int steps) => Enumerable.Range(0, steps + 1).Select(step => step / (float)steps);

        // Steep at the top and almost flat at the edge.
        SKPoint Slope(SKPoint foot, float down) => new(tip.X + (foot.X - tip.X) * down, tip.Y + (foot.Y - tip.Y) * down + height * .9f * down * (1 - down));
    }

    public void Glow(float u, float v, float height, float size, SKColor colour)
    {
        var place = Place(u, v, height);
        brush.Glow(place.X, place.Y, size, size * .7f, colour);
    }

    public void Sign(string text, float u, float v, float height, float size, SKColor colour)
    {
        var place = Place(u, v, height);
        brush.Neon(text, place.X, place.Y, size, colour, slanted: true);
    }

    /// <summary>
    /// Takes pixels, not squares, so callers pass both ends through Place first.
    /// </summary>
    public void Line(SKColor colour, float width, SKPoint from, SKPoint to) => brush.Stroke(from.X, from.Y, to.X, to.Y, width, colour);

    void Quad(SKColor colour, float line, SKPoint a, SKPoint b, SKPoint c, SKPoint d) => Shape(colour, line, a, b, c, d);

    void Shape(SKColor colour, float line, params SKPoint[] corners)
    {
        using var builder = new SKPathBuilder();
        builder.AddPoly(corners, true);
        using var path = builder.Detach();
        brush.Shape(path, colour, line);
    }
}
