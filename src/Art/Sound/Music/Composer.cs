namespace Dorvane.Art.Sound.Music;

/// <summary>A note of the tune: the sixteenth it starts at, how many it lasts, and its step of the scale.</summary>
readonly record struct Tone(int At, int Length, int Step);

/// <summary>
/// Writes four bars of a tune: a figure, an answer, the figure again over another chord, and a close.
/// Whatever is held belongs to the chord; other notes only pass between two that do.
/// </summary>
static class Composer
{
    const int Range = 9;

    public static Tone[][] Write(Theme theme, int[] chords, bool second)
    {
        var dice = (theme.Seed + (second ? 77u : 0)) * 2654435761 + 1;
        // The same figure always moves alike: that makes it a tune.
        var moves = theme.Tune.Select(figure => figure.Select(_ => Roll(6) switch { 0 => -2, 1 or 2 => -1, 3 or 4 => 1, _ => 2 }).ToArray()).ToArray();
        int[] order = second ? [1, 0, 1, 2] : [0, 1, 0, 2];
        var lowest = 0;
        while (theme.Note(lowest) < 67) lowest++;
        while (theme.Note(lowest - 1) >= 67) lowest--;

        var step = lowest + (second ? 6 : 3);
        return [.. order.Select((figure, bar) => Bar(theme.Tune[figure], moves[figure], chords[bar]))];

        Tone[] Bar(string figure, int[] ways, int chord)
        {
            var tones = new List<Tone>();
            var (passes, before) = (false, 0);
            for (var at = 0; at < 16; at++)
            {
                if (figure[at] != 'x') continue;
                var length = 1;
                while (at + length < 16 && figure[at + length] == '-') length++;
                // What passes goes on its way to the next note.
                var way = passes ? Math.Sign(before) : ways[at];
                if (step + way * 2 < lowest || step + way * 2 > lowest + Range) way = -way;
                passes = length <= 2 && at % 4 != 0;
                var next = passes ? step + Math.Sign(way) : InChord(step + way, chord, Math.Sign(way));
                if (next == step && way != -1) next = InChord(step + 2 * Math.Sign(way), chord, Math.Sign(way));
                (step, before) = (next, way);
                tones.Add(new(at, length, step));
            }
            return [.. tones];
        }

        int Roll(int sides)
        {
            dice ^= dice << 13;
            dice ^= dice >> 17;
            dice ^= dice << 5;
            return (int)(dice % sides);
        }
    }

    /// <summary>The nearest step that belongs to a chord; of two, the one that lies in the tune's way.</summary>
    public static int InChord(int step, int chord, int way)
    {
        foreach (var near in (int[])[0, way, -way])
            if (((step + near - chord) % 7 + 7) % 7 is 0 or 2 or 4) return step + near;
        return step;
    }
}
