/*
 * Loads the four font files once, at the first use of the class, and hands out each face in whole
 * sizes.
 */
using FontStashSharp;

namespace Dorvane.Client.Engine.Typography;

/// <summary>The cuts of the game's font.</summary>
public enum FontFace { Headline, Title, Text, Strong }

/// <summary>The font files, each face at any size.</summary>
public static class Fonts
{
    /// <summary>
    /// In the order of FontFace, whose number is the index here. A missing file makes the first use
    /// fail.
    /// </summary>
    static readonly FontSystem[] Faces = [.. new[] { "OpenSans_Condensed-ExtraBoldItalic", "OpenSans_Condensed-ExtraBold", "OpenSans_SemiCondensed-SemiBold", "OpenSans_SemiCondensed-ExtraBold" }.Select(Read)];

    /// <summary>
    /// Whole sizes let near ones share their letters: 30.4 gives 30, and 2 gives 6.
    /// </summary>
    public static SpriteFontBase Get(FontFace face, float size) => Faces[(int)face].GetFont(MathF.Round(Math.Clamp(size, 6, 400)));

    static FontSystem Read(string name)
    {
        var system = new FontSystem(new FontSystemSettings { TextureWidth = 2048, TextureHeight = 2048, KernelWidth = 1, KernelHeight = 1, GlyphRenderer = GlyphOutline.Render });
        system.AddFont(File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "Fonts", name + ".ttf")));
        return system;
    }
}
