/*
 * Each attack describes two poses as changes of the guard g, one drawn back and one at the hit,
 * and Strike turns them into seven timed keys. Strike takes the moments of flight, hit and return
 * from FigureMotion, and these must fit around its fixed times: Flight, Hit, .48, Return, .87. A
 * field that a pose doesn't name keeps its value from g, not from the other pose. HipX is mostly
 * relative to the guard, but some moves set it outright. Lift, Heave and Crush belong together:
 * they hold a burden up, push it and throw it.
 */
using System.Numerics;

namespace Dorvane.Art.Figures.Motion;

/// <summary>Moves that start and end in the guard, with a hit in between.</summary>
static partial class Moves
{
    /// <summary>
    /// Smaller y is higher: raised hands go to about -104 in Lift, and a kicking foot to -178 in
    /// HighKick. A foot with y 0 is on the ground, so a negative y in the drawn-back pose lifts it
    /// for a step.
    /// </summary>
    static Vector2 V(float x, float y) => new(x, y);

    /// <summary>Draws far back, swings slightly beyond the hit, and returns past the guard. This makes an attack look heavy.</summary>
    static Key[] Strike(Stance guard, Stance back, Stance hit) =>
    [
        new(0, guard), new(FigureMotion.Flight, Stance.Between(guard, back, 1.22f)),
        new(FigureMotion.Hit, hit), new(.48f, Stance.Between(back, hit, 1.07f)), new(FigureMotion.Return, hit),
        new(.87f, Stance.Between(hit, guard, 1.14f)), new(1, guard),
    ];

    /// <summary>
    /// Both poses come twice, so a gesture is repeated before the guard returns. Nothing overshoots
    /// here, and the times don't depend on FigureMotion, because there is no hit to meet.
    /// </summary>
    static Key[] Hold(Stance guard, Stance one, Stance two) => [new(0, guard), new(.26f, one), new(.45f, two), new(.65f, one), new(.8f, two), new(1, guard)];

    /// <summary>
    /// With a guard HipX of 0, Strike draws the hip back to -9.8 instead of -8, brings it to 20 at
    /// the hit, to about 22 at .48, back to 20, then to -2.8 and 0. Twist becomes negative here
    /// because the far hand leads. It becomes positive in Cross, where the near hand does.
    /// </summary>
    public static Key[] Jab(Stance g) => Strike(g,
        g with { HipX = g.HipX - 8, FarHand = V(44, 30), Twist = .2f, Mood = Mood.Grit },
        g with { HipX = g.HipX + 20, Lean = 16, Twist = -.55f, FarHand = V(156, 14), NearHand = V(14, 30), NearHeel = 26, FarFoot = V(72, 0), Mood = Mood.Grit });

    /// <summary>Drives the leading fist forward with a long step.</summary>
    public static Key[] Lead(Stance g) => Strike(g,
        g with { HipX = g.HipX - 26, Lean = -10, Twist = .5f, FarHand = V(22, 44), NearHand = V(10, 30), FarFoot = V(56, -26), Mood = Mood.Grit },
        g with { HipX = g.HipX + 46, Lean = 24, Head = -8, Twist = -.7f, FarHand = V(166, 8), NearHand = V(6, 34), NearFoot = V(-108, 0), NearHeel = 48,
            FarFoot = V(106, 0), Crouch = 46, Mood = Mood.Shout });

    /// <summary>
    /// The near hand travels from -84 to 164 while the far one is pulled in from 84 to 16, and
    /// Twist turns the whole way from -1 to 1. The far foot is lifted first (-30) and lands at 104,
    /// which makes the step.
    /// </summary>
    public static Key[] Cross(Stance g) => Strike(g,
        g with { HipX = g.HipX - 30, Lean = -16, Twist = -1, NearHand = V(-84, 28), FarHand = V(84, 6), FarFoot = V(64, -30), Mood = Mood.Grit },
        g with { HipX = g.HipX + 46, Lean = 34, Head = -12, Twist = 1, NearHand = V(164, 10), FarHand = V(16, 52), NearFoot = V(-112, 0), NearHeel = 50,
            FarFoot = V(104, 0), Crouch = 50, Mood = Mood.Shout });

