/*
 * Paints one landmark per public method, which CityMap calls with the back corner of the lot in
 * squares, once the pavement is down. Two measures are mixed: offsets in squares, which go through
 * Ground, and pixels, which go to the brush from a point that Ground.Place has returned. Nothing
 * is sorted by depth, so the order of the statements decides what hides what, broadly from the
 * ground up and from back to front. A glow tints what is already painted, and whatever follows
 * lies over it.
 */
using SkiaSharp;

namespace Dorvane.Art.Scenery.City;

/// <summary>The landmark of each district, on an area of five squares.</summary>
static class Landmarks
{
    /// <summary>
    /// Two blocks and the street between them, equal to Pitch + Built in CityMap, 3 + 2.2. Those
    /// constants are private there, so a change to them has to be repeated here, or the landmarks
    /// no longer fill their pavement.
    /// </summary>
    const float Lot = 5.2f;

    static readonly SKColor Gold = new(0xFFFFCC42), Pink = new(0xFFFF549E), Cyan = new(0xFF5CE4FF), Mint = new(0xFF6CFFC0), Red = new(0xFFF2444A), Steel = new(0xFF5A6090), Dark = new(0xFF241A44);

    /// <summary>Shop fronts with awnings around a crossing.</summary>
    public static void Streets(Ground ground, float u, float v)
    {
        // The roads run from 2.3 to 3 on both axes, in the gap between shops that cover .1 to 2.1
        // and 3.2 to 5.2. The shops are listed from the back corner to the front one, so that
        // nearer walls cover farther ones.
        ground.Plane(u, v + 2.3f, Lot, .7f, Dark);
        ground.Plane(u + 2.3f, v, .7f, Lot, Dark);
        (float U, float V, SKColor Wall, SKColor Tube, string Sign)[] shops =
            [(.1f, .1f, new(0xFF6C3C7C), Pink, "GYM"), (3.2f, .1f, new(0xFF3C4C8C), Cyan, "BAR"), (.1f, 3.2f, new(0xFF7C4050), Gold, "RAMEN"), (3.2f, 3.2f, new(0xFF4C3A86), Mint, "PAWN")];
        foreach (var (du, dv, wall, tube, sign) in shops)
        {
            var (x, y) = (u + du, v + dv);
            ground.Box(x, y, 2, 2, 52, wall);
            ground.Windows(x, y, 2, 2, 52, new(0xFFFFD890), 55, from: 20);
            // Both awnings begin inside the wall, at 1.9 of its 2 squares, and stick out by .2, so
            // no gap shows between them and the shop.
            ground.Box(x, y + 1.9f, 2.1f, .3f, 4, tube, from: 17, line: 1.6f);
            ground.Box(x + 1.9f, y, .3f, 2.1f, 4, tube, from: 17, line: 1.6f);
            ground.Glow(x + 1, y + 2.2f, 8, 44, tube.WithAlpha(120));
            ground.Sign(sign, x + 1, y + 1, 76, 24, tube);
        }
    }

