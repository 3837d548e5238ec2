using static Dorvane.Art.Sound.Wave;

namespace Dorvane.Art.Sound;

/// <summary>How each kind of sound effect is put together.</summary>
static class Recipes
{
    public static readonly IReadOnlyDictionary<string, Layer[]> All = new Dictionary<string, Layer[]>
    {
        // Blows
        ["punch"] =
        [
            new(Noise, 900, 900, .09f, .9f) { Dark = (5200, 500), Decay = 2 },
            new(Sine, 190, 48, .2f, 1.1f) { Decay = 2 },
            new(Square, 95, 50, .05f, .3f) { Dark = (1400, 300) },
        ],
        ["kick"] =
        [
            new(Noise, 700, 700, .16f, .35f) { Dark = (900, 3800), Attack = .07f, Decay = 1.5f },
            new(Noise, 900, 900, .1f, 1f) { At = .1f, Dark = (6500, 600) },
            new(Sine, 230, 42, .26f, 1.2f) { At = .1f, Decay = 2 },
        ],
        ["heavy"] =
        [
            new(Noise, 500, 500, .45f, .8f) { Dark = (3200, 120), Decay = 2 },
            new(Sine, 130, 28, .6f, 1.4f) { Decay = 1.6f },
            new(Square, 60, 30, .12f, .4f) { Dark = (700, 200) },
        ],
        ["bonk"] =
        [
            new(Triangle, 520, 310, .16f, 1f) { Vibrato = (.08f, 32) },
            new(Noise, 900, 900, .04f, .5f) { Dark = (4000, 900) },
        ],
        ["clang"] =
        [
            new(Noise, 900, 900, .04f, .9f) { Dark = (7000, 1800) },
            new(Sine, 210, 70, .16f, 1.1f),
            new(Sine, 1180, 1160, .3f, .45f) { Decay = 2.2f },
            new(Sine, 1830, 1800, .22f, .3f) { Decay = 2.4f },
        ],
        ["slash"] =
        [
            new(Noise, 900, 900, .24f, .9f) { Thin = 2200, Attack = .03f, Decay = 2 },
            new(Saw, 2900, 900, .16f, .16f) { Thin = 1200, Decay = 2 },
            new(Sine, 4200, 3700, .4f, .12f) { At = .05f, Decay = 3 },
        ],
        ["stab"] =
        [
            new(Noise, 900, 900, .07f, .8f) { Thin = 3000 },
            new(Noise, 400, 400, .2f, .8f) { At = .05f, Dark = (1500, 200), Decay = 2 },
            new(Sine, 160, 60, .16f, .8f) { At = .05f },
        ],
        ["bite"] =
        [
            new(Saw, 150, 90, .3f, .6f) { Dark = (1600, 500), Rattle = 38, Decay = 1 },
            new(Noise, 900, 900, .05f, 1) { At = .24f, Dark = (5000, 900) },
            new(Square, 240, 90, .08f, .5f) { At = .24f, Dark = (1800, 400) },
        ],
        ["throw"] =
        [
            new(Noise, 600, 600, .22f, .4f) { Dark = (700, 2600), Attack = .1f, Decay = 1 },
            new(Noise, 800, 800, .12f, 1) { At = .2f, Dark = (2600, 300) },
            new(Triangle, 340, 140, .1f, .7f) { At = .2f },
        ],

        // Weapons and machines
        ["shot"] = [new(Noise, 900, 900, .3f, 1.2f) { Dark = (9000, 300), Decay = 4 }, new(Sine, 170, 40, .16f, 1.2f)],
        ["burst"] =
        [
            .. Enumerable.Range(0, 6).SelectMany(shot => new Layer[]
            {
                new(Noise, 900, 900, .11f, .9f) { At = shot * .075f, Dark = (7500, 500), Decay = 4 },
                new(Sine, 190, 60, .07f, .8f) { At = shot * .075f },
            }),
        ],
        ["laser"] = [new(Saw, 2400, 160, .42f, .5f) { Dark = (7000, 1400), Decay = 1.4f }, new(Sine, 3200, 240, .36f, .5f) { Vibrato = (.1f, 45) }],
        ["chainsaw"] = [new(Saw, 62, 118, .95f, .8f) { Dark = (1300, 3200), Rattle = 31, Decay = .5f, Attack = .05f }, new(Noise, 500, 500, .95f, .35f) { Dark = (1900, 3000), Rattle = 31, Decay = .5f }],
        ["machine"] = [new(Square, 84, 168, .5f, .4f) { Dark = (1500, 2600), Decay = 1, Attack = .04f }, new(Sine, 640, 1280, .45f, .25f) { Vibrato = (.04f, 24), Decay = 1 }, new(Noise, 700, 700, .08f, .6f) { At = .42f, Dark = (4200, 900) }],
        ["electric"] = [new(Noise, 900, 900, .5f, .7f) { Thin = 2600, Rattle = 47, Decay = 1.2f }, new(Saw, 118, 122, .5f, .45f) { Dark = (3800, 1200), Rattle = 60, Decay = 1.2f }],

        // Elements and gas
        ["explosion"] = [new(Noise, 500, 500, .95f, 1.3f) { Dark = (5200, 90), Decay = 2 }, new(Sine, 110, 24, .8f, 1.4f) { Decay = 1.6f }, new(Noise, 900, 900, .5f, .25f) { At = .15f, Thin = 1800, Rattle = 19 }],
        ["fire"] = [new(Noise, 500, 500, .75f, .9f) { Dark = (700, 3000), Attack = .12f, Decay = 1.4f, Rattle = 13 }, new(Noise, 900, 900, .5f, .25f) { Thin = 2500, Rattle = 27 }, new(Sine, 80, 130, .5f, .5f)],
        ["wind"] = [new(Noise, 500, 500, .85f, 1) { Dark = (380, 2400), Attack = .25f, Decay = 1.3f }, new(Noise, 900, 900, .7f, .22f) { Thin = 2600, Attack = .3f, Decay = 1.5f }],
        ["gas"] = [new(Noise, 900, 900, 1, .5f) { Thin = 1500, Attack = .06f, Decay = 1.2f }, new(Noise, 500, 500, .9f, .5f) { Dark = (1500, 500), Attack = .1f, Rattle = 9 }],
        ["glass"] = [new(Noise, 900, 900, .3f, .7f) { Thin = 3600, Decay = 3 }, new(Sine, 3100, 3000, .3f, .3f), new(Sine, 4300, 4200, .4f, .25f) { At = .04f }, new(Sine, 2500, 2450, .35f, .25f) { At = .09f }, new(Sine, 5200, 5100, .3f, .2f) { At = .14f }],

        // Help and harm without a blow
        ["heal"] = Arpeggio(Sine, .09f, .42f, 523, 659, 784, 1047),
        ["cheer"] = Arpeggio(Triangle, .07f, .3f, 587, 740, 880, 1175, 1480),
        ["shield"] = [new(Sine, 420, 640, .6f, .6f) { Vibrato = (.01f, 9), Decay = 1.5f }, new(Sine, 1260, 1920, .5f, .25f), new(Noise, 900, 900, .3f, .18f) { Thin = 3000, Attack = .1f }],
        ["power"] = [new(Saw, 98, 294, .6f, .45f) { Dark = (500, 4200), Attack = .1f, Decay = .9f }, new(Sine, 196, 588, .6f, .5f) { Attack = .1f, Decay = 1 }, new(Noise, 900, 900, .4f, .2f) { At = .3f, Thin = 2200, Attack = .2f }],
        ["weaken"] = [new(Triangle, 440, 130, .55f, .7f) { Vibrato = (.05f, 11), Decay = 1.2f }, new(Saw, 220, 65, .5f, .25f) { Dark = (1800, 300) }],
        ["smoke"] = [new(Noise, 500, 500, .5f, .9f) { Dark = (2600, 250), Decay = 2 }, new(Sine, 300, 90, .2f, .5f)],
        ["kiss"] = [new(Sine, 900, 1900, .09f, .7f), .. Arpeggio(Sine, .08f, .3f, 1047, 1319, 1568).Select(note => note with { At = note.At + .1f, Gain = .35f })],

        // Voices of the street
        ["howl"] = [new(Triangle, 330, 640, .4f, .7f) { Attack = .1f, Decay = .3f, Vibrato = (.015f, 6) }, new(Triangle, 640, 360, .75f, .7f) { At = .36f, Attack = .03f, Decay = .9f, Vibrato = (.02f, 6) }],
        ["shout"] = [new(Saw, 170, 130, .34f, .8f) { Dark = (1500, 900), Vibrato = (.03f, 8), Attack = .02f, Decay = .8f }, new(Saw, 172, 128, .34f, .4f) { Dark = (3200, 1900), Attack = .02f, Decay = .8f }],
        ["laugh"] = [.. Enumerable.Range(0, 5).Select(ha => new Layer(Saw, 400 - ha * 22, 330 - ha * 22, .13f, .6f) { At = ha * .16f, Dark = (2700, 1300), Attack = .015f, Decay = 1 })],
        ["cat"] = [new(Saw, 700, 1050, .25f, .5f) { Dark = (3600, 4200), Vibrato = (.05f, 31), Decay = .4f, Attack = .04f }, new(Noise, 900, 900, .5f, .6f) { At = .24f, Thin = 2400, Attack = .03f }],
        ["door"] = [new(Sine, 95, 35, .4f, 1.4f), new(Noise, 500, 500, .22f, 1) { Dark = (2200, 150) }, new(Square, 210, 190, .07f, .3f) { At = .09f, Dark = (1700, 600) }],

        // The game's own voice
        ["hover"] = [new(Sine, 1250, 1320, .035f, .35f)],
        ["click"] = [new(Square, 660, 990, .05f, .35f) { Dark = (4200, 2600) }, new(Noise, 900, 900, .02f, .35f) { Thin = 2000 }],
        ["back"] = [new(Square, 880, 520, .09f, .35f) { Dark = (3600, 1500) }],
        ["refused"] = [new(Square, 196, 185, .09f, .5f) { Dark = (1500, 1200), Decay = .6f }, new(Square, 165, 156, .14f, .5f) { At = .11f, Dark = (1500, 900), Decay = 1 }],
        ["popup"] = [new(Sine, 480, 960, .12f, .5f), new(Noise, 900, 900, .1f, .15f) { Thin = 2600, Attack = .03f }],
        ["tick"] = [new(Square, 1500, 1400, .022f, .22f) { Dark = (5000, 3000) }],
        ["sweep"] = [new(Noise, 500, 500, .4f, .7f) { Dark = (500, 5200), Attack = .18f, Decay = 1 }, new(Sine, 220, 880, .35f, .25f) { Attack = .1f }],
        ["coin"] = [new(Square, 988, 988, .07f, .35f) { Dark = (6000, 5000), Decay = .7f }, new(Square, 1319, 1319, .4f, .35f) { At = .07f, Dark = (6000, 2500) }],
        ["reward"] = [.. Arpeggio(Triangle, .08f, .55f, 523, 659, 784, 1047, 1319), new(Noise, 900, 900, .6f, .12f) { At = .3f, Thin = 4200, Attack = .1f }],
        ["levelup"] = [.. Arpeggio(Square, .07f, .4f, 392, 523, 659, 784, 1047).Select(note => note with { Gain = .35f, Dark = (4500, 2500) }), .. Chord(.35f, 1.1f, .3f, 523, 659, 784, 1047)],
        ["fanfare"] = [.. Chord(0, .22f, .4f, 392, 494, 587), .. Chord(.24f, .2f, .4f, 392, 494, 587), .. Chord(.46f, 1.5f, .45f, 523, 659, 784, 1047), new(Sine, 98, 49, .5f, 1) { At = .46f }],
        ["defeat"] = [.. Chord(0, .45f, .4f, 392, 466, 587), .. Chord(.45f, .45f, .4f, 349, 415, 523), .. Chord(.9f, 1.6f, .45f, 262, 311, 392), new(Sine, 65, 40, 1.4f, .9f) { At = .9f }],
        ["gong"] = [new(Sine, 196, 194, 1.7f, .8f) { Decay = 2 }, new(Sine, 523, 520, 1.3f, .4f), new(Sine, 831, 826, 1, .3f), new(Noise, 900, 900, .08f, .6f) { Dark = (5200, 1400) }],
        ["horn"] = [.. Chord(0, 1.3f, .5f, 311, 370, 466).Select(note => note with { Decay = .5f })],
        ["train"] = [new(Noise, 500, 500, 2.4f, 1) { Dark = (350, 1500), Attack = .9f, Rattle = 7, Decay = 1 }, new(Saw, 58, 52, 2.4f, .6f) { Dark = (400, 260), Attack = .8f, Rattle = 7, Decay = 1 }],
        ["turn"] = [new(Sine, 784, 1175, .1f, .45f), new(Noise, 900, 900, .12f, .15f) { Thin = 3000 }],
        ["critical"] = [new(Noise, 900, 900, .14f, 1.2f) { Dark = (9000, 500) }, new(Sine, 260, 36, .45f, 1.5f) { Decay = 2 }, new(Saw, 1900, 350, .25f, .3f) { Thin = 800 }, new(Sine, 2900, 2800, .5f, .15f)],
        ["miss"] = [new(Noise, 900, 900, .2f, .6f) { Dark = (1200, 4200), Attack = .08f, Thin = 700, Decay = 1.5f }],
        ["knockout"] = [new(Sine, 150, 26, .8f, 1.6f) { Decay = 1.7f }, new(Noise, 500, 500, .3f, 1.1f) { Dark = (5000, 150) }, .. Chord(.04f, .9f, .25f, 131, 196, 262)],
        ["drop"] = [new(Sine, 240, 480, .28f, .5f) { Vibrato = (.03f, 18) }],
        ["boss"] = [.. Chord(0, 1.8f, .5f, 65, 98, 104, 131), new(Noise, 500, 500, 1.2f, .5f) { Dark = (300, 3000), Attack = .7f }, new(Sine, 55, 28, 1.6f, 1.2f)],
        ["spin"] = [.. Enumerable.Range(0, 8).Select(tooth => new Layer(Square, 420, 380, .03f, .35f) { At = tooth * .08f, Dark = (3200, 1500) })],
        ["crowd"] = [new(Noise, 700, 700, 1.6f, .6f) { Dark = (900, 2200), Attack = .5f, Thin = 300, Decay = 1, Rattle = 5 }, new(Noise, 900, 900, 1.3f, .2f) { Thin = 2200, Attack = .4f, Rattle = 11 }],
    };

    static Layer[] Arpeggio(Wave wave, float step, float length, params float[] notes) =>
        [.. notes.Select((note, i) => new Layer(wave, note, note, length, .45f) { At = i * step, Decay = 2 })];

    static Layer[] Chord(float at, float length, float gain, params float[] notes) =>
        [.. notes.Select(note => new Layer(Saw, note, note, length, gain) { At = at, Attack = .015f, Decay = 1.3f, Dark = (4800, 900), Vibrato = (.004f, 5) })];
}
