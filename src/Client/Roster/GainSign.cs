using Dorvane.Rules.Time;

namespace Dorvane.Client.Roster;

/// <summary>What a fighter has just gained. Line after line jumps into view at its feet; once they have been read, the sign goes.</summary>
sealed class GainSign : Panel
{
    const int Edge = 34;
    const float First = .5f, Step = .35f, Reading = 6, Fading = .5f;

    /// <param name="game">The running game.</param>
    /// <param name="clock">Of the scene that shows it.</param>
    /// <param name="widest">No line makes it wider than that.</param>
    /// <param name="title">What has grown.</param>
    /// <param name="lines">What that brings, the best first. Empty ones are left out.</param>
    public GainSign(GameHost game, Clock clock, int widest, string title, IEnumerable<string> lines)
    {
        var ui = game.Ui;
        (Background, Padding) = (ui.Frames.Window, new(Edge, 16, Edge, 22));
        var rows = new VerticalStackPanel { Spacing = 4 }.With(ui.Text(title, TextStyles.Title with { Color = Palette.Gold }, TextAlign.Center, widest - 2 * Edge).Centered());
        this.Centered().FromBottom().With(rows);
        var time = First;
        foreach (var text in lines.Where(static line => line.Length > 0))
        {
            var line = ui.Text(text, (rows.Widgets.Count == 1 ? TextStyles.Subtitle : TextStyles.Body) with { Glyphs = ui.BuffGlyphs }, TextAlign.Center, widest - 2 * Edge).Centered();
            (line.Opacity, line.TransformOrigin) = (0, new(.5f, .5f));
            rows.Widgets.Add(line);
            clock.After(this, time, () =>
            {
                game.Sound.PlaySFX("UI_ITEMACQUIRED");
                clock.Animate(this, .25f, t => (line.Opacity, line.Scale) = (Math.Min(1, t * 2), new Vector2(1.6f - .6f * t)), Ease.Overshoot);
            });
            time += Step;
        }
        clock.After(this, time + Reading, () => clock.Animate(this, Fading, t => Opacity = 1 - t, Ease.Linear, RemoveFromParent));
    }
}
