namespace Dorvane.Engine.Sound;

/// <summary>How an effect is played.</summary>
/// <param name="Gain">A factor: 1 is as loud as the clip.</param>
/// <param name="Pitch">Semitones higher or lower.</param>
/// <param name="Side">Where it comes from: the left, 0, to the right, 1.</param>
public readonly record struct Touch(float Gain, float Pitch = 0, float Side = .5f)
{
    public static Touch Plain { get; } = new(1);

    /// <summary>Factors for left and right. What leaves one side isn't given to the other: that could be too loud for it.</summary>
    public (float Left, float Right) Sides => (MathF.Min(1, MathF.Sqrt(2 * (1 - Side))), MathF.Min(1, MathF.Sqrt(2 * Side)));

    /// <summary>A blow is as loud and as deep as it is heavy.</summary>
    /// <param name="weight">0 is the lightest, 1 the heaviest.</param>
    /// <param name="side">Where it lands.</param>
    public static Touch Blow(float weight, float side) => new(.6f + .6f * weight, 2.5f - 4 * weight, side);
}
