using Dorvane.Rules.Records;

namespace Dorvane.Client.Arena;

/// <summary>How much of a player's shield is left.</summary>
sealed class ShieldBar : VerticalStackPanel
{
    readonly TextView _points;
    readonly Meter _meter;

    public ShieldBar(Ui ui, int width)
    {
        (Spacing, Tooltip) = (4, "Defeats drain your shield before they cost you points. Each victory restores a tenth.");
        this.With(
            new Panel().With(ui.Text("Shield points", TextStyles.Small), _points = ui.Text("", TextStyles.Small).FromRight()),
            _meter = ui.Meter(Palette.Cyan, width, 26));
    }

    public int Points { set => (_meter.Value, _points.Text) = (value / (float)PVP.FullShield, $"{value}/{PVP.FullShield}"); }
}
