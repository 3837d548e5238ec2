using System.Runtime.CompilerServices;

namespace Dorvane.Art.Sound.Music;

/// <summary>An instrument: its wave, the filter during a note, and how a note starts and fades.</summary>
sealed record Instrument(Wave Wave)
{
    /// <summary>How many samples share one calculation of the slow changes, such as filter and vibrato.</summary>
    const int Pace = 16;

    /// <summary>The duty cycle of a square wave: thin at .1, hollow at .5.</summary>
    public float Width { get; init; } = .5f;

    /// <summary>A second wave: the ratio of its pitch, and its volume. 1.005 sounds like two players, 2 adds the octave.</summary>
    public (float Ratio, float Gain) Twin { get; init; }

    /// <summary>Modulates the phase, for the overtones of bells and wood: the ratio of its pitch, its depth, and how quickly it fades.</summary>
    public (float Ratio, float Depth, float Speed) Ring { get; init; }

    /// <summary>The cutoff frequency of the low-pass filter in Hz, at the start and later, and how quickly it changes.</summary>
    public (float From, float To, float Speed) Bright { get; init; } = (9000, 9000, 1);

    /// <summary>The resonance of the filter: 0 for none, .8 for a whistling sound.</summary>
    public float Bite { get; init; }

    /// <summary>Seconds until full volume, and until silence after the note has ended.</summary>
    public float Attack { get; init; } = .006f;
    public float Release { get; init; } = .09f;

    /// <summary>How quickly a held note fades: 0 for a bowed string, 8 for a plucked one.</summary>
    public float Decay { get; init; }

    public (float Depth, float Rate) Vibrato { get; init; }

    /// <summary>Distortion, as of an electric guitar.</summary>
    public float Drive { get; init; }

    /// <summary>Noise, for wind instruments and voices.</summary>
    public float Breath { get; init; }

    /// <summary>One note. Its perceived loudness doesn't depend on the instrument and the pitch.</summary>
    // Fully optimised at once, because the first song is computed when the game starts.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public float[] Play(float pitch, float seconds)
    {
        var held = (int)(seconds * Clip.Rate);
        var track = new float[held + (int)(Release * Clip.Rate)];
        float phase = .1f, twin = .6f, ring = 0, low = 0, band = 0;
        var (noise, hiss) = (0x9E3779B9u, 0f);
        for (var start = 0; start < track.Length; start += Pace)
        {
            var time = start / (float)Clip.Rate;
            var step = pitch * (1 + Vibrato.Depth * MathF.Sin(time * Vibrato.Rate * MathF.Tau) * MathF.Min(1, time * 3)) / Clip.Rate;
            var shake = Ring.Depth * MathF.Exp(-time * Ring.Speed);
            var corner = MathF.Tan(MathF.PI * MathF.Min(.45f, (Bright.To + (Bright.From - Bright.To) * MathF.Exp(-time * Bright.Speed)) / Clip.Rate));
            var pass = 1 / (1 + corner * (corner + 2 - 2 * Bite));
            var loudness = MathF.Exp(-time * Decay);
            for (var i = start; i < Math.Min(start + Pace, track.Length); i++)
            {
                phase = Turn(phase, step);
                var value = Sound(shake > 0 ? Turn(phase, shake * MathF.Sin(ring * MathF.Tau)) : phase, step);
                if (shake > 0) ring = Turn(ring, step * Ring.Ratio);
                if (Twin.Gain > 0)
                {
                    twin = Turn(twin, step * Twin.Ratio);
                    value += Twin.Gain * Sound(twin, step * Twin.Ratio);
                }
                if (Breath > 0)
                {
                    noise = noise * 1664525 + 1013904223;
                    var next = noise / (float)uint.MaxValue;
                    // Only uses the difference, which removes the low frequencies.
                    value += Breath * (next - hiss);
                    hiss = next;
                }

                // A filter that stays stable when its cutoff changes quickly.
                var high = value - low;
                var centre = pass * (band + corner * high);
                var bottom = low + corner * centre;
                (band, low) = (2 * centre - band, 2 * bottom - low);
                value = Drive > 0 ? MathF.Tanh(bottom * Drive) : bottom;

                var swell = MathF.Min(1, i / (Attack * Clip.Rate));
                if (i > held) swell *= 1 - (i - held) / (float)(track.Length - held);
                track[i] = value * loudness * swell;
            }
        }

        // The perceived loudness depends on the first third of a second.
        var heard = track.AsSpan(0, Math.Min(track.Length, Clip.Rate / 3));
        var gain = 1 / MathF.Sqrt(Loudness.Power(heard, 1, int.MaxValue) + 1e-9f);
        foreach (ref var sample in track.AsSpan()) sample *= gain;
        return track;
    }

    static float Turn(float phase, float step)
    {
        phase += step;
        return phase - MathF.Floor(phase);
    }

    float Sound(float phase, float step) => Wave switch
    {
        Wave.Sine => MathF.Sin(phase * MathF.Tau),
        Wave.Triangle => 4 * MathF.Abs(phase - .5f) - 1,
        Wave.Saw => 2 * phase - 1 - Corner(phase, step),
        _ => (phase < Width ? 1 : -1) + Corner(phase, step) - Corner(Turn(phase, 1 - Width), step) - (2 * Width - 1),
    };

