/*
 * Paints a dim gym as two backdrop layers, the wall with its windows and equipment, and the floor.
 * Hall sets six windows 480 apart around Middle and puts a bag or a rack of weights halfway
 * between them, all as dark shapes with a faint moonlit edge. Ground repeats the spacing of the
 * windows for the light on the floor, so the two methods have to change together.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery.Rooms;

/// <summary>The gym at night. It has low contrast, so that lists and forms in front of it are easy to read.</summary>
static class NightGym
{
    const float Middle = Backdrop.Width / 2f, Floor = 900;

    static readonly SKColor Dark = C(0x150F30), Wall = C(0x2C2254), Moon = C(0x8C9CF0), Far = C(0x3A2C6A), Warm = C(0xFFC890);

    public static BackdropLayer[] Layers() => [BackdropLayer.Centred("mg", Hall), BackdropLayer.Centred("road", Ground)];

    static void Hall(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 411);
        brush.Fade(0, 0, Backdrop.Width, Floor + 10, Dark, Wall, Brush.Mix(Wall, Dark, .3f));
        for (var i = 0; i < 6; i++) Window(brush, Middle + (i - 2.5f) * 480);
        brush.Fade(0, Floor - 150, Backdrop.Width, 160, Brush.Mix(Wall, Moon, .16f), Brush.Mix(Wall, Moon, .04f));
        brush.Box(0, Floor - 156, Backdrop.Width, 7, Brush.Mix(Wall, Moon, .28f));
        for (var i = 0; i < 6; i++)
        {
            // This is 240, half a window step, to the left of window i, so nothing stands in front
            // of the glass. Odd places get a bag, which puts one exactly at Middle when i is 3.
            var x = Middle + (i - 3) * 480;
            if (i % 2 == 1) Bag(brush, x);
            else Weights(brush, x);
        }
    }

    /// <summary>A tall window with the blurred lights of the city.</summary>
    static void Window(Brush brush, float x)
    {
        const float Wide = 330, Top = 250, High = 470;
        brush.Box(x - Wide / 2 - 8, Top - 8, Wide + 16, High + 16, Brush.Mix(Wall, Dark, .6f), 0, 6);
        brush.Fade(x - Wide / 2, Top, Wide, High, C(0x1C1648), C(0x33256E), C(0x5A3478));
        // The clip is needed because the last building starts 280 from the left and can be wider
        // than the 50 that remain. Restore has to follow, or all later drawing in this layer would
        // be cut to this window.
        brush.Canvas.Save();
        brush.Canvas.ClipRect(new(x - Wide / 2, Top, x + Wide / 2, Top + High));
        for (var at = 0; at < 5; at++)
        {
            float wide = brush.Roll(60, 110), high = brush.Roll(110, 290);
            brush.Box(x - Wide / 2 + at * 70, Top + High - high, wide, high, Far.WithAlpha(150));
        }
        for (var i = 0; i < 18; i++)
        {
            float size = brush.Roll(6, 18);
            // Warm is listed twice, so it takes two of the four places in the pick.
            brush.Oval(x + brush.Roll(-165, 165), Top + brush.Roll(230, 470), size, size, brush.Pick(Warm, Warm, C(0xFF8FB8), Moon).WithAlpha((byte)brush.Roll(30, 84)));
        }
        brush.Shape(SKColors.White.WithAlpha(13), 0, x - 60, Top + High, x + 90, Top, x + 150, Top, x, Top + High);
        brush.Canvas.Restore();
        for (var i = 1; i < 3; i++) brush.Box(x - Wide / 2 + i * Wide / 3 - 4, Top, 8, High, Brush.Mix(Wall, Dark, .6f));
        for (var i = 1; i < 4; i++) brush.Box(x - Wide / 2, Top + i * High / 4 - 4, Wide, 8, Brush.Mix(Wall, Dark, .6f));
    }

    static void Bag(Brush brush, float x)
    {
        var leather = Dark;
        brush.Stroke(x, 0, x, 420, 5, leather);
        brush.Shape(leather, 0, x - 26, 452, x, 408, x + 26, 452);
        brush.Box(x - 40, 446, 80, 262, leather, 0, 20);
        brush.Box(x - 40, 452, 9, 248, Brush.Mix(leather, Moon, .4f), 0, 5);
        brush.Box(x - 40, 520, 80, 8, Brush.Mix(leather, Moon, .22f));
    }

    static void Weights(Brush brush, float x)
    {
        var iron = Dark;
        // The shelves are 68 apart and the largest weights are 46 high. That leaves 13 between
        // them and the underside of the upper shelf, which is 9 thick.
        foreach (var y in (float[])[Floor - 118, Floor - 50])
        {
            brush.Box(x - 150, y, 300, 9, iron, 0, 3);
            for (var i = 0; i < 4; i++)
            {
                float at = x - 112 + i * 75, size = 17 + i * 2;
                // The grip is centred at y - size, which is half the height of the plates beside
                // it.
                brush.Box(at - 22, y - size - 4, 44, 8, iron);
                foreach (var side in (int[])[-1, 1])
                {
                    brush.Box(at + side * 22 - 8, y - size * 2, 16, size * 2, iron, 0, 4);
                    brush.Box(at + side * 22 - 8, y - size * 2, 5, size * 2, Brush.Mix(iron, Moon, .35f), 0, 3);
                }
            }
        }
        foreach (var side in (int[])[-1, 1]) brush.Box(x + side * 150 - 6, Floor - 150, 12, 158, iron, 0, 3);
    }

    static void Ground(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 412);
        brush.Fade(0, Floor, Backdrop.Width, Backdrop.Height - Floor, Brush.Mix(Wall, Dark, .35f), Brush.Mix(Wall, Dark, .6f), Dark);
        brush.Box(0, Floor, Backdrop.Width, 5, Dark);
        // Moonlight from the windows on the floor.
        for (var i = 0; i < 6; i++)
            for (var pane = 0; pane < 3; pane++)
            {
                // The three panes match the three columns of a window. They are 92 wide at the top
                // and 104 at the bottom, equal to their spacing, so they touch there without
                // overlapping; an overlap would show as a brighter wedge.
                var x = Middle + (i - 2.5f) * 480 - 150 + pane * 104;
                brush.Shape(Moon.WithAlpha(26), 0, x, Floor + 40, x + 92, Floor + 40, x + 20, Floor + 170, x - 84, Floor + 170);
            }
    }
}
