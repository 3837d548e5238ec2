using Dorvane.Art.Figures.Drawing;

namespace Dorvane.Art.Effects;

/// <summary>All effects of a battle by name: attacks, clouds, elements, spells, and the moving backgrounds of ultimates.</summary>
public static class Effects
{
    const int Cell = 256;

    static readonly Dictionary<string, EffectSheet> All = new[] { Blows.All, SkillEffects.All, Clouds.All, Elements.All, Spells.All, Wonders.All, Auras.All, Ultimates.All }
        .SelectMany(films => films).ToDictionary();

    public static IEnumerable<string> Names => All.Keys;

    /// <summary>Null for an unknown name.</summary>
    public static EffectSheet? Find(string name) => All.GetValueOrDefault(name);

    /// <param name="light">The colour of the light that the effect casts; 0 for none.</param>
    internal static EffectSheet Film(int frames, float seconds, Action<EffectBrush, float> draw, float floor = .5f, uint light = 0, int width = Cell, int height = Cell) =>
        new(width, height, frames, seconds, floor, draw) { Light = light == 0 ? default : Tones.Of(light) };
}
