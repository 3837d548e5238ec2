using Dorvane.Rules.Time;

namespace Dorvane.Client.Widgets;

/// <summary>The rewards of a battle, which appear one after the other.</summary>
sealed class RewardGrid : Panel
{
    const int Gap = 10, Columns = 4, HighRows = 2;
    const float Step = .3f;

    readonly GameHost _game;
    readonly Clock _clock;
    readonly int _width;

    /// <param name="clock">The clock of the scene that shows them.</param>
    /// <param name="width">The width of all columns together.</param>
    public RewardGrid(GameHost game, Clock clock, int width) => (_game, _clock, _width) = (game, clock, width);

    /// <summary>All rewards stand side by side, because there is more to show below them.</summary>
    public bool IsRow { get; init; }

    public IEnumerable<ItemReward> Shown => Widgets.OfType<ItemReward>();

    /// <summary>Shows the rewards as tiles. The first one of a kind that the player doesn't know yet is explained below them.</summary>
    /// <returns>The seconds until all of them are visible.</returns>
    public float Show(IReadOnlyList<ItemReward> rewards)
    {
        if (rewards.Count > Columns * HighRows)
            foreach (var reward in rewards) reward.Flatten();
        // Five or six look best in two rows of three.
        var columns = IsRow ? Math.Max(3, rewards.Count) : rewards.Count is 3 or 5 or 6 ? 3 : Columns;
        var time = Show(rewards, columns);
        if (rewards.FirstOrDefault(reward => reward.IsNews(_game)) is not { } news) return time;
        var about = _game.Ui.Text(news.About, TextStyles.Body).At(0, (rewards.Count + columns - 1) / columns * (news.Height!.Value + Gap));
        about.Opacity = 0;
        Widgets.Add(about);
        _clock.After(this, time, () => _clock.Animate(about, Step, t => about.Opacity = t));
        return time;
    }

    /// <summary>Shows rewards that explain themselves, one below the other.</summary>
    /// <inheritdoc cref="Show(IReadOnlyList{ItemReward})" path="/returns"/>
    public float ShowLines(IReadOnlyList<ItemReward> rewards) => Show(rewards, columns: 1);

    float Show(IReadOnlyList<ItemReward> rewards, int columns)
    {
        var wide = (_width - Gap * (columns - 1)) / columns;
        foreach (var (index, reward) in rewards.Index())
        {
            (reward.Opacity, reward.TransformOrigin, reward.Width) = (0, new(.5f, .5f), wide);
            Widgets.Add(reward.At(index % columns * (wide + Gap), index / columns * (reward.Height!.Value + Gap)));
            _clock.After(this, (index + 1) * Step, () =>
            {
                _game.Sound.PlaySFX("UI_ITEMACQUIRED", .1f);
                _clock.Animate(reward, .25f, t => (reward.Opacity, reward.Scale) = (Math.Min(1, t * 2), new Vector2(1.5f - .5f * t)), Ease.Overshoot);
            });
        }
        return (rewards.Count + 1) * Step;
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
            Explain("Can't reach the server. Your result is safe and will be sent from the lobby once you're back online. Please keep the game open until then.");
            return;
        }
        _game.Popups.ShowWarnError(refusal);
        Explain("The server didn't count this battle: " + TextMarkup.Plain(refusal));
    }
}
