using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>A reward that the player has earned, with a line about its use, or a poster for something that can be used at once. Pointing at it tells more.</summary>
public sealed class ItemReward : Panel
{
    const int LinePicture = 44, LineText = 142, LeastTile = 90, LargestPicture = 150, PosterGap = 26, LowPoster = 110, MostPosters = 2;

    /// <summary>Shows the item, and that a box can be opened or is open.</summary>
    readonly Panel _picture;

    readonly TextView _name;

    /// <summary>The amount in a line, and the words beside it.</summary>
    readonly TextView? _amount;
    readonly Panel _words = new();

    /// <summary>What it is good for. In a line, it is left out where there is no room for it.</summary>
    readonly TextView _about;

    ItemReward(Ui ui, string icon, string name, long amount, string about, bool isPoster)
    {
        (Background, IsPoster) = (ui.Frames.Card, isPoster);
        var size = isPoster ? LargestPicture : LinePicture;
        _picture = new Panel().Sized(size, size).With(ui.IconImage(icon, size));
        _about = ui.Text(about, TextStyles.Body with { Glyphs = ui.BuffGlyphs }, wraps: isPoster ? 0 : null);
        if (isPoster)
        {
            Padding = new Thickness(24, 0, 12, 4);
            _name = ui.Text(amount > 1 ? $"{name} x{amount:N0}" : name, TextStyles.Title with { Color = Palette.Gold });
            Widgets.Add(new HorizontalStackPanel { Spacing = PosterGap }.Middle().With(_picture.Middle(), new VerticalStackPanel { Spacing = 4 }.Middle().With(_name, _about)));
            return;
        }
        Padding = new Thickness(14, 0, 12, 2);
        _name = ui.Text(name, TextStyles.Small with { Color = Palette.Paper });
        _about.Style = TextStyles.Small with { Size = 24 };
        _amount = ui.Text($"x{amount:N0}", TextStyles.Number with { Size = 30 }).At(LinePicture + 10, 0).Middle();
        this.With(_picture.Middle(), _amount, _words.At(LineText, 0).Middle().With(new HorizontalStackPanel { Spacing = 14 }.With(_name, _about.Middle())));
    }

    ItemReward(GameHost game, Item item, long amount, bool isPoster, Action? opened, Func<IReadOnlyList<Item>, UnveilingOffer?>? offer)
        : this(game.Ui, $"item/{item.item_id}", item.item_name, amount, isPoster ? ItemWords.TellUseBriefly(game, item) : ItemWords.TellKind(game, item), isPoster)
    {
        ItemId = item.item_id;
        Listen(game, item, amount, opened, offer);
    }

    public bool IsPoster { get; }

    public int ItemId { get; private init; }

    /// <summary>Marks a box as open once it is, or once the player has none left.</summary>
    public Action Refresh { get; private set; } = static () => { };

    /// <summary>A click shows the item, and opens a box at once. Several boxes are opened together.</summary>
    void Listen(GameHost game, Item item, long amount, Action? opened, Func<IReadOnlyList<Item>, UnveilingOffer?>? offer)
    {
        var isOpen = false;
        if (item.IsBox)
        {
            var call = game.Ui.Text("OPEN", TextStyles.SmallButton with { Size = 24, Color = Palette.Gold, Outline = 3 }).Centered().FromBottom(IsPoster ? 6 : -8);
            _picture.Widgets.Add(call);
            call.Visible = FindBox() is not null;
            Refresh = () =>
            {
                if (!call.Visible || FindBox() is not null) return;
                call.Visible = false;
                _picture.Widgets.Add(game.Ui.IconImage("ui/check", 40).FromRight(-8).FromBottom(-8));
            };
        }
        var button = new Button(null)
        {
            Id = item.item_name,
            Tooltip = ItemWords.Explain(game, item),
            HorizontalAlignment = HorizontalAlignment.Stretch,
            VerticalAlignment = VerticalAlignment.Stretch,
        };
        Widgets.Add(game.Ui.Listen(button, () =>
        {
            if (FindBox() is not { } box)
            {
                if (item.IsBox) game.Popups.ShowNotice("You have opened this. The contents are yours.");
                else new ItemWindow(game, item).Open();
            }
            else BoxOpening.Open(game, box, () =>
            {
                isOpen = true;
                Refresh();
                opened?.Invoke();
            }, offer, amount);
        }));

        Item? FindBox() => isOpen ? null : game.Session.items?.Find(one => one.item_id == item.item_id && one is { IsBox: true, amount: > 0 });
    }

    /// <summary>Says what was in a box, in place of what could be in it.</summary>
    public void TellContent(IReadOnlyList<Item> things)
    {
        _about.Text = string.Join(", ", things.OrderByDescending(static thing => thing.rarity).Select(ItemWords.Count));
        FitAbout();
    }

