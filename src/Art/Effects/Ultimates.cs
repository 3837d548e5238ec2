using Dorvane.Art.Figures.Drawing;
using SkiaSharp;
using static Dorvane.Art.Effects.EffectBrush;

namespace Dorvane.Art.Effects;

/// <summary>What fills the screen behind an ultimate: lines that race past, in the colour of the skill. They run round and round.</summary>
static class Ultimates
{
    const int Width = 512, Height = 288, Lines = 56;

    public static readonly Dictionary<string, EffectSheet> All = new (string Name, uint Dark, uint Colour)[]
    {
        ("UltimateGreen", 0x06302A, 0x3CE08C), ("UltimateBlue", 0x0A1E52, 0x4CA8FF), ("UltimatePurple", 0x24104E, 0xA86CFF),
        ("UltimatePink", 0x480E3C, 0xFF6CB8), ("UltimateOrange", 0x4C1A10, 0xFF9A3C), ("Combo", 0x3C2408, 0xFFD24A), ("Lightning", 0x141040, 0xC8B4FF),
    }.ToDictionary(look => look.Name, look => new EffectSheet(Width, Height, 8, .4f, .5f, (brush, time) => Draw(brush, time, Tones.Of(look.Dark), Tones.Of(look.Colour))));

    static void Draw(EffectBrush brush, float time, SKColor dark, SKColor colour)
    {
        using (var ground = SKPath.ParseSvgPathData("M-256 -144 H256 V144 H-256 Z")) brush.Body(new(ground), dark);
        brush.Ink(0, 0);
        brush.Glow(default, 300, colour.WithAlpha(120), .5f);
        for (var i = 0; i < Lines; i++)
        {
            // Each line crosses the screen a whole number of times, so the last frame leads into the first.
            var share = (time + Chance(i)) % 1;
            var y = -144 + 288f * (i + .5f) / Lines + 6 * Chance(i, 2);
            var length = 150 + 260 * Chance(i, 3);
            var x = -256 - length + (512 + length) * share;
            var light = Tones.Mix(colour, SKColors.White, i % 4 == 0 ? .85f : .25f * Chance(i, 4));
            brush.Streak(new(x, y), new(x + length, y), .7f + 1.7f * Chance(i, 5) * Chance(i, 6), light);
        }
        brush.Ink(0, 0);
    }
}
