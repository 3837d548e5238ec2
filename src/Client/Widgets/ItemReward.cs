using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>One thing that the player has earned or bought.</summary>
public sealed class ItemReward : Panel
{
    public const int Wide = 330, High = 116;

    public ItemReward(Ui ui, string icon, string name, long amount)
    {
        (Width, Height, Background, Padding) = (Wide, High, ui.Frames.Card, new Thickness(12, 10, 12, 10));
        this.With(ui.IconImage(icon, 84).Middle(), ui.Text($"x{amount:N0}\n<size=24><color=quiet>{name}", TextStyles.Number with { Size = 42 }).At(102, 0).Middle());
    }

    /// <summary>A thing. Pressed, it tells what it is good for.</summary>
    public ItemReward(GameHost game, Item item) : this(game.Ui, $"item/{item.item_id}", item.item_name, item.amount ?? 1) =>
        Widgets.Add(game.Ui.Listen(new Button(null) { Id = item.item_name }.Sized(Wide - 24, High - 20), () => new ItemWindow(game, item).Open()));

    /// <summary>A fighter who joins the player. Pressed, it tells who that is.</summary>
    public ItemReward(GameHost game, Fighter fighter)
    {
        (Width, Height, Background, Padding) = (Wide, High, game.Ui.Frames.Card, new Thickness(12, 10, 12, 10));
        this.With(new CardView(game, fighter, 90).Middle(),
            game.Ui.Text($"{TextMarkup.Plain(fighter.name)}\n<size=24><color=quiet>{fighter.class_name}", TextStyles.Subtitle).At(102, 0).Middle(),
            game.Ui.Listen(new Button(null) { Id = fighter.name }.Sized(Wide - 24, High - 20), () => FighterDetail.Of(game, fighter, [fighter]).Open()));
    }

    /// <summary>All of a battle's rewards, things first. Parts of a coin are not shown.</summary>
    public static IEnumerable<ItemReward> Of(GameHost game, Reward rewards)
    {
        foreach (var item in rewards.items) yield return new(game, item);
        (string Icon, string Name, double? Amount)[] rest =
            [("currency/0", "GRIT", rewards.grit), ("currency/2", "DV", rewards.dv), ("currency/1", "QEL", rewards.qel), ("exp", "EXP for you", rewards.user_exp), ("exp", "FXP", rewards.stage_reward)];
        foreach (var (icon, name, amount) in rest)
            if (amount > 0) yield return new(game.Ui, icon, name, (long)amount);
    }
}