    /// <summary>A hall with a round roof, and a departing train.</summary>
    public static void Station(Ground ground, float u, float v)
    {
        for (var track = 0; track < 3; track++)
        {
            // The pairs of rails start at 3.5, 4.1 and 4.7. The train covers 3.45 to 3.9 and so
            // stands on the first pair. The rails run .4 past the lot, which is half the width of
            // a street.
            var along = v + 3.5f + track * .6f;
            ground.Line(new(0xFF8A86B8), 2, Ground.Place(u - .4f, along), Ground.Place(u + Lot + .4f, along));
            ground.Line(new(0xFF8A86B8), 2, Ground.Place(u - .4f, along + .25f), Ground.Place(u + Lot + .4f, along + .25f));
        }
        ground.Box(u + .2f, v + .2f, Lot - .4f, 2.8f, 34, new(0xFF5C5488));
        ground.Windows(u + .2f, v + .2f, Lot - .4f, 2.8f, 34, new(0xFFFFE2A0), 80);
        // Six slabs, each 5 high, approximate the curve. Every slab starts .22 later and is .44
        // shallower than the one below, so all stay centred on v + 1.6, and the last is only .4
        // deep.
        for (var step = 0; step < 6; step++) ground.Box(u + .2f, v + .3f + step * .22f, Lot - .4f, 2.6f - step * .44f, 5, new(0xFF7C9CC8), from: 34 + step * 5, line: 1.2f);
        // Stands within the hall's footprint, so it has to follow the hall and its roof to rise in
        // front of them.
        ground.Drum(u + 4.5f, v + 2.5f, .42f, 92, new(0xFF6A5C96), new(0xFF8A7CC0));
        var clock = Ground.Place(u + 4.5f, v + 2.5f, 78);
        ground.Brush.Oval(clock.X, clock.Y + 5, 14, 14, Brush.Ink);
        ground.Brush.Oval(clock.X, clock.Y + 5, 11, 11, new(0xFFFFF4D0));
        for (var car = 0; car < 3; car++)
        {
            ground.Box(u + .3f + car * 1.6f, v + 3.45f, 1.5f, .45f, 16, Red);
            // Passes a height of 20 although the car is 16 high. Windows needs 9 < height - 8 for
            // its first row, so 16 would give none, while 20 gives one row from 9 to 16, right up
            // to the roof.
            ground.Windows(u + .3f + car * 1.6f, v + 3.45f, 1.5f, .45f, 20, new(0xFFFFF0B0), 100);
        }
    }

    /// <summary>Homes made of stacked containers.</summary>
    public static void Containers(Ground ground, float u, float v)
    {
        SKColor[] paints = [new(0xFF2E8CA8), new(0xFFD86A3C), new(0xFF4C60B8), new(0xFFB83C6C), new(0xFF3CA080)];
        for (var stack = 0; stack < 9; stack++)
        {
            var (x, y) = (u + .2f + stack % 3 * 1.7f, v + .2f + stack / 3 * 1.7f);
            // The number of levels repeats as 3, 2, 5, 4. For stack 2, (10 + 2) % 4 is 0, which
            // leaves 5 levels. No chance is involved, so the skyline of the stacks is the same on
            // every run.
            for (var level = 0; level < 5 - (stack * 5 + 2) % 4; level++)
            {
                // Levels are 20 apart and boxes 19 high, which leaves a thin seam. The colour
                // moves on by 2 of 5 per level, so no stack repeats one: stack 2 uses 1, 3, 0, 2,
                // 4.
                ground.Box(x, y, 1.45f, 1.3f, 19, paints[(stack * 3 + level * 2) % paints.Length], from: level * 20, line: 1.8f);
                ground.Windows(x, y, 1.45f, 1.3f, 22, Cyan, 45, from: level * 20);
            }
        }
        ground.Sign("99", u + 2.4f, v + 2.4f, 128, 62, Cyan);
        ground.Glow(u + 2.6f, v + 2.6f, 110, 90, Cyan.WithAlpha(70));
    }

    /// <summary>A club with a glowing cocktail glass on its roof.</summary>
    public static void Bar(Ground ground, float u, float v)
    {
        ground.Box(u + .5f, v + .5f, 4.2f, 4.2f, 40, new(0xFF6A2C5C));
        ground.Windows(u + .5f, v + .5f, 4.2f, 4.2f, 40, Pink, 70);
        ground.Box(u + 1.2f, v + 1.2f, 2.8f, 2.8f, 22, new(0xFF7C3A72), from: 40);
        // The foot of the glass, just above the upper box, whose top is at 40 + 22 = 62. The glass
        // is built from pixel offsets to this point, so moving it moves the whole sign.
        var foot = Ground.Place(u + 2.6f, v + 2.6f, 64);
        ground.Glow(u + 2.6f, v + 2.6f, 120, 120, Pink.WithAlpha(130));
        var brush = ground.Brush;
        brush.Stroke(foot.X, foot.Y, foot.X, foot.Y - 44, 9, Brush.Ink);
        brush.Stroke(foot.X, foot.Y, foot.X, foot.Y - 44, 5, Cyan);
        brush.Stroke(foot.X - 18, foot.Y, foot.X + 18, foot.Y, 5, Cyan);
        // The bowl's tip, 42 above the foot, overlaps the stem, which ends at 44. The drink fits
        // inside the bowl and has to follow it, and the straw comes last to cross both.
        brush.Shape(Cyan, 4, foot.X - 42, foot.Y - 92, foot.X + 42, foot.Y - 92, foot.X, foot.Y - 42);
        brush.Shape(Pink, 0, foot.X - 30, foot.Y - 84, foot.X + 30, foot.Y - 84, foot.X, foot.Y - 49);
        brush.Stroke(foot.X + 8, foot.Y - 70, foot.X + 38, foot.Y - 112, 4, Gold);
    }

