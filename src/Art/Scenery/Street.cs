/*
 * Paints a street at night from a Block, which supplies colours, shop names and a seed. Layers
 * binds the block to five painters, from the sky to the cables closest to the viewer, and each of
 * them makes its own brush on the canvas it gets. Houses sets seven fronts side by side through
 * House, which adds windows, perhaps a fire escape, and a shop at street level. Kerb picks from
 * the painters of street furniture. Within a painter later shapes cover earlier ones, so the order
 * of the calls is part of the picture.
 */
using SkiaSharp;

namespace Dorvane.Art.Scenery;

/// <summary>What makes one block of the night streets differ from the next.</summary>
sealed record Block(int Seed, SKColor SkyTop, SKColor SkyLow, SKColor Haze, SKColor[] Walls, string[] Shops);

/// <summary>The night street: skyline, shop fronts, pavement and what stands on it.</summary>
static class Street
{
    /// <summary>
    /// Sets the alpha byte to 255, so a colour can be written as plain RRGGBB; see-through ones are
    /// made with WithAlpha.
    /// </summary>
    static SKColor C(uint rgb) => new(0xFF000000 | rgb);

    static readonly SKColor Warm = C(0xFFCF7A), WarmLow = C(0xF08A4B), Cold = C(0x8FD8FF), Pink = C(0xFF4F9A), Mint = C(0x4CF0C0), Gold = C(0xFFD34D), Orange = C(0xFF7A3C), Violet = C(0xB47BFF);
    /// <summary>
    /// Houses walks through these in order and Road picks from them for its streaks, so a new tube
    /// colour shows up in both.
    /// </summary>
    static readonly SKColor[] Tubes = [Pink, Mint, Gold, Cold, Orange, Violet];

    /// <summary>
    /// A block needs a shop name for each of the seven widths in Houses, which indexes Shops
    /// directly. Walls may be shorter, because its index wraps around. The seed also sets the
    /// moon's place, the first sign colour and the first item at the kerb.
    /// </summary>
    public static readonly Block Market = new(3, C(0x0E0B2A), C(0x4A2468), C(0xC2527A), [C(0x3B2A63), C(0x4C2A58), C(0x2B3368), C(0x5A3050)], ["NOODLES", "GYM 24H", "PAWN", "RAMEN-YA", "TATTOO", "ARCADE", "RECORDS"]);
    public static readonly Block Docks = new(17, C(0x081428), C(0x1E3A66), C(0x3F8FA8), [C(0x243A5C), C(0x2E3155), C(0x1F4A5C), C(0x3A3460)], ["FISH & CO", "BAR", "LAUNDRY", "MOTEL", "BAIT", "DINER", "TOOLS"]);
    public static readonly Block Backstreet = new(41, C(0x120A22), C(0x5A2440), C(0xE0663C), [C(0x54283C), C(0x3C2450), C(0x5C3428), C(0x30284C)], ["CLUB 9", "PIZZA", "LIQUOR", "BOXING", "CHICKEN", "TAXI", "LOANS"]);

    /// <summary>
    /// The painters use Seed to Seed + 4 for their brushes, so rolls added to one layer leave the
    /// others as they are. Within a layer, an added roll changes those that follow it.
    /// </summary>
    public static BackdropLayer[] Layers(Block block) =>
    [
        new("bg", canvas => Sky(canvas, block)),
        new("mg", canvas => Houses(canvas, block)),
        new("road", canvas => Road(canvas, block)),
        new("fg", canvas => Kerb(canvas, block)),
        new("superFG", canvas => Near(canvas, block)),
    ];

