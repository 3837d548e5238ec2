using Dorvane.Rules.Time;
using Myra.Graphics2D;

namespace Dorvane.Engine.Widgets;

/// <summary>A window onto something longer than itself, down or to the right. The wheel and a bar move it; when all fits, neither is there.</summary>
public abstract class Scroller : Panel
{
    /// <summary>What the bar takes at the side or at the foot.</summary>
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

    /// <summary>How far the window has gone, in pixels. It glides there. Set before there is anything to see, it counts from the first picture on.</summary>
    public int Offset
    {
        get;
        set => field = Length == 0 ? value : Math.Clamp(value, 0, Math.Max(0, Length - Room));
    }

    /// <summary>What there is to see, from end to end.</summary>
    internal int Length { get; private set; }

    /// <summary>What the window shows of it.</summary>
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

    /// <summary>What is shown has another length now. The window stays where it was, as far as there is something to see.</summary>
    protected void Resize(int length)
    {
        Length = length;
        Bar.Visible = length > Room;
        Offset = Offset;
        _shown = Offset;
        Place(Offset);
    }

    /// <summary>Puts what is shown into its place.</summary>
    protected abstract void Place(int offset);
}