    /// <summary>A round shaft with fire at its bottom.</summary>
    public static void Pit(Ground ground, float u, float v)
    {
        var middle = Ground.Place(u + Lot / 2, v + Lot / 2);
        var brush = ground.Brush;
        (float Size, SKColor Colour)[] rings = [(1, Brush.Ink), (.96f, new(0xFF6C5878)), (.82f, new(0xFF4C3458)), (.68f, new(0xFF7A2C40)), (.53f, new(0xFFC84438)), (.38f, new(0xFFFF9448)), (.2f, new(0xFFFFE090))];
        // Each smaller oval lies 5 pixels lower, so more wall shows at the back than at the front,
        // as when looking down into a shaft. Between the second and third ring the gap is about 15
        // pixels behind and 5 in front. The largest has to come first, or it would cover the rest.
        foreach (var (index, (size, colour)) in rings.Index()) brush.Oval(middle.X, middle.Y + index * 5, 142 * size, 71 * size, colour);
        brush.Glow(middle.X, middle.Y, 200, 130, new(255, 100, 50, 120));
        foreach (var (du, dv) in ((float, float)[])[(.2f, .2f), (4.5f, .2f), (.2f, 4.5f), (4.5f, 4.5f)])
        {
            ground.Box(u + du, v + dv, .55f, .55f, 46, new(0xFF5A4468));
            ground.Glow(u + du + .3f, v + dv + .3f, 50, 26, new(0xFFFF6A40));
        }
    }

    /// <summary>Grandstands around a lit ring.</summary>
    public static void Stadium(Ground ground, float u, float v)
    {
        var (brush, middle) = (ground.Brush, Ground.Place(u + Lot / 2, v + Lot / 2));
        for (var step = 0; step < 7; step++)
        {
            // The rim climbs from 34 over 40 to 46, then the seats drop by 9 per step down to 10,
            // while the size shrinks from 1 to .55. Both branches have to fit together at step 2,
            // the highest point.
            var (size, rise) = (1 - step * .075f, step < 2 ? 34 + step * 6 : 46 - (step - 2) * 9);
            // Only the outermost step needs a wall. A drum of radius 2.6 is 2.6 * 40 * 1.41 = 147
            // pixels in half width and 73 in half height, the same measures the ovals start from.
            if (step == 0) ground.Drum(u + Lot / 2, v + Lot / 2, 2.6f, rise, new(0xFF4C509C), new(0xFF8088D8));
            else brush.Oval(middle.X, middle.Y - rise, 147 * size, 73 * size, step % 2 == 0 ? new(0xFF6A5CB8) : new(0xFF463C88));
        }
        for (var fan = 0; fan < 130; fan++)
        {
            // Turning by 2.4 radians, close to the golden angle, spreads the fans without visible
            // spokes. They share five rows, from .66 to .88 of the full size, and the outer rows
            // sit higher, from about 26 to 39 pixels up.
            var (sin, cos) = MathF.SinCos(fan * 2.4f);
            var size = .66f + fan % 5 * .055f;
            brush.Oval(middle.X + cos * 147 * size, middle.Y - 22 - (size - .6f) * 60 + sin * 73 * size, 2, 2, brush.Pick(Gold, Pink, Cyan, SKColors.White));
        }
        // Just fits into the lowest step, which measures 147 * .55 = 81 by 40.
        brush.Oval(middle.X, middle.Y - 6, 78, 39, new(0xFF3C9C68));
        brush.Glow(middle.X, middle.Y - 12, 120, 70, new(255, 250, 200, 150));
        ground.Box(u + 2.05f, v + 2.05f, 1.2f, 1.2f, 8, new(0xFFE8ECFF));
        foreach (var (du, dv) in ((float, float)[])[(.1f, 2.6f), (2.6f, .1f), (5, 2.6f), (2.6f, 5)])
        {
            var mast = Ground.Place(u + du, v + dv, 96);
            ground.Line(Brush.Ink, 6, Ground.Place(u + du, v + dv), mast);
            ground.Line(Steel, 3, Ground.Place(u + du, v + dv), mast);
            brush.Box(mast.X - 13, mast.Y - 9, 26, 13, new(0xFFFFFCE0), 3, 3);
            brush.Glow(mast.X, mast.Y, 60, 50, new(255, 250, 210, 170));
        }
    }

