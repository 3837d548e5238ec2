using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>A red badge on a button with the number of things that wait behind it.</summary>
public sealed class CountBadge : Panel
{
    readonly TextView _text;

    public CountBadge(Ui ui)
    {
        (Background, MinWidth, Height, Padding, Visible) = (ui.Frames.Bar(Palette.Red), 34, 34, new Thickness(8, 0), false);
        this.With(_text = ui.Text("", TextStyles.SmallButton with { Size = 24 }).Centered().Middle());
    }

    /// <summary>The badge is hidden at 0.</summary>
    public int Count { set => (Visible, _text.Text) = (value > 0, value > 99 ? "99+" : value.ToString()); }
}
