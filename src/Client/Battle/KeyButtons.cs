/*
 * Builds a battle button that shows its caption and a key's name side by side; the key is only
 * displayed, and nothing here listens for it.
 */
using Myra.Graphics2D;

namespace Dorvane.Client.Battle;

static class KeyButtons
{
    /// <summary>A button that says which key does the same.</summary>
    public static (Button Button, TextView Label) KeyButton(this Ui ui, string text, string key, Action onClick, ButtonRole role, int width, int height)
    {
        var label = ui.Text(text, TextStyles.Button);
        var button = ui.Button(new HorizontalStackPanel { Spacing = 9 }.With(label, ui.Text(key, TextStyles.Small with { Color = Palette.Paper, Outline = 2 }).Middle()), onClick, role).Sized(width, height);
        (button.Id, button.Padding) = (text, new Thickness(4, 2, 4, 10));
        // A later change to the label's text leaves the button's Id at the first caption.
        return (button, label);
    }
}
