using Dorvane.Rules.Time;

namespace Dorvane.Client.Widgets;

/// <summary>The rewards of a battle, which appear one after the other.</summary>
sealed class RewardGrid : Panel
{
    const int Gap = 6, LowLine = 56, HighLine = 72, LeastPoster = 96, HighTile = 210, PosterOverTiles = 150;
    const float Step = .3f;

    readonly GameHost _game;
    readonly Clock _clock;
    readonly int _width, _high;

    /// <param name="clock">The clock of the scene that shows them.</param>
    /// <param name="high">The room for all of them together.</param>
    public RewardGrid(GameHost game, Clock clock, int width, int high) => (_game, _clock, _width, _high) = (game, clock, width, high);

    public IEnumerable<ItemReward> Shown => Widgets.OfType<ItemReward>();

    /// <summary>For players who know what everything is good for: large pictures, two in a row.</summary>
    public bool IsBrief { get; init; }

    /// <summary>Shows the posters above the lines. These are low beside posters, which have all the room that is left.</summary>
    /// <returns>The seconds until all of them are visible.</returns>
    public float Show(IReadOnlyList<ItemReward> rewards)
    {
        var posters = rewards.Count(static reward => reward.IsPoster);
        var columns = IsBrief ? 2 : 1;
        var lines = (rewards.Count - posters + columns - 1) / columns;
        var (highest, leastPoster) = IsBrief ? (HighTile, PosterOverTiles) : (posters > 0 ? LowLine : HighLine, LeastPoster);
        var lineHigh = Math.Min(highest, (_high - posters * leastPoster) / Math.Max(1, lines));
        var posterHigh = (_high - lines * lineHigh) / Math.Max(1, posters);
        foreach (var (index, reward) in rewards.Index())
        {
            if (reward.IsPoster)
            {
                reward.Fit(_width, posterHigh - Gap);
                Add(reward, index, 0, index * posterHigh);
                continue;
            }
            var (row, column) = Math.DivRem(index - posters, columns);
            var wide = (_width + Gap) / columns;
            reward.Fit(wide - Gap, lineHigh - Gap);
            Add(reward, index, column * wide, posters * posterHigh + row * lineHigh);
        }
        return (rewards.Count + 1) * Step;
    }

    void Add(ItemReward reward, int index, int left, int top)
    {
        (reward.Opacity, reward.TransformOrigin) = (0, new(.5f, .5f));
        Widgets.Add(reward.At(left, top));
        _clock.After(this, (index + 1) * Step, () =>
        {
            _game.Sound.PlaySFX("UI_ITEMACQUIRED", .1f);
            _clock.Animate(reward, .25f, t => (reward.Opacity, reward.Scale) = (Math.Min(1, t * 2), new Vector2(1.5f - .5f * t)), Ease.Overshoot);
        });
    }

    /// <summary>Explains why there are no rewards.</summary>
    public void Explain(string reason) => Widgets.Add(_game.Ui.Text(reason, TextStyles.Body, wraps: _width));

    /// <summary>Explains that the server has not accepted the result of the battle.</summary>
    /// <param name="refusal">The server's message.</param>
    /// <param name="isUnheard">Whether the server hasn't answered yet, so that there is no message.</param>
    public void Refuse(string refusal, bool isUnheard) => Explain(isUnheard
        ? "Can't reach the server. Your result is safe and will be sent from the lobby once you're back online. Please keep the game open until then."
        : "The server didn't count this battle: " + TextMarkup.Plain(refusal));
}
