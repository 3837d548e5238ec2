namespace Dorvane.Client.Widgets;

/// <summary>Stands in the middle of a list that has nothing to show yet, and tells why.</summary>
sealed class EmptySign : Panel
{
    const int Wide = 760, Edge = 40;

    readonly TextView _reason;
    readonly VerticalStackPanel _rows;

    /// <param name="ui">Makes widgets.</param>
    /// <param name="icon">What the list would be about.</param>
    /// <param name="listLeft">Where the list begins.</param>
    /// <param name="listWide">How wide it is.</param>
    /// <param name="top">The upper edge of the sign.</param>
    public EmptySign(Ui ui, string icon, int listLeft, int listWide, int top)
    {
        _reason = ui.Text("", TextStyles.Subtitle, TextAlign.Center, Wide - 2 * Edge).Centered();
        _rows = new VerticalStackPanel { Spacing = 24, Width = Wide - 2 * Edge }.With(ui.IconImage(icon, 150).Centered(), _reason);
        this.At(listLeft + (listWide - Wide) / 2, top).With(ui.Panel(padding: Edge).With(_rows));
    }

    public string Reason
    {
        set => _reason.Text = value;
    }

    /// <summary>The step that fills the list.</summary>
    public Button Step
    {
        set => _rows.Widgets.Add(value.Centered());
    }
}
