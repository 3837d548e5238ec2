/*
 * Checks which sounds the controller plays, when and how loudly, without a sound device. A
 * Listener records the samples and volumes it is given, and the clock moves only when a test
 * advances it, so fades and delays take no real time. Samples are computed on other threads and
 * handed over through the game thread, whose pending work runs in Hear; a test therefore calls
 * Hear before it relies on a sound having started. xUnit creates the class anew for each test,
 * with its own folder for settings.
 */
using Dorvane.Art.Sound;
using Dorvane.Client.Scenes;
using Dorvane.Engine;
using Dorvane.Engine.Sound;
using Dorvane.Rules.Time;

namespace Dorvane.Client.Tests.Engine;

public sealed class SoundTests : IDisposable
{
    const string FirstBlood = "Sound/VO/002_VO_1stBlood_V2";

    readonly string _folder = Directory.CreateTempSubdirectory("dorvane-").FullName;
    readonly Clock _clock = new();
    readonly GameThread _thread = new();
    readonly Listener _ears = new();
    readonly SoundController _sound;

    public SoundTests() => _sound = new(_ears, new(_folder), _clock, _thread);

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    [Theory]
    [InlineData("Button_Click")]
    [InlineData("UI_SELECT")]
    [InlineData("ui_select")]
    [InlineData("Sound/VO/001_VO_Fight_V2")]
    public void Sound_effects_are_found_by_name(string name)
    {
        // An unknown name is passed over without an error and adds nothing to what is heard next.
        _sound.PlaySFX("GAME_NOTHING");
        _sound.PlaySFX(name);
        Assert.Equal([SoundLibrary.Effect(name)!.Samples], Hear(1));
    }

    [Fact]
    public void Each_battle_announces_its_first_knock_out()
    {
        foreach (var expected in (string[])[FirstBlood, "GAME_KO", "GAME_KO", FirstBlood])
        {
            // The battle starts in the first and the last round. The same request then gives the
            // announcement once, and the usual sound until the next battle starts.
            if (expected == FirstBlood) _sound.GameStart();
            _sound.PlaySFX("GAME_KO");
            Assert.Equal(SoundLibrary.Effect(expected)!.Samples, Hear(1)[0]);
            // Moves on by a second, so that the next knock-out isn't dropped as an equal sound at
            // the same moment.
            _clock.Advance(1);
        }
    }

    [Fact]
    public void Music_goes_on_between_scenes_that_share_it()
    {
        foreach (var scene in (string[])["Lobby", "TeamSetup", "Play", "SelectStage"]) _sound.UpdateBGM(scene, 0);
        // The lobby's music isn't played, because another scene was open when it was ready.
        Assert.Equal([SoundLibrary.Song("BGM2")!.Samples], Hear(1));
        // None of these requests may interrupt the music: an unknown song, a scene with the same
        // music after a delay, an unknown scene, and the same music at once.
        _sound.PlayBGM("no such music");
        _sound.UpdateBGM("StageDetails", .2f);
        _sound.UpdateBGM("Nowhere", 0);
        _sound.UpdateBGM("SelectStage", 0);
        _clock.Advance(1);
        // Restarting the music would have stopped it first.
        Assert.Equal((.15f, 0), (_ears.MusicVolume, _ears.Stops));
    }

    [Fact]
    public void Equal_sounds_at_the_same_moment_are_played_once()
    {
        for (var i = 0; i < 4; i++) _sound.PlaySFX("GAME_HIT");
        _sound.PlaySFX("GAME_HEAL");
        // Four hits count as one, so with the healing two sounds are heard.
        Hear(2);
        // A hit is dropped 0.02 seconds after the last one, but played after 0.12. Hear(0) doesn't
        // wait, which is enough because this sound is already computed.
        _clock.Advance(.02f);
        _sound.PlaySFX("GAME_HIT");
        Assert.Empty(Hear(0));
        _clock.Advance(.1f);
        _sound.PlaySFX("GAME_HIT");
        Assert.Single(Hear(1));
    }

    [Fact]
    public void A_skill_does_not_repeat_the_sound_of_its_blow()
    {
        const string Blow = "GAME_HIT_HEAVY", Skill = "Sound/SFX_UI/012_SD_SkillCombo";
        foreach (var name in (string[])[Blow, Skill])
        {
            // After a sound has been played once, it is available without a delay.
            _sound.PlaySFXFromPath(name);
            Hear(1);
            _clock.Advance(1);
        }
        // The skill comes at the same moment with a slightly weaker touch, .55 against .6, and is
        // left out.
        _sound.PlaySFX(Blow, touch: new(.6f));
        _sound.PlaySFXFromPath(Skill, touch: new(.55f));
        // The blow has several takes and any of them may be chosen, so the samples must match one
        // of them.
        Assert.Contains(Hear(1)[0], Enumerable.Range(0, SoundLibrary.Takes(Blow)).Select(static take => SoundLibrary.Effect(Blow, take)!.Samples));
        // A much stronger attack is still heard after a weak one.
        _sound.PlaySFX(Blow, touch: new(1.2f));
        Assert.Single(Hear(1));
    }

