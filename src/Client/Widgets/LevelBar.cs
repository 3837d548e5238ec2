using Dorvane.Rules.Records;

namespace Dorvane.Client.Widgets;

/// <summary>A level, and the progress toward the next one.</summary>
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

    /// <param name="earned">Experience earned since this level was reached.</param>
    /// <param name="needed">Experience from this level to the next; 0 if there is none.</param>
    /// <param name="unit">What fills the bar.</param>
    public void Show(int level, long earned, long needed, string unit = "EXP")
    {
        _level.Text = $"Lv {level}";
        _experience.Text = needed > 0 ? $"{earned:N0}/{needed:N0} {unit}" : "Max Level";
        _meter.Value = needed > 0 ? earned / (float)needed : 1;
    }

    public void Show(PlayerLevel player)
    {
        Show(player.Level, player.Earned, player.Needed);
        Tooltip = PlayerLevel.About;
    }

    /// <summary>Shows a fighter's level beside its highest possible one. Only training brings the next, not fighting.</summary>
    public void Show(Fighter fighter)
    {
        // Fighters who were given a level can have less experience than it starts at. They have to earn the difference, too.
        var start = Math.Min(fighter.exp, fighter.base_exp);
        Show(fighter.level, fighter.exp - start, fighter.level >= Fighter.HighestLevel ? 0 : fighter.next_level_exp - start, "GRIT");
        _level.Text += $"/{fighter.max_level}";
    }
}
