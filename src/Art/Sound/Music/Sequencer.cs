namespace Dorvane.Art.Sound.Music;

/// <summary>
/// Plays a <see cref="Theme"/> into a loop. Notes that ring past the end come back in at the start,
/// so the loop has no seam.
/// </summary>
sealed class Sequencer
{
    static readonly int[] Minor = [0, 2, 3, 5, 7, 8, 10], Major = [0, 2, 4, 5, 7, 9, 11];

    readonly Theme _theme;
    readonly int[] _scale;
    readonly int _step;
    readonly float[] _left, _right;
    readonly float[] _duck;
    uint _dice;

    Sequencer(Theme theme)
    {
        _theme = theme;
        _scale = theme.Bright ? Major : Minor;
        _dice = theme.Seed * 2654435761;
        _step = Clip.Rate * 60 / theme.Tempo / 4;
        // A piece that ends gets room for its last notes to ring out.
        var length = _step * 16 * theme.Bars + (theme.Once ? Clip.Rate * 2 : 0);
        (_left, _right, _duck) = (new float[length], new float[length], new float[length]);
        Array.Fill(_duck, 1);
    }

    public static Clip Render(Theme theme)
    {
        var sequencer = new Sequencer(theme);
        sequencer.Melodic();
        sequencer.Drums();
        return sequencer.Mix();
    }

    void Melodic()
    {
        var tune = Tune();
        for (var bar = 0; bar < _theme.Bars; bar++)
        {
            var chord = _theme.Chords[bar % _theme.Chords.Length];
            var start = bar * 16;
            // The pieces come in one after the other and the tune rests in every fourth line.
            var line = bar / 4 % 4;
            if (_theme.Pad > 0)
                foreach (var third in (int[])[0, 2, 4])
                    Pad(start, 16, Note(chord + third + 7), _theme.Pad);
            Bass(start, chord);
            if (_theme.Arpeggio > 0)
                for (var i = 0; i < 16; i++)
                    Pluck(start + i, Note(chord + (i * 3 % 4 * 2) + 14), _theme.Arpeggio * (i % 4 == 0 ? 1 : .65f), i % 2 == 0 ? .3f : .7f);
            if (_theme.Lead > 0 && (line != 2 || _theme.Once))
                foreach (var (at, length, degree) in tune[line == 3 ? (bar + 1) % 4 : bar % 4])
                    Lead(start + at, length, Note(chord + degree + 14), _theme.Lead);
        }
    }

    /// <summary>Four bars of melody: chord notes on the strong beats, steps between them, and the first bar comes back.</summary>
    List<(int At, int Length, int Degree)>[] Tune()
    {
        int[][] rhythms = [[3, 3, 2, 4, 4], [6, 2, 4, 4], [2, 2, 4, 2, 2, 4], [4, 4, 8], [3, 3, 6, 4]];
        var bars = new List<(int, int, int)>[4];
        var degree = 4;
        for (var bar = 0; bar < 4; bar++)
        {
            if (bar == 2) { bars[2] = bars[0]; continue; }
            bars[bar] = [];
            var at = 0;
            foreach (var length in rhythms[Roll(rhythms.Length)])
            {
                if (at % 8 == 0) degree = Roll(4) * 2;
                else degree += Roll(2) == 0 ? 1 : -1;
                degree = Math.Clamp(degree, 0, 8);
                if (at + length <= 16 && (at == 0 || Roll(6) > 0)) bars[bar].Add((at, length, degree));
                at += length;
            }
        }
        return bars;
    }

    int Roll(int sides)
    {
        _dice ^= _dice << 13;
        _dice ^= _dice >> 17;
        _dice ^= _dice << 5;
        return (int)(_dice % sides);
    }

    float Note(int degree)
    {
        var octave = Math.DivRem(degree, 7, out var step);
        return 440 * MathF.Pow(2, (_theme.Root + octave * 12 + _scale[step] - 69) / 12f);
    }

    void Bass(int start, int chord)
    {
        for (var i = 0; i < 16; i++)
        {
            var (degree, length) = _theme.Bass switch
            {
                Line.Roots when i == 0 => (0, 14),
                Line.Pulse when i % 2 == 0 => (i == 14 ? 4 : 0, 2),
                Line.Octaves when i % 2 == 0 => (i % 4 == 2 ? 7 : 0, 2),
                Line.Walk when i % 4 == 0 => (i / 4 switch { 0 => 0, 1 => 2, 2 => 4, _ => 5 }, 4),
                _ => (0, 0),
            };
            if (length > 0) Play(start + i, length, Note(chord + degree) / (_theme.Root > 46 ? 2 : 1), .5f, .5f, Voice.Bass);
        }
    }

    void Pad(int at, int length, float pitch, float gain)
    {
        Play(at, length, pitch * 1.004f, gain * .1f, .2f, Voice.Pad);
        Play(at, length, pitch * .996f, gain * .1f, .8f, Voice.Pad);
    }

    void Pluck(int at, float pitch, float gain, float side) => Play(at, 2, pitch, gain * .11f, side, Voice.Pluck);

    void Lead(int at, int length, float pitch, float gain)
    {
        Play(at, length, pitch, gain * .19f, .5f, Voice.Lead);
        // A quiet echo on the other side, three steps later.
        Play(at + 3, length, pitch, gain * .06f, .85f, Voice.Lead);
        Play(at + 6, length, pitch, gain * .03f, .15f, Voice.Lead);
    }

    enum Voice { Bass, Pad, Pluck, Lead }

