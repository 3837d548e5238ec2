/*
 * Paints a figure as layers that cover each other, so the order of the calls in Draw decides what
 * is in front. Each body part paints its own shapes and then calls Pieces, which picks the costume
 * pieces for one Place and lays them on that part's Surface, a function from local coordinates to
 * a point of the picture. Along a limb, y runs from 0 at the top over 1 at the joint to 2 at the
 * end. Dyed supplies the colours and darkens them while _far is set.
 */
using System.Numerics;
using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.Motion;
using Dorvane.Art.Figures.Wardrobe;
using SkiaSharp;

namespace Dorvane.Art.Figures.People;

/// <summary>Draws a dressed person from the back to the front.</summary>
sealed partial class PersonPainter(Inker inker, FigureLook look, Skeleton body, Stance stance, Breeze breeze)
{
    readonly Costume _costume = look.Costume;
    readonly Palette _palette = look.Palette;
    /// <summary>
    /// True while Draw paints the far arm and leg. Dyed then darkens the colours and Trousers
    /// leaves out the hips, so it must be false again before the near parts follow.
    /// </summary>
    bool _far;

    public void Draw()
    {
        Pieces(Place.Behind, body.Torso);
        Pieces(Place.BothHands, body.Burden);
        _far = true;
        Arm(body.FarArm, body.FarHand, stance.FarGrip, Place.FarArm, Place.FarHand);
        Leg(body.FarLeg, body.FarFoot, Place.FarLeg);
        _far = false;
        // The shield follows the end of the far arm but doesn't turn with it. It leans a little: a
        // point at y = 50 moves 6 to the right. As _far is false again, it keeps its full colours.
        Pieces(Place.Shield, (x, y) => body.FarArm.End + new Vector2(x + y * .12f, y));
        Pieces(Place.Nape, body.Head);
        Leg(body.NearLeg, body.NearFoot, Place.NearLeg);
        Trunk();
        Head();
        Pieces(Place.Front, body.Torso);
        Arm(body.NearArm, body.NearHand, stance.NearGrip, Place.NearArm, Place.NearHand);
    }

    /// <summary>Draws only the things in the hands, upright.</summary>
    public void DrawHeld()
    {
        // Moved 40 to the right, so that it stands apart from the thing in the near hand.
        Pieces(Place.FarHand, static (x, y) => new(x + 40, y));
        Pieces(Place.NearHand, static (x, y) => new(x, y));
        Pieces(Place.BothHands, (x, y) => new Vector2(x, y) * body.BurdenSize);
    }

    SKColor Dyed(Dye dye)
    {
        var colour = _palette[dye];
        return _far ? Tones.Mix(colour, Tones.Shade(colour), .5f) : colour;
    }