    static void Sky(SKCanvas canvas, Block block)
    {
        using var brush = new Brush(canvas, block.Seed);
        brush.Fade(0, 0, Backdrop.Width, Backdrop.Pavement + 20, block.SkyTop, block.SkyLow, block.Haze);
        for (var i = 0; i < 150; i++)
            brush.Oval(brush.Roll(0, Backdrop.Width), brush.Roll(0, 300), 1.5f, 1.5f, SKColors.White.WithAlpha((byte)brush.Roll(40, 190)));
        // The product is taken before the remainder, so seeds from 0 up put the moon between 700
        // and 2099. Seed 3 gives 700 + 93 = 793, seed 17 gives 1227 and seed 41 gives 1971.
        float moon = 700 + block.Seed * 31 % 1400;
        brush.Glow(moon, 180, 330, 330, C(0xFFE9C0).WithAlpha(90));
        brush.Oval(moon, 180, 74, 74, C(0xFFF1D0));
        brush.Oval(moon + 22, 160, 15, 13, C(0xF2D9AE));
        brush.Oval(moon - 24, 198, 20, 16, C(0xF2D9AE));
        brush.Oval(moon + 14, 214, 9, 8, C(0xF2D9AE));
        // A cloud is four flat ovals. They advance by .32 of the width with a radius of .34, so
        // they overlap into one bank, and every second one sits 9 lower.
        for (var i = 0; i < 9; i++)
        {
            float x = brush.Roll(0, Backdrop.Width), y = brush.Roll(130, 420), wide = brush.Roll(110, 260);
            for (var puff = 0; puff < 4; puff++)
                brush.Oval(x + puff * wide * .32f, y + puff % 2 * 9, wide * .34f, 15, Brush.Mix(block.SkyLow, block.Haze, .35f).WithAlpha(70));
        }
        // Three rows of towers, each nearer one darker and with more light in it.
        for (var row = 0; row < 3; row++)
        {
            // The share of SkyTop grows from .25 to .57 and .89 over the rows.
            var wall = Brush.Mix(Brush.Mix(block.SkyLow, block.Haze, .3f), block.SkyTop, .25f + row * .32f);
            for (var x = 0; x < Backdrop.Width;)
            {
                // All three are whole numbers, as the window grid below counts in whole steps.
                // Each row is 70 lower than the one behind it, so the towers behind stay visible
                // above it.
                int wide = brush.Roll(80, 190), high = brush.Roll(250, 560) - row * 70, top = Backdrop.Pavement - high;
                brush.Box(x, top, wide, high, wall);
                brush.Box(x, top, 8, high, Brush.Mix(wall, block.Haze, .25f));
                if (brush.Chance(35))
                {
                    brush.Stroke(x + wide / 2, top, x + wide / 2, top - 60, 4, wall);
                    brush.Glow(x + wide / 2, top - 60, 16, 16, C(0xFF3A4A).WithAlpha(220));
                }
                // The limits keep the windows off the edges: the last column ends more than 9
                // before the right side, and the last row starts more than 40 above the foot.
                for (var a = 16; a < wide - 18; a += 20)
                    for (var b = 18; b < high - 40; b += 28)
                        if (brush.Chance(22 + row * 8)) brush.Box(x + a, top + b, 9, 14, brush.Pick(Warm, Warm, WarmLow, Cold).WithAlpha((byte)(90 + row * 45)));
                // The loop header has no step, so this alone ends the loop. With a width from 80
                // and a gap from -8, x grows by at least 72; a negative gap lets towers overlap.
                x += wide + brush.Roll(-8, 30);
            }
        }
        // Haze rises from nothing to 120 towards the feet of the towers. It ends 20 below the
        // pavement line, like the sky, so no gap opens where the road begins.
        brush.Fade(0, Backdrop.Pavement - 260, Backdrop.Width, 280, block.Haze.WithAlpha(0), block.Haze.WithAlpha(120));
    }

    static void Houses(SKCanvas canvas, Block block)
    {
        using var brush = new Brush(canvas, block.Seed + 1);
        // The widths add up to 2880. Kerb, with 6 steps of 480, and Near, with 3 spans of 960,
        // cover the same length.
        int[] widths = [430, 390, 440, 380, 420, 400, 420];
        float x = 0;
        for (var i = 0; i < widths.Length; i++)
        {
            // Sign colours move on by one per house, so neighbours differ. With seed 3 the first
            // house gets Tubes[3], which is Cold, and the seventh gets it again, as there are six
            // colours.
            House(brush, x, widths[i], brush.Roll(345, 600), block.Walls[i % block.Walls.Length], block.Shops[i], Tubes[(i + block.Seed) % Tubes.Length]);
            x += widths[i];
        }
    }

