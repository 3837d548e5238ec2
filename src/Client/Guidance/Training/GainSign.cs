using Dorvane.Rules.Time;

namespace Dorvane.Client.Guidance;

/// <summary>Shows at a fighter's feet what it has just gained. Bars and lines appear one after the other, and the sign fades after some time.</summary>
sealed class GainSign : Panel
{
    const int Edge = 34, BarGap = 24;
    const float First = .5f, Step = .35f, Filling = .8f, Reading = 6, BriefReading = 3, Fading = .5f;

    /// <summary>Whether the sign stays instead of fading.</summary>
    public bool Stays { get; init; }

    /// <summary>The sign for a new level of the player, which brings a gift.</summary>
    public static GainSign OfLevel(GameHost game, Clock clock, int widest, int level) =>
        new(game, clock, widest, $"LEVEL {level}", [EventPrize.TellGiftOfLevel(game, level)], picture: PlayerPicture.Own(game, 96));

    /// <param name="clock">The clock of the scene that shows the sign.</param>
    /// <param name="widest">The maximum width.</param>
    /// <param name="lines">What the gain brings, the best first. Empty lines are left out.</param>
    /// <param name="gains">Gains that are shown as bars, above all lines. Small ones share a quiet line at the end.</param>
    /// <param name="picture">A picture of the fighter, if it can't be seen beside the sign.</param>
    /// <param name="isSmall">Whether the gain is too small to be noticed in a fight. The sign is smaller then, and fades sooner.</param>
    public GainSign(GameHost game, Clock clock, int widest, string title, IEnumerable<string> lines, IReadOnlyList<Gain>? gains = null, Widget? picture = null, bool isSmall = false)
    {
        var ui = game.Ui;
        var small = Gain.Tell((gains ?? []).Where(static gain => !gain.IsFelt));
        gains = [.. (gains ?? []).Where(static gain => gain.IsFelt)];
        (Background, Padding) = (ui.Frames.Window, new(Edge, 16, Edge, 22));
        var room = widest - 2 * Edge - (picture is null ? 0 : picture.Width!.Value + BarGap);
        var heading = ui.Text(title, (isSmall ? TextStyles.Subtitle : TextStyles.Title) with { Color = Palette.Gold }, TextAlign.Center, room);
        var rows = new VerticalStackPanel { Spacing = 4 }.Middle().With(heading.Centered());
        this.Centered().FromBottom().With(picture is null ? rows : new HorizontalStackPanel { Spacing = BarGap }.With(picture.Middle(), rows));
        var time = First;
        var bars = new Panel { Width = room, Height = (gains.Count + 1) / 2 * GainBar.High };
        if (gains.Count > 0) rows.Widgets.Add(bars);
        foreach (var (index, gain) in gains.Index())
        {
            // Two bars share a row. A last one without a neighbour takes the full width.
            var isWide = index == gains.Count - 1 && index % 2 == 0;
            var wide = isWide ? bars.Width.Value : (bars.Width.Value - BarGap) / 2;
            var bar = new GainBar(ui, gain, wide).At(index % 2 * (wide + BarGap), index / 2 * GainBar.High);
            bars.Widgets.Add(bar);
            Appear(bar, () => bar.Fill(clock, Filling));
        }
        foreach (var text in lines.Append(small.Length > 0 ? $"<color=quiet>{small}" : "").Where(static line => line.Length > 0))
        {
            var line = ui.Text(text, (rows.Widgets.Count == 1 && !isSmall ? TextStyles.Subtitle : TextStyles.Body) with { Glyphs = ui.BuffGlyphs }, TextAlign.Center, room).Centered();
            rows.Widgets.Add(line);
            // The first line appears together with the title.
            if (rows.Widgets.Count > 2) Appear(line);
        }
        clock.After(this, time + (isSmall ? BriefReading : Reading), () =>
        {
            if (!Stays) clock.Animate(this, Fading, t => Opacity = 1 - t, Ease.Linear, RemoveFromParent);
        });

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
