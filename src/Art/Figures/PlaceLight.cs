using Dorvane.Art.Figures.Drawing;
using SkiaSharp;

namespace Dorvane.Art.Figures;

/// <summary>The light in which somebody stands: a lamp above, an edge from behind, and what the floor gives back.</summary>
/// <param name="Name">Short, and it stays: pictures are kept by it.</param>
public sealed record PlaceLight(string Name, SKColor Lamp, SKColor Edge, SKColor Floor)
{
    /// <summary>The violet night in which everybody is shown outside a battle.</summary>
    public static readonly PlaceLight Night = Of("night", 0xFFD696, 0x9C78FF, 0x42167A);

    internal static PlaceLight Of(string name, uint lamp, uint edge, uint floor) => new(name, Tones.Of(lamp), Tones.Of(edge), Tones.Of(floor));
}