    [Fact]
    public void A_knock_out_lowers_the_music()
    {
        _sound.PlayBGM("Clear");
        Hear(1);
        _sound.PlaySFX("GAME_KO");
        _clock.Advance(.1f);
        // The music drops to 63 percent, .15 * .63 = .0945, and is back at .15 half a second after
        // the knock-out.
        Assert.Equal(.15f * .63f, _ears.MusicVolume, .001f);
        _clock.Advance(.4f);
        Assert.Equal(.15f, _ears.MusicVolume);
    }

    [Fact]
    public void Raised_music_comes_down_when_music_is_requested_again()
    {
        _sound.PlayBGM("BGM2");
        Hear(1);
        _sound.RaiseMusic(2);
        _clock.Advance(1);
        Assert.Equal(2, _ears.MusicPitch);
        // Asking for the song that is already playing brings the pitch back to 0 without stopping
        // it.
        _sound.PlayBGM("BGM2");
        _clock.Advance(1);
        Assert.Equal((0, 0), (_ears.MusicPitch, _ears.Stops));
    }

    [Fact]
    public void Music_fades_before_the_next_begins()
    {
        _sound.PlayBGM("Clear");
        Hear(1);
        _sound.PlayBGM("Defeat");
        var loudest = _ears.MusicVolume;
        // Advances in small steps until the old song is stopped. The volume may not rise on the
        // way, and must have reached 0 by then.
        while (_ears.Stops == 0)
        {
            Assert.InRange(_ears.MusicVolume, 0, loudest);
            loudest = _ears.MusicVolume;
            _clock.Advance(.05f);
        }
        Assert.Equal(0, _ears.MusicVolume);
        Assert.Equal([SoundLibrary.Song("Defeat")!.Samples], Hear(1));
        Assert.Equal(.15f, _ears.MusicVolume);

        // The player returns while the music is fading out, and it fades in again.
        _sound.StopBGM();
        _clock.Advance(.2f);
        _clock.Advance(.2f);
        // After 0.4 seconds the music is quieter but not yet silent, so it hasn't been stopped.
        Assert.InRange(_ears.MusicVolume, .0001f, .1f);
        _sound.PlayBGM("Defeat");
        for (var i = 0; i < 20; i++) _clock.Advance(.1f);
        // The one stop is that of "Clear" above. "Defeat" returned to its full volume without
        // starting again.
        Assert.Equal((.15f, 1), (_ears.MusicVolume, _ears.Stops));
    }

    [Fact]
    public void Delayed_music_does_not_start_after_other_music()
    {
        _sound.PlayBGM("Defeat", 2.5f);
        _sound.PlayBGM("Clear");
        Hear(1);
        // Four seconds go well past the delay of 2.5, when "Defeat" would have begun.
        for (var i = 0; i < 40; i++) _clock.Advance(.1f);
        // Other music would have stopped this one first.
        Assert.Equal((.15f, 0), (_ears.MusicVolume, _ears.Stops));
    }

    [Fact]
    public void A_loop_that_was_stopped_before_it_was_ready_stays_silent()
    {
        _sound.PlaySFXLoops("UI_CLICKING");
        _sound.StopSFX();
        // Unlike effects played by name, those played by path don't stop a loop. This one is ready at the time when the loop would be.
        _sound.PlaySFXFromPath("UI_CLICKING");
        Assert.Single(Hear(1));
        // A second sound gives the stopped loop another chance to turn up late. It must be the
        // only one heard.
        _sound.PlaySFXFromPath("UI_SELECT");
        Assert.Equal([SoundLibrary.Effect("UI_SELECT")!.Samples], Hear(1));

        _sound.PlaySFXLoops("UI_CLICKING");
        Assert.Equal([SoundLibrary.Effect("UI_CLICKING")!.Samples], Hear(1));
    }

    [Fact]
    public void Volume_settings_are_kept_for_the_next_start()
    {
        Assert.Equal((.15f, .3f), (_ears.MusicVolume, _ears.EffectVolume));
        _sound.SFXVolume = .8f;
        _sound.IsBGMMuted = true;
        // The volume changes while the music is muted. The listener stays at 0, but the 1 is saved
        // and applies once the mute is lifted in the next controller.
        _sound.BGMVolume = 1;
        Assert.Equal((0, .8f), (_ears.MusicVolume, _ears.EffectVolume));

        var next = new Listener();
        var later = new SoundController(next, new(_folder), _clock, _thread);
        Assert.Equal((0, .8f), (next.MusicVolume, next.EffectVolume));
        later.IsBGMMuted = false;
        later.IsSFXMuted = true;
        Assert.Equal((1, 0), (next.MusicVolume, next.EffectVolume));
    }

    /// <summary>The sounds played since the last call. Waits for them, because they are computed on other threads.</summary>
    List<short[]> Hear(int count)
    {
        // Runs the pending work on the test's own thread until enough sounds have arrived, or
        // fails after a minute. The result can hold more than count, so tests that need an exact
        // number check it themselves. With 0 the pending work runs once.
        Assert.True(SpinWait.SpinUntil(() =>
        {
            _thread.RunPending();
            return _ears.Heard.Count >= count;
        }, TimeSpan.FromSeconds(60)));
        // Copies the list before clearing it, so that the next call starts from nothing.
        var heard = _ears.Heard.ToList();
        _ears.Heard.Clear();
        return heard;
    }
}
