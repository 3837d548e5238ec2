namespace Dorvane.Art.Sound.Music;

/// <summary>
/// A piece of music: its key, its form, and the pattern of each instrument. Patterns have one character per sixteenth and can be several bars long.
/// After a slash stands what is played under the lines b and d instead.
/// </summary>
/// <param name="Tempo">In beats per minute.</param>
/// <param name="Root">The root note as a MIDI number.</param>
/// <param name="Scale">The seven steps of the scale in semitones.</param>
sealed record Theme(string Name, int Tempo, int Root, int[] Scale)
{
    /// <summary>The name of the tune in <see cref="Scores"/>. Several pieces can share one.</summary>
    public string Score { get; init; } = Name;

    /// <summary>The order of the tune's lines. Capital letters are played by all instruments, x is a break that builds up again.</summary>
    public string Form { get; init; } = "aCAbDxACBD";

    /// <summary>Chords include the seventh.</summary>
    public bool HasSevenths { get; init; }

    /// <summary>The notes of the accompaniment, counted from the lowest one of the chord: 0, 1, 2, then an octave higher.</summary>
    public string Run { get; init; } = "0.1.2.1.3.1.2.1./0..1..2.3..2..1.";

    /// <summary>The notes of the bass as steps above the chord's root: 4 is the fifth, 7 the octave. A + leads to the next chord by a step.</summary>
    public string Ground { get; init; } = "0-0-0-0-0-0-0-4-0-0-0-0-0-0-0-+-/0---0---0---4---0---0---0---+---";

    public Beat Beat { get; init; } = Beat.Street;
    public Kit Kit { get; init; } = Kit.Street;

    /// <summary>The delay of every second sixteenth, as a share of its length.</summary>
    public float Swing { get; init; }

    public Instrument Lead { get; init; } = Band.Square;
    public Instrument Side { get; init; } = Band.Pluck;
    public Instrument Bass { get; init; } = Band.Bass;
    public Instrument Air { get; init; } = Band.Warm;

    /// <summary>The piece is played once instead of in a loop.</summary>
    public bool Once { get; init; }

    public int Bars => Form.Length * 4;

    /// <summary>The break uses the chords of the first line.</summary>
    public Line LineAt(int bar) => Scores.Of(Score)[Form[bar / 4] == 'x' ? 'a' : char.ToLowerInvariant(Form[bar / 4])];

    /// <summary>The chord of a bar as a step of the scale. After the last bar comes the first.</summary>
    public int ChordAt(int bar) => LineAt(bar % Bars).Chords[bar % 4];

    /// <summary>What a pattern says for a sixteenth of a bar.</summary>
    public char Read(string pattern, int bar, int at)
    {
        var slash = pattern.IndexOf('/');
        var isOther = char.ToLowerInvariant(Form[bar / 4]) is 'b' or 'd';
        var part = slash < 0 ? pattern : isOther ? pattern.AsSpan(slash + 1) : pattern.AsSpan(0, slash);
        return part[(bar * 16 + at) % part.Length];
    }

    /// <summary>The MIDI number for a step of the scale, which can be below or above the octave.</summary>
    public int Note(int step) => Root + (int)MathF.Floor(step / 7f) * 12 + Scale[(step % 7 + 7) % 7];

    /// <summary>The MIDI number for a note of the tune. All tunes have a similar range, whatever the key.</summary>
    public int Note(Tone tone) => Note(tone.Step) - Root + Fold(Root, 63) + tone.Bend;

    /// <summary>Moves a note by octaves until it is within the octave above another one.</summary>
    public static int Fold(int note, int lowest) => lowest + ((note - lowest) % 12 + 12) % 12;
}
