using Dorvane.Art.Figures.Drawing;
using SkiaSharp;

namespace Dorvane.Art.Scenery;

/// <summary>The colours of the city's lights. Each place uses only a few of them.</summary>
static class Lights
{
    public static readonly SKColor Warm = C(0xFFCF7A), WarmLow = C(0xF08A4B), Cold = C(0x8FD8FF), Pink = C(0xFF4F9A), Mint = C(0x4CF0C0), Gold = C(0xFFD34D), Orange = C(0xFF7A3C), Violet = C(0xB47BFF), Cyan = C(0x4CDCFF), Red = C(0xD8433F), White = SKColors.White;

    public static SKColor C(uint rgb) => Tones.Of(rgb);
}
