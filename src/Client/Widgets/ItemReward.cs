using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using DV;
using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>A reward that the player has earned: its picture, the amount and the name. In a line, it also says what it is good for. Pointing at it tells more.</summary>
public sealed class ItemReward : Panel
{
    public const int High = 188;

    /// <summary>The height without the name.</summary>
    const int Low = 130;

    const int LineHigh = 66, LinePicture = 48, LineText = 142, NameWide = 138;

    /// <summary>The height of a small tile, the size of its picture and the least space beside its name, the largest picture of a poster, the space beside it, its least usual height, and how many posters there can be.</summary>
    const int SmallPicture = 60, SmallEdge = 2, LargestPicture = 150, PosterGap = 26, LowPoster = 110, MostPosters = 2;

    /// <summary>The number of rewards that are explained at once, posters included, which need the room.</summary>
    const int MostExplained = 3;

    /// <inheritdoc cref="SmallPicture"/>
    public const int SmallHigh = 164;

    /// <summary>Shows the item, and that a box can be opened or is open.</summary>
    readonly Panel _picture;

    readonly ItemKind _kind;

    /// <summary>The name; in a line also what it is good for.</summary>
    readonly TextView _name;

    /// <summary>What it is good for. Only a poster has room for that.</summary>
    readonly TextView? _about;

    ItemReward(Ui ui, string icon, string name, long amount, ItemKind kind, RewardShape shape)
    {
        (_kind, Shape, Background, Height) = (kind, shape, ui.Frames.Card, shape switch { RewardShape.Line => LineHigh, RewardShape.Small => SmallHigh, _ => High });
        var size = shape switch { RewardShape.Line => LinePicture, RewardShape.Small => SmallPicture, RewardShape.Poster => LargestPicture, _ => 80 };
        _picture = new Panel().Sized(size, size).With(ui.IconImage(icon, size));
        var count = ui.Text($"x{amount:N0}", TextStyles.Number);
        if (shape == RewardShape.Poster)
        {
            Padding = new Thickness(24, 0, 12, 4);
            _name = ui.Text(amount > 1 ? $"{name} x{amount:N0}" : name, TextStyles.Title with { Color = Palette.Gold });
            var words = new VerticalStackPanel { Spacing = 4 }.With(_name, _about = ui.Text(kind.About, TextStyles.Body with { Glyphs = ui.BuffGlyphs }, wraps: 0));
            Widgets.Add(new HorizontalStackPanel { Spacing = PosterGap }.Middle().With(_picture.Middle(), words.Middle()));
            return;
        }
        if (shape == RewardShape.Line)
        {
            Padding = new Thickness(14, 0, 12, 2);
            _name = ui.Text(name, TextStyles.Small with { Color = Palette.Paper });
            this.With(_picture.Middle(), count.At(LinePicture + 10, 0).Middle(), _name.At(LineText, 0).Middle());
            return;
        }
        _name = ui.Text(name, TextStyles.Small with { Color = Palette.Paper, Size = 24 }, TextAlign.Center, NameWide);
        Widgets.Add(new VerticalStackPanel().Centered().Middle().With(_picture.Centered(), count.Centered(), _name));
    }

    ItemReward(GameHost game, Item item, long amount, Action? opened, Func<IReadOnlyList<Item>, UnveilingOffer?>? offer, RewardShape shape)
        : this(game.Ui, $"item/{item.item_id}", item.item_name, amount, ItemWords.KindOf(game, item, tellsEffect: shape == RewardShape.Poster), shape)
    {
        ItemId = item.item_id;
        Listen(game, item, amount, opened, offer);
    }

    public RewardShape Shape { get; }

    public int ItemId { get; private init; }

    /// <summary>Marks a box as open once it is, or once the player has none left.</summary>
    public Action Refresh { get; private set; } = static () => { };

