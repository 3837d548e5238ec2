using System.Numerics;

namespace Dorvane.Art.Figures.People;

/// <summary>What moves hanging cloth and hair: a breath of air, and the body that pulls ahead of it.</summary>
readonly record struct Breeze(float Phase, Vector2 Drag)
{
    public Vector2 At(float share, float swing, float offset)
    {
        var wave = MathF.Sin((Phase - share * .35f + offset) * MathF.Tau);
        return (new Vector2(wave * 7, wave * 3) - Drag * 1.4f) * share * MathF.Sqrt(share) * swing;
    }
}
