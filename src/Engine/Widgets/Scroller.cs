using Dorvane.Rules.Time;
using Myra.Graphics2D;

namespace Dorvane.Engine.Widgets;

/// <summary>Shows a part of something longer, vertically or horizontally. It scrolls by mouse wheel and bar, unless everything fits.</summary>
public abstract class Scroller : Panel
{
    /// <summary>The room for the bar at the right or lower edge.</summary>
    public const int BarRoom = 24;
    const float Speed = 22, PerTurn = 1.5f;

    readonly Clock _clock;
    double _seen;
    float _shown;

    protected Scroller(Ui ui, int width, int height, bool isHorizontal)
    {
        (_clock, Width, Height, IsHorizontal, ClipToBounds) = (ui.Clock, width, height, isHorizontal, true);
        Bar = new ScrollBar(this, ui.Frames) { Visible = false };
        Widgets.Add(Bar);
    }

    public bool IsHorizontal { get; }

    protected Widget Bar { get; }

    /// <summary>The scrolled distance in pixels, which changes smoothly. It can be set before there is any content, and applies as soon as there is.</summary>
    public int Offset
    {
        get;
        set => field = Length == 0 ? value : Math.Clamp(value, 0, Math.Max(0, Length - Room));
    }

    /// <summary>The length of the whole content.</summary>
    internal int Length { get; private set; }

    /// <summary>The length of the visible part.</summary>
    public int Room => (IsHorizontal ? Width : Height) ?? 0;

    protected override bool AcceptsMouseWheel => Length > Room;

    public override void OnMouseWheel(float delta) => Offset -= (int)(delta * PerTurn);

    public override void InternalRender(RenderContext context)
    {
        if (_shown != Offset)
        {
            _shown += (Offset - _shown) * Ease.Share(Speed, (float)(_clock.Now - _seen));
            if (Math.Abs(Offset - _shown) < 1) _shown = Offset;
            Place((int)_shown);
        }
        _seen = _clock.Now;
        base.InternalRender(context);
    }

    /// <summary>Sets a new length of the content. The position stays the same as far as possible.</summary>
    protected void Resize(int length)
    {
        Length = length;
        Bar.Visible = length > Room;
        Offset = Offset;
        _shown = Offset;
        Place(Offset);
    }

    /// <summary>Moves the content.</summary>
    protected abstract void Place(int offset);
}
