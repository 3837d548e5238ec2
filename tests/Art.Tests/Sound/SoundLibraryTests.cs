using Dorvane.Art.Sound;

namespace Dorvane.Art.Tests.Sound;

public class SoundLibraryTests
{
    [Fact]
    public void Every_effect_is_heard_and_dies_away_before_it_ends()
    {
        Assert.All(SoundLibrary.EffectNames, name =>
        {
            var clip = SoundLibrary.Effect(name)!;
            Assert.InRange(clip.Seconds, .02, 3);
            Assert.InRange(clip.Samples.Max(sample => Math.Abs((int)sample)), 2500, 30000);
            // A clip that is cut off while it still sounds ends in a click.
            Assert.InRange(Math.Abs((int)clip.Samples[^1]), 0, 400);
        });
        Assert.Null(SoundLibrary.Effect("GAME_NOTHING"));
    }

    [Fact]
    public void Music_loops_without_a_seam_and_never_falls_silent()
    {
        Assert.All(SoundLibrary.MusicNames.Where(SoundLibrary.IsLoop).AsParallel().Select(name => SoundLibrary.Song(name)!.Samples), samples =>
        {
            int steepest = 0, quiet = 0, longestQuiet = 0;
            for (var i = 2; i < samples.Length; i += 2)
            {
                steepest = Math.Max(steepest, Math.Abs(samples[i] - samples[i - 2]));
                quiet = Math.Abs((int)samples[i]) < 500 ? quiet + 1 : 0;
                longestQuiet = Math.Max(longestQuiet, quiet);
            }
            // From the last sample to the first the wave jumps no further than it does elsewhere.
            Assert.InRange(Math.Abs(samples[0] - samples[^2]), 0, steepest);
            Assert.InRange(longestQuiet, 0, Clip.Rate);
        });
        Assert.NotNull(SoundLibrary.Song("Sound/BGM/BGM_STG001_The Street"));
        Assert.Null(SoundLibrary.Song(""));
    }
}
