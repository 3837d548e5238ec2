using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>A reward of a quest, or an item that was just received. Clicking it shows its details.</summary>
sealed class QuestReward : Button
{
    public const int Size = 104;

    readonly IconView _picture;
    readonly TextView _amount;

    public Item Item { get; private set; } = new();

    public QuestReward(GameHost game) : base(null)
    {
        var ui = game.Ui;
        _picture = new IconView(ui, 64).At(0, 10).Centered();
        _amount = ui.Text("", TextStyles.Number with { Size = 26 }).Centered().FromBottom(4);
        (Background, OverBackground, PressedBackground, Padding) = (ui.Frames.Inset, ui.Frames.OverCard, ui.Frames.Inset, new Thickness(0));
        Content = new Panel().Sized(Size, Size).With(_picture, _amount);
        this.Sized(Size, Size).Middle();
        ui.Listen(this, () => new ItemWindow(game, Item).Open());
    }

    public void SetData(Item item) => (Item, Id, _picture.Icon, _amount.Text) = (item, item.item_name, $"item/{item.item_id}", $"x{item.amount:N0}");
}
