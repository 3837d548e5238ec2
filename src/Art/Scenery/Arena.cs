/*
 * Builds three layers that add to a place: one with the ring, one with the spectators, and a front
 * one with posts, barriers, floodlights and sign. Layers just hands over the drawing methods;
 * BackdropLayer.Render runs them later, three times each with the canvas shifted by one width, so
 * they have to draw the same picture on each run. Ring and Stage work around Middle, and Centred
 * moves their result by half a width, while Crowd fills a sheet of cells from x 0 and is not
 * moved.
 */
using Dorvane.Art.Figures;
using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Motion;
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery;

/// <summary>Additions that turn any place into the arena: a ring on the ground, spectators behind barriers, and floodlights.</summary>
static class Arena
{
    const float Middle = Backdrop.Width / 2f, Post = 800, Beam = 404, Top = Beam + 90, Foot = 866;

    /// <summary>
    /// Barriers draws its boards from this row and People passes it on as the row that covers the
    /// spectators, so both have to use the same value.
    /// </summary>
    const int Fence = 778;

    /// <summary>
    /// 2880 / 170 gives 16 people. Their cells take 2720 by 600 pixels in two rows, which fits into
    /// the 2880 by 1200 layer.
    /// </summary>
    static readonly Audience People = new(170, 300, Above: 46, Foot: 846, Fence);

    static readonly SKColor Blue = C(0x3C7CF4), Red = C(0xE8405C), Iron = C(0x2C2858), Shine = C(0x8C84D8), Flood = C(0xFFF4DC);

    static readonly uint[] Skins = [0xF6C5A0, 0xD99868, 0xB87748, 0x8F5636, 0x6E4030], Hairs = [0x2B2140, 0x4A2C2E, 0x7A3E26, 0xF0B23C, 0xD9473B, 0x3FB8C9, 0xE85C9C],
        Shirts = [0xE8505C, 0x3C8CE8, 0xF0B040, 0x38B48C, 0xB45CE0, 0xF0E4D4, 0xF07C3C];

    /// <summary>
    /// Each lamp's row is 640 + (flash * 47) % 90, because * and % are evaluated from left to
    /// right: flash 3 gives 141 % 90 = 51 and so row 691. Centred shifts the lamps' X together with
    /// the drawing.
    /// </summary>
    public static BackdropLayer[] Layers() =>
    [
        BackdropLayer.Centred("road", Ring),
        new("road", Crowd) { Audience = People },
        BackdropLayer.Centred("fg", Stage, from flash in Enumerable.Range(0, 9) select new Lamp(170 + flash * 317, 640 + flash * 47 % 90, 46, 46, Flood, Lighting.Flash)),
    ];

