using Dorvane.Art.Figures.Drawing;
using SkiaSharp;
using static Dorvane.Art.Effects.EffectBrush;

namespace Dorvane.Art.Effects;

/// <summary>The moving backgrounds of ultimates: lines in the colour of the skill that race toward the target on the right. They loop seamlessly.</summary>
static class Ultimates
{
    const int Width = 512, Height = 288, Lines = 56;

    /// <summary>The point where all lines meet, which is where the target stands.</summary>
    static readonly SKPoint Target = new(150, 6);

    public static readonly Dictionary<string, EffectSheet> All = new (string Name, uint Dark, uint Colour)[]
    {
        ("UltimateGreen", 0x06302A, 0x3CE08C), ("UltimateBlue", 0x0A1E52, 0x4CA8FF), ("UltimatePurple", 0x24104E, 0xA86CFF),
        ("UltimatePink", 0x480E3C, 0xFF6CB8), ("UltimateOrange", 0x4C1A10, 0xFF9A3C), ("Combo", 0x3C2408, 0xFFD24A), ("Lightning", 0x141040, 0xC8B4FF),
    }.ToDictionary(look => look.Name,
        look => new EffectSheet(Width, Height, 8, .4f, .5f, (brush, time) => Draw(brush, time, Tones.Of(look.Dark), Tones.Of(look.Colour))));

    static void Draw(EffectBrush brush, float time, SKColor dark, SKColor colour)
    {
        // Transparent enough to leave the dark skyline visible.
        using (var veil = SKPath.ParseSvgPathData("M-256 -144 H256 V144 H-256 Z")) brush.Body(new(veil), dark.WithAlpha(150));
        brush.Ink(0, 0);
        brush.Glow(Target, 330, colour.WithAlpha(150), .62f);
        for (var i = 0; i < Lines; i++)
        {
            // Each line moves a whole number of times per loop, so the last frame leads into the first.
            var share = (time + Chance(i)) % 1;
            var start = new SKPoint(-330, Target.Y + 560 * ((i + .5f) / Lines - .5f) + 8 * Chance(i, 2));
            SKPoint At(float way) => new(start.X + (Target.X - start.X) * way, start.Y + (Target.Y - start.Y) * way);
            var (tail, head) = (share * 1.2f - .2f, share * 1.2f + .1f + .3f * Chance(i, 3));
            var light = Tones.Mix(colour, SKColors.White, i % 4 == 0 ? .85f : .25f * Chance(i, 4));
            // Distant lines are thinner.
            brush.Streak(At(Math.Min(1, head)), At(Math.Clamp(tail, 0, 1)), (1.2f + 4.2f * Chance(i, 5) * Chance(i, 6)) * (1.1f - Math.Clamp(tail, 0, 1)), light);
        }
        brush.Ink(0, 0);
    }
}
