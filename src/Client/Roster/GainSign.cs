using Dorvane.Rules.Time;

namespace Dorvane.Client.Roster;

/// <summary>What a fighter has just gained. Bar after bar fills and line after line jumps into view at its feet; once they have been read, the sign goes.</summary>
sealed class GainSign : Panel
{
    const int Edge = 34, BarGap = 24;
    const float First = .5f, Step = .35f, Filling = .8f, Reading = 6, Fading = .5f;

    /// <param name="clock">Of the scene that shows it.</param>
    /// <param name="widest">No line makes it wider than that.</param>
    /// <param name="title">What has grown.</param>
    /// <param name="lines">What that brings, the best first. Empty ones are left out.</param>
    /// <param name="gains">What fills a bar of its own, before all lines.</param>
    /// <param name="picture">Of whom it is told, where nobody else stands for it.</param>
    public GainSign(GameHost game, Clock clock, int widest, string title, IEnumerable<string> lines, IReadOnlyList<Gain>? gains = null, Widget? picture = null)
    {
        var ui = game.Ui;
        gains ??= [];
        (Background, Padding) = (ui.Frames.Window, new(Edge, 16, Edge, 22));
        var room = widest - 2 * Edge - (picture is null ? 0 : picture.Width!.Value + BarGap);
        var rows = new VerticalStackPanel { Spacing = 4 }.Middle().With(ui.Text(title, TextStyles.Title with { Color = Palette.Gold }, TextAlign.Center, room).Centered());
        this.Centered().FromBottom().With(picture is null ? rows : new HorizontalStackPanel { Spacing = BarGap }.With(picture.Middle(), rows));
        var time = First;
        var bars = new Panel { Width = room, Height = (gains.Count + 1) / 2 * GainBar.High };
        if (gains.Count > 0) rows.Widgets.Add(bars);
        foreach (var (index, gain) in gains.Index())
        {
            // Two side by side, the last one alone has all the room.
            var isWide = index == gains.Count - 1 && index % 2 == 0;
            var wide = isWide ? bars.Width.Value : (bars.Width.Value - BarGap) / 2;
            var bar = new GainBar(ui, gain, wide).At(index % 2 * (wide + BarGap), index / 2 * GainBar.High);
            bars.Widgets.Add(bar);
            Appear(bar, () => bar.Fill(clock, Filling));
        }
        foreach (var text in lines.Where(static line => line.Length > 0))
        {
            var line = ui.Text(text, (rows.Widgets.Count == 1 ? TextStyles.Subtitle : TextStyles.Body) with { Glyphs = ui.BuffGlyphs }, TextAlign.Center, room).Centered();
            rows.Widgets.Add(line);
            Appear(line);
        }
        clock.After(this, time + Reading, () => clock.Animate(this, Fading, t => Opacity = 1 - t, Ease.Linear, RemoveFromParent));

        void Appear(Widget widget, Action? then = null)
        {
            (widget.Opacity, widget.TransformOrigin) = (0, new(.5f, .5f));
            clock.After(this, time, () =>
            {
                game.Sound.PlaySFX("UI_ITEMACQUIRED");
                clock.Animate(this, .25f, t => (widget.Opacity, widget.Scale) = (Math.Min(1, t * 2), new Vector2(1.6f - .6f * t)), Ease.Overshoot);
                then?.Invoke();
            });
            time += Step;
        }
    }
}
