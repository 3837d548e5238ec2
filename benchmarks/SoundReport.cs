using System.Numerics;
using System.Runtime.InteropServices;
using Dorvane.Art.Sound;
using Dorvane.Art.Sound.Music;

namespace Dorvane.Benchmarks;

/// <summary>Measures all music and all effects; see docs/art.md.</summary>
public static class SoundReport
{
    public static void Print()
    {
        Console.WriteLine("music           ms   seconds   softest   loud   peak   low  body  clear  over 3 kHz   width  bars  rhythms  rests  rubs   tune above bass, run, air, drums   covered");
        foreach (var theme in Themes.All)
        {
            var name = theme.Name;
            var start = Offscreen.CpuTime();
            var clip = SoundLibrary.Song(name)!;
            var time = Offscreen.CpuTime() - start;
            Console.WriteLine($"{name,-12} {time,5:0}   {clip.Seconds,7:0.0}   {Softest(clip),7:0.0}  {Describe(clip, Loudness.Of(clip))}  {Width(clip),5:0.00}  {Tune(theme)}  {Balance(theme)}");
        }

        Console.WriteLine();
        Console.WriteLine("effect                           ms   loud   peak   low  body  clear  over 3 kHz");
        foreach (var name in SoundLibrary.EffectNames.Where(name => !name.Contains('/') || name.Contains("Gacha")))
        {
            var start = Offscreen.CpuTime();
            var clip = SoundLibrary.Effect(name)!;
            var time = Offscreen.CpuTime() - start;
            Console.WriteLine($"{name,-30} {time,4:0}  {Describe(clip, Loudness.OfMoment(clip))}");
        }
    }

    /// <summary>Writes all sounds and the recorded battles to artifacts/sounds.</summary>
    /// <param name="only">Writes only the battle with this name.</param>
    public static void Record(string? only)
    {
        var folder = Directory.CreateDirectory(Path.Combine("artifacts", "sounds")).FullName;
        if (only is null)
        {
            foreach (var name in SoundLibrary.MusicNames) Save(SoundLibrary.Song(name)!, Path.Combine(folder, name + ".wav"));
            foreach (var name in SoundLibrary.EffectNames.Where(name => !name.Contains('/'))) Save(SoundLibrary.Effect(name)!, Path.Combine(folder, name + ".wav"));
        }
        BattleHearing.Record(folder, only);
    }

    internal static void Save(Clip clip, string path)
    {
        var bytes = MemoryMarshal.AsBytes(clip.Samples.AsSpan());
        using var file = new BinaryWriter(File.Create(path));
        file.Write("RIFF"u8);
        file.Write(36 + bytes.Length);
        file.Write("WAVEfmt "u8);
        file.Write(16);
        file.Write((short)1);
        file.Write((short)clip.Channels);
        file.Write(Clip.Rate);
        file.Write(Clip.Rate * clip.Channels * 2);
        file.Write((short)(clip.Channels * 2));
        file.Write((short)16);
        file.Write("data"u8);
        file.Write(bytes.Length);
        file.Write(bytes);
    }

    /// <summary>How much of the time the tune rests, how many different rhythms its bars have, and how long it is a semitone beside a note of its chord.</summary>
    static string Tune(Theme theme)
    {
        var lines = Scores.Of(theme.Score).Values;
        var bars = lines.SelectMany(static line => line.Chords.Zip(line.Bars)).ToList();
        double sung = 0, rubbing = 0;
        foreach (var (chord, bar) in bars)
            foreach (var tone in bar)
            {
                sung += tone.Length;
                if (((int[])[0, 2, 4]).Any(above => Math.Abs(theme.Note(tone) - theme.Note(chord + above)) % 12 is 1 or 11)) rubbing += tone.Length;
            }
        var rhythms = bars.Select(static bar => string.Join(' ', bar.Second.Select(static tone => $"{tone.At}-{tone.Length}"))).Distinct().Count();
        return $"{bars.Count,4}  {rhythms,7}  {1 - sung / bars.Count / 16,5:0%}  {rubbing / sung,4:0%}";
    }

