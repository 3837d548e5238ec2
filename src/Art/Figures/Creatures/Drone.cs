using System.Numerics;
using Dorvane.Art.Figures.Drawing;

namespace Dorvane.Art.Figures.Creatures;

/// <summary>A patrol drone with one eye and two rotors.</summary>
sealed class Drone : Thing
{
    protected override float Height => 215;
    protected override Vector2 Face => new(22, 0);
    public override FigureFall Fall => new(168, new(0, -134));

    /// <summary>How far its laser reaches, so how far from its target it stays, and how much higher it ends.</summary>
    const float Beam = 300, Rise = 34;

    protected override void Draw(Inker inker, FigureLook look, Surface body, in Moment moment)
    {
        var palette = look.Palette;
        var dark = Tones.Of(0x3A3552);
        foreach (var side in new[] { 1, -1 })
        {
            var x = side * 72;
            inker.Solid(body.Soft(0, -26, 0, -26, x, -50, x, -50, x, -40, x, -40, 0, -6, 0, -6), dark, 4);
            inker.Solid(body.Soft(x - 9, -62, x + 9, -62, x + 11, -34, x - 11, -34), palette.Trim, 4);
            // The rotor blades blur into a flickering disc.
            var wide = 46 + 8 * MathF.Sin(moment.Phase * 40 + side);
            inker.Solid(body.Oval(x, -68, wide, 6), Tones.Of(0xC8D4EE), 2);
        }
        inker.Solid(body.Soft(20, 34, 20, 34, 66, 40, 66, 40, 70, 54, 70, 54, 16, 54, 16, 54), dark, 4);
        if (moment is { Force: >= 1, Tilt: > 0 }) Fire(inker, body(74, 47));
        else if (moment.Force > .3f) inker.Solid(body.Soft(70, 40, 94, 34, 86, 44, 108, 48, 86, 52, 92, 62, 70, 56), Tones.Of(0xFFF2A0), 0);

        var hull = body.Soft(-62, -8, -50, -40, -10, -54, 34, -48, 60, -22, 62, 12, 40, 38, -4, 46, -46, 32);
        inker.Solid(hull, palette.Main, 15);
        inker.Mark(body.Soft(-70, 4, 70, 16, 70, 60, -70, 60), palette.Second);
        inker.Stroke(body.Line(-66, 4, 0, 14, 64, 14), Inker.Ink, 3.2f);
        inker.Stroke(body.Line(-20, -52, -26, -10, -18, 12), Tones.Shade(palette.Main), 3);
        inker.Stroke(body.Line(-44, -20, -43, -20), palette.Trim, 7);
        inker.Stroke(body.Line(-44, -6, -43, -6), palette.Trim, 7);
        var visor = body.Soft(0, -30, 34, -34, 56, -16, 54, 6, 30, 16, 2, 8, -6, -12);
        inker.Solid(visor, Tones.Of(0x2B2442), 5);
        Eye(inker, body, 28, -9, moment.Hurt ? Tones.Of(0x8A84A0) : palette.Eyes, 15, visor);
        inker.Stroke(body.Line(8, -30, 32, -28, 50, -20), Inker.Ink, 5);
    }

    /// <summary>The beam goes up to the chest of its target, however far the drone leans forward.</summary>
    static void Fire(Inker inker, Vector2 muzzle)
    {
        Surface ahead = (x, y) => muzzle + new Vector2(x, y - Rise * x / Beam);
        inker.Solid(ahead.Soft(-4, -9, -4, -9, Beam, -13, Beam, -13, Beam, 13, Beam, 13, -4, 9, -4, 9), Tones.Of(0xFF3A4A), 0);
        inker.Mark(ahead.Soft(-4, -4, -4, -4, Beam, -6, Beam, -6, Beam, 6, Beam, 6, -4, 4, -4, 4), Tones.Of(0xFFF4E0));
    }
}
