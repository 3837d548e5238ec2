/*
 * Builds one clickable row for a core: icon, promise and gains, inside a tile that grows with its
 * text.
 */
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Roster;

/// <summary>A core in the gym's list of choices, with what it would change.</summary>
sealed class CoreRow : Panel
{
    const int TextLeft = 80, TextTop = 34, Edge = 14;

    public CoreRow(Ui ui, Fighter fighter, CoreChoice choice, int level, int width, bool isChosen, Action press)
    {
        var gains = ui.Text(choice.Gains, TextStyles.Small, wraps: width - TextLeft - 2 * Edge).At(TextLeft, TextTop);
        // The gains can wrap over several lines, so the text is measured before the tile is made.
        // Text 60 high needs 34 + 60 + 14 = 108, and SkillRow.High is the least.
        var high = Math.Max(SkillRow.High, TextTop + gains.Measure(Canvas.Bounds.Size).Y + Edge);
        var icon = ui.IconImage(FighterStat.IconOf(choice.Core), 58).Middle();
        var tile = ui.Tile(new Panel().With(icon, ui.Text(CoreSlot.Promise(choice.Core), TextStyles.Subtitle with { Size = 26 }).At(TextLeft, 0), gains), press, width, high);
        (tile.Padding, tile.Id) = (new Thickness(Edge, 8), $"Core {level} {choice.Core.id}");
        ui.Choose(tile, isChosen);
        (Width, Height) = (width, high);
        Widgets.Add(tile);
        // Added after the tile so that it lies on top, reaching 8 above the row's edge.
        if (choice.IsProposed) Widgets.Add(CoreChoice.TipSign(ui, fighter).At(0, -8).FromRight(12));
    }
}
