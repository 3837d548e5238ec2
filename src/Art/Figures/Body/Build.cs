/*
 * Holds the proportions of a person, from which Skeleton works out the joints and the widths of
 * the body.
 */
namespace Dorvane.Art.Figures.Body;

/// <summary>The proportions of a person. 1 is average.</summary>
sealed record Build
{
    public float Tall { get; init; } = 1;
    public float Legs { get; init; } = 1;
    /// <summary>The thickness of the limbs.</summary>
    public float Limbs { get; init; } = 1;
    public float Arms { get; init; } = 1;
    public float Shoulders { get; init; } = 1;
    public float Waist { get; init; } = 1;
    public float Hips { get; init; } = 1;
    /// <summary>
    /// Belly, Bust and Hunch are amounts that are added to the shape, not factors, so 0 leaves it
    /// average.
    /// </summary>
    public float Belly { get; init; }
    public float Bust { get; init; }
    public float Head { get; init; } = 1;
    public float Hands { get; init; } = 1;
    public float Feet { get; init; } = 1;
    /// <summary>How far the chest leans forward from the neck.</summary>
    public float Hunch { get; init; }

    /// <summary>
    /// Legs is multiplied by Tall: the woman's legs come to .96 * 1.05 = 1.008, about average
    /// length on a shorter body.
    /// </summary>
    public static readonly Build
        Man = new(),
        Woman = new() { Tall = .96f, Legs = 1.05f, Limbs = .84f, Shoulders = .83f, Waist = .74f, Hips = 1.02f, Bust = 1, Head = .97f, Hands = .86f, Feet = .86f },
        Giant = new() { Tall = 1.12f, Legs = .92f, Limbs = 1.36f, Arms = 1.12f, Shoulders = 1.46f, Waist = 1.28f, Hips = 1.18f, Head = .95f, Hands = 1.3f,
            Feet = 1.22f, Hunch = 8 };
}
