using System.Numerics;

namespace Dorvane.Art.Figures.Motion;

/// <summary>A stance at a certain time of a move, from 0 to 1.</summary>
readonly record struct Key(float At, Stance Stance);

/// <summary>The way a person stands and moves: a guard, and the moves that start and end in it.</summary>
sealed partial record Style(Stance Guard)
{
    public required Func<Stance, Key[]> Light { get; init; }
    public required Func<Stance, Key[]> Mid { get; init; }
    public required Func<Stance, Key[]> Hard { get; init; }
    public required Func<Stance, Key[]> Taunt { get; init; }
    /// <summary>The poses that take turns for the plain attack.</summary>
    public FigurePose[] Plain { get; init; } = [FigurePose.AtkMid];
    /// <summary>Whether the weapon is sharp.</summary>
    public bool Cuts { get; init; }
    /// <summary>How much the body moves up and down in its guard.</summary>
    public float Bounce { get; init; } = 1;

    /// <summary>Whether both hands stay over the head until an attack.</summary>
    bool Lifts { get; init; }

    /// <summary>The same style with something huge over the head, which every attack throws down.</summary>
    public Style Lifting => this with { Lifts = true, Guard = Moves.Lift(Guard), Light = Crush, Mid = Crush, Hard = Crush, Taunt = Moves.Heave };

    public Style In(Posture posture) => this with { Guard = posture.Apply(Guard) };

    Key[] Crush(Stance lifting) => Moves.Crush(lifting, Guard);

    public Stance At(FigurePose pose, float progress)
    {
        var stance = Move(pose, progress);
        return Lifts && pose is not (FigurePose.AtkLight or FigurePose.AtkMid or FigurePose.AtkHard or FigurePose.Taunt) ? Moves.Lift(stance) : stance;
    }

    Stance Move(FigurePose pose, float progress) => pose switch
    {
        FigurePose.Idle => Breathe(progress),
        FigurePose.Walk => Step(progress),
        FigurePose.AtkLight => Play(Light(Guard), progress),
        FigurePose.AtkMid => Play(Mid(Guard), progress),
        FigurePose.AtkHard => Play(Hard(Guard), progress),
        FigurePose.Taunt => Play(Taunt(Guard), progress),
        FigurePose.Damaged => Play(Moves.Reel(Guard), progress),
        FigurePose.Ready => Prepare(progress),
        FigurePose.Tired => Pant(progress),
        FigurePose.Cheer => Cheer(progress),
        FigurePose.Beaten => Moves.Limp(Guard),
        FigurePose.Cast => Play(Moves.Command(Guard), progress),
        _ => Breathe(0),
    };

    static Stance Play(Key[] keys, float progress)
    {
        for (var i = 1; i < keys.Length; i++)
        {
            if (progress > keys[i].At) continue;
            var share = (progress - keys[i - 1].At) / (keys[i].At - keys[i - 1].At);
            return Stance.Between(keys[i - 1].Stance, keys[i].Stance, share * share * (3 - 2 * share));
        }
        return keys[^1].Stance;
    }

    Stance Breathe(float progress)
    {
        var sink = (1 - MathF.Cos(progress * MathF.Tau)) / 2 * Bounce;
        var late = (1 - MathF.Cos((progress - .12f) * MathF.Tau)) / 2 * Bounce;
        return Guard with
        {
            Crouch = Guard.Crouch + sink * 7,
            Lean = Guard.Lean + sink * 1.5f,
            Curl = Guard.Curl + sink * 2,
            Head = Guard.Head - sink * 2,
            NearHand = Guard.NearHand + new Vector2(1, -5) * late,
            FarHand = Guard.FarHand + new Vector2(-2, -6) * late,
        };
    }

    /// <summary>Ready to act: on the toes, with raised fists.</summary>
    Stance Prepare(float progress)
    {
        var spring = (1 - MathF.Cos(progress * MathF.Tau)) / 2;
        return Guard with
        {
            Crouch = Guard.Crouch + 14 - spring * 13,
            Lean = Guard.Lean + 6,
            Curl = Guard.Curl + 3,
            NearHeel = Guard.NearHeel + 10 + spring * 10,
            NearHand = Guard.NearHand + new Vector2(6, -4 - spring * 9),
            FarHand = Guard.FarHand + new Vector2(8, -2 - spring * 7),
            Mood = Mood.Grit,
        };
    }

    /// <summary>Exhausted: bent over, with hanging arms.</summary>
    Stance Pant(float progress)
    {
        var breath = (1 - MathF.Cos(progress * MathF.Tau)) / 2;
        // A weapon on the shoulder would cover the face, so the fighter leans on it.
        var leans = Guard.NearWrist is < 0 and > -60;
        return Guard with
        {
            HipX = Guard.HipX - 6,
            Crouch = Guard.Crouch + 20 - breath * 7,
            Lean = Guard.Lean + 16 - breath * 5,
            Curl = Guard.Curl + 12 - breath * 6,
            Head = Guard.Head + 14 - breath * 14,
            NearHand = leans ? new(60, 64 - breath * 8) : Guard.NearHand + new Vector2(-2, 26 - breath * 8),
            NearWrist = leans ? 180 : Guard.NearWrist,
            FarHand = Guard.FarHand + new Vector2(-10, 30 - breath * 9),
            Mood = Mood.Hurt,
        };
    }

    /// <summary>Jumps with fists or weapons overhead.</summary>
    Stance Cheer(float progress)
    {
        var up = MathF.Sin(progress * MathF.PI);
        return Guard with
        {
            HipX = 0,
            Crouch = 26 * (1 - up),
            Jump = 44 * up,
            Lean = -4,
            Curl = -4,
            Head = -8,
            NearFoot = new(-34, 0),
            NearHeel = 44 * up,
            FarFoot = new(36, -20 * up),
            FarHeel = 20 * up,
            NearHand = new(-52, -44 - 62 * up),
            // A weapon from the shoulder points up.
            NearWrist = Guard.IsShouldered ? 122 - 42 * up : 0,
            FarHand = new(78, -50 - 62 * up),
            FarWrist = 0,
            Mood = Mood.Laugh,
        };
    }

    Stance Step(float progress)
    {
        var near = Foot(progress);
        var far = Foot(progress + .5f);
        var bob = MathF.Cos(progress * 2 * MathF.Tau) * 4;
        var swing = MathF.Sin(progress * MathF.Tau);
        return Guard with
        {
            HipX = 2,
            Crouch = 12 + bob,
            Lean = 12,
            NearFoot = near.Place,
            NearHeel = near.Heel,
            FarFoot = far.Place,
            FarHeel = far.Heel,
            NearHand = Guard.NearHand + new Vector2(swing * 14, 12 - MathF.Abs(swing) * 4),
            FarHand = Guard.FarHand + new Vector2(-swing * 14 - 6, 12),
            Twist = Guard.Twist + swing * .2f,
        };
    }

    /// <summary>A foot is on the ground for a little more than half of a step, rolls off and swings to the front.</summary>
    static (Vector2 Place, float Heel) Foot(float phase)
    {
        phase -= MathF.Floor(phase);
        const float stride = 54, ground = .55f;
        if (phase < ground)
        {
            var share = phase / ground;
            return (new(stride - 2 * stride * share, 0), share > .7f ? (share - .7f) * 90 : 0);
        }
        var air = (phase - ground) / (1 - ground);
        return (new(-stride + 2 * stride * air * air * (3 - 2 * air), -MathF.Sin(air * MathF.PI) * 26), 27 - air * 42);
    }
}
