/*
 * Lays out one panel per rarity, in the order of the list, and shares the given width equally
 * among them.
 */
using System.Globalization;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Widgets;

/// <summary>The chances of each rarity, side by side in their colours.</summary>
sealed class RarityOdds : HorizontalStackPanel
{
    const int Gap = 8;

    public RarityOdds(Ui ui, IReadOnlyList<(Fighter.Rarity Rarity, float Rate)> rates, int width)
    {
        Spacing = Gap;
        foreach (var (rarity, rate) in rates)
        {
            var color = Rarities.ColorOf((int)rarity);
            // The gaps come off before the division: five rates in 860 get (860 - 32) / 5 = 165
            // each, and the remainder stays empty. An empty list never gets here, so nothing is
            // divided by zero.
            Widgets.Add(new Panel { Background = ui.Frames.Lit(Color.Lerp(color, Palette.Ink, .5f)) }.Sized((width - Gap * (rates.Count - 1)) / rates.Count, 92).With(
                ui.Text(Percent(rate), TextStyles.Number with { Size = 32 }).At(0, 10).Centered(),
                ui.Text(rarity.ToString(), TextStyles.Small with { Color = Color.Lerp(color, Color.White, .35f) }).At(0, 50).Centered()));
        }
    }

    /// <summary>With up to two decimals, without trailing zeros.</summary>
    public static string Percent(float rate) => rate.ToString("0.##", CultureInfo.InvariantCulture) + "%";
}
