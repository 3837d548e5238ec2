using Myra.Graphics2D;

namespace Dorvane.Client.Tutorial;

/// <summary>Darkens the screen but for one place, and keeps the mouse from whatever lies below. An open place can be clicked through.</summary>
sealed class Spotlight : Widget
{
    const float Dark = .42f, FadeSpeed = 9;
    const int Edge = 6, RingWidth = 8;

    readonly IImage _ring;
    float _time, _shade;

    public Spotlight(Ui ui)
    {
        _ring = ui.Frames.Ring;
        (HorizontalAlignment, VerticalAlignment) = (HorizontalAlignment.Stretch, VerticalAlignment.Stretch);
    }

    /// <summary>What stays bright.</summary>
    public Rectangle? Place { get; set; }

    /// <summary>Clicks on the place go to what lies there.</summary>
    public bool IsOpen { get; set; }

    public bool IsOpenAt(Point point) => IsOpen && Place is { } place && place.Contains(point);

    /// <summary>Only while there is something to read: the field is bright for whoever acts.</summary>
    public bool IsOn { get; set; }

    public void Update(float seconds)
    {
        _time += seconds;
        _shade += ((IsOn ? Dark : 0) - _shade) * Ease.Share(FadeSpeed, seconds);
    }

    public override bool InputFallsThrough(Point localPos) => IsOpenAt(localPos);

    public override void InternalRender(RenderContext context)
    {
        var all = ActualBounds;
        var shade = Palette.Ink * _shade;
        if (!IsOn || Place is not { } hole)
        {
            context.FillRectangle(all, shade);
            return;
        }
        hole.Inflate(Edge, Edge);
        hole = Rectangle.Intersect(hole, all);
        context.FillRectangle(new Rectangle(all.X, all.Y, all.Width, hole.Y - all.Y), shade);
        context.FillRectangle(new Rectangle(all.X, hole.Bottom, all.Width, all.Bottom - hole.Bottom), shade);
        context.FillRectangle(new Rectangle(all.X, hole.Y, hole.X - all.X, hole.Height), shade);
        context.FillRectangle(new Rectangle(hole.Right, hole.Y, all.Right - hole.Right, hole.Height), shade);
        hole.Inflate(RingWidth, RingWidth);
        _ring.Draw(context, hole, Color.White * (.85f + .15f * MathF.Sin(_time * 6)));
    }
}
