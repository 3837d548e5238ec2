using Dorvane.Rules.Time;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Widgets;

/// <summary>
/// Lets the keyboard choose one of several cards, of which none is chosen beforehand: the arrows or the first press of Enter or Space only mark a card,
/// and the next press takes it. It can't be seen, and stands where a window or a scene has its main button.
/// </summary>
sealed class CardKeys : Button
{
    readonly GameHost _game;
    readonly IReadOnlyList<Button> _cards;
    int _marked = -1;

    /// <param name="clock">The clock of what shows the cards.</param>
    public CardKeys(GameHost game, Clock clock, IReadOnlyList<Button> cards) : base(null)
    {
        (_game, _cards, Tag) = (game, cards, ButtonRole.Primary);
        game.Ui.Listen(this.Sized(0, 0), TakeMarked);
        clock.Start(this, ReadArrows());
    }

    IEnumerator<float> ReadArrows()
    {
        // The cards aren't on the screen yet.
        yield return 0;
        while (Desktop is not null)
        {
            var step = (_game.Input.WasKeyPressed(Keys.Right) ? 1 : 0) - (_game.Input.WasKeyPressed(Keys.Left) ? 1 : 0);
            if (step != 0) Mark(_marked < 0 ? (step > 0 ? 0 : _cards.Count - 1) : (_marked + step + _cards.Count) % _cards.Count);
            yield return 0;
        }
    }

    void Mark(int index)
    {
        _marked = index;
        _game.Sound.PlaySFX("Button_Hover");
        foreach (var (place, card) in _cards.Index()) _game.Ui.Choose(card, place == index);
    }

    void TakeMarked()
    {
        if (_marked < 0) Mark(0);
        else _cards[_marked].DoClick();
    }
}
