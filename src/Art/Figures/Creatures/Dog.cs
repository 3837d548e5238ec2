/*
 * Draws a dog in side view, facing positive x, with properties that vary its build and coat. Draw
 * and Face both get their stance from DogStance.At, so the face point follows the drawn head. The
 * trunk surface comes first, and the roots of the legs, the tail, the neck and the head are all
 * placed on it. Draw then goes from the far legs over the tail and trunk to the near legs, and
 * leaves the head to a method of its own, since it covers the rest.
 */
using System.Numerics;
using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.Wardrobe;
using SkiaSharp;

namespace Dorvane.Art.Figures.Creatures;

/// <summary>A street dog with a large chest and jaws.</summary>
sealed class Dog : ICreature
{
    /// <summary>How deep the trunk is, from a greyhound's to a bulldog's.</summary>
    public float Girth { get; init; } = 1;
    public float Skull { get; init; } = 1;
    /// <summary>The ears hang instead of standing up.</summary>
    public bool HasHangingEars { get; init; }
    public bool HasShortTail { get; init; }
    /// <summary>The colour of the patches on its back and around its eye.</summary>
    public SKColor? Patches { get; init; }

    /// <summary>
    /// Widths along a limb in the form Limb expects: nine values, a quarter of a bone apart, with
    /// the fifth at the joint. Limb reads up to index 8, so a shorter array would fail.
    /// </summary>
    static readonly float[]
        FrontLeg = [24, 21, 17, 14, 13, 12, 11, 10, 11], FrontLegBack = [26, 22, 16, 13, 13, 12, 10, 10, 11],
        HindLeg = [30, 32, 26, 19, 15, 13, 11, 10, 10], HindLegBack = [30, 26, 20, 15, 14, 13, 11, 10, 10], Shank = [10, 10, 9, 9, 9, 9, 9, 9, 9];

    /// <summary>Falls over its tail onto its back.</summary>
    public FigureFall Fall => new(180, new(-40, -86));

    /// <summary>
    /// A point by the eye, on a head at a fixed tilt of 6 degrees and size 1. Nod and Skull don't
    /// move it.
    /// </summary>
    public SKPoint Face(FigureLook look, FigurePose pose, float progress) => Turned(HeadAt(DogStance.At(pose, progress)), 6, 1)(16, -4);

    /// <summary>
    /// The starting point turns with the trunk, but the head's own offset is added afterwards and
    /// isn't turned.
    /// </summary>
    Vector2 HeadAt(in DogStance s) => Trunk(s)(88, -52) + s.Head;

    Surface Trunk(in DogStance s)
    {
        var trunk = Turned(new Vector2(0, -118) + s.Body, s.Pitch, 1);
        // Girth stretches only the height, before the trunk is turned. It also moves what is
        // attached there: at 1.2 the head starts from -62.4 instead of -52.
        return (x, y) => trunk(x, y * Girth);
    }

    /// <summary>
    /// Takes degrees, as the stance gives them, where the method in SurfaceShapes takes radians.
    /// </summary>
    static Surface Turned(Vector2 middle, float degrees, float size) => SurfaceShapes.Turned(middle, degrees * MathF.PI / 180, size);

