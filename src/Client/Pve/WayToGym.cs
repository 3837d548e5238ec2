using Dorvane.Rules.Records;
using Myra.Graphics2D;

namespace Dorvane.Client.Pve;

/// <summary>What the GRIT of the battles is good for, and where.</summary>
static class WayToGym
{
    /// <param name="ui">The game's widgets.</param>
    /// <param name="fighter">Who can reach the next level now.</param>
    /// <param name="onClick">Leads there.</param>
    public static Button Create(Ui ui, Fighter fighter, Action onClick)
    {
        var words = new HorizontalStackPanel { Spacing = 14 }.With(ui.IconImage("milestone/tiger", 44).Middle(),
            ui.Text($"<color=gold>{TextMarkup.Plain(fighter.name)}</color> can reach level {fighter.level + 1} in the GYM", TextStyles.SmallButton).Middle(), ui.IconImage("ui/go", 36).Middle());
        var button = ui.Button(words, onClick, ButtonRole.Quiet);
        (button.Id, button.Height, button.Padding) = ("GYM", 72, new Thickness(24, 2, 24, 8));
        return button;
    }
}
