namespace Dorvane.Client.Widgets;

/// <summary>A level, and how far the next one is.</summary>
public sealed class LevelBar : Panel
{
    readonly TextView _level, _experience;
    readonly Meter _meter;

    public LevelBar(GameHost game, int width)
    {
        var ui = game.Ui;
        (Width, Height) = (width, 58);
        this.With(
            _level = ui.Text("", TextStyles.Number with { Size = 28, Color = Palette.Gold }),
            _experience = ui.Text("", TextStyles.Small).At(0, 4).FromRight(),
            _meter = ui.Meter(Palette.Cyan, width, 20).At(0, 0).FromBottom());
    }

    public void Show(int level, long experience, long next)
    {
        _level.Text = $"Lv {level}";
        _experience.Text = next > 0 ? $"{experience:N0}/{next:N0}" : "";
        _meter.Value = next > 0 ? experience / (float)next : 1;
    }
}
