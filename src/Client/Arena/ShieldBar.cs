/*
 * Turns a player's standing into a meter, a count of points and a line about how many defeats the
 * shield still covers. The constructor leaves both texts empty, so set Standing before showing the
 * bar; each set rewrites all three.
 */
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Arena;

/// <summary>How much of a player's shield is left, and what it is good for.</summary>
sealed class ShieldBar : VerticalStackPanel
{
    readonly TextView _use, _points;
    readonly Meter _meter;

    public ShieldBar(Ui ui, int width)
    {
        (Spacing, Tooltip) = (4, "A defeat drains your shield instead of your points. Each victory restores a tenth.");
        this.With(
            new Panel().With(_use = ui.Text("", TextStyles.Small), _points = ui.Text("", TextStyles.Small).FromRight()),
            _meter = ui.Meter(Palette.Cyan, width, 26));
    }

    public PVP Standing
    {
        set
        {
            // Only whole defeats count: if one costs 30, a shield of 70 covers 2, and a shield of
            // 20 covers none.
            var defeats = value.pvp_shield / MasterRankData.GetRank(value.pvp_division).ShieldOfDefeat;
            _use.Text = $"Shield points: {defeats switch { 0 => "defeats cost points", 1 => "1 defeat is free", _ => $"{defeats} defeats are free" }}";
            (_meter.Value, _points.Text) = (value.pvp_shield / (float)PVP.FullShield, $"{value.pvp_shield}/{PVP.FullShield}");
        }
    }
}
