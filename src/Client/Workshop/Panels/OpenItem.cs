using Dorvane.Rules.Records;

namespace Dorvane.Client.Workshop.Panels;

/// <summary>An item that can be opened. It disappears a second after the click, and then <c>onOpen</c> is called.</summary>
sealed class OpenItem : Panel
{
    const float OpeningTime = 1;

    public OpenItem(GameHost game, Item item, Action onOpen, int width, int height)
    {
        var ui = game.Ui;
        (Background, Padding) = (ui.Frames.Panel, new(18));
        this.Sized(width, height);
        Button open = null!;
        open = ui.Button("OPEN", () =>
        {
            open.Enabled = false;
            game.Scenes.Current!.Clock.After(this, OpeningTime, () =>
            {
                RemoveFromParent();
                onOpen();
            });
        }, ButtonRole.Primary, width - 36, 64).FromBottom();
        this.With(ui.Text("OpenItem", TextStyles.SmallButton), ui.IconImage($"item/{item.item_id}", 110).At(0, 34).Centered(), open);
    }
}