    /// <summary>Brings a fist down from behind the head, with a long step.</summary>
    public static Key[] Overhand(Stance g) => Strike(g,
        g with { HipX = g.HipX - 28, Lean = -22, Twist = -1, Crouch = 8, NearHand = V(-64, -78), FarHand = V(92, 2), FarFoot = V(60, -56), FarHeel = 14,
            Mood = Mood.Shout },
        g with { HipX = g.HipX + 46, Lean = 42, Curl = 8, Head = -20, Twist = 1, NearHand = V(140, 64), FarHand = V(0, 66), NearFoot = V(-114, 0),
            NearHeel = 52, FarFoot = V(104, 0), Crouch = 60, Mood = Mood.Shout });

    /// <summary>
    /// The force comes from below: Crouch goes from 56 to 0, and the near hand rises from y 92 to
    /// -88. Jump 16 takes the body off the ground at the top.
    /// </summary>
    public static Key[] Uppercut(Stance g) => Strike(g,
        g with { Crouch = 56, Lean = 24, Twist = -.5f, NearHand = V(-26, 92), FarHand = V(56, 18), Mood = Mood.Grit },
        g with { HipX = g.HipX + 26, Crouch = 0, Lean = -6, Twist = 1, Jump = 16, NearHand = V(88, -88), FarHand = V(10, 48), NearFoot = V(-50, 4),
            NearHeel = 50, FarFoot = V(56, -14), FarHeel = 20, Head = -14, Mood = Mood.Shout });

    /// <summary>
    /// Grip and wrist change in the hit pose only, so the far hand is drawn back as the guard holds
    /// it and shows its palm on contact.
    /// </summary>
    public static Key[] Shove(Stance g) => Strike(g,
        g with { HipX = g.HipX - 14, Lean = -4, FarHand = V(50, 34), NearHand = V(10, 40), Mood = Mood.Grit },
        g with { HipX = g.HipX + 26, Lean = 22, Twist = .2f, FarHand = V(150, 20), FarGrip = Grip.Open, FarWrist = -60, NearHand = V(20, 44), NearHeel = 26,
            FarFoot = V(80, 0), Crouch = 30, Mood = Mood.Shout });

    /// <summary>
    /// The first pose names no hands, so they stay in guard during the run-up. At the hit both are
    /// kept close (60 and 20), and the body arrives first, with Lean 42.
    /// </summary>
    public static Key[] Charge(Stance g) => Strike(g,
        g with { HipX = g.HipX - 26, Lean = 10, Crouch = 44, Twist = -.5f, Mood = Mood.Grit },
        g with { HipX = g.HipX + 40, Lean = 42, Curl = 4, Head = -22, Crouch = 50, Twist = 1, NearHand = V(60, 40), FarHand = V(20, 70), NearFoot = V(-104, 0),
            NearHeel = 50, FarFoot = V(86, 0), Mood = Mood.Shout });

    /// <summary>
    /// The knee comes up first, with the foot at (30, -84), and then the leg stretches to (166,
    /// -124). HipX is a fixed 4 at the hit, so the reach doesn't depend on the guard, and the body
    /// leans back against the leg.
    /// </summary>
    public static Key[] SnapKick(Stance g) => Strike(g,
        g with { Crouch = 14, FarFoot = V(30, -84), Mood = Mood.Grit },
        g with { HipX = 4, Crouch = 2, Lean = -20, FarFoot = V(166, -124), FarHeel = -50, NearFoot = V(-16, 0), NearHeel = 10, NearHand = V(-60, 40),
            FarHand = V(50, 40), Mood = Mood.Grit });

