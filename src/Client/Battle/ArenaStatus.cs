/*
 * Shows the turn clock, the waiting line, the name plates and the connection signs of an arena
 * battle. The constructor builds the views once, and without both a live battle and a match it
 * leaves out names and connections. After that, Update reads the clock, the relay and the live
 * battle on each call, while pings sent along with moves arrive through the Moved event. Fields
 * hold what was shown last, so that repeated calls leave unchanged texts alone. Close has to come
 * last, because a later Update can make Details and the strip visible again.
 */
using Dorvane.Client.Battle.Live;

namespace Dorvane.Client.Battle;

/// <summary>What only arena battles show: the time of a turn, what the battle waits for, and how good both players' connections are.</summary>
public sealed class ArenaStatus
{
    /// <summary>
    /// Compared with whole seconds, cut off from the exact time: 10 is still plain, 9 to 5 are
    /// yellow, and 4 and less are red. The big number already appears at 5.
    /// </summary>
    const int Soon = 10, VerySoon = 5;

    /// <summary>The players' names are on both sides of the clock. Below the first face of the turn order, a name would seem to belong to it.</summary>
    const int NameTop = 106, NameFromEdge = 1040;

    static readonly TextStyle
        Time = TextStyles.Headline with { Size = 62, LowerColor = null },
        LastSeconds = TextStyles.Headline with { Size = 300, Outline = 16, LowerColor = Palette.Red };

    readonly GameHost _game;
    readonly LiveMatch? _match;
    readonly LiveBattle? _live;
    readonly TurnClock? _turns;
    readonly TextView _time, _news, _lastSeconds;
    readonly Meter _left;
    readonly Panel _strip;
    readonly SignalBars _signal = new(42, 34);
    readonly (SignalBars Bars, TextView Text) _own, _opponent;
    readonly Panel _network;
    string _waitsFor = "";
    /// <summary>
    /// A ping of 0 differs from -1, so the first comparison in Update doesn't take an unmeasured
    /// connection for one already shown.
    /// </summary>
    int _shownTime = -1, _shownPing = -1;
    bool _isHurried;

    /// <param name="time">The text that shows the time of a turn.</param>
    public ArenaStatus(GameHost game, TextView time, TurnClock? turns, LiveBattle? live, LiveMatch? match)
    {
        (_game, _time, _turns, _live, _match) = (game, time, turns, live, match);
        var ui = game.Ui;
        (time.Style, time.Text) = (Time, turns is null ? "LIVE" : "ARENA");
        _left = ui.Meter(Palette.Cyan, 300, 18).At(0, 8).Centered();
        _left.Value = 1;
        _left.Visible = turns is not null;
        _lastSeconds = ui.Text("", LastSeconds).At(0, 110).Centered();
        // The big number is scaled in ShowTime and has to shrink towards its middle, not towards a
        // corner.
        _lastSeconds.TransformOrigin = new(.5f, .5f);
        _news = ui.Text("", TextStyles.Body);
        _strip = ui.Panel(ui.Frames.Strip, 14).Centered().FromBottom(44).With(_news);
        _strip.Padding = new(36, 10, 36, 14);
        (_own, _opponent) = ((new(36, 28), ui.Text("", TextStyles.Small)), (new(36, 28), ui.Text("", TextStyles.Small)));
        _network = ui.Panel(ui.Frames.Card, 22).At(0, 104).FromRight(28);
        _network.Visible = false;
        Root.With(_left, _lastSeconds, _strip);
        if (live is null || match is null) return;

        var button = ui.Button(_signal, OnOpenNetworkDetails, ButtonRole.Quiet).Sized(82, 66).At(0, 22).FromRight(122);
        button.Id = "Network";
        _network.With(new VerticalStackPanel { Spacing = 14 }.With(Row(match.Own.Name, _own), Row(match.Opponent.Name, _opponent)));
        Details.With(Name(match.Own.Name, Palette.Green).At(0, NameTop).FromRight(NameFromEdge),
            Name(match.Opponent.Name, Palette.Red).At(NameFromEdge, NameTop), button, _network);
        // In a watched match, this is what fills both lines after the start, because Update writes
        // only a player's own.
        live.Moved += move => UpdateNetworkStatusUI(move.playerNo == match.Side ? _own : _opponent, move.pingCount);

        // On a dark ground, because the signs of the arena shine behind them.
        Panel Name(string name, Color color)
        {
            var plate = ui.Panel(ui.Frames.Strip, 14).With(ui.Text(TextMarkup.Plain(name), TextStyles.Button with { Color = color }));
            plate.Padding = new(20, 2, 20, 6);
            return plate;
        }

        HorizontalStackPanel Row(string name, (SignalBars Bars, TextView Text) line)
        {
            var text = ui.Text(TextMarkup.Plain(name), TextStyles.Small);
            (text.Width, line.Text.Width) = (250, 130);
            // Starts the line with "-" and no status until a ping is known.
            UpdateNetworkStatusUI(line, 0);
            return new HorizontalStackPanel { Spacing = 18 }.With(text, line.Text, line.Bars);
        }
    }

