/*
 * Holds the game's music as data: a table of Theme records and a map from stage paths to theme
 * names. Nothing is rendered when the table is built. Sequencer turns one Theme into a Clip,
 * asking it for chords, notes and pattern characters bar by bar, and the Theme fetches its melody
 * from Scores by its Score name. A name without rows in scores.tsv therefore throws only when the
 * piece is rendered, not when this class loads. ByPath stores names rather than themes, so
 * renaming an entry of All means changing its value there too.
 */
using static Dorvane.Art.Sound.Music.Band;

namespace Dorvane.Art.Sound.Music;

/// <summary>All music of the game.</summary>
static class Themes
{
    /// <summary>
    /// Semitones above the root, in rising order. Theme.Note picks one by the step modulo 7 and
    /// adds 12 for each whole octave, so each scale needs exactly seven entries. With Minor on root
    /// 45, step 8 gives 45 + 12 + 2 = 59, and step -1 gives 45 - 12 + 10 = 43; Harmonic would give
    /// 44 there. These arrays must stay above All, because static fields are initialized in textual
    /// order and the themes would otherwise receive null. Themes share the arrays, so changing an
    /// element alters every piece in that scale.
    /// </summary>
    static readonly int[]
        Minor = [0, 2, 3, 5, 7, 8, 10], Major = [0, 2, 4, 5, 7, 9, 11], Dorian = [0, 2, 3, 5, 7, 9, 10],
        Mixolydian = [0, 2, 4, 5, 7, 9, 10], Phrygian = [0, 1, 3, 5, 7, 8, 10], Harmonic = [0, 2, 3, 5, 7, 8, 11];