    /// <summary>
    /// The far foot swings 300 forward, from -88 to 212. At the hit both feet are in the air, so
    /// Jump and the near foot's -66 belong together. The near heel is put down first, whatever the
    /// guard has.
    /// </summary>
    public static Key[] HighKick(Stance g) => Strike(g,
        g with { HipX = g.HipX - 24, Crouch = 40, Lean = 22, Twist = -.3f, FarFoot = V(-88, -34), FarHeel = 50, NearFoot = V(10, 0), NearHeel = 0, Mood = Mood.Grit },
        g with { HipX = 56, Jump = 46, Crouch = 6, Lean = -34, Curl = 14, Head = 24, Twist = .1f, FarFoot = V(212, -178), FarHeel = -60, NearFoot = V(-30, -66),
            NearHeel = 70, NearHand = V(-76, 50), FarHand = V(30, 54), Mood = Mood.Shout });

    /// <summary>
    /// Crouch 60 gathers the jump of 74. The near leg is then tucked up to -104, so only the far
    /// foot reaches out.
    /// </summary>
    public static Key[] FlyingKick(Stance g) => Strike(g,
        g with { Crouch = 60, Lean = 22, NearFoot = V(-40, 0), FarFoot = V(40, 0), FarHeel = 0, NearHand = V(-70, 40), Mood = Mood.Grit },
        g with { HipX = 10, Jump = 74, Crouch = 10, Lean = -40, Curl = 10, Head = 30, FarFoot = V(172, -140), FarHeel = -46, NearFoot = V(-6, -104),
            NearHeel = 60, NearHand = V(-80, 20), FarHand = V(56, 64), Mood = Mood.Shout });

    /// <summary>
    /// The wrist becomes 0 at the hit whatever the guard's angle, so the weapon points along the
    /// thrust. The near hand stays in guard.
    /// </summary>
    public static Key[] Thrust(Stance g) => Strike(g,
        g with { HipX = g.HipX - 12, FarHand = V(60, 40), Mood = Mood.Grit },
        g with { HipX = g.HipX + 18, Lean = 12, FarHand = V(152, 20), FarWrist = 0, NearHeel = 20, FarFoot = V(92, 0), Mood = Mood.Grit });

    /// <summary>
    /// Hand and wrist fall together, from y -84 to 66 and from -50 to 30. Strike's overshoot takes
    /// the wrist on to 35.6 at .48, so the blade follows through.
    /// </summary>
    public static Key[] Slash(Stance g) => Strike(g,
        g with { HipX = g.HipX - 30, Lean = -22, FarHand = V(20, -84), FarWrist = -50, FarFoot = V(56, -34), Mood = Mood.Grit },
        g with { HipX = g.HipX + 44, Lean = 32, Curl = 4, Head = -14, FarHand = V(138, 66), FarWrist = 30, NearHand = V(-88, 14), NearFoot = V(-108, 0),
            NearHeel = 46, FarFoot = V(104, 0), Crouch = 56, Mood = Mood.Shout });

    /// <summary>
    /// HipX is fixed at 26 for the hit, but relative while drawing back. The feet end 236 apart,
    /// and Crouch 74 brings the hips down to suit that.
    /// </summary>
    public static Key[] Lunge(Stance g) => Strike(g,
        g with { HipX = g.HipX - 26, Lean = -12, Crouch = 48, FarHand = V(44, 20), Mood = Mood.Grit },
        g with { HipX = 26, Lean = 30, Curl = 6, Head = -12, Crouch = 74, FarHand = V(156, 4), FarWrist = 0, NearHand = V(-104, 26), NearFoot = V(-124, 0),
            NearHeel = 44, FarFoot = V(112, 0), Mood = Mood.Shout });