    void Play(int step, int steps, float pitch, float gain, float side, Voice voice)
    {
        var from = step * _step;
        var held = steps * _step;
        var length = held + (voice == Voice.Pad ? Clip.Rate / 3 : Clip.Rate / 10);
        float phase = 0, second = 0, low = 0, band = 0;
        var (left, right) = (gain * MathF.Sqrt(1 - side), gain * MathF.Sqrt(side));
        for (var i = 0; i < length; i++)
        {
            var at = from + i;
            if (at >= _left.Length)
            {
                if (_theme.Once) break;
                at %= _left.Length;
            }
            var time = i / (float)Clip.Rate;
            var share = i / (float)length;
            var bend = voice == Voice.Lead ? 1 + .004f * MathF.Sin(time * 34) * MathF.Min(1, time * 4) : 1;
            phase += pitch * bend / Clip.Rate;
            phase -= MathF.Floor(phase);
            second += pitch * bend * 1.006f / Clip.Rate;
            second -= MathF.Floor(second);

            var saw = 2 * phase - 1 + (2 * second - 1);
            var (value, corner, loudness) = voice switch
            {
                Voice.Bass => (saw * .4f + MathF.Sin(phase * MathF.Tau) * .8f, 260 + 1500 * MathF.Exp(-time * 14), MathF.Min(1, time * 300)),
                Voice.Pad => (saw * .5f, 900 + 700 * MathF.Sin(share * MathF.PI), MathF.Min(1, time * 5)),
                Voice.Pluck => ((phase < .3f ? .9f : -.4f), 900 + 5200 * MathF.Exp(-time * 22), MathF.Exp(-time * 9)),
                _ => ((phase < .5f ? .6f : -.6f) + (2 * second - 1) * .4f, 2600, MathF.Min(1, time * 90) * (.6f + .4f * MathF.Exp(-time * 5))),
            };
            if (i > held) loudness *= 1 - (i - held) / (float)(length - held);
            corner = corner * MathF.Tau / Clip.Rate;
            low += corner * band;
            band += corner * (value - low - band);
            value = low * loudness;
            _left[at] += value * left;
            _right[at] += value * right;
        }
    }

    void Drums()
    {
        // One letter a sixteenth: k kick, s snare, h closed hat, o open hat, c clap, . rest.
        (string Low, string High)? pattern = _theme.Beat switch
        {
            Beat.Slow => ("k.......s.....k.", "h...h...h...h.h."),
            Beat.Street => ("k.....k.s..k..k.", "h.h.h.h.h.h.h.ho"),
            Beat.Drive => ("k...s...k...s...", "h.o.h.o.h.o.hho."),
            Beat.Break => ("k..k..s..k.k..s.", "hhh.hhh.hhh.hhho"),
            Beat.March => ("k.s.k.sk.ks.ksss", "o...o...o...o..."),
            _ => null,
        };
        if (pattern is not var (low, high)) return;
        var hits = new Dictionary<char, float[]>
        {
            ['k'] = Hit(.32f, new(Wave.Sine, 150, 42, .32f, 1.5f) { Decay = 1.8f }, new(Wave.Noise, 900, 900, .012f, .5f)),
            ['s'] = Hit(.24f, new(Wave.Noise, 900, 900, .2f, .7f) { Thin = 900 }, new(Wave.Triangle, 230, 160, .12f, .8f)),
            ['h'] = Hit(.05f, new Layer(Wave.Noise, 900, 900, .05f, .3f) { Thin = 5000 }),
            ['o'] = Hit(.2f, new Layer(Wave.Noise, 900, 900, .2f, .28f) { Thin = 4500, Decay = 2 }),
        };
        for (var bar = 0; bar < _theme.Bars; bar++)
            for (var i = 0; i < 16; i++)
            {
                // Every fourth bar ends in a roll.
                var fill = bar % 4 == 3 && i >= 12 && _theme.Beat != Beat.Slow;
                Add(hits, fill ? 's' : low[i], (bar * 16 + i) * _step, fill ? .45f + (i - 12) * .12f : .8f);
                Add(hits, high[i], (bar * 16 + i) * _step, i % 4 == 0 ? .5f : .35f);
            }
    }

    static float[] Hit(float seconds, params Layer[] layers)
    {
        var track = new float[(int)(seconds * Clip.Rate)];
        foreach (var layer in layers) layer.AddTo(track, 1);
        return track;
    }

    void Add(Dictionary<char, float[]> hits, char drum, int at, float gain)
    {
        if (!hits.TryGetValue(drum, out var hit)) return;
        for (var i = 0; i < hit.Length && at + i < _left.Length; i++)
        {
            _left[at + i] += hit[i] * gain * .55f;
            _right[at + i] += hit[i] * gain * .55f;
        }
        if (drum != 'k') return;
        // The kick pushes everything else back for a moment: that is what makes it pump.
        for (var i = 0; i < Clip.Rate / 6 && at + i < _duck.Length; i++)
            _duck[at + i] = MathF.Min(_duck[at + i], .55f + .45f * i / (Clip.Rate / 6f));
    }

    Clip Mix()
    {
        var samples = new short[_left.Length * 2];
        for (var i = 0; i < _left.Length; i++)
        {
            samples[i * 2] = Loud(_left[i] * _duck[i]);
            samples[i * 2 + 1] = Loud(_right[i] * _duck[i]);
        }
        return new Clip(samples, 2);

        static short Loud(float value) => (short)(MathF.Tanh(value * 1.1f) * 30000);
    }
}
