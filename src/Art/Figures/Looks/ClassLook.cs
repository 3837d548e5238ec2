using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Motion;
using Dorvane.Art.Figures.Wardrobe;

namespace Dorvane.Art.Figures.Looks;

/// <summary>What all fighters of a class share, and what each may choose from.</summary>
sealed record ClassLook(string Name, Style Style, Costume Costume)
{
    public Build Man { get; init; } = Build.Man;
    public Build Woman { get; init; } = Build.Woman;
    /// <summary>Out of a hundred, how many are women.</summary>
    public int Women { get; init; } = 45;
    public required Piece[][] MensHair { get; init; }
    public required Piece[][] WomensHair { get; init; }
    /// <summary>Main, second, third, trim, gloves and boots of each colourway.</summary>
    public required uint[][] Colours { get; init; }
    /// <summary>What some of them always have with them.</summary>
    public required Piece[][] Keepsakes { get; init; }
    public bool Masked { get; init; }
}