    /// <summary>
    /// Unlike Thrust, the hand sinks from y 20 to 42 and the wrist turns to -70, so the point comes
    /// down from above.
    /// </summary>
    public static Key[] Stab(Stance g) => Strike(g,
        g with { HipX = g.HipX - 14, FarHand = V(50, 20), Mood = Mood.Grit },
        g with { HipX = g.HipX + 24, Twist = -.4f, FarHand = V(152, 42), FarWrist = -70, NearHeel = 30, FarFoot = V(86, 0), Mood = Mood.Grit });

    /// <summary>
    /// Both hands come down together. A weapon carried on the shoulder needs its own near wrist,
    /// 76. Otherwise both wrists end at -40, which keeps a pair of blades parallel.
    /// </summary>
    public static Key[] DoubleCut(Stance g) => Strike(g,
        g with { HipX = g.HipX - 30, Lean = -12, NearHand = V(-76, -40), FarHand = V(70, -72), FarFoot = V(60, -30), Mood = Mood.Grit },
        g with { HipX = g.HipX + 44, Lean = 42, Twist = .8f, NearHand = V(140, 60), NearWrist = g.IsShouldered ? 76 : -40, FarHand = V(116, 88), FarWrist = -40,
            NearFoot = V(-110, 0), NearHeel = 48, FarFoot = V(104, 0), Crouch = 60, Mood = Mood.Shout });

    /// <summary>
    /// The deep crouch of 84 comes before a jump of 86, with both feet pulled up at the hit. As in
    /// DoubleCut, the near wrist equals the far one, here -60, unless the weapon is shouldered.
    /// </summary>
    public static Key[] Leap(Stance g) => Strike(g,
        g with { Crouch = 84, Lean = 40, NearHand = V(-60, 70), FarHand = V(40, 80), Mood = Mood.Grit },
        g with { HipX = 26, Jump = 86, Crouch = 20, Lean = 34, Head = -20, Twist = .9f, NearHand = V(124, 40), NearWrist = g.IsShouldered ? 70 : -60,
            FarHand = V(106, 82), FarWrist = -60, NearFoot = V(-96, -96), NearHeel = 60, FarFoot = V(30, -92), FarHeel = 50, Mood = Mood.Shout });

    /// <summary>
    /// A flat sweep: the near hand moves 218 sideways but only 30 down, while the wrist turns from
    /// -30 to 76. Both wrist angles are set outright, so the guard's own angle doesn't matter.
    /// </summary>
    public static Key[] Swing(Stance g) => Strike(g,
        g with { HipX = g.HipX - 20, Lean = -8, Twist = -.7f, NearHand = V(-84, 10), NearWrist = -30, FarHand = V(70, 40), Mood = Mood.Grit },
        g with { HipX = g.HipX + 28, Lean = 22, Twist = 1, NearHand = V(134, 40), NearWrist = 76, FarHand = V(60, 70), NearFoot = V(-88, 0), NearHeel = 40,
            FarFoot = V(80, 0), Crouch = 40, Mood = Mood.Shout });

    /// <summary>
    /// Both hands stay close together, overhead and at the hit, as if on one handle. Move them as a
    /// pair, or one would leave the weapon.
    /// </summary>
    public static Key[] Slam(Stance g) => Strike(g,
        g with { HipX = g.HipX - 10, Lean = -16, Crouch = 8, NearHand = V(-28, -86), NearWrist = -20, FarHand = V(30, -84), Head = -10, Mood = Mood.Shout },
        g with { HipX = g.HipX + 22, Lean = 40, Curl = 8, Head = -16, Twist = .8f, NearHand = V(112, 84), NearWrist = 66, FarHand = V(98, 96),
            NearFoot = V(-90, 0), NearHeel = 30, FarFoot = V(76, 0), Crouch = 56, Mood = Mood.Shout });

