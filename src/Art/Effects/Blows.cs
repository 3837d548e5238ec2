/*
 * Draws the short films of blows that land: bursts, cuts, flying pieces, and whole figures such as
 * a fist or a dragon. All maps each name to a sheet with its size, frames, seconds and drawing
 * method. Each method gets the time as a share of the film from 0 to 1, splits it into overlapping
 * windows with Part, and paints from back to front, with an Ink call after each group of shapes.
 * Nothing is kept between frames, so positions come from the time and from Chance alone. Angles
 * are in degrees, with 0 to the right and negative ones upwards.
 */
using Dorvane.Art.Figures.Drawing;
using SkiaSharp;
using static Dorvane.Art.Effects.EffectBrush;

namespace Dorvane.Art.Effects;

/// <summary>The effects of fists, feet, blades and shots. They all point to the right.</summary>
static class Blows
{
    static readonly SKColor White = Tones.Of(0xFFFDF2), Yellow = Tones.Of(0xFFD84A), Orange = Tones.Of(0xFF8A2E), Red = Tones.Of(0xF0413E), Ice = Tones.Of(0xC8F2FF),
        Pink = Tones.Of(0xFF6AA6), Lilac = Tones.Of(0xD8CCE8), Glass = Tones.Of(0x6FE0B4), Beer = Tones.Of(0xFFC24A),
        Jade = Tones.Of(0x3CF0A0), Hide = Tones.Of(0x28B890), Scales = Tones.Of(0x7CF0C0), Ivory = Tones.Of(0xFFF0D0);

    /// <summary>
    /// Stays below the colours, because static fields are set in the order of the text: Light =
    /// Jade is read while this dictionary is built. A name entered twice would silently replace the
    /// earlier sheet.
    /// </summary>
    public static readonly Dictionary<string, EffectSheet> All = new()
    {
        ["hit"] = Effects.Film(8, .28f, Hit, light: 0xFFD84A),
        ["heavy"] = Effects.Film(11, .45f, Heavy, light: 0xFF8A2E),
        ["slash"] = Effects.Film(12, .42f, Slash),
        ["claw"] = Effects.Film(10, .4f, Claw),
        ["kick"] = Effects.Film(9, .34f, Kick),
        ["punch"] = Effects.Film(8, .3f, Punch),
        ["talon"] = new(380, 420, 9, .34f, .9f, Talon) { Light = Jade },
        ["dragon"] = new(500, 400, 16, 1.2f, .93f, Dragon) { Light = Jade },
        ["fist"] = new(400, 460, 12, .8f, .93f, Fist) { Light = Yellow },
        ["shot"] = Effects.Film(8, .28f, Shot, light: 0xFFB84A),
        ["shockwave"] = Effects.Film(12, .55f, Shockwave, floor: .7f),
        ["uppercut"] = Effects.Film(9, .34f, Uppercut, light: 0xFFD84A, height: 280),
        ["bat"] = Effects.Film(10, .4f, Bat, light: 0xFFB84A, width: 400),
        ["bump"] = Effects.Film(9, .36f, Bump, width: 320),
        ["slap"] = Effects.Film(9, .38f, Slap, light: 0xFF7AB0),
        ["bite"] = Effects.Film(12, .46f, Bite),
        ["cards"] = new(420, 380, 12, .5f, .5f, Cards) { Light = Pink },
        ["bottle"] = new(560, 440, 15, .8f, .5f, Bottle) { Light = Glass },
        ["shards"] = new(540, 460, 14, .62f, .5f, Shards) { Light = Ice },
        ["pain"] = Effects.Film(8, .36f, Pain, width: 360, height: 360),
    };

    /// <summary>A giant fist, as large as its target, comes down from above, rests on the floor for a moment, and goes up again.</summary>
    static void Fist(EffectBrush brush, float time)
    {
        // The fist is already down in the first frame, and only the streaks tell of its fall. It
        // shakes until .4 and rests until .5. Then the square lifts it slowly at first: at time
        // .75 it has risen by 115, and at the end by 460.
        var back = Part(time, .5f, 1);
        var at = new SKPoint(5 * MathF.Sin(time * 70) * (1 - Part(time, 0, .4f)), 14 - 460 * back * back);
        brush.Glow(new(0, -150), 190 * (1 - back), Yellow.WithAlpha(170));
        for (var i = 0; i < 6; i++)
        {
            var x = (i - 2.5f) * 62;
            brush.Streak(new(x, -440), new(x, -70 - 90 * Chance(i)), 12 * (1 - Part(time, .1f, .5f)), i % 2 == 0 ? White : Yellow);
        }
        brush.Ink(3, 0);
        // Painted from back to front: arm, cuff, hand, fingers, thumb. The arm reaches up to -480,
        // more than the height of the picture, so that its upper end isn't seen.
        brush.Body("M-58 -150 L-66 -480 L66 -480 L58 -150 Z", Tones.Of(0xFFC23A), at);
        brush.Body("M-72 -172 C-72 -190 72 -190 72 -172 L72 -146 C72 -134 -72 -134 -72 -146 Z", White, at);
        brush.Body("M-92 -60 C-98 -140 -70 -158 0 -158 C70 -158 98 -140 92 -60 Z", Tones.Of(0xFFD45A), at);
        for (var i = 0; i < 4; i++)
            brush.Body("M-23 -84 C-23 -100 23 -100 23 -84 L23 -18 C23 4 -23 4 -23 -18 Z", Tones.Of(0xFFE07A), new(at.X + (i - 1.5f) * 47, at.Y + (i is 0 or 3 ? -10 : 0)));
        brush.Body("M-104 -104 C-104 -126 -66 -128 -52 -108 L-8 -62 C4 -44 -20 -28 -36 -40 L-92 -72 Z", Tones.Of(0xFFD45A), at);
        brush.Ink(5, 8);
    }

