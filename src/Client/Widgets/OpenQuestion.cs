using Dorvane.Rules.Time;
using Myra.Graphics2D;
using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Widgets;

/// <summary>
/// A choice that has the whole screen: two or three large cards beside each other, of which none is chosen before the player does it.
/// A click takes one, and so do <see cref="CardKeys"/>.
/// </summary>
sealed class OpenQuestion : Panel
{
    /// <summary>The cards end above the place of a scene's main button: whoever has just clicked there must not point at one of them.</summary>
    const int TitleTop = 264, CardsTop = 378, CardHigh = 440, CardWide = 600, Edge = 20, Gap = 30, LaterWide = 230, LaterHigh = 64;

    /// <summary>The height of the picture on a card.</summary>
    public const int PictureHigh = CardHigh - 2 * Edge;

    /// <summary>How long the cards take to come, and the time after which they can be clicked, in seconds. A click that was meant for what was there before chooses nobody.</summary>
    const float Coming = .3f, Settling = .6f;

    readonly Clock _clock;
    readonly List<Button> _cards = [];

    /// <param name="Id">The name by which tests and tools find the card.</param>
    /// <param name="Text">What this choice brings.</param>
    public sealed record Answer(string Id, Widget Picture, string Name, string Text);

    /// <param name="clock">The clock of the scene that shows it.</param>
    /// <param name="about">What the question is about, above its words.</param>
    /// <param name="chosen">Gets the index of the answer. By then, the question is gone.</param>
    /// <param name="later">Called instead if the player doesn't want to choose now.</param>
    /// <param name="remark">Small, below all else.</param>
    public OpenQuestion(GameHost game, Clock clock, string title, Widget about, IReadOnlyList<Answer> answers, Action<int> chosen, Action later, string remark = "")
    {
        _clock = clock;
        var ui = game.Ui;
        ByKey = new CardKeys(game, clock, _cards);
        var night = new Button(null) { Background = new SolidBrush(Palette.Ink * .95f) }.Sized(Canvas.Width, Canvas.Height);
        this.With(ui.Listen(night, Remind), ByKey, about.Centered(), ui.Text(title, TextStyles.Headline with { Size = 84 }).At(0, TitleTop).Centered());
        var left = (Canvas.Width - answers.Count * (CardWide + Gap) + Gap) / 2;
        foreach (var (index, answer) in answers.Index())
        {
            var card = Card(game, answer, CardHigh, () => Take(index)).At(left + index * (CardWide + Gap), CardsTop);
            card.TransformOrigin = new(.5f, .5f);
            _cards.Add(card);
            Widgets.Add(card);
            clock.Animate(card, Coming, t => (card.Opacity, card.Scale) = (Math.Min(1, t * 2), new Vector2(.8f + .2f * t)), Ease.Overshoot);
        }

        Widgets.Add(ui.Button("LATER", () =>
        {
            RemoveFromParent();
            later();
        }, ButtonRole.Quiet, LaterWide, LaterHigh).At(0, CardsTop + CardHigh + Gap).Centered());
        Widgets.Add(ui.Text(remark, TextStyles.Small with { Color = Palette.Paper, Glyphs = ui.ElementGlyphs }).At(0, CardsTop + CardHigh + LaterHigh + 2 * Gap).Centered());

        void Take(int index)
        {
            RemoveFromParent();
            chosen(index);
        }
    }

    /// <summary>The picture is on the left, and the words are beside it. Where the pointer happens to rest, a card doesn't light up before it moves, because that would look like a proposal.</summary>
    public static Button Card(GameHost game, Answer answer, int high, Action taken)
    {
        var ui = game.Ui;
        var pictureWide = Math.Min(270, high * 5 / 8);
        var words = new VerticalStackPanel { Spacing = 12 }.At(pictureWide, 0).Middle().With(
            ui.Text(answer.Name, TextStyles.Title with { Color = Palette.Gold }),
            ui.Text(answer.Text, TextStyles.Body with { Glyphs = ui.BuffGlyphs }, wraps: CardWide - 2 * Edge - pictureWide));
        var card = ui.Tile(new Panel().With(new Panel { Width = pictureWide }.With(answer.Picture.Centered().FromBottom()), words), taken, CardWide, high);
        (card.Id, card.Padding, card.Enabled, card.OverBackground, card.DisabledBackground) = (answer.Id, new Thickness(Edge), false, card.Background, card.Background);
        card.MouseMoved += (_, _) => card.OverBackground = ui.Frames.OverCard;
        game.Clock.After(card, Settling, () => card.Enabled = true);
        return card;
    }

    /// <summary>The scene's next step, for Enter and Space.</summary>
    public Button ByKey { get; }

    /// <summary>Whoever clicks beside the cards sees that there is something to choose.</summary>
    void Remind()
    {
        foreach (var (place, card) in _cards.Index())
            _clock.After(card, place * .12f, () => _clock.Animate(card, .3f, t => card.Scale = new Vector2(1 + .05f * MathF.Sin(t * MathF.PI)), Ease.Linear));
    }
}
