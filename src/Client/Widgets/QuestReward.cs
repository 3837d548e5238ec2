/*
 * Builds a square button once and fills it through SetData, so the same button can show one item
 * after another. Until the first call it holds an empty Item and has no picture set.
 */
using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>A reward of a quest, or an item that was just received. Clicking it shows its details.</summary>
sealed class QuestReward : Button
{
    public const int Size = 104, SmallSize = 84;

    readonly GameHost _game;
    readonly IconView _picture;
    readonly TextView _amount;

    public Item Item { get; private set; } = new();

    public QuestReward(GameHost game, bool isSmall = false) : base(null)
    {
        _game = game;
        var (ui, size) = (game.Ui, isSmall ? SmallSize : Size);
        // The picture leaves 40 pixels for the amount below it: 64 of 104, or 44 of 84.
        _picture = new IconView(ui, size - 40).At(0, isSmall ? 6 : 10).Centered();
        _amount = ui.Text("", TextStyles.Number with { Size = 26 }).Centered().FromBottom(isSmall ? 2 : 4);
        (Background, OverBackground, PressedBackground, Padding) = (ui.Frames.Inset, ui.Frames.OverCard, ui.Frames.Inset, new Thickness(0));
        Content = new Panel().Sized(size, size).With(_picture, _amount);
        this.Sized(size, size).Middle();
        // Item is read at the click, so the window shows what SetData stored last.
        ui.Listen(this, () => new ItemWindow(game, Item).Open());
    }

    public void SetData(Item item) => (Item, Id, Tooltip, _picture.Icon, _amount.Text) = (item, item.item_name, ItemWords.Explain(_game, item), $"item/{item.item_id}", $"x{item.amount:N0}");
}
