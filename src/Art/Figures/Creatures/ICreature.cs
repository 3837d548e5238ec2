using Dorvane.Art.Figures.Drawing;
using SkiaSharp;

namespace Dorvane.Art.Figures.Creatures;

/// <summary>A kind of body, with a skeleton and moves of its own.</summary>
interface ICreature
{
    void Draw(Inker inker, FigureLook look, FigurePose pose, float progress);

    /// <summary>The middle of the face at the start of the idle loop.</summary>
    SKPoint Face(FigureLook look);
}