    /// <summary>A dragon's claw of jade fire tears through its target, and leaves four cuts.</summary>
    static void Talon(EffectBrush brush, float time)
    {
        // The claw starts to shrink at .55, shortly before its way ends at .6, so it doesn't stand
        // still in between.
        var (way, gone) = (Out(Part(time, 0, .6f)), Part(time, .55f, 1));
        brush.Glow(new(0, -110), 150 * (1 - gone), Scales.WithAlpha(170));
        // The cuts come first, so that the claw lies over them.
        Cuts(brush, 250, Part(time, 0, .4f), gone);
        // It moves from (-105, -232) down to (45, -90), and turns from 22 to -30 degrees on the
        // way.
        var (at, turn, size) = (new SKPoint(-105 + 150 * way, -232 + 142 * way), 22 - 52 * way, .74f * (1 - gone));
        brush.Body("M-74 -30 C-96 -100 -50 -130 -70 -214 C-24 -176 -14 -190 -2 -238 C26 -190 30 -170 60 -196 C50 -130 90 -90 74 -30 Z", Hide, at, size, turn);
        brush.Body("M-84 6 C-92 -66 -46 -88 0 -86 C52 -86 90 -56 82 8 C60 44 -60 44 -84 6 Z", Hide, at, size, turn);
        for (var toe = 0; toe < 4; toe++)
        {
            // The offset of a toe is turned and scaled like the palm before it is added. Otherwise
            // the toes would come off while the claw turns and shrinks.
            var place = SKMatrix.CreateRotationDegrees(turn).MapPoint((toe - 1.5f) * 50 * size, (toe is 0 or 3 ? 2 : 18) * size) + at;
            // The nail is painted before its toe, which covers the root.
            brush.Body("M-17 24 C-22 72 2 114 44 132 C26 96 26 60 19 22 Z", Ivory, place, size, turn);
            brush.Body("M-24 -26 C-24 -44 24 -44 24 -26 L24 14 C24 36 -24 36 -24 14 Z", Scales, place, size, turn);
        }
        brush.Ink(5, 8);
    }

    /// <summary>Four cuts from above, as high as their target.</summary>
    static void Cuts(EffectBrush brush, float high, float cut, float gone)
    {
        // The cuts open one after the other, in the windows 0 to .7, .1 to .8, .2 to .9 and .3 to
        // 1 of the given progress. All measures follow from the height: at 250 the first starts at
        // x -97.5, and the next ones 40 further right each.
        for (var i = 0; i < 4; i++)
        {
            var (start, length) = (new SKPoint(high * (.16f * (i - 1.5f) - .15f), -high + 16 * (i % 2)), high * Out(Part(cut, .1f * i, .7f + .1f * i)));
            brush.Streak(start, new(start.X + length / 3, start.Y + length), high / 15 * (1 - gone), i % 2 == 0 ? White : Yellow);
        }
        // Inked here, so a caller can go on with its own shapes and another line width.
        brush.Ink(4, 0);
    }

    /// <summary>A whole dragon winds itself up around its target, roars beside it, and vanishes into the sky.</summary>
    static void Dragon(EffectBrush brush, float time)
    {
        const int rings = 36;
        var gone = Part(time, .66f, 1);
        // The place of the head on the path that Way describes, where 0 is just below the floor
        // and 1 is 255 above it. It rises from .42 to about .82, sways there while the dragon
        // roars, and from .66 on shoots up beyond the height at which Near reaches 0.
        var head = .42f + .4f * Out(Part(time, 0, .36f)) + 1.4f * gone * gone;
        // The glow comes up within the first eighth of the film.
        brush.Glow(new(0, -170), 190 * Math.Min(1, time * 8) * (1 - gone), Jade.WithAlpha(200));
        // The cuts open until .2 and are gone at .45, before the dragon leaves.
        Cuts(brush, 340, Part(time, 0, .2f), Part(time, .2f, .45f));
        // From the tail to the neck, so that each ring lies on the one before.
        for (var ring = rings; ring > 0; ring--)
        {
            // Each ring follows .024 behind the one before it, so the tail is .864 behind the
            // head. That is about one full wave of Way, whose sine repeats every .873.
            var at = Way(head - ring * .024f);
            // The root keeps the body thick for long and tapers it at the end: about 44 at the
            // neck, 22 at ring 28, 7 at the tail.
            var size = 45 * MathF.Pow(1 - ring / (rings + 1f), .5f) * Near(at);
            // Rings that aren't yet their own radius above the floor are left out. So the dragon
            // seems to come out of the ground: at first its tail would be at y 128, far below it.
            if (at.Y > -size) continue;
            // Every third ring carries a spike, painted first so that the ball covers its foot.
            if (ring % 3 == 0) brush.Body("M-13 10 L-8 -26 L15 6 Z", Red, at - new SKPoint(0, size * .85f), size / 28);
            brush.Ball(at, size, ring % 2 == 0 ? Hide : Scales);
        }
        brush.Ink(5, 6);
        // After the body's Ink, so that the head lies over the neck with an outline of its own.
        DragonHead(brush, Way(head), Near(Way(head)), -8, 8 + 26 * Swell(Part(time, .1f, .85f)));

        // Up in waves, wide enough to be seen on both sides of a body.
        SKPoint Way(float share) => new(110 * MathF.Sin(share * 7.2f + .9f + .1f * MathF.Sin(time * 16)), 10 - 265 * share);

        // It is still rising when the camera moves back and shows the upper edge of the film, so it vanishes below that.
        static float Near(SKPoint at) => Part(at.Y, -365, -235);
    }

