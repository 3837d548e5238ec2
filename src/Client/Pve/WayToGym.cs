using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

/// <summary>A step that makes a fighter stronger at once, and where it is taken.</summary>
static class WayToGym
{
    /// <param name="ui">The game's widgets.</param>
    /// <param name="fighter">Who can reach the next level now.</param>
    /// <param name="onClick">Leads there.</param>
    public static Button Create(Ui ui, Fighter fighter, Action onClick) => Create(ui, "milestone/tiger", fighter, $"can reach level {fighter.level + 1} in the GYM", "GYM", onClick);

    /// <param name="ui">The game's widgets.</param>
    /// <param name="icon">Its name among the icons.</param>
    /// <param name="fighter">Who gets stronger.</param>
    /// <param name="what">The rest of the sentence that begins with the fighter.</param>
    /// <param name="id">Of the button.</param>
    /// <param name="onClick">Leads there.</param>
    public static Button Create(Ui ui, string icon, Fighter fighter, string what, string id, Action onClick)
    {
        var words = new HorizontalStackPanel { Spacing = 14 }.With(ui.IconImage(icon, 44).Middle(),
            ui.Text($"<color=gold>{TextMarkup.Plain(fighter.name)}</color> {what}", TextStyles.SmallButton).Middle(), ui.IconImage("ui/go", 36).Middle());
        var button = ui.Button(words, onClick, ButtonRole.Quiet);
        (button.Id, button.Height, button.Padding) = (id, 72, new Thickness(24, 2, 24, 8));
        return button;
    }
}
