using System.Numerics;

namespace Dorvane.Art.Figures.Motion;

/// <summary>The differences of a person's guard from that of others with the same style, and the expression at rest. The lengths are those of a <see cref="Stance"/>.</summary>
readonly record struct Posture(float Lean = 0, float Curl = 0, float Crouch = 0, float Head = 0, float Wide = 0, float Hands = 0, Mood? Mood = null)
{
    public Stance Apply(Stance guard) => guard with
    {
        Lean = guard.Lean + Lean,
        Curl = guard.Curl + Curl,
        Crouch = MathF.Max(0, guard.Crouch + Crouch),
        Head = guard.Head + Head,
        NearFoot = guard.NearFoot - new Vector2(Wide, 0),
        FarFoot = guard.FarFoot + new Vector2(Wide, 0),
        NearHand = guard.NearHand + new Vector2(0, Hands),
        FarHand = guard.FarHand + new Vector2(0, Hands),
        Mood = Mood ?? guard.Mood,
    };
}
