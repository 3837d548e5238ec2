/*
 * Holds the data from which SoundLibrary makes its effects: it finds the name of a recipe in its
 * own table, looks it up in All, adds the layers into one track and scales that to the recipe's
 * loudness. The dictionary is filled once by the static initializer, with entries that are written
 * out layer by layer or built by the helpers at the end. Arpeggio and Chord turn frequencies into
 * layers, After moves a group of layers to a later start, and Voice and Reveal each make a family
 * of related sounds from one number. The helpers keep no state between calls.
 */
using static Dorvane.Art.Sound.Wave;

namespace Dorvane.Art.Sound;

/// <summary>The recipes of all sound effects.</summary>
static class Recipes
{
    /// <summary>
    /// SoundLibrary indexes this with the recipe column of sounds.tsv, so a key must match in case
    /// too, a missing one throws, and a key given twice keeps the later recipe. Each recipe needs
    /// at least one layer, as the track's length comes from the latest end among them. Layer gains
    /// set the balance and not the final level, because the mix is rescaled to Loudness. Formulas
    /// like i * 370 % 620 in "chain" scatter pitches without randomness: links 0 to 4 add 0, 370,
    /// 120, 490 and 240 Hz. In "drumroll", the last stroke is at 2.15 s, just before the accent at
    /// 2.2 s.
    /// </summary>
    public static readonly IReadOnlyDictionary<string, Recipe> All = new Dictionary<string, Recipe>
    {
        // Blows
        ["punch"] = new(-13, [
            new(Noise, 900, 900, .09f, 1.3f) { Dark = (7200, 1200), Decay = 2 },
            new(Square, 380, 180, .13f, .6f) { Dark = (3000, 600), Decay = 2 },
            new(Sine, 190, 65, .18f, .6f) { Decay = 2 },
        ], Chance: 1, IsBlow: true),
        ["kick"] = new(-13, [
            new(Noise, 900, 900, .1f, 1f) { Dark = (6500, 600) },
            new(Triangle, 340, 150, .16f, .9f) { Decay = 2 },
            new(Sine, 210, 55, .22f, .8f) { Decay = 2 },
            new(Noise, 700, 700, .14f, .2f) { At = .03f, Dark = (3800, 900), Attack = .02f, Decay = 1.5f },
        ], Chance: 1, IsBlow: true),
        // The deep layer needs big speakers; the others are audible on all of them.
        ["heavy"] = new(-11, [
            new(Noise, 900, 900, .08f, 2.2f) { Thin = 1400, Decay = 2 },
            new(Square, 410, 190, .3f, .8f) { Dark = (3400, 500), Decay = 1.8f },
            new(Noise, 500, 500, .4f, .9f) { Dark = (4600, 400), Decay = 2 },
            new(Sine, 130, 42, .45f, .6f) { Decay = 1.6f },
        ], Chance: 1, IsBlow: true),
        // Not a hit: something important appears, like a star on a poster or an angry fighter.
        ["stamp"] = new(-13, [
            new(Noise, 900, 900, .05f, 1.2f) { Dark = (5200, 900), Decay = 2 },
            new(Triangle, 250, 110, .2f, .9f) { Fall = .05f, Decay = 2 },
            new(Sine, 120, 49, .4f, .7f) { Fall = .08f, Decay = 1.6f },
            .. ((float[])[147, 220, 294]).Select(static note => new Layer(Saw, note, note, .55f, .2f) { Dark = (3400, 500), Attack = .01f, Decay = 1.6f }),
        ], IsFanfare: true),
        ["bonk"] = new(-14, [
            new(Triangle, 520, 310, .16f, 1f) { Vibrato = (.08f, 32) },
            new(Noise, 900, 900, .04f, .5f) { Dark = (4000, 900) },
        ], Chance: 1, IsBlow: true),
        // A dry crack, and what it does to the ribs.
        ["club"] = new(-13, [
            new(Noise, 900, 900, .03f, 1.6f) { Thin = 1100, Decay = 2 },
            new(Triangle, 640, 420, .07f, 1) { Dark = (5200, 1500), Decay = 2 },
            new(Square, 250, 95, .2f, .6f) { At = .012f, Dark = (2200, 300), Decay = 2 },
            new(Sine, 150, 48, .24f, .8f) { At = .012f, Decay = 2 },
        ], Chance: 1, IsBlow: true),
        ["slap"] = new(-14, [
            new(Noise, 900, 900, .05f, 1.8f) { Thin = 1700, Decay = 3 },
            new(Noise, 700, 700, .11f, .6f) { Dark = (3600, 1100), Decay = 2.4f },
            new(Triangle, 480, 300, .05f, .4f) { Decay = 2 },
        ], Chance: 1, IsBlow: true),
        ["clang"] = new(-13, [
            new(Noise, 900, 900, .04f, .9f) { Dark = (7000, 1800) },
            new(Sine, 210, 70, .16f, 1.1f),
            new(Sine, 1180, 1160, .3f, .45f) { Decay = 2.2f },
            new(Sine, 1830, 1800, .22f, .3f) { Decay = 2.4f },
        ], Chance: 1, IsBlow: true),
        ["slash"] = new(-14, [
            new(Noise, 900, 900, .24f, .9f) { Thin = 2200, Attack = .03f, Decay = 2 },
            new(Saw, 2900, 900, .16f, .16f) { Thin = 1200, Decay = 2 },
            new(Sine, 4200, 3700, .4f, .12f) { At = .05f, Decay = 3 },
        ], Chance: 1, IsBlow: true),
        // Steel through cloth, with a short ring and hardly any weight.
        ["cut"] = new(-14, [
            new(Noise, 900, 900, .16f, 1.1f) { Thin = 2600, Attack = .012f, Decay = 2 },
            new(Saw, 3100, 1100, .11f, .2f) { Thin = 1500, Decay = 2 },
            new(Sine, 3520, 3480, .34f, .16f) { At = .02f, Decay = 2.6f },
            new(Sine, 170, 80, .1f, .5f) { At = .03f, Decay = 2 },
        ], Chance: 1, IsBlow: true),
        ["stab"] = new(-14, [
            new(Noise, 900, 900, .07f, .8f) { Thin = 3000 },
            new(Noise, 400, 400, .2f, .8f) { At = .05f, Dark = (1500, 200), Decay = 2 },
            new(Sine, 160, 60, .16f, .8f) { At = .05f },
        ], Chance: 1, IsBlow: true),
        ["bite"] = new(-14, [
            new(Noise, 900, 900, .05f, 1) { Dark = (5000, 900) },
            new(Square, 240, 90, .08f, .5f) { Dark = (1800, 400) },
            new(Saw, 150, 90, .3f, .5f) { At = .03f, Dark = (1600, 500), Rattle = 38, Attack = .02f, Decay = 1 },
        ], Chance: 1, IsBlow: true),
        // Something breaks, and the pieces roll away.
        ["throw"] = new(-15, [
            new(Noise, 800, 800, .12f, 1) { Dark = (3600, 300) },
            new(Triangle, 340, 140, .1f, .7f),
            new(Noise, 801, 800, .05f, .4f) { At = .11f, Dark = (3000, 600) },
            new(Noise, 802, 800, .04f, .25f) { At = .18f, Dark = (2600, 600) },
        ], Chance: 1, IsBlow: true),
        ["leap"] = new(-22, [
            new(Noise, 600, 600, .24f, .8f) { Dark = (500, 3200), Attack = .08f, Decay = 1.4f },
            new(Triangle, 170, 300, .14f, .3f) { Attack = .02f },
        ], Chance: 1.5f),

        // Weapons and machines
        ["shot"] = new(-12, [new(Noise, 900, 900, .3f, 1.2f) { Dark = (9000, 300), Decay = 4 }, new(Sine, 170, 40, .16f, 1.2f)], Chance: 1, IsBlow: true),
        ["burst"] = new(-12, [
            .. Enumerable.Range(0, 6).SelectMany(shot => new Layer[]
            {
                new(Noise, 900, 900, .11f, .9f) { At = shot * .075f, Dark = (7500, 500), Decay = 4 },
                new(Sine, 190, 60, .07f, .8f) { At = shot * .075f },
            }),
        ], IsBlow: true),
        ["laser"] = new(-14, [new(Saw, 2400, 160, .42f, .5f) { Dark = (7000, 1400), Decay = 1.4f },
            new(Sine, 3200, 240, .36f, .5f) { Vibrato = (.1f, 45) }], IsBlow: true),
        ["chainsaw"] = new(-14, [new(Saw, 62, 118, .95f, .8f) { Dark = (1300, 3200), Rattle = 31, Decay = .5f, Attack = .05f },
            new(Noise, 500, 500, .95f, .35f) { Dark = (1900, 3000), Rattle = 31, Decay = .5f }], IsBlow: true),
        ["machine"] = new(-15, [new(Square, 84, 168, .5f, .4f) { Dark = (1500, 2600), Decay = 1, Attack = .04f },
            new(Sine, 640, 1280, .45f, .25f) { Vibrato = (.04f, 24), Decay = 1 }, new(Noise, 700, 700, .08f, .6f) { At = .42f, Dark = (4200, 900) }]),
        ["electric"] = new(-14, [new(Noise, 900, 900, .5f, .7f) { Thin = 2600, Rattle = 47, Decay = 1.2f },
            new(Saw, 118, 122, .5f, .45f) { Dark = (3800, 1200), Rattle = 60, Decay = 1.2f }], IsBlow: true),

        // Elements and gas
        ["explosion"] = new(-10, [new(Noise, 500, 500, .95f, 1.3f) { Dark = (5200, 90), Decay = 2 }, new(Sine, 110, 24, .8f, 1.4f) { Decay = 1.6f },
            new(Noise, 900, 900, .5f, .25f) { At = .15f, Thin = 1800, Rattle = 19 }], Chance: 1, IsBlow: true),
        ["fire"] = new(-13, [new(Noise, 500, 500, .75f, .9f) { Dark = (700, 3000), Attack = .12f, Decay = 1.4f, Rattle = 13 },
            new(Noise, 900, 900, .5f, .25f) { Thin = 2500, Rattle = 27 }, new(Sine, 80, 130, .5f, .5f)], Chance: 1, IsBlow: true),
        ["wind"] = new(-14, [new(Noise, 500, 500, .85f, 1) { Dark = (380, 2400), Attack = .25f, Decay = 1.3f },
            new(Noise, 900, 900, .7f, .22f) { Thin = 2600, Attack = .3f, Decay = 1.5f }], Chance: 1, IsBlow: true),
        ["gas"] = new(-16, [new(Noise, 900, 900, 1, .5f) { Thin = 1500, Attack = .06f, Decay = 1.2f },
            new(Noise, 500, 500, .9f, .5f) { Dark = (1500, 500), Attack = .1f, Rattle = 9 }]),
        ["glass"] = new(-15, [new(Noise, 900, 900, .3f, .7f) { Thin = 3600, Decay = 3 }, new(Sine, 3100, 3000, .3f, .3f), new(Sine, 4300, 4200, .4f, .25f) { At = .04f },
            new(Sine, 2500, 2450, .35f, .25f) { At = .09f }, new(Sine, 5200, 5100, .3f, .2f) { At = .14f }]),

        // Healing, buffs and debuffs
        ["heal"] = new(-15, Arpeggio(Sine, .09f, .42f, 523, 659, 784, 1047)),
        ["cheer"] = new(-15, Arpeggio(Triangle, .07f, .3f, 587, 740, 880, 1175, 1480)),
        ["shield"] = new(-15, [new(Sine, 420, 640, .6f, .6f) { Vibrato = (.01f, 9), Decay = 1.5f }, new(Sine, 1260, 1920, .5f, .25f),
            new(Noise, 900, 900, .3f, .18f) { Thin = 3000, Attack = .1f }]),
        ["power"] = new(-15, [new(Saw, 98, 294, .6f, .45f) { Dark = (500, 4200), Attack = .1f, Decay = .9f }, new(Sine, 196, 588, .6f, .5f) { Attack = .1f, Decay = 1 },
            new(Noise, 900, 900, .4f, .2f) { At = .3f, Thin = 2200, Attack = .2f }]),
        ["weaken"] = new(-15, [new(Triangle, 440, 130, .55f, .7f) { Vibrato = (.05f, 11), Decay = 1.2f }, new(Saw, 220, 65, .5f, .25f) { Dark = (1800, 300) }]),
        ["boon"] = new(-19, [.. Arpeggio(Triangle, .06f, .26f, 587, 880), new(Noise, 900, 900, .2f, .08f) { Thin = 4200, Attack = .05f }]),
        ["bane"] = new(-19, [.. Arpeggio(Triangle, .07f, .3f, 466, 330), new(Saw, 233, 165, .3f, .12f) { Dark = (1600, 500) }]),
        ["glint"] = new(-18, [.. Arpeggio(Sine, .05f, .34f, 880, 1319), new(Noise, 900, 900, .16f, .1f) { Thin = 4200, Attack = .03f }]),
        // A heartbeat under two dissonant notes.
        ["heartbeat"] = new(-12, [
            .. ((float[])[0, .2f, .8f, 1]).SelectMany(static (beat, i) => new Layer[]
            {
                new(Sine, 130, 52, .22f, i % 2 == 0 ? 1 : .75f) { At = beat, Fall = .05f, Decay = 1.6f },
                new(Triangle, 210, 120, .08f, .5f) { At = beat, Decay = 2 },
            }),
            .. Chord(.02f, 1.7f, .2f, 311, 330).Select(static note => note with { Attack = .12f }),
        ]),

        // What tells single conditions apart. They sound together with "boon" or "bane".
        ["plate"] = new(-19, [new(Noise, 900, 900, .03f, .8f) { Dark = (6000, 2000) }, new(Triangle, 430, 415, .26f, .6f) { Decay = 2 },
            new(Sine, 1130, 1120, .34f, .4f) { Decay = 2 }, new(Sine, 1710, 1700, .24f, .25f) { Decay = 2 }]),
        ["might"] = new(-19, [new(Saw, 110, 220, .34f, .6f) { Dark = (700, 3400), Attack = .03f, Decay = 1 },
            new(Saw, 165, 330, .34f, .4f) { Dark = (700, 3400), Attack = .03f, Decay = 1 }]),
        ["feeble"] = new(-19, [new(Saw, 294, 110, .38f, .6f) { Dark = (2600, 350), Attack = .02f, Decay = 1.2f }, new(Triangle, 147, 55, .38f, .4f) { Decay = 1.2f }]),
        ["rush"] = new(-19, [new(Noise, 600, 600, .14f, .7f) { Dark = (900, 5600), Attack = .06f, Thin = 500, Decay = 1.2f },
            new(Noise, 601, 600, .2f, .9f) { At = .12f, Dark = (1200, 7000), Attack = .06f, Thin = 600, Decay = 1.2f }]),
        ["dizzy"] = new(-20, [new(Triangle, 1480, 1400, .46f, .5f) { Vibrato = (.13f, 9), Attack = .02f, Decay = 1.1f },
            new(Noise, 900, 900, .03f, .5f) { Dark = (3800, 900) }]),
        ["chain"] = new(-19, [.. ((float[])[0, .05f, .13f, .17f, .27f]).SelectMany(static (link, i) => new Layer[]
        {
            new(Square, 1640 + i * 370 % 620, 1600 + i * 370 % 620, .06f, .4f) { At = link, Dark = (6000, 2600) },
            new(Noise, 900 + i, 900, .025f, .6f) { At = link, Thin = 1500 },
        })]),
        ["bubbles"] = new(-19, [.. ((float[])[0, .07f, .12f, .2f, .25f, .33f]).Select(static (bubble, i) =>
            new Layer(Sine, 230 + i * 130 % 270, 560 + i * 210 % 430, .07f, .6f) { At = bubble, Attack = .008f, Decay = 1 })]),
        ["drip"] = new(-19, [new(Noise, 500, 500, .1f, .7f) { Dark = (2600, 500) }, new(Sine, 980, 430, .07f, .7f) { At = .11f, Decay = 1.5f },
            new(Sine, 780, 340, .09f, .6f) { At = .25f, Decay = 1.5f }]),
        ["aim"] = new(-20, [.. ((float[])[0, .08f, .16f]).Select(static (tick, i) =>
            new Layer(Square, i == 2 ? 1760 : 1175, i == 2 ? 1760 : 1175, i == 2 ? .18f : .035f, .4f) { At = tick, Dark = (4500, 2600), Decay = 1.5f })]),
        ["taunt"] = new(-19, [new(Saw, 150, 205, .14f, .6f) { Dark = (1500, 1900), Vibrato = (.05f, 27), Attack = .02f, Decay = .8f },
            new(Saw, 190, 125, .2f, .6f) { At = .14f, Dark = (1900, 800), Vibrato = (.05f, 27), Attack = .02f, Decay = 1 }]),
        ["veil"] = new(-20, [new(Noise, 500, 500, .42f, .9f) { Dark = (3200, 260), Attack = .04f, Decay = 1.5f }, new(Sine, 620, 230, .3f, .3f) { Attack = .03f }]),
        ["smoke"] = new(-16, [new(Noise, 500, 500, .5f, .9f) { Dark = (2600, 250), Decay = 2 }, new(Sine, 300, 90, .2f, .5f)]),
        ["kiss"] = new(-16, [new(Sine, 900, 1900, .09f, .7f),
            .. Arpeggio(Sine, .08f, .3f, 1047, 1319, 1568).Select(note => note with { At = note.At + .1f, Gain = .35f })]),

        // Voices
        ["howl"] = new(-14, [new(Triangle, 330, 640, .4f, .7f) { Attack = .1f, Decay = .3f, Vibrato = (.015f, 6) },
            new(Triangle, 640, 360, .75f, .7f) { At = .36f, Attack = .03f, Decay = .9f, Vibrato = (.02f, 6) }]),
        ["shout"] = new(-13, [new(Saw, 170, 130, .34f, .8f) { Dark = (1500, 900), Vibrato = (.03f, 8), Attack = .02f, Decay = .8f },
            new(Saw, 172, 128, .34f, .4f) { Dark = (3200, 1900), Attack = .02f, Decay = .8f }]),
        ["laugh"] = new(-14, [.. Enumerable.Range(0, 5)
            .Select(ha => new Layer(Saw, 400 - ha * 22, 330 - ha * 22, .13f, .6f) { At = ha * .16f, Dark = (2700, 1300), Attack = .015f, Decay = 1 })]),
        ["cat"] = new(-15, [new(Saw, 700, 1050, .25f, .5f) { Dark = (3600, 4200), Vibrato = (.05f, 31), Decay = .4f, Attack = .04f },
            new(Noise, 900, 900, .5f, .6f) { At = .24f, Thin = 2400, Attack = .03f }]),
        ["door"] = new(-12, [new(Sine, 95, 35, .4f, 1.4f), new(Noise, 500, 500, .22f, 1) { Dark = (2200, 150) },
            new(Square, 210, 190, .07f, .3f) { At = .09f, Dark = (1700, 600) }]),

        // User interface
        // Heard more often than anything else, so they are short knocks without a tone that could tire.
        ["hover"] = new(-23, [new(Triangle, 880, 760, .03f, .4f) { Decay = 2 }, new(Noise, 900, 900, .01f, .2f) { Thin = 2000 }], Chance: .5f),
        ["click"] = new(-19, [new(Noise, 900, 900, .02f, 1.1f) { Thin = 1800 }, new(Triangle, 700, 390, .07f, .55f) { Fall = .03f, Decay = 1.8f },
            new(Sine, 1320, 1310, .1f, .5f) { Decay = 2 }], Chance: .4f),
        ["back"] = new(-19, [new(Noise, 900, 900, .02f, .8f) { Thin = 1500 }, new(Triangle, 500, 250, .09f, .6f) { Fall = .05f, Decay = 1.8f },
            new(Sine, 880, 870, .11f, .5f) { Decay = 2 }], Chance: .4f),
        ["refused"] = new(-18, [new(Square, 196, 185, .09f, .5f) { Dark = (1500, 1200), Decay = .6f },
            new(Square, 165, 156, .14f, .5f) { At = .11f, Dark = (1500, 900), Decay = 1 }]),
        ["popup"] = new(-18, [new(Sine, 480, 960, .12f, .5f), new(Noise, 900, 900, .1f, .15f) { Thin = 2600, Attack = .03f }]),
        ["tick"] = new(-23, [new(Square, 1500, 1400, .022f, .22f) { Dark = (5000, 3000) }]),
        // Repeated while a character speaks. The letters are uneven, because regular ones would sound like a hum.
        ["typing"] = new(-23, [.. ((float[])[.04f, .11f, .2f, .26f, .35f, .42f, .52f, .59f]).Select(static (letter, i) =>
            new Layer(Square, 1250 + i * 370 % 450, 1200 + i * 370 % 450, .022f, .2f + i % 3 * .03f) { At = letter, Dark = (5000, 3000) })]),
        ["voice high"] = Voice(330),
        ["voice player"] = Voice(230),
        ["voice deep"] = Voice(135),
        ["sweep"] = new(-18, [new(Noise, 500, 500, .4f, .7f) { Dark = (500, 5200), Attack = .18f, Decay = 1 }, new(Sine, 220, 880, .35f, .25f) { Attack = .1f }]),
        ["coin"] = new(-16, [new(Square, 988, 988, .07f, .35f) { Dark = (6000, 5000), Decay = .7f },
            new(Square, 1319, 1319, .4f, .35f) { At = .07f, Dark = (6000, 2500) }]),
        ["coins"] = new(-15, [.. Enumerable.Range(0, 7).SelectMany(coin => new Layer[]
        {
            new(Sine, 2100 + coin * 397 % 900, 2080 + coin * 397 % 900, .22f, .5f) { At = coin * .055f },
            new(Sine, 3350 + coin * 521 % 1300, 3300 + coin * 521 % 1300, .12f, .3f) { At = coin * .055f },
        })]),
        ["equip"] = new(-17, [
            new(Noise, 600, 600, .12f, .6f) { Dark = (900, 3400), Attack = .04f, Decay = 1.5f },
            new(Noise, 900, 900, .03f, .9f) { At = .12f, Dark = (7000, 2600) },
            new(Triangle, 320, 240, .08f, .7f) { At = .12f },
            new(Sine, 1568, 1560, .28f, .3f) { At = .13f },
            new(Sine, 2349, 2340, .24f, .2f) { At = .13f },
        ]),
        // A lid breaks open, and light comes out.
        ["box"] = new(-13, [
            new(Saw, 95, 170, .3f, .5f) { Dark = (900, 1900), Rattle = 26, Attack = .05f, Decay = .6f },
            new(Noise, 900, 900, .06f, 1) { At = .3f, Dark = (5000, 900) },
            new(Triangle, 330, 180, .14f, .9f) { At = .3f },
            .. After(.34f, Arpeggio(Triangle, .05f, .6f, 523, 659, 784, 1047, 1319, 1568)),
            new(Noise, 900, 900, .8f, .16f) { At = .34f, Thin = 4200, Attack = .08f },
        ]),
        // Two strokes on an anvil, followed by a bright chord.
        ["craft"] = new(-14, [
            .. Enumerable.Range(0, 2).SelectMany(stroke => new Layer[]
            {
                new(Noise, 900, 900, .03f, .9f) { At = stroke * .24f, Dark = (8000, 2500) },
                new(Sine, 1240, 1235, .5f, .5f) { At = stroke * .24f },
                new(Sine, 2890, 2880, .35f, .3f) { At = stroke * .24f },
                new(Triangle, 300, 210, .1f, .7f) { At = stroke * .24f },
            }),
            .. After(.5f, Arpeggio(Sine, .05f, .6f, 784, 988, 1175, 1568)),
        ]),
        ["match"] = new(-13, [.. Chord(0, .16f, .4f, 392, 587), .. Chord(.17f, .16f, .4f, 392, 587), .. Chord(.34f, .8f, .45f, 523, 784, 1047),
            new(Noise, 900, 900, .5f, .2f) { At = .34f, Thin = 3000 }], IsFanfare: true),
        ["drumroll"] = new(-14, [
            .. Enumerable.Range(0, 44).SelectMany(stroke => new Layer[]
            {
                new(Noise, 900 + stroke, 900, .09f, .25f + stroke * .017f) { At = stroke * .05f, Thin = 900 },
                new(Triangle, 215, 180, .07f, .2f + stroke * .014f) { At = stroke * .05f },
            }),
            new(Noise, 901, 900, .7f, .9f) { At = 2.2f, Thin = 2400 },
            new(Triangle, 240, 90, .3f, 1) { At = 2.2f },
        ]),
        ["reward"] = new(-14, [.. Arpeggio(Triangle, .08f, .55f, 523, 659, 784, 1047, 1319), new(Noise, 900, 900, .6f, .12f) { At = .3f, Thin = 4200, Attack = .1f }]),
        ["levelup"] = new(-13, [.. Arpeggio(Square, .07f, .4f, 392, 523, 659, 784, 1047).Select(note => note with { Gain = .35f, Dark = (4500, 2500) }),
            .. Chord(.35f, 1.1f, .3f, 523, 659, 784, 1047)], IsFanfare: true),
        // Two parts of one fanfare: the second starts about a second later, while the first is still ringing.
        ["fanfare"] = new(-12, [.. Chord(0, .2f, .4f, 392, 494, 587), .. Chord(.2f, .2f, .4f, 392, 494, 587),
            .. Chord(.4f, 1.3f, .45f, 523, 659, 784), new(Triangle, 196, 98, .4f, .8f) { At = .4f }], IsFanfare: true),
        ["cleared"] = new(-12, [.. Chord(0, .26f, .4f, 349, 440, 523, 698), .. Chord(.26f, .26f, .4f, 392, 494, 587, 784),
            .. Chord(.52f, 1.9f, .45f, 523, 659, 784, 1047), new(Triangle, 262, 131, .5f, .8f) { At = .52f },
            new(Noise, 900, 900, 1.4f, .3f) { At = .52f, Thin = 3200, Decay = 2 }], IsFanfare: true),
        ["defeat"] = new(-13, [.. Chord(0, .5f, .4f, 392, 466, 587), .. Chord(.5f, 1, .4f, 349, 415, 523)], IsFanfare: true),
        ["gameover"] = new(-13, [.. Chord(0, .5f, .35f, 311, 392, 466), .. Chord(.5f, 1.8f, .45f, 196, 262, 311), new(Triangle, 131, 65, 1.2f, .8f) { At = .5f }], IsFanfare: true),
        ["gong"] = new(-13, [new(Sine, 196, 194, 1.7f, .8f) { Decay = 2 }, new(Sine, 523, 520, 1.3f, .4f),
            new(Sine, 831, 826, 1, .3f), new(Noise, 900, 900, .08f, .6f) { Dark = (5200, 1400) }]),
        ["horn"] = new(-20, [.. Chord(0, 1.3f, .5f, 311, 370, 466).Select(note => note with { Decay = .5f })]),
        ["train"] = new(-19, [new(Noise, 500, 500, 2.4f, 1) { Dark = (350, 1500), Attack = .9f, Rattle = 7, Decay = 1 },
            new(Saw, 58, 52, 2.4f, .6f) { Dark = (400, 260), Attack = .8f, Rattle = 7, Decay = 1 }]),
        ["turn"] = new(-20, [new(Sine, 784, 1175, .1f, .45f), new(Noise, 900, 900, .12f, .15f) { Thin = 3000 }], Chance: .5f),
        // Ringing steel.
        ["critical"] = new(-10, [
            new(Noise, 900, 900, .1f, 2.2f) { Thin = 1600, Decay = 2 },
            new(Noise, 900, 900, .16f, 1) { Dark = (9000, 700) },
            new(Square, 460, 190, .26f, .8f) { Dark = (4000, 600), Decay = 2 },
            new(Sine, 240, 50, .4f, .6f) { Decay = 2 },
            new(Sine, 2637, 2630, .7f, .26f) { Decay = 2 },
            new(Sine, 3951, 3940, .5f, .18f) { Decay = 2 },
        ], Chance: 1, IsBlow: true),
        ["miss"] = new(-16, [new(Noise, 900, 900, .2f, .6f) { Dark = (1200, 4200), Attack = .08f, Thin = 700, Decay = 1.5f }], Chance: 1),
        // Two cracks, a falling tone, and a detuned bell.
        ["knockout"] = new(-9, [
            new(Noise, 900, 900, .1f, 2.4f) { Thin = 1300, Decay = 2 },
            new(Noise, 901, 900, .12f, 2) { At = .085f, Thin = 1700, Decay = 2 },
            new(Square, 400, 185, .4f, .8f) { Dark = (3600, 450), Decay = 1.6f },
            new(Noise, 500, 500, .5f, 1) { Dark = (5600, 400), Decay = 2 },
            new(Sine, 170, 34, .9f, .8f) { Fall = .5f, Decay = 1.5f },
            new(Sine, 415, 414, 1.5f, .3f) { Decay = 2 },
            new(Sine, 587, 586, 1.5f, .26f) { Decay = 2.4f },
        ], IsBlow: true),
        // A falling tone with a rush of air, for the last fighter who falls.
        ["finish"] = new(-15, [
            new(Sine, 104, 31, 1.5f, 1) { At = .1f, Attack = .05f, Fall = 1.1f, Decay = 1.3f },
            new(Triangle, 208, 62, 1.2f, .4f) { At = .1f, Attack = .05f, Fall = 1.1f, Decay = 1.6f },
            new(Noise, 600, 600, 1.3f, .5f) { At = .12f, Attack = .12f, Dark = (3600, 260), Decay = 1.5f },
        ]),
        // Two thuds. The second layer of each is for small speakers.
        ["heart"] = new(-17, [
            new(Sine, 105, 48, .2f, 1) { Decay = 1.6f }, new(Triangle, 210, 110, .1f, .5f) { Decay = 2 },
            new(Sine, 92, 42, .24f, .8f) { At = .22f, Decay = 1.6f }, new(Triangle, 185, 95, .1f, .4f) { At = .22f, Decay = 2 },
        ]),
        ["drop"] = new(-17, [new(Sine, 480, 200, .32f, .5f) { Vibrato = (.03f, 18), Decay = 2 }]),
        // A flame goes out.
        ["burnout"] = new(-16, [new(Noise, 500, 500, .7f, .9f) { Dark = (5200, 240), Rattle = 17, Decay = 1.6f }, new(Noise, 900, 900, .5f, .25f) { At = .12f, Thin = 3500, Decay = 1.5f },
            new(Saw, 330, 82, .5f, .4f) { Dark = (2400, 260), Decay = 1.5f }]),
        // High layers, because small speakers can't play the low ones.
        ["boss"] = new(-11, [.. Chord(0, 1.8f, .5f, 65, 98, 104, 131), .. Chord(0, 1.6f, .28f, 262, 277, 392),
            new(Noise, 500, 500, 1.2f, .5f) { Dark = (300, 3000), Attack = .7f }, new(Sine, 55, 28, 1.6f, 1.2f)]),
        ["spin"] = new(-20, [.. Enumerable.Range(0, 8).Select(tooth => new Layer(Square, 420, 380, .03f, .35f) { At = tooth * .08f, Dark = (3200, 1500) })]),
        ["crowd"] = new(-15, [new(Noise, 700, 700, 1.6f, .6f) { Dark = (900, 2200), Attack = .5f, Thin = 300, Decay = 1, Rattle = 5 },
            new(Noise, 900, 900, 1.3f, .2f) { Thin = 2200, Attack = .4f, Rattle = 11 }]),
        ["praise"] = new(-13, [.. Chord(0, .14f, .35f, 587, 740), .. Chord(.14f, .7f, .4f, 740, 880, 1175),
            new(Noise, 700, 700, 1.3f, .7f) { Dark = (1200, 2800), Attack = .15f, Thin = 300, Decay = 1.2f, Rattle = 5 }], IsFanfare: true),
        ["triumph"] = new(-12, [.. Chord(0, .14f, .35f, 587, 740), .. Chord(.14f, .14f, .35f, 740, 880), .. Chord(.28f, 1, .4f, 880, 1175, 1480),
            new(Noise, 700, 700, 1.6f, .8f) { Dark = (1200, 3200), Attack = .2f, Thin = 300, Decay = 1.2f, Rattle = 5 }], IsFanfare: true),

        // The reveal of a new fighter. It is longer and richer for rarer ones.
        ["reveal1"] = new(-14, Reveal(1), IsFanfare: true),
        ["reveal2"] = new(-14, Reveal(2), IsFanfare: true),
        ["reveal3"] = new(-13, Reveal(3), IsFanfare: true),
        ["reveal4"] = new(-12, Reveal(4), IsFanfare: true),
        ["reveal5"] = new(-11, Reveal(5), IsFanfare: true),
    };

