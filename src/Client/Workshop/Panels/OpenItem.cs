using Dorvane.Rules.Records;

namespace Dorvane.Client.Workshop.Panels;

/// <summary>A thing that waits to be opened. It goes a second after the button, and then whoever has shown it goes on.</summary>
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
