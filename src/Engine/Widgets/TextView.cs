using Myra.Graphics2D;

namespace Dorvane.Engine.Widgets;

/// <summary>A text with tags. It can appear letter by letter, and explains its links when the mouse points at them.</summary>
public sealed class TextView : Widget
{
    string _text;
    TextStyle _style;
    TextAlign _align;
    TextLayout? _layout;
    int _width;

    /// <summary>The explained link, and the hint for the rest of the text.</summary>
    string _link = "";
    string? _hint;

    public TextView(string text, TextStyle style) => (_text, _style) = (text, style);

    /// <summary>Returns the hint for a link. Without it, links are for the screen, which can read <see cref="PointedLink"/>.</summary>
    public Func<string, string>? ExplainLink { get; set; }

    /// <summary>The link under the mouse, or an empty text.</summary>
    public string PointedLink => LocalMousePosition is { } point ? Layout(ActualBounds.Width).LinkAt(point - Start) : "";

    public string Text
    {
        get => _text;
        set
        {
            if (_text == value) return;
            _text = value;
            Forget();
        }
    }

    public TextStyle Style
    {
        get => _style;
        set
        {
            if (_style == value) return;
            _style = value;
            Forget();
        }
    }

    public TextAlign Align
    {
        get => _align;
        set
        {
            _align = value;
            Forget();
        }
    }

    /// <summary>Breaks lines at the width of the widget.</summary>
    public bool Wraps { get; set; }

    /// <summary>How many letters are shown.</summary>
    public int Shown { get; set; } = int.MaxValue;

    /// <summary>The number of letters and glyphs, without tags.</summary>
    public int Count => Layout(_width).Count;

    public override void OnMouseMoved()
    {
        base.OnMouseMoved();
        if (ExplainLink is null || PointedLink == _link) return;
        if (_link.Length == 0) _hint = Tooltip;
        _link = PointedLink;
        Tooltip = _link.Length > 0 ? ExplainLink(_link) : _hint;
    }

    protected override Point InternalMeasure(Point availableSize) => Layout(availableSize.X).Size;

    protected override void InternalArrange() => Layout(ActualBounds.Width);

    public override void InternalRender(RenderContext context)
    {
        Layout(ActualBounds.Width).Draw(WidgetTextPainter.On(context), Start.ToVector2(), shown: Shown);
    }

    /// <summary>The upper left corner of the text. With line breaks, the layout already aligns the lines.</summary>
    Point Start
    {
        get
        {
            var spare = ActualBounds.Width - Layout(ActualBounds.Width).Size.X;
            return ActualBounds.Location + new Point(Wraps ? 0 : _align switch { TextAlign.Center => spare / 2, TextAlign.Right => spare, _ => 0 }, 0);
        }
    }

    TextLayout Layout(int width)
    {
        if (_layout is not null && (!Wraps || _width == width)) return _layout;
        _width = width;
        return _layout = new(_text, _style, Wraps && width > 0 ? width : float.MaxValue, _align);
    }

    void Forget()
    {
        _layout = null;
        InvalidateMeasure();
    }
}