    static void House(Brush brush, float x, float wide, float high, SKColor wall, string shop, SKColor tube)
    {
        // Heights count upwards from the pavement line. The shop takes the lowest 235, and what is
        // left between top and shopTop belongs to the flats.
        float ground = Backdrop.Pavement, top = ground - high, shopTop = ground - 235;
        var shade = Brush.Mix(wall, Brush.Ink, .45f);
        var lit = Brush.Mix(wall, Warm, .22f);

        brush.Box(x + 3, top, wide - 6, high, wall, 5);
        brush.Box(x + 3, top, 26, high, lit);
        brush.Box(x + wide - 42, top, 39, high, shade);
        // Loose bricks stay above the shop, since they start at most 250 and end 243 over the
        // ground. The range also holds for the lowest house: 345 - 250 = 95, which is more than
        // 40.
        for (var i = 0; i < 34; i++)
            brush.Box(x + brush.Roll(30, (int)wide - 70), top + brush.Roll(40, (int)high - 250), brush.Roll(14, 30), 7, Brush.Mix(wall, shade, .4f));
        brush.Box(x - 5, top - 22, wide + 10, 26, shade, 5);
        brush.Box(x - 5, top - 22, wide + 10, 8, lit);

        // On the roof: a tank, a billboard or air vents.
        switch (brush.Roll(0, 3))
        {
            case 0:
                brush.Shape(shade, 4, x + 60, top - 22, x + 68, top - 60, x + 122, top - 60, x + 130, top - 22);
                brush.Box(x + 52, top - 128, 86, 72, Brush.Mix(wall, C(0x8A5638), .5f), 5, 6);
                brush.Shape(shade, 4, x + 46, top - 128, x + 95, top - 162, x + 144, top - 128);
                break;
            case 1:
                // The posts come before the board, which covers their upper ends by 4.
                brush.Stroke(x + wide * .5f, top - 20, x + wide * .5f, top - 50, 9, Brush.Ink);
                brush.Stroke(x + wide * .8f, top - 20, x + wide * .8f, top - 50, 9, Brush.Ink);
                brush.Box(x + wide * .4f, top - 138, wide * .5f, 92, Brush.Mix(tube, Brush.Ink, .72f), 6, 4);
                // The board spans .4 to .9 of the width, so its middle is at .65, and .44 keeps
                // the letters inside it.
                brush.Neon(brush.Pick("FIGHT NIGHT", "DORVANE", "KO COLA", "RADIO 9"), x + wide * .65f, top - 92, 46, tube, wide * .44f, true);
                break;
            default:
                brush.Box(x + wide * .55f, top - 62, 70, 42, shade, 5, 4);
                brush.Oval(x + wide * .55f + 35, top - 41, 15, 15, Brush.Ink);
                brush.Box(x + wide * .3f, top - 80, 20, 60, shade, 4);
                break;
        }

        // Flats over the shop.
        var columns = (int)((wide - 60) / 92);
        // Shares the space left over evenly between and beside the windows. A house 430 wide has 4
        // columns and gaps of (430 - 240) / 5 = 38, one 380 wide has 3 columns and gaps of 50.
        var gap = (wide - columns * 60) / (columns + 1);
        // A row is added only if its window ends more than 40 above the shop, that is while 128 +
        // floor * 118 < high - 275. A house 600 high gets two rows, one 500 high gets one, and one
        // of 403 or less gets none.
        for (var floor = 0; top + 44 + floor * 118 + 84 < shopTop - 40; floor++)
            for (var column = 0; column < columns; column++)
                Window(brush, x + gap + column * (60 + gap), top + 44 + floor * 118, wall, shade);

        // Platforms start at 130 and share the step of 118 with the windows, so each lies at the
        // height of a sill. On a house of 395 or less the start is not above the end, and nothing
        // is drawn.
        if (brush.Chance(45)) FireEscape(brush, x + wide - 150, top + 130, shopTop - 30);
        Shop(brush, x, wide, shopTop, shop, tube, shade, lit);
    }

