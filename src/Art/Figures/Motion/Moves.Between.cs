/*
 * Builds the key frames of taunts and hit reactions from the guard stance g. A taunt describes one
 * pose as a change of g and a second as a small change of the first, and Hold alternates between
 * them. What a pose doesn't name stays as in g. Reel sets its own times, and Limp is a single
 * stance without a way back.
 */
using System.Numerics;

namespace Dorvane.Art.Figures.Motion;

// Moves other than attacks: taunts, and the reactions to a hit
static partial class Moves
{
    /// <summary>A weapon stays on the shoulder, an empty hand goes to the hip.</summary>
    static Vector2 Rest(Stance g) => g.NearWrist == 0 ? V(-40, 96) : g.NearHand;

    public static Key[] Beckon(Stance g)
    {
        // Rest keeps the near hand where the guard has it unless NearWrist is 0, which counts as
        // empty-handed.
        var call = g with { Lean = -2, Head = -8, Crouch = 8, NearHand = Rest(g), FarHand = V(108, 14), FarGrip = Grip.Point, FarWrist = -14, Mood = Mood.Smirk };
        // Only the far hand moves. Its wrist goes from -14 to -72 twice, which makes the
        // beckoning.
        return Hold(g, call, call with { FarHand = V(100, 2), FarWrist = -72 });
    }

    public static Key[] Dust(Stance g)
    {
        // Both hands are placed outright, without Rest, because both take part in the movement.
        var proud = g with { Lean = -6, Head = -4, Crouch = 4, NearHand = V(-22, 72), FarHand = V(60, 72), Mood = Mood.Smirk };
        return Hold(g, proud, proud with { NearHand = V(12, 40), FarHand = V(70, 56) });
    }

    public static Key[] Salute(Stance g)
    {
        // The feet are placed too, so the figure stands narrow whatever its guard.
        var salute = g with { Lean = -6, Crouch = 4, Head = -4, NearFoot = V(-26, 0), FarFoot = V(30, 0), NearHand = V(-48, 96), NearGrip = Grip.Fist,
            FarHand = V(62, 6), FarWrist = -10, Mood = Mood.Smirk };
        return Hold(g, salute, salute with { FarHand = V(70, -8) });
    }

    public static Key[] BladeToThroat(Stance g)
    {
        // The near hand is not named and stays in guard.
        var threat = g with { Lean = 12, Crouch = 24, Head = 4, FarHand = V(48, 20), FarWrist = 20, Mood = Mood.Smirk };
        return Hold(g, threat, threat with { FarHand = V(74, 14) });
    }

    public static Key[] Wink(Stance g)
    {
        // Heels are set to 0 along with the feet, or a heel raised in the guard would stay up.
        var wave = g with { Lean = -8, Crouch = 2, FarFoot = V(34, 0), FarHeel = 0, NearFoot = V(-26, 0), NearHeel = 0, NearHand = Rest(g),
            NearGrip = Grip.Fist, FarHand = V(84, -56), FarGrip = Grip.Open, Head = -8, Mood = Mood.Laugh };
        return Hold(g, wave, wave with { FarHand = V(100, -50) });
    }

    public static Key[] Bow(Stance g)
    {
        var bow = g with { HipX = -18, Lean = 34, Crouch = 22, Head = -6, NearHand = V(10, 78), FarHand = V(112, 12), FarWrist = -20, FarFoot = V(60, 0),
            FarHeel = -16, Mood = Mood.Smirk };
        // Derived from bow, so the second pose only deepens it: Lean goes from 34 to 40.
        return Hold(g, bow, bow with { Lean = 40, FarHand = V(116, 4) });
    }

    public static Key[] Roar(Stance g)
    {
        var roar = g with { Lean = -12, Curl = -6, Crouch = 22, Head = -20, FarHand = V(96, 10), Mood = Mood.Shout };
        // The head goes farther back, from -20 to -26, as the body sinks.
        return Hold(g, roar, roar with { Crouch = 28, FarHand = V(104, -6), Head = -26 });
    }

    /// <summary>Unconscious, with limp arms and knees.</summary>
    public static Stance Limp(Stance g) => g with
    {
        HipX = 0,
        Crouch = 14,
        Lean = -4,
        Curl = -10,
        Head = -24,
        Twist = 0,
        NearHand = V(-66, -64),
        FarHand = V(104, 8),
        NearGrip = Grip.Open,
        FarGrip = Grip.Open,
        NearWrist = g.NearWrist == 0 ? 0 : 110,
        NearFoot = V(-12, 0),
        NearHeel = 30,
        FarFoot = V(52, -56),
        FarHeel = 30,
        Mood = Mood.Hurt,
    };

    /// <summary>The reaction to a hit. The first frame already bends the body.</summary>
    public static Key[] Reel(Stance g)
    {
        // A wrist of 0 stays 0, as in Limp, so only a held weapon tips over. The grips are not
        // named, so nothing is let go.
        var hurt = g with
        {
            HipX = -24,
            Crouch = 30,
            Lean = -22,
            Curl = -8,
            Head = -22,
            Twist = -.2f,
            NearHand = V(-70, 52),
            FarHand = V(86, 40),
            NearWrist = g.NearWrist == 0 ? 0 : 110,
            NearFoot = V(-80, 0),
            NearHeel = 0,
            FarFoot = V(46, -10),
            FarHeel = -22,
            Mood = Mood.Hurt,
        };
        // There is no key for the plain guard at 0, so the blow shows at once. With a guard HipX
        // of 0, the hip is at -19.2, overshoots to -28.8, settles at -24, passes the guard to
        // about 2.9 and ends at 0.
        return [new(0, Stance.Between(g, hurt, .8f)), new(.16f, Stance.Between(g, hurt, 1.2f)), new(.55f, hurt), new(.86f, Stance.Between(hurt, g, 1.12f)), new(1, g)];
    }
}