    /// <summary>It looks to the right, and its jaws are open by so many degrees.</summary>
    static void DragonHead(EffectBrush brush, SKPoint at, float size, float turn, float open)
    {
        // The upper jaw takes two fifths of the opening and the lower one three. With a turn of -8
        // and an opening of 34 they stand at -21.6 and 12.4 degrees. All parts share the origin of
        // their paths, which serves as the hinge.
        var (up, down) = (turn - open * .4f, turn + open * .6f);
        // From back to front: mane, horn, then the teeth of each jaw before the jaw itself, which
        // covers their roots.
        brush.Body("M10 -50 C-20 -74 -56 -66 -80 -80 C-66 -52 -68 -38 -92 -24 C-62 -18 -62 0 -82 24 C-48 14 -20 26 14 16 Z", Red, at, size, turn);
        brush.Body("M16 -56 C-10 -76 -38 -72 -62 -96 C-62 -60 -38 -34 -6 -34 Z", Ivory, at, size, up);
        brush.Body("M92 12 L106 -14 L112 12 Z M62 10 L74 -10 L82 10 Z", White, at, size, down);
        brush.Body("M0 0 C30 10 70 4 114 10 C122 24 90 38 50 36 C20 36 -10 24 0 0 Z", Hide, at, size, down);
        brush.Body("M98 -12 L118 20 L122 -14 Z M70 -6 L84 18 L92 -8 Z M44 0 L56 18 L64 -4 Z", White, at, size, up);
        brush.Body("M-16 8 C-30 -30 -6 -66 32 -66 C50 -66 60 -54 74 -50 C88 -46 94 -58 110 -56 C130 -52 138 -34 134 -18 C126 -8 100 -6 70 -2 C40 4 10 12 -16 8 Z", Scales, at, size, up);
        brush.Ink(5, 6);
        // The eye comes after the Ink of the head and gets a thinner line. The pupil and the
        // nostril follow with none.
        brush.Body("M38 -54 L74 -38 C66 -22 44 -26 38 -54 Z", Yellow, at, size, up);
        brush.Ink(3.5f, 0);
        brush.Body("M56 -45 L63 -41 L58 -30 L53 -33 Z M116 -44 C124 -44 124 -34 116 -36 Z", Tones.Of(0x2A1440), at, size, up);
        brush.Ink(0, 0);
    }

    /// <summary>A blow hurts: a white burst, and then drops and stars that fly on with it.</summary>
    static void Pain(EffectBrush brush, float time)
    {
        // Up to .12 this is exactly 0, and only then is the white flash painted. The drops below
        // wait for the same moment.
        var burnt = Part(time, .12f, .42f);
        brush.Star(default, 30 + 26 * Out(Part(time, 0, .3f)), .36f, 7, 8, Yellow, burnt);
        if (burnt == 0) brush.Star(default, 30, .4f, 7, 30, White);
        brush.Ink(4.5f, 3);
        for (var i = 0; i < 7; i++)
        {
            if (time < .12f) break;
            // They leave in a fan from -100 to 20 degrees. Thrown adds a fall of 330 times the
            // square of the time, so half the time means only a quarter of the fall: at most 82.5,
            // and the pieces stay near the blow.
            var at = Thrown(Around(-100 + 20 * i, 34), -100 + 20 * i, 130 + 70 * Chance(i, 2), time * .5f);
            if (i % 3 == 1) brush.Star(at, 15 * (1 - .7f * time), .4f, 5, time * 300 + i * 40, Yellow);
            else brush.Body("M0 -13 C4 -4 8 0 8 5 C8 14 -8 14 -8 5 C-8 0 -4 -4 0 -13 Z", White, at, .85f * (1 - Part(time, .5f, 1.2f)), 60 + 24 * i + 60 * time);
        }
        brush.Ink(3.5f, 2);
    }

    /// <summary>
    /// Streaks that fly out in all directions. The outer end of each arrives at .6, while the inner
    /// one starts at .12 and follows until the end, so a streak grows and is then eaten up from
    /// behind.
    /// </summary>
    static void Sparks(EffectBrush brush, float time, int count, float far, float width, SKColor colour)
    {
        for (var i = 0; i < count; i++)
        {
            // Each spark has its own slice of the circle and moves by at most .7 of it, so the
            // spacing is uneven but no two change places. Seven sparks have slices of about 51
            // degrees.
            var angle = 360f * (i + Chance(i) * .7f) / count;
            var reach = far * (.7f + .3f * Chance(i, 3));
            brush.Streak(Around(angle, reach * Out(Part(time, .12f, 1))), Around(angle, reach * Out(Part(time, 0, .6f))), width * (1 - time * .6f), colour);
        }
    }

