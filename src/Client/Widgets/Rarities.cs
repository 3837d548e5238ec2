using Dorvane.Rules.Records;
using Myra.Graphics2D.TextureAtlases;

namespace Dorvane.Client.Widgets;

/// <summary>The colours of the five rarities, the same for fighters and for things.</summary>
public static class Rarities
{
    static readonly Color[] Colors = [new(170, 178, 206), Palette.Green, Palette.Blue, Palette.Violet, Palette.Gold];
    static readonly string[] WordColors = ["CFD1E0", "B0FF6B", "00FCFF", "D3A6FF", "FFE869"];

    /// <param name="rarity">1 to 5; whatever is beyond counts as common.</param>
    public static Color ColorOf(int? rarity) => rarity is >= 1 and <= 5 ? Colors[rarity.Value - 1] : Colors[0];

    /// <summary>A fighter's rarity as a word, in a light that can be read on dark panels.</summary>
    public static string Describe(Fighter fighter)
    {
        var rarity = Math.Clamp(fighter.rarity_id, 1, WordColors.Length);
        return $"<color=#{WordColors[rarity - 1]}>{(Fighter.Rarity)rarity}</color>";
    }

    /// <summary>Puts a cell of a fixed size into the light of its rarity. Under the pointer it shines brighter.</summary>
    /// <param name="ui">Draws the frames.</param>
    /// <param name="cell">The cell.</param>
    /// <param name="rarity">1 to 5.</param>
    /// <param name="foot">The height of a dark strip for a name.</param>
    public static void Paint(Ui ui, Button cell, int? rarity, int foot = 0)
    {
        var color = ColorOf(rarity);
        cell.Background = cell.PressedBackground = cell.DisabledBackground = Frame(color);
        cell.OverBackground = Frame(Color.Lerp(color, Color.White, .35f));

        TextureRegion Frame(Color light) => ui.Frames.Graded(light, cell.Width!.Value, cell.Height!.Value, foot);
    }
}
