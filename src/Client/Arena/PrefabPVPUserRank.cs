using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Arena;

/// <summary>A row of the arena's leaderboard. The first three have their number in gold, silver and bronze.</summary>
sealed class PrefabPVPUserRank : Panel
{
    static readonly Color[] Metals = [Palette.Gold, new(206, 214, 232), new(224, 146, 90)];

    readonly GameHost _game;

    public PrefabPVPUserRank(GameHost game)
    {
        _game = game;
        (Width, Height) = (PrefabPVPUserLog.Wide, 124);
    }

    /// <param name="index">The place on the leaderboard, counted from 1.</param>
    /// <param name="isOwn">Whether it is the player's own row, which is highlighted.</param>
    public void SetData(PVPUserScore score, int index, bool isOwn)
    {
        var ui = _game.Ui;
        var isTop = index <= Metals.Length;
        Background = isOwn ? ui.Frames.ChosenCard : ui.Frames.Card;
        Widgets.Clear();
        this.With(
            new Panel().Sized(130, 100).At(16, 0).Middle().With(
                ui.Text(index.ToString(), isTop ? TextStyles.Headline with { Color = Metals[index - 1], LowerColor = null }
                    : TextStyles.Number with { Size = 44 }).Centered().Middle()),
            (isOwn ? PlayerPicture.Own(_game, 100) : new(_game, score.profile_image, score.equipped_frame_id, 100, score.user)).At(160, 0).Middle(),
            ui.Text($"{TextMarkup.Plain(score.player_name)}\n<size=24><color=quiet>Level {score.level}{(BotIds.Contains(score.user) ? ", bot" : "")}", TextStyles.Subtitle).At(284, 0).Middle(),
            RankBadge.Crest(_game, score.pvp_division, 92).At(690, 0).Middle(),
            ui.Text(MasterRankData.GetRank(score.pvp_division).rankName, TextStyles.Body).At(794, 0).Middle(),
            ui.Text($"{score.pvp_score:N0}", TextStyles.Number with { Size = 44 }).FromRight(30).Middle());
        if (isTop) Widgets.Add(ui.IconImage(index == 1 ? "ui/trophy" : $"ui/trophy/{index}", 44).At(108, -16).Middle());
    }
}