    /// <summary>
    /// A light blow. The burst grows until .4, and its white core is there only until .35, when the
    /// yellow star starts to burn away.
    /// </summary>
    static void Hit(EffectBrush brush, float time)
    {
        var size = 46 + 44 * Out(Part(time, 0, .4f));
        brush.Glow(default, 105 * (1 - time), Yellow.WithAlpha(150));
        Sparks(brush, time, 7, 118, 7, Yellow);
        brush.Ink(4, 0);
        var burnt = Part(time, .35f, 1);
        brush.Star(default, size, .5f, 9, 12, Yellow, burnt);
        if (burnt == 0) brush.Star(default, size * .58f, .5f, 9, 26, White);
        brush.Ink(4.5f, 5);
    }

    /// <summary>
    /// The strong version of Hit, with a ring, more sparks and two coloured stars.
    /// </summary>
    static void Heavy(EffectBrush brush, float time)
    {
        var size = 60 + 56 * Out(Part(time, 0, .3f));
        brush.Glow(default, 126 * (1 - time * .8f), Orange.WithAlpha(170));
        brush.Ring(default, 40 + 82 * Out(time), 16 * (1 - time), White.WithAlpha((byte)(230 * (1 - time))));
        Sparks(brush, time, 12, 126, 10, Orange);
        brush.Ink(4, 0);
        var burnt = Part(time, .34f, 1);
        // The yellow star gets a higher share of the burning than the red one behind it, so red is
        // left at the edge last.
        brush.Star(default, size, .56f, 12, 4, Red, burnt * .9f);
        brush.Star(default, size * .8f, .54f, 12, 18, Yellow, burnt * 1.3f);
        if (burnt == 0) brush.Star(default, size * .52f, .5f, 10, 30, White);
        brush.Ink(5, 6);
        // Small stars fly out at every 60 degrees, spinning and shrinking to nothing at the end of
        // the film.
        for (var i = 0; i < 6; i++)
            brush.Star(Around(i * 60 + 20, 116 * Out(time)), 13 * (1 - time), .4f, 4, time * 200 + i * 30, White);
        brush.Ink(3.5f, 0);
    }

    /// <summary>
    /// An arc from -150 to 100 degrees, followed by a straight cut. The blade's swing uses only the
    /// first .7 of the film.
    /// </summary>
    static void Slash(EffectBrush brush, float time)
    {
        var swing = Part(time, 0, .7f);
        // The head of the arc arrives at time .35. The tail leaves at .21 and arrives at .7, so
        // the arc closes from behind.
        var (head, tail) = (-150 + 250 * Out(Part(swing, 0, .5f)), -150 + 250 * Part(swing, .3f, 1));
        var width = 28 * (1 - Part(swing, .45f, 1) * .8f);
        brush.Crescent(new(-8, 6), 108, width, tail, head, Ice, .62f, -24);
        brush.Ink(4.5f, 0);
        // The white blade is narrower and ends 8 degrees after the tail and 4 before the head, so
        // that a rim of ice blue stays around it.
        brush.Crescent(new(-8, 6), 104, width * .55f, tail + 8, head - 4, White, .62f, -24);
        brush.Ink(0, 0);
        // The cut itself opens when the blade is gone already, and closes from where it began.
        var (open, closed) = (Out(Part(time, .2f, .36f)), MathF.Pow(Part(time, .5f, 1.06f), 2));
        // The cut runs from (-30, -94) to (74, 90). Its far end opens between .2 and .36, and its
        // near end follows from .5 on, slowly at first because of the square. At the end of the
        // film about .8 of it has closed.
        if (open > 0) brush.Streak(new(-30 + 104 * closed, -94 + 184 * closed), new(-30 + 104 * open, -94 + 184 * open), 10 * (1 - .5f * closed), White);
        brush.Ink(4, 0);
    }

    /// <summary>Three bent cuts follow each other, and what is torn off flies behind them.</summary>
    static void Claw(EffectBrush brush, float time)
    {
        brush.Glow(new(6, 0), 112 * (1 - time), Ice.WithAlpha(130));
        for (var i = 0; i < 3; i++)
        {
            // The windows 0 to .72, .09 to .86 and .18 to 1 let the cuts follow each other, with
            // the last one done as the film ends.
            var own = Part(time, i * .09f, .72f + i * .14f);
            var (head, tail) = (-74 + 148 * Out(Part(own, 0, .5f)), -74 + 148 * Part(own, .4f, 1));
            // The middle cut has the larger radius, so it reaches further than an equal one would.
            var (at, far) = (new SKPoint(-100 + 42 * i, 4 * i - 4), i == 1 ? 112 : 98f);
            brush.Crescent(at, far, 26 * (1 - Part(own, .5f, 1) * .6f), tail, head, Ice, 1.02f, 14);
            brush.Ink(4.5f, 0);
            brush.Crescent(at, far - 3, 13 * (1 - Part(own, .5f, 1) * .6f), tail + 5, head - 4, White, 1.02f, 14);
            // Ink is called within the loop, so that each cut is finished before the next one is
            // laid over it.
            brush.Ink(0, 0);
        }
        for (var i = 0; i < 6; i++)
            brush.Star(Around(-50 + 34 * i, 112 * Out(Part(time, .1f, 1))), 14 * (1 - time), .36f, 4, i * 25, i % 2 == 0 ? White : Yellow);
        brush.Ink(3.5f, 0);
    }

