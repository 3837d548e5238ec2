using Dorvane.Art.Figures;

namespace Dorvane.Client.Fighters;

/// <summary>The face of a fighter or an enemy, in a square or a circle.</summary>
public sealed class FaceView : PictureView
{
    public FaceView(GameHost game, FigureLook look, int size, bool mirrored = false, bool isRound = false)
        : base(_ => isRound ? game.Films.RoundFace(look, size) : game.Films.Face(look, size)) =>
        (IsMirrored, Width, Height) = (mirrored, size, size);
}
