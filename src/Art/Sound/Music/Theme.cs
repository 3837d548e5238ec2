namespace Dorvane.Art.Sound.Music;

enum Beat { None, Slow, Street, Drive, Break, March }

enum Line { None, Roots, Pulse, Octaves, Walk }

/// <summary>A piece of music as data: the sequencer plays the rest from it.</summary>
/// <param name="Tempo">Beats a minute.</param>
/// <param name="Root">The key's lowest note, as a MIDI number.</param>
/// <param name="Chords">One chord a bar, as steps of the minor scale; the bars repeat.</param>
/// <param name="Bars">Length of the loop; a melody of four bars is played, varied, and rests.</param>
/// <param name="Seed">Chooses the melody.</param>
sealed record Theme(string Name, int Tempo, int Root, int[] Chords, int Bars, Beat Beat, Line Bass, uint Seed)
{
    /// <summary>Sixteenth notes running through the chord, 0 to 1.</summary>
    public float Arpeggio { get; init; } = .5f;

    public float Pad { get; init; } = .6f;
    public float Lead { get; init; } = .7f;

    /// <summary>The major scale in place of the minor one.</summary>
    public bool Bright { get; init; }

    /// <summary>Played once, like a fanfare, in place of a loop.</summary>
    public bool Once { get; init; }
}

/// <summary>Every piece of music in the game.</summary>
static class Themes
{
    static readonly int[] Night = [0, 5, 2, 6], Climb = [0, 3, 5, 4], Dark = [0, 0, 5, 4], Rise = [5, 6, 0, 0], Dance = [0, 2, 5, 3], Sunny = [0, 4, 5, 3];

    public static readonly Theme[] All =
    [
        new("LOGIN", 96, 45, Night, 16, Beat.Street, Line.Pulse, 11) { Arpeggio = .7f },
        new("LOGIN2", 92, 43, Rise, 16, Beat.Slow, Line.Roots, 12) { Arpeggio = .7f },
        new("BGM1", 104, 48, Sunny, 16, Beat.Street, Line.Octaves, 21) { Bright = true, Pad = .5f },
        new("BGM2", 112, 45, Climb, 16, Beat.Break, Line.Pulse, 22),
        new("BGM3", 90, 50, Dance, 16, Beat.Slow, Line.Walk, 23) { Lead = .45f },
        new("BGM4", 108, 47, Sunny, 16, Beat.Street, Line.Walk, 24) { Bright = true, Arpeggio = .3f },
        new("Dungeon", 84, 40, Dark, 16, Beat.Slow, Line.Roots, 25) { Lead = .4f, Arpeggio = .8f },
        new("PVP", 132, 45, Climb, 16, Beat.Drive, Line.Octaves, 26),
        new("Clear", 120, 48, [0, 3, 4, 0], 4, Beat.March, Line.Roots, 27) { Bright = true, Once = true },
        new("Defeat", 76, 45, [0, 5, 3, 0], 4, Beat.None, Line.Roots, 28) { Once = true, Arpeggio = 0 },
        new("STG_End", 100, 48, Sunny, 16, Beat.Street, Line.Walk, 29) { Bright = true },
        new("STG000", 116, 45, Night, 16, Beat.Street, Line.Pulse, 30),
        new("STG001", 126, 45, Night, 16, Beat.Drive, Line.Octaves, 31),
        new("STG002", 138, 43, Climb, 16, Beat.Break, Line.Pulse, 32),
        new("STG003", 128, 48, Dance, 16, Beat.Drive, Line.Octaves, 33) { Arpeggio = .9f },
        new("STG004", 108, 46, Dance, 16, Beat.Street, Line.Walk, 34),
        new("STG005", 118, 41, Dark, 16, Beat.Break, Line.Pulse, 35),
        new("STG006", 134, 50, Rise, 16, Beat.March, Line.Octaves, 36) { Bright = true },
        new("STG007", 112, 40, Dark, 16, Beat.Break, Line.Pulse, 37) { Arpeggio = .8f },
        new("STG008", 124, 47, Night, 16, Beat.Street, Line.Pulse, 38),
        new("STG009", 146, 40, Dark, 16, Beat.Drive, Line.Octaves, 39) { Pad = .8f },
        new("STG010", 140, 45, Rise, 16, Beat.March, Line.Pulse, 40) { Pad = .8f },
    ];

    /// <summary>Stages name their music by a path of its own.</summary>
    public static readonly IReadOnlyDictionary<string, string> ByPath = new Dictionary<string, string>
    {
        ["Sound/BGM/BGM_STG001_The Street"] = "STG001",
        ["Sound/BGM/BGM_STG002_Train Station"] = "STG002",
        ["Sound/BGM/BGM_STG003_District99"] = "STG003",
        ["Sound/BGM/BGM_STG005_Underground"] = "STG005",
    };
}