    public void Draw(Inker inker, FigureLook look, FigurePose pose, float progress)
    {
        var stance = DogStance.At(pose, progress);
        var palette = look.Palette;
        SKColor fur = palette.Main, pale = palette.Second, far = Tones.Mix(fur, Tones.Shade(fur), .6f);
        var trunk = Trunk(stance);

        // The paws count from the floor and not from the trunk, so they can stay in place while
        // the trunk moves.
        Leg(trunk(62, 8), new Vector2(78, 0) + stance.FarFront, far, false);
        Leg(trunk(-52, 4), new Vector2(-44, 0) + stance.FarHind, far, true);
        var tail = Turned(trunk(-78, -18), stance.Tail + stance.Pitch, 1);
        inker.Solid(HasShortTail ? tail.Soft(10, -11, -14, -16, -30, -22, -28, -6, 10, 11) : tail.Soft(10, -11, -30, -11, -62, -22, -84, -40, -84, -40, -70, -8, -34, 9, 10, 11), fur, 5);

        var body = trunk.Soft(-88, -8, -78, -38, -40, -38, -6, -36, 24, -52, 62, -58, 92, -40, 98, 0, 84, 38, 52, 52, 16, 40, -20, 18, -54, 22, -82, 16);
        inker.Solid(body, fur, 15);
        // These marks run past the outline of the trunk and rely on being held to the shape drawn
        // just before them. Their order counts too: the pale belly covers the patches, and its
        // shade covers the belly.
        if (Patches is { } patches) inker.Mark(trunk.Soft(-100, -50, -40, -60, 34, -70, 40, -34, 16, -14, -10, -22, -34, 2, -62, -6, -100, 10), patches);
        inker.Mark(trunk.Soft(104, -10, 80, 10, 50, 26, 10, 24, -30, 10, -30, 40, 40, 70, 110, 50), pale);
        inker.Mark(trunk.Soft(104, 16, 84, 34, 52, 44, 10, 34, -30, 14, -30, 40, 40, 70, 110, 50), Tones.Shade(pale));
        // Ribs and an old scar.
        for (var i = 0; i < 3; i++) inker.Stroke(trunk.Line(-2 + i * 17, -18, 8 + i * 17, 2, -2 + i * 17, 18), Tones.Shade(fur), 3);
        inker.Stroke(trunk.Line(-60, -26, -42, -12), Tones.Light(palette.Third, .1f), 3.4f);
        inker.Stroke(trunk.Line(-56, -13, -46, -25), Tones.Light(palette.Third, .1f), 2.6f);

        Leg(trunk(-60, 4), new Vector2(-74, 0) + stance.NearHind, fur, true);
        Leg(trunk(50, 10), new Vector2(46, 0) + stance.NearFront, fur, false);
        Head(inker, stance, trunk, palette);

        void Leg(Vector2 root, Vector2 paw, SKColor colour, bool hind)
        {
            // From the paw to where the two bones end. A hind leg ends high, at the hock, and gets
            // a third piece below it.
            var heel = hind ? new Vector2(-13, -44) : new(-2, -16);
            // The last number picks the side of the bend: the hind knee points forward, the front
            // elbow backward.
            var (joint, end) = Limb.Reach(root, paw + heel, hind ? 50 : 52, hind ? 46 : 50, hind ? -1 : 1);
            // Reach may stop short of the wanted point. Moving the paw back to the true end keeps
            // it on the leg.
            paw = end - heel;
            Surface limb = new Limb(root, joint, end, hind ? HindLeg : FrontLeg, hind ? HindLegBack : FrontLegBack, 1).At;
            Surface foot = (x, y) => paw + new Vector2(x, y);
            var sole = foot.Soft(-15, -22, -18, 0, -18, 0, 30, 0, 30, 0, 29, -14, 12, -24);
            // The pieces are joined into one shape before drawing, so that they are filled and
            // outlined as one. The lower hind leg is a Limb as well, with its joint in the middle,
            // moved forward by 1 so that it's nearly straight.
            var shape = hind
                ? SurfaceShapes.Joined(limb.Band(0, 2), ((Surface)new Limb(end, (end + paw) / 2 + new Vector2(1, 0), paw + new Vector2(0, -9), Shank, Shank, 1).At).Band(0, 2, 1, 0, .02f), sole)
                : SurfaceShapes.Joined(limb.Band(0, 2), sole);
            inker.Solid(shape, colour, 8);
            inker.Mark(foot.Soft(-30, -18, 0, -24, 40, -22, 40, 6, -30, 6), Tones.Mix(colour, pale, .8f));
            inker.Stroke(foot.Line(12, -2, 13, -9), Inker.Ink, 2.4f);
            inker.Stroke(foot.Line(21, -2, 21, -8), Inker.Ink, 2.4f);
        }
    }

