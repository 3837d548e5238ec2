/*
 * Plays clips on the sound device: one piece of music, one looping effect and a list of single
 * effects side by side. Ready builds the SoundEffect of a clip on first use; Load does only that,
 * ahead of time, while the Play methods go on to Start, which makes a new instance for each
 * playing. The instances belong to this class, which disposes of them when they are replaced,
 * stopped or found finished.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Dorvane.Art.Sound;
using Microsoft.Xna.Framework.Audio;

namespace Dorvane.Client.Engine.Sound;

/// <summary>The computer's sound device.</summary>
public sealed class Speakers : ISpeakers, IDisposable
{
    /// <summary>
    /// The clips are held weakly, so this table alone doesn't keep one in memory.
    /// </summary>
    readonly ConditionalWeakTable<Clip, SoundEffect> _effects = [];
    readonly List<SoundEffectInstance> _playing = [];
    SoundEffectInstance? _music, _loop;
    float _musicVolume = 1, _effectVolume = 1;

    /// <summary>Null on a computer without a sound device: the game goes on in silence.</summary>
    public static Speakers? Open()
    {
        try
        {
            // Making a sound is the test for a device: without one it throws.
            using var nothing = new SoundEffect(new byte[4], Clip.Rate, AudioChannels.Mono);
            return new Speakers();
        }
        catch (NoAudioHardwareException)
        {
            return null;
        }
    }

    public float MusicVolume
    {
        set
        {
            _musicVolume = Math.Clamp(value, 0, 1);
            if (_music is not null) _music.Volume = _musicVolume;
        }
    }

    /// <summary>
    /// Applies to effects started later. MusicVolume also changes the music that is already
    /// playing.
    /// </summary>
    public float EffectVolume { set => _effectVolume = Math.Clamp(value, 0, 1); }

    public void Load(Clip clip) => Ready(clip);

    public void PlayMusic(Clip clip, bool loop)
    {
        StopMusic();
        _music = Start(clip, loop, _musicVolume);
    }

    public void StopMusic()
    {
        _music?.Dispose();
        _music = null;
    }

    public void Play(Clip clip)
    {
        // Finished effects are released here, at the next Play. It counts down because RemoveAt
        // moves the later entries.
        for (var i = _playing.Count - 1; i >= 0; i--)
            if (_playing[i].State == SoundState.Stopped)
            {
                _playing[i].Dispose();
                _playing.RemoveAt(i);
            }
        _playing.Add(Start(clip, false, _effectVolume));
    }

    public void PlayLoop(Clip clip)
    {
        _loop?.Dispose();
        _loop = Start(clip, true, _effectVolume);
    }

    public void EndLoop()
    {
        if (_loop is null) return;
        _loop.IsLooped = false;
        _playing.Add(_loop);
        _loop = null;
    }

    public void StopEffects()
    {
        // Moves the loop into _playing, so that it is disposed of with the others.
        EndLoop();
        foreach (var effect in _playing) effect.Dispose();
        _playing.Clear();
    }

    public void Dispose()
    {
        StopMusic();
        StopEffects();
    }

    SoundEffect Ready(Clip clip) => _effects.GetValue(clip, static one =>
        new SoundEffect(MemoryMarshal.AsBytes(one.Samples.AsSpan()).ToArray(), Clip.Rate, one.Channels == 2 ? AudioChannels.Stereo : AudioChannels.Mono));

    SoundEffectInstance Start(Clip clip, bool loop, float volume)
    {
        var instance = Ready(clip).CreateInstance();
        instance.IsLooped = loop;
        instance.Volume = volume;
        instance.Play();
        return instance;
    }
}
