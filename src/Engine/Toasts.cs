using Dorvane.Engine.Input;
using Dorvane.Rules.Time;

namespace Dorvane.Engine;

/// <summary>The layer with short messages above everything. There is one at a time, where it hides the least.</summary>
/// <param name="getFront">Returns what the player looks at: the top window, or else the scene.</param>
sealed class Toasts(Ui ui, Clock clock, GameInput input, Func<Widget> getFront) : ShowLayer
{
    /// <summary>Seconds that a message stays, at least and per word; the time, and the share of it, after which a click can close it; and how long it fades.</summary>
    const float LeastTime = 3, WordTime = .32f, ShortestTime = 1.2f, ShortestShare = .4f, FadeTime = .5f;

    /// <summary>The widest text that fits between the title and the balances of a screen. Longer texts are written smaller, in several lines.</summary>
    const int Widest = 400, SmallSize = 28;

    /// <summary>In pixels. A message moves if it hides so much more than before, because something has slid in below it.</summary>
    const int Noticeable = 2000;

    double _saidAt;

    public Widget Say(string text, bool isDone)
    {
        var words = ui.Text(text, TextStyles.Subtitle);
        var isLong = words.Measure(Canvas.Bounds.Size).X > Widest;
        if (isLong) words = ui.Text(text, TextStyles.Subtitle with { Size = SmallSize }, wraps: Widest);
        var row = new HorizontalStackPanel { Spacing = 18 }.With(ui.IconImage(isDone ? "ui/check" : "ui/close", 40).Middle(), words.Middle());
        var strip = ui.Panel(isDone ? ui.Frames.Panel : ui.Frames.Alarm, isLong ? 16 : 24).At(0, 0).With(row);
        Clear();
        _saidAt = clock.Now;
        Widgets.Add(strip);
        clock.Start(this, Stay(strip, Math.Max(LeastTime, WordTime * text.Split([' ', '\n']).Length)));
        return strip;
    }

    /// <summary>Removes a message that is no longer relevant. A newer one stays.</summary>
    public void End(Widget? toast)
    {
        if (toast is not null && Widgets.Contains(toast)) Clear();
    }

    /// <summary>Removes a message that is older than this.</summary>
    public void EndBefore(double time)
    {
        if (_saidAt < time) Clear();
    }

    void Clear()
    {
        clock.Stop(this);
        Widgets.Clear();
    }

    IEnumerator<float> Stay(Panel strip, float time)
    {
        var (begun, end) = (clock.Now, clock.Now + time);
        (Widget, bool, bool)? placedOver = null;
        var (placedAt, hidden) = (begun, 0);
        while (clock.Now < end)
        {
            if (input.WasPressed && clock.Now - begun > Math.Max(ShortestTime, time * ShortestShare)) end = Math.Min(end, clock.Now + FadeTime);
            strip.Opacity = (float)Math.Min(1, Math.Min((clock.Now - begun) * 4, (end - clock.Now) / FadeTime));
            // Changed widgets must be laid out first, and windows can open or close while the message is shown.
            var front = getFront();
            // A window is still growing when it opens; only its final size counts.
            var below = (front, front.Tag is Widget window && window.Scale == Vector2.One, strip.Bounds.Width > 0);
            if (placedOver != below || clock.Now - placedAt < ShortestTime && CountHidden() > hidden + Noticeable)
            {
                (strip.Left, strip.Top) = FreePlace.Find(front, strip.Measure(Canvas.Bounds.Size));
                (placedOver, placedAt, hidden) = (below, clock.Now, CountHidden());
            }
            yield return 0;
        }
        Widgets.Remove(strip);

        int CountHidden() => FreePlace.CountHidden(getFront(), new(new(strip.Left, strip.Top), strip.Measure(Canvas.Bounds.Size)));
    }
}
