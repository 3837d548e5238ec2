using FontStashSharp;

namespace Dorvane.Engine.Typography;

/// <summary>The cuts of the game's font.</summary>
public enum FontFace { Headline, Title, Text, Strong }

/// <summary>The font files, each face at any size.</summary>
public static class Fonts
{
    static readonly FontSystem[] Faces =
        [Read("Condensed-ExtraBoldItalic"), Read("Condensed-ExtraBold"), Read("SemiCondensed-SemiBold"), Read("SemiCondensed-ExtraBold")];

    public static SpriteFontBase Get(FontFace face, float size) => Faces[(int)face].GetFont(MathF.Round(Math.Clamp(size, 6, 400)));

    static FontSystem Read(string name)
    {
        var system = new FontSystem(new FontSystemSettings
        {
            TextureWidth = 1024,
            TextureHeight = 1024,
            KernelWidth = 1,
            KernelHeight = 1,
            GlyphRenderer = GlyphOutline.Render,
        });
        system.AddFont(File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "Fonts", $"OpenSans_{name}.ttf")));
        return system;
    }
}
