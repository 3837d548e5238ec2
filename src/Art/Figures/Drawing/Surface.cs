using System.Numerics;
using SkiaSharp;

namespace Dorvane.Art.Figures.Drawing;

/// <summary>Maps coordinates on a part of the body to the picture. Whatever is drawn on it bends and turns with the body.</summary>
delegate Vector2 Surface(float across, float along);

/// <summary>Shapes on a surface. Their corners are given as pairs of numbers.</summary>
static class SurfaceShapes
{
    /// <summary>A flat surface, rotated around its middle.</summary>
    public static Surface Turned(Vector2 middle, float radians, float size)
    {
        var (sin, cos) = MathF.SinCos(radians);
        return (x, y) => middle + new Vector2(x * cos - y * sin, x * sin + y * cos) * size;
    }

    /// <summary>A closed curve along its corners. A corner given twice is sharp.</summary>
    public static SKPath Soft(this Surface surface, params ReadOnlySpan<float> p)
    {
        Span<Vector2> corners = stackalloc Vector2[p.Length / 2];
        for (var i = 0; i < corners.Length; i++) corners[i] = surface(p[i * 2], p[i * 2 + 1]);
        return Soft(corners);
    }

    public static SKPath Soft(Span<Vector2> corners)
    {
        // All shapes get the same direction, because joined ones would otherwise cut holes into each other.
        var area = 0f;
        for (var i = 0; i < corners.Length; i++)
        {
            var next = corners[(i + 1) % corners.Length];
            area += corners[i].X * next.Y - next.X * corners[i].Y;
        }
        if (area < 0) corners.Reverse();
        using var path = new SKPathBuilder();
        path.MoveTo((corners[0] + corners[^1]) / 2);
        for (var i = 0; i < corners.Length; i++) path.QuadTo(corners[i], (corners[i] + corners[(i + 1) % corners.Length]) / 2);
        path.Close();
        return path.Detach();
    }

    /// <summary>Combines several shapes into one, with a common outline.</summary>
    public static SKPath Joined(params ReadOnlySpan<SKPath> shapes)
    {
        using var path = new SKPathBuilder();
        foreach (var shape in shapes)
        {
            path.AddPath(shape);
            shape.Dispose();
        }
        return path.Detach();
    }

    /// <summary>An open curve along its corners, from the first to the last.</summary>
    public static SKPath Line(this Surface surface, params ReadOnlySpan<float> p)
    {
        using var path = new SKPathBuilder();
        Vector2 Corner(ReadOnlySpan<float> q, int i) => surface(q[i * 2], q[i * 2 + 1]);
        path.MoveTo(Corner(p, 0));
        var last = p.Length / 2 - 1;
        for (var i = 1; i < last; i++) path.QuadTo(Corner(p, i), i == last - 1 ? Corner(p, last) : (Corner(p, i) + Corner(p, i + 1)) / 2);
        if (last == 1) path.LineTo(Corner(p, 1));
        return path.Detach();
    }

    /// <summary>A sleeve around a limb between two positions. <paramref name="loose"/> is its width relative to the limb.</summary>
    public static SKPath Band(this Surface limb, float from, float to, float loose = 1, float flare = 0, float tip = .04f)
    {
        const int steps = 9;
        Span<Vector2> corners = stackalloc Vector2[steps * 2 + 4];
        for (var i = 0; i < steps; i++)
        {
            var share = i / (steps - 1f);
            var along = from + (to - from) * share;
            var wide = loose + flare * share * share;
            corners[i + 1] = limb(wide, along);
            corners[corners.Length - 2 - i] = limb(-wide, along);
        }
        corners[0] = limb(loose * .6f, from - tip);
        corners[^1] = limb(-loose * .6f, from - tip);
        corners[steps + 1] = limb((loose + flare) * .6f, to + tip);
        corners[steps + 2] = limb(-(loose + flare) * .6f, to + tip);
        return Soft(corners);
    }

    public static SKPath Oval(this Surface surface, float x, float y, float wide, float high) => surface.Soft(
        x - wide, y - high * .55f, x - wide * .55f, y - high, x + wide * .55f, y - high, x + wide, y - high * .55f,
        x + wide, y + high * .55f, x + wide * .55f, y + high, x - wide * .55f, y + high, x - wide, y + high * .55f);
}
