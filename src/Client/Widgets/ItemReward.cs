using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using DV;
using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>A reward that the player has earned or bought.</summary>
public sealed class ItemReward : Panel
{
    public const int Wide = 330, High = 116;

    const int LineHigh = 66, Low = 86, Edge = 12, TextLeft = 102;

    /// <summary>Two columns of a narrow panel leave so much room for an explanation.</summary>
    const int AboutWide = 176;

    const string LookInside = "Click it to look inside.";

    /// <summary>The text that says what it is good for.</summary>
    readonly TextView _about;

    /// <param name="about">What it is good for, if the player doesn't know that yet.</param>
    public ItemReward(Ui ui, string icon, string name, long amount, string about = "")
    {
        (Width, Height, Background, Padding) = (Wide, High, ui.Frames.Card, new Thickness(Edge, 10, Edge, 10));
        _about = about.Length == 0
            ? ui.Text($"x{amount:N0}\n<size=24><color=quiet>{name}", TextStyles.Number with { Size = 42 })
            : ui.Text($"<size=32>x{amount:N0}</size>  {name}\n<size=22><color=gold>{about}", TextStyles.Number with { Size = 24 }, wraps: AboutWide);
        this.With(ui.IconImage(icon, 84).Middle(), _about.At(TextLeft, 0).Middle());
    }

    ItemReward(GameHost game, Item item, long amount, Action? opened, Func<IReadOnlyList<Item>, UnveilingOffer?>? offer)
        : this(game.Ui, $"item/{item.item_id}", item.item_name, amount, TellOnce(game, KindOf(item))) => Listen(game, item, opened, offer);

    /// <summary>A single line with an explanation, for the player's first rewards.</summary>
    ItemReward(Ui ui, string icon, string name, long amount, Kind kind)
    {
        (Height, Background, Padding) = (LineHigh, ui.Frames.Card, new Thickness(14, 4, 12, 6));
        _about = ui.Text($"{name}: <color=quiet>{kind.About}", TextStyles.Small with { Color = Palette.Paper, Size = 27 });
        this.With(ui.IconImage(icon, 52).Middle(), ui.Text($"x{amount:N0}", TextStyles.Number with { Size = 34 }).At(68, 0).Middle(), _about.At(154, 0).Middle());
    }

    /// <summary>The same for an item.</summary>
    ItemReward(GameHost game, Item item, long amount, Action? opened, Func<IReadOnlyList<Item>, UnveilingOffer?>? offer, Kind kind) : this(game.Ui, $"item/{item.item_id}", item.item_name, amount, kind) =>
        Listen(game, item, opened, offer);

    /// <summary>Opened boxes no longer call, and say that they are open.</summary>
    public Action Refresh { get; private set; } = static () => { };

    /// <summary>A click shows the item, and opens a box at once.</summary>
    void Listen(GameHost game, Item item, Action? opened, Func<IReadOnlyList<Item>, UnveilingOffer?>? offer)
    {
        var call = item.IsBox ? game.Ui.Text("OPEN", TextStyles.SmallButton with { Size = 24, Color = Palette.Gold, Outline = 3 }).At(8, 0).FromBottom(-4) : null;
        if (call is not null)
        {
            Widgets.Add(call);
            call.Visible = FindBox() is not null;
            Refresh = () =>
            {
                if (!call.Visible || FindBox() is not null) return;
                call.Visible = false;
                _about.Text = _about.Text.Replace(LookInside, "Opened.", StringComparison.Ordinal);
                Widgets.Add(game.Ui.IconImage("ui/check", 40).At(16, 0).FromBottom());
            };
        }
        var button = new Button(null)
        {
            Id = item.item_name,
            Tooltip = TextMarkup.Strip(ItemWindow.TellUse(game, item)),
            HorizontalAlignment = HorizontalAlignment.Stretch,
            VerticalAlignment = VerticalAlignment.Stretch,
        };
        Widgets.Add(game.Ui.Listen(button, () =>
        {
            if (FindBox() is not { } box) new ItemWindow(game, item).Open();
            else BoxOpening.Open(game, box, () =>
            {
                Refresh();
                opened?.Invoke();
            }, offer);
        }));

        Item? FindBox() => game.Session.items?.Find(one => one.item_id == item.item_id && one is { IsBox: true, amount: > 0 });
    }

