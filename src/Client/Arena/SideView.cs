using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Arena;

/// <summary>One side of a battle as for a team's picture, its front line next to the opponents. Every other fighter stands behind, and looks over the shoulders of the rest.</summary>
sealed class SideView : Panel
{
    /// <summary>How tall the fighters of both rows are, and how much higher the back row stands.</summary>
    const float Front = .84f, Back = .72f, Step = .23f;

    const int ElementSize = 58;

    readonly List<FighterView> _fighters = [];

    /// <param name="game">The running game.</param>
    /// <param name="side">Who stands there.</param>
    /// <param name="width">Of all together.</param>
    /// <param name="height">Of the first one, with room above for hats and jumps.</param>
    /// <param name="isMirrored">They look to the left.</param>
    /// <param name="isOpen">Levels stand under the fighters, and a click tells more of one.</param>
    /// <param name="isOver">The battle is over, so their elements are left out.</param>
    public SideView(GameHost game, ArenaSide side, int width, int height, bool isMirrored = false, bool isOpen = false, bool isOver = false)
    {
        (Width, Height) = (width, height + 60);
        var step = (width - height / 2) / (Team.Size - 1);
        var signs = new List<Widget>();
        foreach (var place in Enumerable.Range(0, side.Looks.Count).OrderByDescending(IsBehind).ThenByDescending(static place => place))
        {
            var look = side.Looks[place];
            var tall = (int)(height * (IsBehind(place) ? Back : Front));
            var fighter = side.Team.ElementAtOrDefault(place);
            var view = fighter is null ? new FighterView(game, look, tall) : new FighterView(game, fighter, tall);
            view.IsMirrored = isMirrored;
            _fighters.Add(view);
            var middle = height / 4 + place * step;
            if (!isMirrored) middle = width - middle;
            var (left, top) = (middle - tall / 2, height - tall - (IsBehind(place) ? (int)(height * Step) : 0));
            var element = game.Ui.IconImage("element/" + side.Elements[place], ElementSize);
            if (!isOver) signs.Add(element.At(middle - (isOpen ? FighterTeamDetailsThumbnail.Wide / 2 + ElementSize * 2 / 3 : ElementSize / 2), height - (isOpen ? 6 : ElementSize / 2)));
            if (!isOpen || fighter is null)
            {
                Widgets.Add(view.At(left, top));
                continue;
            }
            // Fighters overlap: each is clicked where it isn't covered.
            view.Width = step + 30;
            var spot = game.Ui.Spot(view, () => new FighterDetail(game, ReadyFighter.Of(game, fighter, side.Team)) { IsMirrored = isMirrored }.Open());
            spot.Id = fighter.name;
            Widgets.Add(spot.At(middle - (step + 30) / 2, top));
            signs.Insert(0, new FighterTeamDetailsThumbnail(game.Ui, fighter.level).At(middle - FighterTeamDetailsThumbnail.Wide / 2, height + 2));
        }
        foreach (var sign in signs) Widgets.Add(sign);
    }

    static bool IsBehind(int place) => place % 2 == 1;

    /// <summary>They show how they feel, one after the other.</summary>
    public void Play(GameHost game, FigurePose pose)
    {
        foreach (var (index, view) in _fighters.Index()) game.Clock.After(view, index * .12f, () => view.Play(pose));
    }
}
