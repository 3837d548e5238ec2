using System.Numerics;
using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.Wardrobe;
using SkiaSharp;

namespace Dorvane.Art.Figures.People;

/// <summary>The trail of a weapon, fist or foot in an attack.</summary>
sealed class Swoosh(FigureLook look, FigurePose pose)
{
    const float Start = .27f, Hit = FigureMotion.Hit, Gone = FigureMotion.Return;
    const int Steps = 9;

    /// <summary>The stripes of a trail, each from one part of its width to another: a fist tears the air in lines, a blade leaves a thin bright edge, a club sweeps all before it.</summary>
    static readonly Dictionary<BlowTool, (float From, float To, SKColor Colour)[]> Stripes = new()
    {
        [BlowTool.Fist] = [(0, .2f, Tones.Of(0xFFE08A).WithAlpha(200)), (.36f, .66f, SKColors.White.WithAlpha(225)), (.82f, 1, Tones.Of(0xFFE08A).WithAlpha(200))],
        [BlowTool.Foot] = [(0, 1, Tones.Of(0xFFD27A).WithAlpha(180)), (.5f, 1, SKColors.White.WithAlpha(215))],
        [BlowTool.Club] = [(0, 1, Tones.Of(0xFFB03C).WithAlpha(150)), (.3f, .9f, Tones.Of(0xFFF0C0).WithAlpha(215))],
        [BlowTool.Blade] = [(.5f, 1, Tones.Of(0x6FD0FF).WithAlpha(130)), (.84f, 1, SKColors.White.WithAlpha(240))],
    };

    /// <summary>The width of the trail of an empty hand or a foot.</summary>
    const float BareWidth = 74;

    public void Draw(Inker inker, float progress)
    {
        if (progress is <= Start + .02f or >= Gone) return;
        Skeleton from = At(Start), to = At(Hit);
        float Way(Func<Skeleton, (Vector2 Inner, Vector2 Outer)> tip) => Vector2.Distance(tip(from).Outer, tip(to).Outer);
        var (number, tip) = Tips().Index().MaxBy(one => Way(one.Item));
        if (Way(tip) < 90) return;

        // After the hit the trail gets shorter until it is gone.
        var head = MathF.Min(progress, Hit);
        var tail = progress < Hit ? Start : Start + (Hit - Start) * (progress - Hit) / (Gone - Hit);
        var edges = Enumerable.Range(0, Steps).Select(step => Line(tip, tail + (head - tail) * step / (Steps - 1f))).ToArray();
        Span<Vector2> corners = stackalloc Vector2[Steps * 2];
        foreach (var (start, end, colour) in Stripes[ToolOf(number)])
        {
            for (var i = 0; i < Steps; i++)
            {
                // The older the trail, the thinner.
                var (inner, outer) = (Vector2.Lerp(edges[i].Inner, edges[i].Outer, start), Vector2.Lerp(edges[i].Inner, edges[i].Outer, end));
                var (middle, width) = (Vector2.Lerp(inner, outer, .6f), .2f + .8f * i / (Steps - 1f));
                corners[i] = Vector2.Lerp(middle, outer, width);
                corners[^(i + 1)] = Vector2.Lerp(middle, inner, width);
            }
            inker.Trail(SurfaceShapes.Soft(corners), colour);
        }
    }

    /// <summary>The distance from the feet to the front end of the attack.</summary>
    public float Reach()
    {
        // Knuckles and toes reach further than the line that leaves the trail.
        const float Tip = 20;
        var hit = At(Hit);
        return Tips().Max(tip => MathF.Max(tip(hit).Inner.X, tip(hit).Outer.X)) + Tip;
    }

    /// <summary>What is ahead of everything else when the attack lands, and its way just before.</summary>
    public BlowPath Path()
    {
        const float Before = .06f;
        Skeleton hit = At(Hit), before = At(Hit - Before);
        var (number, tip) = Tips().Index().MaxBy(tip => tip.Item(hit).Outer.X);
        var way = tip(hit).Outer - tip(before).Outer;
        return new(ToolOf(number), MathF.Atan2(way.Y, way.X) * 180 / MathF.PI);
    }

    /// <param name="tip">Its number in <see cref="Tips"/>.</param>
    BlowTool ToolOf(int tip) => tip == 2 ? BlowTool.Foot
        : !look.Pieces.Any(piece => piece.Place == (tip == 0 ? Place.NearHand : Place.FarHand)) ? BlowTool.Fist
        : look.Style.Cuts ? BlowTool.Blade : BlowTool.Club;

    Func<Skeleton, (Vector2 Inner, Vector2 Outer)>[] Tips() =>
        [Edge(body => body.NearHand, Place.NearHand), Edge(body => body.FarHand, Place.FarHand), body => (body.FarFoot(18, -22), body.FarFoot(34, 18))];

    /// <summary>Across the way of a fist or foot, so that a straight punch leaves a trail as wide as a swing does.</summary>
    (Vector2 Inner, Vector2 Outer) Line(Func<Skeleton, (Vector2 Inner, Vector2 Outer)> tip, float progress)
    {
        var (inner, outer) = tip(At(progress));
        if (Vector2.Distance(inner, outer) > BareWidth) return (inner, outer);
        var way = Vector2.Normalize(tip(At(progress + .01f)).Outer - tip(At(progress - .01f)).Outer + new Vector2(.01f, 0));
        var (middle, side) = ((inner + outer) / 2, new Vector2(way.Y, -way.X) * (BareWidth / 2));
        return (middle - side, middle + side);
    }

    Skeleton At(float progress) => new(look.Build, look.Style.At(pose, progress));

    /// <summary>The edge of the held weapon, up to its farthest corner. Without a weapon, the width of the fist.</summary>
    Func<Skeleton, (Vector2, Vector2)> Edge(Func<Skeleton, Surface> hand, Place held)
    {
        var tip = look.Pieces.Where(piece => piece.Place == held).OfType<Patch>()
            .SelectMany(patch => patch.Shape.Chunk(2)).Select(point => new Vector2(point[0], point[1]))
            .Append(default).MaxBy(point => point.LengthSquared());
        return tip == default
            ? body => (hand(body)(14, -17), hand(body)(14, 17))
            : body => (hand(body)(tip.X * .3f, tip.Y * .3f), hand(body)(tip.X, tip.Y));
    }
}
