using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Engine.Typography;

/// <summary>A picture that stands in a line of text, or null when the sheet has none of that name.</summary>
public delegate Texture2D? GlyphSheet(string name);

/// <summary>How a text looks where its tags say nothing else.</summary>
public sealed record TextStyle(FontFace Face, float Size, Color Color)
{
    /// <summary>Width of the dark line around each letter.</summary>
    public int Outline { get; init; }

    /// <summary>With it, letters go from <see cref="Color"/> at their top to this at their foot.</summary>
    public Color? LowerColor { get; init; }

    public GlyphSheet? Glyphs { get; init; }
}
