using System.Numerics;

namespace Dorvane.Art.Figures.Motion;

/// <summary>The expression of a face.</summary>
enum Mood { Firm, Smirk, Shout, Grit, Hurt, Laugh }

/// <summary>The shape of an empty hand.</summary>
enum Grip { Fist, Open, Point }

/// <summary>
/// The posture of a body at one moment. Lengths are those of an average fighter: feet from the middle of the stance, hands from the neck, x forward, y down.
/// Angles are in degrees, positive forward.
/// </summary>
readonly record struct Stance()
{
    public float HipX { get; init; } = -6;
    /// <summary>How far the hips are below their height with straight legs.</summary>
    public float Crouch { get; init; } = 16;
    public float Lean { get; init; } = 8;
    public float Curl { get; init; } = 4;
    public float Head { get; init; }
    /// <summary>From -1, with the near shoulder back, to 1, with the near shoulder forward.</summary>
    public float Twist { get; init; }
    public float Jump { get; init; }

    public Vector2 NearHand { get; init; } = new(26, 34);
    public Vector2 FarHand { get; init; } = new(74, 16);
    public float NearWrist { get; init; }
    /// <summary>The near hand holds a weapon that lies on the shoulder.</summary>
    public bool IsShouldered => NearWrist < 0;
    public float FarWrist { get; init; }
    public Vector2 NearFoot { get; init; } = new(-58, 0);
    public Vector2 FarFoot { get; init; } = new(50, 0);
    /// <summary>Positive lifts the heel.</summary>
    public float NearHeel { get; init; }
    public float FarHeel { get; init; }

    public Mood Mood { get; init; }
    public Grip NearGrip { get; init; }
    public Grip FarGrip { get; init; }

    public static Stance Between(in Stance a, in Stance b, float t)
    {
        var near = t < .5f ? a : b;
        static float Mix(float x, float y, float t) => x + (y - x) * t;
        return near with
        {
            HipX = Mix(a.HipX, b.HipX, t),
            Crouch = Mix(a.Crouch, b.Crouch, t),
            Lean = Mix(a.Lean, b.Lean, t),
            Curl = Mix(a.Curl, b.Curl, t),
            Head = Mix(a.Head, b.Head, t),
            Twist = Mix(a.Twist, b.Twist, t),
            Jump = Mix(a.Jump, b.Jump, t),
            NearHand = Vector2.Lerp(a.NearHand, b.NearHand, t),
            FarHand = Vector2.Lerp(a.FarHand, b.FarHand, t),
            NearWrist = Mix(a.NearWrist, b.NearWrist, t),
            FarWrist = Mix(a.FarWrist, b.FarWrist, t),
            NearFoot = Vector2.Lerp(a.NearFoot, b.NearFoot, t),
            FarFoot = Vector2.Lerp(a.FarFoot, b.FarFoot, t),
            NearHeel = Mix(a.NearHeel, b.NearHeel, t),
            FarHeel = Mix(a.FarHeel, b.FarHeel, t),
        };
    }
}
