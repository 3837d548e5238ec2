/*
 * Plays clips on the sound device as one piece of music, one loop and a list of single effects.
 * Ready turns a clip into a SoundEffect and caches it, and Start makes a playing instance from
 * that. The music's SoundEffect leaves the cache, because StopMusic disposes it together with its
 * instance. Finished effects stay in _playing until the next Play or StopEffects disposes them.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Dorvane.Art.Sound;
using Microsoft.Xna.Framework.Audio;

namespace Dorvane.Engine.Sound;

/// <summary>The computer's sound device.</summary>
public sealed class Speakers : ISpeakers, IDisposable
{
    /// <summary>
    /// The keys are held weakly, so this cache doesn't keep a clip alive that nothing else uses.
    /// </summary>
    readonly ConditionalWeakTable<Clip, SoundEffect> _effects = [];
    readonly List<SoundEffectInstance> _playing = [];
    SoundEffectInstance? _music, _loop;
    SoundEffect? _song;
    float _musicVolume = 1, _effectVolume = 1;

    /// <summary>Null on a computer without a sound device: the game goes on in silence.</summary>
    public static Speakers? Open()
    {
        try
        {
            // Creating a sound throws without a device, so two silent samples are enough to find
            // out here.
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
    /// Applies to effects started later; those already playing keep their volume, unlike the music.
    /// </summary>
    public float EffectVolume { set => _effectVolume = Math.Clamp(value, 0, 1); }

    public void Load(Clip clip) => Ready(clip);

    public void PlayMusic(Clip clip, bool loop)
    {
        StopMusic();
        _song = Ready(clip);
        // Otherwise a later Ready for this clip would return the effect that StopMusic has
        // disposed.
        _effects.Remove(clip);
        _music = Start(_song, loop, _musicVolume);
    }

    public void StopMusic()
    {
        _music?.Dispose();
        _song?.Dispose();
        (_music, _song) = (null, null);
    }

    public void Play(Clip clip, float pitch)
    {
        // Backwards, so that RemoveAt only shifts entries that have already been checked.
        for (var i = _playing.Count - 1; i >= 0; i--)
            if (_playing[i].State == SoundState.Stopped)
            {
                _playing[i].Dispose();
                _playing.RemoveAt(i);
            }
        _playing.Add(Start(Ready(clip), false, _effectVolume, pitch));
    }

    public void PlayLoop(Clip clip)
    {
        _loop?.Dispose();
        _loop = Start(Ready(clip), true, _effectVolume);
    }

    public void EndLoop()
    {
        if (_loop is null) return;
        _loop.IsLooped = false;
        // From here on the loop is cleaned up like a single effect, and PlayLoop no longer cuts it
        // off.
        _playing.Add(_loop);
        _loop = null;
    }

    public void StopEffects()
    {
        // Moves the loop into _playing first, so that the next line disposes it too.
        EndLoop();
        foreach (var effect in _playing) effect.Dispose();
        _playing.Clear();
    }

    public void Dispose()
    {
        StopMusic();
        StopEffects();
    }

    SoundEffect Ready(Clip clip) => _effects.GetValue(clip, static one => new SoundEffect(Bytes(one), Clip.Rate, AudioChannels.Stereo));

    /// <summary>Left and right in turn. A single channel goes to both: the device would play it more softly than it is.</summary>
    static byte[] Bytes(Clip clip)
    {
        if (clip.Channels == 2) return MemoryMarshal.AsBytes(clip.Samples.AsSpan()).ToArray();
        // Each 16-bit sample becomes two, so four bytes: 3 samples need 12 bytes, and sample 2
        // goes to places 4 and 5.
        var bytes = new byte[clip.Samples.Length * 4];
        var both = MemoryMarshal.Cast<byte, short>(bytes.AsSpan());
        for (var i = 0; i < clip.Samples.Length; i++) both[2 * i] = both[2 * i + 1] = clip.Samples[i];
        return bytes;
    }

    /// <summary>
    /// The pitch comes in semitones, so 6 becomes .5. XNA takes -1 to 1, which is -12 to 12 here.
    /// </summary>
    static SoundEffectInstance Start(SoundEffect effect, bool loop, float volume, float pitch = 0)
    {
        var instance = effect.CreateInstance();
        // In octaves.
        instance.Pitch = pitch / 12;
        instance.IsLooped = loop;
        instance.Volume = volume;
        instance.Play();
        return instance;
    }
}
