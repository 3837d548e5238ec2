using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Time;

namespace Dorvane.Client.Pve;

/// <summary>Praises the player's clever turns in a fight. The cards appear one after the other, each with the fighter's face, and count up.</summary>
sealed class CleverBoard : HorizontalStackPanel
{
    public const int High = 72;

    /// <summary>The width of a card, the size of its face and of its words, and how many cards there are at most.</summary>
    const int Wide = 326, Face = 64, WordsWide = 226, LargestWords = 30, LeastWords = 24, Most = 3;

    /// <summary>The sizes for a rescue, whose card is larger.</summary>
    const int RescueWide = 400, LargestRescue = 40;

    /// <summary>The seconds between two cards, between two numbers, and for the appearance of a card.</summary>
    const float Step = .45f, Tick = .16f, Pop = .22f;

    /// <param name="clock">The clock of the scene that shows it.</param>
    /// <param name="cheer">Called with each card.</param>
    public CleverBoard(GameHost game, Clock clock, BattleReport report, Action cheer)
    {
        (Spacing, Height) = (12, High);
        var (ui, time) = (game.Ui, 0f);
        var greatest = report.CleverTurns.OrderByDescending(static turn => (turn.IsRescue, turn.Count));
        foreach (var turn in greatest.Take(Most)) Widgets.Add(MakeCard(turn));
        Widget MakeCard(CleverTurn turn)
        {
            var words = ui.Text(turn.Tell(1).ToUpperInvariant(), StyleFor(turn), wraps: WordsFor(turn)).At(Face + 24, 0).Middle();
            var card = new Panel { Background = turn.IsRescue ? ui.Frames.ChosenCard : ui.Frames.Card, TransformOrigin = new(.5f, .5f), Visible = false }
                .Sized(WordsFor(turn) + Wide - WordsWide, High).With(new FaceView(game, turn.Face, Face).At(10, 4), words);
            clock.After(this, time, () =>
            {
                card.Visible = true;
                game.Sound.PlaySFX("UI_ITEMACQUIRED");
                clock.Animate(card, Pop, t => card.Scale = new Vector2(1.5f - .5f * t), Ease.Overshoot);
                cheer();
            });
            for (var count = 2; count <= turn.Count; count++)
            {
                time += Tick;
                var reached = count;
                clock.After(this, time, () =>
                {
                    words.Text = turn.Tell(reached).ToUpperInvariant();
                    game.Sound.PlaySFX("UI_TRAIT");
                });
            }
            time += Step;
            return card;
        }
    }

    static int WordsFor(CleverTurn turn) => turn.IsRescue ? RescueWide - Wide + WordsWide : WordsWide;

    /// <summary>The largest style in which the words fit into one line.</summary>
    static TextStyle StyleFor(CleverTurn turn)
    {
        var style = TextStyles.Body with { Face = FontFace.Title, Size = turn.IsRescue ? LargestRescue : LargestWords, Color = Palette.Gold };
        while (style.Size > LeastWords && new TextLayout(turn.Words.ToUpperInvariant(), style).Size.X > WordsFor(turn)) style = style with { Size = style.Size - 2 };
        return style;
    }
}
