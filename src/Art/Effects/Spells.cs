/*
 * Draws the effects that help, weaken or accompany a fighter. A method computes its picture from
 * the time alone, and Parry and Arrows serve two names through lambdas that bind their extra
 * arguments. Shield and Parry cut their plates with path operations, Shield and the unbroken Parry
 * through Hexagon. Stun, Daze and Reaper repeat, so their motion at time 1 must match that at time
 * 0.
 */
using Dorvane.Art.Figures.Drawing;
using SkiaSharp;
using static Dorvane.Art.Effects.EffectBrush;

namespace Dorvane.Art.Effects;

/// <summary>Effects that help or weaken a fighter without an attack.</summary>
static class Spells
{
    const string Plus = "M-7 -20 L7 -20 L7 -7 L20 -7 L20 7 L7 7 L7 20 L-7 20 L-7 7 L-20 7 L-20 -7 L-7 -7 Z";
    const string Chevron = "M-42 14 L0 -24 L42 14 L42 34 L0 -3 L-42 34 Z";

    /// <summary>
    /// The four reaper shapes share one coordinate system, so Reaper draws them without a place,
    /// and a change to one must fit the others.
    /// </summary>
    const string Cloak = "M0 -290 C34 -286 52 -250 50 -214 C78 -196 88 -120 96 -24 L74 -46 L58 -14 L36 -44 L14 -10 L-10 -44 L-32 -14 L-54 -46 L-76 -16 L-96 -40 C-88 -130 -78 -196 -50 -214 C-52 -250 -34 -286 0 -290 Z";
    const string Hood = "M0 -268 C22 -264 34 -240 29 -212 C16 -196 -16 -196 -29 -212 C-34 -240 -22 -264 0 -268 Z";
    const string Staff = "M78 -4 L88 -4 L80 -312 L70 -312 Z";
    const string Blade = "M86 -300 C40 -334 -30 -330 -84 -276 C-30 -300 30 -298 80 -272 Z";

    static readonly SKColor White = Tones.Of(0xFFFDF2), Green = Tones.Of(0x5CE070), Blue = Tones.Of(0x4FA8FF), Pink = Tones.Of(0xFF5C9A), Gold = Tones.Of(0xFFD24A), Lilac = Tones.Of(0xB8A8FF);

    public static readonly Dictionary<string, EffectSheet> All = new()
    {
        ["heal"] = Effects.Film(15, .85f, Heal, light: 0x5CE070, width: 304),
        ["shield"] = Effects.Film(14, .75f, Shield, light: 0x4FA8FF, width: 300, height: 336),
        ["parry"] = Effects.Film(9, .42f, (brush, time) => Parry(brush, time, breaks: false), light: 0x4FA8FF),
        ["broken shield"] = Effects.Film(10, .5f, (brush, time) => Parry(brush, time, breaks: true), light: 0x4FA8FF),
        ["buff"] = Effects.Film(13, .65f, (brush, time) => Arrows(brush, time, Blue, -1), light: 0x4FA8FF),
        ["debuff"] = Effects.Film(13, .65f, (brush, time) => Arrows(brush, time, Pink, 1), light: 0xFF5C9A),
        ["stun"] = Effects.Film(12, .9f, Stun, floor: .95f),
        ["daze"] = Effects.Film(14, 1.2f, Daze, floor: .95f, height: 272),
        ["reaper"] = new(256, 368, 16, 1.6f, .93f, Reaper),
        ["summon"] = Effects.Film(16, .95f, Summon, floor: .84f, light: 0x8A7CFF),
    };

    static void Heal(EffectBrush brush, float time)
    {
        brush.Glow(default, 122 * Swell(time), Green.WithAlpha(150));
        for (var i = 0; i < 10; i++)
        {
            // Starts fall between 0 and .4 and ends between .6 and 1, so a sign lives for at least
            // .2.
            var own = Part(time, Chance(i) * .4f, .6f + Chance(i, 2) * .4f);
            if (own is 0 or 1) continue;
            // At the sides of the body, so that the face stays visible.
            var place = new SKPoint((i % 2 * 2 - 1) * (56 + 44 * Chance(i, 4)) + 6 * MathF.Sin(own * 8 + i), 84 - 170 * own);
            if (i % 4 == 3) brush.Star(place, 15 * Swell(own), .3f, 4, 0, White);
            else brush.Body(Plus, i % 3 == 0 ? White : Green, place, (.8f + .7f * Chance(i, 3)) * MathF.Sqrt(Swell(own)));
        }
        brush.Ink(4, 4);
    }

