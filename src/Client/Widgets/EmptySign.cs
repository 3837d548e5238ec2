namespace Dorvane.Client.Widgets;

/// <summary>A sign in the middle of an empty list that explains why there is nothing yet.</summary>
sealed class EmptySign : Panel
{
    const int Wide = 760, Edge = 40;

    readonly TextView _reason;
    readonly VerticalStackPanel _rows;

    /// <param name="icon">An icon for the missing entries.</param>
    /// <param name="listLeft">The left edge of the list.</param>
    /// <param name="listWide">The width of the list.</param>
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

    /// <summary>A button that leads to the first entry.</summary>
    public Button Step
    {
        set => _rows.Widgets.Add(value.Centered());
    }
}
