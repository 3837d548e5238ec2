/*
 * Stacks a thumbnail above its item's name and gives both the same press callback; SetItemData
 * fills the two together.
 */
using Dorvane.Rules.Records;

namespace Dorvane.Client.Roster;

/// <summary>An item with its name below, for lists with many similar items.</summary>
sealed class NamedThumbnail : Panel
{
    /// <summary>
    /// The name starts 4 below the thumbnail, so 58 of these 62 are left for it.
    /// </summary>
    public const int High = ItemThumbnail.Size + 62;

    readonly TextView _name;

    public NamedThumbnail(GameHost game, Action<Item> press)
    {
        (Width, Height) = (ItemThumbnail.Size, High);
        Cell = new(game, press);
        _name = game.Ui.Text("", TextStyles.Small with { Size = 24 }, TextAlign.Center, ItemThumbnail.Size);
        // Looks the item up only when pressed, so the name follows a later SetItemData.
        this.With(Cell.At(0, 0), game.Ui.Spot(_name, () => press(Cell.Item!)).At(0, ItemThumbnail.Size + 4).Centered());
    }

    public ItemThumbnail Cell { get; }

    public void SetItemData(Item item)
    {
        Cell.SetItemData(item);
        _name.Text = item.item_name;
    }
}
