using Dorvane.Rules.Time;
using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>An improvement: the old and new value, and a bar whose new part is golden.</summary>
sealed class GainBar : Panel
{
    public const int High = 74;

    const int Icon = 56, TextLeft = Icon + 12, BarHigh = 18;

    /// <summary>A smaller share of the bar couldn't be seen.</summary>
    const float LeastNew = .02f;

    readonly Bar _bar;

    public GainBar(Ui ui, Gain gain, int width)
    {
        (Width, Height, Tooltip) = (width, High, $"{gain.Name} {gain.Before} › {gain.After}");
        _bar = new Bar(ui) { Old = gain.From / FullOf(gain), New = Math.Clamp((gain.To - gain.From) / FullOf(gain), LeastNew, 1) }.At(TextLeft, 0).FromBottom(6).Sized(width - TextLeft, BarHigh);
        var text = ui.Text($"<size=24><color=quiet>{gain.Name}</color></size>  {gain.Before} › <color=good>{gain.After}", TextStyles.Number with { Size = 28 }).At(TextLeft, 4);
        // A long name has a line of its own, and the bar is thinner.
        if (text.Measure(Canvas.Bounds.Size).X > width - TextLeft)
        {
            text.Text = $"<size=24><color=quiet>{gain.Name}</color></size>\n<size=25>{gain.Before} › <color=good>{gain.After}";
            text.Top = -6;
            (_bar.Height, _bar.Top) = (BarHigh - 6, 4);
        }
        this.With(ui.IconImage(gain.Icon, Icon).Middle(), text, _bar);
    }

    /// <summary>The value of a full bar: a percentage is a part of a hundred, and any other number has no end but the new value.</summary>
    static float FullOf(Gain gain) => gain.IsShare ? Math.Max(100, gain.To) : gain.To;

    /// <summary>Animates the new part once the step is taken.</summary>
    public void Fill(Clock clock, float seconds)
    {
        _bar.Shown = 0;
        clock.Animate(_bar, seconds, t => _bar.Shown = t);
    }

    /// <summary>The old part, followed by the new one.</summary>
    sealed class Bar(Ui ui) : Widget
    {
        const int Edge = 3;

        readonly IBrush _track = ui.Frames.Groove, _old = ui.Frames.Bar(Palette.Cyan), _new = ui.Frames.Bar(Palette.Gold);

        public float Old { get; init; }
        public float New { get; init; }
        public float Shown { get; set; } = 1;

        public override void InternalRender(RenderContext context)
        {
            var place = ActualBounds;
            _track.Draw(context, place, Color.White);
            var inner = new Rectangle(place.X + Edge, place.Y + Edge, place.Width - 2 * Edge, place.Height - 2 * Edge);
            var old = (int)(inner.Width * Math.Clamp(Old, 0, 1 - New));
            var end = old + (int)(inner.Width * New * Shown);
            _new.Draw(context, inner with { Width = end }, Color.White);
            _old.Draw(context, inner with { Width = old }, Color.White);
        }
    }
}
