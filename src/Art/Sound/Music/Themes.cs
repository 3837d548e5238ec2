using static Dorvane.Art.Sound.Music.Band;

namespace Dorvane.Art.Sound.Music;

/// <summary>Every piece of music in the game.</summary>
static class Themes
{
    static readonly int[]
        Minor = [0, 2, 3, 5, 7, 8, 10], Major = [0, 2, 4, 5, 7, 9, 11], Dorian = [0, 2, 3, 5, 7, 9, 10],
        Mixolydian = [0, 2, 4, 5, 7, 9, 10], Phrygian = [0, 1, 3, 5, 7, 8, 10], Harmonic = [0, 2, 3, 5, 7, 8, 11];

    public static readonly Theme[] All =
    [
        // Screens
        new("LOGIN", 92, 45, Minor, [0, 5, 2, 6], [3, 5, 6, 0])
        {
            Seed = 331, Form = "iaAbBxAB", Beat = Beat.Street, Swing = .12f, Lead = Strings, Side = Harp, Bass = Band.Bass, Air = Choir,
            Tune = ["x-----x-x---x---", "x---x-x-x-----x-", "x-------x-------"], Run = "0.1.2.3.2.1.3.2.", Ground = "0-----0-..0-4-0-",
        },
        new("LOGIN2", 88, 43, Minor, [5, 6, 0, 0], [3, 0, 5, 6])
        {
            Seed = 277, Beat = Beat.Slow, Lead = Flute, Side = Harp, Bass = Deep, Air = Choir,
            Tune = ["x-------x---x---", "x---x-------x-x-", "x---------------"], Run = "0.2.1.3.2.4.3.1.", Ground = "0-------0-----4-",
        },
        new("BGM1", 94, 48, Major, [0, 5, 3, 4], [3, 4, 2, 5])
        {
            Seed = 263, Form = "iabAxaBb", Beat = Beat.Street, Swing = .24f, Lead = Whistle, Side = Keys, Bass = Upright, Air = Warm,
            Tune = ["x--x--x---x-x---", "x---x--x--x-x---", "x-----x-x-------"], Run = "0..12..0..2.1...", Ground = "0-----..0-4-..7-",
        },
        new("BGM2", 106, 50, Dorian, [0, 3, 0, 6], [2, 6, 3, 0])
        {
            Seed = 342, Beat = Beat.Funk, Swing = .1f, Lead = Square, Side = Clav, Bass = Slap, Air = Warm,
            Tune = ["x-x---x-x---..x-", "x---x-x---x-x---", "x---x-----------"], Run = "..1.2..1..2.1.3.", Ground = "0-..0-7-..0-..4-",
        },
        new("BGM3", 84, 53, Major, [3, 2, 1, 0], [1, 4, 0, 5])
        {
            Seed = 80, Form = "iabBxaAb", Beat = Beat.Slow, Swing = .2f, Lead = Bell, Side = Keys, Bass = Deep, Air = Warm, Kit = Kit.Brushes,
            Tune = ["x---x-----x-x---", "x-x---x-----x---", "x-------x-------"], Run = "0...2.1.....2.1.", Ground = "0-------..4---0-",
        },
        new("BGM4", 116, 52, Major, [0, 1, 4, 0], [5, 1, 3, 4])
        {
            Seed = 178, Form = "iabAxbBa", Beat = Beat.Shuffle, Kit = Kit.Brushes, Lead = Flute, Side = Marimba, Bass = Upright, Air = Warm,
            Tune = ["x--x--x---x--x--", "x--x--x-x-----x-", "x-----x---------"], Run = "0.12.1.20.12.1.3", Ground = "0-----4-0-----4-",
        },
        new("Dungeon", 82, 40, Harmonic, [0, 0, 5, 4], [3, 0, 5, 4])
        {
            Seed = 259, Form = "iaxbAxBa", Beat = Beat.Factory, Kit = Kit.Hall, Lead = Bell, Side = Glass, Bass = Deep, Air = Choir,
            Tune = ["x-------x-x-x---", "x---x---------x-", "x---------------"], Run = "0...1...2..1....", Ground = "0---------..0---",
        },
        new("PVP", 138, 45, Minor, [0, 6, 5, 6], [3, 5, 6, 6])
        {
            Seed = 96, Beat = Beat.Rock, Kit = Kit.Rock, Lead = Guitar, Side = Chip, Bass = Growl, Air = Band.Bright,
            Tune = ["x-x-x---x-x-x---", "x---x-x-x---x-x-", "x-----x-x-------"], Run = "0120120201201202", Ground = "0.0.0.0.0.0.0-4-",
        },

        // Played once
        new("Clear", 120, 48, Major, [0, 3, 4, 0], [0, 3, 4, 0])
        {
            Seed = 190, Form = "A", Once = true, Beat = Beat.March, Lead = Brass, Side = Harp, Air = Band.Bright,
            Tune = ["x--x--x---x-x-x-", "x--x--x---x---x-", "x---------------"], Ground = "0-------0---4---",
        },
        new("Defeat", 76, 45, Minor, [0, 5, 3, 0], [0, 5, 3, 0])
        {
            Seed = 177, Form = "A", Once = true, Beat = Beat.None, Lead = Strings, Side = Harp, Bass = Deep, Air = Choir,
            Tune = ["x-------x---x---", "x---x---x-------", "x---------------"], Run = "0...1...2...1...", Ground = "0-------------..",
        },
        new("STG_End", 100, 48, Major, [0, 4, 5, 3], [3, 0, 1, 4])
        {
            Seed = 224, Beat = Beat.Street, Lead = Brass, Side = Harp, Bass = Band.Bass, Air = Choir,
            Tune = ["x---x-x-x---x---", "x-x-x---x-----x-", "x-------x-------"], Ground = "0-----0-0---4---",
        },

        // Places to fight in: the training ground, then the districts
        new("STG000", 110, 45, Minor, [0, 6, 5, 6], [2, 6, 3, 0])
        {
            Seed = 274, Beat = Beat.Street, Lead = Square, Side = Pluck, Bass = Band.Bass,
            Tune = ["x---x-x-x-----x-", "x-x-x---x---x---", "x-------x-------"],
        },
        // The Street: brass and clavinet over a lazy beat
        new("STG001", 104, 50, Dorian, [0, 0, 3, 6], [2, 3, 6, 0])
        {
            Seed = 194, Beat = Beat.Street, Swing = .22f, Lead = Brass, Side = Clav, Bass = Slap, Air = Warm,
            Tune = ["x--x--x-x---..x-", "x-x---x-x--x----", "x-----x-x-------"], Run = "..0.2..1..0.2.1.", Ground = "0--0..7-..0-4-7-",
        },
        // Train Station: a guitar above wheels that never stop
        new("STG002", 134, 52, Minor, [0, 5, 2, 6], [3, 5, 0, 6])
        {
            Seed = 331, Beat = Beat.Train, Kit = Kit.Rock, Lead = Guitar, Side = Marimba, Bass = Band.Bass, Air = Band.Bright,
            Tune = ["x-----x-x---x---", "x---x-x-x-x-x---", "x---x-----------"], Run = "0121012101210123", Ground = "0.0.0.0.0.0.0.4.",
        },
        // District 99: a club
        new("STG003", 126, 45, Minor, [5, 6, 0, 0], [3, 5, 6, 4])
        {
            Seed = 88, Beat = Beat.Club, Kit = Kit.Machine, Lead = Synth, Side = Chip, Bass = Acid, Air = Band.Bright,
            Tune = ["x--x--x--x--x-x-", "x--x--x---x-x---", "x-----x-x-------"], Run = "0.23.20.23.20.23", Ground = "..0-..7-..0-..7-",
        },
        // The Bar: a small jazz band
        new("STG004", 118, 55, Dorian, [0, 3, 0, 4], [6, 2, 3, 4])
        {
            Seed = 280, Form = "iabAxBab", Beat = Beat.Shuffle, Kit = Kit.Brushes, Swing = .33f, Lead = Trumpet, Side = Organ with { Decay = 5 }, Bass = Upright, Air = Warm,
            Tune = ["..x-x---x--x----", "x--x--x-x-----x-", "x---x--x--------"], Run = "...0..2....1..2.", Ground = "0---2---4---5---",
        },
        // Underground: broken beats and a growl from below
        new("STG005", 142, 48, Phrygian, [0, 0, 1, 0], [5, 6, 1, 0])
        {
            Seed = 372, Form = "iaxAbBxB", Beat = Beat.Break, Kit = Kit.Machine, Lead = Whistle, Side = Glass, Bass = Growl, Air = Choir,
            Tune = ["x-------x-----x-", "x---x-------x-x-", "x---------------"], Run = "0.....2...1.....", Ground = "0-----0-..0-----",
        },
        // Battle Stadium: stamp, stamp, clap
        new("STG006", 122, 45, Mixolydian, [0, 6, 3, 0], [3, 0, 6, 6])
        {
            Seed = 65, Beat = Beat.Stadium, Kit = Kit.Rock, Lead = Brass with { Twin = (.5f, .5f) }, Side = Stab, Bass = Band.Bass, Air = Band.Bright,
            Tune = ["x---x---x-x-x---", "x-x-x---x---x---", "x---x---x-------"], Run = "0...0...0.1.2...", Ground = "0.0.0---0.0.0-4-",
        },
        // Toxic Zone: machines that drip
        new("STG007", 96, 54, Phrygian, [0, 0, 1, 0], [5, 1, 6, 0])
        {
            Seed = 145, Form = "iaAxbBxA", Beat = Beat.Factory, Kit = Kit.Machine, Lead = Square with { Ring = (1.5f, .12f, 0) }, Side = Glass, Bass = Acid, Air = Choir,
            Tune = ["x-x-----x-------", "x-----x-x---x---", "x-----------x-x-"], Run = "0..3..1..2..0.3.", Ground = "0-0-..0-..7-0-..",
        },
        // Rooftop: a warm night above the lights
        new("STG008", 112, 51, Major, [3, 2, 5, 0], [1, 4, 0, 5])
        {
            Seed = 360, Beat = Beat.Funk, Lead = Flute, Side = Keys, Bass = Slap, Air = Warm, Swing = .08f,
            Tune = ["x--x--x---x---x-", "x-x---x---x-x---", "x-------x-x-----"], Run = "0.2..1.3..2.0.1.", Ground = "0-..7-0-..0-4-7-",
        },
        // Sky Tower, and every boss: strings in a hurry
        new("STG009", 150, 50, Harmonic, [0, 5, 3, 4], [0, 3, 5, 4])
        {
            Seed = 9, Beat = Beat.Rock, Kit = Kit.Rock, Lead = Strings, Side = Harp with { Decay = 9 }, Bass = Growl, Air = Choir,
            Tune = ["x---x-x-x---x-x-", "x-x-x-x-x---x---", "x-------x---x---"], Run = "0123210301232103", Ground = "0-0-0-0-0-0-0-0-",
        },
        // Dragon Palace: big drums, a koto and a flute
        new("STG010", 128, 47, Minor, [0, 6, 5, 6], [2, 6, 0, 4])
        {
            Seed = 310, Beat = Beat.Temple, Kit = Kit.Hall, Lead = Flute with { Breath = .9f, Vibrato = (.014f, 6) }, Side = Koto, Bass = Deep, Air = Band.Strings with { Attack = .2f },
            Tune = ["x-----x-x-x-x---", "x---x-----x-x---", "x---------x-x---"], Run = "0.12..3.2.1...0.", Ground = "0-----0-----0---",
        },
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