    /// <summary>A click shows the item, and opens a box at once. Several boxes are opened together.</summary>
    void Listen(GameHost game, Item item, long amount, Action? opened, Func<IReadOnlyList<Item>, UnveilingOffer?>? offer)
    {
        var isOpen = false;
        if (item.IsBox)
        {
            var call = game.Ui.Text("OPEN", TextStyles.SmallButton with { Size = 24, Color = Palette.Gold, Outline = 3 }).Centered().FromBottom(Shape == RewardShape.Line ? -8 : 6);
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
    public void TellContent(GameHost game, IReadOnlyList<Item> things)
    {
        if (_about is null) return;
        _about.Text = string.Join(", ", things.Select(thing => ItemWords.Count(game, thing)));
        FitAbout();
    }

    /// <summary>Long words in a low poster are smaller.</summary>
    void FitAbout()
    {
        if (_about is not null && _name.Style.Size + _about.Measure(Canvas.Bounds.Size).Y > Height - 30) _about.Style = _about.Style with { Size = 24 };
    }

    /// <summary>Leaves the name to the hint, if there are very many rewards.</summary>
    public void Flatten() => (Height, _name.Visible) = (Low, false);

    /// <summary>Says in a line what the reward is good for, as far as there is room beside a long name.</summary>
    public void Explain(int wide, int high)
    {
        (Width, Height) = (wide, Math.Min(LineHigh, high));
        var room = wide - LineText - 30;
        var text = $"{_name.Text}: <color=quiet>{_kind.About}";
        foreach (var style in (TextStyle[])[_name.Style, _name.Style with { Size = 24 }])
        {
            if (new TextLayout(text, style).Size.X > room) continue;
            (_name.Text, _name.Style) = (text, style);
            return;
        }
    }

    /// <summary>Gives a poster all the room there is. A low one has a smaller name, and its small picture leaves more of the width to the words.</summary>
    public void Fit(int wide, int high)
    {
        (Width, Height) = (wide, high);
        if (high < LowPoster) _name.Style = _name.Style with { Size = TextStyles.Subtitle.Size };
        var picture = Math.Min(LargestPicture, high - 20);
        ResizePicture(picture);
        if (_about is null) return;
        _about.Width = wide - Padding.Width - picture - PosterGap - 10;
        FitAbout();
    }

    /// <summary>Makes a tile as wide as there is room. In a small one, the picture makes room for a name of two lines.</summary>
    public void Widen(int wide)
    {
        Width = wide;
        if (Shape != RewardShape.Small) return;
        _name.Width = wide - 2 * SmallEdge;
        if (_name.Measure(Canvas.Bounds.Size).Y > 1.5f * _name.Style.Size) ResizePicture(SmallPicture - 16);
    }

    void ResizePicture(int size)
    {
        _picture.Sized(size, size);
        foreach (var part in _picture.Widgets.OfType<IconView>()) part.Sized(size, size);
    }

    /// <summary>All rewards of a battle, items first. Amounts below 1 are left out. Each is a line that explains it, unless there are too many.</summary>
    /// <param name="mostLines">For how many of them there is room.</param>
    /// <param name="opened">Called when the player has opened a box.</param>
    /// <param name="offer"><see cref="Unveiling.Offer"/></param>
    public static List<ItemReward> Of(GameHost game, Reward rewards, int mostLines, Action? opened = null, Func<IReadOnlyList<Item>, UnveilingOffer?>? offer = null)
    {
        var (things, coins) = (Things(rewards).ToList(), Coins(game, rewards).ToList());
        var shape = things.Count + coins.Count <= mostLines ? RewardShape.Line : RewardShape.Tile;
        return
        [
            .. things.Select(thing => new ItemReward(game, thing.Item, thing.Amount, opened, offer, shape)),
            .. coins.Select(coin => Coin(game, coin, shape)),
        ];
    }

    /// <summary>The same for a stage: what the player is about to use is large, and all else small. What comes for the first time has a line that says what it is good for.</summary>
    /// <inheritdoc cref="Of"/>
    public static List<ItemReward> OfStage(GameHost game, Reward rewards, Action? opened = null, Func<IReadOnlyList<Item>, UnveilingOffer?>? offer = null)
    {
        var (things, lines) = (Things(rewards).ToList(), 0);
        var used = things.Where(static thing => thing.Item is { IsBox: true } or { IsArtifact: true } or { IsStone: true }).Take(MostPosters).ToList();
        var posters = used.Select(thing => new ItemReward(game, thing.Item, thing.Amount, opened, offer, RewardShape.Poster));
        // Without anything to open or to put on, the next step is the gym.
        var coins = Coins(game, rewards).Select(coin => Coin(game, coin, used.Count == 0 && coin.Id == Item.Grit ? RewardShape.Poster : ShapeOf(coin.Kind)));
        var others = things.Except(used).Select(thing => new ItemReward(game, thing.Item, thing.Amount, opened, offer, ShapeOf(ItemWords.KindOf(game, thing.Item))));
        return [.. posters, .. coins.Concat(others).OrderByDescending(static reward => reward.Shape)];

        RewardShape ShapeOf(ItemKind kind)
        {
            var key = SavedKeys.RewardExplained(game.Session, kind.Name);
            // A new computer doesn't know what a player has read long ago.
            var isKnown = game.Settings.GetInt(key) > 0 || game.Session.userStageIndex >= StagePlace.StagesBeforeHard;
            if (isKnown || lines >= MostExplained - used.Count) return RewardShape.Small;
            game.Settings.SetInt(key, 1);
            lines++;
            return RewardShape.Line;
        }
    }

    static ItemReward Coin(GameHost game, (int Id, string Icon, ItemKind Kind, long Amount) coin, RewardShape shape) =>
        new(game.Ui, coin.Icon, coin.Kind.Name, coin.Amount, coin.Kind, shape) { ItemId = coin.Id, Tooltip = $"{coin.Kind.Name}: {Balance.Of(coin.Id)?.Use ?? coin.Kind.About}" };

    /// <summary>Groups equal items, because a battle can drop the same one twice.</summary>
    static IEnumerable<(Item Item, long Amount)> Things(Reward rewards) =>
        rewards.items.GroupBy(static item => item.item_id).Select(static same => (same.First(), same.Sum(static item => (long)(item.amount ?? 1))));

    static IEnumerable<(int Id, string Icon, ItemKind Kind, long Amount)> Coins(GameHost game, Reward rewards)
    {
        (int Id, string Icon, ItemKind Kind, double? Amount)[] all =
        [
            Money(Item.Grit, rewards.grit), Money(Item.Dv, rewards.dv), Money(Item.Qel, rewards.qel),
            (Item.Experience, "exp", new("EXP for you", "Raises your own level."), rewards.user_exp),
            (Item.Fxp, "exp", new("FXP", "Experience for your fighters."), rewards.stage_reward),
            (0, "currency/3", new("TOKEN", "For the arena's shop."), rewards.rewards_point),
        ];
        return all.Where(static coin => coin.Amount >= 1).Select(static coin => (coin.Id, coin.Icon, coin.Kind, (long)coin.Amount!));

        (int, string, ItemKind, double?) Money(int id, double? amount) => (id, Balance.Of(id)!.Icon, ItemWords.CurrencyOf(game, id)!, amount);
    }
}
