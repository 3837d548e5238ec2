using Dorvane.Rules.Time;

namespace Dorvane.Client.Widgets;

/// <summary>The player's level after a battle: the bar fills with the earned experience, and new levels can be celebrated.</summary>
sealed class EarnedLevel : Panel
{
    const float FillTime = .9f, CallTime = .7f, CallEnds = 1.8f;

    static readonly TextStyle Call = TextStyles.Headline with { Size = 44, LowerColor = Palette.Orange };

    readonly GameHost _game;
    readonly Clock _clock;
    readonly LevelBar _bar;
    readonly TextView _call, _ahead;
    PlayerLevel _shown;

    /// <param name="clock">The clock of the scene that shows it.</param>
    /// <param name="width">The width of the bar.</param>
    /// <param name="before">The level before the battle.</param>
    public EarnedLevel(GameHost game, Clock clock, int width, PlayerLevel before)
    {
        (_game, _clock, _bar, Width) = (game, clock, new(game, width), width);
        _call = game.Ui.Text("LEVEL UP", Call).At(0, -10).Centered();
        (_call.Visible, _call.TransformOrigin) = (false, new(.5f, .5f));
        _ahead = game.Ui.Text("", TextStyles.Small).At(0, 4).Centered();
        this.With(_bar, _ahead, _call);
        Show(before);
    }

    /// <summary>Called with each new level, to say what it brings. Returns false if that is nothing, and only the bar shows the level.</summary>
    public required Func<int, bool> OnLevel { get; init; }

    /// <summary>What a later level brings, in small letters above the bar.</summary>
    public string Ahead { set => _ahead.Text = value; }

    /// <summary>Whether the bar has reached the player's current level and experience.</summary>
    public bool HasGrown { get; private set; }

    /// <summary>Fills the bar up to the player's current level and experience.</summary>
    public void GrowTo(PlayerLevel now)
    {
        var start = _shown;
        var isUp = now.Level > start.Level;
        var to = isUp ? start with { Earned = start.Needed } : now;
        _clock.Animate(this, FillTime, t => Show(start with { Earned = start.Earned + (int)((to.Earned - start.Earned) * t) }), then: () =>
        {
            Show(to);
            HasGrown = !isUp;
            if (!isUp) return;
            Celebrate();
            // Only the server knows how much experience the levels in between take, so each of them fills from empty to full.
            _shown = new(start.Level + 1, 0, now.Needed);
            _clock.After(this, CallTime, () => GrowTo(now));
        });
    }

    void Show(PlayerLevel level)
    {
        _shown = level;
        _bar.Show(level);
    }

    void Celebrate()
    {
        if (!OnLevel(_shown.Level + 1)) return;
        _clock.Stop(_call);
        _call.Visible = true;
        _game.Sound.PlaySFX("UI_LEVELUP");
        _clock.Animate(_call, .35f, t => _call.Scale = new(2.4f - 1.4f * t), Ease.Overshoot, () => _clock.After(_call, CallEnds, () => _call.Visible = false));
    }
}