    /// <summary>
    /// The pane is 60 by 78 in a frame that stands out by 6 on all sides. Whether it is lit is
    /// settled first, because the glow near the end depends on it too. Bars and sill come after the
    /// pane's contents, so they cross people, curtains and blinds.
    /// </summary>
    static void Window(Brush brush, float x, float y, SKColor wall, SKColor shade)
    {
        var bright = brush.Chance(58);
        brush.Box(x - 6, y - 6, 72, 90, shade, 3);
        if (!bright)
        {
            brush.Fade(x, y, 60, 78, C(0x1C1C40), C(0x34386A));
            brush.Shape(C(0x5560A0).WithAlpha(90), 0, x + 6, y + 60, x + 40, y, x + 54, y, x + 20, y + 60);
        }
        else
        {
            var glass = brush.Pick(Warm, Warm, WarmLow, C(0xFFE3A8), Cold);
            brush.Fade(x, y, 60, 78, Brush.Mix(glass, SKColors.White, .25f), Brush.Mix(glass, C(0x8A3A40), .45f));
            switch (brush.Roll(0, 4))
            {
                case 0: // Somebody looks out.
                    brush.Oval(x + 30, y + 38, 11, 12, Brush.Ink);
                    brush.Oval(x + 30, y + 78, 22, 29, Brush.Ink);
                    // The shoulders are the upper half of an oval that reaches down to y + 107.
                    // This box covers the half below the pane.
                    brush.Box(x, y + 78, 60, 34, shade);
                    break;
                case 1: // Curtains.
                    brush.Shape(Brush.Mix(glass, C(0xA8324A), .6f), 0, x, y, x + 24, y, x + 10, y + 78, x, y + 78);
                    brush.Shape(Brush.Mix(glass, C(0xA8324A), .6f), 0, x + 60, y, x + 36, y, x + 50, y + 78, x + 60, y + 78);
                    break;
                case 2: // A blind half down.
                    // The slats start at 0, 8, 16, 24 and 32 and end at 37, just short of half the
                    // pane.
                    for (var i = 0; i < 5; i++) brush.Box(x, y + i * 8, 60, 5, Brush.Mix(glass, shade, .5f));
                    break;
            }
        }
        brush.Box(x + 28, y, 4, 78, shade);
        brush.Box(x, y + 36, 60, 4, shade);
        brush.Box(x - 10, y + 80, 80, 10, Brush.Mix(wall, SKColors.White, .12f), 3);
        // The light spills over frame and wall, so it follows them.
        if (bright) brush.Glow(x + 30, y + 40, 85, 95, Warm.WithAlpha(34));
        if (brush.Chance(18))
        {
            brush.Box(x + 4, y + 50, 52, 30, C(0x9AA2C0), 3, 3);
            for (var i = 0; i < 4; i++) brush.Box(x + 9, y + 55 + i * 6, 30, 2, C(0x5A6288));
        }
    }

    /// <summary>
    /// Steps down from top in floors of 118 and stops before bottom. Nine bars, 16 apart, span the
    /// platform of 128.
    /// </summary>
    static void FireEscape(Brush brush, float x, float top, float bottom)
    {
        var iron = C(0x17102C);
        for (var y = top; y < bottom; y += 118)
        {
            brush.Box(x, y, 128, 8, iron);
            for (var i = 0; i <= 8; i++) brush.Stroke(x + i * 16, y, x + i * 16, y - 36, 3, iron);
            brush.Stroke(x, y - 36, x + 128, y - 36, 5, iron);
            // The same test as the loop makes for its next pass, so a ladder leads only to a
            // platform that will be drawn.
            if (y + 118 < bottom) brush.Stroke(x + 20, y, x + 108, y + 118, 7, iron);
        }
    }

