using Dorvane.Art.Figures.Drawing;
using SkiaSharp;
using static Dorvane.Art.Effects.EffectBrush;

namespace Dorvane.Art.Effects;

/// <summary>Effects of ultimates for the own team. They stand on the floor and are taller than a fighter.</summary>
static class Wonders
{
    const int Width = 400, Height = 460;
    const float Floor = .93f;

    static readonly SKColor White = Tones.Of(0xFFFDF2);

    public static readonly Dictionary<string, EffectSheet> All = new()
    {
        ["fortress"] = new(Width, Height, 13, 1, Floor, Fortress),
        ["rescue"] = new(Width, Height, 13, 1, Floor, Rescue) { Light = Tones.Of(0xFFE07A) },
        ["fury"] = new(460, Height, 13, 1, Floor, Fury) { Light = Tones.Of(0xFF5A3C) },
    };

    /// <summary>A wall with battlements that is built up stone by stone.</summary>
    static void Fortress(EffectBrush brush, float time)
    {
        const int rows = 7, stones = 6;
        for (var row = 0; row < rows; row++)
            for (var stone = 0; stone < stones; stone++)
            {
                // The top row has gaps between the battlements.
                if (row == rows - 1 && stone % 2 == 1) continue;
                var there = Out(Part(time, row * .035f, row * .035f + .12f)) * (1 - Part(time, .86f - row * .01f, 1));
                if (there <= 0) continue;
                var x = (stone - (stones - 1) / 2f) * 58 + (row % 2 * 2 - 1) * 9;
                brush.Body("M-27 -18 L27 -18 L27 18 L-27 18 Z", Chance(row * stones + stone) > .6f ? Tones.Of(0x9FB4EA) : Tones.Of(0x7C92D2),
                    new(x, -14 - 38 * row - 120 * (1 - there)), there);
            }
        brush.Ink(4, 6);
        // Flags at both ends, once the wall is complete.
        foreach (var side in (int[])[-1, 1])
        {
            var there = Out(Part(time, .26f, .36f)) * (1 - Part(time, .84f, .92f));
            var (top, wave) = (-262 - 66 * there, 9 * MathF.Sin(time * 24 + side));
            brush.Streak(new(side * 116, -240), new(side * 116, top - 14), 6 * there, White);
            brush.Body(FormattableString.Invariant($"M0 0 C22 {wave} 40 {-wave} 64 {12 + wave} C40 {26 - wave} 22 {34 + wave} 0 36 Z"), Tones.Of(0xFFC63A), new(side * 116, top), there);
        }
        brush.Ink(3.5f, 4);
        for (var i = 0; i < 9; i++) brush.Ball(new((i - 4) * 42, 2 - 30 * time), (14 + 10 * Chance(i)) * Swell(Part(time, 0, .5f)), White);
        brush.Ink(3, 4);
    }

    /// <summary>Light from above, wings and a halo.</summary>
    static void Rescue(EffectBrush brush, float time)
    {
        var strength = Math.Min(1, time * 5) * Math.Min(1, (1 - time) * 4);
        brush.Glow(new(0, -190), 190 * strength, Tones.Of(0xFFE07A).WithAlpha(190));
        for (var i = 0; i < 7; i++) brush.Streak(new((i - 3) * 26, -425), new((i - 3) * 50, 10), 15 * strength * (.5f + .5f * Chance(i)), i % 2 == 0 ? White : Tones.Of(0xFFEFA8));
        brush.Ink(0, 0);
        var spread = Out(Part(time, .05f, .4f));
        foreach (var side in (int[])[-1, 1])
            for (var feather = 0; feather < 6; feather++)
            {
                var angle = (-64 + feather * 22 * spread) * MathF.PI / 180;
                var root = new SKPoint(side * 26, -175 + feather * 9);
                brush.Streak(root, new(root.X + side * MathF.Cos(angle) * (150 - feather * 13) * spread, root.Y + MathF.Sin(angle) * (150 - feather * 13) * spread), 17 * strength, White);
            }
        brush.Ink(4, 5);
        brush.Crescent(new(0, -318 + 6 * MathF.Sin(time * 9)), 62, 15 * strength, 0, 359, Tones.Of(0xFFD04A), .3f);
        for (var i = 0; i < 8; i++)
            brush.Body("M-5 -15 H5 V-5 H15 V5 H5 V15 H-5 V5 H-15 V-5 H-5 Z", Tones.Of(0x7CF0A0),
                new((Chance(i) - .5f) * 300, -20 - 330 * ((time + Chance(i, 2)) % 1)), strength * (.7f + .6f * Chance(i, 3)));
        brush.Ink(3.5f, 0);
    }

    /// <summary>Pieces of steel fly in from all sides, close around the body and glow.</summary>
    static void Fury(EffectBrush brush, float time)
    {
        var (closed, heat) = (Out(Part(time, 0, .38f)), Swell(Part(time, .3f, 1)));
        brush.Glow(new(0, -160), 190 * heat, Tones.Of(0xFF4A2E).WithAlpha(200));
        for (var i = 0; i < 11; i++)
        {
            var x = (i - 5) * 31;
            brush.Streak(new(x, 6), new(x * 1.15f, -(170 + 230 * Chance(i)) * heat), 20 * heat, i % 2 == 0 ? Tones.Of(0xFF8A2E) : Tones.Of(0xF0413E));
        }
        brush.Ink(4, 0);
        for (var i = 0; i < 16; i++)
        {
            var far = Around(i * 22.5f + 130 * closed, 200 - 92 * closed, 1.15f);
            brush.Body("M-24 -15 L18 -19 L26 8 L-6 20 L-26 10 Z", Tones.Mix(Tones.Of(0xB8C4E0), Tones.Of(0xFF9A4A), heat * .4f), new(far.X, far.Y * .8f - 190), 1 - Part(time, .82f, 1), i * 37 + 200 * closed);
        }
        brush.Ink(4.5f, 6);
    }
}
