/*
 * Paints the palace hall in three layers: the wall with its dragons, the floor with a carpet, and
 * the hanging lanterns with two burners. Layers only ties the methods to lamps; Hall, Floor and
 * Lanterns run when a layer is drawn, and each makes and disposes its own Brush. Hall works from
 * back to front, from the screens over columns, pearl and dragons to the eaves, so its calls can't
 * be swapped freely. Cords is shared by the lanterns and their lamps.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery.Districts;

/// <summary>The place of the last fight: red columns, golden roofs, and two dragons around a pearl.</summary>
static class DragonPalace
{
    /// <summary>
    /// Bay is the distance between columns. Five bays span 0 to 2880 and need six columns, and
    /// Eaves uses the same step so that the roof turns up at each of them.
    /// </summary>
    const float Middle = Backdrop.Width / 2f, Bay = 576;

    /// <summary>
    /// Where the lanterns hang. Layers places a lamp at each of these too, so light and lantern
    /// move together. Lanterns also relies on the order: the first and last hang lower.
    /// </summary>
    static readonly float[] Cords = [288, 760, 2120, 2592];

    static readonly SKColor Blood = C(0x3C0C20), Lacquer = C(0xB82434), Deep = C(0x6C1428), Leaf = C(0xF0B43C), Shine = C(0xFFE89C), Bronze = C(0x9C5C24), Jade = C(0x2C9C7C);

    public static BackdropLayer[] Layers() => [BackdropLayer.Centred("mg", Hall, new Lamp(Middle, 492, 330, 250, Shine.WithAlpha(130), Lighting.Breath)), BackdropLayer.Centred("road", Floor), BackdropLayer.Centred("fg", Lanterns, from x in Cords select new Lamp(x, 450, 210, 200, C(0xFF9C4C).WithAlpha(120), Lighting.Fire))];

    static void Hall(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 1301);
        brush.EndAtEdges();
        brush.Fade(0, 0, Backdrop.Width, 800, C(0x200818), Blood, Deep);
        // Screens of carved wood, lit from the rooms behind.
        for (var bay = 0; bay < 5; bay++)
            if (bay != 2) Screen(brush, (bay + .5f) * Bay);
        brush.Fade(0, 640, Backdrop.Width, 140, Lacquer, Deep);
        // Covers the lower edge of the screens, which end at 630, and the top of the red wall at
        // 640.
        brush.Band(628, 16, Leaf, 5);
        for (var x = 0; x < Backdrop.Width; x += 96) brush.Box(x + 10, 662, 76, 92, C(0x8C1A2C), 4, 4);
        for (var bay = 0; bay < 6; bay++) Column(brush, bay * Bay);
        // Bay 2 has no screen, which leaves the wall plain behind the pearl and its glow.
        brush.Glow(Middle, 460, 560, 300, Leaf.WithAlpha(170));
        Pearl(brush, Middle, 492);
        foreach (var side in (int[])[-1, 1]) Dragon(brush, Middle + side * 196, 498, side);
        // The eaves come last, because they must cover the tops of the columns, which start at
        // 200.
        Eaves(brush);
    }

    static void Screen(Brush brush, float x)
    {
        brush.Box(x - 220, 330, 440, 300, Bronze, 7, 4);
        brush.Fade(x - 204, 346, 408, 284, C(0xFFD070), C(0xF08C3C), C(0xB84428));
        // Seven upright bars, 58 apart and centred on x, reach 179 to each side and so stay within
        // the opening of 204.
        for (var i = -3; i <= 3; i++) brush.Box(x + i * 58 - 5, 346, 10, 284, Deep);
        for (var row = 0; row < 5; row++) brush.Box(x - 204, 378 + row * 54, 408, 9, Deep);
        brush.Glow(x, 500, 300, 220, Leaf.WithAlpha(60));
    }

    static void Column(Brush brush, float x)
    {
        brush.Box(x - 36, 200, 72, 590, Lacquer, 7);
        brush.Box(x - 36, 200, 14, 590, C(0xF06054));
        brush.Box(x + 12, 200, 24, 590, Deep);
        foreach (var y in (float[])[352, 600]) brush.Box(x - 42, y, 84, 22, Leaf, 5, 4);
        // The base reaches 792 and the shaft 790, so it has to come after the shaft to hide its
        // end.
        brush.Box(x - 54, 752, 108, 40, C(0x8C7C8C), 6, 8);
        brush.Box(x - 54, 752, 108, 9, C(0xD8C8C8), 0, 5);
    }

    /// <summary>The edge of the roof, which curves up at each column.</summary>
    static void Eaves(Brush brush)
    {
        for (var bay = 0; bay < 5; bay++)
        {
            var x = bay * Bay;
            brush.Curve(Leaf, 7, $"M{x} 190 H{x + Bay} V268 Q{x + Bay / 2} 356 {x} 268 Z");
            for (var tile = 1; tile < 12; tile++)
            {
                // The same curve as the roof edge: from 268 with the control point at 356 the
                // height is 268 + 176 * way * (1 - way). Halfway that is 312. Tiles run from 1 to
                // 11, so none sits on a column line.
                float way = tile / 12f, y = 268 + 176 * way * (1 - way);
                brush.Stroke(x + Bay * way, 196, x + Bay * way, y - 8, 7, Bronze);
                brush.Oval(x + Bay * way, y - 4, 14, 13, Brush.Ink);
                brush.Oval(x + Bay * way, y - 4, 9, 9, Shine);
            }
        }
    }

    static void Pearl(Brush brush, float x, float y)
    {
        brush.Glow(x, y, 260, 240, Shine.WithAlpha(230));
        for (var ray = 0; ray < 12; ray++)
        {
            // Twelve rays, 30 degrees apart. The sine goes to x and the cosine to y, so ray 0
            // points straight down. They start at 76, clear of the pearl's dark rim at 62.
            var (sin, cos) = MathF.SinCos(ray * MathF.PI / 6);
            brush.Stroke(x + sin * 76, y + cos * 76, x + sin * 98, y + cos * 98, 9, Leaf);
        }
        brush.Oval(x, y, 62, 62, Brush.Ink);
        brush.Oval(x, y, 54, 54, C(0xFFF4D0));
        brush.Oval(x + 8, y + 10, 42, 40, Shine);
        brush.Oval(x - 16, y - 18, 14, 11, White);
    }

    /// <param name="side">-1 for the dragon on the left, which looks to the right.</param>
    static void Dragon(Brush brush, float x, float y, int side)
    {
        const int Links = 150;
        (float X, float Y, float Size) Link(int i)
        {
            // Runs from 0 at the neck to 1 at the tail. The body moves away from the pearl, its
            // wave grows and its radius shrinks: 41 at link 0, about 30 at link 75, and 5 at link
            // 150. The index must stay within 0 and Links, as a higher one would raise a negative
            // number to a fraction and give NaN.
            var way = i / (float)Links;
            return (x + side * (24 + way * 560), y + 84 * MathF.Sin(way * 10.5f) * (.35f + .65f * way) + way * 14, 36 * MathF.Pow(1 - way, .55f) + 5);
        }

        // The spines come before the body, which covers their feet, sunk 6 below its upper edge.
        // Their tips lean towards the tail.
        for (var i = 4; i < Links - 12; i += 7)
        {
            var (spineX, spineY, size) = Link(i);
            brush.Shape(C(0xF04C3C), 5, spineX - 15, spineY - size + 6, spineX + side * 12, spineY - size - 24, spineX + 15, spineY - size + 6);
        }
        // All dark discs first, 7 larger, then all golden ones. Doing both in one pass would leave
        // dark rings across the body instead of a single outline.
        foreach (var (more, colour) in ((float, SKColor)[])[(7, Brush.Ink), (0, Leaf)])
            for (var i = 0; i <= Links; i++)
            {
                var link = Link(i);
                brush.Oval(link.X, link.Y, link.Size + more, link.Size + more, colour);
            }
        for (var i = 0; i <= Links; i += 2)
        {
            var link = Link(i);
            brush.Oval(link.X, link.Y + link.Size * .42f, link.Size * .5f, link.Size * .34f, Shine);
            // As i is even here, this marks every third of the links visited: 0, 6, 12 and so on.
            if (i % 6 == 0) brush.Oval(link.X, link.Y - link.Size * .36f, link.Size * .3f, link.Size * .26f, Bronze);
        }

        // Drawn last, over the start of the neck. The sign is turned round because the body runs
        // outwards while the head looks in at the pearl: side -1 gives a width of 1.1, facing
        // right.
        Head(brush, x, y, -side * 1.1f, 1.1f, Leaf);
    }

    /// <param name="wide">How large the head is. Below 0, it looks to the left.</param>
    public static void Head(Brush brush, float x, float y, float wide, float high, SKColor skin)
    {
        var canvas = brush.Canvas;
        canvas.Save();
        // Moving before scaling keeps x and y as the fixed point, so a negative width mirrors the
        // head in place. The shapes below use plain numbers around that point, and Restore gives
        // the caller's coordinates back.
        canvas.Translate(x, y);
        canvas.Scale(wide, high);
        brush.Curve(C(0xF04C3C), 6, $"M-8 -46 L-74 -78 L-58 -38 L-112 -34 L-70 -2 L-104 34 L-46 28 L-20 50 Z");
        brush.Curve(C(0xFFF0D0), 5, $"M2 -48 C-16 -84 -44 -98 -78 -98 C-52 -82 -36 -66 -24 -40 Z");
        brush.Curve(skin, 6, $"M-40 -30 C-22 -60 24 -62 42 -40 L84 -34 C104 -32 106 -8 90 -2 L34 8 L78 20 C90 30 74 44 58 40 L0 40 C-38 36 -54 0 -40 -30 Z");
        brush.Curve(C(0x8C1428), 0, $"M34 8 L84 0 L74 18 Z");
        // The upper ends follow the slope of the jaw, .14 higher for each step to the right, while
        // all tips end at 16. The first tooth starts at about 2 on its left side.
        foreach (var tooth in (float[])[48, 62, 76]) brush.Shape(White, 0, tooth - 5, 4 - (tooth - 34) * .14f, tooth + 5, 2 - (tooth - 34) * .14f, tooth, 16);
        brush.Oval(24, -30, 13, 10, Brush.Ink);
        brush.Oval(26, -30, 8, 7, C(0xFFF4C0));
        brush.Oval(28, -29, 4, 5, C(0xC01C2C));
        brush.Stroke(10, -48, 40, -42, 8, C(0xF04C3C));
        brush.Oval(90, -24, 4, 4, Brush.Ink);
        canvas.Restore();
    }

    static void Floor(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 1302);
        // The hall paints down to 800, so starting at 786 makes the layers overlap and leaves no
        // gap.
        const float Top = 786;
        brush.Floor(Top, C(0x8C5C6C), C(0x3C2038), Brush.Ink.WithAlpha(90), 192, 60);
        brush.Band(Top, 10, Brush.Ink.WithAlpha(160));
        // The carpet in the middle.
        brush.Band(878, 216, Leaf, 5);
        // Lies inside the golden band from 878 to 1094 and leaves 12 of it as a border above and
        // below.
        brush.Fade(0, 890, Backdrop.Width, 192, C(0xC42C3C), C(0x8C1830));
        brush.Band(902, 4, Leaf);
        brush.Band(1064, 5, Leaf);
        for (var x = 0; x < Backdrop.Width; x += 96) brush.Shape(Leaf.WithAlpha(150), 0, x + 48, 1034, x + 70, 1044, x + 48, 1054, x + 26, 1044);
        foreach (var x in (float[])[Middle - 960, Middle, Middle + 960]) brush.Glow(x, 970, 420, 90, Shine.WithAlpha(64));
    }

    static void Lanterns(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 1303);
        foreach (var (index, x) in Cords.Index())
        {
            var y = index is 0 or 3 ? 470 : 440;
            // The cord runs from 200 to y - 70, just where the upper cap begins. For y = 470 it is
            // 200 long.
            brush.Box(x - 3, 200, 6, y - 270, Brush.Ink);
            brush.Glow(x, y, 230, 220, C(0xFF9C4C).WithAlpha(180));
            brush.Oval(x, y, 76, 66, Brush.Ink);
            // The three inner ovals are almost equally high but ever narrower, which makes the
            // lantern look round and lit from inside.
            brush.Oval(x, y, 69, 59, C(0xF0402C));
            brush.Oval(x, y, 46, 58, C(0xFF7C3C));
            brush.Oval(x, y, 20, 57, C(0xFFC060));
            foreach (var end in (int[])[-1, 1]) brush.Box(x - 32, y + end * 62 - 8, 64, 16, Leaf, 5, 4);
            brush.Stroke(x, y + 74, x, y + 124, 9, Leaf);
        }
        foreach (var x in (float[])[1008, 1872]) Burner(brush, x, 864);
    }

    /// <summary>A bronze bowl with a flame.</summary>
    static void Burner(Brush brush, float x, float foot)
    {
        brush.Glow(x, foot - 150, 190, 180, C(0xFF9C4C).WithAlpha(170));
        brush.Curve(Jade, 5, $"M{x - 34} {foot - 108} C{x - 56} {foot - 160} {x - 14} {foot - 166} {x - 8} {foot - 206} C{x + 20} {foot - 176} {x + 48} {foot - 150} {x + 34} {foot - 108} Z");
        brush.Curve(C(0xC8FFD8), 0, $"M{x - 16} {foot - 108} C{x - 26} {foot - 138} {x - 4} {foot - 142} {x} {foot - 164} C{x + 20} {foot - 138} {x + 22} {foot - 122} {x + 16} {foot - 108} Z");
        // Bowl and rim come after the flame and hide its flat base at foot - 108.
        brush.Curve(Bronze, 6, $"M{x - 62} {foot - 112} H{x + 62} Q{x + 56} {foot - 52} {x + 20} {foot - 46} L{x + 30} {foot} H{x - 30} L{x - 20} {foot - 46} Q{x - 56} {foot - 52} {x - 62} {foot - 112} Z");
        brush.Box(x - 66, foot - 118, 132, 14, Leaf, 5, 5);
    }
}