    /// <summary>Chimneys, tanks, and leaking slime.</summary>
    public static void Factory(Ground ground, float u, float v)
    {
        var slime = new SKColor(0xFF8CF04C);
        ground.Plane(u + .1f, v + 3.5f, Lot - .2f, 1.6f, slime, 3);
        ground.Plane(u + .5f, v + 3.9f, 2.2f, .7f, new(0xFFC8FF8C));
        ground.Glow(u + 2.6f, v + 4.2f, 0, 190, slime.WithAlpha(90));
        ground.Box(u + .2f, v + .2f, 2.9f, 3, 44, new(0xFF4C5C68));
        ground.Windows(u + .2f, v + .2f, 2.9f, 3, 44, slime, 50);
        foreach (var (du, height) in ((float, int)[])[(.8f, 108), (1.7f, 128), (2.6f, 98)])
        {
            // The listed height counts from the ground, but the chimney stands on the hall's roof
            // at 44, so that part is taken off: 108 gives a drum of 64. The smoke starts from the
            // full height.
            ground.Drum(u + du, v + 1.2f, .27f, height - 44, new(0xFF9A6A70), Brush.Ink, from: 44);
            var mouth = Ground.Place(u + du, v + 1.2f, height);
            // Each puff drifts 9 right and 15 up, grows, and fades by 26, from 150 down to 46. The
            // cast to byte limits the count: a seventh puff would get -6, which wraps around to
            // 250 and turns nearly opaque.
            for (var puff = 0; puff < 5; puff++) ground.Brush.Oval(mouth.X + puff * 9, mouth.Y - 10 - puff * 15, 10 + puff * 4, 9 + puff * 3, new SKColor(150, 220, 120, (byte)(150 - puff * 26)));
        }
        ground.Drum(u + 4.2f, v + .9f, .62f, 40, new(0xFF6C8078), new(0xFF94A89C));
        ground.Drum(u + 4.2f, v + 2.5f, .62f, 34, new(0xFF6C8078), slime);
    }

