using Dorvane.Rules.Tables;

namespace Dorvane.Client.Widgets;

/// <summary>A division of the arena with its crest, its name, and the stars won in it.</summary>
public sealed class RankBadge : VerticalStackPanel
{
    /// <param name="division">Counted from 1.</param>
    /// <param name="score">The player's points. Without them, no stars are shown.</param>
    /// <param name="size">The size of the crest.</param>
    public RankBadge(GameHost game, int division, int? score = null, int size = 150)
    {
        var rank = MasterRankData.GetRank(division);
        Spacing = size / 20;
        this.With(Crest(game, division, size).Centered(), game.Ui.Text(rank.rankName, TextStyles.Number with { Size = Math.Max(24, size / 5f) }).Centered());
        if (score is { } points) Widgets.Add(new StarRow(game.Ui, Math.Max(24, size / 4), MasterRankData.GetStar(points)).Centered());
    }

    /// <summary>Only the crest, for rows of a list.</summary>
    public static Widget Crest(GameHost game, int division, int size) => game.Ui.IconImage("rank/" + MasterRankData.GetRank(division).rankSprite.Split('/')[^1], size);
}