    /// <summary>
    /// A leg sweeps up from below: the angle falls from 130 to -70 degrees, past the right-hand
    /// side. The tail leaves at .28 and catches up at the end.
    /// </summary>
    static void Kick(EffectBrush brush, float time)
    {
        var (head, tail) = (130 - 200 * Out(Part(time, 0, .5f)), 130 - 200 * Part(time, .28f, 1));
        // Three arcs with the radii 118, 92 and 66. The inner ones are thinner, and their heads
        // trail by 5 degrees each.
        for (var i = 0; i < 3; i++)
            brush.Crescent(new(-34, 8), 118 - i * 26, (30 - i * 7) * (1 - Part(time, .4f, 1) * .7f), tail + i * 9, head + i * 5,
                i == 0 ? White : i == 1 ? Yellow : Orange, .84f);
        brush.Ink(4.5f, 4);
        // The burst sits on the foot, so it uses the same centre, angle and flattening as the
        // arcs. Change them together.
        var foot = new SKPoint(-34, 8) + Around(head, 108, .84f);
        if (time < .7f) brush.Star(foot, 34 * Swell(Part(time, .2f, .8f)), .45f, 7, 20, White);
        brush.Ink(4, 3);
    }

    /// <summary>
    /// Seven lines of speed run to the right and draw together, from 72 above and below at the back
    /// to 45 at the front. The outer ones end up to 24 earlier, so the front is pointed.
    /// </summary>
    static void Punch(EffectBrush brush, float time)
    {
        for (var i = 0; i < 7; i++)
        {
            var y = (i - 3) * 15f;
            var (head, tail) = (-110 + 150 * Out(Part(time, 0, .4f)) - Math.Abs(i - 3) * 8, -110 + 150 * Part(time, .25f, .9f));
            brush.Streak(new(tail, y * 1.6f), new(head, y), 6.5f, i % 2 == 1 ? White : Yellow);
        }
        brush.Ink(4, 0);
        // The fist lands at .15, when the lines are still growing. The white core lasts for .35 of
        // the rest, until about .45 of the film.
        var own = Part(time, .15f, 1);
        brush.Star(new(52, 0), 26 + 46 * Out(own), .5f, 8, 10, Yellow, Part(own, .35f, 1));
        if (own < .35f) brush.Star(new(52, 0), 34, .5f, 8, 30, White);
        brush.Ink(4.5f, 4);
    }

    /// <summary>
    /// The trail of a bullet comes from the left until .45, and the burst where it strikes starts
    /// at .2, so the two overlap.
    /// </summary>
    static void Shot(EffectBrush brush, float time)
    {
        if (time < .45f) brush.Streak(new(-124 + 90 * time, 0), new(20 + 60 * time, 0), 9 * (1 - time), Yellow);
        brush.Ink(4, 0);
        var own = Part(time, .2f, 1);
        brush.Glow(new(38, 0), 80 * (1 - own), Orange.WithAlpha(170));
        brush.Star(new(38, 0), 22 + 30 * Out(own), .42f, 6, 0, White, Part(own, .3f, 1));
        // Bits fly back towards the shooter, at 130 to 230 degrees.
        for (var i = 0; i < 5; i++) brush.Ball(new SKPoint(38, 0) + Around(130 + i * 25, 82 * Out(own)), 7 * (1 - own), Yellow);
        brush.Ink(4, 3);
    }

    /// <summary>
    /// Two rings run over the floor, the second .2 after the first, and throw up dust. All are
    /// flattened to .3, as a circle on the ground looks from the side.
    /// </summary>
    static void Shockwave(EffectBrush brush, float time)
    {
        for (var i = 0; i < 2; i++)
        {
            var own = Part(time, i * .2f, .8f + i * .2f);
            if (own is 0 or 1) continue;
            // A wider ring in ink under the white one gives it a dark edge of 3.5 on both sides.
            brush.Ring(default, 20 + 100 * Out(own), 22 * (1 - own), Inker.Ink, .3f);
            brush.Ring(default, 20 + 100 * Out(own), 15 * (1 - own), White, .3f);
        }
        for (var i = 0; i < 9; i++)
        {
            // Nine puffs, one at every 40 degrees. They are lifted only after their place on the
            // flat ring is known, so the height isn't flattened with it.
            var place = Around(i * 40, 112 * Out(time), .3f);
            brush.Ball(new(place.X, place.Y - 34 * Swell(time) * (.5f + Chance(i))), 9 * (1 - time), Tones.Of(0xD8CCE8));
        }
        brush.Ink(4, 3);
    }

