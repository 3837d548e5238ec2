/*
 * Checks the generated effects and songs by measuring their samples, the themes by their notes,
 * and the score table by its text. Effects must lie within limits of length and loudness, loops
 * must close smoothly, and melodies must stay singable. The last test collects the sound names
 * used in the source code, the skills, the hit effects and the stages, and looks them up in
 * SoundLibrary, so that a misspelt name fails here and not silently in the game.
 */
using System.Text.RegularExpressions;
using Dorvane.Art.Sound;
using Dorvane.Art.Sound.Music;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Art.Tests.Sound;

public partial class SoundLibraryTests
{
    [Fact]
    public void Every_effect_is_heard_and_dies_away_before_it_ends()
    {
        Assert.All(SoundLibrary.EffectNames, name =>
        {
            var clip = SoundLibrary.Effect(name)!;
            Assert.InRange(clip.Seconds, .02, 4);
            Assert.InRange(Loudness.OfMoment(clip), -24, -8);
            // The peak has a lower limit, so that the clip is heard, and an upper one, which
            // leaves room below the 16-bit maximum of 32767.
            Assert.InRange(clip.Samples.Max(sample => Math.Abs((int)sample)), 2500, 31000);
            // A clip that ends abruptly would click.
            Assert.InRange(Math.Abs((int)clip.Samples[^1]), 0, 400);
        });
        Assert.Null(SoundLibrary.Effect("GAME_NOTHING"));
    }

    [Fact]
    public void Two_skills_that_strike_alike_sound_different()
    {
        // Takes the largest group of names that share a recipe, where equal sounds are most
        // likely.
        var kicks = SoundLibrary.EffectNames.Where(static name => name.Contains('/')).GroupBy(SoundLibrary.RecipeOf).MaxBy(static names => names.Count())!;
        var first = SoundLibrary.Effect(kicks.First())!.Samples;
        // One name that differs from the first is enough; the first itself never matches the
        // condition.
        Assert.Contains(kicks, name => !SoundLibrary.Effect(name)!.Samples.SequenceEqual(first));
    }

    [Fact]
    public void A_blow_sounds_different_each_time_but_equally_loud()
    {
        var takes = Enumerable.Range(0, SoundLibrary.Takes("GAME_HIT")).Select(static take => SoundLibrary.Effect("GAME_HIT", take)!).ToList();
        // Length serves as the sign of a different take: at least three lengths must occur, so
        // GAME_HIT needs three takes or more.
        Assert.InRange(takes.DistinctBy(static take => take.Seconds).Count(), 3, takes.Count);
        Assert.All(takes, take => Assert.Equal(Loudness.OfMoment(takes[0]), Loudness.OfMoment(take), .5f));
    }

    [Fact]
    public void Every_sound_of_a_condition_belongs_to_one() =>
        Assert.All(SoundLibrary.EffectNames.Where(static name => name.StartsWith("Status/")), static name => Assert.True(Enum.TryParse<Buff.BuffType>(name["Status/".Length..], out _), name));

    [Theory]
    [InlineData("STG001")]
    [InlineData("BGM2")]
    public void Who_sings_is_heard_over_the_bass(string piece)
    {
        var theme = Themes.All.Single(theme => theme.Name == piece);
        // Renders the same theme twice, with the lead alone and with the bass alone. The lead must
        // be louder by 2 to 9, so it stands out without drowning the bass.
        Assert.InRange(Loudness.Of(Sequencer.Alone(theme, Players.Lead)) - Loudness.Of(Sequencer.Alone(theme, Players.Bass)), 2, 9);
    }

    [Fact]
    public void Music_loops_without_a_seam_and_never_falls_silent()
    {
        // Songs are made on several threads at once, so SoundLibrary.Song must bear simultaneous
        // calls.
        Assert.All(SoundLibrary.MusicNames.AsParallel().Select(name => (Name: name, Clip: SoundLibrary.Song(name)!)), song =>
        {
            Assert.InRange(Loudness.Of(song.Clip), -17, -15);
            // Pieces that are played once need the right loudness but no fitting ends.
            if (!SoundLibrary.IsLoop(song.Name)) return;
            var samples = song.Clip.Samples;
            int steepest = 0, quiet = 0, longestQuiet = 0;
            // The samples of two channels alternate, so steps of two stay within the first
            // channel. Comparing direct neighbours would measure the difference between left and
            // right.
            for (var i = 2; i < samples.Length; i += 2)
            {
                steepest = Math.Max(steepest, Math.Abs(samples[i] - samples[i - 2]));
                quiet = Math.Abs((int)samples[i]) < 500 ? quiet + 1 : 0;
                longestQuiet = Math.Max(longestQuiet, quiet);
            }
            // The jump from the last sample to the first must not be larger than elsewhere.
            Assert.InRange(Math.Abs(samples[0] - samples[^2]), 0, steepest);
            // The counter rises once per pair of samples and starts again at zero with a louder
            // one, so a quiet stretch may last Clip.Rate pairs at most.
            Assert.InRange(longestQuiet, 0, Clip.Rate);
        });
        Assert.Null(SoundLibrary.Song(""));
    }

