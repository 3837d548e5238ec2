/*
 * Draws four large effects as vector shapes, worked out afresh from a time that runs from 0 to 1.
 * The table All pairs a sheet size with one of the private methods, which gets a brush and the
 * time. The methods store nothing between calls: they turn the time into how far a piece has come,
 * then draw from back to front, so later shapes cover earlier ones. Positions count from the
 * middle of the floor, and negative y goes up. An Ink setting holds for the shapes after it, so
 * moving a shape past an Ink call changes its look.
 */
using Dorvane.Art.Figures.Drawing;
using SkiaSharp;
using static Dorvane.Art.Effects.EffectBrush;

namespace Dorvane.Art.Effects;

/// <summary>Effects of ultimates that strike nobody. They stand on the floor and are taller than a fighter.</summary>
static class Wonders
{
    const int Width = 400, Height = 460;
    const float Floor = .93f;

    static readonly SKColor White = Tones.Of(0xFFFDF2);

    /// <summary>
    /// The drawing methods are private, so these keys, which are case-sensitive, are the way to
    /// reach them. Fury has a wider sheet because its outer blades lean far to the sides, while the
    /// magnet's pieces stay near the middle.
    /// </summary>
    public static readonly Dictionary<string, EffectSheet> All = new()
    {
        ["fortress"] = new(Width, Height, 13, 1, Floor, Fortress),
        ["rescue"] = new(Width, Height, 13, 1, Floor, Rescue) { Light = Tones.Of(0xFFE07A) },
        ["fury"] = new(460, Height, 13, 1, Floor, Fury) { Light = Tones.Of(0xFF5A3C) },
        ["magnet"] = new(300, Height, 15, 1.25f, Floor, Magnet) { Light = Tones.Of(0x8CD8FF) },
    };

    /// <summary>A castle rises out of the ground: a wall, and a tower with a flag at each end.</summary>
    static void Fortress(EffectBrush brush, float time)
    {
        const int rows = 5, stones = 5, rings = 6;
        SKColor bright = Tones.Of(0xA9BDF0), stone = Tones.Of(0x8296D6), dark = Tones.Of(0x6478BC), roof = Tones.Of(0xF0526A);
        // Starts to grow at .86. The glow, the stones and the towers are multiplied by 1 - sinks,
        // so they vanish together at the end.
        var sinks = Part(time, .86f, 1);
        brush.Glow(new(0, -170), 205 * Math.Min(1, time * 5) * (1 - sinks), Tones.Of(0x7CC4FF).WithAlpha(150));
        // The <= adds the battlements as a sixth row on top of the five rows of the wall.
        for (var row = 0; row <= rows; row++)
            for (var at = 0; at < stones; at++)
            {
                // The top row has gaps between the battlements.
                if (row == rows && at % 2 == 1) continue;
                // A row starts .035 after the one below it: the bottom row comes between .04 and
                // .16, the battlements between .215 and .335.
                var there = Out(Part(time, .04f + row * .035f, .16f + row * .035f)) * (1 - sinks);
                // Rows shift by 8 to the left and right in turn, so that their joints don't line
                // up. The battlements have no shift and stand at -66, 0 and 66. The term with 90
                // holds a small stone above its place, and it comes down as it grows. Chance gets
                // the number of the stone and not the time, which ties the colour to the stone.
                brush.Body("M-25 -14 C-25 -18 -23 -19 -19 -19 L19 -19 C23 -19 25 -18 25 -14 L25 14 C25 18 23 19 19 19 L-19 19 C-23 19 -25 18 -25 14 Z",
                    Chance(row * stones + at) > .6f ? bright : stone, new((at - (stones - 1) / 2f) * (row == rows ? 33 : 50) + (row == rows ? 0 : (row % 2 * 2 - 1) * 8), -16 - 38 * row - 90 * (1 - there)), there);
            }
        brush.Ink(4, 6);
        foreach (var side in (int[])[-1, 1])
        {
            var there = Out(Part(time, .1f, .32f)) * (1 - sinks);
            // The rings keep their full size and only move closer together while the tower is low,
            // so without this a pile of them would be left on the floor.
            if (there < .05f) continue;
            // The full height is 46 * 6 = 276. The shading, window, roof and flag are placed from
            // top, so they follow the tower up and down.
            var (x, top) = (side * 138, -46 * rings * there);
            // Each ring of the tower is round, so its lower edge is bent.
            for (var ring = 0; ring < rings; ring++)
                brush.Body("M-42 -46 C-20 -38 20 -38 42 -46 L42 0 C20 10 -20 10 -42 0 Z", ring % 2 == 0 ? stone : bright, new(x, -46 * ring * there), 1);
            brush.Ink(4, 0);
            brush.Body("M14 0 C26 -2 34 -4 42 -8 L42 270 C34 276 24 278 14 279 Z", dark.WithAlpha(120), new(x, top), there);
            brush.Ink(0, 0);
            brush.Body("M-8 22 L-8 -8 C-8 -20 8 -20 8 -8 L8 22 Z", Tones.Of(0xFFE07A), new(x, top + 74), there);
            brush.Body("M-54 4 C-24 14 24 14 54 4 L54 -22 L34 -18 L34 -6 L14 -3 L14 -14 L-14 -14 L-14 -3 L-34 -6 L-34 -18 L-54 -22 Z", bright, new(x, top), there);
            brush.Body("M-36 -8 C-14 0 14 0 36 -8 L0 -84 Z", roof, new(x, top - 8), there);
            brush.Ink(4, 5);
            var (pole, wave) = (top - 90 * there, 7 * MathF.Sin(time * 24 + side));
            // The invariant format keeps a point in the decimals; a culture that writes a comma
            // would spoil the numbers of the path.
            brush.Body(FormattableString.Invariant($"M0 0 C-16 {wave} -30 {-wave} -46 {9 + wave} C-30 {20 - wave} -16 {26 + wave} 0 27 Z"), Tones.Of(0xFFC63A), new(x, pole - 32 * there), there);
            brush.Streak(new(x, pole + 14), new(x, pole - 40 * there), 4.5f * there, White);
            brush.Ink(3.5f, 3);
        }
        for (var i = 0; i < 11; i++) brush.Ball(new((i - 5) * 33, 4 - 26 * time), (13 + 9 * Chance(i)) * Swell(Part(time, 0, .5f)), White);
        brush.Ink(3, 4);
    }