    static void Shop(Brush brush, float x, float wide, float top, string name, SKColor tube, SKColor shade, SKColor lit)
    {
        float ground = Backdrop.Pavement, inside = x + 26, room = wide - 52;
        brush.Box(x + 3, top, wide - 6, ground - top, shade, 4);
        // Kept for the end of the method, where a closed shop throws no light on the pavement.
        var closed = brush.Chance(22);
        if (closed)
        {
            // A shutter with somebody's tag on it.
            brush.Box(inside, top + 62, room, ground - top - 62, C(0x5D6488), 4);
            for (var y = top + 70; y < ground; y += 13) brush.Box(inside, y, room, 4, C(0x444A6E));
            brush.Word(brush.Pick("ZAP!", "KIX", "RIOT", "9TH ST"), x + wide / 2, ground - 84, 92, tube.WithAlpha(210), room * .8f, true);
        }
        else
        {
            // The light ends 24 above the ground, level with the lower edge of the counter, so the
            // dark wall shows below as a plinth.
            brush.Fade(inside, top + 62, room, ground - top - 86, Brush.Mix(Warm, SKColors.White, .35f), Warm, WarmLow);
            // Shelves, lamps and guests as dark shapes against the light.
            var dark = C(0x7A3440);
            for (var i = 0; i < 3; i++)
            {
                // The lamps hang in the middle of three equal parts, at 1/6, 1/2 and 5/6 of the
                // room.
                var lamp = inside + room * (i + .5f) / 3;
                brush.Stroke(lamp, top + 62, lamp, top + 84, 3, dark);
                brush.Shape(dark, 0, lamp - 16, top + 98, lamp - 7, top + 82, lamp + 7, top + 82, lamp + 16, top + 98);
                brush.Glow(lamp, top + 100, 64, 52, C(0xFFF0C0).WithAlpha(120));
            }
            for (var i = 0; i < 4; i++)
            {
                // Place and size are rolled before the chance to skip, so a missing guest uses up
                // as many rolls as a present one and the next guest stays where he was.
                float guest = inside + 30 + i * room / 4.4f + brush.Roll(-10, 10), size = brush.Roll(13, 17);
                if (brush.Chance(30)) continue;
                brush.Oval(guest, ground - 104, size, size, dark.WithAlpha(200));
                brush.Oval(guest, ground - 58, size * 1.8f, 36, dark.WithAlpha(200));
            }
            // Drawn after the guests, so that it hides the lower part of their bodies.
            brush.Box(inside, ground - 62, room, 38, Brush.Mix(shade, C(0x8A4A30), .5f), 3);
            brush.Box(inside, ground - 66, room, 8, lit);
            // Posts at 1/3 and 2/3 split the front into three panes. The door takes .02 to .31 or
            // .69 to .98 of the room, so it fits into an outer pane and touches no post.
            for (var i = 1; i < 3; i++) brush.Box(inside + room * i / 3 - 4, top + 62, 8, ground - top - 62, shade);
            brush.Shape(SKColors.White.WithAlpha(38), 0, inside + 24, ground - 70, inside + 92, top + 62, inside + 128, top + 62, inside + 60, ground - 70);
            // The door.
            var door = inside + room * (brush.Chance(50) ? .02f : .69f);
            brush.Box(door, ground - 158, room * .29f, 158, Brush.Mix(shade, tube, .25f), 5);
            brush.Fade(door + 11, ground - 146, room * .29f - 22, 92, C(0xFFE8B0), WarmLow);
            brush.Oval(door + 16, ground - 40, 5, 5, Gold);
        }

        // Awning in two colours and the sign over it.
        float eaves = top + 58, stripes = 9, stripe = (wide - 8) / stripes;
        // Nine is odd, so both outer stripes have the colour of the sign.
        for (var i = 0; i < stripes; i++)
        {
            var cloth = i % 2 == 0 ? Brush.Mix(tube, Brush.Ink, .38f) : C(0xF3E6D8);
            float from = x + 4 + i * stripe;
            // The lower edge leans out from the middle stripe, by -8 at the left end and up to 10
            // at the right. The right corner is shifted by 2 more than the left, which is the
            // shift of the next stripe, so neighbours share an edge.
            brush.Shape(cloth, 3, from, eaves, from + stripe, eaves, from + stripe + (i - 4) * 2 + 2, eaves + 42, from + (i - 4) * 2, eaves + 42);
            brush.Oval(from + stripe / 2 + (i - 4) * 2 + 1, eaves + 42, stripe / 2, 9, cloth);
        }
        // The sign ends at top + 58, where the awning starts.
        brush.Box(x + 14, top - 26, wide - 28, 84, C(0x17102C), 5, 8);
        brush.Box(x + 20, top - 20, wide - 40, 72, Brush.Mix(tube, C(0x17102C), .84f), 0, 5);
        brush.Neon(name, x + wide / 2, top + 14, 66, tube, wide - 74);
        brush.Glow(x + wide / 2, top + 26, wide * .62f, 190, tube.WithAlpha(46));
        brush.Glow(x + wide / 2, ground - 60, wide * .6f, 130, Warm.WithAlpha(closed ? (byte)0 : (byte)50));
    }

