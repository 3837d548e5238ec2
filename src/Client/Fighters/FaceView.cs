using Dorvane.Art.Figures;

namespace Dorvane.Client.Fighters;

/// <summary>The face of a fighter or an enemy, in a square.</summary>
public sealed class FaceView : PictureView
{
    public FaceView(GameHost game, FigureLook look, int size, bool mirrored = false) : base(_ => game.Films.Face(look, size)) =>
        (IsMirrored, Width, Height) = (mirrored, size, size);
}
