using Dorvane.Rules.Tables;

namespace Dorvane.Client.Arena;

/// <summary>The player of a side: the crest of the division, the name, and more details. Mirrored on the right side.</summary>
sealed class PlayerPlate : HorizontalStackPanel
{
    const int Crest = 150;

    /// <param name="side">The side of the player. An unknown opponent has no division.</param>
    /// <param name="more">The text after the name of the division.</param>
    public PlayerPlate(GameHost game, ArenaSide side, bool isMirrored, string more = "")
    {
        var ui = game.Ui;
        Spacing = 20;
        var name = ui.Text(TextMarkup.Plain(side.Name), TextStyles.Headline with { Size = side.Name.Length > 12 ? 50 : 64 });
        var rank = ui.Text($"{(side.Division > 0 ? MasterRankData.GetRank(side.Division).rankName : "")}<color=quiet>{more}",
            TextStyles.Subtitle with { Color = Palette.Gold, Outline = 2 });
        var words = new VerticalStackPanel { Spacing = 2 }.Middle().With(isMirrored ? name.FromRight() : name, isMirrored ? rank.FromRight() : rank);
        var crest = (side.Division > 0 ? RankBadge.Crest(game, side.Division, Crest) : ui.IconImage("ui/team", Crest)).Middle();
        if (isMirrored) this.With(words, crest);
        else this.With(crest, words);
    }
}
