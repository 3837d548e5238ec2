/*
 * Builds one dark panel per rarity, from Common to Legendary, which callers then light up or
 * enlarge by rarity number.
 */
using Dorvane.Rules.Records;

namespace Dorvane.Client.Recruit;

/// <summary>The rarities side by side. Each is dark until the light reaches it.</summary>
sealed class RarityLadder : HorizontalStackPanel
{
    const int Wide = 210, High = 64;
    const float Dark = .16f;

    public RarityLadder(Ui ui)
    {
        Spacing = 14;
        for (var rarity = Fighter.Rarity.Common; rarity <= Fighter.Rarity.Legendary; rarity++)
            Widgets.Add(new Panel { Background = ui.Frames.Lit(Rarities.ColorOf((int)rarity)), Opacity = Dark, TransformOrigin = new(.5f, .5f) }.Sized(Wide, High).With(
                ui.Text(rarity.ToString().ToUpperInvariant(), TextStyles.SmallButton).Centered().Middle()));
    }

    /// <summary>
    /// Rarities count from 1 here, so 1 lights the first panel and 0 would be out of range.
    /// </summary>
    public void Reach(int rarity) => Widgets[rarity - 1].Opacity = 1;

    public void Tremble(int rarity, bool isLarge) => Widgets[rarity - 1].Scale = new(isLarge ? 1.08f : 1);
}
