/*
 * Draws the effects in rows with a column per frame, thirteen effects to a page, and hands each
 * page to Gallery.Save. Nothing is asserted, so the test fails only if finding, drawing or saving
 * throws.
 */
using SkiaSharp;

namespace Dorvane.Art.Tests.Effects;

using Effects = Art.Effects.Effects;

/// <summary>Writes all frames of all effects.</summary>
public sealed class EffectGallery
{
    [Fact]
    public void Gallery_of_effects()
    {
        const int Columns = 16;
        foreach (var (page, names) in Effects.Names.Chunk(13).Index())
        {
            using var picture = new SKBitmap(Columns * 128, names.Length * 128);
            using var canvas = new SKCanvas(picture);
            canvas.Clear(new SKColor(86, 66, 120));
            foreach (var (row, name) in names.Index())
            {
                var sheet = Effects.Find(name)!;
                using var film = sheet.Render();
                using var image = SKImage.FromBitmap(film);
                // Frames after the sixteenth are left out. A sheet half as high as wide is drawn
                // 128 by 64.
                for (var frame = 0; frame < Math.Min(Columns, sheet.Frames); frame++)
                    canvas.DrawImage(image, sheet[frame], SKRect.Create(frame * 128, row * 128, 128, 128f * sheet.Height / sheet.Width), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
            }
            Gallery.Save($"effects {page + 1}", picture);
        }
    }
}
