using FontStashSharp;

namespace Dorvane.Engine.Typography;

public enum TextAlign { Left, Center, Right }

/// <summary>A text with tags, broken into lines and ready to draw, on a widget or in the world. The layout is computed once, by a <see cref="LineBreaker"/>.</summary>
public sealed class TextLayout
{
    readonly List<TextPiece> _pieces;
    readonly TextStyle _style;
    float _spacedFor = 1;

    public TextLayout(string text, TextStyle style, float widest = float.MaxValue, TextAlign align = TextAlign.Left)
    {
        var breaker = new LineBreaker(style, widest);
        breaker.Add(text);
        (_pieces, _style, Count) = (breaker.Pieces, style, breaker.Count);
        var hasRoom = align != TextAlign.Left && widest < float.MaxValue;
        Size = new((int)MathF.Ceiling(hasRoom ? (int)widest : breaker.Width), (int)MathF.Ceiling(breaker.Height));
        if (align != TextAlign.Left) Align(breaker.Lines, hasRoom ? widest : breaker.Width, align == TextAlign.Center ? .5f : 1);
    }

    public Point Size { get; }

    /// <summary>The number of letters and glyphs, for a text that appears one by one.</summary>
    public int Count { get; }

    /// <param name="share">The part of a line's spare room that comes before it.</param>
    void Align(List<(int End, float Width)> lines, float room, float share)
    {
        var at = 0;
        foreach (var (end, width) in lines)
            for (; at < end; at++)
                _pieces[at] = _pieces[at] with { Place = _pieces[at].Place with { X = _pieces[at].Place.X + (int)((room - width) * share) } };
    }

    /// <summary>The link at a point of the text, or an empty text.</summary>
    public string LinkAt(Point point)
    {
        foreach (var piece in _pieces)
            if (piece.Link.Length > 0 && piece.Place.Contains(point)) return piece.Link;
        return "";
    }

    public void Draw(TextPainter painter, Vector2 position, float opacity = 1, float scale = 1, int shown = int.MaxValue)
    {
        if (_spacedFor != Canvas.Scale) Space();
        foreach (var piece in _pieces)
        {
            if (piece.First >= shown) break;
            var place = position + piece.Place.Location.ToVector2() * scale;
            if (piece.Glyph is { } glyph)
            {
                painter.Draw(glyph, place, null, Color.White * opacity, 0, new Vector2(piece.Place.Height * scale / glyph.Height), 0);
                continue;
            }
            var text = shown - piece.First < piece.Text.Length ? piece.Text[..(shown - piece.First)] : piece.Text;
            var color = piece.Color ?? _style.Color;
            painter.Shade(place.Y, piece.Place.Height * scale * 1.1f, piece.Color is null ? _style.LowerColor * opacity : null);
            var (font, outline) = (Fonts.GetDrawn(piece.Face, piece.Size), (int)MathF.Round(_style.Outline * Canvas.Scale));
            if (outline > 0)
            {
                font.DrawText(painter, text, place, color * opacity, scale: new Vector2(scale), characterSpacing: piece.Spacing, effect: FontSystemEffect.Stroked, effectAmount: outline);
                // Each letter's outline lies on the one before. In small capitals, that would cut off the arms of "TT".
                place += new Vector2(outline / Canvas.Scale * scale);
            }
            font.DrawText(painter, text, place, color * opacity, scale: new Vector2(scale), characterSpacing: piece.Spacing);
        }
        painter.Shade(0, 0, null);
    }

    /// <summary>Letters have whole pixels as widths, so at twice the size they aren't exactly twice as wide. The spacing makes up for the difference.</summary>
    void Space()
    {
        _spacedFor = Canvas.Scale;
        for (var i = 0; i < _pieces.Count; i++)
        {
            var piece = _pieces[i];
            if (piece.Text.Length < 2) continue;
            var spare = Fonts.Get(piece.Face, piece.Size).MeasureString(piece.Text).X - Fonts.GetDrawn(piece.Face, piece.Size).MeasureString(piece.Text).X;
            _pieces[i] = piece with { Spacing = spare * Canvas.Scale / (piece.Text.Length - 1) };
        }
    }
}