    /// <summary>Reduces the height, for long lists.</summary>
    public void Flatten()
    {
        const float Smaller = .78f;
        (Height, Padding) = (Low, new Thickness(12, 2, 12, 6));
        foreach (var part in Widgets) (part.Scale, part.TransformOrigin, part.Left) = (new(Smaller), new(0, .5f), (int)(part.Left * Smaller));
    }

    /// <summary>All rewards of a battle, items first, each with an explanation if it is the player's first of that kind. Amounts below 1 are left out.</summary>
    /// <param name="opened">Called when the player has opened a box.</param>
    /// <param name="offer"><see cref="Unveiling.Offer"/></param>
    public static IEnumerable<ItemReward> Of(GameHost game, Reward rewards, Action? opened = null, Func<IReadOnlyList<Item>, UnveilingOffer?>? offer = null) =>
    [
        .. Things(rewards).Select(thing => new ItemReward(game, thing.Item, thing.Amount, opened, offer)),
        .. Coins(rewards).Select(coin => new ItemReward(game.Ui, coin.Icon, coin.Kind.Name, coin.Amount, TellOnce(game, coin.Kind))),
    ];

    /// <summary>All rewards of a battle, each with an explanation in a line of its own.</summary>
    /// <inheritdoc cref="Of" path="/param"/>
    public static IEnumerable<ItemReward> Explained(GameHost game, Reward rewards, Action? opened = null, Func<IReadOnlyList<Item>, UnveilingOffer?>? offer = null)
    {
        ItemReward[] all =
        [
            .. Coins(rewards).Select(coin => new ItemReward(game.Ui, coin.Icon, coin.Kind.Name, coin.Amount, coin.Kind)),
            .. Things(rewards).Select(thing => new ItemReward(game, thing.Item, thing.Amount, opened, offer, KindOf(thing.Item))),
        ];
        foreach (var kind in Coins(rewards).Select(static coin => coin.Kind).Concat(Things(rewards).Select(static thing => KindOf(thing.Item)))) TellOnce(game, kind);
        return all;
    }

    /// <summary>Groups equal items, because a battle can drop the same one twice.</summary>
    static IEnumerable<(Item Item, long Amount)> Things(Reward rewards) =>
        rewards.items.GroupBy(static item => item.item_id).Select(static same => (same.First(), same.Sum(static item => (long)(item.amount ?? 1))));

    static IEnumerable<(string Icon, Kind Kind, long Amount)> Coins(Reward rewards)
    {
        (string Icon, Kind Kind, double? Amount)[] all =
        [
            ("currency/0", new("GRIT", "Trains fighters in the GYM."), rewards.grit),
            ("currency/2", new("DV", "Pays for later levels."), rewards.dv),
            ("currency/1", new("QEL", "Buys goods and new fighters."), rewards.qel),
            ("exp", new("EXP for you", "Raises your own level."), rewards.user_exp),
            ("exp", new("FXP", "Experience for your fighters."), rewards.stage_reward),
        ];
        return all.Where(static coin => coin.Amount >= 1).Select(static coin => (coin.Icon, coin.Kind, (long)coin.Amount!));
    }

    /// <summary>A kind of reward, and what it is good for.</summary>
    sealed record Kind(string Name, string About);

    static Kind KindOf(Item item) =>
        item.item_id == Item.Ruby ? new("RUBY", "Pays for later levels.")
        : item.item_id == Item.SkipPass ? new("Skip pass", "Brings rewards without a fight.")
        : item.IsBox ? new("Box", LookInside)
        : item.IsArtifact || item.IsStone ? new("Gear", "Put it on a fighter.")
        : item.IsCombatItem ? new("Aid", "Give it to a fighter.")
        : new("Material", "For crafting new gear.");

    /// <summary>What a kind of reward is good for; empty once the player has been told.</summary>
    static string TellOnce(GameHost game, Kind kind)
    {
        var key = SavedKeys.RewardExplained(game.Session, kind.Name);
        if (game.Settings.GetInt(key) != 0) return "";
        game.Settings.SetInt(key, 1);
        return kind.About;
    }
}
