using FontStashSharp;

namespace Dorvane.Engine.Typography;

/// <summary>The cuts of the game's font.</summary>
public enum FontFace { Headline, Title, Text, Strong }

/// <summary>The font files, each face at any size.</summary>
public static class Fonts
{
    static readonly byte[][] Files =
        [Read("Condensed-ExtraBoldItalic"), Read("Condensed-ExtraBold"), Read("SemiCondensed-SemiBold"), Read("SemiCondensed-ExtraBold")];

    static readonly FontSystem[] Measured = Open(1);
    static FontSystem[] s_drawn = Measured;
    static float s_scale = 1;

    /// <summary>For measuring: texts take the same room on the canvas however finely it is drawn.</summary>
    public static SpriteFontBase Get(FontFace face, float size) => Find(Measured, face, size);

    /// <summary>The same letters with as many pixels as the canvas is drawn with. Nobody may keep them until the next frame.</summary>
    public static SpriteFontBase GetDrawn(FontFace face, float size)
    {
        if (s_scale != Canvas.Scale)
        {
            if (s_drawn != Measured) Close(s_drawn);
            (s_scale, s_drawn) = (Canvas.Scale, Canvas.Scale == 1 ? Measured : Open(Canvas.Scale));
        }
        return Find(s_drawn, face, size);
    }

    static SpriteFontBase Find(FontSystem[] faces, FontFace face, float size) => faces[(int)face].GetFont(MathF.Round(Math.Clamp(size, 6, 400)));

    static byte[] Read(string name) => File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "Fonts", $"OpenSans_{name}.ttf"));

    static FontSystem[] Open(float scale) => [.. Files.Select(file =>
    {
        var system = new FontSystem(new FontSystemSettings
        {
            TextureWidth = 1024,
            TextureHeight = 1024,
            KernelWidth = 1,
            KernelHeight = 1,
            FontResolutionFactor = scale,
            GlyphRenderer = GlyphOutline.Render,
        });
        system.AddFont(file);
        return system;
    })];

    static void Close(FontSystem[] faces)
    {
        foreach (var face in faces)
        {
            foreach (var atlas in face.Atlases) atlas.Texture?.Dispose();
            face.Dispose();
        }
    }
}
