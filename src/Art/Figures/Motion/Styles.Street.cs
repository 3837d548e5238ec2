/*
 * Defines the ready-made styles of street enemies as shared static values. Each pairs a guard
 * stance with functions that turn a guard into timed keys, and Style.At picks one of them by pose
 * and plays it. None of them sets Plain, so their plain attack uses only the mid pose. The styles
 * are immutable records, so variants are made with a copy.
 */
namespace Dorvane.Art.Figures.Motion;

/// <summary>The styles of the enemies from the streets.</summary>
sealed partial record Style
{
    /// <summary>
    /// The initializers run from top to bottom, so Thug must stay above Rowdy and Thrower above
    /// Breaker, or the copy would start from null. The sign of NearWrist matters beyond the angle:
    /// below 0 the weapon counts as shouldered, which Cheer turns upward, and only between -60 and
    /// 0 does Pant lean on it. Thug at -30 does both, Shielded at -70 only the first, Thrower at
    /// 140 neither.
    /// </summary>
    public static readonly Style
        Thug = new(new Stance { HipX = -8, Crouch = 22, Lean = 16, Curl = 8, Head = -4, NearFoot = V(-62, 0), FarFoot = V(54, 0), NearHand = V(2, 54),
            NearWrist = -30, FarHand = V(82, 60), Mood = Mood.Grit })
        { Light = Moves.Jab, Mid = Moves.Swing, Hard = Moves.Slam, Taunt = Moves.Beckon },

        // Carries a weapon, but fights with fists and head.
        Rowdy = Thug with { Mid = Moves.Check, Hard = Moves.Headbutt },

        Shielded = new(new Stance { HipX = -10, Crouch = 36, Lean = 14, Curl = 8, Head = -2, NearFoot = V(-70, 0), NearHeel = 12, FarFoot = V(50, 0),
            NearHand = V(-52, 60), NearWrist = -70, FarHand = V(84, 64) })
        { Light = Moves.Shove, Mid = Moves.Swing, Hard = Moves.Charge, Taunt = Moves.Dust, Bounce = .6f },

        Sass = new(new Stance { HipX = -10, Crouch = 10, Lean = -3, Curl = 6, Head = 6, NearFoot = V(-50, 0), FarFoot = V(48, 0), FarHeel = 10,
            NearHand = V(0, 44), NearWrist = -34, FarHand = V(74, 92), Mood = Mood.Smirk })
        { Light = Moves.SnapKick, Mid = Moves.Swing, Hard = Moves.Slam, Taunt = Moves.Wink },

        Thrower = new(new Stance { HipX = -10, Crouch = 20, Lean = 2, Curl = 6, Head = 4, NearFoot = V(-60, 0), NearHeel = 10, FarFoot = V(50, 0),
            NearHand = V(-44, -14), NearWrist = 140, FarHand = V(90, 50), Mood = Mood.Grit })
        { Light = Moves.SnapKick, Mid = Moves.Swing, Hard = Moves.Slam, Taunt = Moves.Beckon },

        Breaker = Thrower with { Mid = Moves.Smash },

        Queen = new(new Stance { HipX = -6, Crouch = 6, Lean = -6, Curl = 4, Head = -4, NearFoot = V(-36, 0), FarFoot = V(44, 0), NearHand = V(-46, 92),
            FarHand = V(88, 22), FarWrist = -20, Mood = Mood.Smirk })
        { Light = Moves.Flick, Mid = Moves.Slash, Hard = Moves.Conjure, Taunt = Moves.Salute },

        Boss = new(new Stance { HipX = -8, Crouch = 12, Lean = 0, Curl = 6, Head = 4, NearFoot = V(-62, 0), FarFoot = V(56, 0), NearHand = V(-40, 96),
            FarHand = V(92, 50), Mood = Mood.Smirk })
        { Light = Moves.Jab, Mid = Moves.Cross, Hard = Moves.Uppercut, Taunt = Moves.Dust, Bounce = .8f },

        Heavy = new(new Stance { HipX = -10, Crouch = 26, Lean = 10, Curl = 12, Head = 0, NearFoot = V(-70, 0), FarFoot = V(64, 0), NearHand = V(-34, 108),
            FarHand = V(100, 84), Mood = Mood.Grit })
        { Light = Moves.BellyBump, Mid = Moves.Cross, Hard = Moves.Slam, Taunt = Moves.Roar, Bounce = 1.2f };
}
