using System.Numerics;
using Dorvane.Art.Figures.Drawing;
using SkiaSharp;

namespace Dorvane.Art.Figures.Creatures;

/// <summary>Machines and other objects that fight. They have no limbs to pose, so they tilt, hop and shake as a whole.</summary>
abstract class Thing : ICreature
{
    /// <summary>The state in a pose: offset, tilt, and the strength of the action, from 0 to 1.</summary>
    protected readonly record struct Moment(Vector2 Move, float Tilt, float Force, float Phase, bool Hurt, bool Lies = false);

    /// <summary>The height of the pivot above the ground. If it isn't 0, the object floats.</summary>
    protected virtual float Height => 0;

    /// <summary>Its visible height when lying on its back, relative to the standing one.</summary>
    protected virtual float Depth => 1;

    /// <summary>The object doesn't leave its place, and only bends.</summary>
    protected virtual bool Rooted => false;

    protected abstract void Draw(Inker inker, FigureLook look, Surface body, in Moment moment);

    protected abstract Vector2 Face { get; }

    public abstract FigureFall Fall { get; }

    SKPoint ICreature.Face(FigureLook look, FigurePose pose, float progress) => Face + new Vector2(0, -Height);

    public void Draw(Inker inker, FigureLook look, FigurePose pose, float progress)
    {
        var wave = MathF.Sin(progress * MathF.Tau);
        // Draws back, swings slightly beyond the hit, and returns slowly.
        var blow = progress < FigureMotion.Flight ? -progress / FigureMotion.Flight * .45f
            : progress < FigureMotion.Hit ? -.45f + (progress - FigureMotion.Flight) / (FigureMotion.Hit - FigureMotion.Flight) * 1.45f
            : progress < .46f ? 1 : progress < FigureMotion.Return ? 1.08f : (1 - progress) / (1 - FigureMotion.Return);
        var shaken = MathF.Min(1, (1 - progress) * 2.2f);
        var floats = Height > 0;
        var moment = pose switch
        {
            FigurePose.Idle => new Moment(floats ? new(0, wave * 7) : default, floats ? wave * 2 : wave * 1.6f, 0, progress, false),
            FigurePose.Walk => new(new(0, floats ? wave * 5 : -MathF.Abs(wave) * 16), floats ? 12 : wave * 7, 0, progress, false),
            FigurePose.AtkLight => new(new(blow * 34, 0), blow * 16, blow, progress, false),
            FigurePose.AtkMid => new(new(blow * 50, -MathF.Max(0, blow) * 14), blow * 22, blow, progress, false),
            FigurePose.AtkHard => new(new(blow * 62, -MathF.Max(0, blow) * 30), blow * 30, blow, progress, false),
            FigurePose.Cast => new(new(0, -MathF.Max(0, blow) * 44), blow * -12, MathF.Max(0, blow), progress, false),
            FigurePose.Taunt => new(new(0, -MathF.Abs(MathF.Sin(progress * 12)) * 10), MathF.Sin(progress * 18) * 7, .5f, progress, false),
            FigurePose.Damaged => new(new(-shaken * 24, 0), -shaken * 18, 0, progress, true),
            FigurePose.Ready => new(new(0, floats ? wave * 9 : -MathF.Abs(wave) * 5), 5, .2f, progress, false),
            FigurePose.Tired => new(new(0, floats ? 16 + wave * 9 : 0), 8 + wave * 3, 0, progress, false),
            FigurePose.Cheer => new(new(0, -MathF.Sin(progress * MathF.PI) * 34), wave * 9, .5f, progress, false),
            FigurePose.Beaten => new(default, 0, 0, 0, true, true),
            _ => new(default, 0, 0, 0, false),
        };
        if (Rooted) moment = moment with { Move = default };
        var (sin, cos) = MathF.SinCos(moment.Tilt * MathF.PI / 180);
        var place = new Vector2(0, -Height) + moment.Move;
        var high = moment.Lies ? Depth : 1;
        Draw(inker, look, (x, y) => place + new Vector2(x * cos - y * high * sin, x * sin + y * high * cos), moment);
    }

    protected static void Eye(Inker inker, Surface body, float x, float y, SKColor colour, float size, SKPath within)
    {
        inker.Mark(body.Oval(x, y, size, size), Tones.Dark(colour, .55f), within);
        inker.Mark(body.Oval(x + 1, y, size * .68f, size * .68f), colour, within);
        inker.Mark(body.Oval(x + size * .25f, y - size * .3f, size * .24f, size * .2f), SKColors.White, within);
    }
}