    /// <summary>
    /// Starts the notes step seconds apart and lets each last for length seconds, so they overlap
    /// when length is greater than step, and the whole takes (count - 1) * step + length. The four
    /// notes of "heal", with a step of .09 and a length of .42, start at 0, .09, .18 and .27 s, and
    /// the last ends at .69 s. Start and end pitch are the same, so no note glides. The gain is .45
    /// for all; recipes that need another balance or tone copy the layers with changed values, as
    /// "levelup" does with Gain and Dark. Without notes the array is empty.
    /// </summary>
    static Layer[] Arpeggio(Wave wave, float step, float length, params float[] notes) =>
        [.. notes.Select((note, i) => new Layer(wave, note, note, length, .45f) { At = i * step, Decay = 2 })];

    /// <summary>The start of a speech: three syllables without words.</summary>
    /// <param name="pitch">The pitch of the first syllable, in Hz.</param>
    static Recipe Voice(float pitch)
    {
        (float At, float From, float To, float Seconds)[] syllables = [(0, 1, 1.12f, .09f), (.1f, 1.22f, 1.1f, .08f), (.19f, 1.06f, .86f, .14f)];
        // The table holds factors of pitch and not Hz, so each voice has the same melody: a rise,
        // a small fall and a deeper fall. Voice(230) goes from 230 to 257.6 Hz, then from 280.6 to
        // 253, then from 243.8 to 197.8. A syllable ends .01 s before the next one starts, and the
        // last ends at .33 s. Each becomes a saw and a triangle with the same pitch and time,
        // which makes six layers. As IsBlow stays false, SoundLibrary.Takes gives 1 in spite of
        // Chance, and Hall is 0, so no reverb is added.
        return new(-20, [.. syllables.SelectMany(one => new Layer[]
        {
            new(Saw, pitch * one.From, pitch * one.To, one.Seconds, .45f) { At = one.At, Dark = (1500, 800), Attack = .014f, Decay = 1 },
            new(Triangle, pitch * one.From, pitch * one.To, one.Seconds, .4f) { At = one.At, Attack = .014f, Decay = 1 },
        })], Chance: 1.5f);
    }

