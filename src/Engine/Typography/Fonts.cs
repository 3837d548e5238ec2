using FontStashSharp;
using FontStashSharp.Interfaces;
using FontStashSharp.Rasterizers.StbTrueTypeSharp;

namespace Dorvane.Engine.Typography;

/// <summary>The variants of the game's font.</summary>
public enum FontFace { Headline, Title, Text, Strong }

/// <summary>The game's fonts, in any size.</summary>
public static class Fonts
{
    static readonly FontFile[] Files =
        [new("Condensed-ExtraBoldItalic"), new("Condensed-ExtraBold"), new("SemiCondensed-SemiBold"), new("SemiCondensed-ExtraBold")];

    static readonly FontSystem[] Measured = Open(1);
    static FontSystem[] s_drawn = Measured;
    static float s_scale = 1;

    /// <summary>For measuring. The size of a text on the canvas doesn't depend on the resolution.</summary>
    public static SpriteFontBase Get(FontFace face, float size) => Find(Measured, face, size);

    /// <summary>For drawing, in the resolution of the canvas. Must be requested for every frame, because that can change.</summary>
    public static SpriteFontBase GetDrawn(FontFace face, float size)
    {
        if (s_scale != Canvas.Scale)
        {
            if (s_drawn != Measured)
                foreach (var atlas in s_drawn.SelectMany(static system => system.Atlases)) atlas.Texture?.Dispose();
            (s_scale, s_drawn) = (Canvas.Scale, Canvas.Scale == 1 ? Measured : Open(Canvas.Scale));
        }
        return Find(s_drawn, face, size);
    }

    static SpriteFontBase Find(FontSystem[] faces, FontFace face, float size) => faces[(int)face].GetFont(MathF.Round(Math.Clamp(size, 6, 400)));

    static FontSystem[] Open(float scale) => [.. Files.Select(file =>
    {
        var system = new FontSystem(new FontSystemSettings
        {
            TextureWidth = 1024,
            TextureHeight = 1024,
            FontResolutionFactor = scale,
            FontLoader = file,
            GlyphRenderer = GlyphOutline.Render,
        });
        system.AddFont([]);
        return system;
    })];

    /// <summary>A font file that is read once for all resolutions.</summary>
    sealed class FontFile(string name) : IFontLoader
    {
        readonly IFontSource _source = new StbTrueTypeSharpLoader(new() { KernelWidth = 1, KernelHeight = 1 })
            .Load(File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "Fonts", $"OpenSans_{name}.ttf")));

        public IFontSource Load(byte[] data) => _source;
    }
}
