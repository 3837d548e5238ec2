using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>The time left until a moment on the server's clock.</summary>
public sealed class Countdown : Panel
{
    readonly GameHost _game;
    readonly DateTime _end;
    readonly TextView _text;
    Action? _onOver;
    long _shown = -1;

    /// <param name="end">In UTC, as the server sends it.</param>
    /// <param name="onOver">Called once, when the time is up.</param>
    /// <param name="style">Small numbers by default.</param>
    public Countdown(GameHost game, DateTime end, Action? onOver = null, TextStyle? style = null)
    {
        (_game, _end, _onOver) = (game, end, onOver);
        this.With(_text = game.Ui.Text("", style ?? TextStyles.Number with { Size = 28 }));
        _ = game.ServerClock.Ask();
        Show();
    }

    /// <summary><see cref="Words"/> by default.</summary>
    public Func<TimeSpan, string> Format
    {
        private get;
        init
        {
            field = value;
            _shown = -1;
        }
    } = Words;

    /// <summary>"05 : 07 : 09", two digits for each part.</summary>
    public static string Hours(TimeSpan left) => $"{left.Hours:00} : {left.Minutes:00} : {left.Seconds:00}";

    /// <summary>"02 : 05 : 07 : 09", with the days in front.</summary>
    public static string Days(TimeSpan left) => $"{left.Days:00} : {Hours(left)}";

    /// <summary>"2d 5h", "5:07:09" or "7:09".</summary>
    public static string Words(TimeSpan left) =>
        left.Days > 0 ? $"{left.Days}d {left.Hours}h" : left.Hours > 0 ? $"{left:h\\:mm\\:ss}" : $"{left:m\\:ss}";

    public override void InternalRender(RenderContext context)
    {
        Show();
        base.InternalRender(context);
    }

    void Show()
    {
        // Rounded up, so that the last second is shown until it is over.
        var left = Math.Max(0, (long)Math.Ceiling((_end - _game.ServerClock.Now).TotalSeconds));
        if (left == _shown) return;
        _shown = left;
        _text.Text = Format(TimeSpan.FromSeconds(left));
        if (left > 0 || _onOver is not { } over) return;
        _onOver = null;
        // Deferred, because it may rebuild the screen that is being drawn.
        _game.Thread.Post(over);
    }
}