    /// <summary>A fist goes up under the chin, and the burst is above it.</summary>
    static void Uppercut(EffectBrush brush, float time)
    {
        for (var i = 0; i < 5; i++)
        {
            var x = (i - 2) * 19f;
            // Up means a falling y: the middle line rises from 110 to -80, and the outermost stop
            // 32 lower, which makes an arrow.
            var (head, tail) = (110 - 190 * Out(Part(time, 0, .45f)) + Math.Abs(i - 2) * 16, 110 - 170 * Part(time, .25f, .95f));
            brush.Streak(new(x * 1.3f, tail), new(x, head), 7.5f, i % 2 == 1 ? White : Yellow);
        }
        brush.Ink(4, 0);
        // The burst begins at .12, before the lines have reached the chin.
        var own = Part(time, .12f, 1);
        brush.Star(new(0, -70), 26 + 36 * Out(own), .48f, 7, -90, Yellow, Part(own, .35f, 1));
        if (own < .35f) brush.Star(new(0, -70), 32, .48f, 7, 60, White);
        brush.Ink(4.5f, 4);
    }

    /// <summary>A wide swing goes through its target, and drives splinters and air out behind it.</summary>
    static void Bat(EffectBrush brush, float time)
    {
        // The angle goes up from 185 to 360 degrees, so the bat comes from the left, passes along
        // the upper side of the flat ellipse and ends at the right.
        var (head, tail) = (185 + 175 * Out(Part(time, 0, .35f)), 185 + 175 * Part(time, .32f, .95f));
        brush.Crescent(new(-6, 24), 176, 54 * (1 - Part(time, .4f, 1) * .7f), tail, head, Yellow, .42f, -6);
        brush.Ink(4.5f, 0);
        brush.Crescent(new(-6, 24), 170, 28 * (1 - Part(time, .4f, 1) * .7f), tail + 6, head - 3, White, .42f, -6);
        brush.Ink(0, 0);
        for (var i = 0; i < 5; i++)
        {
            // Five streaks from -34 to 34 degrees, so they leave only on the far side.
            var angle = -34 + 17f * i;
            brush.Streak(Around(angle, 60 + 90 * Part(time, .2f, 1)), Around(angle, 66 + (104 + 16 * Chance(i)) * Out(Part(time, 0, .6f))), 11 * (1 - time * .7f), i % 2 == 0 ? White : Orange);
        }
        brush.Ink(4, 0);
        var burnt = Part(time, .3f, .9f);
        brush.Star(new(18, 0), 40 + 36 * Out(Part(time, 0, .3f)), .44f, 6, 16, Orange, burnt);
        if (burnt == 0) brush.Star(new(18, 0), 44, .44f, 6, 46, White);
        brush.Ink(5, 5);
    }

    /// <summary>A body pushes with all its weight: waves of air instead of a burst.</summary>
    static void Bump(EffectBrush brush, float time)
    {
        for (var i = 0; i < 3; i++)
        {
            // The waves start .1 apart, and the last one is over just as the film ends.
            var own = Part(time, i * .1f, .76f + i * .12f);
            if (own is 0 or 1) continue;
            // Each wave is an arc that is open to the left. The square keeps it thick for long:
            // halfway it still has 14.25 of 19.
            brush.Crescent(new(-84 + 58 * Out(own), 0), 62 + 34 * i, 19 * (1 - own * own), -46, 46, i == 1 ? Lilac : White, 1.1f);
        }
        brush.Ink(4.5f, 3);
        // Dust along the floor, drifting to the right by 40.
        for (var i = 0; i < 7; i++) brush.Ball(new(-30 + 20 * i + 40 * Out(time), 92 - 18 * Swell(time) * Chance(i)), (9 + 7 * Chance(i, 2)) * Swell(.15f + time * .85f), Lilac, .8f);
        brush.Ink(4, 4);
    }

    /// <summary>A hand leaves its print in the air.</summary>
    static void Slap(EffectBrush brush, float time)
    {
        for (var i = 0; i < 3; i++)
        {
            var (head, tail) = (-150 + 130 * Out(Part(time, 0, .3f)), -150 + 130 * Part(time, .12f, .7f));
            brush.Crescent(new(-10, -26), 112 - 15 * i, 9, tail, head, i == 1 ? White : Pink, .6f);
        }
        brush.Ink(3.5f, 0);
        // The hand grows to its full size by .25, holds it until .6, and shrinks to a tenth.
        var (size, turn) = (.35f + .65f * Out(Part(time, 0, .25f)) - .9f * Part(time, .6f, 1), 14f);
        var at = new SKPoint(20, -44);
        brush.Body("M-26 0 C-30 -22 26 -22 24 0 L20 26 C12 42 -16 42 -22 26 Z", Pink, at, size, turn);
        for (var finger = 0; finger < 4; finger++)
        {
            // The distance of the fingers from the palm is scaled too, so the hand shrinks as a
            // whole. They stand at -108 to -45 degrees around it and are spread by 17 degrees
            // each.
            var way = Around(turn - 122 + 21 * finger, 34 * size);
            brush.Body("M-6 6 L-7 -26 C-7 -36 7 -36 7 -26 L6 6 Z", Pink, at + way, size * (finger is 0 or 3 ? .86f : 1.04f), turn - 26 + 17 * finger);
        }
        brush.Body("M-6 8 L-7 -18 C-7 -28 7 -28 7 -18 L6 8 Z", Pink, at + Around(turn + 6, 24 * size), size, turn + 62);
        brush.Ink(5, 4);
        for (var i = 0; i < 4; i++) brush.Star(at + Around(-30 + i * 74, 74 * Out(time)), 13 * (1 - time), .4f, 4, i * 30, White);
        brush.Ink(3.5f, 0);
    }

