/*
 * Turns a pose and a progress into the full set of offsets and angles for a dog. At picks the
 * branch: attacks and the cast go through Strike, walking through Trot, and the remaining poses
 * are worked out in place. Stances are written as changes to Rest, so a value that isn't named
 * keeps its resting default. Between blends two of them, mostly over a time shaped by Ease.
 */
using System.Numerics;

namespace Dorvane.Art.Figures.Creatures;

/// <summary>A dog's posture at one moment. Paws are offsets from their resting places, angles are in degrees.</summary>
readonly record struct DogStance()
{
    public Vector2 Body { get; init; }
    /// <summary>Positive lowers the chest.</summary>
    public float Pitch { get; init; } = 4;
    public Vector2 Head { get; init; }
    public float Nod { get; init; } = 6;
    public float Jaw { get; init; } = 7;
    public float Tail { get; init; } = -34;
    public Vector2 NearFront { get; init; }
    public Vector2 FarFront { get; init; }
    public Vector2 NearHind { get; init; }
    public Vector2 FarHind { get; init; }
    public bool Hurt { get; init; }

    /// <summary>
    /// Has to be made with new(), because default skips the initializers and would leave Pitch,
    /// Nod, Jaw and Tail at 0.
    /// </summary>
    static readonly DogStance Rest = new();

    public static DogStance At(FigurePose pose, float progress)
    {
        static Vector2 V(float x, float y) => new(x, y);
        switch (pose)
        {
            case FigurePose.Walk: return Trot(progress);
            case FigurePose.AtkLight:
                return Strike(Rest with { Body = V(-20, 12), Pitch = 10, Head = V(-12, 8), Jaw = 12 },
                    Rest with { Body = V(34, -4), Pitch = -4, Head = V(34, -6), Nod = -4, Jaw = 40, NearFront = V(40, -10), FarFront = V(30, 0), Tail = -10 });
            // The hind paws stay on the ground while the front ones rise by up to 104, so the dog
            // rears. AtkHard lifts the hind paws too, which makes it a leap.
            case FigurePose.AtkMid:
                return Strike(Rest with { Body = V(-24, 20), Pitch = 14, Head = V(-10, 12), Jaw = 16 },
                    Rest with { Body = V(30, -46), Pitch = -34, Head = V(14, 4), Nod = 16, Jaw = 34, NearFront = V(66, -104), FarFront = V(50, -70),
                        NearHind = V(14, 0), FarHind = V(-8, 0) });
            case FigurePose.AtkHard:
                return Strike(Rest with { Body = V(-30, 30), Pitch = 10, Head = V(-16, 14), Jaw = 10 },
                    Rest with { Body = V(44, -86), Pitch = -12, Head = V(30, 0), Nod = 4, Jaw = 44, NearFront = V(96, -96), FarFront = V(82, -78),
                        NearHind = V(-24, -62), FarHind = V(-44, -44), Tail = 20 });
            case FigurePose.Cast:
                return Strike(Rest with { Body = V(-16, 26), Pitch = 12, Head = V(-8, 16), Jaw = 8 },
                    Rest with { Body = V(-4, -6), Pitch = -16, Head = V(-26, -28), Nod = -58, Jaw = 40, Tail = -64 });
            case FigurePose.Taunt:
                var howl = Rest with { Body = V(-6, 2), Pitch = -12, Head = V(-28, -26), Nod = -58, Jaw = 30, Tail = -60 };
                return progress < .3f ? Between(Rest, howl, Ease(progress / .3f))
                    : progress > .75f ? Between(howl, Rest, Ease((progress - .75f) * 4))
                    : howl with { Jaw = 30 + 8 * MathF.Sin(progress * 40) };
            case FigurePose.Damaged:
                var hurt = Rest with { Body = V(-34, 10), Pitch = -10, Head = V(-26, 10), Nod = -26, Jaw = 24, NearFront = V(-10, -22), FarFront = V(6, -8),
                    Tail = 70, Hurt = true };
                // The blend starts at .8, swings to 1.2 at progress .2, and then holds at 1.
                // Between switches Hurt at one half, so it is on from the first moment and goes
                // off at progress .8, where Ease gives .5.
                return progress < .2f ? Between(Rest, hurt, .8f + progress * 2) : progress > .6f ? Between(hurt, Rest, Ease((progress - .6f) * 2.5f)) : hurt;
            case FigurePose.Ready:
                var growl = MathF.Sin(progress * MathF.Tau);
                return Rest with { Body = V(-8, 12 + growl * 3), Pitch = 11, Head = V(8, 10), Nod = 2, Jaw = 24 + growl * 5, Tail = -52 };
            case FigurePose.Tired:
                var pant = (1 - MathF.Cos(progress * MathF.Tau)) / 2;
                return Rest with { Body = V(0, 12 - pant * 6), Pitch = 9, Head = V(-4, 26 - pant * 8), Nod = 22, Jaw = 18 + pant * 10, Tail = 34 };
            case FigurePose.Cheer:
                var leap = MathF.Sin(progress * MathF.PI);
                return Rest with { Body = V(0, -34 * leap), Pitch = -14 * leap, Head = V(0, -12), Nod = -14, Jaw = 30, NearFront = V(14, -60 * leap),
                    FarFront = V(6, -48 * leap), Tail = -50 + MathF.Sin(progress * MathF.Tau) * 24 };
            case FigurePose.Beaten:
                return Rest with
                {
                    Pitch = 0,
                    Head = V(10, 40),
                    Nod = -34,
                    Jaw = 30,
                    Tail = 20,
                    Hurt = true,
                    NearFront = V(-6, -40),
                    FarFront = V(26, -22),
                    NearHind = V(-6, -20),
                    FarHind = V(-30, -40),
                };
            default:
                // Is 0 at both ends of the loop, where the numbers below equal the defaults of
                // Rest. They repeat its 4, 7 and -34, so change them together.
                var breath = (1 - MathF.Cos(progress * MathF.Tau)) / 2;
                return Rest with { Body = V(0, breath * 5), Pitch = 4 + breath * 2, Head = V(breath * 3, breath * 4), Jaw = 7 + breath * 6,
                    Tail = -34 + MathF.Sin(progress * MathF.Tau) * 9 };
        }

        // Each arm relies on the ones above it, so the moments must stay in rising order. The
        // wind-up goes up to a fifth beyond back, and after .46 the attack goes 7% beyond hit: in
        // AtkLight, Body.X becomes -20 + 54 * 1.07 = 37.8 before the return to Rest.
        DogStance Strike(DogStance back, DogStance hit) => progress switch
        {
            < FigureMotion.Flight => Between(Rest, back, 1.2f * Ease(progress / FigureMotion.Flight)),
            < FigureMotion.Hit => Between(back, hit, Ease((progress - FigureMotion.Flight) / (FigureMotion.Hit - FigureMotion.Flight))),
            < .46f => hit,
            < FigureMotion.Return => Between(back, hit, 1.07f),
            _ => Between(hit, Rest, Ease((progress - FigureMotion.Return) / (1 - FigureMotion.Return))),
        };
    }

    static DogStance Trot(float progress)
    {
        var one = Paw(progress);
        var two = Paw(progress + .5f);
        // Two bobs per stride, one for each diagonal pair of paws.
        var bob = MathF.Cos(progress * 2 * MathF.Tau) * 4;
        return Rest with { Body = new(0, bob), Head = new(0, -bob), NearFront = one, FarHind = one, FarFront = two, NearHind = two, Tail = -20 + bob * 3 };
    }

    static Vector2 Paw(float phase)
    {
        // Wraps into the range from 0 to 1, so that Trot can pass progress + .5.
        phase -= MathF.Floor(phase);
        // The paw slides back along the ground from 34 to -34, then swings forward, 22 high at
        // phase .75. The 136 is the 68 units of travel divided by half a cycle, so a new stride
        // length must change both numbers.
        return phase < .5f ? new(34 - 136 * phase, 0) : new(-34 + 136 * (phase - .5f), -MathF.Sin((phase - .5f) * MathF.Tau) * 22);
    }

    /// <summary>
    /// Goes from 0 to 1 and is flat at both ends. It doesn't clamp, so callers keep t in that
    /// range.
    /// </summary>
    static float Ease(float t) => t * t * (3 - 2 * t);

    /// <summary>
    /// Doesn't clamp t, because Strike and Damaged pass more than 1 to overshoot. A property
    /// missing from the list below would fall back to its default in every blended stance.
    /// </summary>
    static DogStance Between(in DogStance a, in DogStance b, float t)
    {
        static float Mix(float x, float y, float t) => x + (y - x) * t;
        return new()
        {
            Body = Vector2.Lerp(a.Body, b.Body, t),
            Pitch = Mix(a.Pitch, b.Pitch, t),
            Head = Vector2.Lerp(a.Head, b.Head, t),
            Nod = Mix(a.Nod, b.Nod, t),
            Jaw = Mix(a.Jaw, b.Jaw, t),
            Tail = Mix(a.Tail, b.Tail, t),
            Hurt = t < .5f ? a.Hurt : b.Hurt,
            NearFront = Vector2.Lerp(a.NearFront, b.NearFront, t),
            FarFront = Vector2.Lerp(a.FarFront, b.FarFront, t),
            NearHind = Vector2.Lerp(a.NearHind, b.NearHind, t),
            FarHind = Vector2.Lerp(a.FarHind, b.FarHind, t),
        };
    }
}
