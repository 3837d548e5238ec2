/*
 * Draws two marks of a blow, waves around a fist and a shoe print, computed from the time alone.
 * Effects.All does not take in this dictionary, so Effects.Find does not look here.
 */
using Dorvane.Art.Figures.Drawing;
using SkiaSharp;
using static Dorvane.Art.Effects.EffectBrush;

namespace Dorvane.Art.Effects;

/// <summary>What a blow leaves on a body for a moment. The blow goes to the right.</summary>
static class Marks
{
    static readonly SKColor White = Tones.Of(0xFFFDF2), Yellow = Tones.Of(0xFFD84A), Dust = Tones.Of(0xE8D8C0);

    public static readonly Dictionary<string, EffectSheet> All = new()
    {
        ["knuckles"] = Effects.Film(9, .34f, Knuckles, width: 160, height: 160),
        ["sole"] = Effects.Film(11, .5f, Sole, width: 160, height: 160),
    };

    /// <summary>The flesh gives way around a fist, in waves.</summary>
    static void Knuckles(EffectBrush brush, float time)
    {
        for (var wave = 0; wave < 2; wave++)
        {
            var own = Part(time, .12f + .16f * wave, .9f + .2f * wave);
            if (own is 0 or 1) continue;
            // Two arcs of 104 degrees face each other, and thin from 12 to 0 while their radius
            // grows from 26 to 66.
            foreach (var side in (float[])[0, 180]) brush.Crescent(new(10 * own, 0), 26 + 40 * Out(own), 12 * (1 - own), side - 52, side + 52, wave == 0 ? White : Yellow, 1);
        }
        brush.Ink(4, 0);
        if (time < .42f) brush.Star(default, 26 + 22 * Out(Part(time, 0, .2f)), .5f, 8, 12, White, Part(time, .16f, .42f));
        brush.Ink(4, 3);
    }

    /// <summary>A shoe leaves its print, and the dust falls off.</summary>
    static void Sole(EffectBrush brush, float time)
    {
        // Stamped from 1.1 down to .94 by time .2, held until .62, then shrunk. The window ends at
        // 1.02, so about .05 is left at time 1.
        var size = 1.1f - .16f * Out(Part(time, 0, .2f)) - .94f * Part(time, .62f, 1.02f);
        brush.Body("M-17 -8 C-21 -34 -14 -52 2 -52 C18 -52 21 -32 16 -8 Z", Dust, default, size, 68);
        brush.Body("M-14 4 L13 4 C16 20 13 32 0 32 C-13 32 -17 20 -14 4 Z", Dust, default, size, 68);
        brush.Ink(5, 4);
        // The sole points to -90 in its path, and the turn of 68 brings that to -22, the direction
        // along which the bars are placed.
        for (var bar = 0; bar < 3; bar++) brush.Body("M-10 -2 L10 -2 L10 2 L-10 2 Z", Inker.Ink, Around(-22, (14 + 12 * bar) * size), size, 68);
        brush.Ink(0, 0);
        for (var i = 0; i < 6; i++) brush.Ball(Around(i * 60 + 10, 30 + 34 * Out(time)) + new SKPoint(0, 22 * time * time), 6 * (1 - time), Dust);
        brush.Ink(3, 2);
    }
}
