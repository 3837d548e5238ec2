namespace Dorvane.Client.Widgets;

/// <summary>The colours of the five rarities, the same for fighters and for things.</summary>
public static class Rarities
{
    static readonly Color[] Colors = [new(170, 178, 206), Palette.Green, Palette.Blue, Palette.Violet, Palette.Gold];

    /// <param name="rarity">1 to 5; whatever is beyond counts as common.</param>
    public static Color ColorOf(int? rarity) => Colors.ElementAtOrDefault((rarity ?? 1) - 1) is { A: > 0 } color ? color : Colors[0];
}
