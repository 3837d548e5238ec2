/*
 * Paints the charging station from back to front: a dark core, the coil, the bars in front of it,
 * then the cap and base that cover the ends of the bars. One charge value, a sine of the moment's
 * phase, lightens both the coil and the lamp. Thing supplies the tilted surface.
 */
using System.Numerics;
using Dorvane.Art.Figures.Drawing;

namespace Dorvane.Art.Figures.Creatures;

/// <summary>A charging station: a caged coil with a pulsing lamp.</summary>
sealed class Generator : Thing
{
    protected override bool Rooted => true;
    protected override Vector2 Face => new(0, -170);
    public override FigureFall Fall => new(94, new(-50, 0));

    protected override void Draw(Inker inker, FigureLook look, Surface body, in Moment moment)
    {
        var palette = look.Palette;
        var steel = Tones.Of(0x8E97B4);
        // Runs between 0 and 1, starting at .5. Beaten has a fixed phase of 0, so there the lamp
        // stays steady.
        var charge = .5f + .5f * MathF.Sin(moment.Phase * MathF.Tau);
        inker.Solid(body.Soft(-40, -260, -40, -260, 40, -260, 40, -260, 44, -60, 44, -60, -44, -60, -44, -60), Tones.Of(0x2B2442), 6);
        // Being hurt sets the lightening of the coil to 0, but doesn't touch the lamp.
        for (var i = 0; i < 6; i++) inker.Solid(body.Soft(-36, -86 - i * 30, 0, -78 - i * 30, 36, -86 - i * 30, 36, -100 - i * 30, 0, -92 - i * 30, -36, -100 - i * 30), Tones.Light(palette.Eyes, moment.Hurt ? 0 : charge * .6f), 4);
        foreach (var x in new[] { -56f, 44f }) inker.Solid(body.Soft(x, -266, x, -266, x + 12, -266, x + 12, -266, x + 12, -54, x + 12, -54, x, -54, x, -54), steel, 4);
        inker.Solid(body.Soft(-72, -252, -64, -286, 64, -286, 72, -252), palette.Main, 9);
        inker.Solid(body.Oval(0, -304, 22, 20), Tones.Light(palette.Eyes, charge * .5f), 5);
        inker.Solid(body.Soft(-84, -62, -70, -74, 70, -74, 84, -62, 92, 0, 92, 0, -92, 0, -92, 0), palette.Main, 12);
        // The first stripe reaches out to -108, beyond the base's edge at -92, and is clipped
        // there.
        for (var i = 0; i < 6; i++) inker.Mark(body.Soft(-96 + i * 34, -16, -96 + i * 34, -16, -80 + i * 34, -16, -80 + i * 34, -16, -92 + i * 34, 4, -92 + i * 34, 4, -108 + i * 34, 4, -108 + i * 34, 4), palette.Trim);
        inker.Mark(body.Soft(6, -64, 6, -64, -16, -40, -16, -40, -2, -40, -2, -40, -8, -22, -8, -22, 16, -46, 16, -46, 2, -46, 2, -46), palette.Trim);
    }
}