    /// <summary>Pushes with a weapon that is held upright in both hands.</summary>
    public static Key[] Check(Stance g) => Strike(g,
        g with { HipX = g.HipX - 22, Lean = -6, Twist = .1f, NearHand = V(26, 46), NearWrist = 6, FarHand = V(44, 60), Mood = Mood.Grit },
        g with { HipX = g.HipX + 34, Lean = 24, Twist = .4f, NearHand = V(122, 24), NearWrist = 4, FarHand = V(138, 62), NearFoot = V(-92, 0), NearHeel = 42,
            FarFoot = V(84, 0), Crouch = 36, Mood = Mood.Shout });

    /// <summary>
    /// Curl and Head change sign, from -8 to 18 and from -22 to 16, so the back and neck snap
    /// forward. The hands go backwards meanwhile, which leaves the head in front.
    /// </summary>
    public static Key[] Headbutt(Stance g) => Strike(g,
        g with { HipX = g.HipX - 8, Lean = -26, Curl = -8, Head = -22, Crouch = 10, NearHand = V(-60, 40), FarHand = V(60, 66), Mood = Mood.Grit },
        g with { HipX = g.HipX + 56, Lean = 44, Curl = 18, Head = 16, Crouch = 30, NearHand = V(-84, 52), FarHand = V(-30, 78), NearFoot = V(-84, 0),
            NearHeel = 46, FarFoot = V(92, 0), Mood = Mood.Grit });

    /// <summary>Strikes down on the enemy's head.</summary>
    public static Key[] Smash(Stance g) => Strike(g,
        g with { HipX = g.HipX - 14, Lean = -18, Twist = -.4f, NearHand = V(-46, -92), NearWrist = -24, FarHand = V(84, 20), Head = -8, Mood = Mood.Shout },
        g with { HipX = g.HipX + 30, Lean = 24, Twist = 1, NearHand = V(130, -34), NearWrist = 64, FarHand = V(34, 66), NearFoot = V(-84, 0), NearHeel = 46,
            FarFoot = V(80, 0), Crouch = 22, Mood = Mood.Shout });

    /// <summary>Holds a burden over the head.</summary>
    public static Stance Lift(Stance g) => g with
    {
        Lean = g.Lean * .4f,
        Curl = g.Curl * .4f,
        Head = -4,
        Twist = 0,
        NearHand = V(-66, -104),
        FarHand = V(72, -104),
        NearWrist = 0,
        FarWrist = 0,
        NearGrip = Grip.Open,
        FarGrip = Grip.Open,
        Mood = Mood.Grit,
    };

    /// <summary>Throws the burden down with the whole body, and returns with empty hands.</summary>
    public static Key[] Crush(Stance g, Stance after)
    {
        // Built on g, the stance with the burden. Only the last two keys use after.
        var hit = g with { HipX = g.HipX + 40, Lean = 38, Curl = 8, Head = -18, NearHand = V(112, -6), FarHand = V(128, 40), NearFoot = V(-108, 0),
            NearHeel = 46, FarFoot = V(100, 0), Crouch = 44, Mood = Mood.Shout };
        // Both hands go higher or farther back than in most blows, at y -92 and -112, to swing the
        // burden from behind the head.
        var back = g with { HipX = g.HipX - 20, Lean = -18, Curl = -6, Crouch = 30, NearHand = V(-92, -92), FarHand = V(40, -112), NearFoot = V(-70, 0),
            Mood = Mood.Shout };
        // Strike's last two keys lead back to g, where the burden would be in the hands again.
        // They are cut off and replaced at the same times, .87 and 1, by keys that lead to after.
        // If the end of Strike changes, this slice and these times must follow.
        return [.. Strike(g, back, hit)[..^2], new(.87f, Stance.Between(hit, after, 1.14f)), new(1, after)];
    }

    /// <summary>Pushes the burden up once more.</summary>
    public static Key[] Heave(Stance g) => Hold(g, g with { Crouch = g.Crouch + 26 }, g with { Crouch = 0, Mood = Mood.Shout });

