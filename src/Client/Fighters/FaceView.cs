using Dorvane.Art.Figures;
using Dorvane.Client.Engine.Pictures;
using Myra.Graphics2D;

namespace Dorvane.Client.Fighters;

/// <summary>The face of a fighter or an enemy, in a square.</summary>
public sealed class FaceView : Widget
{
    readonly Ui _ui;

    public FaceView(Ui ui, FigureLook look, int size, bool mirrored = false)
    {
        (_ui, Look, IsMirrored, Width, Height) = (ui, look, mirrored, size, size);
    }

    public FigureLook Look { get; set; }
    public bool IsMirrored { get; set; }

    public override void InternalRender(RenderContext context)
    {
        if (_ui.Face(Look, Width ?? 64) is { } face)
            context.Draw(face, ActualBounds, face.Area(IsMirrored), Color.White);
    }
}
