using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Engine.Typography;

/// <summary>Finds a picture to show within a text. Null for an unknown name.</summary>
public delegate Texture2D? GlyphSheet(string name);

/// <summary>The look of a text, unless its tags change it.</summary>
public sealed record TextStyle(FontFace Face, float Size, Color Color)
{
    /// <summary>The width of the dark line around each letter.</summary>
    public int Outline { get; init; }

    /// <summary>If set, letters have a gradient from <see cref="Color"/> at the top to this colour at the bottom.</summary>
    public Color? LowerColor { get; init; }

    public GlyphSheet? Glyphs { get; init; }
}
