using Myra.Graphics2D;

namespace Dorvane.Client.Tutorial;

/// <summary>A frame around the part of the screen that a text is about. It pulsates where the player should click, and lets the mouse through.</summary>
sealed class Highlight : Widget
{
    const float SeekSpeed = 11;
    const int RingWidth = 8, Wave = 26;

    readonly IImage _ring;
    float _time, _flash, _way;

    public Highlight(Ui ui)
    {
        _ring = ui.Frames.Ring;
        (HorizontalAlignment, VerticalAlignment) = (HorizontalAlignment.Stretch, VerticalAlignment.Stretch);
    }

    public Rectangle? Place { get; set; }

    /// <summary>Whether the player should click there.</summary>
    public bool IsInviting { get; set; }

    /// <summary>Lets the frame grow from the middle of its next place.</summary>
    public void Seek() => _way = 1;

    /// <summary>Lights up after a click elsewhere.</summary>
    public void Flash() => _flash = 1;

    public void Update(float seconds)
    {
        _time += seconds;
        if (Place is not null) _way *= MathF.Exp(-SeekSpeed * seconds);
        _flash = Math.Max(0, _flash - 2 * seconds);
    }

    public override bool InputFallsThrough(Point localPos) => true;

    public override void InternalRender(RenderContext context)
    {
        if (Place is not { } place) return;
        // Nothing on the screen is brighter.
        if (IsInviting) context.FillRectangle(place, Color.White with { A = 0 } * (.07f + .05f * MathF.Sin(_time * 6) + .3f * _flash));
        place.Inflate(RingWidth, RingWidth);
        var frame = place;
        frame.Inflate(-frame.Width * _way / 4, -frame.Height * _way / 4);
        _ring.Draw(context, frame, Color.White * ((1 - _way) * (.85f + .15f * MathF.Sin(_time * 6))));
        if (!IsInviting) return;
        // Growing rings are noticed from everywhere on the screen. They don't grow upward, where they would cover the text above the skills.
        var wave = _time * .9f % 1;
        var way = (int)(Wave * wave);
        place = new(place.X - way, place.Y, place.Width + 2 * way, place.Height + way);
        _ring.Draw(context, place, Color.White * (.7f * (1 - wave) * (1 - _way)));
    }
}
