/*
 * Draws the icons of one family side by side on a sheet and saves it through Gallery.Save for a
 * person to look at, one sheet per InlineData line. A family is a piece of text that the icon's
 * name contains; with an empty family the sheet takes the names that belong to neither skills,
 * items nor enemies. Nothing about the pictures is asserted, so a run fails only when drawing or
 * saving throws.
 */
using Dorvane.Art.Icons;
using SkiaSharp;

namespace Dorvane.Art.Tests.Icons;

/// <summary>Writes the icons of each family in the sizes used on the screen.</summary>
public sealed class IconGallery
{
    [Theory]
    [InlineData("skills", "skill/", 104, 17)]
    [InlineData("skills small", "skill/", 48, 34)]
    [InlineData("items", "item/", 84, 21)]
    [InlineData("heads", "enemy/", 84, 17)]
    [InlineData("signs", "", 72, 22)]
    [InlineData("ultimates large", "_ULT", 200, 8)]
    [InlineData("cards large", "_CRD_", 200, 8)]
    [InlineData("acrobat large", "_ACB_", 200, 9)]
    public void Gallery_of_icons(string title, string family, int size, int columns)
    {
        var names = IconLibrary.Names.Where(name => family.Length > 0 ? name.Contains(family, StringComparison.Ordinal)
            : !name.StartsWith("skill/") && !name.StartsWith("item/") && !name.StartsWith("enemy/")).ToList();
        const int small = 32;
        // The empty family needs higher cells for the second copy of 32 pixels: size 72 gives
        // cells of 80 by 118, and the copy fills 78 to 110 from the top.
        var (wide, high) = (size + 8, size + (family.Length > 0 ? 8 : small + 14));
        // The number of rows is rounded up: 23 names in 22 columns give (23 + 21) / 22 = 2 rows.
        using var sheet = new SKBitmap(columns * wide, (names.Count + columns - 1) / columns * high);
        using var canvas = new SKCanvas(sheet);
        canvas.Clear(new SKColor(43, 29, 82));
        foreach (var (at, name) in names.Index())
        {
            using var icon = IconLibrary.Draw(name, size)!;
            canvas.DrawBitmap(icon, at % columns * wide + 4, at / columns * high + 4, SKSamplingOptions.Default);
            if (family.Length > 0) continue;
            using var tiny = IconLibrary.Draw(name, small)!;
            canvas.DrawBitmap(tiny, at % columns * wide + 24, at / columns * high + size + 6, SKSamplingOptions.Default);
        }
        Gallery.Save("icons " + title, sheet);
    }
}
