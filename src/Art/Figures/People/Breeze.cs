using System.Numerics;

namespace Dorvane.Art.Figures.People;

/// <summary>Moves hanging cloth and hair, by a light wind and by the movement of the body.</summary>
readonly record struct Breeze(float Phase, Vector2 Drag)
{
    public Vector2 At(float share, float swing, float offset)
    {
        var wave = MathF.Sin((Phase - share * .35f + offset) * MathF.Tau);
        return (new Vector2(wave * 7, wave * 3) - Drag * 1.4f) * share * MathF.Sqrt(share) * swing;
    }
}
