/*
 * Fills a TeamRow with a leaderboard entry: the place before the picture, the rank's crest and the
 * points at the right end.
 */
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Workshop.Older;

/// <summary>An entry of the older arena's leaderboard, with the player's team.</summary>
sealed class PrefabPVPUserScore(GameHost game) : TeamRow(game)
{
    const int PlaceWide = 130;

    public void SetData(PVPUserScore score, int attackPower, bool isOwn)
    {
        var ui = Game.Ui;
        // Set in both cases, because Show clears only the children: a row used again would
        // otherwise keep the highlight of the player's own entry.
        Background = isOwn ? ui.Frames.ChosenCard : ui.Frames.Card;
        Show(PlaceWide, isOwn ? PlayerPicture.Own(Game, 100) : new(Game, score.profile_image, score.equipped_frame_id, 100, score.user),
            score.player_name, score.level, attackPower, score.teams);
        this.With(
            new Panel().Sized(PlaceWide, 100).At(10, 0).Middle().With(ui.Text($"{score.pvp_rank}", TextStyles.Number with { Size = 44 }).Centered().Middle()),
            RankBadge.Crest(Game, score.pvp_division, 84).FromRight(262).Middle(),
            Points(score.pvp_score, MasterRankData.GetRank(score.pvp_division).rankName).FromRight(24));
    }
}