    /// <summary>Light from above, wings and a halo.</summary>
    static void Rescue(EffectBrush brush, float time)
    {
        // Full from .2 to .75, and 0 at both ends: at .1 it is .5, at .9 it is .4.
        var strength = Math.Min(1, time * 5) * Math.Min(1, (1 - time) * 4);
        brush.Glow(new(0, -190), 190 * strength, Tones.Of(0xFFE07A).WithAlpha(190));
        for (var i = 0; i < 7; i++) brush.Streak(new((i - 3) * 26, -425), new((i - 3) * 50, 10), 15 * strength * (.5f + .5f * Chance(i)), i % 2 == 0 ? White : Tones.Of(0xFFEFA8));
        brush.Ink(0, 0);
        var spread = Out(Part(time, .05f, .4f));
        foreach (var side in (int[])[-1, 1])
            for (var feather = 0; feather < 6; feather++)
            {
                // Folded feathers all point up at -64 degrees. With spread at 1 they fan out from
                // -64 to 46 degrees, and their length falls from 150 to 85.
                var angle = (-64 + feather * 22 * spread) * MathF.PI / 180;
                var root = new SKPoint(side * 26, -175 + feather * 9);
                brush.Streak(root, new(root.X + side * MathF.Cos(angle) * (150 - feather * 13) * spread, root.Y + MathF.Sin(angle) * (150 - feather * 13) * spread), 17 * strength, White);
            }
        brush.Ink(4, 5);
        brush.Crescent(new(0, -318 + 6 * MathF.Sin(time * 9)), 62, 15 * strength, 0, 359, Tones.Of(0xFFD04A), .3f);
        // The remainder sends a cross back to the bottom after a climb of 330, and the chance
        // added to the time keeps the crosses from climbing in a line.
        for (var i = 0; i < 8; i++)
            brush.Body("M-5 -15 H5 V-5 H15 V5 H5 V15 H-5 V5 H-15 V-5 H-5 Z", Tones.Of(0x7CF0A0),
                new((Chance(i) - .5f) * 300, -20 - 330 * ((time + Chance(i, 2)) % 1)), strength * (.7f + .6f * Chance(i, 3)));
        brush.Ink(3.5f, 0);
    }

