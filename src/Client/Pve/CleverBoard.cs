using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Time;

namespace Dorvane.Client.Pve;

/// <summary>What the player has thought of in a fight. One after the other appears, with the face of whom it was about, and counts up.</summary>
sealed class CleverBoard : HorizontalStackPanel
{
    /// <summary>The size of a card, of its face and of its words, and how many cards there are at most. A comparison takes the place of one.</summary>
    const int Wide = 326, High = 72, Face = 64, WordsWide = 226, Most = 3;

    /// <summary>From one card to the next, from one number to the next, and how fast each appears, in seconds.</summary>
    const float Step = .45f, Tick = .16f, Pop = .22f;

    /// <param name="clock">The clock of the scene that shows it.</param>
    /// <param name="cheer">Called with each card.</param>
    public CleverBoard(GameHost game, Clock clock, BattleReport report, Action cheer)
    {
        (Spacing, Height) = (12, High);
        var (ui, time) = (game.Ui, 0f);
        this.With([.. report.CleverTurns.OrderByDescending(static turn => turn.Count).Take(report.CleverBefore is null ? Most : Most - 1).Select(MakeCard)]);
        if (report.CleverBefore is not { } before) return;
        var more = report.CleverTurns.Sum(static turn => turn.Count) - before;
        var comparison = ui.Text(more > 0 ? $"<color=gold>{more} more than last time!" : more == 0 ? "As many as last time" : $"Last time: {before}", TextStyles.Body with { Outline = 3 }).Middle();
        Widgets.Add(comparison);
        comparison.Visible = false;
        clock.After(this, time, () => comparison.Visible = true);

        Widget MakeCard(CleverTurn turn)
        {
            var words = ui.Text(turn.Tell(1).ToUpperInvariant(), TextStyles.Body with { Face = FontFace.Title, Size = 30, Color = Palette.Gold }, wraps: WordsWide).At(Face + 24, 0).Middle();
            var card = new Panel { Background = ui.Frames.Card, TransformOrigin = new(.5f, .5f), Visible = false }.Sized(Wide, High).With(new FaceView(game, turn.Face, Face).At(10, 4), words);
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
}
