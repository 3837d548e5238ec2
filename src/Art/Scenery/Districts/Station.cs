/*
 * Sets up three station scenes as lists of layers and paints the first of them, the platform.
 * Platform uses GlassHall, FarPlatform, PlatformEdge and Pillars from back to front, while
 * Concourse and Tracks list painters of the hall and the yard. Window and Track are helpers that
 * several scenes share: they draw with the caller's brush and leave its disposal to the caller.
 * Posts places the pillars, their lamps and the light on the floor, so moving an entry moves all
 * of these together.
 */
using SkiaSharp;
using static Dorvane.Art.Scenery.Lights;

namespace Dorvane.Art.Scenery.Districts;

/// <summary>The old station: a platform under iron and glass, the hall in front of it, and the tracks outside.</summary>
static partial class Station
{
    /// <summary>The rails on which trains pass behind the fighters.</summary>
    public const float Rails = 792;

    /// <summary>
    /// Borders between bays lie at bay * Bay and centres at (bay + .5f) * Bay, so the centre of bay
    /// 2 is Middle.
    /// </summary>
    const float Bay = Backdrop.Width / 5f, Middle = Backdrop.Width / 2f;

    /// <summary>The pillars of the platform, each with two lamps.</summary>
    static readonly float[] Posts = [240, 1040, 1840, 2640];

    static readonly SKColor Night = C(0x0A1434), Steel = C(0x24406A), Iron = C(0x1A2A50), Stone = C(0x4A6288), Amber = C(0xFFC45C);

    /// <summary>
    /// The query gives two lamps for each post: the post at 240 gets lamps at 122 and 358. The
    /// offset 118 and height 310 are repeated in Pillars and must match it.
    /// </summary>
    public static BackdropLayer[] Platform() =>
        [BackdropLayer.Centred("bg", GlassHall), BackdropLayer.Centred("mg", FarPlatform), BackdropLayer.Centred("road", PlatformEdge), BackdropLayer.Centred("fg", Pillars, from x in Posts from side in (int[])[-1, 1] select new Lamp(x + side * 118, 310, 150, 130, Amber.WithAlpha(120), Lighting.Tube))];

    /// <summary>
    /// This scene has no "bg" layer. TicketHall fills the wall itself, from y 0 to 800.
    /// </summary>
    public static BackdropLayer[] Concourse() =>
        [BackdropLayer.Centred("mg", TicketHall), BackdropLayer.Centred("road", Marble), BackdropLayer.Centred("fg", Benches)];

    /// <summary>
    /// The lamps belong to the lit signals in Masts, red at 1080 and green at 2460, and repeat
    /// their coordinates by hand.
    /// </summary>
    public static BackdropLayer[] Tracks() =>
        [BackdropLayer.Centred("bg", Outskirts), BackdropLayer.Centred("mg", Wagons), BackdropLayer.Centred("road", Gravel), BackdropLayer.Centred("fg", Masts, new Lamp(1080, 456, 150, 140, C(0xFF4A4A), Lighting.Breath), new Lamp(2460, 532, 150, 140, C(0x4CF09A), Lighting.Breath))];

    // The platform

