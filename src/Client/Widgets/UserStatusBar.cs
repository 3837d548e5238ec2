using System.Globalization;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>Energy and balances in the upper right corner of every screen.</summary>
public sealed class UserStatusBar : HorizontalStackPanel
{
    /// <summary>Explains the arena's own energy to players.</summary>
    public static readonly string PaidFights =
        $"Up to {PVP.FullEnergy} fights a day against bots and offline teams pay rewards. Live fights always do. Every fight costs energy.";

    const int StreetsBeforeRareMoney = 2, LevelBeforeRareMoney = 3;

    readonly GameHost _game;
    readonly List<(string Icon, TextView Text, Func<string> Value)> _entries = [];
    bool _hasRareMoney;

    /// <summary>What the player had when the numbers were last updated.</summary>
    (double Grit, double Qel, double Dv, double Ruby, int Energy, int Token) _shown;

    /// <summary>Seconds that earned money has to set off for its balance. After that, the number no longer waits for it.</summary>
    const float Patience = .3f;

    /// <summary>The icons on their way here, and when the numbers were last right.</summary>
    (int Flying, double RightAt) _news;

    /// <summary>DV and RUBY first pay for level 4. Until then, and before the second street is won, they would only be two more numbers to wonder about.</summary>
    bool KnowsRareMoney => _game.Session.userStageIndex >= StreetsBeforeRareMoney || _game.Session.fighters?.Exists(static fighter => fighter.level >= LevelBeforeRareMoney) == true;

    /// <param name="showsAll">Also what a new player has no use for yet, because it is spent here.</param>
    public UserStatusBar(GameHost game, bool showsAll = false)
    {
        (_game, Spacing, HorizontalAlignment, VerticalAlignment, Left, Top) = (game, 12, HorizontalAlignment.Right, VerticalAlignment.Top, -28, 16);
        var session = game.Session;
        // The arena has its own currency, and counts paid fights instead of energy.
        if (session.isPVP)
        {
            Add("ui/arena", "Paid fights", PaidFights, () => $"{session.userStatus?.pvp.pvp_energy}<size=24>/{PVP.FullEnergy}", 190);
            Add("currency/3", "Token", "Earned in the arena, spent in its shop.", () => $"{session.userStatus?.pvp.pvp_token}");
        }
        else
        {
            Add(Item.Energy, () => $"{session.userStatus?.current_energy}<size=24>/{session.userStatus?.max_energy}", 190);
            Add(Item.Grit, () => Amount(session.wallet?.grit));
        }
        Add(Item.Qel, () => Amount(session.wallet?.qel));
        if (session.isPVP) AddRuby();
        else if (showsAll) AddRareMoney();
        Refresh();
    }

    /// <summary>Updates the numbers from the session, without a request.</summary>
    public void Refresh()
    {
        _shown = Owned;
        // A training can be the first to call for it.
        if (!_game.Session.isPVP && !_hasRareMoney && KnowsRareMoney) AddRareMoney();
        foreach (var (_, text, value) in _entries) text.Text = value();
    }

    /// <summary>Lets earned items fly to their balances, which are updated on arrival. All other items are in the bag.</summary>
    /// <param name="earned">The items, each with the place where it was shown.</param>
    public void Collect(params IEnumerable<(Item Thing, Rectangle Place)> earned)
    {
        const int pile = 6, shower = 5, spread = 26;
        const float apart = .07f;
        var isFlying = false;
        List<(Item Thing, Rectangle Place)> things = [.. earned];
        foreach (var (index, (thing, place)) in things.Index())
        {
            var icon = Balance.Of(thing.item_id)?.Icon;
            if (_entries.Find(entry => entry.Icon == icon).Text is not { } balance) continue;
            isFlying = true;
            var to = balance.Place().Center;
            Fly(place.Center);
            // If there are many items, each of them is shown as several flying icons.
            for (var drop = 1; things.Count > pile && drop < shower; drop++)
            {
                var from = place.Center + new Point((drop * 37 + index * 23) % (2 * spread) - spread, (drop * 53 + index * 31) % (2 * spread) - spread);
                _game.Clock.After(this, drop * apart + index % 4 * apart / 4, () => Fly(from));
            }

            void Fly(Point from)
            {
                _news.Flying++;
                _game.Screen.Fly($"item/{thing.item_id}", from, to, () =>
                {
                    _news.Flying--;
                    Refresh();
                });
            }
        }
        if (!isFlying) Refresh();
    }

