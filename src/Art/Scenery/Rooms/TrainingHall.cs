/*
 * Paints a training hall as two backdrop layers, the wall with everything in front of it, and the
 * floor with a long mat. Hall divides the width into six parts of equal size and fills each by its
 * number, with a pillar on each left border and a lamp over each middle. Floor uses the same Part
 * for the circles on the mat and for the light below the lamps, so both layers stay in step when
 * the width changes. Vertical positions are partly measured from Backdrop.Pavement and partly
 * fixed.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery.Rooms;

/// <summary>The hall of the fight club: brick walls, tall windows over the city, punching bags, lockers and a ring.</summary>
static class TrainingHall
{
    /// <summary>
    /// The width of one of the six parts that Hall and Floor both count in.
    /// </summary>
    const float Part = Backdrop.Width / 6f;

    /// <summary>
    /// The Gold declared here takes precedence over any Gold that the static import brings in.
    /// </summary>
    static readonly SKColor Brick = C(0x5A3350), Paint = C(0x33265C), Steel = C(0x6F7AA8), Gold = C(0xFFC83A), Lamp = C(0xFFDFA0), Mat = C(0x2C5C9E);

    public static BackdropLayer[] Layers() => [new("mg", Hall), new("road", Floor)];

    static void Hall(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 77);
        brush.Fade(0, 0, Backdrop.Width, Backdrop.Pavement + 10, Brush.Mix(Brick, Brush.Ink, .62f), Brick, Brush.Mix(Brick, Lamp, .08f));
        // Scatters nine bricks in each of 26 rows, each tinted slightly darker or lighter than the
        // wall. The painted lower wall follows and covers those that reach into it.
        for (var row = 0; row < 26; row++)
            for (var i = 0; i < 9; i++)
                brush.Box(brush.Roll(0, Backdrop.Width), 20 + row * 22, brush.Roll(34, 58), 14,
                    Brush.Mix(Brick, brush.Chance(50) ? Brush.Ink : Lamp, .14f).WithAlpha(120), 0, 2);
        // The lower wall is painted, with a stripe above.
        brush.Box(0, Backdrop.Pavement - 190, Backdrop.Width, 200, Paint);
        brush.Box(0, Backdrop.Pavement - 204, Backdrop.Width, 14, Gold);
        brush.Box(0, Backdrop.Pavement - 190, Backdrop.Width, 8, Brush.Ink.WithAlpha(90));

        for (var part = 0; part < 6; part++)
        {
            // Parts 0, 2 and 4 get a window with bags in front, part 3 gets the ring, and parts 1
            // and 5 get lockers. The bags have to follow the window, or the glass would cover
            // them.
            var x = part * Part;
            if (part % 2 == 0) Window(brush, x + 70, 120);
            else if (part == 3) Ring(brush, x + 30);
            else Lockers(brush, x + 60);
            if (part % 2 == 0) Bags(brush, x + 110);
            Pillar(brush, x);
        }
        // Part * 1.5 and Part * 5.5 are the middles of parts 1 and 5, so the neon hangs above the
        // lockers and clear of the windows.
        brush.Neon("FIGHT CLUB", Part * 1.5f, 250, 96, C(0xFF4F9A), 380, true);
        brush.Neon("NO PAIN NO FAME", Part * 5.5f, 250, 64, C(0x4CF0C0), 380, true);
        Poster(brush, Part * 3 + 120, "VUVAV", C(0x7A4BD1));
        Poster(brush, Part * 3 + 280, "TONIGHT", Red);
        // The lamps come after everything else, so that their beams lie over the things on the
        // wall.
        for (var part = 0; part < 6; part++) Light(brush, part * Part + Part / 2);
    }

    static void Window(Brush brush, float x, float y)
    {
        const float Wide = 340, High = 330;
        brush.Box(x - 10, y - 10, Wide + 20, High + 20, Brush.Mix(Paint, Brush.Ink, .4f), 6, 8);
        brush.Fade(x, y, Wide, High, C(0x140F38), C(0x4A2468), C(0xC2527A));
        for (float at = 0; at < Wide - 20;)
        {
            int wide = brush.Roll(36, 76), high = brush.Roll(80, 240);
            // Cuts the last building to the width that is left, which keeps the city inside the
            // glass without a clip. The loop stops 20 before the edge, so no very thin sliver
            // remains.
            wide = Math.Min(wide, (int)(Wide - at));
            brush.Box(x + at, y + High - high, wide, high, C(0x2A1C52));
            for (var a = 8; a < wide - 8; a += 15)
                for (var b = 10; b < high - 10; b += 20)
                    if (brush.Chance(35)) brush.Box(x + at + a, y + High - high + b, 7, 10, C(0xFFCF7A).WithAlpha(200));
            at += wide + 4;
        }
        brush.Shape(SKColors.White.WithAlpha(22), 0, x + 20, y + High, x + 190, y, x + 260, y, x + 90, y + High);
        // The bars come after the city and the reflection. They divide the glass into four columns
        // of 85 and three rows of 110.
        for (var i = 1; i < 4; i++) brush.Box(x + i * Wide / 4 - 4, y, 8, High, C(0x241A44));
        for (var i = 1; i < 3; i++) brush.Box(x, y + i * High / 3 - 4, Wide, 8, C(0x241A44));
    }

    static void Pillar(Brush brush, float x)
    {
        brush.Box(x - 20, 0, 40, Backdrop.Pavement, Brush.Mix(Paint, Steel, .25f), 5);
        brush.Box(x - 20, 0, 10, Backdrop.Pavement, Brush.Mix(Paint, Steel, .55f));
        for (var y = 40; y < Backdrop.Pavement; y += 90) brush.Oval(x + 8, y, 5, 5, Brush.Ink.WithAlpha(150));
    }

    /// <summary>
    /// Draws two hanging bags, 180 apart. Each chain ends at 330, inside the steel cone that starts
    /// at 326, and the cone reaches 4 into the bag, so no joint shows.
    /// </summary>
    static void Bags(Brush brush, float x)
    {
        foreach (var (dx, colour) in ((float, SKColor)[])[(30, Red), (210, C(0x2E2A48))])
        {
            brush.Stroke(x + dx, 0, x + dx, 330, 6, Brush.Ink);
            brush.Stroke(x + dx, 0, x + dx, 330, 2, Steel);
            brush.Shape(Steel, 4, x + dx - 30, 372, x + dx, 326, x + dx + 30, 372);
            brush.Box(x + dx - 42, 368, 84, 250, colour, 6, 22);
            brush.Box(x + dx - 36, 374, 16, 238, Brush.Mix(colour, SKColors.White, .25f), 0, 8);
            brush.Box(x + dx + 20, 374, 18, 238, Brush.Mix(colour, Brush.Ink, .4f), 0, 8);
            brush.Box(x + dx - 42, 440, 84, 12, Gold);
            brush.Box(x + dx - 42, 560, 84, 12, Gold);
        }
    }

    /// <summary>
    /// Draws five lockers that are 70 wide at a step of 74, which leaves 4 between them. The one in
    /// the middle is red, and two objects lie on top.
    /// </summary>
    static void Lockers(Brush brush, float x)
    {
        for (var i = 0; i < 5; i++)
        {
            var colour = i == 2 ? Red : C(0x3E66A8);
            float left = x + i * 74, top = Backdrop.Pavement - 250;
            brush.Box(left, top, 70, 250, colour, 5, 4);
            brush.Box(left, top, 12, 250, Brush.Mix(colour, SKColors.White, .22f), 0, 3);
            for (var slit = 0; slit < 4; slit++) brush.Box(left + 18, top + 22 + slit * 12, 36, 5, Brush.Ink.WithAlpha(170), 0, 2);
            brush.Box(left + 52, top + 120, 7, 30, Brush.Ink, 0, 3);
        }
        brush.Box(x + 84, Backdrop.Pavement - 292, 58, 40, Red, 5, 16);
        brush.Box(x + 250, Backdrop.Pavement - 282, 96, 28, C(0xE8E2F2), 5, 10);
    }

    /// <summary>
    /// Draws the ring from the side, filling one part with a margin of 30 on each side. The
    /// variable floor is the ring's own surface, 66 above the pavement, and the ropes are measured
    /// upward from it.
    /// </summary>
    static void Ring(Brush brush, float x)
    {
        float floor = Backdrop.Pavement - 66, wide = Part - 60;
        brush.Box(x, floor, wide, 66, C(0x2B2350), 6);
        brush.Box(x, floor, wide, 12, C(0xE8E2F2));
        brush.Word("DORVANE FIGHT CLUB", x + wide / 2, floor + 38, 34, Gold);
        foreach (var (y, colour) in ((float, SKColor)[])[(52, SKColors.White), (98, Red), (144, SKColors.White)])
        {
            brush.Stroke(x + 20, floor - y, x + wide - 20, floor - y, 14, Brush.Ink);
            brush.Stroke(x + 20, floor - y, x + wide - 20, floor - y, 7, colour);
        }
        // The posts follow the ropes and cover their ends: a rope starts at x + 20, and the post
        // spans x + 4 to x + 28.
        foreach (var post in (float[])[x + 16, x + wide - 16])
        {
            brush.Box(post - 12, floor - 172, 24, 176, Red, 5, 6);
            brush.Box(post - 12, floor - 172, 8, 176, C(0xFF8A7A), 0, 4);
        }
    }

    /// <summary>
    /// Draws a poster with x as its left edge, unlike the lettering, which is centred at x + 65.
    /// The oval and the rounded box form a dark figure, and the word is painted across its lower
    /// part.
    /// </summary>
    static void Poster(Brush brush, float x, string word, SKColor colour)
    {
        brush.Box(x, 170, 130, 190, colour, 5, 3);
        brush.Shape(Brush.Mix(colour, SKColors.White, .4f), 0, x + 10, 300, x + 66, 190, x + 120, 300);
        brush.Oval(x + 65, 250, 26, 30, Brush.Ink);
        brush.Box(x + 30, 276, 70, 40, Brush.Ink, 0, 14);
        brush.Word(word, x + 65, 336, 34, SKColors.White, 112);
    }

    /// <summary>
    /// Draws a hanging lamp with its light. The beam widens from 52 at the tube to 250 at the
    /// pavement, where the pools painted by Floor continue it.
    /// </summary>
    static void Light(Brush brush, float x)
    {
        brush.Stroke(x, 0, x, 66, 7, Brush.Ink);
        brush.Shape(C(0x2E2650), 5, x - 26, 62, x + 26, 62, x + 66, 104, x - 66, 104);
        brush.Box(x - 52, 102, 104, 10, C(0xFFF4D4), 0, 5);
        brush.Glow(x, 112, 210, 120, Lamp.WithAlpha(170));
        brush.Beam(x, 110, 52, x, Backdrop.Pavement, 250, Lamp.WithAlpha(62));
    }

    static void Floor(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 78);
        float top = Backdrop.Pavement, bottom = Backdrop.Height;
        var wood = C(0x8A5440);
        brush.Fade(0, top, Backdrop.Width, bottom - top, Brush.Mix(wood, Brush.Ink, .5f), Brush.Mix(wood, Brush.Ink, .25f), Brush.Mix(wood, Brush.Ink, .55f));
        // Floorboards, which get wider toward the viewer.
        var y = top;
        // The step adds the old height to y before it grows by 1.28, so the rows are 12, then
        // about 15.4 and 19.7 high. Each row gets its own joints, one somewhere in each stretch of
        // 320.
        for (var high = 12f; y < bottom; y += high, high *= 1.28f)
        {
            brush.Box(0, y, Backdrop.Width, 3, Brush.Ink.WithAlpha(120));
            for (var i = 0; i < 9; i++) brush.Box(i * 320 + brush.Roll(0, 300), y, 3, high, Brush.Ink.WithAlpha(100));
        }
        brush.Box(0, top - 4, Backdrop.Width, 16, Brush.Mix(Paint, Brush.Ink, .5f));
        // The mat for fights, which continues endlessly to both sides.
        float matTop = top + 96, matLow = bottom - 60;
        // The ink starts 6 above the mat and ends 16 below matLow. The mat and its edge strip of
        // 12 are painted on top, which leaves a dark outline of 6 above and 4 below.
        brush.Box(0, matTop - 6, Backdrop.Width, matLow - matTop + 22, Brush.Ink);
        brush.Fade(0, matTop, Backdrop.Width, matLow - matTop, Brush.Mix(Mat, C(0x6A4CC8), .35f), Mat, Brush.Mix(Mat, Brush.Ink, .35f));
        brush.Box(0, matLow, Backdrop.Width, 12, Brush.Mix(Mat, Brush.Ink, .6f));
        brush.Box(0, matTop + 22, Backdrop.Width, 7, SKColors.White.WithAlpha(150));
        brush.Box(0, matLow - 34, Backdrop.Width, 10, SKColors.White.WithAlpha(150));
        for (var i = 0; i < 3; i++)
        {
            // Gives Part times 1, 3 and 5, so the circles are a third of the width apart and the
            // second one lies in the middle of the backdrop.
            var x = Part * (2 * i + 1);
            // The inner oval in nearly the mat's colour leaves a ring that is 18 wide at the sides
            // and 7 at the top and bottom. The height of 985 is fixed, while the mat depends on
            // Backdrop.Pavement and Backdrop.Height.
            brush.Oval(x, 985, 250, 52, SKColors.White.WithAlpha(38));
            brush.Oval(x, 985, 232, 45, Brush.Mix(Mat, C(0x6A4CC8), .12f));
        }
        // Uses the same x as the lamps in Hall, so each pool lies directly under its beam.
        for (var part = 0; part < 6; part++) brush.Glow(part * Part + Part / 2, matTop + 130, 260, 90, Lamp.WithAlpha(46));
    }
}
