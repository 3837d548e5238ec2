using System.Runtime.CompilerServices;
using FontStashSharp;

namespace Dorvane.Engine.Typography;

/// <summary>Draws letters into the font's texture, with a dark outline that is round at the corners.</summary>
static class GlyphOutline
{
    /// <param name="letter">The coverage of each pixel, with room for the outline.</param>
    /// <param name="picture">Four bytes per pixel. The letter is white and gets its colour later; the outline stays black.</param>
    /// <param name="options">Contains the size of the picture and the width of the outline.</param>
    // Fully optimised at once, because recompiling it later would interrupt a battle.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static void Render(byte[] letter, byte[] picture, GlyphRenderOptions options)
    {
        if (options.Effect != FontSystemEffect.Stroked || options.EffectAmount == 0)
        {
            GlyphRenderers.Default(letter, picture, options);
            return;
        }
        var (width, height, line) = (options.Size.X, options.Size.Y, options.EffectAmount);
        for (var i = 0; i < width * height; i++) picture[i * 4] = picture[i * 4 + 1] = picture[i * 4 + 2] = picture[i * 4 + 3] = letter[i];

        // Draws a disc around each pixel at the letter's edge. The inside is already covered.
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                if (letter[y * width + x] == 0 || IsInside(x, y)) continue;
                for (var toY = Math.Max(0, y - line); toY <= Math.Min(height - 1, y + line); toY++)
                    for (var toX = Math.Max(0, x - line); toX <= Math.Min(width - 1, x + line); toX++)
                    {
                        var distance = MathF.Sqrt((toX - x) * (toX - x) + (toY - y) * (toY - y));
                        var dark = (byte)(letter[y * width + x] * Math.Clamp(line + .5f - distance, 0, 1));
                        ref var alpha = ref picture[(toY * width + toX) * 4 + 3];
                        if (dark > alpha) alpha = dark;
                    }
            }

        bool IsInside(int x, int y) => x > 0 && y > 0 && x < width - 1 && y < height - 1
            && letter[y * width + x - 1] == 255 && letter[y * width + x + 1] == 255 && letter[(y - 1) * width + x] == 255 && letter[(y + 1) * width + x] == 255;
    }
}
