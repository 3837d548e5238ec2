namespace Dorvane.Client.Widgets;

/// <summary>Says why an <see cref="Unveiling"/> has nothing to offer.</summary>
public sealed class UnveilingRemark : UnveilingOffer
{
    public UnveilingRemark(Ui ui, string why) => Widgets.Add(ui.Text(why, TextStyles.Subtitle with { Glyphs = ui.ElementGlyphs }, TextAlign.Center));
}
