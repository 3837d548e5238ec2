using System.Numerics;
using System.Runtime.InteropServices;
using Dorvane.Art.Sound;
using Dorvane.Art.Sound.Music;
using Dorvane.Client.Battle;

namespace Dorvane.Benchmarks;

/// <summary>Measures what nobody can see: every piece of music and every effect; see docs/art.md.</summary>
public static class SoundReport
{
    const float Frame = 1 / 60f;

    public static void Print()
    {
        Console.WriteLine("music           ms   seconds   loud   peak   low  body  clear  air   width   rubs   tune above bass, run, air, drums   covered");
        foreach (var theme in Themes.All)
        {
            var name = theme.Name;
            var start = Offscreen.CpuTime();
            var clip = SoundLibrary.Song(name)!;
            var time = Offscreen.CpuTime() - start;
            Console.WriteLine($"{name,-12} {time,5:0}   {clip.Seconds,7:0.0}  {Describe(clip, Loudness.Of(clip))}  {Width(clip),5:0.00}  {Rubs(theme),5:0%}  {Balance(theme)}");
        }

        Console.WriteLine();
        Console.WriteLine("effect                           ms   loud   peak   low  body  clear  air");
        foreach (var name in SoundLibrary.EffectNames.Where(name => !name.Contains('/') || name.Contains("Gacha")))
        {
            var start = Offscreen.CpuTime();
            var clip = SoundLibrary.Effect(name)!;
            var time = Offscreen.CpuTime() - start;
            Console.WriteLine($"{name,-30} {time,4:0}  {Describe(clip, Loudness.OfMoment(clip))}");
        }
    }

    /// <summary>Writes all sounds, and a battle as the player hears it, to artifacts/sounds.</summary>
    public static void Record()
    {
        var folder = Directory.CreateDirectory(Path.Combine("artifacts", "sounds")).FullName;
        foreach (var name in SoundLibrary.MusicNames) Save(SoundLibrary.Song(name)!, Path.Combine(folder, name + ".wav"));
        foreach (var name in SoundLibrary.EffectNames.Where(name => !name.Contains('/'))) Save(SoundLibrary.Effect(name)!, Path.Combine(folder, name + ".wav"));

        var recorder = new Recorder();
        Offscreen.Play(player =>
        {
            var battle = ((PlayScene)player.Game.Scenes.Current!).Battle;
            battle.player1.SetAutoBattle(true);
            var after = 8f;
            // At most four times as fast as real, so that sounds are ready in time.
            for (; after > 0; after -= battle.gameEnd ? Frame : 0)
            {
                player.Game.Update(Frame);
                recorder.Advance(Frame);
                Thread.Sleep((int)(Frame * 250));
            }
        }, "Play", FrameReport.Prepare, recorder);
        Save(recorder.All, Path.Combine(folder, "battle.wav"));
        Console.WriteLine($"A battle of {recorder.All.Seconds:0} s: music {Loudness.Of(recorder.Music):0.0}, everything {Loudness.Of(recorder.All):0.0}, its loudest moment {Loudness.OfMoment(recorder.All):0.0}; {recorder.Clipped} samples clipped.");
    }

    static void Save(Clip clip, string path)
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

    /// <summary>How long the tune lies a semitone beside a note of its chord, as a share of all its time.</summary>
    static double Rubs(Theme theme)
    {
        double all = 0, rubbing = 0;
        foreach (var (chords, second) in ((int[], bool)[])[(theme.First, false), (theme.Second, true)])
            foreach (var (chord, bar) in chords.Zip(Composer.Write(theme, chords, second)))
                foreach (var tone in bar)
                {
                    all += tone.Length;
                    if (((int[])[0, 2, 4]).Any(above => Math.Abs(theme.Note(tone.Step) - theme.Note(chord + above)) % 12 is 1 or 11)) rubbing += tone.Length;
                }
        return rubbing / all;
    }

    /// <summary>Decibels between the tune and the others, and the share of its power in bands where somebody else is louder.</summary>
    static string Balance(Theme theme)
    {
        var tune = Sequencer.Alone(theme, Players.Lead);
        Clip[] others = [.. ((Players[])[Players.Bass, Players.Side, Players.Air, Players.Drums]).Select(player => Sequencer.Alone(theme, player))];
        var loudness = Loudness.Of(tune);
        return string.Join("  ", others.Select(other => $"{loudness - Loudness.Of(other),5:0.0}")) + $"  {Covered(Thirds(tune), [.. others[..3].Select(Thirds)]),8:0%}";
    }

    static double Covered(double[] tune, double[][] others) =>
        tune.Where((power, band) => others.Any(other => other[band] > power)).Sum() / tune.Sum();

    static string Describe(Clip clip, float loudness)
    {
        var peak = 20 * Math.Log10(clip.Samples.Max(sample => Math.Abs((int)sample)) / 32768.0);
        var (low, body, clear, air) = Spectrum(clip);
        return $"{loudness,5:0.0}  {peak,5:0.0}  {low,4:0%}  {body,4:0%}  {clear,4:0%}  {air,4:0%}";
    }

    /// <summary>Shares of the sound's power below 180 Hz, up to 600 Hz, up to 4 kHz, and above.</summary>
    static (double Low, double Body, double Clear, double Air) Spectrum(Clip clip)
    {
        var bands = Bands(clip, hertz => hertz switch { < 180 => 0, < 600 => 1, < 4000 => 2, _ => 3 }, 4);
        var all = bands.Sum();
        return (bands[0] / all, bands[1] / all, bands[2] / all, bands[3] / all);
    }

    /// <summary>The power in every third of an octave.</summary>
    static double[] Thirds(Clip clip) => Bands(clip, hertz => (int)Math.Max(0, 3 * Math.Log2(hertz / 20)), 31);

    static double[] Bands(Clip clip, Func<double, int> bandOf, int count)
    {
        const int Size = 4096;
        var bands = new double[count];
        var window = new Complex[Size];
        var frames = clip.Samples.Length / clip.Channels;
        for (var start = 0; start < frames; start += Math.Max(Size, frames / 200))
        {
            for (var i = 0; i < Size; i++)
                window[i] = start + i < frames ? clip.Samples[(start + i) * clip.Channels] * (.5 - .5 * Math.Cos(Math.Tau * (i + .5) / Size)) : 0;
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

    /// <summary>What differs between left and right against what they share: 0 is one point, 1 is all around.</summary>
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
