/*
 * Builds a row of reward tiles for one stage and, on request, a window with the full lists. The
 * constructor collects the repeatable rewards, those of a first victory and a possible event prize
 * into fields, then picks from them what the row shows. A click on the button for the rest builds
 * the window from the same fields, so it shows what was known when the panel was made. Both views
 * share one tile builder, and an amount of 0 runs through all of it as the mark for "one of
 * these".
 */
using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

/// <summary>The rewards of a stage: the best ones, and a button for all.</summary>
sealed class RewardsAhead : VerticalStackPanel
{
    const string OnlyOnce = "ONLY THE FIRST VICTORY";

    /// <summary>The number of letters for which there is room below a reward.</summary>
    const int LongestName = 10;

    /// <summary>With at least this many waves, players could expect rewards before the last one.</summary>
    const int ManyWaves = 5;

    readonly GameHost _game;

    /// <summary>The rewards of each victory. It brings only one of those with the amount 0.</summary>
    readonly List<(Item Item, int Amount)> _each;
    /// <summary>
    /// Empty once there is no first victory ahead, which is what HasFirst tests.
    /// </summary>
    readonly List<(Item Item, int Amount)> _first;
    readonly Quest? _prize;
    readonly int _waves;

    /// <summary>
    /// The stage gives the repeatable rewards and the wave count, while the id finds the first
    /// victory's rewards and the event prize. The lists must be filled before FindBest runs,
    /// because it reads them.
    /// </summary>
    public RewardsAhead(GameHost game, BaseStage stage, string id)
    {
        (_game, Spacing) = (game, 8);
        _each = [.. Of(stage)];
        _first = FirstVictory.Ahead(game, id).ConvertAll(static item => (item, item.amount ?? 0));
        _waves = stage.eventBlockList.Count;

        var ui = game.Ui;
        _prize = EventPrize.Of(game, id);
        // An event prize takes the whole row, so no single rewards are picked beside it.
        var best = _prize is null ? FindBest().ToList() : [];
        var row = new HorizontalStackPanel { Spacing = 20 };
        if (_prize is not null) row.Widgets.Add(EventPrize.Sign(game, _prize, wraps: 380, isLarge: true).Middle());
        foreach (var (item, amount) in best)
        {
            var name = ItemWords.NameOf(item);
            var sign = ui.Text(name, TextStyles.Small with { Color = Palette.Paper }, wraps: name.Length > LongestName ? 140 : null);
            row.Widgets.Add(new HorizontalStackPanel { Spacing = 10 }.With(Tile(item, amount), sign.Middle()));
        }
        // All rewards with amount 0 count as one, because a victory brings one of them. With 2
        // first rewards, 2 fixed ones, 3 alternatives and 2 tiles already shown, this gives 2 + 2
        // + 1 - 2 = 3. The event prize isn't counted.
        var more = _first.Count + _each.Count(static reward => reward.Amount > 0) + (_each.Exists(static reward => reward.Amount == 0) ? 1 : 0) - best.Count;
        if (more > 0)
        {
            var button = ui.Button(ui.Text($"AND {more} MORE", TextStyles.SmallButton with { Size = 24 }), Open, ButtonRole.Quiet).Sized(170, 60).Middle();
            button.Id = "MORE REWARDS";
            row.Widgets.Add(button);
        }
        // The gold title needs tiles that come from the first victory, so beside an event prize
        // the usual title stays.
        this.With(best.Count > 0 && HasFirst ? ui.Text(OnlyOnce, TextStyles.Small with { Color = Palette.Gold }) : ui.Text(TitleOr("REWARDS"), TextStyles.Small), row);
    }

    /// <summary>Whether the first victory is still ahead, which brings more than the others.</summary>
    public bool HasFirst => _first.Count > 0;