    /// <summary>Two rows of teeth close, and the jerks that follow are seen around them.</summary>
    static void Bite(EffectBrush brush, float time)
    {
        // The jaws are shut at .2, stay shut until .3, and the teeth have shrunk to nothing at .6.
        var open = 46 * (1 - Out(Part(time, 0, .2f)));
        var size = .78f * (1 - Part(time, .3f, .6f));
        for (var i = 0; i < 5; i++)
        {
            var (x, fang) = ((i - 2) * 20f - 22, i is 1 or 3 ? 1.5f : 1);
            brush.Body("M-13 -4 C-12 12 -6 26 0 34 C6 26 12 12 13 -4 Z", White, new(x, -22 - open + 4 * Math.Abs(i - 2)), size * fang);
            // Only four lower teeth, moved by 10, so that they fit into the gaps between the five
            // upper ones.
            if (i < 4) brush.Body("M-12 4 C-11 -10 -5 -22 0 -30 C5 -22 11 -10 12 4 Z", White, new(x + 10, 38 + open - 4 * Math.Abs(i - 1.5f)), size * (i is 0 or 3 ? 1.25f : .95f));
        }
        brush.Ink(5, 5);
        for (var i = 0; i < 6; i++)
        {
            // The whole-number division makes pairs: streaks 0 and 1 start at .16, 2 and 3 at .36,
            // 4 and 5 at .56. These are the three jerks.
            var own = Part(time, .16f + .2f * (i / 2), .62f + .2f * (i / 2));
            if (own is > 0 and < 1) brush.Streak(Around(i * 60 + 24, 42 + 44 * own), Around(i * 60 + 24, 54 + 62 * Out(own)), 8 * (1 - own), i % 2 == 0 ? Red : White);
        }
        brush.Ink(3.5f, 0);
    }

    /// <summary>A bottle breaks over a head. Glass and beer fly, and some pieces jump over the floor.</summary>
    static void Bottle(EffectBrush brush, float time)
    {
        const float floor = 112;
        var head = new SKPoint(0, -54);
        brush.Glow(head, 120 * (1 - Part(time, 0, .4f)), Glass.WithAlpha(150));
        var burnt = Part(time, .08f, .26f);
        brush.Star(head, 36 + 36 * Out(Part(time, 0, .16f)), .42f, 9, 20, White, burnt);
        brush.Ink(4.5f, 4);
        for (var i = 0; i < 12; i++)
        {
            // Drops fly lower than the glass.
            var drop = Thrown(head, -130 + 130f * i / 11, 190 + 150 * Chance(i, 2), time);
            // Drops end at the floor, while the glass below bounces.
            if (drop.Y < floor) brush.Ball(drop, (5 + 7 * Chance(i, 3)) * (1 - time), i % 3 == 0 ? White : Beer);
        }
        brush.Ink(3.5f, 3);
        for (var i = 0; i < 15; i++)
        {
            var piece = Thrown(head, -118 + 128f * Chance(i), 210 + 250 * Chance(i, 4), time);
            // How far the piece would have fallen through the floor. It drives the second jump: 46
            // times pi, about 145, makes one half wave of at most 26, lower the later it is. After
            // that the limit of pi keeps the piece on the floor, while its x goes on and lets it
            // slide.
            var below = piece.Y - floor;
            // What reaches the floor jumps once more, and slides.
            if (below > 0) piece.Y = floor - 26 * MathF.Abs(MathF.Sin(Math.Min(below / 46, MathF.PI))) * (1 - time);
            // In the air a piece spins. On the floor its angle stays fixed, so it slides without
            // turning.
            brush.Body(i % 3 == 0 ? "M-15 8 L-4 -17 L9 -9 L15 10 Z" : i % 3 == 1 ? "M-11 9 L2 -18 L11 7 Z" : "M-16 3 L-3 -9 L17 -2 L5 10 Z",
                i % 4 == 0 ? White : Glass, piece, (.55f + .5f * Chance(i, 5)) * (1 - Part(time, .8f, 1)), below > 0 ? i * 50 : i * 50 + time * (500 + 400 * Chance(i, 6)));
        }
        brush.Ink(3.5f, 4);
    }

