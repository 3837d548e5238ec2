using Dorvane.Art.Figures.Body;
using Dorvane.Art.Figures.Drawing;
using Dorvane.Art.Figures.People;
using Dorvane.Art.Figures.Wardrobe;
using SkiaSharp;

namespace Dorvane.Art.Figures.Creatures;

/// <summary>All figures on two legs.</summary>
sealed class Person : ICreature
{
    public FigureFall Fall => new(84);

    public void Draw(Inker inker, FigureLook look, FigurePose pose, float progress)
    {
        // What it has lifted stays where the blow has landed.
        if (pose != FigurePose.Cast && FigureMotion.IsBlow(pose) && progress > FigureMotion.Hit)
            look = look with { Pieces = [.. look.Pieces.Where(static piece => piece.Place != Place.BothHands)] };
        if (FigureMotion.IsBlow(pose)) new Swoosh(look, pose).Draw(inker, progress);
        var stance = look.Style.At(pose, progress);
        var body = new Skeleton(look.Build, stance);
        var before = At(.06f);
        if (FigureMotion.IsBlow(pose) && progress < FigureMotion.Hit)
        {
            // A held weapon lags behind the wrist until the attack lands.
            stance = stance with { NearWrist = stance.NearWrist - Lag(body.NearArm, before.NearArm), FarWrist = stance.FarWrist - Lag(body.FarArm, before.FarArm) };
            body = new(look.Build, stance);
        }
        // Cloth and hair follow the body with a delay, and keep swinging after it has stopped.
        var swing = At(.14f).Neck - At(.2f).Neck;
        new PersonPainter(inker, look, body, stance, new(progress, body.Neck - before.Neck - swing * .6f)).Draw();

        Skeleton At(float ago) => new(look.Build, look.Style.At(pose, FigureMotion.Loops(pose) ? (progress + 1 - ago) % 1 : MathF.Max(0, progress - ago)));
    }

    /// <summary>The angle in degrees by which a weapon lags behind a turning arm.</summary>
    static float Lag(Limb now, Limb before) => Math.Clamp(MathF.IEEERemainder(now.Direction - before.Direction, MathF.Tau) * 180 / MathF.PI * .5f, -40, 40);

    public float Reach(FigureLook look, FigurePose pose) => new Swoosh(look, pose).Reach();

    public BlowPath Path(FigureLook look, FigurePose pose) => new Swoosh(look, pose).Path();

    public SKPoint Face(FigureLook look, FigurePose pose, float progress) => new Skeleton(look.Build, look.Style.At(pose, progress)).Head(12, 4);

    public (SKPoint Near, SKPoint Far)? Wrists(FigureLook look, FigurePose pose)
    {
        var body = new Skeleton(look.Build, look.Style.At(pose, 0));
        return (body.NearArm.End, body.FarArm.End);
    }
}