    static void Road(SKCanvas canvas, Block block)
    {
        using var brush = new Brush(canvas, block.Seed + 2);
        // Kerb stone and tar are placed from kerb, and the figures in Kerb stand at 858, 10 above
        // it on the pavement.
        float kerb = 868, bottom = Backdrop.Height;
        var stone = Brush.Mix(C(0x59507E), block.SkyLow, .3f);
        brush.Fade(0, Backdrop.Pavement, Backdrop.Width, kerb - Backdrop.Pavement, Brush.Mix(stone, Warm, .25f), stone, Brush.Mix(stone, Brush.Ink, .18f));
        // Slabs run towards the viewer, so they widen on their way down.
        for (var x = 0; x < Backdrop.Width; x += 96)
            brush.Stroke(x, Backdrop.Pavement + 2, x - 40, kerb, 3, Brush.Mix(stone, Brush.Ink, .4f));
        foreach (var y in (float[])[Backdrop.Pavement + 28, Backdrop.Pavement + 70])
            brush.Stroke(0, y, Backdrop.Width, y, 3, Brush.Mix(stone, Brush.Ink, .4f));
        brush.Box(0, Backdrop.Pavement, Backdrop.Width, 9, Brush.Ink.WithAlpha(120));
        brush.Box(0, kerb, Backdrop.Width, 24, Brush.Mix(stone, SKColors.White, .3f));
        // Covers the lower half of the stone as its front face, so 12 of the lit top remain. It
        // ends at kerb + 28, where the tar begins.
        brush.Box(0, kerb + 12, Backdrop.Width, 16, Brush.Mix(stone, Brush.Ink, .5f));

        var tar = Brush.Mix(C(0x2C2748), block.SkyTop, .25f);
        brush.Fade(0, kerb + 28, Backdrop.Width, bottom - kerb - 28, Brush.Mix(tar, block.Haze, .16f), tar, Brush.Mix(tar, Brush.Ink, .45f));
        // The last row stays plain: the camera repeats it where it looks lower.
        for (var i = 0; i < 420; i++)
            brush.Box(brush.Roll(0, Backdrop.Width), brush.Roll((int)kerb + 36, (int)bottom - 4), brush.Roll(3, 15), 2, brush.Chance(50) ? SKColors.White.WithAlpha(13) : Brush.Ink.WithAlpha(60));

        // Shop lights lie on the wet road as long soft streaks.
        for (var i = 0; i < 14; i++)
        {
            // The float divisor keeps the steps exact when the width is no multiple of 14.
            float x = i * Backdrop.Width / 14f + brush.Roll(-40, 40);
            brush.Glow(x, kerb + 110 + brush.Roll(0, 50), brush.Roll(38, 95), brush.Roll(100, 170), brush.Pick(Tubes).WithAlpha(66));
        }
        for (var i = 0; i < 5; i++)
        {
            float x = 260 + i * 576 + brush.Roll(-100, 100), y = brush.Roll(985, 1130), wide = brush.Roll(110, 210);
            // Puddles are .15 as high as they are wide, which makes them lie flat. The reflection
            // reaches .24 + .56 = .8 of the radius to the right, so it stays within the water.
            brush.Oval(x, y, wide, wide * .15f, Brush.Mix(tar, block.SkyLow, .75f));
            brush.Oval(x + wide * .24f, y + 5, wide * .56f, wide * .08f, Brush.Mix(block.Haze, block.SkyLow, .4f).WithAlpha(150));
            brush.Stroke(x - wide * .5f, y - wide * .06f, x - wide * .1f, y - wide * .09f, 3, SKColors.White.WithAlpha(90));
        }
        for (var x = 0; x < Backdrop.Width; x += 360)
            brush.Shape(C(0xE8C860).WithAlpha(150), 0, x, 1100, x + 170, 1100, x + 152, 1122, x - 22, 1122);
        // The cover is a dark oval with a smaller, lighter one 3 higher, which leaves a thicker
        // rim at the front. Its five slots reach 45 to the side, within the radius of 66.
        brush.Oval(1500, 1030, 74, 15, Brush.Mix(tar, Brush.Ink, .55f));
        brush.Oval(1500, 1027, 66, 12, Brush.Mix(tar, SKColors.White, .13f));
        for (var i = -2; i <= 2; i++) brush.Box(1500 + i * 20 - 5, 1020, 9, 14, Brush.Mix(tar, Brush.Ink, .5f), 0, 3);
    }

