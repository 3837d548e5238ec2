using System.Runtime.CompilerServices;

namespace Dorvane.Art.Sound;

enum Wave { Sine, Triangle, Saw, Square, Noise }

/// <summary>
/// One layer of a sound effect: a wave that glides between two pitches, fades out, and passes a filter that also changes.
/// An effect consists of several layers at the same time.
/// </summary>
sealed record Layer(Wave Wave, float From, float To, float Seconds, float Gain)
{
    /// <summary>Seconds of silence before the layer starts.</summary>
    public float At { get; init; }

    /// <summary>Seconds in which the pitch changes, short for a drum. 0 spreads the change over the whole duration.</summary>
    public float Fall { get; init; }

    /// <summary>Seconds until full loudness.</summary>
    public float Attack { get; init; } = .002f;

    /// <summary>How quickly the layer fades out: 1 is even, 4 is abrupt.</summary>
    public float Decay { get; init; } = 3;

    /// <summary>The cutoff frequency of the low-pass filter in Hz, at the start and at the end.</summary>
    public (float From, float To) Dark { get; init; } = (18000, 18000);

    /// <summary>The cutoff frequency of the high-pass filter in Hz, which makes noise sound thinner.</summary>
    public float Thin { get; init; }

    /// <summary>Variation of the pitch: its depth as a share of the pitch, and its rate per second.</summary>
    public (float Depth, float Rate) Vibrato { get; init; }

    /// <summary>Variation of the volume: its rate per second; 0 for none.</summary>
    public float Rattle { get; init; }

    /// <summary>The layer in another take of an effect: a little louder or softer, longer or shorter.</summary>
    public Layer Vary(int take, int place)
    {
        float louder = (take * 5 + place * 3) % 7 / 3f - 1, longer = (take * 3 + place * 5) % 7 / 3f - 1;
        return this with { Gain = Gain * (1 + .35f * louder), Seconds = Seconds * (1 + .18f * longer) };
    }

    /// <summary>Adds the layer to a track, with the pitch multiplied by <paramref name="pitch"/>. The noise differs with each take.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public void AddTo(float[] track, float pitch, uint take = 0)
    {
        var start = (int)(At * Clip.Rate);
        var length = Math.Min((int)(Seconds * Clip.Rate), track.Length - start);
        var noise = 0x2545F491u + (uint)(From * 7 + Seconds * 1000) + take * 0x9E3779B9u;
        float phase = 0, low = 0, band = 0, rumble = 0;
        for (var i = 0; i < length; i++)
        {
            var share = i / (float)length;
            var time = i / (float)Clip.Rate;
            // The pitch changes by ratio, which sounds even.
            var frequency = From * MathF.Pow(To / From, Fall > 0 ? MathF.Min(1, time / Fall) : share) * pitch;
            if (Vibrato.Depth > 0) frequency *= 1 + Vibrato.Depth * MathF.Sin(time * Vibrato.Rate * MathF.Tau);
            phase += frequency / Clip.Rate;
            phase -= MathF.Floor(phase);
            var value = Wave switch
            {
                Wave.Sine => MathF.Sin(phase * MathF.Tau),
                Wave.Triangle => 4 * MathF.Abs(phase - .5f) - 1,
                Wave.Saw => 2 * phase - 1,
                Wave.Square => phase < .5f ? .8f : -.8f,
                _ => Hiss(ref noise),
            };

            var corner = MathF.Min(.9f, 2 * MathF.Sin(MathF.PI * MathF.Min(.16f, (Dark.From + (Dark.To - Dark.From) * share) * pitch / Clip.Rate)));
            low += corner * band;
            band += corner * (value - low - band);
            value = Dark is (18000, 18000) ? value : low;
            if (Thin > 0)
            {
                rumble += (value - rumble) * MathF.Min(1, Thin * MathF.Tau / Clip.Rate);
                value -= rumble;
            }

            var loudness = MathF.Min(1, time / Attack) * MathF.Pow(1 - share, Decay);
            if (Rattle > 0) loudness *= .5f + .5f * MathF.Sin(time * Rattle * MathF.Tau);
            track[start + i] += value * loudness * Gain;
        }
    }

    static float Hiss(ref uint state)
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return state / (float)uint.MaxValue * 2 - 1;
    }
}
