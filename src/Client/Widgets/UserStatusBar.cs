using System.Globalization;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>Energy and balances in the upper right corner of every screen.</summary>
public sealed class UserStatusBar : HorizontalStackPanel
{
    /// <summary>Explains the arena's own energy to players.</summary>
    public static readonly string PaidFights =
        $"Up to {PVP.FullEnergy} fights a day against bots and offline teams pay rewards. Live fights always do. Every fight costs energy.";

    const int LevelBeforeRareMoney = 3;

    readonly GameHost _game;
    readonly List<(string Icon, TextView Text, Func<string> Value)> _entries = [];

    /// <summary>What the player had when the numbers were last updated.</summary>
    (double Grit, double Qel, double Dv, double Ruby, int Energy, int Token) _shown;

    /// <summary>DV and RUBY first pay for level 4. Until a fighter is near it, new players don't need them.</summary>
    bool KnowsRareMoney => Novelty.RareMoney.IsOpen(_game) || _game.Session.fighters?.Exists(static fighter => fighter.level >= LevelBeforeRareMoney) == true;

    /// <param name="showsAll">Whether DV and RUBY are shown to new players too, because this screen takes them.</param>
    public UserStatusBar(GameHost game, bool showsAll = false)
    {
        (_game, Spacing, HorizontalAlignment, VerticalAlignment, Left, Top) = (game, 12, HorizontalAlignment.Right, VerticalAlignment.Top, -28, 16);
        var session = game.Session;
        if (session.isPVP)
        {
            Add("ui/arena", "Paid fights", PaidFights, () => $"{session.userStatus?.pvp.pvp_energy}<size=24>/{PVP.FullEnergy}", 190);
            Add("currency/3", "Token", "Earned in the arena, spent in its shop.", () => $"{session.userStatus?.pvp.pvp_token}");
            AddQel();
            AddRuby();
        }
        else
        {
            Add(Item.Energy, () => $"{session.userStatus?.current_energy}<size=24>/{session.userStatus?.max_energy}", 190);
            Add(Item.Grit, () => Amount(session.wallet?.grit));
            AddQel();
            if (showsAll) AddRareMoney();
        }
        Refresh();
    }

    /// <summary>Updates the numbers from the session, without a request.</summary>
    public void Refresh()
    {
        _shown = Owned;
        // A training can be the first to call for it.
        if (KnowsRareMoney && !_entries.Exists(static entry => entry.Icon == Balance.Of(Item.Ruby)!.Icon)) AddRareMoney();
        foreach (var (_, text, value) in _entries) text.Text = value();
    }

    /// <summary>Lets earned items fly to their balances. All other items are in the bag.</summary>
    /// <param name="earned">The items, each with the place where it was shown.</param>
    public void Collect(params IEnumerable<(Item Thing, Rectangle Place)> earned)
    {
        Refresh();
        foreach (var (thing, place) in earned)
            if (Find(thing.item_id) is { } balance) _game.Screen.Fly($"item/{thing.item_id}", place.Center, balance.Place().Center);
    }

    /// <summary>Lets money that has just been paid fly to what it was paid for.</summary>
    public void Pay(int item_id, Widget to)
    {
        const int drops = 7;
        const float apart = .08f;
        if (Find(item_id) is not { } balance) return;
        for (var drop = 0; drop < drops; drop++)
            _game.Clock.After(this, drop * apart, () => _game.Screen.Fly($"item/{item_id}", balance.Place().Center, to.Place().Center));
    }

    TextView? Find(int item_id) => _entries.Find(entry => entry.Icon == Balance.Of(item_id)?.Icon).Text;

    public override void InternalRender(RenderContext context)
    {
        // All screens must tell the same, also after changes that weren't reported to this widget.
        if (Owned != _shown) Refresh();
        base.InternalRender(context);
    }

    (double Grit, double Qel, double Dv, double Ruby, int Energy, int Token) Owned => _game.Session is { wallet: { } wallet, userStatus: var status }
        ? (wallet.grit, wallet.qel, wallet.dv, wallet.ruby, status?.current_energy ?? 0, status?.pvp?.pvp_token ?? 0) : default;

    void AddRareMoney()
    {
        Add(Item.Dv, () => Amount(_game.Session.wallet?.dv));
        AddRuby();
    }

    void AddQel() => Add(Item.Qel, () => Amount(_game.Session.wallet?.qel));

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
