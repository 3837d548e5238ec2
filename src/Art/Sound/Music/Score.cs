using Dorvane.Rules.Tables;

namespace Dorvane.Art.Sound.Music;

/// <summary>A note of a tune.</summary>
/// <param name="At">The sixteenth of the bar in which it starts.</param>
/// <param name="Length">How many sixteenths it lasts.</param>
/// <param name="Step">Its step of the scale; 0 is the key's own note.</param>
/// <param name="Bend">Semitones that it lies beside its step.</param>
readonly record struct Tone(int At, int Length, int Step, int Bend);

/// <summary>Four bars of a tune, with the chord under each as a step of the scale.</summary>
sealed record Line(int[] Chords, Tone[][] Bars);

/// <summary>
/// The written tunes of the game: scores.tsv. Every piece has lines with a letter each. A bar is its rhythm and then its steps:
/// x strikes a note, - holds it, a dot rests, one sign a sixteenth. # and b after a step bend it by a semitone.
/// </summary>
static class Scores
{
    static readonly Dictionary<string, Dictionary<char, Line>> All = GameData.Rows(typeof(Scores).Assembly, "scores.tsv").GroupBy(static row => row["piece"])
        .ToDictionary(static piece => piece.Key, static piece => piece.ToDictionary(static row => row["line"][0], Read));

    public static IReadOnlyDictionary<char, Line> Of(string piece) => All[piece];

    static Line Read(Row row) => new([.. row.Words("chords").Select(int.Parse)], [Bar(row["bar1"]), Bar(row["bar2"]), Bar(row["bar3"]), Bar(row["bar4"])]);

    static Tone[] Bar(string bar)
    {
        var (rhythm, steps) = (bar[..16], bar[17..].Split(' '));
        var strokes = Enumerable.Range(0, rhythm.Length).Where(at => rhythm[at] == 'x');
        return [.. strokes.Zip(steps,
            (at, step) => new Tone(at, 1 + rhythm[(at + 1)..].TakeWhile(static sign => sign == '-').Count(), int.Parse(step.TrimEnd('#', 'b')), step[^1] switch
            {
                '#' => 1,
                'b' => -1,
                _ => 0,
            }))];
    }
}
