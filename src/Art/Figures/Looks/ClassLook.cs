using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Motion;
using Dorvane.Art.Figures.Wardrobe;

namespace Dorvane.Art.Figures.Looks;

/// <summary>What all fighters of a class share, and the choices for each.</summary>
sealed record ClassLook(string Name, Style Style, Costume Costume)
{
    /// <summary>The codes of the weapons from the bag that suit them, the favourite first. Any other stays out of sight: they are known by what they fight with.</summary>
    public string[] Weapons { get; init; } = [];
    /// <summary>How they move with such a weapon.</summary>
    public Style Armed { get; init; } = Style.Armed;
    /// <summary>How they move with gloves from the bag, if those change it.</summary>
    public Style? Gloved { get; init; }
    public Build Man { get; init; } = Build.Man;
    public Build Woman { get; init; } = Build.Woman;
    /// <summary>The percentage of women.</summary>
    public int Women { get; init; } = 45;
    public required Piece[][] MensHair { get; init; }
    public required Piece[][] WomensHair { get; init; }
    /// <summary>The colours of each variant: main, second, third, trim, gloves and boots.</summary>
    public required uint[][] Colours { get; init; }
    /// <summary>Accessories, of which each fighter has one.</summary>
    public required Piece[][] Keepsakes { get; init; }
    public bool Masked { get; init; }
    /// <summary>The clothes among which recruits choose.</summary>
    public required Costume[] Outfits { get; init; }
    /// <summary>The percentage of recruits with a hat.</summary>
    public int Hatted { get; init; } = 40;
    public required Piece[][] Hats { get; init; }
    /// <summary>What the others wear on the head.</summary>
    public required Piece[][] Ornaments { get; init; }
}