    void Head(Inker inker, in DogStance stance, Surface trunk, Palette palette)
    {
        SKColor fur = palette.Main, pale = palette.Second, far = Tones.Mix(fur, Tones.Shade(fur), .6f);
        var place = HeadAt(stance);
        var head = Turned(place, stance.Nod, 1.06f * Skull);
        // The jaw hangs on a point of the head and adds its own angle to the nod, so it turns with
        // the head and opens from there.
        var jaw = Turned(head(6, 12), stance.Nod + stance.Jaw, 1.06f * Skull);

        if (!HasHangingEars) inker.Solid(head.Soft(2, -22, 8, -60, 8, -60, 28, -40, 28, -20), far, 4);
        // Takes points from both the trunk and the head, so the neck stretches to fill the space
        // between them wherever the head goes.
        Span<Vector2> neck = [trunk(30, -50), trunk(60, -62), head(-26, -26), head(-6, -28), head(-2, 20), head(-16, 30), trunk(98, 4), trunk(80, 30), trunk(44, 10)];
        inker.Solid(SurfaceShapes.Soft(neck), fur, 10);
        inker.Shadow(head.Soft(-30, -20, 30, -30, 60, 20, 0, 40), -8, 12);
        // A spiked collar around the neck.
        Span<Vector2> collar = [trunk(52, -60), trunk(52, -60), trunk(70, -68), trunk(70, -68), trunk(88, -30), trunk(104, 8), trunk(104, 8), trunk(88, 18), trunk(88, 18), trunk(70, -24)];
        // The spikes stand at .12, .38, .64 and .9 of the way down the collar. They come before
        // it, so that it covers their bases.
        for (var i = 0; i < 4; i++)
        {
            var spike = Turned(Vector2.Lerp(trunk(60, -62), trunk(96, 12), .12f + i * .26f), stance.Pitch + 62, 1);
            inker.Solid(spike.Soft(-9, -4, -9, -4, 0, -27, 0, -27, 9, -4, 9, -4), Tones.Of(0xC9D2E6), 3);
        }
        inker.Solid(SurfaceShapes.Soft(collar), palette.Trim, 6);

        // From back to front: the open mouth behind the teeth, the jaw, the muzzle.
        inker.Solid(jaw.Soft(-8, -8, 10, -8, 46, -7, 58, -8, 58, 4, 44, 14, 10, 18, -10, 12), pale, 5);
        // An opening of up to 5 degrees counts as shut. Above that the throat and lower teeth
        // show, and above 16 the tongue too: at 10 there are teeth but no tongue.
        if (stance.Jaw > 5)
        {
            // The upper points lie on the head and the lower ones on the jaw, so the dark opening
            // grows with the angle between them.
            Span<Vector2> throat = [head(4, 8), head(56, 10), jaw(54, -7), jaw(30, -3), jaw(2, -4)];
            inker.Solid(SurfaceShapes.Soft(throat), Tones.Of(0x7A1836), 0);
            if (stance.Jaw > 16) inker.Solid(jaw.Soft(6, -4, 30, -12, 54, -8, 62, 2, 50, 2, 26, -2), Tones.Of(0xF06B83), 4);
            inker.Solid(jaw.Soft(38, -6, 38, -6, 43, -20, 43, -20, 49, -7, 49, -7), Tones.Of(0xFFFBF0), 2);
            inker.Solid(jaw.Soft(16, -5, 16, -5, 20, -14, 20, -14, 25, -5, 25, -5), Tones.Of(0xFFFBF0), 2);
        }
        // The upper teeth show even with a shut mouth. The skull is drawn after them and covers
        // their roots.
        inker.Solid(head.Soft(46, 8, 46, 8, 52, 26, 52, 26, 59, 8, 59, 8), Tones.Of(0xFFFBF0), 2);
        inker.Solid(head.Soft(28, 9, 28, 9, 32, 20, 32, 20, 37, 9, 37, 9), Tones.Of(0xFFFBF0), 2);
        var skull = head.Soft(-30, 6, -32, -20, -12, -37, 14, -36, 30, -24, 40, -18, 60, -18, 72, -10, 72, 6, 58, 13, 30, 12, 14, 22, -14, 24);
        inker.Solid(skull, fur, 9);
        if (Patches is { } patch) inker.Mark(head.Soft(-40, -50, 30, -50, 34, -16, 26, 4, 4, 8, -40, 20), patch);
        // Comes after the patch, so the muzzle stays pale even where the patch reaches it.
        inker.Mark(head.Soft(28, -8, 48, -14, 60, -20, 80, -16, 80, 20, 30, 20, 12, 30, 10, 10), pale);
        inker.Stroke(head.Line(36, -13, 42, -8), Tones.Shade(pale), 2.8f);
        inker.Stroke(head.Line(46, -15, 51, -10), Tones.Shade(pale), 2.8f);
        inker.Solid(head.Soft(60, -20, 74, -20, 77, -10, 68, -4, 60, -10), Inker.Ink, 0);
        inker.Mark(head.Oval(68, -16, 3.4f, 2), Tones.Of(0x8F86B8));
        // The eye, which is closed when the dog is hurt.
        if (stance.Hurt) inker.Stroke(head.Line(8, -18, 20, -10, 20, -10, 7, -5), Inker.Ink, 4.4f, free: true);
        else
        {
            // Passing skull keeps the eye and pupil inside the outline of the head.
            inker.Mark(head.Soft(4, -16, 4, -16, 16, -12, 27, -6, 27, -6, 18, -1, 8, -3), palette.Eyes, skull);
            inker.Mark(head.Oval(17, -8, 3, 4.5f), Inker.Ink, skull);
            inker.Stroke(head.Line(0, -21, 16, -15, 30, -6), Inker.Ink, 5.4f, free: true);
        }
        inker.Stroke(head.Line(16, 17, 30, 11, 58, 12), Inker.Ink, 3, free: true);
        if (HasHangingEars)
        {
            // A hanging ear lies over the side of the head, so it is drawn last, and the return
            // skips the standing ear. It takes the colour of the patches if there are any,
            // otherwise the fur, darkened in both cases.
            inker.Solid(head.Soft(-30, -26, -14, -38, 2, -32, 4, -12, -6, 14, -18, 26, -30, 12, -36, -8), Tones.Mix(Patches ?? fur, Tones.Shade(fur), .4f), 6);
            return;
        }
        // The near ear, with a notch.
        inker.Solid(head.Soft(-28, -18, -30, -44, -24, -70, -24, -70, -14, -56, -14, -56, -16, -50, -16, -50, -4, -50, 2, -28, -10, -16), fur, 6);
        inker.Mark(head.Soft(-20, -24, -22, -44, -20, -56, -8, -40, -6, -24), Tones.Shade(palette.Third));
    }
}
