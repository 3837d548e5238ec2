using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>A reward that the player has earned or bought.</summary>
public sealed class ItemReward : Panel
{
    public const int Wide = 330, High = 116;

    const int LineHigh = 66, Low = 86;

    public ItemReward(Ui ui, string icon, string name, long amount)
    {
        (Width, Height, Background, Padding) = (Wide, High, ui.Frames.Card, new Thickness(12, 10, 12, 10));
        this.With(ui.IconImage(icon, 84).Middle(), ui.Text($"x{amount:N0}\n<size=24><color=quiet>{name}", TextStyles.Number with { Size = 42 }).At(102, 0).Middle());
    }

    ItemReward(GameHost game, Item item, long amount, Action? opened) : this(game.Ui, $"item/{item.item_id}", item.item_name, amount) => Listen(game, item, opened);

    /// <summary>A single line with an explanation, for players who see this reward for the first time.</summary>
    ItemReward(Ui ui, string icon, string name, long amount, string about)
    {
        (Height, Background, Padding) = (LineHigh, ui.Frames.Card, new Thickness(14, 4, 12, 6));
        this.With(ui.IconImage(icon, 52).Middle(), ui.Text($"x{amount:N0}", TextStyles.Number with { Size = 34 }).At(68, 0).Middle(),
            ui.Text($"{name}: <color=quiet>{about}", TextStyles.Small with { Color = Palette.Paper, Size = 27 }).At(154, 0).Middle());
    }

    /// <summary>The same for an item.</summary>
    ItemReward(GameHost game, Item item, long amount, Action? opened, string about) : this(game.Ui, $"item/{item.item_id}", item.item_name, amount, about) => Listen(game, item, opened);

    /// <summary>A click shows the item. If it is a box, it can be opened there.</summary>
    void Listen(GameHost game, Item item, Action? opened)
    {
        var button = new Button(null)
        {
            Id = item.item_name,
            Tooltip = TextMarkup.Strip(ItemWindow.TellUse(game, item)),
            HorizontalAlignment = HorizontalAlignment.Stretch,
            VerticalAlignment = VerticalAlignment.Stretch,
        };
        Widgets.Add(game.Ui.Listen(button, () =>
        {
            var box = game.Session.items?.Find(one => one.item_id == item.item_id && one is { IsBox: true, amount: > 0 });
            var window = new ItemWindow(game, box ?? item);
            if (box is not null) window.AskToOpen(game, box, () => opened?.Invoke());
            window.Open();
        }));
    }

    /// <summary>Reduces the height, for long lists.</summary>
    public void Flatten()
    {
        const float Smaller = .78f;
        (Height, Padding) = (Low, new Thickness(12, 2, 12, 6));
        foreach (var part in Widgets) (part.Scale, part.TransformOrigin, part.Left) = (new(Smaller), new(0, .5f), (int)(part.Left * Smaller));
    }

    /// <summary>All rewards of a battle, items first. Amounts below 1 are left out.</summary>
    /// <param name="opened">Called when the player has opened a box.</param>
    public static IEnumerable<ItemReward> Of(GameHost game, Reward rewards, Action? opened = null) =>
        [.. Things(rewards).Select(thing => new ItemReward(game, thing.Item, thing.Amount, opened)), .. Coins(rewards).Select(coin => new ItemReward(game.Ui, coin.Icon, coin.Name, coin.Amount))];

    /// <summary>All rewards of a battle, each with an explanation.</summary>
    /// <inheritdoc cref="Of" path="/param"/>
    public static IEnumerable<ItemReward> Explained(GameHost game, Reward rewards, Action? opened = null) =>
    [
        .. Coins(rewards).Select(coin => new ItemReward(game.Ui, coin.Icon, coin.Name, coin.Amount, coin.About)),
        .. Things(rewards).Select(thing => new ItemReward(game, thing.Item, thing.Amount, opened, thing.Item.IsBox ? "Click it to look inside." : "Waits in your bag.")),
    ];

    /// <summary>Groups equal items, because a battle can drop the same one twice.</summary>
    static IEnumerable<(Item Item, long Amount)> Things(Reward rewards) =>
        rewards.items.GroupBy(static item => item.item_id).Select(static same => (same.First(), same.Sum(static item => (long)(item.amount ?? 1))));

    static IEnumerable<(string Icon, string Name, long Amount, string About)> Coins(Reward rewards)
    {
        (string Icon, string Name, double? Amount, string About)[] all =
        [
            ("currency/0", "GRIT", rewards.grit, "Makes your fighters stronger in the GYM."),
            ("currency/2", "DV", rewards.dv, "Pays for their next levels."),
            ("currency/1", "QEL", rewards.qel, "Buys goods and new fighters."),
            ("exp", "EXP for you", rewards.user_exp, "Raises your own level."),
            ("exp", "FXP", rewards.stage_reward, "Experience for your fighters."),
        ];
        return all.Where(static coin => coin.Amount >= 1).Select(static coin => (coin.Icon, coin.Name, (long)coin.Amount!, coin.About));
    }
}