    void Trunk()
    {
        Surface torso = body.Torso;
        // The neck, in the shadow of the head.
        var up = body.Skull - body.Neck;
        // Here y goes from 0 at the neck to 1 at the skull, while x is in plain units. The shape
        // starts at y = -.25, so that the chest, painted later, covers its lower end.
        Surface neck = (x, y) => body.Neck + up * y + new Vector2(x, 0);
        var thick = 14 * (body.Build.Limbs * .6f + body.Build.Shoulders * .4f);
        inker.Solid(neck.Soft(-thick * 1.5f, -.25f, -thick, .3f, -thick * .9f, .8f, thick * .9f, .8f, thick, .3f, thick * 1.4f, -.25f), Dyed(Dye.Skin), 6);
        inker.Shadow(HeadShape(), -3, 17);
        var chest = torso.Soft(-.34f, -.03f, -.95f, .04f, -1.1f, .17f, -1.02f, .36f, -.96f, .56f, -.98f, .74f, -1.02f, .92f, -.5f, 1, .4f, 1.01f,
            1.02f, .93f, .98f, .74f, .98f, .54f, 1.06f, .34f, 1.06f, .16f, .92f, .04f, .4f, -.02f);
        inker.Solid(chest, Dyed(_costume.Top), 13);
        if (_costume.Top != Dye.Skin)
        {
            // Folds at the waist and under the arm.
            var fold = Tones.Mix(Dyed(_costume.Top), Tones.Shade(Dyed(_costume.Top)), .8f);
            inker.Mark(torso.Soft(-1.2f, .6f, -1.2f, .6f, -.5f, .66f, -.1f, .62f, -.1f, .62f, -.5f, .71f, -1.2f, .7f), fold);
            inker.Mark(torso.Soft(-1.2f, .74f, -1.2f, .74f, -.6f, .77f, -.36f, .74f, -.36f, .74f, -.6f, .82f, -1.2f, .84f), fold);
            inker.Mark(torso.Soft(1.2f, .52f, 1.2f, .52f, .8f, .6f, .56f, .6f, .56f, .6f, .8f, .66f, 1.2f, .64f), fold);
        }
        Pieces(Place.Torso, torso);
        // Draw paints the near arm much later, so its shadow is taken from a separate outline that
        // is slightly wider than the limb.
        inker.Shadow(ArmShape(), -7, 9, chest);
    }

    /// <summary>
    /// Starts at .78, above the lower edge of the chest at about 1, so that no gap shows at the
    /// waist.
    /// </summary>
    SKPath Hips() => ((Surface)body.Torso).Soft(-.98f, .78f, -1.02f, .95f, -.95f, 1.14f, -.4f, 1.25f, .35f, 1.24f, .92f, 1.12f, 1.02f, .95f, .96f, .78f);

    SKPath HeadShape() => body.Head.Soft(-41, -18, -41, -50, 0, -59, 36, -51, 44, -22, 45, 12, 42, 36, 31, 53, 9, 53, -15, 42, -27, 22, -38, 6);

    SKPath ArmShape() => ((Surface)body.NearArm.At).Band(0, 2, 1.1f);

