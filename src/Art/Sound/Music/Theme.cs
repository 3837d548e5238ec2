namespace Dorvane.Art.Sound.Music;

/// <summary>A piece of music as data: who plays which pattern over which chords. Patterns have a letter for every sixteenth of a bar.</summary>
/// <param name="Tempo">Beats a minute.</param>
/// <param name="Root">The key's note, as a MIDI number.</param>
/// <param name="Scale">Semitones of the key's seven steps.</param>
/// <param name="First">Four bars of chords, as steps of the scale.</param>
/// <param name="Second">Four more, for the second half.</param>
sealed record Theme(string Name, int Tempo, int Root, int[] Scale, int[] First, int[] Second)
{
    /// <summary>
    /// Four bars a letter. i: drums and bass begin, the others come in; a and b: the tune over the first and the second chords,
    /// capitals with everybody; x: a break that builds up again.
    /// </summary>
    public string Form { get; init; } = "iaAbBxAB";

    /// <summary>Three figures for the tune: x strikes a note, - holds it, a dot rests. The last one closes a line.</summary>
    public string[] Tune { get; init; } = ["x--x--x-x---x---", "x-x-x---x---x-x-", "x-----x-x-------"];

    /// <summary>Chooses the notes of the tune.</summary>
    public uint Seed { get; init; }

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

    /// <summary>The pitch of a step of the scale, as a MIDI number; steps go on above and below the octave.</summary>
    public int Note(int step) => Root + (int)MathF.Floor(step / 7f) * 12 + Scale[(step % 7 + 7) % 7];
}
