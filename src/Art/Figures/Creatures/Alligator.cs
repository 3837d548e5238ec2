/*
 * Draws an alligator in side view, facing positive x, from shapes laid over each other from back
 * to front. The trunk, tail and head go through the body surface and take on its movement, while
 * the legs are placed from the moment's offset alone and stay upright on the floor. The lower jaw
 * has a surface of its own that turns on a hinge in the head.
 */
using System.Numerics;
using Dorvane.Art.Figures.Drawing;
using SkiaSharp;

namespace Dorvane.Art.Figures.Creatures;

/// <summary>An alligator with large jaws.</summary>
sealed class Alligator : Thing
{
    protected override Vector2 Face => new(86, -120);

    /// <summary>Falls over its tail onto its back.</summary>
    public override FigureFall Fall => new(180, new(-60, -52));

    protected override void Draw(Inker inker, FigureLook look, Surface body, in Moment moment)
    {
        SKColor back = look.Palette.Main, belly = look.Palette.Second;
        var far = Tones.Mix(back, Tones.Shade(back), .6f);
        var step = MathF.Sin(moment.Phase * MathF.Tau) * 8;
        // Copied out because the local function below can't capture an in parameter.
        var root = moment.Move;
        // Legs move in diagonal pairs: the far front and near hind leg go by +step, the other two
        // by -step. The far pair comes before the trunk, the near pair after it.
        Leg(96 + step, far);
        Leg(-70 - step, far);
        inker.Solid(body.Soft(-60, -104, -130, -96, -190, -60, -236, -64, -262, -96, -262, -96, -250, -40, -190, -14, -120, -22, -60, -30), back, 9);
        inker.Solid(body.Soft(-110, -76, -80, -116, -10, -128, 60, -120, 96, -96, 100, -50, 60, -22, -30, -18, -90, -28), back, 15);
        // This shape goes far below the trunk, so it relies on being held to the Solid just before
        // it. Keep the two together.
        inker.Mark(body.Soft(-120, -44, -40, -36, 40, -40, 110, -60, 110, 0, -120, 0), belly);
        for (var i = 0; i < 7; i++)
        {
            var x = -150 + i * 34;
            // The first two spikes climb along the tail, from -88 to -100. The others follow the
            // arch of the back, from -112 up to about -124 and down again.
            var y = i < 2 ? -88 - i * 12 : -112 - MathF.Sin((i - 2) * .7f) * 12;
            inker.Solid(body.Soft(x - 12, y + 8, x - 12, y + 8, x - 3, y - 18, x - 3, y - 18, x + 14, y + 6, x + 14, y + 6), far, 3);
        }
        Leg(62 - step, back);
        Leg(-104 + step, back);

        // The jaws open further in stronger attacks.
        var open = moment.Hurt ? 12 : 10 + MathF.Max(0, moment.Force) * 44;
        var (sin, cos) = MathF.SinCos(open * MathF.PI / 180);
        // Turns points around the hinge at (74, -74), then passes them through body. A positive
        // angle swings the jaw down: 10 degrees without force, 54 at a force of 1.
        Surface lower = (x, y) => body(74 + x * cos - y * sin, -74 + x * sin + y * cos);
        inker.Solid(lower.Soft(-10, -14, 60, -10, 126, -10, 132, 4, 110, 16, 30, 20, -14, 14), belly, 6);
        for (var i = 0; i < 6; i++) inker.Solid(lower.Soft(30 + i * 16, -6, 30 + i * 16, -6, 36 + i * 16, -22, 36 + i * 16, -22, 42 + i * 16, -6, 42 + i * 16, -6), Tones.Of(0xFFFBF0), 1);
        // The upper teeth come before the head, which then covers their roots.
        for (var i = 0; i < 6; i++) inker.Solid(body.Soft(112 + i * 17, -82, 112 + i * 17, -82, 119 + i * 17, -64, 119 + i * 17, -64, 126 + i * 17, -82, 126 + i * 17, -82), Tones.Of(0xFFFBF0), 1);
        var head = body.Soft(50, -70, 52, -116, 78, -146, 104, -142, 116, -116, 160, -104, 204, -112, 220, -96, 214, -80, 150, -76, 90, -72);
        inker.Solid(head, back, 10);
        inker.Mark(body.Oval(206, -102, 5, 4), Inker.Ink, head);
        if (moment.Hurt) inker.Stroke(body.Line(80, -132, 96, -124, 96, -124, 80, -116), Inker.Ink, 5);
        else
        {
            inker.Mark(body.Soft(78, -128, 78, -128, 94, -134, 110, -122, 110, -122, 98, -114, 84, -116), look.Palette.Eyes, head);
            inker.Mark(body.Oval(95, -123, 3, 6), Inker.Ink, head);
            inker.Stroke(body.Line(72, -136, 94, -134, 114, -120), Inker.Ink, 5.4f);
        }
        for (var i = 0; i < 3; i++) inker.Stroke(body.Line(134 + i * 20, -98, 140 + i * 20, -97), Tones.Shade(back), 4);

        void Leg(float x, SKColor colour)
        {
            Surface ground = (a, b) => root + new Vector2(x + a, b);
            inker.Solid(ground.Soft(-22, -64, 20, -64, 20, -24, 40, -12, 42, 0, 42, 0, -20, 0, -20, 0, -16, -24), colour, 7);
            for (var i = 0; i < 3; i++) inker.Solid(ground.Soft(12 + i * 12, -8, 12 + i * 12, -8, 26 + i * 12, 0, 26 + i * 12, 0, 10 + i * 12, 0, 10 + i * 12, 0), Tones.Of(0xFFFBF0), 0);
        }
    }
}