    static IEnumerable<(Item Item, int Amount)> Of(BaseStage stage)
    {
        // A currency of 0 is left out here, since an entry with 0 would be taken for one of the
        // alternatives below.
        if (stage.dvReward > 0) yield return (MasterItemData.Find(Item.Dv)!, stage.dvReward);
        if (stage.qelReward > 0) yield return (MasterItemData.Find(Item.Qel)!, stage.qelReward);
        if (stage.gritReward > 0) yield return (MasterItemData.Find(Item.Grit)!, stage.gritReward);
        // Ids without master data are skipped. The alternatives come last and side by side, which
        // Row needs to put "or" between them.
        foreach (var id in stage.itemRewards)
            if (MasterItemData.Find(id) is { } item) yield return (item, 0);
    }

    /// <summary>Money, and before the first victory the gift that the map shows as well.</summary>
    IEnumerable<(Item Item, int Amount)> FindBest()
    {
        var gift = _first.Where(static reward => FirstVictory.IsGift(reward.Item)).Take(1);
        // While a first victory is ahead, money comes from its list alone, even if that holds
        // none.
        var money = (HasFirst ? _first : _each).Where(static reward => reward.Item.item_id == Item.Qel);
        return gift.Concat(money);
    }

    /// <summary>
    /// With 4 waves the usual title stays; with 5 it becomes "REWARDS FOR ALL 5 WAVES".
    /// </summary>
    string TitleOr(string usual) => _waves < ManyWaves ? usual : $"REWARDS FOR ALL {_waves} WAVES";

    void Open()
    {
        const int wide = 820;
        var ui = _game.Ui;
        List<Widget> rows = [Row(TitleOr("EVERY VICTORY"), Palette.Muted, _each)];
        if (HasFirst) rows.Add(Row(OnlyOnce, Palette.Gold, _first));
        if (_prize is not null) rows.Add(Row("THE PRIZE", Palette.Gold, [.. _prize.GetRewards().Select(static thing => (thing, thing.amount ?? 0))]));
        _game.Screen.Open(ui.Window("REWARDS", wide, [.. rows, ui.Button("CLOSE", () => _game.Screen.CloseTop(), ButtonRole.Primary, 320, 84).Centered()]));
    }

    VerticalStackPanel Row(string title, Color color, List<(Item Item, int Amount)> rewards)
    {
        var ui = _game.Ui;
        var cells = new HorizontalStackPanel { Spacing = 14 };
        foreach (var (index, (item, amount)) in rewards.Index())
        {
            // Looks at the entry before, so amounts of 50, 0, 0 give a single "or", between the
            // last two.
            if (amount == 0 && index > 0 && rewards[index - 1].Amount == 0) cells.Widgets.Add(ui.Text("or", TextStyles.Small).At(0, 36));
            var name = ItemWords.NameOf(item);
            // Keeps the last word of a long name: "Iron Long Sword" has 15 characters and becomes
            // "Sword".
            if (name.Length > LongestName) name = name.Split(' ')[^1];
            var sign = ui.Text(char.ToUpperInvariant(name[0]) + name[1..], TextStyles.Small with { Size = 24, Color = Palette.Paper });
            cells.Widgets.Add(new VerticalStackPanel().With(Tile(item, amount).Centered(), sign.Centered()));
        }
        return new VerticalStackPanel { Spacing = 12 }.With(ui.Text(title, TextStyles.Small with { Color = color }), cells);
    }

    /// <summary>A reward, with its use in the tooltip, and its details after a click.</summary>
    Button Tile(Item item, int amount)
    {
        const int size = 80;
        var ui = _game.Ui;
        var content = new Panel().Sized(size, size).With(ui.IconImage($"item/{item.item_id}", size));
        if (amount > 0) content.Widgets.Add(ui.Text(amount.ToString(), TextStyles.Number with { Size = 30, Outline = 3 }).FromRight().FromBottom(-6));
        // The window gets null rather than 0, so that an alternative isn't passed on as an amount
        // of zero.
        var tile = ui.Tile(content, () => new ItemWindow(_game, item) { Amount = amount > 0 ? amount : null }.Open());
        (tile.Id, tile.Padding, tile.Tooltip) = (item.item_name, new Thickness(8), $"{ItemWords.NameOf(item)}: {ItemWords.TellUseBriefly(_game, item)}");
        return tile;
    }
}
