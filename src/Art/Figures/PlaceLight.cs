using Dorvane.Art.Figures.Drawing;
using SkiaSharp;

namespace Dorvane.Art.Figures;

/// <summary>The light in a place: a lamp from above, an edge from behind, and reflections from the floor.</summary>
/// <param name="Name">A short name that must not change, because it is part of the names of stored pictures.</param>
public sealed record PlaceLight(string Name, SKColor Lamp, SKColor Edge, SKColor Floor)
{
    /// <summary>The violet light in which all figures are shown outside of battles.</summary>
    public static readonly PlaceLight Night = Of("night", 0xFFD696, 0x9C78FF, 0x42167A);

    internal static PlaceLight Of(string name, uint lamp, uint edge, uint floor) => new(name, Tones.Of(lamp), Tones.Of(edge), Tones.Of(floor));
}
