namespace Dorvane.Art.Sound.Music;

/// <summary>A piece of music as data: its key, its form, and who plays which pattern. Patterns have a letter for every sixteenth of a bar.</summary>
/// <param name="Tempo">Beats a minute.</param>
/// <param name="Root">The key's note, as a MIDI number.</param>
/// <param name="Scale">Semitones of the key's seven steps.</param>
sealed record Theme(string Name, int Tempo, int Root, int[] Scale)
{
    /// <summary>The tune's name in <see cref="Scores"/>: several bands may play one.</summary>
    public string Score { get; init; } = Name;

    /// <summary>The lines of the tune in their order; capitals with everybody, and x is a break that builds up again.</summary>
    public string Form { get; init; } = "aCAbDxACBD";

    /// <summary>Chords have their seventh, too.</summary>
    public bool HasSevenths { get; init; }

    /// <summary>Notes of the chord from the lowest up: 0, 1, 2, then an octave higher.</summary>
    public string Run { get; init; } = "0.1.2.1.3.1.2.1.";

    /// <summary>Steps above the chord's own note: 4 is the fifth, 7 the octave.</summary>
    public string Ground { get; init; } = "0-0-0-0-0-0-0-4-";

    public Beat Beat { get; init; } = Beat.Street;
    public Kit Kit { get; init; } = Kit.Street;

    /// <summary>How late every second sixteenth comes, as a share of its length.</summary>
    public float Swing { get; init; }

    public Instrument Lead { get; init; } = Band.Square;
    public Instrument Side { get; init; } = Band.Pluck;
    public Instrument Bass { get; init; } = Band.Bass;
    public Instrument Air { get; init; } = Band.Warm;

    /// <summary>Played once, like a fanfare, in place of a loop.</summary>
    public bool Once { get; init; }

    public int Bars => Form.Length * 4;

    /// <summary>The break goes over the chords of the first line.</summary>
    public Line LineAt(int bar) => Scores.Of(Score)[Form[bar / 4] == 'x' ? 'a' : char.ToLowerInvariant(Form[bar / 4])];

    /// <summary>The pitch of a step of the scale, as a MIDI number; steps go on above and below the octave.</summary>
    public int Note(int step) => Root + (int)MathF.Floor(step / 7f) * 12 + Scale[(step % 7 + 7) % 7];

    /// <summary>The pitch of a note of the tune. Tunes lie around the middle of the treble staff, whatever the key.</summary>
    public int Note(Tone tone) => Note(tone.Step) - Root + Fold(Root, 63) + tone.Bend;

    /// <summary>Brings a note into the octave above another one.</summary>
    public static int Fold(int note, int lowest) => lowest + ((note - lowest) % 12 + 12) % 12;
}
