namespace Dorvane.Art.Sound.Music;

/// <summary>
/// The pattern of the drums, one letter per sixteenth: k kick, s snare, c clap, r rim, t and u a low and a high tom; h closed and o open hi-hat, i a ride cymbal, b a bell.
/// After a slash stands the pattern for the lines b and d, as in a <see cref="Theme"/>.
/// </summary>
sealed record Beat(string Low, string High)
{
    public static readonly Beat
        None = new("................", "................"),
        Slow = new("k.......s.....k.k..k....s......./k.....k.s.......k.....k.s..k....", "h.h.h.h.h.h.h.o./i...i...i...i.i."),
        Street = new("k..k....s..k..k.k.k.....s..k.s../k.....k.s.....k.k..k..k.s.......", "h.hhh.h.h.hhh.ho/..o...o...o...o."),
        Train = new("k.k.s..kk.k.s.s.k.k.s..kk.ksss.s/k...s...k...s...k...s...k.k.s.ss", "hhhhhhhhhhhhhhho/o.h.o.h.o.h.o.h."),
        Club = new("k...k...k...k...k...k...k...k.k./k...c...k...c...k...c...k..kc...", "..o...o...o...oh/h.o.h.o.h.o.h.oh"),
        Shuffle = new("k.....r.k..r..r.k.....r.k.r...s./k...r...k...r..rk...r...k...s..s", "h..hh..hh..hh..h/i...i..ii...i..i"),
        Break = new("k.k.s..s.sk.s..sk.k.s..s..k.s.s./k.......s.......k..k....s.....s.", "h.h.h.h.h.h.h.o./hhhhhhhhhhhhhhoh"),
        Stadium = new("k.k.c...k.k.c...k.k.c...kkk.c.c./k...c...k...c...k...c...k.k.c.cc", "h...h...h...h.o./h.h.h.h.h.h.h.o."),
        Factory = new("k.....k.....s...k..k..k.....s..u/k...s...k...s...k...s...k..ks..u", "b..hb..hb..hb.bh/h.b.h.b.h.b.h.b."),
        Funk = new("k..s.s.kk...s..sk..s.s.k.k..s.ss/k...s..k..k.s...k...s..k.kk.s..s", "h.h.hhh.h.h.hoh./i.i.i.i.i.i.i.oh"),
        Rock = new("k...s.k.k.k.s...k.k.s.k.k.k.s.ss/k.k.s...k.k.s.k.k.k.s...kkk.s.s.", "h.h.h.h.h.h.h.h./o...o...o...o..."),
        Tower = new("k.....k.s..k....k..k..k.s.....s./k...k...s...k...k...k...s..sk.s.", "h.hhh.hhh.hhh.ho/..o...o...o...o."),
        Temple = new("k..t..u.k.t.u...k..t..uuk.tt.uuu/k.....t.u.....t.k.....t.u.t.u.t.", "b...............b.......b......./b.......b.......");
}

/// <summary>A drum kit: the sound of each letter in a <see cref="Beat"/>.</summary>
sealed class Kit
{
    /// <summary>Variations of each drum, so that repeated strokes don't sound the same.</summary>
    public const int Takes = 4;

    public static readonly Kit
        Street = new(["s.ssu.ut", "s..s.sut"], 1, 1, Kick(230, 52, .3f), Snare(196, .17f)),
        Machine = new(["c.cccsss", "s.c.s.cc"], 1.15f, .8f, Kick(260, 46, .38f), [.. Snare(220, .12f), .. Clap]),
        Rock = new(["ssuuttts", "s.s.uutt"], .9f, 1.3f, Kick(230, 56, .26f), Snare(180, .25f)),
        Brushes = new(["r.rs.rss", "..r.rs.s"], 1.1f, 1.2f, Kick(170, 62, .22f),
            [new(Wave.Noise, 900, 900, .2f, .6f) { Thin = 1900, Attack = .012f, Decay = 2 }, new(Wave.Triangle, 250, 215, .07f, .35f)]),
        Hall = new(["t.tut.uu", "t..t.tuu"], 1.1f, 1.1f, Kick(200, 60, .3f), Snare(170, .3f));