    [Fact]
    public void A_tune_can_be_sung()
    {
        Assert.All(Themes.All, theme =>
        {
            // A line holds four bars with a chord each, so bar % 4 finds the place within the line
            // that LineAt returns.
            var bars = Enumerable.Range(0, theme.Bars).Select(bar => (theme.LineAt(bar).Chords[bar % 4], Tones: theme.LineAt(bar).Bars[bar % 4])).ToList();
            var tones = bars.SelectMany(static bar => bar.Tones.Select(tone => (bar.Item1, Tone: tone))).ToList();
            var notes = tones.ConvertAll(one => theme.Note(one.Tone));
            Assert.InRange(notes.Max() - notes.Min(), 5, 20);
            for (var i = 0; i < tones.Count; i++)
            {
                var (chord, tone) = tones[i];
                // The remainder wraps around, so the last tone is followed by the first, as when
                // the theme repeats.
                var (next, leap) = (tones[(i + 1) % tones.Count].Tone, Math.Abs(notes[(i + 1) % notes.Count] - notes[i]));
                // The + 70 below keeps the dividend positive, as a remainder in C# can be
                // negative. Step 1 over chord 5 gives 66 % 7 = 3, which is not in the chord, so a
                // long note there must be followed by one at most two steps away.
                Assert.InRange(leap, 0, 12);
                // Long notes belong to the chord, or lead to the next note by a step.
                if (tone.Length > 2 && (tone.Step - chord + 70) % 7 is not (0 or 2 or 4 or 6)) Assert.InRange(Math.Abs(next.Step - tone.Step), 0, 2);
            }
        });
    }

    [Fact]
    public void Every_stroke_of_a_score_has_its_step()
    {
        var rows = File.ReadLines(Path.Combine(Gallery.Project, "src", "Art", "Sound", "Music", "scores.tsv")).Skip(1).ToList();
        // A bar has its rhythm before the upright line and the steps after it, separated by
        // spaces: two x need two steps. Splitting an empty text still gives one part, so a bar
        // without any x fails.
        Assert.All(rows.SelectMany(static row => row.Split('\t')[3..]),
            static bar => Assert.Equal(bar.Count(static sign => sign == 'x'), bar.Split('|')[1].Split(' ').Length));
    }

    [Fact]
    public void Whatever_the_game_plays_exists()
    {
        // The set ignores case, so a name written with other capitals still counts as known.
        var known = SoundLibrary.EffectNames.ToHashSet(StringComparer.OrdinalIgnoreCase);
        // Searches the source as text: first the calls that play a sound, then the quoted names
        // within them. Files below obj are skipped.
        var source = Directory.EnumerateFiles(Path.Combine(Gallery.Project, "src"), "*.cs", SearchOption.AllDirectories)
            .Where(file => !file.Contains($"{Path.DirectorySeparatorChar}obj{Path.DirectorySeparatorChar}"))
            .SelectMany(file => Call().Matches(File.ReadAllText(file)).SelectMany(call => Name().Matches(call.Value)).Select(name => name.Groups[1].Value)).ToList();
        // Without this, renamed methods that the pattern no longer finds would leave an empty
        // list, and the test would pass without checking anything.
        Assert.True(source.Count > 40);
        var stages = StageLibrary.Names.Select(name => StageLibrary.Create(name)!).ToList();
        var tables = GameContent.BuiltIn.Skills.Select(skill => skill.soundID).Concat(VFXCore.hitVFXCharacterDataList.Select(hit => hit.soundID))
            .Concat(stages.SelectMany(stage => stage.eventBlockList).Select(wave => wave.bossSfx));
        Assert.All(source.Concat(tables).Where(name => name.Length > 0).Distinct(), name => Assert.Contains(name, known));
        Assert.All(stages, stage => Assert.True(SoundLibrary.HasSong(stage.Music), stage.stageId + " has no music"));
        Assert.All(District.All, district => Assert.True(SoundLibrary.HasSong(district.Id)));
    }

    /// <summary>
    /// Matches from the method's name to the end of the line, so both names of a choice between two
    /// sounds are found. A name on a following line is not seen.
    /// </summary>
    [GeneratedRegex("""\b(PlaySFX|PlaySFXFromPath|PlaySFXLoops|PlayGamePlaySound)\(.*""")]
    private static partial Regex Call();

    /// <summary>
    /// Group 1 is the name without its quotation marks. A new prefix for sounds must be added here,
    /// or its names go unchecked.
    /// </summary>
    [GeneratedRegex("""
        "((?:UI|GAME|SND|Button|Pop)_[^"]+|Sound/[^"]+)"
        """)]
    private static partial Regex Name();
}