    public Panel Root { get; } = new();

    /// <summary>The players' names and connections. Great attacks and results cover them.</summary>
    public Panel Details { get; } = new();

    void OnOpenNetworkDetails()
    {
        _network.Visible = !_network.Visible;
        // Sent on closing as well as on opening. Update picks up lastPingTime in a later call.
        _game.Relay.SendPing();
    }

    /// <param name="ping">In milliseconds, or 0 before anything was measured.</param>
    static void UpdateNetworkStatusUI((SignalBars Bars, TextView Text) line, int ping)
    {
        line.Bars.Status = StatusOf(ping);
        (line.Text.Style, line.Text.Text) = (TextStyles.Small with { Color = SignalBars.ColorOf(line.Bars.Status) }, ping > 0 ? ping + " MS" : "-");
    }

    static WebSocketClient.NetworkStatus? StatusOf(int ping) => ping > 0 ? WebSocketClient.StatusOf(ping) : null;

    /// <param name="isAsked">The player is choosing, and the panel takes the lower edge.</param>
    /// <param name="hasBegun">False before the first round, when names and connections are hidden.</param>
    public void Update(bool isAsked, bool hasBegun)
    {
        Details.Visible = hasBegun;
        ShowTime(isAsked);
        ShowWait(isAsked);
        if (_live is null) return;
        // Comes before the return below, because the relay can stall while the last ping stays the
        // same. A stall outweighs even a good last ping.
        _signal.Status = _game.Relay.IsStalled ? WebSocketClient.NetworkStatus.Low : StatusOf((int)_game.Relay.lastPingTime);
        if (_shownPing == (int)_game.Relay.lastPingTime) return;
        _shownPing = (int)_game.Relay.lastPingTime;
        // A spectator's own connection is neither of the two in the list.
        if (_match is { IsWatched: false }) UpdateNetworkStatusUI(_own, _shownPing);
    }

    /// <summary>The battle has ended.</summary>
    public void Close() => (Details.Visible, _left.Visible, _strip.Visible, _lastSeconds.Text) = (false, false, false, "");

    void ShowTime(bool isAsked)
    {
        // Stands before the returns below, so the big number goes as soon as the player is no
        // longer asked, even within the same second.
        if (!isAsked) _lastSeconds.Text = "";
        // Until the clock is ready, the word set in the constructor stays in place of a time.
        if (_turns is not { readyToCount: true }) return;
        // Moves with each call, whereas the text below changes only with the whole second.
        _left.Value = _turns.Shown / TurnClock.ShownTime;
        // Overtime counts as negative: 75 seconds over become -75, shown as "- 01:15".
        var time = _turns.IsOver ? -(int)_turns.MinustimeCount : (int)_turns.Shown;
        if (time == _shownTime) return;
        _shownTime = time;
        var text = $"{Math.Abs(time) / 60:00}:{Math.Abs(time) % 60:00}";
        _time.Text = _turns.IsOver ? $"<color=quiet>- {text}</color>" : time < VerySoon ? $"<color=red>{text}</color>"
            : time < Soon ? $"<color=yellow>{text}</color>" : text;
        // The sound plays on the step into this range, such as from 10 to 9, and not again at 8.
        // Leaving the range, by a new turn or by overtime, arms it again.
        var isHurried = time is >= 0 and < Soon;
        if (isHurried && !_isHurried) _game.Sound.PlaySFX("GAME_BOSS");
        _isHurried = isHurried;
        if (!isAsked || time is < 1 or > VerySoon) return;
        _lastSeconds.Text = $"{time}";
        _game.Clock.Animate(_lastSeconds, .2f, t => _lastSeconds.Scale = new Vector2(1.5f - .5f * t), Ease.In);
    }

    void ShowWait(bool isAsked)
    {
        // The first cause that applies wins: a stalled relay hides a lost connection of the mover,
        // and that hides a clock that has run out.
        var news = isAsked || _match is null || _live is not { IsWaiting: true } ? ""
            : _game.Relay.IsStalled ? "slow"
            : _live.IsMoverCut ? "cut"
            : _turns is { IsOver: true } ? "late"
            : "choosing";
        _strip.Visible = news.Length > 0;
        // Without a live battle, news stays empty like the starting value, so the code below isn't
        // reached.
        if (news == _waitsFor) return;
        _waitsFor = news;
        var name = TextMarkup.Plain(_live?.Mover.Name ?? "");
        _news.Text = news switch
        {
            "late" => $"{name} is out of time. If no move comes and your connection holds, you win.",
            "cut" => $"{name} has lost the connection. Waiting for a moment …",
            "slow" => "Your connection is slow. The fight will go on as soon as it can.",
            "choosing" => $"{name} is choosing …",
            _ => "",
        };
    }
}