    /// <summary>
    /// Builds a climb of short chords, then a long final chord with extras that depend on the
    /// rarity. The rarity may be 5 at most: 6 would read past the end of climb, and the exception
    /// would come out of the initializer of All, so that no recipe at all could be used. The final
    /// chord is the last to end at rarities 1 to 5 and so sets the length, .7 + .44 * rarity
    /// seconds: 1.14 s for 1 and 2.9 s for 5. Loudness is set by the entries of All, which raise it
    /// from -14 to -11.
    /// </summary>
    static Layer[] Reveal(int rarity)
    {
        // Frequencies in Hz, in rising order, used in three ways: as pairs of neighbours in the
        // loop, without the first note in the final chord, and doubled in the arpeggio. The loop
        // needs one note more than the highest rarity, which is why six notes serve rarity 5. A
        // longer list would change the other uses as well: the arpeggio plays the whole list, and
        // the final chord of rarity 5, which now runs out of notes, would get a sixth.
        float[] climb = [392, 523, 659, 784, 1047, 1319];
        // Collects the layers in the order of their making, which isn't their order in time: the
        // bass and the noise are added late but start together with the final chord. This works
        // because each layer carries its own start in At, and SoundLibrary adds them all to the
        // same track. The position in the list counts only as the index given to Layer.Vary, when
        // a take other than 0 is asked for.
        var layers = new List<Layer>();
        // Each step plays a note with its upper neighbour, so the top of one chord is the bottom
        // of the next. For rarity 3 that is 392 and 523 at 0 s, 523 and 659 at .14 s, 659 and 784
        // at .28 s. A chord of .16 s outlasts the step by .02 s, so there is no gap before the
        // next one. Chord doubles each note with a copy that is .6 % higher and has .7 of the
        // gain, here .245 instead of .35, so one step adds four layers.
        for (var i = 0; i < rarity; i++) layers.AddRange(Chord(i * .14f, .16f, .35f, climb[i], climb[i + 1]));
        // The end of the climb, from which the start of everything below is counted: .14 s for
        // rarity 1, .42 s for 3 and .7 s for 5. The factor is the same .14 as in the loop, so the
        // final chord follows the last short one at the pace of the climb. If one of the two
        // numbers changes, the other must change with it, or the final chord comes too early or
        // too late for the rhythm.
        var last = rarity * .14f;
        // Leaves out the lowest note and takes one note more than the rarity: 523 and 659 for
        // rarity 1, but 523, 659, 784 and 1047 for 3. Only five notes remain after Skip, and Take
        // accepts fewer than it asks for, so rarities 4 and 5 get the same five notes and differ
        // in length, with 1.9 s against 2.2 s. The gain of .4 is above the .35 of the climb, so
        // each note of the arrival outweighs those of the steps.
        layers.AddRange(Chord(last, .7f + rarity * .3f, .4f, [.. climb.Skip(1).Take(1 + rarity)]));
        // A bass that falls by an octave, from 262 to 131 Hz, under the final chord. It begins
        // about an octave below 523 Hz, the lowest note of that chord, so the two fit together. It
        // lasts .36 s for rarity 1 and .6 s for 5, which is less than the chord in each case, so
        // it accents the arrival without making the sound longer.
        layers.Add(new(Triangle, 262, 131, .3f + rarity * .06f, .7f) { At = last });
        // From rarity 3 on, the whole climb runs once more, an octave higher because its
        // frequencies are doubled: 784, 1046, 1318, 1568, 2094 and 2638 Hz. Arpeggio counts its
        // starts from 0, so After has to move them behind the climb, and the extra .2 s lets the
        // final chord begin without them. For rarity 3 the notes start between .62 and .92 s and
        // the last one ends at 1.42 s, while the chord lasts until 2.02 s. All six notes are used,
        // whatever the rarity.
        if (rarity > 2) layers.AddRange(After(last + .2f, Arpeggio(Triangle, .06f, .5f, [.. climb.Select(note => note * 2)])));
        // Rarities 4 and 5 get noise on top of the arpeggio, from the moment the final chord
        // starts. Its 1.6 s are fixed, but they stay below the 1.9 and 2.2 s of the chord, so the
        // chord still decides when the sound ends. If the noise is made longer than the chord, it
        // lengthens the whole clip, because SoundLibrary sizes the track by the layer that ends
        // last.
        if (rarity > 3) layers.Add(new(Noise, 900, 900, 1.6f, .35f) { At = last, Thin = 3000, Decay = 2 });
        // Recipe takes an array, so the list is copied at the end. It has 9, 15, 27, 34 and 38
        // layers for rarities 1 to 5. The initializer of All calls this once for each rarity, and
        // SoundLibrary reads the same array again at each request for take 0. Code that needs
        // other values must therefore copy the layers, as After does, and not write into the
        // array.
        return [.. layers];
    }

    /// <summary>
    /// Adds to each start and so keeps the distances within the group, where setting At to one
    /// value would put all layers on the same moment. "craft" moves notes that start at 0, .05, .1
    /// and .15 s to .5, .55, .6 and .65 s, behind its strokes at 0 and .24 s. The with expression
    /// makes copies, so the array passed in keeps its values. Select works lazily: the copies are
    /// made when the caller spreads the result or hands it to AddRange.
    /// </summary>
    static IEnumerable<Layer> After(float seconds, Layer[] layers) => layers.Select(layer => layer with { At = layer.At + seconds });

    /// <summary>Two players for each note, slightly apart, so that a chord sounds like a band and not like a machine.</summary>
    static Layer[] Chord(float at, float length, float gain, params float[] notes) =>
        [.. notes.Concat(notes.Select(static note => note * 1.006f)).Select((note, i) =>
            new Layer(Saw, note, note, length, i < notes.Length ? gain : gain * .7f) { At = at, Attack = .015f, Decay = 1.3f, Dark = (4800, 900), Vibrato = (.004f, 5) })];
}
