/*
 * Draws five looping or one-shot cloud and drop animations, keyed by name. Each entry gives
 * Effects.Film a callback that draws one frame around the origin for a time between 0 and 1. The
 * callbacks keep no state: position and size follow from the time and from Chance, which gives an
 * index the same number in every frame. Ball, Body and Streak only queue shapes in the brush, so
 * each callback ends with Ink, which paints and clears them; without it they would spill into the
 * next frame.
 */
using Dorvane.Art.Figures.Drawing;
using SkiaSharp;
using static Dorvane.Art.Effects.EffectBrush;

namespace Dorvane.Art.Effects;

/// <summary>Clouds and drops. Gas, smoke and dust are nearly white, so that the game can tint them.</summary>
static class Clouds
{
    static readonly SKColor Pale = Tones.Of(0xF4F0FF), Grey = Tones.Of(0xC9C2DE), Violet = Tones.Of(0xA45CF5), Lilac = Tones.Of(0xD9B4FF), Blood = Tones.Of(0xE3243C);

    /// <summary>A drop that hangs down from the origin.</summary>
    const string Drop = "M0 -20 C7 -6 14 2 14 11 A14 14 0 1 1 -14 11 C-14 2 -7 -6 0 -20 Z";

    /// <summary>
    /// Gas and smoke share Billow, where a negative rise moves up because y grows downwards. The
    /// light of poison repeats the value of Violet, so change both together.
    /// </summary>
    public static readonly Dictionary<string, EffectSheet> All = new()
    {
        ["gas"] = Effects.Film(16, .95f, (brush, time) => Billow(brush, time, 11, 74, 34, -26)),
        ["smoke"] = Effects.Film(14, .8f, (brush, time) => Billow(brush, time, 13, 92, 32, -44)),
        ["dust"] = Effects.Film(10, .45f, Dust, floor: .82f),
        ["poison"] = Effects.Film(14, .8f, Poison, light: 0xA45CF5),
        ["bleed"] = Effects.Film(13, .65f, Bleed),
    };

    static void Billow(EffectBrush brush, float time, int count, float far, float size, float rise)
    {
        for (var i = 0; i < count; i++)
        {
            // Starts by .22 at the latest and ends at .78 or later, so a puff's span is never
            // empty and Part never divides by zero.
            var own = Part(time, Chance(i, 1) * .22f, .78f + Chance(i, 2) * .22f);
            if (own is 0 or 1) continue;
            var place = Around(i * 360f / count + 40 * Chance(i), far * (.35f + .65f * Chance(i, 4)) * Out(own), .72f);
            // Puffs are cut away from below instead of fading out.
            brush.Ball(new(place.X, place.Y + rise * own), size * (.7f + .6f * Chance(i, 5)) * MathF.Sqrt(Swell(own * .94f + .04f)), i % 3 == 0 ? Grey : Pale);
        }
        brush.Ink(4.5f, 9);
    }

    /// <summary>
    /// Throws puffs right and left in turn; their centres end 76 to 116 from the middle and at most
    /// 34 above the origin.
    /// </summary>
    static void Dust(EffectBrush brush, float time)
    {
        for (var i = 0; i < 10; i++)
        {
            var side = i % 2 == 0 ? 1 : -1;
            var own = Part(time, Chance(i) * .15f, .75f + Chance(i, 2) * .25f);
            if (own is 0 or 1) continue;
            var x = side * (16 + (60 + 40 * Chance(i, 3)) * Out(own));
            brush.Ball(new(x, -8 - 26 * own * Chance(i, 4)), (11 + 9 * Chance(i, 5)) * Swell(own * .85f + .12f), i % 3 == 0 ? Grey : Pale, .8f);
        }
        brush.Ink(4, 6);
    }

    static void Poison(EffectBrush brush, float time)
    {
        // Glow paints at once, so it must come before Ink to lie behind the shapes.
        brush.Glow(new(0, 10), 112 * Swell(time), Violet.WithAlpha(120));
        for (var i = 0; i < 9; i++)
        {
            var own = Part(time, Chance(i) * .35f, .7f + Chance(i, 2) * .3f);
            if (own is 0 or 1) continue;
            // Keeps the middle free, so that the face stays visible.
            var x = i * 19 - 76f + MathF.Sign(i - 4) * 26;
            // Bubbles 1, 4 and 7 rise steadily from 60 to -70, while the drops speed up as they
            // fall, by own squared.
            if (i % 3 == 1) brush.Ball(new(x, 60 - 130 * own), 13 * Swell(own), Lilac);
            else brush.Body(Drop, Violet, new(x, -80 + 60 * Chance(i, 6) + 130 * own * own), (.7f + .5f * Chance(i, 3)) * MathF.Sqrt(Swell(own)));
        }
        brush.Ink(4, 5);
    }

    /// <summary>Three red scratches, and drops that fall from them.</summary>
    static void Bleed(EffectBrush brush, float time)
    {
        for (var i = 0; i < 3; i++)
        {
            // The scratches open one after another: the third grows from .1 to .35. All thin out
            // together from .55.
            var (x, cut) = (i * 34 - 34f, Out(Part(time, .05f * i, .25f + .05f * i)));
            var top = new SKPoint(x + 24, -62 + 8 * (i % 2));
            brush.Streak(top, new(top.X - 52 * cut, top.Y + 104 * cut), 10 * (1 - Part(time, .55f, .95f)), Blood);
        }
        for (var i = 0; i < 11; i++)
        {
            // Fans the drops over the upper half, 14 degrees apart from -160 to -20, before the
            // squared time pulls them down.
            var angle = -160 + 140f * i / 10;
            var far = Around(angle, (60 + 60 * Chance(i)) * Out(time));
            brush.Body(Drop, Blood, new(far.X, far.Y + 110 * time * time), (.4f + .5f * Chance(i, 2)) * (1 - time * time), angle + 90 + 90 * time * Math.Sign(far.X));
        }
        brush.Ink(3.5f, 4);
    }
}
