/*
 * Defines a further set of shared styles, each a guard with its four moves, and the helpers they
 * are built from. In contrast to the street styles, each sets Plain, so its plain attack rotates
 * through three poses. Bounce scales only the breathing of the idle pose: Box at 1.6 sinks by 11.2
 * at mid-cycle, Wall at .7 by 4.9.
 */
using System.Numerics;

namespace Dorvane.Art.Figures.Motion;

sealed partial record Style
{
    /// <summary>
    /// Must stay above the styles, because static initializers in a file run in order and a style
    /// built earlier would store null. The styles that use it share this one array, so changing an
    /// element would change them all.
    /// </summary>
    static readonly FigurePose[] Three = [FigurePose.AtkMid, FigurePose.AtkHard, FigurePose.AtkLight];

    /// <summary>
    /// Shortens the stance tables. X points forward and y down, so a negative y lifts a hand above
    /// the neck or a foot off the ground.
    /// </summary>
    static Vector2 V(float x, float y) => new(x, y);

    /// <summary>
    /// Values left out come from the defaults of Stance and Style, such as a Firm mood and no
    /// cutting. Dance stands on one leg, with the far foot 66 above the ground, but walking and
    /// cheering replace both feet. Smash has a negative NearWrist, so its weapon counts as
    /// shouldered.
    /// </summary>
    public static readonly Style
        Allround = new(new Stance { Crouch = 26, Lean = 11, NearFoot = V(-70, 0), FarFoot = V(60, 0), NearHand = V(26, 38), FarHand = V(88, 14), NearHeel = 8 })
        { Light = Moves.Uppercut, Mid = Moves.Overhand, Hard = Moves.HighKick, Taunt = Moves.Beckon, Plain = Three },

        Wall = new(new Stance { Crouch = 18, Lean = 3, NearFoot = V(-74, 0), FarFoot = V(62, 0), NearHand = V(16, 52), FarHand = V(92, 26), Head = 2 })
        { Light = Moves.Shove, Mid = Moves.Cross, Hard = Moves.Charge, Taunt = Moves.Dust, Bounce = .7f, Plain = Three },

        Fence = new(new Stance { HipX = -10, Crouch = 36, Lean = -3, Curl = 0, NearFoot = V(-66, 0), FarFoot = V(76, 0), NearHand = V(-58, 88), NearWrist = 20,
            FarHand = V(88, 44), FarWrist = -34 })
        { Light = Moves.Thrust, Mid = Moves.Slash, Hard = Moves.Lunge, Taunt = Moves.Salute, Plain = Three, Cuts = true },

        Prowl = new(new Stance { HipX = -10, Crouch = 42, Lean = 24, Curl = 12, Head = -6, NearFoot = V(-78, 0), NearHeel = 16, FarFoot = V(66, 0),
            NearHand = V(-34, 78), FarHand = V(74, 46), FarWrist = 52 })
        { Light = Moves.Stab, Mid = Moves.DoubleCut, Hard = Moves.Leap, Taunt = Moves.BladeToThroat, Bounce = .8f,
            Plain = [FigurePose.AtkLight, FigurePose.AtkMid, FigurePose.AtkHard], Cuts = true },

        Dance = new(new Stance { HipX = -4, Crouch = 4, Lean = -4, Curl = 6, NearFoot = V(-12, 0), NearHeel = 24, FarFoot = V(38, -66), FarHeel = 34,
            NearHand = V(-76, 4), NearGrip = Grip.Open, NearWrist = 20, FarHand = V(92, 4), FarGrip = Grip.Open, FarWrist = -24, Mood = Mood.Smirk })
        { Light = Moves.SnapKick, Mid = Moves.HighKick, Hard = Moves.FlyingKick, Taunt = Moves.Wink, Bounce = 1.3f, Plain = Three },

        Show = new(new Stance { HipX = -2, Crouch = 10, Lean = -7, Curl = 2, Head = 4, NearFoot = V(-40, 0), FarFoot = V(46, 0), FarHeel = 8,
            NearHand = V(-48, 92), FarHand = V(98, -4), FarWrist = -30, Mood = Mood.Smirk })
        { Light = Moves.Flick, Mid = Moves.Pitch, Hard = Moves.Conjure, Taunt = Moves.Bow, Plain = Three },

        Smash = new(new Stance { HipX = -8, Crouch = 28, Lean = 12, NearFoot = V(-78, 0), FarFoot = V(64, 0), NearHand = V(4, 52), NearWrist = -34,
            FarHand = V(84, 74), Mood = Mood.Grit })
        { Light = Moves.Shove, Mid = Moves.Swing, Hard = Moves.Slam, Taunt = Moves.Roar, Bounce = .9f, Plain = Three },

        Box = new(new Stance { HipX = -6, Crouch = 30, Lean = 13, Curl = 6, NearFoot = V(-64, 0), NearHeel = 18, FarFoot = V(56, 0), NearHand = V(30, 40),
            FarHand = V(92, 24) })
        { Light = Moves.Lead, Mid = Moves.Uppercut, Hard = Moves.Cross, Taunt = Moves.Beckon, Bounce = 1.6f, Plain = [FigurePose.AtkHard, FigurePose.AtkLight, FigurePose.AtkMid] };
}
