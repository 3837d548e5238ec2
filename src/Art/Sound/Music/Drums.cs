namespace Dorvane.Art.Sound.Music;

/// <summary>
/// What the drummer plays, a letter a sixteenth: k kick, s snare, c clap, r rim, t and u a low and a high tom; h closed and o open hat, b a bell.
/// Two bars may differ.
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
        Temple = new("k..t..u.k.t.u...k..t..uuk.tt.uuu", "b...............b.......b......."),
        March = new("k.s.k.sskksksss.", "o...o...o...o...");
}

/// <summary>The drums themselves, by their letters in a <see cref="Beat"/>.</summary>
sealed class Kit(float tune, float length, Layer kick, Layer[] snare)
{
    public static readonly Kit
        Street = new(1, 1, new(Wave.Sine, 170, 48, .3f) { Decay = 1.8f }, [new(Wave.Noise, 900, 900, .19f, .7f) { Thin = 1100 }, new(Wave.Triangle, 240, 175, .12f, .7f)]),
        Machine = new(1.15f, .8f, new(Wave.Sine, 210, 44, .42f) { Decay = 1.3f }, [new(Wave.Noise, 900, 900, .16f, .8f) { Thin = 1700 }, new(Wave.Noise, 900, 900, .09f, .5f) { At = .022f, Thin = 1300 }]),
        Rock = new(.9f, 1.3f, new(Wave.Sine, 190, 55, .24f) { Decay = 2 }, [new(Wave.Noise, 900, 900, .28f, .8f) { Thin = 800, Decay = 2.4f }, new(Wave.Triangle, 210, 170, .16f, .9f)]),
        Brushes = new(1.1f, 1.2f, new(Wave.Sine, 130, 60, .2f, .7f) { Decay = 2 }, [new(Wave.Noise, 900, 900, .22f, .5f) { Thin = 2200, Attack = .02f, Decay = 2 }]),
        Hall = new(.78f, 1.4f, new(Wave.Sine, 160, 62, .45f, .7f) { Decay = 2 }, [new(Wave.Noise, 900, 900, .3f, .6f) { Thin = 700 }, new(Wave.Sine, 260, 150, .3f, .9f)]);

    readonly Dictionary<char, (float[] Sound, float Side)> _drums = new()
    {
        // The click lets a kick be heard on the smallest speakers.
        ['k'] = (Hit(kick, new(Wave.Triangle, 420 * tune, 160 * tune, .06f, .5f), new(Wave.Noise, 900, 900, .012f, .5f) { Thin = 1500 }), .5f),
        ['s'] = (Hit(snare), .47f),
        ['c'] = (Hit([.. Enumerable.Range(0, 4).Select(hand => new Layer(Wave.Noise, 900 + hand, 900, hand == 3 ? .2f : .03f, .8f) { At = hand * .011f, Thin = 900, Dark = (5200, 3000) })]), .55f),
        ['r'] = (Hit(new(Wave.Triangle, 820 * tune, 760 * tune, .05f, .8f), new(Wave.Noise, 900, 900, .02f, .5f) { Thin = 2500 }), .35f),
        ['t'] = (Hit(new(Wave.Sine, 150 * tune, 82 * tune, .34f * length, 1) { Decay = 2 }, new(Wave.Noise, 900, 900, .03f, .4f) { Dark = (3000, 900) }), .28f),
        ['u'] = (Hit(new(Wave.Sine, 230 * tune, 130 * tune, .3f * length, 1) { Decay = 2 }, new(Wave.Noise, 900, 900, .03f, .4f) { Dark = (3800, 1200) }), .72f),
        ['h'] = (Hit(new Layer(Wave.Noise, 900, 900, .05f * length, .5f) { Thin = 6000 }), .68f),
        ['o'] = (Hit(new Layer(Wave.Noise, 900, 900, .22f * length, .36f) { Thin = 5000, Decay = 2 }), .68f),
        ['b'] = (Hit(new(Wave.Square, 560 * tune, 556 * tune, .16f * length, .16f) { Thin = 300 }, new(Wave.Square, 845 * tune, 840 * tune, .2f * length, .16f) { Thin = 300 }), .3f),
        ['!'] = (Hit(new(Wave.Noise, 900, 900, 1.3f, .42f) { Thin = 3200, Decay = 2.6f }, new(Wave.Noise, 901, 900, .3f, .3f) { Thin = 1500 }), .4f),
    };

    public (float[] Sound, float Side)? this[char drum] => _drums.TryGetValue(drum, out var hit) ? hit : null;

    static float[] Hit(params Layer[] layers)
    {
        var track = new float[(int)(layers.Max(layer => layer.At + layer.Seconds) * Clip.Rate) + 1];
        foreach (var layer in layers) layer.AddTo(track, 1);
        return track;
    }
}
