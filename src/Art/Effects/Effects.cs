using Dorvane.Art.Figures.Drawing;

namespace Dorvane.Art.Effects;

/// <summary>All effects of a battle by name: blows, clouds, elements, spells, and the films that race behind ultimates.</summary>
public static class Effects
{
    const int Cell = 256;

    static readonly Dictionary<string, EffectSheet> All = new[] { Blows.All, Clouds.All, Elements.All, Spells.All, Wonders.All, Auras.All, Ultimates.All }
        .SelectMany(films => films).ToDictionary();

    public static IEnumerable<string> Names => All.Keys;

    /// <summary>An effect, or null for a name that there is none for.</summary>
    public static EffectSheet? Find(string name) => All.GetValueOrDefault(name);

    /// <param name="light">The colour of its light; 0 for none.</param>
    internal static EffectSheet Film(int frames, float seconds, Action<EffectBrush, float> draw, float floor = .5f, uint light = 0, int width = Cell) =>
        new(width, Cell, frames, seconds, floor, draw) { Light = light == 0 ? default : Tones.Of(light) };
}
