using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.People;
using SkiaSharp;

namespace Dorvane.Art.Figures.Creatures;

/// <summary>Everybody on two legs.</summary>
sealed class Person : ICreature
{
    public void Draw(Inker inker, FigureLook look, FigurePose pose, float progress)
    {
        if (pose is FigurePose.AtkLight or FigurePose.AtkMid or FigurePose.AtkHard) new Swoosh(look, pose).Draw(inker, progress);
        var stance = look.Style.At(pose, progress);
        var body = new Skeleton(look.Build, stance);
        // Cloth and hair trail behind where the body was a moment ago.
        var moment = FigureMotion.Loops(pose) ? (progress + .94f) % 1 : MathF.Max(0, progress - .06f);
        var before = new Skeleton(look.Build, look.Style.At(pose, moment));
        new PersonPainter(inker, look, body, stance, new(progress, body.Neck - before.Neck)).Draw();
    }

    public SKPoint Face(FigureLook look) => new Skeleton(look.Build, look.Style.At(FigurePose.Idle, 0)).Head(12, 4);
}
