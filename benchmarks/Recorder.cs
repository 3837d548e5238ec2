using Dorvane.Art.Sound;
using Dorvane.Engine.Sound;

namespace Dorvane.Benchmarks;

/// <summary>Speakers that write down what the player would hear, at the pace of the game and not of the clock on the wall.</summary>
sealed class Recorder : ISpeakers
{
    sealed class Voice(Clip clip, bool loops, float speed)
    {
        public Clip Clip => clip;
        public float Speed => speed;
        public bool Loops { get; set; } = loops;
        public double At { get; set; }
    }

    readonly List<Voice> _effects = [];
    readonly List<short> _music = [], _all = [];
    Voice? _song, _loop;

    public float MusicVolume { get; set; }
    public float EffectVolume { get; set; }

    /// <summary>Samples that were too loud for the device.</summary>
    public int Clipped { get; private set; }

    public Clip Music => new([.. _music], 2);
    public Clip All => new([.. _all], 2);

    /// <summary>Listens for a while.</summary>
    public void Advance(float seconds)
    {
        for (var i = 0; i < seconds * Clip.Rate; i++)
        {
            float left = 0, right = 0;
            if (_song is not null) Mix(_song, MusicVolume, ref left, ref right);
            Write(_music, left, right);
            foreach (var effect in _effects) Mix(effect, EffectVolume, ref left, ref right);
            if (MathF.Max(MathF.Abs(left), MathF.Abs(right)) > short.MaxValue) Clipped++;
            Write(_all, left, right);
        }
        _effects.RemoveAll(static effect => !effect.Loops && effect.At * effect.Clip.Channels >= effect.Clip.Samples.Length);
    }

    static void Write(List<short> track, float left, float right)
    {
        track.Add((short)Math.Clamp(left, short.MinValue, short.MaxValue));
        track.Add((short)Math.Clamp(right, short.MinValue, short.MaxValue));
    }

    static void Mix(Voice voice, float volume, ref float left, ref float right)
    {
        var (samples, channels) = (voice.Clip.Samples, voice.Clip.Channels);
        var at = (int)voice.At * channels;
        if (at >= samples.Length)
        {
            if (!voice.Loops) return;
            at = 0;
            voice.At = 0;
        }
        left += samples[at] * volume;
        right += samples[at + channels - 1] * volume;
        voice.At += voice.Speed;
    }

    public void Load(Clip clip) { }
    public void PlayMusic(Clip clip, bool loop) => _song = new(clip, loop, 1);
    public void StopMusic() => _song = null;
    public void Play(Clip clip, float pitch) => _effects.Add(new(clip, false, MathF.Pow(2, pitch / 12)));
    public void PlayLoop(Clip clip) => _effects.Add(_loop = new(clip, true, 1));
    public void EndLoop() => _loop?.Loops = false;
    public void StopEffects() => _effects.Clear();
}
