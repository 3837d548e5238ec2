namespace Dorvane.Engine.Sound;

/// <summary>Volume, pitch and direction of an effect.</summary>
/// <param name="Gain">A factor: 1 is as loud as the clip.</param>
/// <param name="Pitch">In semitones, up or down.</param>
/// <param name="Side">The direction, from 0 (left) to 1 (right).</param>
public readonly record struct Touch(float Gain, float Pitch = 0, float Side = .5f)
{
    public static Touch Plain { get; } = new(1);

    /// <summary>Volume factors for left and right. They never exceed 1, because a louder channel could clip.</summary>
    public (float Left, float Right) Sides => (MathF.Min(1, MathF.Sqrt(2 * (1 - Side))), MathF.Min(1, MathF.Sqrt(2 * Side)));

    /// <summary>Heavier blows are louder and deeper.</summary>
    /// <param name="weight">0 is the lightest, 1 the heaviest.</param>
    /// <param name="side">The direction, from 0 (left) to 1 (right).</param>
    public static Touch Blow(float weight, float side) => new(.5f + .65f * weight, 2.5f - 4 * weight, side);
}
