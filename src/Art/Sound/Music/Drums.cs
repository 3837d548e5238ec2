namespace Dorvane.Art.Sound.Music;

/// <summary>
/// The pattern of the drums, one letter per sixteenth: k kick, s snare, c clap, r rim, t and u a low and a high tom; h closed and o open hi-hat, b a bell.
/// A pattern can be two bars long.
/// </summary>
sealed record Beat(string Low, string High)
{
    public static readonly Beat
        None = new("................", "................"),
        Slow = new("k.......s.....k.k..k....s.......", "h.h.h.h.h.h.h.o."),
        Street = new("k..k....s..k..k.k.k.....s..k.s..", "h.hhh.h.h.hhh.ho"),
        Train = new("k.k.s..kk.k.s.s.k.k.s..kk.ksss.s", "hhhhhhhhhhhhhhho"),
        Club = new("k...k...k...k...k...k...k...k.k.", "..o...o...o...oh"),
        Shuffle = new("k.....r.k..r..r.k.....r.k.r...s.", "h..hh..hh..hh..h"),
        Break = new("k.k.s..s.sk.s..sk.k.s..s..k.s.s.", "h.h.h.h.h.h.h.o."),
        Stadium = new("k.k.c...k.k.c...k.k.c...kkk.c.c.", "h...h...h...h.o."),
        Factory = new("k.....k.....s...k..k..k.....s..u", "b..hb..hb..hb.bh"),
        Funk = new("k..s.s.kk...s..sk..s.s.k.k..s.ss", "h.h.hhh.h.h.hoh."),
        Rock = new("k...s.k.k.k.s...k.k.s.k.k.k.s.ss", "h.h.h.h.h.h.h.h."),
        Tower = new("k.....k.s..k....k..k..k.s.....s.", "h.hhh.hhh.hhh.ho"),
        Temple = new("k..t..u.k.t.u...k..t..uuk.tt.uuu", "b...............b.......b......."),
        March = new("k.s.k.sskksksss.", "o...o...o...o...");
}

/// <summary>A drum kit: the sound of each letter in a <see cref="Beat"/>.</summary>
sealed class Kit
{
    /// <summary>Variations of each drum, so that repeated strokes don't sound the same.</summary>
    public const int Takes = 4;

    public static readonly Kit
        Street = new("s.ssu.ut", 1, 1, Kick(230, 52, .3f), Snare(196, .17f)),
        Machine = new("c.cccsss", 1.15f, .8f, Kick(260, 46, .38f), [.. Snare(220, .12f), .. Clap]),
        Rock = new("ssuuttts", .9f, 1.3f, Kick(230, 56, .26f), Snare(180, .25f)),
        Brushes = new("r.rs.rss", 1.1f, 1.2f, Kick(170, 62, .22f),
            [new(Wave.Noise, 900, 900, .2f, .6f) { Thin = 1900, Attack = .012f, Decay = 2 }, new(Wave.Triangle, 250, 215, .07f, .35f)]),
        Hall = new("t.tut.uu", 1.1f, 1.1f, Kick(200, 60, .3f), Snare(170, .3f));

    readonly Dictionary<char, (float Side, Layer[] Layers)> _drums;

    /// <param name="fill">Replaces the last sixteenths of a line.</param>
    /// <param name="tune">A factor for the pitch of the other drums.</param>
    /// <param name="length">A factor for their duration.</param>
    Kit(string fill, float tune, float length, Layer[] kick, Layer[] snare)
    {
        Fill = fill;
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
            ['b'] = (.3f, [new(Wave.Square, 560 * tune, 556 * tune, .16f * length, .16f) { Thin = 300 },
                new(Wave.Square, 845 * tune, 840 * tune, .2f * length, .16f) { Thin = 300 }]),
            ['!'] = (.4f, [new(Wave.Noise, 900, 900, 1.3f, .42f) { Thin = 3200, Decay = 2.6f }, new(Wave.Noise, 901, 900, .3f, .3f) { Thin = 1500 }]),
        };
    }

    public string Fill { get; }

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
