using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Arena;

/// <summary>One side of a battle as in a team photo, with the front line next to the opponents. Every second fighter stands in a back row.</summary>
sealed class SideView : Panel
{
    /// <summary>The sizes of the fighters in the front and the back row, and how much higher the back row stands.</summary>
    const float Front = .84f, Back = .72f, Step = .23f;

    const int ElementSize = 58, LevelWide = 70;

    /// <summary>How far the fists of the first fighter may reach over to the opponents.</summary>
    const int Reach = 130;

    readonly List<FighterView> _fighters = [];

    /// <param name="width">The total width.</param>
    /// <param name="height">The height, including room for hats and jumps.</param>
    /// <param name="isMirrored">Whether the fighters look to the left.</param>
    /// <param name="isOpen">Whether levels are shown under the fighters, and details after a click.</param>
    /// <param name="isOver">Whether the battle is over. The elements are then left out.</param>
    /// <param name="rest">How the fighters stand.</param>
    public SideView(GameHost game, ArenaSide side, int width, int height, bool isMirrored = false, bool isOpen = false, bool isOver = false, FigurePose rest = FigurePose.Idle)
    {
        (Width, Height) = (width, height + 60);
        // Fighters who reach far stand further away from the opponents.
        var first = side.Looks.Count == 0 ? 0 : Math.Max(height / 4, (int)(height * Front * SizeOf(game, side.Looks[0]).Reach) - Reach);
        var step = (width - height / 4 - first) / (Team.Size - 1);
        var signs = new List<Widget>();
        foreach (var place in Enumerable.Range(0, side.Looks.Count).OrderByDescending(IsBehind).ThenByDescending(static place => place))
        {
            var look = side.Looks[place];
            // The head has to stay in the picture.
            var tall = (int)(height * (IsBehind(place) ? Math.Min(Back, (1 - Step) / SizeOf(game, look).High) : Front));
            var fighter = side.Team.ElementAtOrDefault(place);
            var view = fighter is null ? new FighterView(game, look, tall) : new FighterView(game, fighter, tall);
            (view.IsMirrored, view.Rest) = (isMirrored, rest);
            _fighters.Add(view);
            var middle = first + place * step;
            if (!isMirrored) middle = width - middle;
            // Fighters in the back row are moved, so that their faces are between the heads in front.
            var lean = IsBehind(place) ? Math.Min(step / 2, (int)(FigurePainter.FaceOf(look).X / FigurePainter.Height * tall / FighterView.Headroom)) : 0;
            var (left, top) = (middle - tall / 2 + (isMirrored ? lean : -lean), height - tall - (IsBehind(place) ? (int)(height * Step) : 0));
            // Some bots have no element, which has a sign of its own.
            var element = game.Ui.IconImage("element/" + (side.Elements[place] is { Length: > 0 } known ? known : "EMPTY"), ElementSize);
            element.Tooltip = FighterWords.TellElement(side.Elements[place]);
            // The element is beside the level, or else at the fighter's feet.
            if (isOpen) signs.Add(element.At(middle - LevelWide / 2 - ElementSize + 4, height - 6));
            else if (!isOver) signs.Add(element.At(left + (tall - ElementSize) / 2, top + tall - ElementSize / 2));
            if (!isOpen || fighter is null)
            {
                Widgets.Add(view.At(left, top));
                continue;
            }
            // Fighters overlap, so each can only be clicked where it isn't covered.
            view.Width = step + 30;
            var spot = game.Ui.Spot(view, () => new FighterDetail(game, ReadyFighter.Of(game, fighter, side.Team)) { IsMirrored = isMirrored }.Open());
            spot.Id = fighter.name;
            Widgets.Add(spot.At(middle - (step + 30) / 2, top));
            signs.Insert(0, new LevelTag(game.Ui) { Level = fighter.level }.At(middle - LevelWide / 2, height + 8));
        }
        foreach (var sign in signs) Widgets.Add(sign);
    }

    static bool IsBehind(int place) => place % 2 == 1;

    /// <summary>How far a fighter reaches forward and up, in parts of its view's height.</summary>
    static (float Reach, float High) SizeOf(GameHost game, FigureLook look)
    {
        if (game.Films.Get(look).At(FigurePose.OneFrameIdle, 0) is not { } frame) return default;
        var whole = FigureFilm.Height * FighterView.Headroom * frame.Size;
        return ((frame.Texture.Width - frame.FootX) / whole, frame.FootY / whole);
    }

    /// <summary>Lets the fighters take a pose, one after the other.</summary>
    public void Play(GameHost game, FigurePose pose)
    {
        foreach (var (index, view) in _fighters.Index()) game.Clock.After(view, index * .12f, () => view.Play(pose));
    }
}