    static void Kerb(SKCanvas canvas, Block block)
    {
        using var brush = new Brush(canvas, block.Seed + 3);
        float foot = 858;
        foreach (var x in (float[])[330, 1290, 2250]) Lamp(brush, x, foot);
        for (var i = 0; i < 6; i++)
        {
            // Items keep at least 480 - 130 = 350 between their centres, whatever is rolled.
            float x = 90 + i * 480 + brush.Roll(60, 190);
            // Walks through five kinds for six places, so the last place repeats the first kind.
            // Seed 3 starts with Paper, seed 17 with Crates and seed 41 with Bin.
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

    static void Lamp(Brush brush, float x, float foot)
    {
        var iron = C(0x2A2348);
        brush.Box(x - 18, foot - 34, 36, 34, iron, 5, 4);
        brush.Box(x - 7, foot - 560, 14, 530, iron, 5, 3);
        brush.Box(x - 7, foot - 560, 5, 530, C(0x5A4E8A), 0, 2);
        // Ink 20 wide below iron 10 wide leaves an outline of 5 along the arm.
        brush.Stroke(x, foot - 556, x + 84, foot - 582, 20, Brush.Ink);
        brush.Stroke(x, foot - 556, x + 84, foot - 582, 10, iron);
        brush.Shape(iron, 5, x + 62, foot - 590, x + 140, foot - 590, x + 150, foot - 566, x + 52, foot - 566);
        brush.Box(x + 60, foot - 566, 82, 12, C(0xFFF0C4), 0, 5);
        brush.Glow(x + 101, foot - 556, 180, 130, C(0xFFDFA0).WithAlpha(200));
        // The cone of light down to the pavement.
        using var cone = new SKPaint
        {
            IsAntialias = true,
            BlendMode = SKBlendMode.Plus,
            Shader = SKShader.CreateLinearGradient(new SKPoint(0, foot - 556), new SKPoint(0, foot + 40), [C(0xFFDFA0).WithAlpha(70), C(0xFFDFA0).WithAlpha(0)], SKShaderTileMode.Clamp),
        };
        // The cone widens from 78 at the head to 458 at the ground, both centred on x + 101 like
        // the glows. Its gradient ends at foot + 40 with alpha 0, so the lower edge can't be seen,
        // and the Plus blend adds light to what is there instead of covering it.
        using var builder = new SKPathBuilder();
        builder.MoveTo(x + 62, foot - 556);
        builder.LineTo(x + 140, foot - 556);
        builder.LineTo(x + 330, foot + 40);
        builder.LineTo(x - 128, foot + 40);
        builder.Close();
        using var path = builder.Detach();
        brush.Canvas.DrawPath(path, cone);
        brush.Glow(x + 101, foot + 14, 230, 34, C(0xFFDFA0).WithAlpha(90));
    }

    static void Hydrant(Brush brush, float x, float foot)
    {
        var red = C(0xD8433F);
        brush.Box(x - 24, foot - 12, 48, 12, red, 5, 3);
        brush.Box(x - 17, foot - 74, 34, 64, red, 5, 5);
        brush.Box(x + 4, foot - 74, 13, 64, C(0x96283A), 0, 4);
        brush.Box(x - 31, foot - 56, 62, 16, red, 4, 6);
        // The ink lies below a dome that is 6 narrower on each side and leaves an outline.
        brush.Oval(x, foot - 78, 24, 19, Brush.Ink);
        brush.Oval(x, foot - 77, 18, 14, red);
        brush.Oval(x - 6, foot - 82, 5, 4, C(0xFF9A8A));
    }

    static void Bin(Brush brush, float x, float foot)
    {
        var tin = C(0x6F7AA8);
        brush.Shape(tin, 5, x - 40, foot - 104, x + 40, foot - 104, x + 33, foot, x - 33, foot);
        // The ribs go from 15 apart at the top to 12.5 at the foot, about the taper of the bin
        // from 40 to 33.
        for (var i = -2; i <= 2; i++) brush.Stroke(x + i * 15, foot - 96, x + i * 12.5f, foot - 8, 5, C(0x454E7C));
        brush.Box(x - 47, foot - 118, 94, 16, C(0x8D98C4), 5, 6);
        brush.Shape(C(0x2E2650), 5, x - 30, foot - 118, x - 36, foot - 146, x - 6, foot - 158, x + 26, foot - 142, x + 30, foot - 118);
        brush.Stroke(x - 22, foot - 140, x - 8, foot - 150, 4, C(0x665C98));
    }

    static void Crates(Brush brush, float x, float foot)
    {
        // Two crates stand 4 apart and the third straddles the gap, 70 higher.
        foreach (var (dx, dy) in ((float, float)[])[(-58, 0), (20, 0), (-22, -70)])
        {
            brush.Box(x + dx, foot - 70 + dy, 74, 66, C(0xA8683C), 5, 3);
            brush.Box(x + dx, foot - 70 + dy, 74, 10, C(0xD08E54));
            brush.Stroke(x + dx + 7, foot - 54 + dy, x + dx + 67, foot - 12 + dy, 8, C(0x7A4528));
            brush.Box(x + dx, foot - 16 + dy, 74, 11, C(0x7A4528));
        }
    }

    static void Paper(Brush brush, float x, float foot)
    {
        brush.Box(x - 36, foot - 116, 72, 116, C(0x2F7FB8), 5, 6);
        brush.Box(x + 12, foot - 116, 24, 116, C(0x1F5688), 0, 4);
        brush.Box(x - 27, foot - 104, 54, 48, C(0xF4ECDC), 3, 3);
        brush.Word("NEWS", x, foot - 92, 22, C(0xC0392B));
        // The last line ends at foot - 61, inside the white sheet, which ends at foot - 56.
        for (var i = 0; i < 3; i++) brush.Box(x - 21, foot - 78 + i * 7, 42, 3, C(0x8A84A0));
        brush.Box(x - 20, foot - 40, 40, 6, Brush.Ink, 0, 3);
    }

    static void Bike(Brush brush, float x, float foot)
    {
        // One pen serves both rings of a wheel, so colour and width have to be set again before
        // each circle.
        using var pen = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke };
        foreach (var wheel in (float[])[x - 62, x + 62])
        {
            pen.Color = Brush.Ink;
            pen.StrokeWidth = 12;
            brush.Canvas.DrawCircle(wheel, foot - 44, 38, pen);
            pen.Color = C(0x7C86B4);
            pen.StrokeWidth = 3;
            brush.Canvas.DrawCircle(wheel, foot - 44, 37, pen);
            // Steps of 1.05 are close to a sixth of a full turn, so six spokes go round once.
            for (var spoke = 0; spoke < 6; spoke++)
                brush.Stroke(wheel, foot - 44, wheel + 36 * MathF.Cos(spoke * 1.05f), foot - 44 + 36 * MathF.Sin(spoke * 1.05f), 1.5f, C(0x7C86B4));
        }
        // The whole frame is drawn in ink and then again in colour. Tube by tube, the ink of one
        // would cut across the colour of another where they meet. The widths 15 and 7 leave 4 of
        // outline on each side.
        foreach (var (line, colour) in ((float, SKColor)[])[(15, Brush.Ink), (7, C(0xF0A03C))])
        {
            brush.Stroke(x - 62, foot - 44, x - 22, foot - 104, line, colour);
            brush.Stroke(x - 22, foot - 104, x + 42, foot - 104, line, colour);
            brush.Stroke(x - 22, foot - 104, x + 2, foot - 44, line, colour);
            brush.Stroke(x + 2, foot - 44, x + 42, foot - 104, line, colour);
            brush.Stroke(x + 62, foot - 44, x + 38, foot - 128, line, colour);
        }
        brush.Box(x - 44, foot - 122, 40, 11, C(0x3A2E58), 4, 5);
        brush.Stroke(x + 38, foot - 128, x + 18, foot - 134, 9, Brush.Ink);
    }

    static void Near(SKCanvas canvas, Block block)
    {
        using var brush = new Brush(canvas, block.Seed + 4);
        // Cables over the street and dark shapes close to the camera frame the fight.
        foreach (var (x, sag) in ((float, float)[])[(0, 76), (960, 54), (1920, 88)])
            using (var pen = new SKPaint { IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeWidth = 6, Color = C(0x0E0920) })
            using (var builder = new SKPathBuilder())
            {
                builder.MoveTo(x, 26);
                // A quadratic curve passes halfway between its ends and its control point, so the
                // control lies at twice the sag: with 76 it is at 178 and the cable hangs down to
                // 102.
                builder.QuadTo(x + 480, 26 + sag * 2, x + 960, 26);
                using var cable = builder.Detach();
                canvas.DrawPath(cable, pen);
                // Seven bulbs, 120 apart. The ends at 0 and 8 are left out, as the next cable
                // starts there.
                for (var i = 1; i < 8; i++)
                {
                    var t = i / 8f;
                    // The curve's own formula, so the bulbs hang on the cable: with sag 76 and t =
                    // .25, y is 26 + 4 * 76 * .1875 = 83. x grows evenly with t because the
                    // control point is in the middle.
                    float bulbX = x + 960 * t, bulbY = 26 + 4 * sag * t * (1 - t);
                    brush.Glow(bulbX, bulbY + 15, 34, 34, brush.Pick(Warm, Warm, Pink, Mint).WithAlpha(190));
                    brush.Oval(bulbX, bulbY + 14, 7, 9, C(0xFFF2CC));
                }
            }
    }
}