    readonly Dictionary<char, (float Side, Layer[] Layers)> _drums;

    /// <param name="fills">Replace the last sixteenths of a line by turns.</param>
    /// <param name="tune">A factor for the pitch of the other drums.</param>
    /// <param name="length">A factor for their duration.</param>
    Kit(string[] fills, float tune, float length, Layer[] kick, Layer[] snare)
    {
        Fills = fills;
        _drums = new()
        {
            ['k'] = (.5f, kick),
            ['s'] = (.47f, snare),
            ['c'] = (.55f, Clap),
            ['r'] = (.35f, [new(Wave.Triangle, 820 * tune, 760 * tune, .05f, .8f), new(Wave.Noise, 900, 900, .02f, .5f) { Thin = 2500 }]),
            ['t'] = (.28f, [new(Wave.Sine, 190 * tune, 88 * tune, .34f * length, .75f) { Fall = .07f, Decay = 2 },
                new(Wave.Noise, 900, 900, .02f, .6f) { Thin = 900, Dark = (5000, 2400) }]),
            ['u'] = (.72f, [new(Wave.Sine, 280 * tune, 136 * tune, .3f * length, .75f) { Fall = .06f, Decay = 2 },
                new(Wave.Noise, 900, 900, .02f, .6f) { Thin = 1100, Dark = (6000, 3000) }]),
            ['h'] = (.68f, [new(Wave.Noise, 900, 900, .05f * length, 1.1f) { Thin = 6000 }]),
            ['o'] = (.68f, [new(Wave.Noise, 900, 900, .22f * length, .7f) { Thin = 5000, Decay = 2 }]),
            ['i'] = (.74f, [new(Wave.Noise, 900, 900, .34f * length, .4f) { Thin = 6500, Decay = 2.4f },
                new(Wave.Square, 3170 * tune, 3160 * tune, .2f * length, .07f) { Thin = 2500 }]),
            ['b'] = (.3f, [new(Wave.Square, 560 * tune, 556 * tune, .16f * length, .16f) { Thin = 300 },
                new(Wave.Square, 845 * tune, 840 * tune, .2f * length, .16f) { Thin = 300 }]),
            ['!'] = (.4f, [new(Wave.Noise, 900, 900, 1.3f, .42f) { Thin = 3200, Decay = 2.6f }, new(Wave.Noise, 901, 900, .3f, .3f) { Thin = 1500 }]),
        };
    }

    public string[] Fills { get; }

    static Layer[] Clap =>
        [.. Enumerable.Range(0, 4)
            .Select(static hand => new Layer(Wave.Noise, 900 + hand, 900, hand == 3 ? .2f : .03f, .8f) { At = hand * .011f, Thin = 900, Dark = (5200, 3000) })];

    /// <summary>The pitch drops at once. The click makes the drum audible on small speakers.</summary>
    static Layer[] Kick(float from, float to, float seconds) =>
        [new(Wave.Sine, from, to, seconds, .7f) { Fall = .04f, Decay = 2.4f }, new(Wave.Noise, 900, 900, .012f, .6f) { Thin = 1500 }];

    /// <summary>Consists of the skin, the crack of the stick, and the wires.</summary>
    static Layer[] Snare(float skin, float seconds) =>
    [
        new(Wave.Triangle, skin * 1.4f, skin, .13f, .75f) { Fall = .025f, Decay = 2 },
        new(Wave.Noise, 900, 900, .022f, 1.3f) { Thin = 1800, Decay = 1.5f },
        new(Wave.Noise, 901, 900, seconds, .8f) { Thin = 700, Dark = (4300, 4300), Decay = 2.4f },
    ];

    /// <summary>The sound of one stroke and its direction, from 0 (left) to 1 (right). Null if the letter isn't a drum.</summary>
    public (float[] Sound, float Side)? Strike(char drum, int take)
    {
        if (!_drums.TryGetValue(drum, out var hit)) return null;
        var track = new float[(int)(hit.Layers.Max(static layer => layer.At + layer.Seconds) * Clip.Rate) + 1];
        foreach (var layer in hit.Layers) layer.AddTo(track, 1 + take * .006f, (uint)take);
        return (track, hit.Side);
    }
}
