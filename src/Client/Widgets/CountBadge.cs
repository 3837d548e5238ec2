using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>A red number: so many things wait behind a button.</summary>
public sealed class CountBadge : Panel
{
    readonly TextView _text;

    public CountBadge(Ui ui)
    {
        (Background, MinWidth, Height, Padding, Visible) = (ui.Frames.Bar(Palette.Red), 34, 34, new Thickness(8, 0), false);
        this.With(_text = ui.Text("", TextStyles.SmallButton with { Size = 24 }).Centered().Middle());
    }

    /// <summary>0 takes the number away.</summary>
    public int Count { set => (Visible, _text.Text) = (value > 0, value > 99 ? "99+" : value.ToString()); }
}
