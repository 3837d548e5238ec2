using System.Runtime.CompilerServices;

namespace Dorvane.Art.Sound;

/// <summary>
/// Perceived loudness in decibels: deep sounds count less, bright ones more.
/// A sine wave at full scale has about -3.
/// </summary>
public static class Loudness
{
    /// <summary>The loudness of a whole sound, for music.</summary>
    public static float Of(Clip clip) => Decibels(Power(clip.Samples.Select(sample => sample / 32768f).ToArray(), clip.Channels, int.MaxValue));

    /// <summary>The loudness of the loudest fifth of a second, for short effects: anything shorter is perceived as softer.</summary>
    public static float OfMoment(Clip clip) => Decibels(Moment(clip.Samples.Select(sample => sample / 32768f).ToArray(), clip.Channels));

    internal static float Moment(ReadOnlySpan<float> samples, int channels = 1) => Power(samples, channels, Clip.Rate / 5);

    /// <summary>The mean power of the loudest section of <paramref name="window"/> frames. Channels are added up, like two speakers.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    internal static float Power(ReadOnlySpan<float> samples, int channels, int window)
    {
        var frames = samples.Length / channels;
        var hop = window == int.MaxValue ? Math.Max(1, frames) : window / 8;
        var hops = new List<double>(frames / hop + 1);
        Span<Ear> ears = stackalloc Ear[channels];
        var sum = 0.0;
        for (var frame = 0; frame < frames; frame++)
        {
            for (var channel = 0; channel < channels; channel++)
            {
                var heard = ears[channel].Hear(samples[frame * channels + channel]);
                sum += heard * heard;
            }
            if ((frame + 1) % hop != 0 && frame + 1 < frames) continue;
            hops.Add(sum);
            sum = 0;
        }
        if (window == int.MaxValue) return (float)(hops.Sum() / Math.Max(1, frames) / channels);
        var loudest = 0.0;
        for (var i = 0; i < hops.Count; i++) loudest = Math.Max(loudest, hops.Skip(i).Take(8).Sum());
        return (float)(loudest / window / channels);
    }

    static float Decibels(float power) => 10 * MathF.Log10(MathF.Max(power, 1e-10f));

    /// <summary>The weighting used by broadcasters: a shelf filter above 1.5 kHz, and a high-pass filter at 38 Hz.</summary>
    struct Ear
    {
        static readonly (float B0, float B1, float B2, float A1, float A2) Shelf = MakeShelf(1500, 4), Rumble = MakeHighPass(38, .5);

        float _a, _b, _c, _d;

        public float Hear(float value)
        {
            var bright = Shelf.B0 * value + _a;
            _a = Shelf.B1 * value - Shelf.A1 * bright + _b;
            _b = Shelf.B2 * value - Shelf.A2 * bright;
            var heard = Rumble.B0 * bright + _c;
            _c = Rumble.B1 * bright - Rumble.A1 * heard + _d;
            _d = Rumble.B2 * bright - Rumble.A2 * heard;
            return heard;
        }

        static (float, float, float, float, float) MakeShelf(double corner, double gain)
        {
            double a = Math.Pow(10, gain / 40), turn = Math.Tau * corner / Clip.Rate, cos = Math.Cos(turn);
            var slope = 2 * Math.Sqrt(a) * Math.Sin(turn) / Math.Sqrt(2);
            return Divide(
                a * (a + 1 + (a - 1) * cos + slope), -2 * a * (a - 1 + (a + 1) * cos), a * (a + 1 + (a - 1) * cos - slope),
                a + 1 - (a - 1) * cos + slope, 2 * (a - 1 - (a + 1) * cos), a + 1 - (a - 1) * cos - slope);
        }

        static (float, float, float, float, float) MakeHighPass(double corner, double quality)
        {
            double turn = Math.Tau * corner / Clip.Rate, cos = Math.Cos(turn), width = Math.Sin(turn) / 2 / quality;
            return Divide((1 + cos) / 2, -1 - cos, (1 + cos) / 2, 1 + width, -2 * cos, 1 - width);
        }

        static (float, float, float, float, float) Divide(double b0, double b1, double b2, double a0, double a1, double a2) =>
            ((float)(b0 / a0), (float)(b1 / a0), (float)(b2 / a0), (float)(a1 / a0), (float)(a2 / a0));
    }
}
