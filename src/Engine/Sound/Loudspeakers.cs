/*
 * Plays clips on the sound device as one piece of music, one looping effect and a list of single
 * effects. Ready turns a clip into a stereo sound and keeps it for later plays, and Start makes
 * each playing instance from such a sound. Load fills that store ahead of time, so that playing
 * needn't convert the samples. Ended effects stay in the list until the next Play or StopEffects
 * releases them.
 */
using System.Buffers;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Dorvane.Art.Sound;
using Microsoft.Xna.Framework.Audio;

namespace Dorvane.Engine.Sound;

/// <summary>The computer's sound device.</summary>
public sealed class Loudspeakers : ILoudspeakers, IDisposable
{
    readonly ConditionalWeakTable<Clip, SoundEffect> _effects = [];
    /// <summary>
    /// Own is the panned copy made for a single play and is disposed with it. It is null when the
    /// sound is shared through _effects and must outlive the instance.
    /// </summary>
    readonly List<(SoundEffectInstance Sound, SoundEffect? Own)> _playing = [];
    SoundEffectInstance? _music, _loop;
    SoundEffect? _song;
    float _musicVolume = 1, _effectVolume = 1;

    /// <summary>Null if the computer has no sound device. The game then runs silently.</summary>
    public static Loudspeakers? Open()
    {
        try
        {
            // Creating a sound makes a missing device show itself here, not at the first clip.
            using var nothing = new SoundEffect(new byte[4], Clip.Rate, AudioChannels.Mono);
            return new Loudspeakers();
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
    /// Only reaches effects started later. Those already playing keep their volume.
    /// </summary>
    public float EffectVolume { set => _effectVolume = Math.Clamp(value, 0, 1); }

    public float MusicPitch
    {
        set { if (_music is not null) _music.Pitch = value / 12; }
    }

    public void Load(Clip clip) => Ready(clip);

    public void PlayMusic(Clip clip, bool loop)
    {
        StopMusic();
        _song = Ready(clip);
        // StopMusic disposes _song, so the table must not hand it out again. Requesting the same
        // clip later builds a new sound.
        _effects.Remove(clip);
        _music = Start(_song, loop, _musicVolume);
    }

    public void StopMusic()
    {
        _music?.Dispose();
        _song?.Dispose();
        (_music, _song) = (null, null);
    }

    public void Play(Clip clip, Touch touch)
    {
        // Runs backwards, so that RemoveAt doesn't shift entries still to be checked.
        for (var i = _playing.Count - 1; i >= 0; i--)
            if (_playing[i].Sound.State == SoundState.Stopped)
            {
                GiveBack(_playing[i]);
                _playing.RemoveAt(i);
            }
        // The device can't pan a stereo sound, so a panned copy is made.
        var own = touch.Side == .5f ? null : Turn(clip, touch);
        _playing.Add((Start(own ?? Ready(clip), false, MathF.Min(1, _effectVolume * touch.Gain), touch.Pitch), own));
    }

    static void GiveBack((SoundEffectInstance Sound, SoundEffect? Own) effect)
    {
        effect.Sound.Dispose();
        effect.Own?.Dispose();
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
        // A later Play releases it once its last pass has ended.
        _playing.Add((_loop, null));
        _loop = null;
    }

    public void StopEffects()
    {
        // Moves the loop into _playing first, so that it is cut off with the rest.
        EndLoop();
        foreach (var effect in _playing) GiveBack(effect);
        _playing.Clear();
    }

    public void Dispose()
    {
        StopMusic();
        StopEffects();
    }

    SoundEffect Ready(Clip clip) => _effects.GetValue(clip, static one => Make(one, Touch.Plain, new byte[Size(one)]));

    static SoundEffect Turn(Clip clip, Touch touch)
    {
        // There are many blows, so the buffer is reused.
        var bytes = ArrayPool<byte>.Shared.Rent(Size(clip));
        var effect = Make(clip, touch, bytes);
        ArrayPool<byte>.Shared.Return(bytes);
        return effect;
    }

    /// <summary>
    /// Each frame becomes two 16-bit samples, 4 bytes: 1000 stereo samples are 500 frames and 2000
    /// bytes, 1000 mono samples are 4000 bytes.
    /// </summary>
    static int Size(Clip clip) => clip.Samples.Length / clip.Channels * 4;

    /// <summary>Creates a sound with interleaved stereo samples. Mono clips are written to both channels, because the device would play them too softly.</summary>
    static SoundEffect Make(Clip clip, Touch touch, byte[] bytes)
    {
        var frames = clip.Samples.Length / clip.Channels;
        var both = MemoryMarshal.Cast<byte, short>(bytes.AsSpan());
        var (left, right) = touch.Sides;
        // Takes the first and last sample of each frame. For frame 3 these are 6 and 7 in stereo,
        // and both 3 in mono.
        for (var i = 0; i < frames; i++)
            (both[2 * i], both[2 * i + 1]) = ((short)(clip.Samples[i * clip.Channels] * left), (short)(clip.Samples[(i + 1) * clip.Channels - 1] * right));
        // A rented buffer can be longer than requested, so the size comes from the clip and not
        // from the array.
        return new(bytes, 0, Size(clip), Clip.Rate, AudioChannels.Stereo, 0, frames);
    }

    static SoundEffectInstance Start(SoundEffect effect, bool loop, float volume, float pitch = 0)
    {
        var instance = effect.CreateInstance();
        // In octaves, while Touch has semitones.
        instance.Pitch = pitch / 12;
        instance.IsLooped = loop;
        instance.Volume = volume;
        instance.Play();
        return instance;
    }
}
