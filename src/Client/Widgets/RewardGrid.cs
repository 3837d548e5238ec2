using Dorvane.Rules.Time;

namespace Dorvane.Client.Widgets;

/// <summary>The rewards of a battle, which appear one after the other.</summary>
sealed class RewardGrid : Panel
{
    const int Gap = 10, LineGap = 6, LeastLine = 50, Columns = 4, HighRows = 2;
    const float Step = .3f;

    readonly GameHost _game;
    readonly Clock _clock;
    readonly int _width, _high;

    /// <param name="clock">The clock of the scene that shows them.</param>
    /// <param name="width">The width of all columns together.</param>
    /// <param name="high">The room for all rows together.</param>
    public RewardGrid(GameHost game, Clock clock, int width, int high) => (_game, _clock, _width, _high) = (game, clock, width, high);

    /// <summary>How many lines can still be read.</summary>
    public int MostLines => (_high + LineGap) / (LeastLine + LineGap);

    public IEnumerable<ItemReward> Shown => Widgets.OfType<ItemReward>();

    /// <summary>Shows lines below each other, as high as there is room, and tiles in rows. Posters have all the room above them, and small ones share a row at the end.</summary>
    /// <returns>The seconds until all of them are visible.</returns>
    public float Show(IReadOnlyList<ItemReward> rewards)
    {
        List<ItemReward> posters = [.. Of(RewardShape.Poster)], lines = [.. Of(RewardShape.Line)], tiles = [.. rewards.Except(posters).Except(lines)];
        var isMixed = posters.Count > 0;
        var line = isMixed ? LeastLine + LineGap : lines.Count > 0 ? (_high + LineGap) / lines.Count : 0;
        // The room for all posters together.
        var postersHigh = _high - lines.Count * line - (tiles.Count > 0 ? ItemReward.SmallHigh + Gap : 0) - (lines.Count > 0 ? Gap - LineGap : 0);
        foreach (var (index, poster) in posters.Index())
        {
            poster.Fit(_width, (postersHigh + Gap) / posters.Count - Gap);
            Add(poster, index, 0, index * (poster.Height!.Value + Gap));
        }
        var top = isMixed ? postersHigh + Gap : 0;
        foreach (var (index, reward) in lines.Index())
        {
            reward.Explain(_width, line - LineGap);
            Add(reward, posters.Count + index, 0, top + index * line);
        }
        top += lines.Count * line + (lines.Count > 0 ? Gap - LineGap : 0);
        var columns = isMixed || _high < HighRows * ItemReward.High ? tiles.Count : Columns;
        foreach (var (index, reward) in tiles.Index())
        {
            if (tiles.Count > columns * HighRows) reward.Flatten();
            var wide = (_width - Gap * (columns - 1)) / columns;
            reward.Widen(wide);
            Add(reward, posters.Count + lines.Count + index, index % columns * (wide + Gap), top + index / columns * (reward.Height!.Value + Gap));
        }
        return (rewards.Count + 1) * Step;

        IEnumerable<ItemReward> Of(RewardShape shape) => rewards.Where(reward => reward.Shape == shape);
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
