using Myra.Graphics2D;

namespace Dorvane.Client.Lobby;

/// <summary>Energy and balances, as every screen shows them in its upper right corner.</summary>
public sealed class UserStatusBar : HorizontalStackPanel
{
    readonly GameHost _game;
    readonly List<(TextView Text, Func<string> Value)> _entries = [];

    /// <param name="game">The running game.</param>
    /// <param name="isPVP">The arena has an energy and a token of its own.</param>
    public UserStatusBar(GameHost game, bool isPVP = false)
    {
        (_game, Spacing, HorizontalAlignment, VerticalAlignment, Left, Top) = (game, 12, HorizontalAlignment.Right, VerticalAlignment.Top, -28, 24);
        var session = game.Session;
        if (isPVP)
        {
            Add("energy", () => $"{session.userStatus?.pvp.pvp_energy}", 190);
            Add("currency/3", () => $"{session.userStatus?.pvp.pvp_token:N0}", 150);
        }
        else
        {
            Add("energy", () => $"{session.userStatus?.current_energy}<size=24>/{session.userStatus?.max_energy}", 190);
            Add("currency/0", () => Short(session.wallet?.grit), 150);
        }
        Add("currency/1", () => Short(session.wallet?.qel), 150);
        if (!isPVP) Add("currency/2", () => Short(session.wallet?.dv), 150);
        Add("ruby", () => Short(session.wallet?.ruby), 150);
        Refresh();
    }

    /// <summary>Takes the numbers from the session; it asks nobody.</summary>
    public void Refresh()
    {
        foreach (var (text, value) in _entries) text.Text = value();
    }

    public override void InternalRender(RenderContext context)
    {
        // What has refilled since the last look shows at the full hour.
        if (DateTime.Now.Hour is var hour && hour != _game.Session.lastRefreshUserStatusHour)
        {
            _game.Session.lastRefreshUserStatusHour = hour;
            Refresh();
        }
        base.InternalRender(context);
    }

    void Add(string icon, Func<string> value, int width)
    {
        var ui = _game.Ui;
        var text = ui.Text("", TextStyles.Number with { Size = 30 }).At(56, 0).Middle();
        Widgets.Add(ui.Panel(ui.Frames.Strip, 8).Sized(width, 60).With(ui.IconImage(icon, 46).Middle(), text));
        _entries.Add((text, value));
    }

    static string Short(double? amount) => amount switch
    {
        null => "0",
        >= 1_000_000 => $"{amount / 1_000_000:0.#}M",
        >= 100_000 => $"{amount / 1000:0}K",
        _ => $"{Math.Floor(amount.Value):N0}",
    };
}
