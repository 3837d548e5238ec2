namespace Dorvane.Client.Widgets;

/// <summary>The small green arrow that marks everything that can be improved now, on every screen.</summary>
static class GrowthSign
{
    public const int Size = 42;

    public static Panel Make(Ui ui) =>
        new Panel { Tooltip = "Ready to train.", Background = ui.Frames.Disc(Palette.DeepGreen) }.Sized(Size, Size).With(ui.IconImage("ui/up", 30).Centered().Middle());
}