    static void GlassHall(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 502);
        brush.EndAtEdges();
        brush.Fade(0, 0, Backdrop.Width, 800, Night, C(0x16305C), Steel);
        // Only the centre window is bright, so the clock hangs against the strongest light.
        for (var bay = 0; bay < 5; bay++) Window(brush, (bay + .5f) * Bay, 250, 640, bay == 2);
        // The pillars come after the windows and stand on the borders between bays, one more than
        // there are bays.
        for (var bay = 0; bay < 6; bay++)
        {
            var x = bay * Bay;
            brush.Box(x - 26, 180, 52, 620, Iron, 5);
            brush.Box(x - 26, 180, 10, 620, Stone);
            brush.Box(x - 40, 420, 80, 22, Stone, 5, 4);
        }
        Clock(brush, Middle, 506, 100);
    }

    /// <summary>An arched window with the evening sky.</summary>
    static void Window(Brush brush, float x, float half, float sill, bool isBright)
    {
        // The arch springs 180 above the sill. With half 250 and sill 640, that is y 460, and the
        // glass reaches up to 232.
        var spring = sill - 180;
        brush.Curve(Stone, 6, $"M{x - half + 4} {sill} V{spring} A{half - 4} {half - 4} 0 0 1 {x + half - 4} {spring} V{sill} Z");
        var canvas = brush.Canvas;
        // The clip below holds the sky, houses and bars inside the glass. Without the matching
        // Restore, it would also cut whatever this canvas draws next.
        canvas.Save();
        // From here on half means the glass, not the frame, which has already been drawn with the
        // full size.
        half -= 22;
        // The invariant format keeps a decimal point in the path data, where a culture with a
        // decimal comma would spoil the numbers.
        using (var pane = SKPath.ParseSvgPathData(FormattableString.Invariant($"M{x - half} {sill} V{spring} A{half} {half} 0 0 1 {x + half} {spring} V{sill} Z"))) canvas.ClipPath(pane, antialias: true);
        // The height of half + 180 is the distance from the top of the arch to the sill, so it
        // depends on the 180 used for spring.
        brush.Fade(x - half, spring - half, half * 2, half + 180, C(0x1C3C78), C(0x4C86B4), isBright ? C(0xFFD890) : C(0xE8A878));
        brush.Glow(x, sill, half * 1.2f, 260, Amber.WithAlpha(isBright ? (byte)190 : (byte)110));
        // Houses fill the width from left to right. Each is at least 34 wide, so the loop ends,
        // and the clip trims the last one if it passes the edge.
        for (float at = x - half; at < x + half;)
        {
            float wide = brush.Roll(34, 70), high = brush.Roll(40, 150);
            brush.Box(at, sill - high, wide, high, C(0x2E5684));
            // The limit means row * 24 + 24 < high, so windows end above the foot of the house. A
            // height of 40 gives one row and 150 gives six.
            for (var row = 0; row < high / 24 - 1; row++) if (brush.Chance(50)) brush.Box(at + wide * .3f, sill - high + 12 + row * 24, 8, 12, Warm);
            at += wide + 3;
        }
        for (var i = -3; i <= 3; i++) brush.Stroke(x + i * half / 3.5f, spring - half, x + i * half / 3.5f, sill, 6, Iron);
        for (var y = spring - half + 50; y < sill; y += 74) brush.Stroke(x - half, y, x + half, y, 5, Iron);
        canvas.Restore();
    }

    static void Clock(Brush brush, float x, float y, float size)
    {
        brush.Glow(x, y, size * 3.2f, size * 2.8f, Amber.WithAlpha(150));
        brush.Stroke(x, 0, x, y - size, 16, Brush.Ink);
        // The discs go from large to small, since each covers the one before. For size 100 the
        // radii are 120, 113 and 100.
        brush.Oval(x, y, size + 20, size + 20, Brush.Ink);
        brush.Oval(x, y, size + 13, size + 13, C(0xC88A3C));
        brush.Oval(x, y, size, size, C(0xFFF2D0));
        for (var hour = 0; hour < 12; hour++)
        {
            // Sine for x and minus cosine for y put hour 0 at the top and run clockwise in steps
            // of 30 degrees. Hours 0, 3, 6 and 9 get thick marks.
            var (sin, cos) = MathF.SinCos(hour * MathF.PI / 6);
            brush.Stroke(x + sin * size * .76f, y - cos * size * .76f, x + sin * size * .9f, y - cos * size * .9f, hour % 3 == 0 ? 10 : 5, Iron);
        }
        // The hands are fixed fractions of size. They grow with the clock, but their thickness
        // does not.
        brush.Stroke(x, y, x - size * .3f, y - size * .44f, 12, Brush.Ink);
        brush.Stroke(x, y, x + size * .08f, y - size * .74f, 8, Brush.Ink);
        brush.Oval(x, y, 11, 11, Red);
    }

    static void FarPlatform(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 503);
        brush.Fade(0, 622, Backdrop.Width, 100, C(0x365A86), C(0x28446E));
        brush.Band(616, 8, Brush.Ink);
        // Tiles of 44 in a step of 48 leave joints of 4, and each mixes in up to about half of
        // Stone.
        for (var x = 0; x < Backdrop.Width; x += 48) brush.Box(x, 632, 44, 80, Brush.Mix(Steel, Stone, brush.Roll(0, 50) / 100f), 0, 2);
        // The bed of the rails.
        brush.Fade(0, 712, Backdrop.Width, 140, C(0x101C3A), C(0x1C2C4E));
        for (var x = 0; x < Backdrop.Width; x += 36) brush.Box(x, 770, 22, 20, C(0x2A2A48), 0, 2);
        Track(brush, C(0xA8C8E8));
    }

    static void Track(Brush brush, SKColor shine)
    {
        // Both rails depend on Rails: 760 and 790. Ink covers the full 8, then the shine takes the
        // upper 4.
        foreach (var y in (float[])[Rails - 32, Rails - 2])
        {
            brush.Band(y, 8, Brush.Ink);
            brush.Band(y, 4, shine);
        }
    }

    static void PlatformEdge(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 504);
        brush.Band(806, 12, Brush.Ink);
        brush.Floor(816, C(0x6A84A8), C(0x263C64), Brush.Ink.WithAlpha(80), 144, 60);
        // This light edge starts 2 above the floor at 816 and hides the seam with the dark band.
        brush.Band(814, 9, C(0xE8F2FF));
        // The yellow line along the edge.
        brush.Band(836, 26, C(0xF0B83C));
        for (var x = 0; x < Backdrop.Width; x += 20) brush.Oval(x + 10, 849, 5, 4, C(0xB8802C));
        foreach (var x in Posts) brush.Glow(x, 1000, 330, 80, Amber.WithAlpha(70));
    }

    static void Pillars(SKCanvas canvas)
    {
        using var brush = new Brush(canvas, 505);
        foreach (var (index, x) in Posts.Index())
        {
            brush.Box(x - 34, 868, 68, 26, Iron, 5, 4);
            brush.Box(x - 13, 250, 26, 620, C(0x2E6A6C), 5, 3);
            brush.Box(x - 13, 250, 8, 620, C(0x6CB8A8), 0, 3);
            // The same path is drawn twice, 17 wide in ink and then 8 wide in green, which leaves
            // an outline of 4.5. Change both strings together.
            brush.Wire(Brush.Ink, 17, $"M{x - 130} 262 Q{x - 20} 270 {x} 400 Q{x + 20} 270 {x + 130} 262");
            brush.Wire(C(0x2E6A6C), 8, $"M{x - 130} 262 Q{x - 20} 270 {x} 400 Q{x + 20} 270 {x + 130} 262");
            foreach (var side in (int[])[-1, 1])
            {
                var lamp = x + side * 118;
                brush.Beam(lamp, 318, 30, lamp + side * 40, 990, 190, Amber.WithAlpha(50));
                brush.Oval(lamp, 310, 31, 31, Brush.Ink);
                brush.Oval(lamp, 310, 25, 25, C(0xFFF0C4));
                brush.Glow(lamp, 310, 130, 110, Amber.WithAlpha(190));
            }
            brush.Box(x - 62, 470, 124, 62, C(0x0E1C3C), 5, 6);
            brush.Word($"{index + 1}", x, 500, 54, Gold);
        }
        // The girder spans 236 to 266 and is painted after the posts, so it hides their tops at
        // 250.
        brush.Band(236, 30, Iron, 5);
        for (var x = 0; x < Backdrop.Width; x += 40) brush.Oval(x + 20, 251, 4, 4, Stone);
    }
}
