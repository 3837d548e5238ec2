/*
 * Builds a street front of seven houses, each with flats above a shop. Houses walks from left to
 * right and gives each house its width, a random height, a wall colour, a shop name and a neon
 * colour. House paints the wall and roof, then calls Window for each flat, sometimes FireEscape,
 * and Shop last. All of them draw with one brush, which also makes the random choices. Heights are
 * measured upwards from Backdrop.Pavement, so the houses share one ground line however tall they
 * are.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery.Districts;

// Houses with their windows and shops
static partial class Street
{
    static void Houses(SKCanvas canvas, Block block)
    {
        using var brush = new Brush(canvas, block.Seed + 1);
        // The widths add up to 2880. A change to one must be made up by another, or the row gets
        // longer or shorter.
        int[] widths = [430, 390, 440, 380, 420, 400, 420];
        float x = 0;
        for (var i = 0; i < widths.Length; i++)
        {
            // Walls and Tubes wrap round, so they may be short but not empty, while Shops needs an
            // entry for each house. The sum i + block.Seed must not be negative, because the
            // remainder keeps the sign and would give a negative index.
            House(brush, x, widths[i], brush.Roll(345, 600), block.Walls[i % block.Walls.Length], block.Shops[i], Tubes[(i + block.Seed) % Tubes.Length]);
            x += widths[i];
        }
    }

    static void House(Brush brush, float x, float wide, float high, SKColor wall, string shop, SKColor tube)
    {
        // The shop takes the lowest 235 of the wall, and the flats share what is left above it.
        float ground = Backdrop.Pavement, top = ground - high, shopTop = ground - 235;
        var shade = Brush.Mix(wall, Brush.Ink, .45f);
        var lit = Brush.Mix(wall, Warm, .22f);

        brush.Box(x + 3, top, wide - 6, high, wall, 5);
        // The bright strip on the left and the dark one on the right make the light come from the
        // left.
        brush.Box(x + 3, top, 26, high, lit);
        brush.Box(x + wide - 42, top, 39, high, shade);
        // The bricks start no lower than about 250 above the pavement, so they stay above the
        // shop. The least height, 345, still leaves a range of 40 to 95.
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
                // The posts reach 4 under the lower edge of the billboard, which is painted over
                // them.
                brush.Stroke(x + wide * .5f, top - 20, x + wide * .5f, top - 50, 9, Brush.Ink);
                brush.Stroke(x + wide * .8f, top - 20, x + wide * .8f, top - 50, 9, Brush.Ink);
                brush.Box(x + wide * .4f, top - 138, wide * .5f, 92, Brush.Mix(tube, Brush.Ink, .72f), 6, 4);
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
        var gap = (wide - columns * 60) / (columns + 1);
        // A floor is added only if it ends more than 40 above the shop. A height of 600 gives two
        // floors, and one of 403 or less gives none.
        for (var floor = 0; top + 44 + floor * 118 + 84 < shopTop - 40; floor++)
            for (var column = 0; column < columns; column++)
                Window(brush, x + gap + column * (60 + gap), top + 44 + floor * 118, wall, shade);

        // The start of top + 130 puts the first landing at the sill of the top floor. On a low
        // house the start lies below the end, and nothing is drawn.
        if (brush.Chance(45)) FireEscape(brush, x + wide - 150, top + 130, shopTop - 30);
        // The shop comes last because its sign rises 26 above shopTop, over the wall.
        Shop(brush, x, wide, shopTop, shop, tube, shade, lit);
    }

    static void Window(Brush brush, float x, float y, SKColor wall, SKColor shade)
    {
        // Decided once and kept, because the glow further down must match the pane.
        var bright = brush.Chance(58);
        brush.Box(x - 6, y - 6, 72, 90, shade, 3);
        if (!bright)
        {
            brush.Fade(x, y, 60, 78, C(0x1C1C40), C(0x34386A));
            brush.Shape(C(0x5560A0).WithAlpha(90), 0, x + 6, y + 60, x + 40, y, x + 54, y, x + 20, y + 60);
        }
        else
        {
            // Warm is listed twice to give it more weight among the colours.
            var glass = brush.Pick(Warm, Warm, WarmLow, C(0xFFE3A8), Cold);
            brush.Fade(x, y, 60, 78, Brush.Mix(glass, SKColors.White, .25f), Brush.Mix(glass, C(0x8A3A40), .45f));
            // A roll that matches none of the cases leaves the lit room empty.
            switch (brush.Roll(0, 4))
            {
                case 0: // A person at the window.
                    brush.Canvas.Save();
                    // The clip keeps the figure inside the pane, and the Restore after it frees
                    // the canvas for the frame.
                    brush.Canvas.ClipRect(SKRect.Create(x, y, 60, 78));
                    brush.Person(x + 30, y + 40, 15, Brush.Ink);
                    brush.Canvas.Restore();
                    break;
                case 1: // Curtains.
                    brush.Shape(Brush.Mix(glass, C(0xA8324A), .6f), 0, x, y, x + 24, y, x + 10, y + 78, x, y + 78);
                    brush.Shape(Brush.Mix(glass, C(0xA8324A), .6f), 0, x + 60, y, x + 36, y, x + 50, y + 78, x + 60, y + 78);
                    break;
                case 2: // A blind half down.
                    // Five slats in steps of 8 cover about 40 of the pane's 78.
                    for (var i = 0; i < 5; i++) brush.Box(x, y + i * 8, 60, 5, Brush.Mix(glass, shade, .5f));
                    break;
            }
        }
        // The glazing bars follow the interior, so curtains, blinds and people stay behind them.
        brush.Box(x + 28, y, 4, 78, shade);
        brush.Box(x, y + 36, 60, 4, shade);
        brush.Box(x - 10, y + 80, 80, 10, Brush.Mix(wall, SKColors.White, .12f), 3);
        if (bright) brush.Glow(x + 30, y + 40, 85, 95, Warm.WithAlpha(34));
        if (brush.Chance(18))
        {
            brush.Box(x + 4, y + 50, 52, 30, C(0x9AA2C0), 3, 3);
            for (var i = 0; i < 4; i++) brush.Box(x + 9, y + 55 + i * 6, 30, 2, C(0x5A6288));
        }
    }

    static void FireEscape(Brush brush, float x, float top, float bottom)
    {
        var iron = C(0x17102C);
        // The step of 118 equals the height of a floor in House, so each landing sits under a row
        // of windows.
        for (var y = top; y < bottom; y += 118)
        {
            brush.Box(x, y, 128, 8, iron);
            for (var i = 0; i <= 8; i++) brush.Stroke(x + i * 16, y, x + i * 16, y - 36, 3, iron);
            brush.Stroke(x, y - 36, x + 128, y - 36, 5, iron);
            // A ladder is drawn only if another landing follows. In a house of 600 the landings
            // lie at 130 and 248 below the roof, with one ladder between them.
            if (y + 118 < bottom) brush.Stroke(x + 20, y, x + 108, y + 118, 7, iron);
        }
    }

    static void Shop(Brush brush, float x, float wide, float top, string name, SKColor tube, SKColor shade, SKColor lit)
    {
        float ground = Backdrop.Pavement, inside = x + 26, room = wide - 52;
        brush.Box(x + 3, top, wide - 6, ground - top, shade, 4);
        // Kept for the end of the method, where a closed shop sheds no light on the pavement.
        var closed = brush.Chance(22);
        if (closed)
        {
            // A closed shutter with graffiti.
            brush.Box(inside, top + 62, room, ground - top - 62, C(0x5D6488), 4);
            for (var y = top + 70; y < ground; y += 13) brush.Box(inside, y, room, 4, C(0x444A6E));
            brush.Word(brush.Pick("ZAP!", "KIX", "RIOT", "9TH ST"), x + wide / 2 + 56, ground - 84, 92, tube.WithAlpha(210), room * .56f, true);
            brush.Poster(brush.Roll(0, 4), inside + 62, ground - 92, brush.Roll(-4, 5));
        }
        else
        {
            // The lit room ends 24 above the pavement, exactly where the counter painted below
            // ends.
            brush.Fade(inside, top + 62, room, ground - top - 86, Brush.Mix(Warm, SKColors.White, .35f), Warm, WarmLow);
            // Shelves, lamps and guests as dark silhouettes against the light.
            var dark = C(0x7A3440);
            for (var i = 0; i < 3; i++)
            {
                // This places the lamps at 1/6, 1/2 and 5/6 of the room, the centres of the three
                // panes.
                var lamp = inside + room * (i + .5f) / 3;
                brush.Stroke(lamp, top + 62, lamp, top + 84, 3, dark);
                brush.Shape(dark, 0, lamp - 16, top + 98, lamp - 7, top + 82, lamp + 7, top + 82, lamp + 16, top + 98);
                brush.Glow(lamp, top + 100, 64, 52, C(0xFFF0C0).WithAlpha(120));
            }
            for (var i = 0; i < 4; i++)
            {
                float guest = inside + 30 + i * room / 4.4f + brush.Roll(-10, 10), size = brush.Roll(13, 17);
                // A skipped guest leaves a gap in the row, since the others keep their places.
                if (brush.Chance(30)) continue;
                brush.Person(guest, ground - 108, size * 1.35f, dark);
            }
            // The counter is painted after the guests and hides the lower part of their bodies.
            brush.Box(inside, ground - 62, room, 38, Brush.Mix(shade, C(0x8A4A30), .5f), 3);
            brush.Box(inside, ground - 66, room, 8, lit);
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
        for (var i = 0; i < stripes; i++)
        {
            var cloth = i % 2 == 0 ? Brush.Mix(tube, Brush.Ink, .38f) : C(0xF3E6D8);
            float from = x + 4 + i * stripe;
            // The cloth fans out from the middle: the lower left corner moves by -8 for stripe 0
            // and by 8 for stripe 8. The extra 2 on the right equals the shift of the next stripe,
            // so no gap opens between them.
            brush.Shape(cloth, 3, from, eaves, from + stripe, eaves, from + stripe + (i - 4) * 2 + 2, eaves + 42, from + (i - 4) * 2, eaves + 42);
            brush.Oval(from + stripe / 2 + (i - 4) * 2 + 1, eaves + 42, stripe / 2, 9, cloth);
        }
        // The sign ends at top + 58, exactly at the eaves, so it sits directly on the awning.
        brush.Box(x + 14, top - 26, wide - 28, 84, C(0x17102C), 5, 8);
        brush.Box(x + 20, top - 20, wide - 40, 72, Brush.Mix(tube, C(0x17102C), .84f), 0, 5);
        brush.Neon(name, x + wide / 2, top + 14, 66, tube, wide - 74);
        brush.Glow(x + wide / 2, top + 26, wide * .62f, 190, tube.WithAlpha(46));
        // A closed shop gives alpha 0, which makes this glow invisible.
        brush.Glow(x + wide / 2, ground - 60, wide * .6f, 130, Warm.WithAlpha(closed ? (byte)0 : (byte)50));
    }
}