    void Leg(Limb leg, Surface foot, Place place)
    {
        Surface limb = leg.At;
        var shoe = foot.Soft(-15, -20, -20, 0, -20, 16, -20, 16, 50, 16, 50, 16, 52, 4, 36, -7, 17, -12, 13, -22);
        if (_costume.Trousers < 1.9f) inker.Solid(limb.Band(0, 2), Dyed(Dye.Skin), 8);
        if (_costume.Boots < 2)
        {
            // Tight trousers go under the shaft of a boot, so they come before the shoe. Baggy
            // ones, and trousers over shoes without a shaft, come after it in the second call
            // below. The two conditions exclude each other.
            if (_costume.Baggy == 0) Trousers();
            shoe = SurfaceShapes.Joined(shoe, limb.Band(_costume.Boots, 2, 1.22f));
        }
        inker.Solid(shoe, Dyed(Dye.Boots), 6);
        Sole(foot, limb);
        if (_costume.Boots >= 2 || _costume.Baggy > 0) Trousers();
        Pieces(place, limb);
        Pieces(Place.Legs, limb);

        void Sole(Surface foot, Surface limb)
        {
            var leather = Dyed(Dye.Boots);
            var dark = Tones.Mix(Tones.Shade(leather), Inker.Ink, .3f);
            inker.Mark(foot.Soft(-24, 9, -24, 9, 56, 9, 56, 9, 56, 20, 56, 20, -24, 20, -24, 20),
                _costume.Boots < 2 || _costume.Polished ? dark : Tones.Mix(Dyed(Dye.White), leather, .15f));
            inker.Stroke(foot.Line(34, -8, 31, 2, 36, 9), dark, 2.4f);
            if (_costume.Polished) return;
            if (_costume.Boots >= 2)
            {
                inker.Stroke(foot.Line(13, -12, 20, -5), Dyed(Dye.White), 3);
                inker.Stroke(foot.Line(20, -15, 27, -7), Dyed(Dye.White), 3);
                return;
            }
            // A strap over the ankle, and a turned-down shaft.
            inker.Mark(limb.Soft(-2, 1.86f, -2, 1.86f, 2, 1.84f, 2, 1.84f, 2, 1.94f, 2, 1.94f, -2, 1.96f, -2, 1.96f), dark);
            // The turned-down edge follows the top of the shaft: with Boots at 1.4 it lies between
            // 1.3 and about 1.5, and its lower line at about 1.52.
            inker.Mark(limb.Soft(-2, _costume.Boots - .1f, -2, _costume.Boots - .1f, 2, _costume.Boots - .1f, 2, _costume.Boots - .1f, 2, _costume.Boots + .1f,
                2, _costume.Boots + .1f, -2, _costume.Boots + .12f, -2, _costume.Boots + .12f), Tones.Light(leather, .3f));
            inker.Stroke(limb.Line(-2, _costume.Boots + .12f, 0, _costume.Boots + .14f, 2, _costume.Boots + .1f), dark, 2.4f);
        }

        void Trousers()
        {
            // Trousers is where the legs of the trousers end. The minimum of .12 leaves a short
            // piece of cloth even at 0.
            var cloth = limb.Band(-.08f, MathF.Max(.12f, _costume.Trousers), 1.08f, _costume.Baggy);
            // The hips belong to both legs, but are joined to the near one, which is painted later
            // and covers the top of the far leg.
            inker.Solid(_far ? cloth : SurfaceShapes.Joined(cloth, Hips()), Dyed(_costume.Legs), 9);
            if (_costume.Trousers < 1) return;
            if (!_far) inker.Stroke(limb.Line(-.9f, .16f, -.3f, .22f, -.1f, .06f), Tones.Shade(Dyed(_costume.Legs)), 2.6f);
            // Folds behind the knee.
            var fold = Tones.Shade(Dyed(_costume.Legs));
            inker.Mark(limb.Soft(-1.3f, .93f, -1.3f, .93f, -.2f, 1, .3f, 1.03f, .3f, 1.03f, -.2f, 1.05f, -1.3f, 1.03f), fold);
            inker.Mark(limb.Soft(-1.3f, 1.12f, -1.3f, 1.12f, -.4f, 1.1f, .1f, 1.1f, .1f, 1.1f, -.4f, 1.15f, -1.3f, 1.2f), fold);
        }
    }

    void Arm(Limb arm, Surface hand, Grip grip, Place place, Place held)
    {
        Surface limb = arm.At;
        if (_costume.Sleeves < 1.9f) inker.Solid(limb.Band(0, 2, 1, 0, .12f), Dyed(Dye.Skin), 7);
        if (_costume.Sleeves < 1)
        {
            // The shoulder muscle ends above the biceps.
            var muscle = Tones.Shade(Dyed(Dye.Skin));
            inker.Stroke(limb.Line(-.9f, .42f, -.1f, .5f, .35f, .34f), muscle, 2.4f);
        }
        if (_costume.Sleeves > 0) inker.Solid(limb.Band(-.04f, _costume.Sleeves, 1.16f, .08f, .12f), Dyed(_costume.Top), 7);
        Pieces(place, limb);
        Pieces(Place.Arms, limb);
        // The hand comes after the thing it holds, so that the fingers close over it. Pieces for
        // the knuckles lie on top of both.
        Pieces(held, hand);
        Hand(hand, grip);
        Pieces(Place.Knuckles, hand);
    }

    void Head()
    {
        var face = new FacePainter(inker, body.Head, look.Face, _palette, look.Face.Mood ?? stance.Mood);
        var skull = face.Skull();
        // Hair and headwear drop their shadow before the features are painted; the pieces
        // themselves follow at the end of this method.
        foreach (var piece in _costume.Pieces)
            if (piece is Patch { Place: Place.Head, Dye: Dye.Hair or Dye.Main or Dye.Trim } hair) inker.Shadow(body.Head.Soft(hair.Shape), -1, 7, skull);
        inker.Return(skull);
        Pieces(Place.Face, body.Head);
        face.Features();
        Pieces(Place.Head, body.Head);
    }