    /// <summary>Long words in a low poster are smaller.</summary>
    void FitAbout()
    {
        if (_name.Style.Size + _about.Measure(Canvas.Bounds.Size).Y > Height - 30) _about.Style = _about.Style with { Size = 24 };
    }

    public void Fit(int wide, int high)
    {
        (Width, Height) = (wide, high);
        if (!IsPoster)
        {
            if (high >= LeastTile) FitTile(wide, high);
            else _about.Visible = LineText + _name.Measure(Canvas.Bounds.Size).X + _about.Measure(Canvas.Bounds.Size).X + 40 <= wide;
            return;
        }
        // A low poster has a smaller name, and its small picture leaves more of the width to the words.
        if (high < LowPoster) _name.Style = _name.Style with { Size = TextStyles.Subtitle.Size };
        var picture = Math.Min(LargestPicture, high - 20);
        SizePicture(picture);
        _about.Width = wide - Padding.Width - picture - PosterGap - 10;
        FitAbout();
    }

    /// <summary>A high line has a large picture, with the name below the amount.</summary>
    void FitTile(int wide, int high)
    {
        const int half = 20;
        var picture = Math.Min(LargestPicture * 3 / 4, high - 24);
        SizePicture(picture);
        var left = picture + 18;
        _amount!.Style = _amount.Style with { Size = 42 };
        (_amount.Left, _amount.Top, _words.Left, _words.Top) = (left, -half, left, half);
        (_about.Visible, _name.Style) = (false, _name.Style with { Size = 24 });
        var room = wide - Padding.Width - left;
        if (_name.Measure(Canvas.Bounds.Size).X > room) (_name.Wraps, _name.Width) = (true, room);
    }

    void SizePicture(int size)
    {
        _picture.Sized(size, size);
        foreach (var part in _picture.Widgets.OfType<IconView>()) part.Sized(size, size);
    }

    /// <summary>All rewards of a battle, items first. Amounts below 1 are left out.</summary>
    /// <param name="mostPosters">For how many things that can be used at once there is room.</param>
    /// <param name="opened">Called when the player has opened a box.</param>
    /// <param name="offer"><see cref="Unveiling.Offer"/></param>
    public static List<ItemReward> Of(GameHost game, Reward rewards, int mostPosters = 0, Action? opened = null, Func<IReadOnlyList<Item>, UnveilingOffer?>? offer = null)
    {
        // A battle can drop the same thing twice.
        var things = rewards.items.GroupBy(static item => item.item_id).Select(static same => (Item: same.First(), Amount: same.Sum(static item => (long)(item.amount ?? 1)))).ToList();
        var used = things.Where(static thing => thing.Item is { IsBox: true } or { IsArtifact: true } or { IsStone: true }).Take(mostPosters).ToList();
        return
        [
            .. used.Select(thing => new ItemReward(game, thing.Item, thing.Amount, isPoster: true, opened, offer)),
            .. things.Except(used).Select(thing => new ItemReward(game, thing.Item, thing.Amount, isPoster: false, opened, offer)),
            .. Coins(game, rewards),
        ];
    }

    /// <summary>The same for a stage: what the player is about to use is large.</summary>
    /// <inheritdoc cref="Of"/>
    public static List<ItemReward> OfStage(GameHost game, Reward rewards, Action? opened = null, Func<IReadOnlyList<Item>, UnveilingOffer?>? offer = null) =>
        Of(game, rewards, MostPosters, opened, offer);

    static IEnumerable<ItemReward> Coins(GameHost game, Reward rewards)
    {
        (int Id, string Icon, string Name, string About, double? Amount)[] all =
        [
            Money(Item.Grit, rewards.grit), Money(Item.Dv, rewards.dv), Money(Item.Qel, rewards.qel),
            (Item.Experience, "exp", "EXP for you", "Raises your own level.", rewards.user_exp),
            (Item.Fxp, "exp", "FXP", "Experience for your fighters.", rewards.stage_reward),
            (0, "currency/3", "TOKEN", "For the arena's shop.", rewards.rewards_point),
        ];
        return all.Where(static coin => coin.Amount >= 1).Select(coin => new ItemReward(game.Ui, coin.Icon, coin.Name, (long)coin.Amount!, coin.About, isPoster: false)
        {
            ItemId = coin.Id,
            Tooltip = $"{coin.Name}: {Balance.Of(coin.Id)?.Use ?? coin.About}",
        });

        (int, string, string, string, double?) Money(int id, double? amount) => (id, Balance.Of(id)!.Icon, Balance.Of(id)!.Name, ItemWords.TellCurrency(game, id)!, amount);
    }
}
