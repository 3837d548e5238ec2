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
    public int Count { set => Call = value switch { <= 0 => "", > 99 => "99+", _ => value.ToString() }; }

    /// <summary>A few words in place of the number. The badge is hidden without any.</summary>
    public string Call { set => (Visible, _text.Text) = (value.Length > 0, value); }
}