    void Pieces(Place place, Surface surface)
    {
        var count = 0;
        foreach (var piece in _costume.Pieces)
        {
            // Counts before the test of the place, so the number is the position in the whole
            // costume. It gives each tail its own offset in the breeze, .37 for the first piece
            // and .74 for the second. Moving pieces in the list changes the sway as well as what
            // covers what.
            count++;
            if (piece.Place != place) continue;
            var colour = Dyed(piece.Dye);
            switch (piece)
            {
                case Patch patch: inker.Solid(surface.Soft(patch.Shape), colour, patch.Depth); break;
                case Band band: inker.Solid(surface.Band(band.From, band.To, band.Loose, band.Flare), colour, band.Depth); break;
                case Mark mark: inker.Mark(surface.Soft(mark.Shape), Toned(colour, mark.Tone)); break;
                case Seam seam: inker.Stroke(surface.Line(seam.Line), Toned(colour, seam.Tone), seam.Width, seam.Free); break;
                case Tail tail: Hang(tail, surface, colour, count * .37f); break;
            }
        }
    }

    /// <summary>
    /// A negative tone goes towards a colour that is shaded twice, so -1 is darker than a plain
    /// shade.
    /// </summary>
    static SKColor Toned(SKColor colour, float tone) => tone switch
    {
        0 => colour,
        > 0 => Tones.Light(colour, tone),
        _ => Tones.Mix(colour, Tones.Shade(Tones.Shade(colour)), -tone),
    };

    void Hang(Tail tail, Surface surface, SKColor colour, float offset)
    {
        const int steps = 6;
        var start = surface(tail.X, tail.Y);
        var way = new Vector2(tail.Right, tail.Down);
        var aside = Vector2.Normalize(new(-way.Y, way.X));
        // The outline runs down one side from the front of the span and back up the other from its
        // end. Each side has 6 corners and a repeated one at the tip, which makes 14, or 15 with
        // the notch between them.
        Span<Vector2> corners = stackalloc Vector2[steps * 2 + (tail.Notched ? 3 : 2)];
        for (var i = 0; i < steps; i++)
        {
            var share = i / (steps - 1f);
            // The limit in the next step grows with the share: for a tail of length 50, a point at
            // share .4 stays within 20 of the start, and one blown to 25 is scaled by .8. At share
            // 0 the limit is 0, which holds the root in place.
            var blown = way * share + breeze.At(share, tail.Swing, offset);
            // Cloth gives way to the wind, but doesn't stretch.
            if (blown.Length() > way.Length() * share) blown *= way.Length() * share / blown.Length();
            var middle = start + blown + aside * tail.Bow * MathF.Sin(share * MathF.PI);
            // The width goes evenly from Wide to Tip, with a bulge in the middle. With Wide 20 and
            // Tip 10, share .4 gives 8 + 2.3 = 10.3 to each side.
            var half = (tail.Wide + (tail.Tip - tail.Wide) * share) / 2 + MathF.Sin(share * MathF.PI) * tail.Wide * .12f;
            corners[i] = middle + aside * half;
            corners[^(i + 1)] = middle - aside * half;
        }
        // Repeated corners, because the tip is sharp.
        corners[steps] = corners[steps - 1];
        corners[^(steps + 1)] = corners[^steps];
        // Pulls the middle of the end back towards the root by half the tip's width.
        if (tail.Notched) corners[steps + 1] = (corners[steps] + corners[^steps]) / 2 - Vector2.Normalize(way) * tail.Tip * .5f;
        inker.Solid(SurfaceShapes.Soft(corners), colour, 5);
    }
}
