using SkiaSharp;

namespace Dorvane.Art.Scenery;

/// <summary>Text in pictures: shop signs, posters, the logo.</summary>
static class Lettering
{
    static readonly SKTypeface Upright = Load("Fonts/OpenSans_Condensed-ExtraBold.ttf"), Slanted = Load("Fonts/OpenSans_Condensed-ExtraBoldItalic.ttf");

    static SKTypeface Load(string name) => SKTypeface.FromStream(typeof(Lettering).Assembly.GetManifestResourceStream(name)!);

    public static SKFont Font(float size, bool slanted) => new(slanted ? Slanted : Upright, size) { Edging = SKFontEdging.Antialias };

    /// <summary>Draws a text centred on a point. Shrinks it if it is too wide.</summary>
    public static void Middle(SKCanvas canvas, string text, float x, float y, float size, SKPaint paint, float widest, bool slanted)
    {
        using var font = Font(size, slanted);
        var width = font.MeasureText(text);
        if (width > widest) font.Size = size * widest / width;
        canvas.DrawText(text, x, y + font.Size * .36f, SKTextAlign.Center, font, paint);
    }
}
