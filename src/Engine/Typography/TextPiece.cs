using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Engine.Typography;

/// <summary>Words in one style, or a glyph, with their place in a text.</summary>
/// <param name="Color">Null for the colour of the text's style.</param>
/// <param name="First">How many letters and glyphs come before.</param>
/// <param name="Spacing">Additional space between the letters, so that the text has the same width in every resolution.</param>
readonly record struct TextPiece(string Text, FontFace Face, float Size, Color? Color, Texture2D? Glyph, Rectangle Place, string Link, int First, float Spacing = 0);
