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

    /// <param name="level">The level.</param>
    /// <param name="experience">All that has been earned.</param>
    /// <param name="next">Where the next level begins; 0 when there is none.</param>
    /// <param name="start">Where this one began.</param>
    public void Show(int level, long experience, long next, long start = 0)
    {
        _level.Text = $"Lv {level}";
        _experience.Text = next > 0 ? $"{experience:N0}/{next:N0}" : "";
        _meter.Value = next > start ? (experience - start) / (float)(next - start) : 1;
    }
}