    /// <summary>A boxing ring on top of a block of flats.</summary>
    public static void Ring(Ground ground, float u, float v)
    {
        // Everything on top of the flats is measured from this level, so the building can change
        // its height without the ring coming loose.
        const float Roof = 104;
        ground.Box(u + .5f, v + .5f, 4.3f, 4.3f, Roof, new(0xFF54408C));
        ground.Windows(u + .5f, v + .5f, 4.3f, 4.3f, Roof, new(0xFFFFD27A), 46);
        ground.Box(u + 1.1f, v + 1.1f, 3.1f, 3.1f, 9, new(0xFFE8E4FF), new(0xFFF4F0FF), from: Roof);
        ground.Plane(u + 1.9f, v + 1.9f, 1.5f, 1.5f, Red, 0, Roof + 9);
        foreach (var (rope, colour) in ((float, SKColor)[])[(18, Red), (26, SKColors.White), (34, new(0xFF5C8CFF))])
        {
            SKPoint[] posts = [Ground.Place(u + 1.1f, v + 1.1f, Roof + rope), Ground.Place(u + 4.2f, v + 1.1f, Roof + rope), Ground.Place(u + 4.2f, v + 4.2f, Roof + rope), Ground.Place(u + 1.1f, v + 4.2f, Roof + rope)];
            // The corners are listed in order around the ring, and the remainder joins the last
            // one to the first. The posts are drawn after the ropes to cover their ends.
            for (var post = 0; post < 4; post++) ground.Line(colour, 2.6f, posts[post], posts[(post + 1) % 4]);
        }
        foreach (var (du, dv) in ((float, float)[])[(1.1f, 1.1f), (4.2f, 1.1f), (1.1f, 4.2f), (4.2f, 4.2f)])
            ground.Line(Brush.Ink, 6, Ground.Place(u + du, v + dv, Roof + 6), Ground.Place(u + du, v + dv, Roof + 38));
        ground.Glow(u + 2.65f, v + 2.65f, Roof + 20, 130, new(255, 240, 190, 110));
    }

    /// <summary>The tallest building of the city, with a beacon.</summary>
    public static void Tower(Ground ground, float u, float v)
    {
        // The parts rest on each other: 16 + 96 = 112, 112 + 70 = 182, and 182 + 44 = 226, where
        // the mast begins. A change to one height has to be carried through to all parts above it,
        // and to the mast.
        ground.Box(u + .4f, v + .4f, 4.5f, 4.5f, 16, new(0xFF3C4688));
        (float Inset, float From, float Height)[] parts = [(1, 16, 96), (1.45f, 112, 70), (1.9f, 182, 44)];
        foreach (var (inset, from, height) in parts)
        {
            var size = Lot - 2 * inset;
            ground.Box(u + inset, v + inset, size, size, height, new(0xFF4458AC), from: from);
            ground.Windows(u + inset, v + inset, size, size, height, new(0xFFA8E4FF), 64, from: from);
        }
        var tip = Ground.Place(u + Lot / 2, v + Lot / 2, 290);
        ground.Line(Brush.Ink, 8, Ground.Place(u + Lot / 2, v + Lot / 2, 226), tip);
        ground.Line(new(0xFFB8C8FF), 4, Ground.Place(u + Lot / 2, v + Lot / 2, 226), tip);
        ground.Brush.Glow(tip.X, tip.Y, 60, 60, new(0xFFFF5060));
        ground.Glow(u + Lot / 2, v + Lot / 2, 120, 150, Cyan.WithAlpha(60));
    }

