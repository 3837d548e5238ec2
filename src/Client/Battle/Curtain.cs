/*
 * Two dark halves with orange inner edges cover the canvas; each Update slides them further apart,
 * and hides the layer once they have moved half its width.
 */
using Myra.Graphics2D.Brushes;

namespace Dorvane.Client.Battle;

/// <summary>Covers the screen until the battle begins, and then parts in the middle.</summary>
sealed class Curtain : ShowLayer
{
    const float PartingTime = .6f;

    float _time;

    public Curtain()
    {
        // Left half first, since Update moves the halves by their index in Widgets.
        foreach (var half in (int[])[0, 1])
        {
            var edge = new Panel { Width = 8, Height = Canvas.Height, Background = new SolidBrush(Palette.Orange) };
            Widgets.Add(new Panel { Background = new SolidBrush(Palette.Ink) }.Sized(Canvas.Width / 2, Canvas.Height)
                .At(half * Canvas.Width / 2, 0).With(half == 0 ? edge.FromRight() : edge));
        }
    }

    public void Update(float time)
    {
        if (!Visible) return;
        _time += time;
        // Capped at 1, so a long frame can't overshoot the end of the easing.
        var way = (int)(Canvas.Width / 2 * Ease.Out(Math.Min(1, _time / PartingTime)));
        (Widgets[0].Left, Widgets[1].Left) = (-way, Canvas.Width / 2 + way);
        Visible = way < Canvas.Width / 2;
    }
}