    static void Shield(EffectBrush brush, float time)
    {
        // Plates close in from outside, form a wall in front of the fighter, flash, and part again.
        var closed = Out(Part(time, 0, .35f));
        var away = Part(time, .75f, 1);
        brush.Glow(default, 124 * Swell(time), Blue.WithAlpha(150));
        // The size condition does not depend on i, so either all four plates appear or none; it
        // spares the path operation hexagons smaller than 3.4.
        for (var i = 0; i < 4 && closed * (1 - away) >= .1f; i++)
        {
            var row = i - 1.5f;
            // When closed, the plates are 59 apart, the height of a hexagon of size 34 (34 times
            // the root of 3 is 58.9), so they just touch. The square of row bends the wall: x is
            // -90.25 for the inner two and -76.25 for the outer two.
            var place = new SKPoint(-92 + 7 * row * row - 30 * (1 - closed), row * 59 * (1.5f - .5f * closed + .2f * away));
            using var outside = Hexagon(place, 34 * closed * (1 - away));
            using var inside = Hexagon(place, 18 * closed * (1 - away));
            // The flash runs from plate to plate, .07 later each time. Op returns a new path, so
            // disposing of both hexagons leaves the ring intact.
            brush.Body(outside.Op(inside, SKPathOp.Difference), Tones.Mix(Blue, White, Swell(Part(time, .25f + i * .07f, .6f + i * .07f)) * .9f));
        }
        brush.Ink(4, 5);
    }

    /// <summary>A single plate before the fist: it gives way a little and holds, or bursts into its six parts.</summary>
    static void Parry(EffectBrush brush, float time, bool breaks)
    {
        const float size = 54;
        var gone = Part(time, breaks ? .3f : .6f, 1);
        brush.Glow(default, 92 * (1 - gone), Blue.WithAlpha(150));
        var colour = Tones.Mix(Blue, White, 1 - Part(time, 0, .45f));
        if (!breaks)
        {
            // Grows from 43.2 to 54 by time .3, then shrinks from .6 on to a fifth, 10.8.
            var held = size * (.8f + .2f * Out(Part(time, 0, .3f))) * (1 - .8f * gone);
            using var outside = Hexagon(default, held);
            using var inside = Hexagon(default, held * .5f);
            brush.Body(outside.Op(inside, SKPathOp.Difference), colour);
        }
        for (var part = 0; breaks && part < 6; part++)
        {
            var (from, to) = (part * 60, part * 60 + 60);
            using var edge = new SKPathBuilder();
            edge.MoveTo(Around(from, size));
            foreach (var corner in (SKPoint[])[Around(to, size), Around(to, size * .5f), Around(from, size * .5f)]) edge.LineTo(corner);
            edge.Close();
            // The shard is built around the centre of the plate, so its own middle, at radius
            // 35.1, is needed to turn it in place. It starts 4 further out, which opens gaps
            // between the parts, and ends at 87.1.
            var (shard, middle, place) = (edge.Detach(), Around(from + 30, size * .65f), Around(from + 30, size * .65f + 4 + 48 * Out(gone)));
            // With PreConcat the last matrix acts first: the middle goes to the origin, is scaled
            // and turned there, and only then moves to its place. Another order would swing the
            // shard around a wrong point.
            shard.Transform(SKMatrix.CreateTranslation(place.X, place.Y).PreConcat(SKMatrix.CreateRotationDegrees(130 * gone * (part % 2 * 2 - 1)))
                .PreConcat(SKMatrix.CreateScale(1 - .8f * gone, 1 - .8f * gone)).PreConcat(SKMatrix.CreateTranslation(-middle.X, -middle.Y)));
            brush.Body(shard, colour);
        }
        brush.Ink(4, 5);
    }

    /// <summary>
    /// The caller disposes of the path. Corner 0 points right, so the flat sides are at the top and
    /// bottom, where Shield stacks its plates.
    /// </summary>
    static SKPath Hexagon(SKPoint middle, float size)
    {
        using var path = new SKPathBuilder();
        path.MoveTo(middle + Around(0, size));
        for (var corner = 1; corner < 6; corner++) path.LineTo(middle + Around(corner * 60, size));
        path.Close();
        return path.Detach();
    }

    static void Arrows(EffectBrush brush, float time, SKColor colour, int way)
    {
        brush.Glow(default, 118 * Swell(time), colour.WithAlpha(130));
        // On both sides of the body.
        for (var i = 0; i < 6; i++)
        {
            var (row, side) = (i / 2, i % 2 * 2 - 1);
            var own = Part(time, row * .12f + i % 2 * .05f, .72f + row * .14f);
            if (own is 0 or 1) continue;
            // With way -1, row 0 moves from y 66 up to -54; with way 1, from -66 down to 54. Later
            // rows trail by 30 each. The chevron points up in its path, so the downward one is
            // turned by 180.
            brush.Body(Chevron, row == 1 ? White : colour, new(side * 88, way * (-66 + 120 * Out(own) - row * 30)),
                (.72f - row * .1f) * MathF.Sqrt(Swell(own)), way > 0 ? 180 : 0);
        }
        brush.Ink(5, 5);
        for (var i = 0; i < 8; i++)
        {
            var x = (i - 3.5f) * 30;
            var own = Part(time, Chance(i) * .3f, .7f + .3f * Chance(i, 2));
            var y = way * (-90 + 180 * own);
            // The lines stand at 15, 45, 75 and 105 on either side, and the test keeps the outer
            // two of each side, clear of the body.
            if (Math.Abs(x) > 50 && own is > 0 and < 1) brush.Streak(new(x, y - way * 34 * Swell(own)), new(x, y), 4.5f, White);
        }
        brush.Ink(3, 0);
    }

