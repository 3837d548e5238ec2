using Dorvane.Rules.Tables;

namespace Dorvane.Art.Sound.Music;

/// <summary>A note of a tune.</summary>
/// <param name="At">The sixteenth of the bar at which it starts.</param>
/// <param name="Length">Its length in sixteenths.</param>
/// <param name="Step">The step of the scale; 0 is the root note.</param>
/// <param name="Bend">Semitones above or below this step.</param>
readonly record struct Tone(int At, int Length, int Step, int Bend);

/// <summary>Four bars of a tune, with the chord of each bar as a step of the scale.</summary>
sealed record Line(int[] Chords, Tone[][] Bars);

/// <summary>
/// Reads the tunes of the game from scores.tsv. Each piece has several lines, named by letters. A bar is written as its rhythm, followed by its steps:
/// x starts a note, - holds it, and a dot is a rest, with one character per sixteenth. # and b after a step raise and lower it by a semitone.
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
