/*
 * Builds the layers of a night street from a Block, which supplies the seed, the colours and the
 * shop names. Layers lists the painters from the sky to the cables nearest the camera, with the
 * shared traffic layer between the kerb and those cables. Each painter here opens its own Brush
 * with the block's seed plus its own offset, and disposes it on leaving, so the painters share no
 * drawing state. They meet only through fixed heights, such as Backdrop.Pavement and the kerb at
 * 868, which must agree from one painter to the next.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery.Districts;

/// <summary>The differences between the blocks of the night streets.</summary>
sealed record Block(int Seed, SKColor SkyTop, SKColor SkyLow, SKColor Haze, SKColor[] Walls, string[] Shops);

/// <summary>The night street: skyline, shop fronts, pavement and what stands on it.</summary>
static partial class Street
{
    static readonly SKColor[] Tubes = [Pink, Mint, Gold, Cold, Orange, Violet];

    /// <summary>
    /// The seed does more than feed the brushes: it also sets the place of the moon and the first
    /// object on the pavement. Changing it therefore rearranges the block.
    /// </summary>
    public static readonly Block Market = new(3, C(0x0E0B2A), C(0x4A2468), C(0xC2527A), [C(0x3B2A63), C(0x4C2A58), C(0x2B3368), C(0x5A3050)],
        ["NOODLES", "GYM 24H", "PAWN", "RAMEN-YA", "TATTOO", "ARCADE", "RECORDS"]);
    public static readonly Block Docks = new(17, C(0x081428), C(0x1E3A66), C(0x3F8FA8), [C(0x243A5C), C(0x2E3155), C(0x1F4A5C), C(0x3A3460)],
        ["FISH & CO", "BAR", "LAUNDRY", "MOTEL", "BAIT", "DINER", "TOOLS"]);
    public static readonly Block Backstreet = new(41, C(0x120A22), C(0x5A2440), C(0xE0663C), [C(0x54283C), C(0x3C2450), C(0x5C3428), C(0x30284C)],
        ["CLUB 9", "PIZZA", "LIQUOR", "BOXING", "CHICKEN", "TAXI", "LOANS"]);

    /// <summary>
    /// The order of the list matters, because it runs from far to near. Each lambda captures the
    /// block, so one set of painters serves every street.
    /// </summary>
    public static BackdropLayer[] Layers(Block block) =>
    [
        new("bg", canvas => Sky(canvas, block)),
        new("mg", canvas => Houses(canvas, block)),
        new("road", canvas => Road(canvas, block)),
        new("fg", canvas => Kerb(canvas, block)),
        Passers.Traffic,
        new("superFG", canvas => Near(canvas, block)),
    ];

    static void Sky(SKCanvas canvas, Block block)
    {
        using var brush = new Brush(canvas, block.Seed);
        brush.Fade(0, 0, Backdrop.Width, Backdrop.Pavement + 20, block.SkyTop, block.SkyLow, block.Haze);
        for (var i = 0; i < 150; i++)
            brush.Oval(brush.Roll(0, Backdrop.Width), brush.Roll(0, 300), 1.5f, 1.5f, SKColors.White.WithAlpha((byte)brush.Roll(40, 190)));
        // The product is taken modulo 1400 before 700 is added, so a seed of zero or more gives
        // 700 to 2099. Seed 3 gives 793, 17 gives 1227 and 41 gives 1971.
        float moon = 700 + block.Seed * 31 % 1400;
        brush.Glow(moon, 180, 330, 330, C(0xFFE9C0).WithAlpha(90));
        brush.Oval(moon, 180, 74, 74, C(0xFFF1D0));
        brush.Oval(moon + 22, 160, 15, 13, C(0xF2D9AE));
        brush.Oval(moon - 24, 198, 20, 16, C(0xF2D9AE));
        brush.Oval(moon + 14, 214, 9, 8, C(0xF2D9AE));
        // Each cloud is four flat ovals set .32 of its width apart with a radius of .34, so they
        // overlap into one shape. Odd puffs sit 9 lower.
        for (var i = 0; i < 9; i++)
        {
            float x = brush.Roll(0, Backdrop.Width), y = brush.Roll(130, 420), wide = brush.Roll(110, 260);
            for (var puff = 0; puff < 4; puff++)
                brush.Oval(x + puff * wide * .32f, y + puff % 2 * 9, wide * .34f, 15, Brush.Mix(block.SkyLow, block.Haze, .35f).WithAlpha(70));
        }
        // Three rows of towers. Nearer ones are darker and have more lit windows.
        for (var row = 0; row < 3; row++)
        {
            var wall = Brush.Mix(Brush.Mix(block.SkyLow, block.Haze, .3f), block.SkyTop, .25f + row * .32f);
            for (var x = 0; x < Backdrop.Width;)
            {
                // Each row is 70 lower than the one behind it, so the far towers still show above
                // the near ones.
                int wide = brush.Roll(80, 190), high = brush.Roll(250, 560) - row * 70, top = Backdrop.Pavement - high;
                brush.Box(x, top, wide, high, wall);
                brush.Box(x, top, 8, high, Brush.Mix(wall, block.Haze, .25f));
                if (brush.Chance(35))
                {
                    brush.Stroke(x + wide / 2, top, x + wide / 2, top - 60, 4, wall);
                    brush.Glow(x + wide / 2, top - 60, 16, 16, C(0xFF3A4A).WithAlpha(220));
                }
                // The limits keep windows off the edges. A tower 80 wide gets columns at 16, 36
                // and 56, since 76 is past the limit of 62.
                for (var a = 16; a < wide - 18; a += 20)
                    for (var b = 18; b < high - 40; b += 28)
                        if (brush.Chance(22 + row * 8)) brush.Box(x + a, top + b, 9, 14, brush.Pick(Warm, Warm, WarmLow, Cold).WithAlpha((byte)(90 + row * 45)));
                // The smallest step is 80 - 8 = 72, so the loop always moves on and ends. A
                // negative roll lets neighbours overlap, and a positive one leaves a gap.
                x += wide + brush.Roll(-8, 30);
            }
        }
        // The haze ends at Pavement + 20, as the sky does, so both reach a little under the road
        // layer and leave no seam.
        brush.Fade(0, Backdrop.Pavement - 260, Backdrop.Width, 280, block.Haze.WithAlpha(0), block.Haze.WithAlpha(120));
    }

    static void Road(SKCanvas canvas, Block block)
    {
        using var brush = new Brush(canvas, block.Seed + 2);
        float kerb = 868, bottom = Backdrop.Height;
        var stone = Brush.Mix(C(0x59507E), block.SkyLow, .3f);
        brush.Fade(0, Backdrop.Pavement, Backdrop.Width, kerb - Backdrop.Pavement, Brush.Mix(stone, Warm, .25f), stone, Brush.Mix(stone, Brush.Ink, .18f));
        // Slabs in perspective, which get wider toward the viewer.
        for (var x = 0; x < Backdrop.Width; x += 96)
            brush.Stroke(x, Backdrop.Pavement + 2, x - 40, kerb, 3, Brush.Mix(stone, Brush.Ink, .4f));
        foreach (var y in (float[])[Backdrop.Pavement + 28, Backdrop.Pavement + 70])
            brush.Stroke(0, y, Backdrop.Width, y, 3, Brush.Mix(stone, Brush.Ink, .4f));
        brush.Box(0, Backdrop.Pavement, Backdrop.Width, 9, Brush.Ink.WithAlpha(120));
        brush.Box(0, kerb, Backdrop.Width, 24, Brush.Mix(stone, SKColors.White, .3f));
        // The dark face covers the lower half of the 24 high kerb stone, leaves 12 of light edge,
        // and ends at kerb + 28, just where the tar begins.
        brush.Box(0, kerb + 12, Backdrop.Width, 16, Brush.Mix(stone, Brush.Ink, .5f));

        var tar = Brush.Mix(C(0x2C2748), block.SkyTop, .25f);
        brush.Fade(0, kerb + 28, Backdrop.Width, bottom - kerb - 28, Brush.Mix(tar, block.Haze, .16f), tar, Brush.Mix(tar, Brush.Ink, .45f));
        // The last row has no details, because the camera repeats it when it looks lower.
        for (var i = 0; i < 420; i++)
            brush.Box(brush.Roll(0, Backdrop.Width), brush.Roll((int)kerb + 36, (int)bottom - 4), brush.Roll(3, 15),
                2, brush.Chance(50) ? SKColors.White.WithAlpha(13) : Brush.Ink.WithAlpha(60));

        // Reflections of shop lights on the wet road.
        for (var i = 0; i < 14; i++)
        {
            // Lights are spread evenly over the width and then moved by up to about 40, so they
            // look random without leaving large parts of the road dark.
            float x = i * Backdrop.Width / 14f + brush.Roll(-40, 40);
            brush.Glow(x, kerb + 110 + brush.Roll(0, 50), brush.Roll(38, 95), brush.Roll(100, 170), brush.Pick(Tubes).WithAlpha(66));
        }
        for (var i = 0; i < 5; i++)
        {
            float x = 260 + i * 576 + brush.Roll(-100, 100), y = brush.Roll(985, 1130), wide = brush.Roll(110, 210);
            brush.Oval(x, y, wide, wide * .15f, Brush.Mix(tar, block.SkyLow, .75f));
            brush.Oval(x + wide * .24f, y + 5, wide * .56f, wide * .08f, Brush.Mix(block.Haze, block.SkyLow, .4f).WithAlpha(150));
            brush.Stroke(x - wide * .5f, y - wide * .06f, x - wide * .1f, y - wide * .09f, 3, SKColors.White.WithAlpha(90));
        }
        // A dash is 170 long and repeats every 360, which leaves 190 between dashes. Its lower
        // corners are shifted left to give the slant.
        for (var x = 0; x < Backdrop.Width; x += 360)
            brush.Shape(C(0xE8C860).WithAlpha(150), 0, x, 1100, x + 170, 1100, x + 152, 1122, x - 22, 1122);
        brush.Oval(1500, 1030, 74, 15, Brush.Mix(tar, Brush.Ink, .55f));
        brush.Oval(1500, 1027, 66, 12, Brush.Mix(tar, SKColors.White, .13f));
        for (var i = -2; i <= 2; i++) brush.Box(1500 + i * 20 - 5, 1020, 9, 14, Brush.Mix(tar, Brush.Ink, .5f), 0, 3);
    }

    static void Kerb(SKCanvas canvas, Block block)
    {
        using var brush = new Brush(canvas, block.Seed + 3);
        float foot = 858;
        foreach (var x in (float[])[330, 1290, 2250]) Lamp(brush, x, foot);
        // Slots are 480 apart, and x falls 150 to 280 into its slot. The lamps stand at 330 in
        // theirs, so an anchor stays about 50 from a post. Wide objects can still reach it, and
        // they are painted in front.
        for (var i = 0; i < 6; i++)
        {
            float x = 90 + i * 480 + brush.Roll(60, 190);
            // The seed turns the cycle of five kinds. Seed 3 gives 3, 4, 0, 1, 2, 3: paper, bike,
            // hydrant, bin, crates, paper. With six slots, the first kind always returns in the
            // last one.
            switch ((i + block.Seed) % 5)
            {
                case 0: Hydrant(brush, x, foot); break;
                case 1: Bin(brush, x, foot); break;
                case 2: Crates(brush, x, foot); break;
                case 3: Paper(brush, x, foot); break;
                default: Bike(brush, x, foot); break;
            }
        }
    }

    static void Near(SKCanvas canvas, Block block)
    {
        using var brush = new Brush(canvas, block.Seed + 4);
        // Cables above the street and dark shapes close to the camera, which frame the fight.
        foreach (var (x, sag) in ((float, float)[])[(0, 76), (960, 54), (1920, 88)])
            using (var pen = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 6, Color = C(0x0E0920) })
            using (var builder = new SKPathBuilder())
            {
                builder.MoveTo(x, 26);
                // A quadratic curve passes halfway to its control point, so the control lies at
                // twice the sag to make the middle hang by exactly sag. Each cable ends where the
                // next one starts.
                builder.QuadTo(x + 480, 26 + sag * 2, x + 960, 26);
                using var cable = builder.Detach();
                canvas.DrawPath(cable, pen);
                for (var i = 1; i < 8; i++)
                {
                    var t = i / 8f;
                    // This is the same curve solved for t, so the bulbs follow the cable if both
                    // change together. With sag 76, the middle bulb has t = .5 and hangs from y =
                    // 26 + 76 = 102.
                    float bulbX = x + 960 * t, bulbY = 26 + 4 * sag * t * (1 - t);
                    brush.Glow(bulbX, bulbY + 15, 34, 34, brush.Pick(Warm, Warm, Pink, Mint).WithAlpha(190));
                    brush.Oval(bulbX, bulbY + 14, 7, 9, C(0xFFF2CC));
                }
            }
    }
}
