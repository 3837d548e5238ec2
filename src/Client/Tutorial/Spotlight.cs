using Myra.Graphics2D;

namespace Dorvane.Client.Tutorial;

/// <summary>Darkens the screen but for one place, and keeps the mouse from whatever lies below. An open place can be clicked through.</summary>
sealed class Spotlight : Widget
{
    /// <summary>How dark all else is for whoever reads, and for whoever shall do something there.</summary>
    const float Dark = .42f, Dim = .2f, FadeSpeed = 9, SeekSpeed = 11;
    const int RingWidth = 8, Wave = 26;

    readonly IImage _ring;
    float _time, _shade, _flash, _way;

    public Spotlight(Ui ui)
    {
        _ring = ui.Frames.Ring;
        (HorizontalAlignment, VerticalAlignment) = (HorizontalAlignment.Stretch, VerticalAlignment.Stretch);
    }

    /// <summary>What stays bright.</summary>
    public Rectangle? Place { get; set; }

    /// <summary>Where the player can click as well.</summary>
    public IReadOnlyList<Rectangle> Others { get; set; } = [];

    /// <summary>Clicks on the place go to what lies there.</summary>
    public bool IsOpen { get; set; }

    public bool IsOpenAt(Point point) => IsOpen && Covers(point);

    public bool Covers(Point point) => Place is { } place && place.Contains(point) || Others.Any(other => other.Contains(point));

    /// <summary>The player shall click on the place.</summary>
    public bool IsInviting { get; set; }

    /// <summary>The player shall do something on the field, which is bright for it.</summary>
    public bool IsSoft { get; set; }

    /// <summary>The frame of the next place grows out of it.</summary>
    public void Seek() => _way = 1;

    /// <summary>Shows the place to whoever has missed it.</summary>
    public void Flash() => _flash = 1;

    /// <summary>Only while there is something to read: the field is bright for whoever acts.</summary>
    public bool IsOn { get; set; }

    public void Update(float seconds)
    {
        _time += seconds;
        if (IsOn && Place is not null) _way *= MathF.Exp(-SeekSpeed * seconds);
        _flash = Math.Max(0, _flash - 2 * seconds);
        _shade += ((!IsOn ? 0 : IsInviting || IsSoft ? Dim : Dark) - _shade) * Ease.Share(FadeSpeed, seconds);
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
        hole = Rectangle.Intersect(hole, all);
        context.FillRectangle(new Rectangle(all.X, all.Y, all.Width, hole.Y - all.Y), shade);
        context.FillRectangle(new Rectangle(all.X, hole.Bottom, all.Width, all.Bottom - hole.Bottom), shade);
        context.FillRectangle(new Rectangle(all.X, hole.Y, hole.X - all.X, hole.Height), shade);
        context.FillRectangle(new Rectangle(hole.Right, hole.Y, all.Right - hole.Right, hole.Height), shade);
        Frame(context, hole);
        foreach (var other in Others) Frame(context, other);
    }

    void Frame(RenderContext context, Rectangle place)
    {
        // Nothing on the screen is brighter.
        if (IsInviting) context.FillRectangle(place, Color.White with { A = 0 } * (.07f + .05f * MathF.Sin(_time * 6) + .3f * _flash));
        place.Inflate(RingWidth, RingWidth);
        var frame = place;
        frame.Inflate(-frame.Width * _way / 4, -frame.Height * _way / 4);
        _ring.Draw(context, frame, Color.White * ((1 - _way) * (.85f + .15f * MathF.Sin(_time * 6))));
        if (!IsInviting) return;
        // Rings that go out from it are seen from everywhere.
        var wave = _time * .9f % 1;
        place.Inflate(Wave * wave, Wave * wave);
        _ring.Draw(context, place, Color.White * (.7f * (1 - wave) * (1 - _way)));
    }
}