    /// <summary>A whole pane of splinters comes flying, cuts through its target, and breaks into smaller ones behind it.</summary>
    static void Shards(EffectBrush brush, float time)
    {
        brush.Glow(default, 130 * (1 - Part(time, .1f, .7f)), Ice.WithAlpha(130));
        for (var i = 0; i < 8; i++)
        {
            // One after the other, in a fan that is narrow where it comes from.
            var own = Part(time, .03f * (i % 4), .62f + .03f * (i % 4));
            // A negative distance lies opposite to the angle, so the splinters start at the left
            // and leave at the right. All pass the target at about .47 of their time, when the
            // distance is 0.
            var (angle, far) = (-30 + 8.6f * i, -190 + 405 * own);
            var at = Around(angle, far) + new SKPoint(0, 70 * own * own);
            var size = (.62f + .45f * Chance(i, 2)) * (1 - Part(own, .6f, 1));
            if (own is 0 or 1) continue;
            brush.Streak(at - Around(angle, 46 * (1 - own)), at, 4.5f * (1 - own), White);
            // The last factor is -1 or 1, so neighbours turn in opposite directions. The highlight
            // below uses the same angle, or it would slip off its splinter.
            brush.Body(i % 3 == 0 ? "M-30 -3 L-7 -12 L34 0 L-4 10 Z" : i % 3 == 1 ? "M-24 7 L-12 -11 L29 -2 L5 12 Z" : "M-27 -8 L20 -9 L31 3 L-8 11 Z", i % 4 == 1 ? Glass : Ice, at, size, angle + 40 * own * (i % 2 * 2 - 1));
            // The light runs along an edge.
            brush.Body("M-12 -5 L20 -1 L-9 0 Z", White, at, size, angle + 40 * own * (i % 2 * 2 - 1));
        }
        brush.Ink(3, 2);
        var burnt = Part(time, .16f, .38f);
        brush.Star(default, 22 + 26 * Out(Part(time, .08f, .35f)), .3f, 7, 14, White, burnt);
        for (var i = 0; i < 14; i++)
        {
            // The small pieces have a clock of their own that starts at .16, when the pane breaks,
            // and runs to .78. Their angles from -168 to -12 degrees send them all upwards first.
            var piece = Thrown(default, -168 + 12 * i, 190 + 190 * Chance(i, 3), .78f * Part(time, .16f, 1));
            if (time > .16f) brush.Body("M-9 6 L1 -12 L10 5 Z", i % 3 == 0 ? White : i % 3 == 1 ? Ice : Glass, piece, (.6f + .5f * Chance(i, 5)) * (1 - Part(time, .6f, 1.08f)), i * 50 + time * 620);
        }
        brush.Ink(3, 2);
    }

    /// <summary>A deck of cards comes down like an axe, bursts, and shoots out behind its target.</summary>
    static void Cards(EffectBrush brush, float time)
    {
        // The deck swings from -140 to 80 degrees and is through at .3. The tail follows between
        // .2 and .8.
        var (head, tail) = (-140 + 220 * Out(Part(time, 0, .3f)), -140 + 220 * Part(time, .2f, .8f));
        var width = 34 * (1 - Part(time, .3f, .8f) * .8f);
        brush.Crescent(new(-24, 6), 142, width, tail, head, Pink, .7f, -20);
        brush.Ink(4.5f, 0);
        brush.Crescent(new(-24, 6), 137, width * .5f, tail + 6, head - 4, White, .7f, -20);
        brush.Ink(0, 0);
        var burnt = Part(time, .18f, .6f);
        brush.Star(new(20, -6), 56 + 52 * Out(Part(time, 0, .25f)), .46f, 9, 12, Red, burnt);
        // Yellow burns faster than the red star under it, as in Heavy.
        brush.Star(new(20, -6), 44 + 40 * Out(Part(time, 0, .25f)), .46f, 9, 30, Yellow, burnt * 1.2f);
        if (burnt == 0) brush.Star(new(20, -6), 48, .46f, 8, 34, White);
        brush.Ink(5, 5);
        // The cards keep their size until .55 and are gone at the end.
        var size = 1.25f - 1.25f * Part(time, .55f, 1);
        for (var i = 0; i < 9; i++)
        {
            // A card that turns over looks narrow, and shows its red back.
            var (side, angle) = (MathF.Cos(time * 16 + i * 2.1f), -52 + 11.5f * i);
            // The cosine narrows the card as it turns over, but never below 3.9 to each side, so
            // it doesn't vanish when seen edge on.
            var half = 13 * Math.Max(.3f, Math.Abs(side));
            var far = 40 + (90 + 60 * Chance(i, 2)) * Out(Part(time, 0, .6f));
            var at = Around(angle, far) + new SKPoint(0, 60 * time * time);
            if (time < .4f) brush.Streak(Around(angle, far * .45f), at, 7 * (1 - time), White);
            // The path needs points in its numbers. In a culture with decimal commas, normal
            // formatting would write 3,9 and spoil it.
            brush.Body(FormattableString.Invariant($"M{-half} -19 L{half} -19 L{half} 19 L{-half} 19 Z"), side < 0 ? Red : White, at, size, angle + 90 + time * 320);
            // The heart is painted only while the face is wide enough, at more than 6.5 to each
            // side, as its own width doesn't narrow with the card.
            if (side > .5f) brush.Body("M0 9 C-16 -2 -8 -12 0 -5 C8 -12 16 -2 0 9 Z", i % 2 == 0 ? Red : Inker.Ink, at, .8f * size, angle + 90 + time * 320);
        }
        brush.Ink(3, 0);
    }

    /// <summary>Where something is that flies in an arc.</summary>
    static SKPoint Thrown(SKPoint from, float angle, float speed, float time) => from + Around(angle, speed * Out(time * .8f) * .62f) + new SKPoint(0, 330 * time * time);
}
