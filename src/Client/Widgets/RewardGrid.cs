using Dorvane.Rules.Time;

namespace Dorvane.Client.Widgets;

/// <summary>The rewards of a battle, which appear one after the other.</summary>
sealed class RewardGrid : Panel
{
    const int Gap = 10, Columns = 4, HighRows = 2;
    const float Step = .3f, Faint = .7f;

    readonly GameHost _game;
    readonly Clock _clock;
    readonly int _width;

    /// <param name="clock">The clock of the scene that shows them.</param>
    /// <param name="width">The width of all columns together.</param>
    public RewardGrid(GameHost game, Clock clock, int width) => (_game, _clock, _width) = (game, clock, width);

    /// <summary>All rewards stand side by side, because there is more to show below them.</summary>
    public bool IsRow { get; init; }

    public IEnumerable<ItemReward> Shown => Widgets.OfType<ItemReward>();

    /// <summary>Shows the rewards as tiles. If one of them explains itself, it comes first, and the others take less room.</summary>
    /// <returns>The seconds until all of them are visible.</returns>
    public float Show(IReadOnlyList<ItemReward> rewards)
    {
        List<ItemReward> news = [.. rewards.Where(static reward => reward.IsLine)], known = [.. rewards.Except(news)];
        foreach (var reward in news) reward.Enlarge(_game.Ui);
        if (news.Count > 0 || known.Count > Columns * HighRows)
            foreach (var reward in known) reward.Flatten(news.Count > 0 ? Faint : 1);
        // Five or six look best in two rows of three.
        var columns = IsRow ? Math.Max(3, known.Count) : known.Count is 3 or 5 or 6 ? 3 : Columns;
        var time = Show(news, columns: 1);
        return Show(known, columns, news.Sum(static reward => reward.Height!.Value + Gap), time);
    }

    /// <summary>Shows rewards that explain themselves, one below the other.</summary>
    /// <inheritdoc cref="Show(IReadOnlyList{ItemReward})" path="/returns"/>
    public float ShowLines(IReadOnlyList<ItemReward> rewards) => Show(rewards, columns: 1);

    /// <param name="top">Where they begin.</param>
    /// <param name="time">When the first one appears, in seconds.</param>
    float Show(IReadOnlyList<ItemReward> rewards, int columns, int top = 0, float time = Step)
    {
        var wide = (_width - Gap * (columns - 1)) / columns;
        foreach (var (index, reward) in rewards.Index())
        {
            (reward.Opacity, reward.TransformOrigin, reward.Width) = (0, new(.5f, .5f), wide);
            Widgets.Add(reward.At(index % columns * (wide + Gap), top + index / columns * (reward.Height!.Value + Gap)));
            _clock.After(this, time + index * Step, () =>
            {
                _game.Sound.PlaySFX("UI_ITEMACQUIRED", .1f);
                _clock.Animate(reward, .25f, t => (reward.Opacity, reward.Scale) = (Math.Min(1, t * 2), new Vector2(1.5f - .5f * t)), Ease.Overshoot);
            });
        }
        return time + rewards.Count * Step;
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
