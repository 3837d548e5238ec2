/*
 * Paints the crafting cellar as two layers that meet at the height Floor. Cellar lays wall and
 * bricks first, then sets furnaces and tool boards in turn along the wall, and hangs the lamps
 * last, over everything else. Ground paints the floor and repeats the furnace positions for the
 * light on it, so the spacing in both methods has to change together.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery.Rooms;

/// <summary>The cellar where items are crafted: tools on the wall, shelves, and a furnace that lights the room.</summary>
static class Workshop
{
    const float Middle = Backdrop.Width / 2f, Floor = 900;

    static readonly SKColor Dark = C(0x160E28), Wall = C(0x35224C), Fire = C(0xFF8A3A), Iron = C(0x1D1434);

    public static BackdropLayer[] Layers() => [BackdropLayer.Centred("mg", Cellar), BackdropLayer.Centred("road", Ground)];

    static void Cellar(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 511);
        brush.Fade(0, 0, Backdrop.Width, Floor + 10, Dark, Wall, Brush.Mix(Wall, Dark, .2f));
        // Odd rows start half a brick later, 56 of 112. The last row ends at 21 * 41 + 3 + 35 =
        // 899, right above the floor.
        for (var row = 0; row < 22; row++)
            for (var x = row % 2 * 56; x < Backdrop.Width; x += 112)
                if (brush.Chance(34)) brush.Box(x + 3, row * 41 + 3, 106, 35, Brush.Mix(Wall, brush.Pick(Dark, Fire), .1f).WithAlpha(120), 0, 4);
        for (var i = 0; i < 5; i++)
        {
            // Places are 576 apart around the middle: furnaces at -1152, 0 and 1152, tools at -576
            // and 576.
            var x = Middle + (i - 2) * 576;
            if (i % 2 == 0) Furnace(brush, x);
            else Tools(brush, x);
        }
        for (var i = 0; i < 4; i++) Lamp(brush, Middle + (i - 1.5f) * 640);
    }

    /// <summary>A furnace with glowing embers and a chimney.</summary>
    static void Furnace(Brush brush, float x)
    {
        var stone = Brush.Mix(Wall, Dark, .55f);
        brush.Glow(x, 720, 430, 360, Fire.WithAlpha(120));
        brush.Box(x - 80, 0, 160, 470, stone);
        brush.Shape(stone, 0, x - 80, 440, x + 80, 440, x + 190, 560, x - 190, 560);
        brush.Box(x - 190, 556, 380, Floor - 550, stone, 0, 8);
        brush.Box(x - 206, 548, 412, 26, Brush.Mix(stone, Fire, .2f), 0, 6);
        brush.Box(x - 116, 640, 232, Floor - 640, Dark, 0, 100);
        brush.Canvas.Save();
        // Path data needs a point as decimal mark, whatever the culture. The arch tops out at 740
        // - 92 = 648, just above the fade that it clips.
        using var arch = SKPath.ParseSvgPathData(FormattableString.Invariant($"M{x - 92} {Floor} V{740} A92 92 0 0 1 {x + 92} 740 V{Floor} Z"));
        brush.Canvas.ClipPath(arch, antialias: true);
        brush.Fade(x - 92, 650, 184, Floor - 650, Brush.Mix(Dark, Fire, .25f), Fire, C(0xFFD27A));
        // Lifts the clip before the embers, which may spill over the edge of the arch.
        brush.Canvas.Restore();
        for (var i = 0; i < 9; i++) brush.Oval(x - 84 + i * 21, Floor - 12, brush.Roll(22, 40), brush.Roll(18, 34), brush.Pick(C(0x6A2A34), Iron, C(0xFF6A3A)));
    }

    /// <summary>A board with hammers, tongs and saws, and a bench below it.</summary>
    static void Tools(Brush brush, float x)
    {
        brush.Box(x - 210, 450, 420, 230, Brush.Mix(Wall, Dark, .45f), 0, 10);
        for (var i = 0; i < 6; i++)
        {
            float at = x - 168 + i * 67, high = brush.Roll(110, 170);
            brush.Box(at - 6, 470, 12, high, Iron, 0, 5);
            if (i % 3 == 0) brush.Box(at - 26, 470, 52, 30, Iron, 0, 6);
            else if (i % 3 == 1) brush.Shape(Iron, 0, at - 20, 480, at + 20, 470, at + 8, 560, at - 8, 560);
            else brush.Oval(at, 484, 44, 44, Iron);
        }
        brush.Box(x - 240, 736, 480, 26, Brush.Mix(Iron, Fire, .16f), 0, 6);
        foreach (var side in (int[])[-1, 1]) brush.Box(x + side * 205 - 14, 760, 28, Floor - 756, Iron);
        // Odd boxes start 22 higher and are 22 taller, so they all end at 738, 2 below the upper
        // edge of the bench.
        for (var i = 0; i < 4; i++) brush.Box(x - 170 + i * 90, 736 - 34 - i % 2 * 22, 62, 36 + i % 2 * 22, Iron, 0, 5);
    }

    static void Lamp(Brush brush, float x)
    {
        brush.Stroke(x, 0, x, 350, 5, Iron);
        brush.Glow(x, 402, 190, 150, C(0xFFC890).WithAlpha(70));
        brush.Shape(Iron, 0, x - 50, 390, x - 18, 346, x + 18, 346, x + 50, 390);
        brush.Oval(x, 394, 34, 14, C(0xFFE2B0));
    }

    static void Ground(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 512);
        brush.Fade(0, Floor, Backdrop.Width, Backdrop.Height - Floor, Brush.Mix(Wall, Dark, .3f), Brush.Mix(Wall, Dark, .65f), Dark);
        brush.Box(0, Floor, Backdrop.Width, 5, Dark);
        // Steps of 1152 put each glow below a furnace.
        for (var i = 0; i < 3; i++) brush.Glow(Middle + (i - 1) * 1152, Floor + 70, 420, 80, Fire.WithAlpha(70));
    }
}