    static void Ring(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 911);
        foreach (var (side, corner) in ((int, SKColor)[])[(-1, Blue), (1, Red)])
        {
            canvas.Save();
            // Each corner colours its own half of the same oval; without the clip, the two
            // translucent ovals would overlap and blend. The clip is undone before the glow, whose
            // light reaches 40 pixels past the middle.
            canvas.ClipRect(side < 0 ? new(0, 0, Middle, Backdrop.Height) : new(Middle, 0, Backdrop.Width, Backdrop.Height));
            brush.Oval(Middle, 1004, 700, 112, corner.WithAlpha(46));
            canvas.Restore();
            brush.Glow(Middle + side * 420, 1000, 460, 110, Flood.WithAlpha(64));
        }
        brush.Wire(Flood.WithAlpha(150), 10, $"M{Middle - 700} 1004 a700 112 0 1 0 1400 0 a700 112 0 1 0 -1400 0");
        brush.Wire(Gold.WithAlpha(110), 4, $"M{Middle - 672} 1004 a672 102 0 1 0 1344 0 a672 102 0 1 0 -1344 0");
        brush.Stroke(Middle, 896, Middle, 1112, 8, Flood.WithAlpha(110));
    }

    static void Crowd(SKCanvas canvas)
    {
        for (var person = 0; person < People.Count; person++)
        {
            var isWoman = person % 2 == 1;
            // Different remainders mix the traits. Steps of 3 pass through all 7 shirts before one
            // repeats, and Trim lies 2 further on, so it differs from Main: person 4 gets shirt 5
            // and trim 0.
            var look = new FigureLook("spectator")
            {
                Build = isWoman ? Build.Woman : Build.Man,
                Style = person % 3 == 0 ? Style.Allround : person % 3 == 1 ? Style.Thug : Style.Sass,
                Face = new() { Female = isWoman },
                Palette = new()
                {
                    Skin = C(Skins[person % Skins.Length]),
                    Hair = C(Hairs[person % Hairs.Length]),
                    Main = C(Shirts[person * 3 % Shirts.Length]),
                    Second = C(0x34406C),
                    Third = C(0xF0E4D4),
                    Trim = C(Shirts[(person * 3 + 2) % Shirts.Length]),
                },
                Costume = new() { Sleeves = person % 4 == 0 ? 1.9f : .7f, Pieces = Residents.Heads[person % Residents.Heads.Length] },
            };
            Draw(look, FigurePose.Idle, 0);
            Draw(look, person % 3 == 1 ? FigurePose.Taunt : FigurePose.Cheer, 1);

            void Draw(FigureLook look, FigurePose pose, int row)
            {
                using var figure = FigurePainter.Render(look, pose, .3f + person * .03f, 250);
                canvas.Save();
                canvas.ClipRect(SKRect.Create(person * People.Wide + 2, row * People.High + 2, People.Wide - 4, People.High - 4));
                // The feet go 20 pixels below the cell's lower edge (866 - 846), where the clip
                // cuts them off. That edge belongs at row 846 of the place, so the figure stands
                // at row 866 like the posts.
                canvas.DrawBitmap(figure.Bitmap, person * People.Wide + 76 - figure.FootX, (row + 1) * People.High + Foot - People.Foot - figure.FootY, SKSamplingOptions.Default);
                canvas.Restore();
            }
        }
    }

    static void Stage(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 912);
        // Strings of lights between the posts, which also connect over the edges of the picture.
        Lights(brush, Middle - Post, Backdrop.Width - Post * 2);
        // Runs from the right post to 2240 + 1280 = 3520, which is the left post at 640 one width
        // further on. The shifted copies in Render close the string across the edge.
        Lights(brush, Middle + Post, Backdrop.Width - Post * 2);
        Barriers(brush);
        foreach (var side in (int[])[-1, 1])
        {
            var x = Middle + side * Post;
            brush.Box(x - 15, Beam, 30, Foot - Beam, Iron, 5, 4);
            for (var y = Beam + 40; y < Foot - 30; y += 40) brush.Stroke(x - 11, y, x + 11, y + 26, 4, Shine.WithAlpha(150));
            brush.Box(x - 34, Foot - 18, 68, 18, Iron, 5, 4);
            Flag(brush, x - side * 62, side < 0 ? Blue : Red);
        }
        brush.Box(Middle - Post - 30, Beam, Post * 2 + 60, 28, Iron, 5, 4);
        for (var x = -Post; x < Post; x += 40) brush.Stroke(Middle + x + 6, Beam + 24, Middle + x + 34, Beam + 4, 4, Shine.WithAlpha(150));
        foreach (var lamp in (float[])[-640, -470, 470, 640])
        {
            var x = Middle + lamp;
            brush.Box(x - 42, Beam + 32, 84, 34, C(0x1A1840), 5, 8);
            brush.Box(x - 34, Beam + 54, 68, 14, Flood, 0, 6);
            brush.Glow(x, Beam + 64, 150, 90, Flood.WithAlpha(150));
        }
        Sign(brush);
    }

    static void Lights(Brush brush, float from, float wide)
    {
        // Each half is a quadratic curve with its control point 90 down, which sags by 180 * t *
        // (1 - t). The bulbs use that formula to stay on the wire, so 90 and 180 have to change
        // together: bulb 5 has t = .5 and a sag of 45.
        brush.Wire(Brush.Ink, 5, $"M{from} {Beam + 12} q{wide / 4} 90 {wide / 2} 0 q{wide / 4} 90 {wide / 2} 0");
        for (var bulb = 1; bulb < 20; bulb++)
        {
            // The height of the string at this bulb.
            float t = bulb % 10 / 10f, x = from + wide * bulb / 20, y = Beam + 12 + 180 * t * (1 - t);
            var colour = (bulb % 3) switch { 0 => Gold, 1 => Pink, _ => Cyan };
            brush.Glow(x, y + 12, 32, 32, colour.WithAlpha(170));
            brush.Oval(x, y + 12, 8, 10, Brush.Mix(colour, SKColors.White, .5f));
        }
    }

    static void Barriers(Brush brush)
    {
        const int Panel = 240;
        (string Words, SKColor Light)[] boards = [("FIGHT NIGHT", Gold), ("KO COLA", Pink), ("DORVANE", Cyan), ("RADIO 9", Mint)];
        // 2880 / 240 gives 12 panels, three rounds of the four boards, so the row continues across
        // the edge without a gap or a break in the order.
        for (var panel = 0; panel < Backdrop.Width / Panel; panel++)
        {
            var (words, light) = boards[panel % boards.Length];
            float x = panel * Panel;
            brush.Box(x + 18, Foot - 14, 14, 14, Iron, 4);
            brush.Box(x + Panel - 32, Foot - 14, 14, 14, Iron, 4);
            brush.Box(x + 6, Fence, Panel - 12, Foot - Fence - 14, Brush.Mix(light, C(0x16123C), .82f), 5, 8);
            brush.Word(words, x + Panel / 2f, Fence + 38, 42, Brush.Mix(light, C(0x2C2460), .5f), Panel - 44, true);
            brush.Box(x + 6, Fence, Panel - 12, 7, Brush.Mix(light, C(0x2C2460), .25f), 0, 3);
        }
    }

    static void Flag(Brush brush, float x, SKColor colour)
    {
        brush.Shape(colour, 5, x - 30, Beam + 34, x + 30, Beam + 34, x + 30, Beam + 176, x, Beam + 150, x - 30, Beam + 176);
        brush.Box(x - 30, Beam + 34, 12, 118, Brush.Mix(colour, SKColors.White, .3f));
        brush.Oval(x + 5, Beam + 92, 17, 17, Gold);
        brush.Word("VS", x + 4, Beam + 91, 23, C(0x1C1240), 30, true);
    }

    static void Sign(Brush brush)
    {
        const float Bottom = Top + 104;
        foreach (var side in (int[])[-1, 1]) brush.Stroke(Middle + side * 210, Beam + 28, Middle + side * 210, Top, 9, Brush.Ink);
        brush.Shape(C(0x1C1240), 8, Middle - 300, Top, Middle + 300, Top, Middle + 272, Bottom, Middle - 272, Bottom);
        // 13 steps of 42 make 546, so the bulbs run evenly from 273 left of the middle to 273
        // right of it.
        for (var bulb = 0; bulb < 14; bulb++) brush.Oval(Middle - 273 + bulb * 42, Top + 7, 5, 5, Flood);
        brush.Glow(Middle, Top + 56, 330, 90, Gold.WithAlpha(80));
        brush.Neon("ARENA", Middle, Top + 58, 98, Gold, 470, true);
    }
}
