/*
 * Sets out the drawings with their names in pages of sixty, twelve to a row, and saves each page
 * for people to look at. Each cell holds the same drawing twice, so that one can see what is lost
 * at a small size.
 */
using Dorvane.Art.Icons;
using SkiaSharp;

namespace Dorvane.Art.Tests.Icons;

/// <summary>Writes every drawing in a large and in the smallest size.</summary>
public sealed class DrawingGallery
{
    [Fact]
    public void Gallery_of_drawings()
    {
        const int Columns = 12, Wide = 150, High = 176, PerPage = 60;
        foreach (var (page, names) in Drawings.Names.Chunk(PerPage).Index())
        {
            // Rounds the rows up: 13 names need (13 + 11) / 12 = 2.
            using var sheet = new SKBitmap(Columns * Wide, (names.Length + Columns - 1) / Columns * High);
            using var canvas = new SKCanvas(sheet);
            using var paint = new SKPaint { Color = SKColors.White, IsAntialias = true };
            using var font = new SKFont(SKTypeface.Default, 13);
            canvas.Clear(new SKColor(86, 70, 140));
            foreach (var (at, name) in names.Index())
            {
                canvas.Save();
                canvas.Translate(at % Columns * Wide + 8, at / Columns * High + 8);
                Drawings.Draw(canvas, name, Dyes.Usual, new(64, 64), 1);
                canvas.DrawText(name, 2, 156, SKTextAlign.Left, font, paint);
                // Counts from the corner of the cell, as the first shift still holds. Restore then
                // undoes both shifts and the scale.
                canvas.Translate(106, 134);
                canvas.Scale(.25f);
                Drawings.Draw(canvas, name, Dyes.Usual, new(64, 64), 1);
                canvas.Restore();
            }
            Gallery.Save($"drawings {page + 1}", sheet);
        }
    }
}