    /// <summary>Smooths the jump of a wave over two samples. Otherwise high notes would have audible aliasing.</summary>
    static float Corner(float phase, float step)
    {
        if (phase < step)
        {
            phase /= step;
            return phase + phase - phase * phase - 1;
        }
        if (phase > 1 - step)
        {
            phase = (phase - 1) / step;
            return phase * phase + phase + phase + 1;
        }
        return 0;
    }
}

/// <summary>All instruments in the game's music.</summary>
static class Band
{
    // Melody
    public static readonly Instrument
        Synth = new(Wave.Saw) { Twin = (1.006f, .8f), Bright = (6500, 3400, 6), Vibrato = (.004f, 5.5f) },
        Square = new(Wave.Square) { Width = .4f, Twin = (1.004f, .5f), Bright = (5200, 3000, 5), Vibrato = (.005f, 5.5f) },
        Brass = new(Wave.Saw) { Twin = (.997f, .7f), Bright = (900, 5600, 16), Attack = .025f, Vibrato = (.004f, 5) },
        Trumpet = new(Wave.Square) { Width = .16f, Bright = (1500, 3300, 12), Bite = .35f, Attack = .02f, Vibrato = (.007f, 5.5f), Breath = .06f },
        Guitar = new(Wave.Saw) { Twin = (1.5f, .25f), Bright = (4800, 2600, 3), Drive = 2.4f, Decay = .5f, Vibrato = (.006f, 6) },
        Flute = new(Wave.Triangle)
        {
            Ring = (1, .12f, 0),
            Twin = (3, .12f),
            Bright = (6500, 6000, 4),
            Attack = .035f,
            Breath = .35f,
            Vibrato = (.007f, 5),
            Release = .14f,
        },
        Whistle = new(Wave.Sine)
        {
            Ring = (1, .1f, 0),
            Twin = (3, .15f),
            Bright = (7000, 6000, 5),
            Attack = .03f,
            Breath = .14f,
            Vibrato = (.01f, 5.5f),
            Release = .12f,
        },
        Bell = new(Wave.Sine) { Ring = (3.5f, .22f, 5), Twin = (2, .2f), Decay = 1.6f, Release = .3f },
        Organ = new(Wave.Sine) { Ring = (2, .16f, 0), Twin = (3, .3f), Vibrato = (.005f, 6.5f) },
        Strings = new(Wave.Saw) { Twin = (1.004f, 1), Bright = (2200, 6200, 8), Attack = .05f, Vibrato = (.005f, 5.5f), Release = .18f };

    // Accompaniment
    public static readonly Instrument
        Pluck = new(Wave.Square) { Width = .3f, Bright = (6500, 900, 20), Decay = 7 },
        Clav = new(Wave.Square) { Width = .12f, Bright = (7500, 1600, 14), Bite = .4f, Decay = 11, Release = .04f },
        Marimba = new(Wave.Sine) { Ring = (4, .2f, 40), Decay = 9 },
        Harp = new(Wave.Triangle) { Ring = (2, .12f, 12), Twin = (1.003f, .5f), Decay = 4.5f, Release = .25f },
        Chip = new(Wave.Square) { Width = .25f, Decay = 8, Release = .03f },
        Koto = new(Wave.Saw) { Bright = (7500, 1200, 12), Bite = .5f, Decay = 5.5f, Release = .2f },
        Glass = new(Wave.Sine) { Ring = (5.4f, .16f, 9), Decay = 5, Release = .3f },
        Keys = new(Wave.Sine) { Ring = (3, .16f, 9), Twin = (2, .3f), Decay = 3, Release = .12f };

    // Bass
    public static readonly Instrument
        Bass = new(Wave.Saw) { Twin = (2, .3f), Bright = (2400, 420, 14), Decay = 1.2f, Release = .05f },
        Slap = new(Wave.Square) { Width = .35f, Bright = (4200, 520, 22), Bite = .3f, Decay = 3, Release = .04f },
        Upright = new(Wave.Triangle) { Ring = (2, .16f, 18), Twin = (2, .7f), Bright = (3200, 900, 10), Decay = 2.6f, Release = .08f },
        Acid = new(Wave.Saw) { Bright = (2800, 380, 11), Bite = .72f, Decay = 1, Release = .04f },
        Growl = new(Wave.Saw) { Twin = (1.012f, 1), Bright = (700, 900, 4), Drive = 1.8f, Release = .06f },
        Deep = new(Wave.Sine) { Ring = (1, .25f, 2), Twin = (2, 1.1f), Decay = 1.2f, Release = .08f };

    // Pads
    public static readonly Instrument
        Warm = new(Wave.Saw) { Bright = (500, 3000, 2), Attack = .25f, Release = .5f },
        Choir = new(Wave.Triangle) { Twin = (2, .3f), Bright = (1400, 2600, 2), Breath = .25f, Attack = .3f, Vibrato = (.004f, 4.5f), Release = .6f },
        Bright = new(Wave.Saw) { Bright = (1200, 3600, 1.5f), Attack = .12f, Release = .4f },
        Stab = new(Wave.Square) { Width = .3f, Bright = (4200, 1100, 9), Decay = 5, Release = .08f };
}
