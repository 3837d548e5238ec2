namespace Dorvane.Engine.Typography;

/// <summary>A part of a text with the same style throughout, or one glyph.</summary>
/// <param name="Text">Empty for a glyph or a space.</param>
/// <param name="Rise">The offset above the line, as a factor of the size.</param>
public readonly record struct TextRun(string Text, float Size, Color? Color, bool Bold, float Rise, string Link, string Glyph, float Space);