    /// <summary>The grandest house of the city: three golden roofs on red walls, with a dragon around them.</summary>
    public static void Palace(Ground ground, float u, float v)
    {
        SKColor wall = new(0xFFC8303C), roof = new(0xFFF0A830), ridge = new(0xFFFFE694), lantern = new(0xFFFF5A38), stone = new(0xFFB8A4A8);
        ground.Glow(u + Lot / 2, v + Lot / 2, 70, 330, Gold.WithAlpha(110));
        ground.Box(u, v, Lot, Lot, 7, Brush.Mix(stone, Brush.Ink, .3f));
        ground.Box(u + .3f, v + .3f, Lot - .6f, Lot - .6f, 7, stone, from: 7);
        // The far half of the dragon goes before the house and the near half after it, which makes
        // the body seem to wind around the walls.
        Coil(isBehind: true);
        foreach (var (size, from, tall, rise) in ((float, float, float, float)[])[(3.5f, 14, 40, 44), (2.4f, 66, 30, 40), (1.4f, 112, 24, 42)])
        {
            var inset = (Lot - size) / 2;
            ground.Box(u + inset, v + inset, size, size, tall, wall, from: from);
            ground.Windows(u + inset, v + inset, size, size, tall, Gold, 96, from: from);
            // The eaves reach .55 beyond the walls on each side and start 4 below their top. The
            // lowest roof spans 50 to 94 and the next storey starts at 66, so that storey grows
            // out of the roof instead of floating over it.
            ground.Pagoda(u + inset - .55f, v + inset - .55f, size + 1.1f, from + tall - 4, rise, roof, ridge);
            // The left, front and right corners of the eaves; a lantern at the back would be
            // hidden.
            foreach (var (du, dv) in ((float, float)[])[(-.55f, size + .55f), (size + .55f, size + .55f), (size + .55f, -.55f)])
                Lantern(Ground.Place(u + inset + du, v + inset + dv, from + tall - 6));
        }
        var top = Ground.Place(u + Lot / 2, v + Lot / 2, 180);
        ground.Brush.Glow(top.X, top.Y, 60, 60, ridge);
        ground.Brush.Oval(top.X, top.Y, 9, 9, Brush.Ink);
        ground.Brush.Oval(top.X, top.Y, 6.5f, 6.5f, new(0xFFFFF8DC));
        Coil(isBehind: false);

        void Lantern(SKPoint place)
        {
            ground.Brush.Glow(place.X, place.Y + 5, 24, 24, lantern);
            ground.Brush.Oval(place.X, place.Y + 5, 6.5f, 7.5f, Brush.Ink);
            ground.Brush.Oval(place.X, place.Y + 5, 4.6f, 5.6f, lantern);
            ground.Brush.Oval(place.X, place.Y + 5, 1.8f, 5, ridge);
        }

        // Winds up around the house, from its tail in front to its head.
        void Coil(bool isBehind)
        {
            const int Links = 240;
            SKColor skin = new(0xFF28B890), belly = new(0xFFB8FFD8);
            (SKPoint Place, float Size, bool IsBehind) Link(int link)
            {
                var way = link / (float)Links;
                // About 1.3 turns in all. A link counts as behind when cos + sin is negative,
                // which means its u + v is smaller than that of the middle of the house. The tail
                // and the head both come out in front.
                var (sin, cos) = MathF.SinCos(.3f + way * 8.2f);
                var reach = 3 - way * 1.1f;
                // The body climbs from 16 to 134 while its reach narrows from 3 to 1.9 squares.
                // Its radius grows from 2 to 9 and stays there from link 100 on, where way * 2.4
                // reaches 1.
                return (Ground.Place(u + Lot / 2 + reach * cos, v + Lot / 2 + reach * sin, 16 + way * 118), 2 + 7 * MathF.Min(1, way * 2.4f), cos + sin < 0);
            }

            // Spikes go first, so that the body covers their lowest 2 pixels. The pattern matches
            // every link and only unpacks it; the comparison selects the half for this pass.
            for (var link = 0; link < Links; link += 6)
                if (Link(link) is var (place, size, hides) && hides == isBehind) ground.Brush.Shape(lantern, 2, place.X - 5, place.Y - size + 2, place.X, place.Y - size - 7, place.X + 5, place.Y - size + 2);
            // All ink ovals come before all skin ovals, so the links merge into one smooth tube
            // with a single outline. Drawn link by link, each outline would cut across the link
            // before it.
            foreach (var (more, colour) in ((float, SKColor)[])[(2.4f, Brush.Ink), (0, skin)])
                for (var link = 0; link <= Links; link++)
                    if (Link(link) is var (place, size, hides) && hides == isBehind) ground.Brush.Oval(place.X, place.Y, size + more, size + more, colour);
            for (var link = 0; link <= Links; link += 2)
                if (Link(link) is var (place, size, hides) && hides == isBehind) ground.Brush.Oval(place.X, place.Y + size * .45f, size * .5f, size * .35f, belly);
            // The head belongs to the last link and passes this test in just one of the two calls,
            // so it is drawn once, over the finished body.
            if (Link(Links) is var (head, _, hidden) && hidden == isBehind) Districts.DragonPalace.Head(ground.Brush, head.X, head.Y, .34f, .34f, skin);
        }
    }
}