    /// <summary>Blades of steel shoot up behind the body like a crown, red-hot at the root, and fire burns around it.</summary>
    static void Fury(EffectBrush brush, float time)
    {
        const int blades = 9, flames = 13;
        var (heat, gone) = (Math.Min(1, time * 6) * (1 - Part(time, .82f, 1)), Part(time, .8f, 1));
        brush.Glow(new(0, -170), 225 * heat, Tones.Of(0xFF4A2E).WithAlpha(215));
        brush.Glow(new(0, -4), 215 * heat, Tones.Of(0xFFB23A).WithAlpha(220), .12f);
        var burst = Part(time, .06f, .5f);
        brush.Ring(default, 60 + 140 * Out(burst), 16 * (1 - burst), Tones.Of(0xFFE07A), .11f);
        // The outer ones first, so that the longest in the middle is before all others.
        for (var i = blades - 1; i >= 0; i--)
        {
            // Turns 0, 1, 2, 3, 4 into 0, 1, -1, 2, -2: blade 0 is in the middle, and higher
            // numbers go outward on alternating sides.
            var side = (i + 1) / 2 * (i % 2 * 2 - 1);
            // The middle blade starts at .03, the outermost pair at .17.
            var start = .03f + .035f * Math.Abs(side);
            var own = Part(time, start, start + .16f);
            // It shoots a little too far, and springs back.
            var size = (1.38f - .15f * Math.Abs(side)) * (Out(own) + .16f * Swell(own)) * (1 - gone * gone);
            var (turn, root) = (side * (17 + 1.2f * MathF.Sin(time * 9)), new SKPoint(side * 9, -92));
            // The blade, its dark half and its hot root must share root, size and turn, or the
            // layers come apart.
            brush.Body("M-15 0 L-19 -142 L0 -214 L19 -142 L15 0 Z", Tones.Of(0xE8F0FF), root, size, turn);
            brush.Body("M0 0 L0 -214 L19 -142 L15 0 Z", Tones.Of(0x8C9CC8), root, size, turn);
            brush.Body("M-17 -74 L-15 0 L15 0 L17 -74 L8 -100 L0 -82 L-8 -104 Z", Tones.Of(0xFF7A2E), root, size, turn);
            brush.Ink(4.5f, 0);
        }
        for (var i = 0; i < flames; i++)
        {
            // Runs from -1 to 1 because the count is odd: flame 0 gives -6 / 6 and flame 12 gives
            // 6 / 6. Its square makes the outer flames larger and sets them higher.
            var along = (i - (flames - 1) / 2f) / (flames / 2);
            var lick = .82f + .22f * MathF.Sin(time * 34 + i * 2.3f);
            var size = (1 + .35f * along * along + .35f * Chance(i)) * lick * heat;
            var at = new SKPoint(along * 136, 8 - 14 * along * along);
            brush.Body("M-20 0 C-40 -34 -8 -52 -13 -98 C16 -76 8 -56 17 -48 C22 -56 20 -64 19 -70 C40 -38 32 -14 20 0 Z", i % 2 == 0 ? Tones.Of(0xF0413E) : Tones.Of(0xFF7A2E), at, size * 1.15f, along * 12);
            brush.Body("M-11 0 C-22 -20 -4 -30 -6 -56 C10 -42 20 -18 11 0 Z", Tones.Of(0xFFE07A), at, size * 1.15f, along * 12);
        }
        brush.Ink(4, 0);
        for (var i = 0; i < 16; i++)
        {
            // Sparks start at different points of the same climb. Their size goes through Swell,
            // so the jump from the top back to the bottom isn't seen.
            var own = (time * 1.6f + Chance(i)) % 1;
            brush.Star(new((Chance(i, 2) - .5f) * 360 * (1 - .3f * own), -30 - 350 * own), 13 * Swell(own) * heat, .34f, 4, i * 30, i % 3 == 0 ? White : Tones.Of(0xFFC93A));
        }
        brush.Ink(3, 0);
    }

    /// <summary>A giant magnet hangs over the body, and pulls up everything that is made of iron.</summary>
    static void Magnet(EffectBrush brush, float time)
    {
        SKColor steel = Tones.Of(0xD8E2F4), spark = Tones.Of(0x8CD8FF);
        var there = Out(Part(time, 0, .14f)) * (1 - MathF.Pow(Part(time, .84f, 1), 2));
        // The second term makes the magnet bulge for a moment as it arrives, beyond the size it
        // then keeps.
        var size = there + .14f * Swell(Part(time, .06f, .26f));
        var at = new SKPoint(4 * MathF.Sin(time * 70), -318 + 5 * MathF.Sin(time * 44));
        brush.Glow(new(0, -250), 145 * there, spark.WithAlpha(170));
        // The pull becomes narrower on its way up.
        for (var i = 0; i < 5; i++)
        {
            // The rings are a fifth of a climb apart, so they follow each other evenly.
            var own = (time * 2.4f + i / 5f) % 1;
            brush.Ring(new(0, -10 - 220 * own), 112 - 56 * own, 9 * Swell(own) * there, i % 2 == 0 ? White : spark, .24f);
        }
        for (var i = 0; i < 9; i++)
        {
            var own = (time * 1.7f + Chance(i)) % 1;
            brush.Body("M-11 0 L-6 -10 L6 -10 L11 0 L6 10 L-6 10 Z", i % 3 == 0 ? Tones.Of(0xFFC93A) : steel, new((Chance(i, 2) - .5f) * 210 * (1 - .6f * own), -10 - 220 * own), Swell(own) * there * 1.2f, 300 * own + 40 * i);
        }
        brush.Ink(3.5f, 3);
        brush.Body("M-84 0 C-84 -112 84 -112 84 0 L84 56 L36 56 L36 0 C36 -46 -36 -46 -36 0 L-36 56 L-84 56 Z", Tones.Of(0xF0413E), at, size);
        // The steel tips begin at 56, where the red legs end, so both shapes need the same place
        // and size.
        brush.Body("M-84 56 L-36 56 L-36 92 L-84 92 Z M36 56 L84 56 L84 92 L36 92 Z", steel, at, size);
        brush.Ink(5, 8);
        // Time is cut into fifteenths here, so a spark stays lit or dark for a whole step. The
        // sparks sit just below the tips and move apart with the size of the magnet.
        for (var i = 0; i < 2; i++)
            if (Chance((int)(time * 15), i) > .35f)
                brush.Body("M-4 0 L16 0 L8 26 L22 24 L-6 74 L2 38 L-12 40 Z", i == 0 ? White : Tones.Of(0xFFE07A), at + new SKPoint((i * 2 - 1) * 58 * size, 96 * size), there, i * 24 - 12);
        brush.Ink(3.5f, 0);
    }
}