    /// <summary>Lets money that has just been paid fly to what it was paid for.</summary>
    public void Pay(int item_id, Widget to)
    {
        const int drops = 7;
        const float apart = .08f;
        var icon = Balance.Of(item_id)?.Icon;
        if (_entries.Find(entry => entry.Icon == icon).Text is not { } balance) return;
        for (var drop = 0; drop < drops; drop++)
            _game.Clock.After(this, drop * apart, () => _game.Screen.Fly($"item/{item_id}", balance.Place().Center, to.Place().Center, static () => { }));
    }

    public override void InternalRender(RenderContext context)
    {
        // Shows changes of the session that weren't reported to this widget, once an hour.
        if (DateTime.Now.Hour is var hour && hour != _game.Session.lastRefreshUserStatusHour)
        {
            _game.Session.lastRefreshUserStatusHour = hour;
            Refresh();
        }
        // What is earned may still be flying here, but what is paid is gone at once. All screens must tell the same.
        var now = Owned;
        if (now == _shown) _news.RightAt = _game.Clock.Now;
        else if (now.Grit < _shown.Grit || now.Qel < _shown.Qel || now.Dv < _shown.Dv || now.Ruby < _shown.Ruby
            || _news.Flying == 0 && _game.Clock.Now > _news.RightAt + Patience) Refresh();
        base.InternalRender(context);
    }

    (double Grit, double Qel, double Dv, double Ruby, int Energy, int Token) Owned => _game.Session is { wallet: { } wallet, userStatus: var status }
        ? (wallet.grit, wallet.qel, wallet.dv, wallet.ruby, status?.current_energy ?? 0, status?.pvp?.pvp_token ?? 0) : default;

    void AddRareMoney()
    {
        _hasRareMoney = true;
        Add(Item.Dv, () => Amount(_game.Session.wallet?.dv));
        AddRuby();
    }

    void AddRuby() => Add(Item.Ruby, () => Amount(_game.Session.wallet?.ruby));

    void Add(int item_id, Func<string> value, int width = 150)
    {
        if (Balance.Of(item_id) is { } balance) Add(balance.Icon, balance.Name, Balance.Explain(item_id)!, value, width);
    }

    /// <summary>Adds a number with its name, which shows an explanation when it is clicked.</summary>
    void Add(string icon, string name, string about, Func<string> value, int width = 150)
    {
        var ui = _game.Ui;
        var text = ui.Text("", TextStyles.Number with { Size = 30 });
        var words = new VerticalStackPanel { Spacing = -10 }.Middle().With(text, ui.Text(name.ToUpperInvariant(), TextStyles.Small with { Size = 24 }));
        var entry = new HorizontalStackPanel { Spacing = 8, Background = ui.Frames.Strip, Padding = new Thickness(8, 4, 16, 4), MinWidth = width, Height = 72 }
            .With(ui.IconImage(icon, 46).Middle(), words);
        var spot = ui.Spot(entry, () => _game.Popups.OpenDefaultPopup(name, about));
        // The first line is its use.
        spot.Tooltip = about.Split('\n')[0];
        Widgets.Add(spot);
        _entries.Add((icon, text, value));
    }

    /// <summary>Not rounded, so that it can be compared with prices.</summary>
    static string Amount(double? balance) => (balance ?? 0).ToString("G15", CultureInfo.InvariantCulture);
}
