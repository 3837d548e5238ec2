using System.Text;
using FontStashSharp;

namespace Dorvane.Engine.Typography;

/// <summary>Breaks a text with tags into lines, and finds the place of each piece.</summary>
/// <param name="widest">The room for a line.</param>
sealed class LineBreaker(TextStyle style, float widest)
{
    const float LineHeight = 1.22f;

    /// <summary>A line keeps at least so many words when it gives one to the next.</summary>
    const int LeastWords = 3;

    /// <summary>Stands between an old value and a new one.</summary>
    const char Arrow = '›';

    readonly List<(TextPiece Piece, float Rise)> _line = [];

    /// <summary>Where the next piece begins in its line.</summary>
    float _x;

    public List<TextPiece> Pieces { get; } = [];

    /// <summary>For each line the number of pieces up to its end, and its width.</summary>
    public List<(int End, float Width)> Lines { get; } = [];

    /// <summary>The number of letters and glyphs.</summary>
    public int Count { get; private set; }

    public float Width { get; private set; }
    public float Height { get; private set; }

    public void Add(string text)
    {
        var runs = TextMarkup.Read(text, style.Size);
        foreach (var (index, run) in runs.Index())
        {
            TextRun? next = index < runs.Count - 1 ? runs[index + 1] : null;
            if (run.Space > 0) _x += run.Space;
            else if (run.Glyph.Length > 0) AddGlyph(run, next);
            else AddWords(run, next);
        }
        Break();
    }

    /// <summary>A glyph stands before the word that it belongs to, and goes with it to the next line.</summary>
    void AddGlyph(TextRun run, TextRun? next)
    {
        if (style.Glyphs?.Invoke(run.Glyph) is not { } glyph) return;
        var (high, wide, word) = (run.Size * 1.15f, run.Size * 1.15f * glyph.Width / glyph.Height, next is { } words ? MeasureFirstWord(words) : 0);
        if (_x > 0 && (_x + wide > widest || _x + wide + word > widest && wide + word <= widest)) Break();
        _line.Add((new("", style.Face, run.Size, null, glyph, new((int)_x, 0, (int)wide, (int)high), run.Link, Count++), run.Rise * run.Size));
        _x += wide + run.Size * .08f;
    }

    void AddWords(TextRun run, TextRun? next)
    {
        var rows = run.Text.Replace("\t", "    ").Split('\n');
        foreach (var (row, words) in rows.Index())
        {
            if (row > 0) Break();
            AddRow(run, words, row == rows.Length - 1 ? next : null);
        }
    }

    /// <param name="next">What follows without a line break; null if nothing does.</param>
    void AddRow(TextRun run, string words, TextRun? next)
    {
        var face = FaceOf(run);
        var font = Fonts.Get(face, run.Size);
        // Without extra space, the outlines of two words would close the gap between them, and bold words would run together.
        var gap = style.Outline > 0 ? 1.5f * style.Outline : face == FontFace.Title ? .1f * run.Size : 0;
        List<string> parts = [.. Wrap(words, font, gap > 0)];
        foreach (var (index, part) in parts.Index())
        {
            if (_x > 0 && _x + MeasureNeeded(index) > widest) Break();
            var size = font.MeasureString(part).X;
            _line.Add((new(part, face, run.Size, run.Color, null, new((int)MathF.Round(_x), 0, (int)MathF.Ceiling(size), (int)run.Size), run.Link, Count), run.Rise * run.Size));
            Count += part.Length;
            _x += part.EndsWith(' ') ? size + gap : size;
        }

        // The room that a part needs in a line, with all that has to stand beside it.
        float MeasureNeeded(int index)
        {
            // The last two words stay together, because a line with a single one looks like a mistake.
            if (index == parts.Count - 2 && next is null && _line.Count >= LeastWords
                && font.MeasureString(parts[index]).X + gap + font.MeasureString(parts[^1].TrimEnd()).X is var pair && pair <= widest) return pair;
            var whole = MeasureWhole(index);
            return whole <= widest ? whole : font.MeasureString(parts[index].TrimEnd()).X;
        }

        // "HP 70 › 74" stays in one line, and so does a word whose end has another colour.
        float MeasureWhole(int index)
        {
            var part = parts[index];
            var isLast = index == parts.Count - 1;
            if (!isLast && (part[0] == Arrow || parts.Skip(index + 1).Take(2).Any(static after => after[0] == Arrow))) return font.MeasureString(part).X + gap + MeasureWhole(index + 1);
            return isLast && next is { Text: [not (' ' or '\n'), ..] } end && (part[0] == Arrow || part[^1] != ' ')
                ? font.MeasureString(part).X + MeasureFirstWord(end) : font.MeasureString(part.TrimEnd()).X;
        }
    }

    FontFace FaceOf(TextRun run) => run.Bold && style.Face == FontFace.Text ? FontFace.Strong : style.Face;

    float MeasureFirstWord(TextRun run)
    {
        var blanks = run.Text.Length - run.Text.TrimStart(' ').Length;
        var end = run.Text.IndexOfAny([' ', '\n'], blanks);
        return Fonts.Get(FaceOf(run), run.Size).MeasureString(end < 0 ? run.Text : run.Text[..end]).X;
    }

    void Break()
    {
        var high = _line.Count == 0 ? style.Size : _line.Max(static one => (float)one.Piece.Place.Height);
        foreach (var (piece, rise) in _line)
        {
            // Letters of different sizes share a baseline; pictures are centred in the line.
            var down = piece.Glyph is null ? (high - piece.Place.Height) * .82f : (high - piece.Place.Height) * .5f + high * .11f;
            Pieces.Add(piece with { Place = piece.Place with { Y = (int)(Height + down - rise) } });
        }
        Lines.Add((Pieces.Count, _x));
        Width = Math.Max(Width, _x);
        Height += high * LineHeight;
        _x = 0;
        _line.Clear();
    }

    /// <summary>Breaks at spaces. A single word that is too long breaks anywhere.</summary>
    IEnumerable<string> Wrap(string row, SpriteFontBase font, bool hasGaps)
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