    /// <summary>
    /// Each letter of Form lasts four bars, so the nine of LOGIN make 36 bars, about 94 seconds at
    /// tempo 92. Pattern parts of 16 or 32 characters begin anew with every line; one of 48 would
    /// drift, since Theme.Read counts from the start of the piece. In Ground a - holds a note only
    /// to the end of its bar, while Run plays digits alone, each for two sixteenths. Properties
    /// left out keep the defaults of Theme: STG000 thus gets 40 bars and no swing. A with
    /// expression copies the instrument, so Band's own stays unchanged.
    /// </summary>
    public static readonly Theme[] All =
    [
        // Screens
        new("LOGIN", 92, 45, Minor)
        {
            Form = "aCbDxACBD", Beat = Beat.Street, Swing = .12f, Lead = Strings, Side = Harp, Bass = Band.Bass, Air = Choir,
            Run = "0.1.2.3.2.1.3.2./0.12.13.0.12.13.",
            Ground = "0-----0-..0-4-0-0-----0-..0-4-+-/0-------0---4---0-------4---+---",
        },
        new("LOGIN2", 88, 43, Minor)
        {
            Form = "aCbDxACBD", Beat = Beat.Slow, Lead = Flute, Side = Harp, Bass = Deep, Air = Choir,
            Run = "0.2.1.3.2.4.3.1./0.1.2.3.4.3.2.1.",
            Ground = "0-------0-----4-0-------0-----+-/0-----4-7-----4-0-----4-7---+---",
        },
        new("BGM1", 94, 48, Major)
        {
            HasSevenths = true, Beat = Beat.Street, Swing = .24f, Lead = Whistle, Side = Keys, Bass = Upright, Air = Band.Bright,
            Run = "0..12..0..2.1.../..1...2...1...3.",
            Ground = "0-----..0-4-..7-0-----..0-4-..+-/0---4---5---4---0---2---4---+---",
        },
        new("BGM2", 106, 50, Dorian)
        {
            HasSevenths = true, Beat = Beat.Funk, Swing = .1f, Lead = Square, Side = Clav, Bass = Slap, Air = Warm,
            Run = "..1.2..1..2.1.3./0..1..2.0..1..2.",
            Ground = "0-..0-7-..0-..4-0-..0-7-..0-..+-/0---..0-4---..4-0---..0-4---..+-",
        },
        new("BGM3", 84, 53, Major)
        {
            Form = "aCbDxACB", HasSevenths = true, Beat = Beat.Slow, Swing = .2f, Lead = Bell, Side = Keys, Bass = Deep, Air = Warm, Kit = Kit.Brushes,
            Run = "0...2.1.....2.1./0.1.2.3...2.1...",
            Ground = "0-------..4---0-0-------..4---+-/0-----------4---0-----------+---",
        },
        new("BGM4", 116, 52, Major)
        {
            Beat = Beat.Shuffle, Kit = Kit.Brushes, Lead = Flute, Side = Marimba, Bass = Upright, Air = Warm,
            Run = "0.12.1.20.12.1.3/0...12..0...12..",
            Ground = "0-----4-0-----4-0-----4-0-----+-/0---4---7---4---0---4---5---+---",
        },
        new("Dungeon", 82, 40, Harmonic)
        {
            Form = "aCbDxACB", Beat = Beat.Factory, Kit = Kit.Hall, Lead = Bell, Side = Glass, Bass = Deep, Air = Choir,
            Run = "0...1...2..1..../0.1.2.1.0.1.2.1.",
            Ground = "0---------..0---0---------..+---/0-------------..0-------4-------",
        },
        new("PVP", 138, 45, Minor)
        {
            Beat = Beat.Rock, Kit = Kit.Rock, Lead = Guitar, Side = Chip, Bass = Growl, Air = Band.Bright,
            Run = "0120120201201202/0..1..2.0..1..2.",
            Ground = "0.0.0.0.0.0.0-4-0.0.0.0.0.0.0-+-/0--0--0-0--0--7-0--0--0-0--0--+-",
        },

        // Played once, while the result of a battle is shown
        new("Clear", 112, 48, Major)
        {
            Form = "AbCAbC", Once = true, Beat = Beat.Street, Swing = .12f, Lead = Brass, Side = Harp, Air = Band.Bright,
            Run = "0.1.2.1.3.1.2.1./0..1..2.3..2..1.", Ground = "0-----0-0---4---0-----0-0---+---/0---4---0---+---",
        },
        new("Defeat", 76, 48, Minor)
        {
            Form = "aBCaBC", Once = true, Beat = Beat.None, Lead = Strings, Side = Harp, Bass = Deep, Air = Choir,
            Run = "0...1...2...1.../0.1.2.1.3.1.2.1.", Ground = "0-------------../0-------0---+---",
        },
        new("STG_End", 100, 48, Major)
        {
            Form = "aCbDACBD", Beat = Beat.Street, Lead = Brass, Side = Harp, Bass = Band.Bass, Air = Choir,
            Ground = "0-----0-0---4---0-----0-0---+---/0-0-4-0-0-0-4-0-0-0-4-0-0-0-+---",
        },

        // Places for fights: the training ground, then the districts
        new("STG000", 110, 45, Minor)
        {
            Beat = Beat.Street, Lead = Square, Side = Pluck, Bass = Band.Bass,
        },
        // The Street: brass and clavinet over a relaxed beat. Each of the three streets plays the same tune with different instruments.
        new("STG001", 104, 50, Dorian)
        {
            HasSevenths = true, Beat = Beat.Street, Swing = .22f, Lead = Brass, Side = Clav, Bass = Slap, Air = Warm,
            Run = "..0.2..1..0.2.1./0..2..1.0..2..1.",
            Ground = "0--0..7-..0-4-7-0--0..7-..0-4-+-/0-..0-0-..0-7-0-0-..0-0-..0-4-+-",
        },
        new("Street 2", 104, 50, Dorian)
        {
            Score = "STG001", HasSevenths = true, Beat = Beat.Funk, Swing = .16f, Lead = Trumpet, Side = Keys, Bass = Slap, Air = Warm,
            Run = "..1.2..1..2.1.3./1...2...1...3.2.",
            Ground = "0-..0-7-..0-..4-0-..0-7-..0-..+-/0---7-0-..7-0---0---7-0-..4-+---",
        },
        new("Street 3", 112, 50, Dorian)
        {
            Score = "STG001", HasSevenths = true, Beat = Beat.Rock, Kit = Kit.Rock, Lead = Guitar, Side = Pluck, Bass = Band.Bass, Air = Band.Bright,
            Ground = "0.0.0-0.0.0.0-4-0.0.0-0.0.0.0-+-/0-----0-0-----4-0-----0-0---+---",
        },
        // Train Station: a guitar over a steady rhythm, like wheels on rails
        new("STG002", 134, 52, Minor)
        {
            Beat = Beat.Train, Kit = Kit.Rock, Lead = Guitar, Side = Marimba, Bass = Band.Bass, Air = Band.Bright,
            Run = "0121012101210123/0.1.2.1.0.1.2.3.",
            Ground = "0.0.0.0.0.0.0.4.0.0.0.0.0.0.4.+./0---0---0---0---0---0---4---+---",
        },
        // District 99: a club
        new("STG003", 126, 45, Minor)
        {
            HasSevenths = true, Beat = Beat.Club, Kit = Kit.Machine, Lead = Synth, Side = Chip, Bass = Acid, Air = Band.Bright,
            Run = "0.23.20.23.20.23/0..1..2..1..3.2.",
            Ground = "..0-..7-..0-..7-/0--0--0-..0-..7-0--0--0-..0-..+-",
        },
        // The Bar: a small jazz band
        new("STG004", 118, 55, Dorian)
        {
            HasSevenths = true, Beat = Beat.Shuffle, Kit = Kit.Brushes, Swing = .33f, Lead = Trumpet, Side = Organ with { Decay = 5 }, Bass = Upright, Air = Warm,
            Run = "...0..2....1..2./..0...2.....1.2.",
            Ground = "0---2---4---+---/0---4---2---+---",
        },
        // Underground: broken beats and a growling bass
        new("STG005", 142, 48, Phrygian)
        {
            Form = "aCxAbDACBD", Beat = Beat.Break, Kit = Kit.Machine, Lead = Whistle, Side = Glass, Bass = Growl, Air = Choir,
            Run = "0.....2...1...../0..1..2...0..1..",
            Ground = "0-----0-..0-----0-----0-..0---+-/0-..0-..0-..0---0-..0-..0-..+---",
        },
        // Battle Stadium: a stamping and clapping rhythm
        new("STG006", 122, 45, Mixolydian)
        {
            Form = "aACbDxACBD", Beat = Beat.Stadium, Kit = Kit.Rock, Lead = Brass with { Twin = (.5f, .5f) }, Side = Stab, Bass = Band.Bass, Air = Band.Bright,
            Run = "0...0...0.1.2.../0..0..0...1..2..",
            Ground = "0.0.0---0.0.0-4-0.0.0---0.0.0-+-/0---0---4---0---0---0---4---+---",
        },
        // Toxic Zone: mechanical sounds and bells
        new("STG007", 96, 54, Phrygian)
        {
            Form = "aCbDxACB", Beat = Beat.Factory, Kit = Kit.Machine, Lead = Square with { Ring = (1.5f, .12f, 0) }, Side = Glass, Bass = Acid, Air = Choir,
            Run = "0..3..1..2..0.3./0.1.3.1.2.1.3.1.",
            Ground = "0-0-..0-..7-0-../0-------7-------0-------4---+---",
        },
        // Rooftop: relaxed and warm
        new("STG008", 112, 51, Major)
        {
            HasSevenths = true, Beat = Beat.Funk, Lead = Flute, Side = Keys, Bass = Slap, Air = Warm, Swing = .08f,
            Run = "0.2..1.3..2.0.1./..1...2...1...3.",
            Ground = "0-..7-0-..0-4-7-0-..7-0-..0-4-+-/0---..7-0---..7-0---..7-0---+---",
        },
        // Sky Tower: glassy sounds and rising runs
        new("Sky Tower", 132, 49, Minor)
        {
            Beat = Beat.Tower, Kit = Kit.Machine, Lead = Synth, Side = Glass, Bass = Acid, Air = Band.Bright,
            Run = "0.1.2.3.1.2.3.4./0.3.1.3.2.3.1.3.",
            Ground = "0-0-..0-0-..0-7-0-0-..0-0-..0-+-/0---0---0---7---0---0---4---+---",
        },
        // All bosses: fast strings
        new("STG009", 150, 50, Harmonic)
        {
            Form = "aCACbDxBDAC", Beat = Beat.Rock, Kit = Kit.Rock, Lead = Strings, Side = Harp with { Decay = 9 }, Bass = Growl, Air = Choir,
            Run = "0123210301232103/0.12.30.12.30.12",
            Ground = "0-0-0-0-0-0-0-0-0-0-0-0-0-0-4-+-/0-----0-7-----0-0-----0-4-----+-",
        },
        // Dragon Palace: big drums, a koto and a flute
        new("STG010", 128, 47, Minor)
        {
            Form = "aCbDxACBDA", Beat = Beat.Temple, Kit = Kit.Hall, Lead = Flute with { Breath = .45f, Vibrato = (.014f, 6) }, Side = Koto, Bass = Deep, Air = Band.Strings with { Attack = .2f },
            Run = "0.12..3.2.1...0./0...1...2..13...",
            Ground = "0-----0-----0---0-----0-----+---/0-------7---4---0-------4---+---",
        },
    ];

    /// <summary>The paths by which stages name their music.</summary>
    public static readonly IReadOnlyDictionary<string, string> ByPath = new Dictionary<string, string>
    {
        ["Sound/BGM/BGM_STG001_The Street"] = "STG001",
        ["Sound/BGM/BGM_STG002_Train Station"] = "STG002",
        ["Sound/BGM/BGM_STG003_District99"] = "STG003",
        ["Sound/BGM/BGM_STG005_Underground"] = "STG005",
    };
}