    /// <summary>Stars that circle around the fighter's head. Loops seamlessly.</summary>
    static void Stun(EffectBrush brush, float time)
    {
        var head = new SKPoint(0, -196);
        // Three stars stand 120 degrees apart and turn by 120 in a loop, so at time 1 a star is
        // where its neighbour began.
        SKPoint Place(int i) => Around(time * 120 + i * 120, 76, .3f);
        brush.Ring(head, 76, 5, White.WithAlpha(90), .3f);
        // Sorted by height, the farther stars come first, and the Ink inside the loop finishes one
        // before a nearer star covers it.
        foreach (var i in Enumerable.Range(0, 3).OrderBy(i => Place(i).Y))
        {
            var near = 1 + Place(i).Y / 90;
            brush.Star(head + Place(i), 27 * near, .46f, 5, -90 + 14 * MathF.Sin(time * MathF.Tau), Gold);
            brush.Ink(4.5f, 5);
        }
    }

    /// <summary>A swirl with two arms that turns above the fighter's head. Loops seamlessly.</summary>
    static void Daze(EffectBrush brush, float time)
    {
        const int beads = 40;
        // Two beads in a row share one distance, one on each arm, since i / 2 drops the remainder.
        // Half a turn per loop swaps the arms, which look alike.
        for (var i = 0; i < beads * 2; i++)
        {
            // Closer together outside, where the arms are longer.
            var far = MathF.Sqrt(i / 2 / (float)beads);
            brush.Ball(new SKPoint(0, -215) + Around(i % 2 * 180 + far * 290 - time * 180, 6 + 62 * far, .34f), 2 + 5 * Swell(.1f + .9f * far), White);
        }
        brush.Ink(4, 0);
    }

    /// <summary>A reaper who sways behind a fighter in last stand. Loops seamlessly.</summary>
    static void Reaper(EffectBrush brush, float time)
    {
        var sway = MathF.Sin(time * MathF.Tau);
        brush.Glow(new(0, -160), 122, Tones.Of(0xFF2A4A).WithAlpha((byte)(120 + 30 * sway)), 1.3f);
        // Staff and blade take the same turn, so they stay joined; cloak and hood lean the other
        // way.
        brush.Body(Staff, Tones.Of(0x8A6A5C), turn: 1.2f * sway);
        brush.Body(Blade, Tones.Of(0xD8DCF0), turn: 1.2f * sway);
        brush.Body(Cloak, Tones.Of(0x4A3A72), turn: -1.5f * sway);
        brush.Body(Hood, Tones.Of(0x120A20), turn: -1.5f * sway);
        brush.Ink(5, 8);
        // Comes after Ink, so that the eyes glow on top of the dark hood.
        foreach (var side in new[] { -1, 1 }) brush.Glow(new(side * 12 - 6 * sway, -232), 15 + 2 * sway, Tones.Of(0xFF3C50));
    }

    static void Summon(EffectBrush brush, float time)
    {
        var light = Swell(Part(time, .1f, 1));
        for (var i = 0; i < 5; i++) brush.Glow(new((i - 2) * 26, -90), 100 * light, Tones.Of(0x8A7CFF).WithAlpha(70), 1.2f);
        // The dark ring lies under a thinner gold one of the same radius and shows as its rim.
        brush.Ring(default, 96 * Out(Part(time, 0, .3f)), 13 * (1 - Part(time, .75f, 1)), Inker.Ink, .3f);
        brush.Ring(default, 96 * Out(Part(time, 0, .3f)), 7 * (1 - Part(time, .75f, 1)), Gold, .3f);
        for (var i = 0; i < 9; i++)
        {
            // Beams start between .1 and .4 and end between .7 and 1, so the circle is already
            // growing when the first one rises.
            var own = Part(time, .1f + Chance(i) * .3f, .7f + Chance(i, 2) * .3f);
            if (own is 0 or 1) continue;
            var place = Around(i * 40, 80, .28f);
            brush.Streak(new(place.X, place.Y - 30 * own), new(place.X, place.Y - 190 * Out(own)), 7 * Swell(own), i % 2 == 0 ? White : Lilac);
        }
        brush.Ink(3.5f, 0);
        for (var i = 0; i < 6; i++)
            brush.Star(new((i - 2.5f) * 34, -40 - 130 * Part(time, Chance(i) * .3f, 1)), 14 * Swell(Part(time, Chance(i) * .3f, 1)), .3f, 4, 0, Gold);
        brush.Ink(3, 0);
    }
}
