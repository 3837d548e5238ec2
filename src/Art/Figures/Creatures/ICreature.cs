using Dorvane.Art.Figures.Drawing;
using SkiaSharp;

namespace Dorvane.Art.Figures.Creatures;

/// <summary>A kind of body, with its own skeleton and moves.</summary>
interface ICreature
{
    void Draw(Inker inker, FigureLook look, FigurePose pose, float progress);

    /// <summary>The distance from the feet to the front end of an attack when it lands.</summary>
    float Reach(FigureLook look, FigurePose pose)
    {
        using var inker = new Inker(look.Light);
        Draw(inker, look, pose, FigureMotion.Hit);
        return inker.Bounds.Right;
    }

    /// <summary>How an attack comes. Only people have several kinds.</summary>
    BlowPath Path(FigureLook look, FigurePose pose) => default;

    FigureFall Fall { get; }

    /// <summary>The middle of the face at a moment of a pose.</summary>
    SKPoint Face(FigureLook look, FigurePose pose, float progress);

    /// <summary>Both wrists at the start of a pose. Null for whoever has no hands.</summary>
    (SKPoint Near, SKPoint Far)? Wrists(FigureLook look, FigurePose pose) => null;
}
