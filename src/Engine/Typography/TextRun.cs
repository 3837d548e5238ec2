namespace Dorvane.Engine.Typography;

/// <summary>A stretch of text that looks the same from end to end, or one glyph of the sheet.</summary>
/// <param name="Text">Empty for a glyph or a space.</param>
/// <param name="Rise">Up from the line, in parts of the size.</param>
public readonly record struct TextRun(string Text, float Size, Color? Color, bool Bold, float Rise, string Link, string Glyph, float Space);
