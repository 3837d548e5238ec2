using System.Text;
using FontStashSharp;
using Microsoft.Xna.Framework.Graphics;

namespace Dorvane.Engine.Typography;

public enum TextAlign { Left, Center, Right }

/// <summary>A text with tags, broken into lines and ready to draw, on a widget or in the world. The layout is computed once.</summary>
public sealed class TextLayout
{
    const float LineHeight = 1.22f;

    /// <summary>A line keeps at least so many words when it gives one to the next.</summary>
    const int LeastWords = 3;

    /// <summary>Stands between an old value and a new one.</summary>
    const char Arrow = '›';

    /// <param name="Spacing">Additional space between the letters, so that the text has the same width in every resolution.</param>
    readonly record struct Piece(string Text, FontFace Face, float Size, Color? Color, Texture2D? Glyph, Rectangle Place, string Link, int First, float Spacing = 0);

    readonly List<Piece> _pieces = [];
    readonly List<(int End, float Width)> _lines = [];
    readonly TextStyle _style;
    int _count;
    float _spacedFor = 1;

    public TextLayout(string text, TextStyle style, float widest = float.MaxValue, TextAlign align = TextAlign.Left)
    {
        _style = style;
        var line = new List<(Piece Piece, float Rise)>();
        float x = 0, y = 0, width = 0;
        var runs = TextMarkup.Read(text, style.Size);
        foreach (var (index, run) in runs.Index())
            if (run.Space > 0) x += run.Space;
            else if (run.Glyph.Length > 0) AddGlyph(run, index < runs.Count - 1 ? MeasureFirstWord(runs[index + 1]) : 0);
            else AddWords(run, index < runs.Count - 1 ? runs[index + 1] : null);
        Break();
        Size = new((int)MathF.Ceiling(width), (int)MathF.Ceiling(y));

        var room = widest < float.MaxValue ? widest : width;
        if (align == TextAlign.Left) return;
        AlignRows(room, align == TextAlign.Center ? .5f : 1);
        if (widest < float.MaxValue) Size = Size with { X = (int)widest };

        // A glyph stands before the word that it belongs to, and goes with it to the next line.
        void AddGlyph(TextRun run, float word)
        {
            if (style.Glyphs?.Invoke(run.Glyph) is not { } glyph) return;
            var (high, wide) = (run.Size * 1.15f, run.Size * 1.15f * glyph.Width / glyph.Height);
            if (x > 0 && (x + wide > widest || x + wide + word > widest && wide + word <= widest)) Break();
            line.Add((new("", style.Face, run.Size, null, glyph, new((int)x, 0, (int)wide, (int)high), run.Link, _count++), run.Rise * run.Size));
            x += wide + run.Size * .08f;
        }

        FontFace FaceOf(TextRun run) => run.Bold && style.Face == FontFace.Text ? FontFace.Strong : style.Face;

        float MeasureFirstWord(TextRun run)
        {
            var blanks = run.Text.Length - run.Text.TrimStart(' ').Length;
            var end = run.Text.IndexOfAny([' ', '\n'], blanks);
            return Fonts.Get(FaceOf(run), run.Size).MeasureString(end < 0 ? run.Text : run.Text[..end]).X;
        }

        void AddWords(TextRun run, TextRun? next)
        {
            var face = FaceOf(run);
            var font = Fonts.Get(face, run.Size);
            // Without extra space, the outlines of two words would close the gap between them, and bold words would run together.
            var gap = style.Outline > 0 ? 1.5f * style.Outline : face == FontFace.Title ? .1f * run.Size : 0;
            var rows = run.Text.Replace("\t", "    ").Split('\n');
            foreach (var (row, words) in rows.Index())
            {
                if (row > 0) Break();
                List<string> parts = [.. Wrap(words, font, widest, gap > 0)];
                foreach (var (index, part) in parts.Index())
                {
                    var size = font.MeasureString(part).X;
                    var needed = MeasureWhole(index);
                    if (needed > widest) needed = font.MeasureString(part.TrimEnd()).X;
                    // The last two words stay together, because a line with a single one looks like a mistake.
                    if (index == parts.Count - 2 && (next is null || row < rows.Length - 1) && line.Count >= LeastWords)
                    {
                        var pair = size + gap + font.MeasureString(parts[^1].TrimEnd()).X;
                        if (pair <= widest) needed = pair;
                    }
                    if (x > 0 && x + needed > widest) Break();
                    line.Add(
                        (new(part, face, run.Size, run.Color, null, new((int)MathF.Round(x), 0, (int)MathF.Ceiling(size), (int)run.Size), run.Link, _count), run.Rise * run.Size));
                    _count += part.Length;
                    x += part.EndsWith(' ') ? size + gap : size;
                }

                // "70 › 74" stays in one line, and so does a word whose end has another colour.
                float MeasureWhole(int index)
                {
                    var part = parts[index];
                    var isLast = index == parts.Count - 1;
                    if (!isLast && (part[0] == Arrow || parts[index + 1][0] == Arrow)) return font.MeasureString(part).X + gap + MeasureWhole(index + 1);
                    return isLast && row == rows.Length - 1 && next is { Text: [not (' ' or '\n'), ..] } && (part[0] == Arrow || part[^1] != ' ')
                        ? font.MeasureString(part).X + MeasureFirstWord(next.Value) : font.MeasureString(part.TrimEnd()).X;
                }
            }
        }

        void Break()
        {
            var high = line.Count == 0 ? style.Size : line.Max(one => (float)one.Piece.Place.Height);
            foreach (var (piece, rise) in line)
            {
                // Letters of different sizes share a baseline; pictures are centred in the line.
                var down = piece.Glyph is null ? (high - piece.Place.Height) * .82f : (high - piece.Place.Height) * .5f + high * .11f;
                _pieces.Add(piece with { Place = piece.Place with { Y = (int)(y + down - rise) } });
            }
            _lines.Add((_pieces.Count, x));
            width = Math.Max(width, x);
            y += high * LineHeight;
            x = 0;
            line.Clear();
        }
    }

    public Point Size { get; }

    /// <summary>The number of letters and glyphs, for a text that appears one by one.</summary>
    public int Count => _count;

    void AlignRows(float room, float share)
    {
        var at = 0;
        foreach (var (end, width) in _lines)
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

    /// <summary>Breaks at spaces. A single word that is too long breaks anywhere.</summary>
    static IEnumerable<string> Wrap(string row, SpriteFontBase font, float widest, bool hasGaps)
    {
        if (widest == float.MaxValue && !hasGaps)
        {
            if (row.Length > 0) yield return row;
            yield break;
        }
        var word = new StringBuilder();
        for (var i = 0; i < row.Length; i++)
        {
            word.Append(row[i]);
            var ends = i == row.Length - 1 || row[i] == ' ' && row[i + 1] != ' ';
            if (!ends && NextFits(row[i + 1])) continue;
            yield return word.ToString();
            word.Clear();
        }

        bool NextFits(char letter)
        {
            var width = font.MeasureString(word.Append(letter)).X;
            word.Length--;
            return width <= widest;
        }
    }
}
