using Myra.Graphics2D;

namespace Dorvane.Client.Widgets;

/// <summary>A large card for one of several answers, of which none is proposed.</summary>
static class ChoiceCard
{
    const int Wide = 600, Edge = 20;

    /// <summary>Seconds until the card can be clicked. A click that was meant for what was there before chooses nobody.</summary>
    const float Settling = .6f;

    /// <param name="id">The name by which tests and tools find the card.</param>
    /// <param name="picture">On the left, with the words beside it.</param>
    /// <param name="text">What this choice brings.</param>
    public static Button Make(GameHost game, string id, Widget picture, string name, string text, int high, Action taken)
    {
        var ui = game.Ui;
        var pictureWide = Math.Min(270, high * 5 / 8);
        var words = new VerticalStackPanel { Spacing = 12 }.At(pictureWide, 0).Middle().With(
            ui.Text(name, TextStyles.Title with { Color = Palette.Gold }),
            ui.Text(text, TextStyles.Body with { Glyphs = ui.BuffGlyphs }, wraps: Wide - 2 * Edge - pictureWide));
        var card = ui.Tile(new Panel().With(new Panel { Width = pictureWide }.With(picture.Centered().FromBottom()), words), taken, Wide, high);
        // Where the pointer happens to rest, a card doesn't light up before it moves, because that would look like a proposal.
        (card.Id, card.Padding, card.Enabled, card.OverBackground, card.DisabledBackground) = (id, new Thickness(Edge), false, card.Background, card.Background);
        card.MouseMoved += (_, _) => card.OverBackground = ui.Frames.OverCard;
        game.Clock.After(card, Settling, () => card.Enabled = true);
        return card;
    }
}
