using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>A red label in the corner of a cell, such as "NEW".</summary>
sealed class CallSign : Panel
{
    readonly TextView _text;

    public CallSign(Ui ui, string text = "")
    {
        (Background, Height, Padding) = (ui.Frames.Bar(Palette.Red), 32, new Thickness(10, 0));
        this.With(_text = ui.Text("", TextStyles.SmallButton with { Size = 24 }).Middle());
        Text = text;
    }

    /// <summary>The label is hidden when empty.</summary>
    public string Text { set => (Visible, _text.Text) = (value.Length > 0, value); }
}
