using Dorvane.Rules.Tables;

namespace Dorvane.Client.Arena;

/// <summary>The division after a battle, with a light behind it. A star that was just won falls into its place.</summary>
sealed class PrefabRankResult : HorizontalStackPanel
{
    const int Stars = 3, StarSize = 110;

    readonly GameHost _game;
    readonly int _size;
    readonly Rays _shine;

    public PrefabRankResult(GameHost game, int size)
    {
        (_game, _size, Spacing) = (game, size, 26);
        // Scaled up, because a widget can't be larger than its panel.
        _shine = new Rays(game, Palette.Gold) { Visible = false, Scale = new(2.2f) }.Sized(size, size);
    }

    /// <summary>Shows the current division and stars, without animations.</summary>
    public void SetRankData(int division, int score) => Show(division, MasterRankData.GetStar(score));

    /// <param name="division">The division after the battle.</param>
    /// <param name="score1">The score before the battle.</param>
    /// <param name="score2">The score after the battle.</param>
    public void SetRankData(int division, int score1, int score2)
    {
        // A lower rank can have more stars. They aren't won now, so they are there at once.
        var after = MasterRankData.GetStar(score2);
        var before = score2 > score1 ? MasterRankData.GetStar(score1) : after;
        var stars = Show(division, Math.Min(before, after));
        _shine.Visible = true;
        // The light is faint after a defeat.
        var strength = score2 > score1 ? .7f : .2f;
        _game.Clock.Animate(_shine, .6f, t => _shine.Opacity = strength * t);
        if (after <= before) return;
        _game.Clock.After(this, 1, () =>
        {
            var star = _game.Ui.Image(StarRow.Star(_game.Ui, true), StarSize);
            star.TransformOrigin = new(.5f, .5f);
            stars.Widgets.RemoveAt(before);
            stars.Widgets.Insert(before, star);
            _game.Sound.PlaySFX("UI_EQUIP", .4f);
            _game.Clock.Animate(star, .4f, t => star.Scale = new Vector2(4 - 3 * t), Ease.In, () => _game.Sound.PlaySFX("GAME_COMBOHIT"));
        });
    }

    HorizontalStackPanel Show(int division, int won)
    {
        var ui = _game.Ui;
        var stars = new HorizontalStackPanel { Spacing = 10 }.Centered();
        for (var star = 0; star < Stars; star++) stars.Widgets.Add(ui.Image(StarRow.Star(ui, star < won), StarSize));
        Widgets.Clear();
        this.With(new Panel().Sized(_size, _size).Middle().With(_shine, RankBadge.Crest(_game, division, _size)), new VerticalStackPanel { Spacing = 4 }.Middle().With(
            ui.Text(MasterRankData.GetRank(division).rankName, TextStyles.Headline with { Size = 58 }).Centered(), stars));
        return stars;
    }
}
