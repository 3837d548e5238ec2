using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Widgets;

/// <summary>A fighter's level in the corner of its portrait. It has a plate, because hair and clothes can have the colour of the letters.</summary>
public sealed class LevelTag : Panel
{
    public const int High = 30;

    readonly TextView _text;

    public LevelTag(Ui ui)
    {
        (Height, Padding, Background) = (High, new(6, 0), new SolidBrush(Palette.Ink * .7f));
        Widgets.Add(_text = ui.Text("", TextStyles.SmallButton with { Size = 24, Color = Palette.Gold }).Middle());
    }

    public int Level { set => _text.Text = $"LV.{value}"; }
}