    /// <summary>Throws a big belly forward, with the arms out of the way.</summary>
    public static Key[] BellyBump(Stance g) => Strike(g,
        g with { HipX = g.HipX - 34, Lean = 26, Curl = 10, Crouch = 40, NearHand = V(-50, 60), FarHand = V(70, 70), Mood = Mood.Grit },
        g with { HipX = g.HipX + 78, Lean = -34, Curl = -18, Head = 10, Crouch = 14, Jump = 12, NearHand = V(-104, 6), FarHand = V(10, -78),
            NearFoot = V(-50, 0), NearHeel = 50, FarFoot = V(28, 0), Mood = Mood.Laugh });

    /// <summary>Lifts a knee like a pitcher, and slams down what it holds with a long step.</summary>
    public static Key[] Pitch(Stance g) => Strike(g,
        g with { HipX = g.HipX - 30, Lean = -26, Curl = -6, Crouch = 2, Head = 4, NearHand = V(-78, 40), FarHand = V(104, -90), FarWrist = -60,
            FarFoot = V(52, -104), FarHeel = 20, Mood = Mood.Laugh },
        g with { HipX = g.HipX + 52, Lean = 42, Curl = 8, Head = -20, Twist = -.4f, NearHand = V(-112, 0), FarHand = V(134, 52), FarWrist = 20,
            NearFoot = V(-116, 0), NearHeel = 54, FarFoot = V(110, 0), Crouch = 60, Mood = Mood.Shout });

    /// <summary>
    /// The wrist does the work, turning 90 from -80 to 10, while the hips move only 26. That keeps
    /// it light beside the heavy blows.
    /// </summary>
    public static Key[] Flick(Stance g) => Strike(g,
        g with { HipX = g.HipX - 10, FarHand = V(20, 10), FarWrist = -80, Mood = Mood.Smirk },
        g with { HipX = g.HipX + 16, Lean = 10, FarHand = V(154, 8), FarWrist = 10, NearHeel = 20, FarFoot = V(66, 0), Mood = Mood.Laugh });

    /// <summary>Gathers force low before the body, and throws it forward from an open hand.</summary>
    public static Key[] Command(Stance g) => Strike(g,
        g with { HipX = g.HipX - 14, Crouch = 58, Lean = 26, Curl = 10, Head = 8, Twist = -.5f, NearHand = V(16, 92), FarHand = V(58, 88), NearFoot = V(-74, 0),
            FarFoot = V(58, 0), Mood = Mood.Grit },
        g with { HipX = g.HipX + 18, Crouch = 18, Lean = 4, Curl = -4, Head = -8, Twist = -.7f, NearHand = V(-74, -76),
            NearWrist = g.IsShouldered ? 80 : g.NearWrist, FarHand = V(152, -22), FarGrip = Grip.Open, FarWrist = -24, NearFoot = V(-92, 0), NearHeel = 30,
            FarFoot = V(78, 0), Mood = Mood.Shout });

    /// <summary>
    /// The body rises from Crouch 26 into a small jump as both hands go up from below. A shouldered
    /// weapon stays in the fist at wrist 80, whereas an empty near hand opens at 0. Command chooses
    /// similarly, but otherwise keeps the guard's wrist.
    /// </summary>
    public static Key[] Conjure(Stance g) => Strike(g,
        g with { HipX = g.HipX - 6, Crouch = 26, Lean = 16, NearHand = V(20, 84), FarHand = V(56, 80), Mood = Mood.Grit },
        g with { HipX = g.HipX + 10, Crouch = 0, Lean = -12, Jump = 20, NearHand = V(-76, -56), NearGrip = g.IsShouldered ? Grip.Fist : Grip.Open,
            NearWrist = g.IsShouldered ? 80 : 0, FarHand = V(118, -66), FarWrist = -10, NearFoot = V(-44, 0), NearHeel = 40, FarFoot = V(54, -26), FarHeel = 30,
            Mood = Mood.Laugh });
}
