/*
 * Draws what a figure holds by posing a skeleton for it and calling only the DrawHeld step of
 * PersonPainter.
 */
using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.People;
using SkiaSharp;

namespace Dorvane.Art.Figures.Creatures;

/// <summary>Only the weapon of a figure.</summary>
sealed class Weapon : ICreature
{
    public FigureFall Fall => new(0);

    public void Draw(Inker inker, FigureLook look, FigurePose pose, float progress)
    {
        // The requested pose and progress are ignored, so the weapon is held the same way in every
        // drawing.
        var stance = look.Style.At(FigurePose.Idle, 0);
        new PersonPainter(inker, look, new Skeleton(look.Build, stance), stance, new(0, default)).DrawHeld();
    }

    public SKPoint Face(FigureLook look, FigurePose pose, float progress) => default;
}
