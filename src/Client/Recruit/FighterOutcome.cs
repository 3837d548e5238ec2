/*
 * Builds one row of class odds from an icon, a name, a bar and a percentage, with fixed columns so
 * that rows of equal width line up.
 */
using Dorvane.Rules.Records;

namespace Dorvane.Client.Recruit;

/// <summary>The chance that a new fighter belongs to a class.</summary>
sealed class FighterOutcome : HorizontalStackPanel
{
    const int Picture = 52, Name = 190, Number = 100;

    public FighterOutcome(Ui ui, Fighter.Class kind, float rate, int width)
    {
        Spacing = 14;
        // The bar gets what the other columns and three gaps leave: 700 - 52 - 190 - 100 - 42 =
        // 316.
        var bar = ui.Meter(Palette.Cyan, width - Picture - Name - Number - 3 * Spacing, 26).Middle();
        // A rate of 25 becomes .25.
        bar.Value = rate / 100;
        var name = ui.Text(kind.ToString(), TextStyles.Body).Middle();
        name.Width = Name;
        this.With(ui.IconImage($"class/{kind}", Picture), name, bar, ui.Text(RarityOdds.Percent(rate), TextStyles.Number with { Size = 30 }, TextAlign.Right, Number).Middle());
    }
}
