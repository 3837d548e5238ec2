/*
 * Paints a framed portrait on a square of 128 units by drawing the whole figure, moved and scaled
 * so that its face is in the middle, and letting a clip cut off the rest. The dark frame comes
 * first, then the gradient and the rays, then the figure in its idle pose at time or phase 0.
 */
using Dorvane.Art.Figures;
using Dorvane.Art.Figures.Drawing;
using SkiaSharp;

namespace Dorvane.Art.Icons;

/// <summary>The head of an enemy in front of a background, as on a wanted poster.</summary>
static class EnemyHead
{
    public static void Paint(SKCanvas canvas, FigureLook look)
    {
        using var paint = new SKPaint { IsAntialias = true, Color = Inker.Ink };
        canvas.DrawRoundRect(2, 2, 124, 124, 22, 22, paint);
        var colour = Tones.Mix(look.Palette.Main, Tones.Of(0x7A4CD8), .4f);
        canvas.Save();
        // Set before the background, since the gradient, the rays and the figure all reach past
        // the frame. It leaves 6 units of the dark square visible on each side.
        canvas.ClipRoundRect(new SKRoundRect(new(8, 8, 120, 120), 16), antialias: true);
        using (paint.Shader = SKShader.CreateLinearGradient(new(30, 0), new(98, 128), [Tones.Mix(colour, SKColors.White, .25f), Tones.Dark(colour, .6f)], SKShaderTileMode.Clamp))
            canvas.DrawPaint(paint);
        // The using block has disposed the shader, and the rays need a plain colour, so the paint
        // must let go of it.
        paint.Shader = null;
        paint.Color = SKColors.White.WithAlpha(30);
        SkillEmblem.Rays(canvas, paint, new(64, 66), 9);
        var head = FigurePainter.FaceOf(look);
        // These apply to the figure in reverse order: its face moves to the origin, shrinks to .84
        // and lands on (64, 74).
        canvas.Translate(64, 74);
        canvas.Scale(.84f);
        canvas.Translate(-head.X, -head.Y);
        FigurePainter.Draw(canvas, look, FigurePose.Idle, 0);
        canvas.Restore();
    }
}
