/*
 * Turns the proportions of a person and a stance into joints, limbs and surfaces to draw on. The
 * constructor does the work once, from the hips up to the skull, then out to the arms and down to
 * the legs, where Limb.Reach finds the elbows and knees. Afterwards Torso and Burden work from the
 * stored joints. The floor is at y 0, negative y goes up, and positive x is the front.
 */
using System.Numerics;
using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.Motion;
using static Dorvane.Art.Figures.Drawing.SurfaceShapes;

namespace Dorvane.Art.Figures.Body;

/// <summary>The joints of a body in one stance, and the surfaces for drawing skin, clothes and props.</summary>
sealed class Skeleton
{
    public readonly Build Build;
    public readonly Vector2 Hips, Chest, Neck, Skull;
    public readonly Limb NearArm, FarArm, NearLeg, FarLeg;
    public readonly Surface Head, NearHand, FarHand, NearFoot, FarFoot;
    readonly float _spine, _upper, _twist;

    public Skeleton(Build build, in Stance stance)
    {
        Build = build;
        _twist = stance.Twist;
        float tall = build.Tall, leg = tall * build.Legs, thigh = 80 * leg, shin = 78 * leg, ankle = 17 * build.Feet;
        // An average person standing straight has the hips at -(80 + 78 + 17) = -175. Jump lifts
        // only the hips, since the feet take their height from their own positions in the stance.
        Hips = new(stance.HipX * tall, -(thigh + shin + ankle - stance.Crouch * tall) - stance.Jump);
        // Torso reads both angles, the twist and the three joints below, so all of them must be
        // set before the shoulders are placed.
        _spine = Radians(stance.Lean);
        _upper = Radians(stance.Lean + stance.Curl);
        Chest = Hips + Up(_spine) * 56 * tall;
        Neck = Chest + Up(_upper) * 64 * tall;
        // The head follows only part of the lean: leaning by 20 degrees tips it by 7.
        var nod = Radians(stance.Head + stance.Lean * .35f);
        Skull = Neck + Up(_upper * .6f) * 20 * tall + Up(nod) * 38 * build.Head + new Vector2(build.Hunch, build.Hunch * .8f);
        Head = Turned(Skull, nod, build.Head * 1.13f);

        float upperArm = 62 * tall * build.Arms, foreArm = 55 * tall * build.Arms, reach = tall * build.Arms;
        // The chest is slightly turned to the viewer: the near shoulder is behind the neck, the far one in front of it.
        var nearShoulder = Torso(-.82f + .75f * MathF.Max(0, stance.Twist) - .1f * MathF.Min(0, stance.Twist), .17f);
        var farShoulder = Torso(.78f - .8f * MathF.Max(0, stance.Twist), .17f);
        // Hand positions count from the neck in units of an average arm, so one stance fits arms
        // of other lengths.
        NearArm = Arm(nearShoulder, Neck + stance.NearHand * reach);
        FarArm = Arm(farShoulder, Neck + stance.FarHand * reach);
        // The hand sits on the end that the arm reached, which can fall short of the point the
        // stance asked for.
        NearHand = Turned(NearArm.End, NearArm.Direction + Radians(stance.NearWrist), build.Hands * 1.14f);
        FarHand = Turned(FarArm.End, FarArm.Direction + Radians(stance.FarWrist), build.Hands * 1.14f);

        NearLeg = Leg(new(-15, 0), stance.NearFoot, stance.NearHeel, out NearFoot);
        FarLeg = Leg(new(14, 0), stance.FarFoot, stance.FarHeel, out FarFoot);

        Limb Arm(Vector2 shoulder, Vector2 hand)
        {
            // The 1 bends the elbow backward; the legs pass -1, which bends the knee forward.
            var (elbow, wrist) = Limb.Reach(shoulder, hand, upperArm, foreArm, 1);
            return new(shoulder, elbow, wrist, Limb.ArmFront, Limb.ArmBack, build.Limbs);
        }

        Limb Leg(Vector2 aside, Vector2 foot, float heel, out Surface sole)
        {
            var root = Hips + new Vector2(aside.X * build.Hips, 4);
            var pitch = Radians(heel);
            // A tilted foot lifts the ankle, further for a positive pitch than for a negative one.
            // At average size, 30 degrees lift it by 27, and -30 degrees by 11.
            var stands = new Vector2(foot.X * tall, foot.Y * tall) + new Vector2(0, -ankle - MathF.Sin(MathF.Abs(pitch)) * (pitch > 0 ? 54 : 22) * build.Feet);
            var (knee, end) = Limb.Reach(root, stands, thigh, shin, -1);
            sole = Turned(end, pitch, build.Feet * 1.1f);
            return new(root, knee, end, Limb.LegFront, Limb.LegBack, build.Limbs);
        }
    }

    /// <summary>The scale of a <see cref="Wardrobe.Burden"/>. It is never small, even if the person is thin.</summary>
    public float BurdenSize => MathF.Max(1.36f, Build.Limbs);

    /// <summary>The surface on both hands, for a burden. It is upright while they are over the head.</summary>
    public Surface Burden
    {
        get
        {
            var hands = (NearArm.End + FarArm.End) / 2;
            // Hands straight above the neck give an angle of 0, hands straight ahead give 90
            // degrees.
            var way = hands - Neck;
            return Turned(hands, MathF.Atan2(way.X, -way.Y), BurdenSize);
        }
    }

    /// <summary>The torso: across from -1 at the back to 1 at the front, along from 0 at the neck to 1 at the hips.</summary>
    public Vector2 Torso(float across, float along)
    {
        // Blends the angle of the upper body into that of the spine between .25 and .75, so that a
        // curled back bends softly and not at one point.
        var low = Math.Clamp((along - .25f) / .5f, 0, 1);
        low = low * low * (3 - 2 * low);
        var angle = _upper + (_spine - _upper) * low;
        var middle = along < .5f ? Neck + (Chest - Neck) * (along * 2) : Chest + (Hips - Chest) * (along * 2 - 1);
        var side = new Vector2(MathF.Cos(angle), MathF.Sin(angle));
        return middle + side * across * HalfWidth(across, along) + side * 3;
    }

    float HalfWidth(float across, float along)
    {
        var b = Build;
        float shoulders = 49 * b.Shoulders * (1 - .12f * MathF.Abs(_twist)), chest = 44 * b.Shoulders, waist = 30 * b.Waist, hips = 33 * b.Hips;
        ReadOnlySpan<float> widths = [shoulders * .9f, shoulders, chest, chest * .62f + waist * .4f, waist, hips * .5f + waist * .5f, hips, hips];
        // The limit of 5 keeps i + 1 in range at the hips: along 1 gives place 6, so i is 5 and
        // the result is all of widths[6].
        var place = Math.Clamp(along, 0, 1) * 6;
        var i = Math.Min(5, (int)place);
        var wide = widths[i] + (widths[i + 1] - widths[i]) * (place - i);
        // The back ends here, as belly and bust only push out the front.
        if (across <= 0) return wide;
        return wide + b.Belly * Hill(along, .66f, .42f) + b.Bust * 11 * Hill(along, .33f, .2f);
    }

    /// <summary>
    /// Gives 1 at the top and falls smoothly to 0 at a distance of half on either side.
    /// </summary>
    static float Hill(float x, float top, float half)
    {
        var t = MathF.Max(0, 1 - MathF.Abs(x - top) / half);
        return t * t * (3 - 2 * t);
    }

    static Vector2 Up(float radians) => new(MathF.Sin(radians), -MathF.Cos(radians));

    static float Radians(float degrees) => degrees * MathF.PI / 180;
}
