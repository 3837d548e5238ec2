/*
 * Paints a pillared underground hall with a lit stage as three backdrop layers. Layers() hands out
 * the three drawing methods, and each opens its own Brush on the canvas it is given and disposes
 * it at the end. Inside a method things are painted from back to front, so the order of the calls
 * decides what covers what. The layers share no changing state. They fit together only through the
 * constants and through matching numbers, such as the spots where Lights ends its beams and Floor
 * paints pools of light.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery.Rooms;

/// <summary>The fight club in an old underground station. The team stands on a lit stage in front of the crowd, slightly left of the middle.</summary>
static class Club
{
    /// <summary>The middle of the stage, the distance of the banners and pillars from there, the lower edge of a pillar's head, and the top of the speakers.</summary>
    public const float Stage = Middle - 330, BannerStep = 400, PillarStep = 240, PillarHook = 398, Emblem = 396, SpeakersTop = Edge - 372;

    /// <summary>
    /// Edge is where the back wall meets the boards and Front is the front edge of the stage, so
    /// the boards are 260 high. Floor fills from Front + 12 down to Backdrop.Height, so that height
    /// has to stay above 1144.
    /// </summary>
    const float Middle = Backdrop.Width / 2f, Ceiling = 200, Edge = 872, Front = 1132;

    static readonly SKColor Dark = C(0x140D2E), Wall = C(0x35245E), Tile = C(0x4A3580), Blue = C(0x4FA8FF), Warm = C(0xFFE2B0), Steel = C(0x6F7AA8);

    public static BackdropLayer[] Layers() => [BackdropLayer.Centred("mg", Hall), BackdropLayer.Centred("road", Floor), BackdropLayer.Centred("fg", Lights)];

    static void Hall(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 311);
        // The wall reaches 20 below Edge and Floor starts 8 above it, so the two layers overlap by
        // 28 and leave no gap.
        brush.Fade(0, 0, Backdrop.Width, Edge + 20, Dark, Wall, Brush.Mix(Wall, Pink, .28f));
        // Tiled vaults, one behind each opening.
        for (var i = 0; i < 6; i++) Vault(brush, i * 480 + 240 + (Stage - 240) % 480);
        Crest(brush, Stage, 412);
        Banner(brush, Stage - BannerStep, "POWER", C(0xC8323C));
        Banner(brush, Stage + BannerStep, "HONOR", C(0x2E58C0));
        Banner(brush, Stage + 1050, "TOGETHER", C(0x2E8A5C));
        Banner(brush, Stage - 1050, "ROUND 1", C(0x7A3CC0));
        foreach (var x in (float[])[Stage - 610, Stage + 610, Stage + 1290]) Speakers(brush, x);
        Crowd(brush);
    }

    /// <summary>
    /// Hall shifts its row of six vaults, 480 apart, by (Stage - 240) % 480, so that one is centred
    /// on Stage: with Stage at 1110 the remainder is 390, and i = 1 gives 480 + 240 + 390 = 1110.
    /// PillarStep is half the spacing, so two neighbouring vaults draw their shared pillar in the
    /// same place.
    /// </summary>
    static void Vault(Brush brush, float x)
    {
        // Both curve controls lie at 250, so the arch peaks at 430 - 0.75 * 180 = 295. Invariant
        // formatting keeps the decimal point in every culture; a decimal comma would be read as a
        // break between two numbers.
        using (var arch = SKPath.ParseSvgPathData(FormattableString.Invariant($"M{x - 205} 900 V430 C{x - 205} 250 {x + 205} 250 {x + 205} 430 V900 Z")))
            brush.Shape(arch, Brush.Mix(Wall, Dark, .55f), 7);
        // The grid has a pitch of 42 and covers x - 186 to x + 188, inside the arch's 205 to each
        // side. Tiles that fail the chance are left out, which makes the wall patchy.
        for (var row = 0; row < 9; row++)
            for (var column = 0; column < 9; column++)
                if (brush.Chance(55)) brush.Box(x - 186 + column * 42, 440 + row * 42, 38, 38, Brush.Mix(Tile, Dark, .5f + brush.Roll(0, 30) / 100f), 0, 3);
        foreach (var side in (int[])[-1, 1])
        {
            brush.Box(x + side * PillarStep - 32, Ceiling, 64, 700, Brush.Mix(Tile, Dark, .2f), 6);
            brush.Box(x + side * PillarStep - 32, Ceiling, 12, 700, Brush.Mix(Tile, Blue, .4f));
            for (var y = Ceiling + 30; y < 860; y += 46) brush.Box(x + side * PillarStep - 32, y, 64, 3, Brush.Ink.WithAlpha(110));
            brush.Box(x + side * PillarStep - 44, PillarHook - 26, 88, 26, Brush.Mix(Tile, SKColors.White, .2f), 5, 3);
        }
        brush.Glow(x, 720, 230, 240, Brush.Mix(Pink, Blue, brush.Roll(0, 100) / 100f).WithAlpha(80));
    }

    /// <summary>The club's neon sign: a fist in a ring.</summary>
    static void Crest(Brush brush, float x, float y)
    {
        brush.Glow(x, y, 420, 330, Pink.WithAlpha(120));
        // Each disc covers the middle of the one before it, so only rings stay visible: 10 of ink,
        // 8 pink, 6 pale and 10 pink around a dark centre of radius 142. They must go from large
        // to small.
        brush.Oval(x, y, 176, 176, Brush.Ink);
        brush.Oval(x, y, 166, 166, Pink);
        brush.Oval(x, y, 158, 158, C(0xFFD0E4));
        brush.Oval(x, y, 152, 152, Pink);
        brush.Oval(x, y, 142, 142, C(0x2A1248));
        using var fist = SKPath.ParseSvgPathData(FormattableString.Invariant(
            $"M{x - 44} {y + 96} L{x - 48} {y + 44} C{x - 78} {y + 24} {x - 82} {y - 20} {x - 72} {y - 54} C{x - 66} {y - 76} {x - 40} {y - 78} {x - 34} {y - 62} C{x - 30} {y - 88} {x + 2} {y - 90} {x + 6} {y - 66} C{x + 12} {y - 88} {x + 40} {y - 86} {x + 42} {y - 60} C{x + 52} {y - 74} {x + 76} {y - 66} {x + 76} {y - 42} C{x + 80} {y + 4} {x + 74} {y + 30} {x + 50} {y + 48} L{x + 46} {y + 96} Z"));
        brush.Shape(fist, C(0xFFF0C8), 9);
        brush.Shape(fist, Gold, 3);
        foreach (var dx in (float[])[-34, 6, 42]) brush.Stroke(x + dx, y - 58, x + dx, y - 14, 8, Brush.Ink);
        brush.Stroke(x - 62, y - 2, x + 24, y - 6, 8, Brush.Ink);
        brush.Stroke(x + 24, y - 6, x + 34, y + 14, 8, Brush.Ink);
        // The two tails reach from 168 to 236 on each side and come first, so that the box of the
        // ribbon, which ends at 190, hides their inner ends.
        brush.Shape(C(0x8A1E54), 6, x - 236, y + 92, x - 168, y + 84, x - 168, y + 156, x - 236, y + 164, x - 212, y + 128);
        brush.Shape(C(0x8A1E54), 6, x + 236, y + 92, x + 168, y + 84, x + 168, y + 156, x + 236, y + 164, x + 212, y + 128);
        brush.Box(x - 190, y + 76, 380, 72, C(0xD8326E), 6, 4);
        brush.Word("DORVANE", x, y + 110, 66, C(0xFFF0C8), 350, true);
    }

    static void Banner(Brush brush, float x, string word, SKColor cloth)
    {
        brush.Stroke(x - 76, 300, x + 76, 300, 14, Brush.Ink);
        brush.Shape(cloth, 6, x - 62, 302, x + 62, 302, x + 62, 610, x, 660, x - 62, 610);
        // The cloth's lower edge falls from 610 at the side to 660 in the middle, and the shade
        // has to end on that slope: 660 - 50 * 24 / 62 is about 641. The light strip after it ends
        // at 622 for the same reason, 46 from the middle.
        brush.Shape(Brush.Mix(cloth, Brush.Ink, .4f), 0, x + 24, 302, x + 62, 302, x + 62, 610, x + 24, 641);
        brush.Shape(Brush.Mix(cloth, SKColors.White, .25f), 0, x - 62, 302, x - 46, 302, x - 46, 622, x - 62, 610);
        brush.Oval(x, Emblem, 36, 36, Gold);
        brush.Word("D", x, Emblem - 2, 56, Brush.Mix(cloth, Brush.Ink, .5f));
        brush.Word(word, x, 512, 40, Warm, 104);
    }

    static void Speakers(Brush brush, float x)
    {
        // The two tops are 182 apart and a box is 178 high, which leaves 4 between the stacked
        // boxes.
        foreach (var y in (float[])[Edge - 190, SpeakersTop])
        {
            brush.Box(x - 76, y, 152, 178, C(0x2A2148), 6, 8);
            brush.Box(x - 76, y, 12, 178, C(0x5A4E8A), 0, 6);
            foreach (var (dy, size) in ((float, float)[])[(118, 48), (38, 24)])
            {
                brush.Oval(x, y + dy, size + 5, size + 5, Brush.Ink);
                brush.Oval(x, y + dy, size, size, C(0x4A3E74));
                brush.Oval(x, y + dy, size * .6f, size * .6f, C(0x2A2148));
                brush.Oval(x - size * .12f, y + dy - size * .12f, size * .22f, size * .22f, Steel);
            }
        }
    }

    /// <summary>The crowd as dark silhouettes against the light, in three rows.</summary>
    static void Crowd(Brush brush)
    {
        for (var row = 0; row < 3; row++)
        {
            var colour = Brush.Mix(C(0x5C2C7C), Dark, .2f + row * .34f);
            // Each row stands 30 lower and is 3 larger than the one behind it, with y at 798, 828
            // and 858. The rows are painted from back to front, so nearer people cover those
            // behind.
            float y = Edge - 74 + row * 30, size = 25 + row * 3;
            for (var x = 54f; x < Backdrop.Width - 54; x += brush.Roll(66, 96))
            {
                var head = y - brush.Roll(0, 22);
                var rim = Brush.Mix(colour, Pink, .55f);
                brush.Fan(x, head, size, colour, rim, Edge);
                if (brush.Chance(9)) brush.Glow(x + brush.Pick(-1, 1) * size * 1.5f, head - size * 2.2f, 34, 34, brush.Pick(Mint, Gold, Blue).WithAlpha(220));
            }
        }
        // The ropes between crowd and stage.
        foreach (var (y, colour) in ((float, SKColor)[])[(Edge - 58, SKColors.White), (Edge - 26, Pink)])
        {
            brush.Box(0, y - 4, Backdrop.Width, 13, Brush.Ink);
            brush.Box(0, y, Backdrop.Width, 5, colour);
        }
    }

    static void Floor(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 312);
        var boards = C(0x4A2F72);
        brush.Box(0, Edge - 8, Backdrop.Width, Backdrop.Height - Edge + 8, Brush.Ink);
        brush.Fade(0, Edge, Backdrop.Width, Front - Edge, Brush.Mix(boards, Pink, .2f), boards, Brush.Mix(boards, Dark, .4f));
        // The seams spread from 112 to 166 apart on their way to the front. Extended upward they
        // would all meet above Stage at a height of about 345, so both factors have to change
        // together to keep that point.
        for (var i = -10; i <= 10; i++) brush.Stroke(Stage + i * 112, Edge + 4, Stage + i * 166, Front, 3, Brush.Ink.WithAlpha(90));
        foreach (var y in (float[])[Edge + 46, Edge + 116, Edge + 200]) brush.Box(0, y, Backdrop.Width, 3, Brush.Ink.WithAlpha(80));
        brush.Oval(Stage, 1040, 520, 74, SKColors.White.WithAlpha(34));
        brush.Oval(Stage, 1040, 496, 66, Brush.Mix(boards, Pink, .12f));
        // These pools use the same offsets as the beam feet in Lights, 137.5 and 412.5 to each
        // side of Stage. Change both together, or the beams miss their pools.
        for (var i = 0; i < 4; i++) brush.Glow(Stage + (i - 1.5f) * 275, 1064, 170, 46, Warm.WithAlpha(130));
        // The front edge of the stage with its row of lamps.
        brush.Box(0, Front, Backdrop.Width, 12, C(0xC8A8F0));
        brush.Fade(0, Front + 12, Backdrop.Width, Backdrop.Height - Front - 12, C(0x2E2150), Dark);
        for (var x = 24; x < Backdrop.Width; x += 72)
        {
            brush.Glow(x, Front + 30, 40, 30, Pink.WithAlpha(170));
            brush.Oval(x, Front + 30, 7, 7, C(0xFFE0F0));
        }
    }

    /// <summary>
    /// Inside this class the name Lights means this method, not the type imported at the top.
    /// </summary>
    static void Lights(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 313);
        float low = Ceiling + 66, top = Ceiling + 26;
        foreach (var y in (float[])[top, low])
        {
            brush.Box(0, y - 8, Backdrop.Width, 17, Brush.Ink);
            brush.Box(0, y - 3, Backdrop.Width, 6, Steel);
        }
        // This loop draws the struts that run down and the next one those that run up. Each starts
        // where the other ends, so together they form one zigzag between the two tubes.
        for (var x = 0; x < Backdrop.Width; x += 80) brush.Stroke(x, top, x + 40, low, 5, Steel);
        for (var x = 40; x < Backdrop.Width; x += 80) brush.Stroke(x, low, x + 40, top, 5, Steel);
        for (var i = 0; i < 4; i++)
        {
            var foot = Stage + (i - 1.5f) * 275;
            Beam(brush, Stage + (i - 1.5f) * 190, low + 46, foot, 1070, 128, i % 2 == 0 ? Warm : C(0xFFD0E8));
        }
        // The side beams lean outward by 140, 110 and 80, and blue and pink take turns.
        for (var i = 0; i < 3; i++) Beam(brush, Stage + 720 + i * 260, low + 46, Stage + 860 + i * 230, 1020, 70, i % 2 == 0 ? Blue : Pink);
        Beam(brush, Stage - 640, low + 46, Stage - 800, 1020, 80, Blue);
    }

    /// <summary>
    /// Draws one lamp with its beam. The light comes first, so that the housing and the bright
    /// mouth at y cover its upper end.
    /// </summary>
    static void Beam(Brush brush, float x, float y, float foot, float floor, float wide, SKColor colour)
    {
        brush.Beam(x, y, 18, foot, floor, wide, colour.WithAlpha(92));
        // With y at low + 46 the hanger starts at low - 10, just above the lower tube's dark
        // outline, so the lamp appears to be fixed to it.
        brush.Box(x - 6, y - 56, 12, 30, Brush.Ink);
        brush.Shape(C(0x2E2650), 5, x - 20, y - 34, x + 20, y - 34, x + 27, y, x - 27, y);
        brush.Oval(x, y, 26, 8, SKColors.White);
        brush.Glow(x, y, 90, 60, colour.WithAlpha(200));
    }
}
