using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Arena;

/// <summary>One side of a battle, large and close together, its front line next to the opponents.</summary>
sealed class SideView : Panel
{
    /// <summary>Whoever stands behind another is a little smaller and higher.</summary>
    const float Smaller = .06f;

    const int ElementSize = 58;

    readonly List<FighterView> _fighters = [];

    /// <param name="game">The running game.</param>
    /// <param name="side">Who stands there.</param>
    /// <param name="width">Of all together.</param>
    /// <param name="height">Of the first one, with room above for hats and jumps.</param>
    /// <param name="isMirrored">They look to the left.</param>
    /// <param name="isOpen">Levels stand under the fighters, and a click tells more of one.</param>
    /// <param name="isOver">Their elements matter no more.</param>
    public SideView(GameHost game, ArenaSide side, int width, int height, bool isMirrored = false, bool isOpen = false, bool isOver = false)
    {
        (Width, Height) = (width, height + 60);
        var step = (width - height * 6 / 10) / Math.Max(1, Team.Size - 1);
        var signs = new List<Widget>();
        for (var place = side.Looks.Count - 1; place >= 0; place--)
        {
            var look = side.Looks[place];
            var tall = (int)(height * (1 - place * Smaller));
            var fighter = side.Team.ElementAtOrDefault(place);
            var view = fighter is null ? new FighterView(game, look, tall) : new FighterView(game, fighter, tall);
            view.IsMirrored = isMirrored;
            _fighters.Add(view);
            var middle = height * 3 / 10 + place * step;
            if (!isMirrored) middle = width - middle;
            var (left, top) = (middle - tall / 2, height - tall + (place % 2 == 0 ? 24 : 0));
            var element = game.Ui.IconImage("element/" + side.Elements[place], ElementSize);
            if (!isOver) signs.Add(element.At(middle - (isOpen ? FighterTeamDetailsThumbnail.Wide / 2 + ElementSize * 2 / 3 : ElementSize / 2), top + tall - (isOpen ? 6 : ElementSize / 2)));
            if (!isOpen || fighter is null)
            {
                Widgets.Add(view.At(left, top));
                continue;
            }
            // Fighters overlap: each is clicked where it isn't covered.
            view.Width = step + 30;
            var spot = game.Ui.Spot(view, () => new FighterDetail(game, FighterDetail.Ready(game, fighter, side.Team)) { IsMirrored = isMirrored }.Open());
            spot.Id = fighter.name;
            Widgets.Add(spot.At(middle - (step + 30) / 2, top));
            signs.Insert(0, new FighterTeamDetailsThumbnail(game.Ui, fighter.level).At(middle - FighterTeamDetailsThumbnail.Wide / 2, top + tall + 2));
        }
        foreach (var sign in signs) Widgets.Add(sign);
    }

    /// <summary>They show how they feel, one after the other.</summary>
    public void Play(GameHost game, FigurePose pose)
    {
        foreach (var (index, view) in _fighters.Index()) game.Clock.After(view, index * .12f, () => view.Play(pose));
    }
}
