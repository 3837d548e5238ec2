using Dorvane.Rules.Records;
using Myra.Graphics2D.TextureAtlases;

namespace Dorvane.Client.Widgets;

/// <summary>The colours of the five rarities, for fighters and items.</summary>
public static class Rarities
{
    static readonly Color[] Colors = [new(170, 178, 206), Palette.Green, Palette.Blue, Palette.Violet, Palette.Gold];
    static readonly string[] WordColors = ["CFD1E0", "B0FF6B", "00FCFF", "D3A6FF", "FFE869"];

    /// <param name="rarity">From 1 to 5; all other values count as common.</param>
    public static Color ColorOf(int? rarity) => rarity is >= 1 and <= 5 ? Colors[rarity.Value - 1] : Colors[0];

    /// <summary>The name of a fighter's rarity, in a colour that is readable on dark panels.</summary>
    public static string Describe(Fighter fighter)
    {
        var rarity = Math.Clamp(fighter.rarity_id, 1, WordColors.Length);
        return $"<color=#{WordColors[rarity - 1]}>{(Fighter.Rarity)rarity}</color>";
    }

    /// <summary>Gives a cell of a fixed size a frame in the colour of its rarity, which is brighter under the pointer.</summary>
    /// <param name="foot">The height of a dark strip for the name.</param>
    public static void Paint(Ui ui, Button cell, int? rarity, int foot = 0) => Paint(ui, cell, ColorOf(rarity), foot);

    /// <inheritdoc cref="Paint(Ui, Button, int?, int)"/>
    public static void Paint(Ui ui, Button cell, Color color, int foot)
    {
        cell.Background = cell.PressedBackground = cell.DisabledBackground = Frame(color);
        cell.OverBackground = Frame(Color.Lerp(color, Color.White, .35f));

        TextureRegion Frame(Color light) => ui.Frames.Graded(light, cell.Width!.Value, cell.Height!.Value, foot);
    }
}
