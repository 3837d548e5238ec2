using Dorvane.Rules.Time;

namespace Dorvane.Client.Widgets;

/// <summary>The rewards of a battle in one or two columns, which appear one after the other.</summary>
sealed class RewardGrid : Grid
{
    const int Gap = 10, HighRows = 3;
    const float Step = .3f;

    readonly GameHost _game;
    readonly Clock _clock;
    readonly int _width;

    /// <param name="clock">The clock of the scene that shows them.</param>
    /// <param name="width">The width of all columns together.</param>
    public RewardGrid(GameHost game, Clock clock, int width) => (_game, _clock, _width, ColumnSpacing, RowSpacing) = (game, clock, width, Gap, Gap);

    public void Show(IEnumerable<ItemReward> rewards, int columns = 2)
    {
        var cells = rewards.ToList();
        foreach (var (index, reward) in cells.Index())
        {
            // The rewards of a single column are low already.
            if (columns > 1 && cells.Count > columns * HighRows) reward.Flatten();
            SetColumn(reward, index % columns);
            SetRow(reward, index / columns);
            (reward.Opacity, reward.TransformOrigin, reward.Width) = (0, new(.5f, .5f), (_width - Gap * (columns - 1)) / columns);
            Widgets.Add(reward);
            _clock.After(this, (index + 1) * Step, () =>
            {
                _game.Sound.PlaySFX("UI_ITEMACQUIRED", .1f);
                _clock.Animate(reward, .25f, t => (reward.Opacity, reward.Scale) = (Math.Min(1, t * 2), new Vector2(1.5f - .5f * t)), Ease.Overshoot);
            });
        }
    }

    /// <summary>Explains why there are no rewards.</summary>
    public void Explain(string reason) => Widgets.Add(_game.Ui.Text(reason, TextStyles.Body, wraps: _width));

    /// <summary>Explains that the server has not accepted the result of the battle.</summary>
    /// <param name="refusal">The server's message.</param>
    /// <param name="isUnheard">Whether the server hasn't answered yet, so that there is no message.</param>
    public void Refuse(string refusal, bool isUnheard)
    {
        if (isUnheard)
        {
            Explain("The server can't be reached. Your result is kept, and reported from the lobby as soon as there is a way. Please don't close the game before.");
            return;
        }
        _game.Popups.ShowWarnError(refusal);
        Explain("The server did not book this battle: " + TextMarkup.Plain(refusal));
    }
}