    /// <summary>The loudness of the tune relative to each of the other groups, and the share of its power in bands where another group is louder.</summary>
    static string Balance(Theme theme)
    {
        var tune = Sequencer.Alone(theme, Players.Lead);
        Clip[] others = [.. ((Players[])[Players.Bass, Players.Side, Players.Air, Players.Drums]).Select(player => Sequencer.Alone(theme, player))];
        var loudness = Loudness.Of(tune);
        return string.Join("  ", others.Select(other => $"{loudness - Loudness.Of(other),5:0.0}")) + $"  {Covered(Thirds(tune), [.. others[..3].Select(Thirds)]),8:0%}";
    }

    static double Covered(double[] tune, double[][] others) =>
        tune.Where((power, band) => others.Any(other => other[band] > power)).Sum() / tune.Sum();

    /// <summary>The loudness of the softest three seconds.</summary>
    static float Softest(Clip clip) =>
        Enumerable.Range(0, (int)clip.Seconds - 3).Min(second => Loudness.Of(new(clip.Samples[(second * 2 * Clip.Rate)..((second + 3) * 2 * Clip.Rate)], 2)));

    static string Describe(Clip clip, float loudness)
    {
        var peak = 20 * Math.Log10(clip.Samples.Max(sample => Math.Abs((int)sample)) / 32768.0);
        var (low, body, clear, air) = Spectrum(clip);
        return $"{loudness,5:0.0}  {peak,5:0.0}  {low,4:0%}  {body,4:0%}  {clear,4:0%}  {air,10:0.0%}";
    }

    /// <summary>The shares of the power below 180 Hz, 600 Hz and 3 kHz, and above.</summary>
    static (double Low, double Body, double Clear, double Air) Spectrum(Clip clip)
    {
        var bands = Bands(clip, hertz => hertz switch { < 180 => 0, < 600 => 1, < 3000 => 2, _ => 3 }, 4);
        var all = bands.Sum();
        return (bands[0] / all, bands[1] / all, bands[2] / all, bands[3] / all);
    }

    /// <summary>The power in each third of an octave.</summary>
    static double[] Thirds(Clip clip) => Bands(clip, hertz => (int)Math.Max(0, 3 * Math.Log2(hertz / 20)), 31);

    static double[] Bands(Clip clip, Func<double, int> bandOf, int count)
    {
        // A prime number of samples doesn't align with the bars. Otherwise it could catch every kick, or none.
        const int Size = 4096, Looks = 211;
        var bands = new double[count];
        var window = new Complex[Size];
        var frames = clip.Samples.Length / clip.Channels;
        for (var start = 0; start < frames; start += Math.Max(Size, frames / Looks))
            for (var channel = 0; channel < clip.Channels; channel++)
            {
                for (var i = 0; i < Size; i++)
                    window[i] = start + i < frames ? clip.Samples[(start + i) * clip.Channels + channel] * (.5 - .5 * Math.Cos(Math.Tau * (i + .5) / Size)) : 0;
                Transform(window);
                for (var i = 1; i < Size / 2; i++) bands[bandOf(i * (double)Clip.Rate / Size)] += window[i].Magnitude * window[i].Magnitude;
            }
        return bands;
    }

    static void Transform(Span<Complex> wave)
    {
        if (wave.Length == 1) return;
        var half = wave.Length / 2;
        Complex[] even = new Complex[half], odd = new Complex[half];
        for (var i = 0; i < half; i++) (even[i], odd[i]) = (wave[2 * i], wave[2 * i + 1]);
        Transform(even);
        Transform(odd);
        for (var i = 0; i < half; i++)
        {
            var turned = Complex.FromPolarCoordinates(1, -Math.Tau * i / wave.Length) * odd[i];
            (wave[i], wave[i + half]) = (even[i] + turned, even[i] - turned);
        }
    }

    /// <summary>The difference between left and right relative to their sum: 0 for mono, 1 for a very wide sound.</summary>
    static double Width(Clip clip)
    {
        double middle = 0, sides = 0;
        for (var i = 0; i < clip.Samples.Length; i += 2)
        {
            double left = clip.Samples[i], right = clip.Samples[i + 1];
            middle += (left + right) * (left + right);
            sides += (left - right) * (left - right);
        }
        return Math.Sqrt(sides / middle);
    }
}
