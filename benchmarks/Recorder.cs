using Dorvane.Art.Sound;
using Dorvane.Engine.Sound;
using Dorvane.Rules.Time;

namespace Dorvane.Benchmarks;

/// <summary>Records what the player would hear, in the game's time instead of real time.</summary>
sealed class Recorder : ILoudspeakers
{
    sealed class Voice(Clip clip, bool loops, Touch touch)
    {
        public Clip Clip => clip;
        public float Speed { get; } = MathF.Pow(2, touch.Pitch / 12);
        public float Gain => touch.Gain;
        public (float Left, float Right) Sides { get; } = touch.Sides;
        public bool Loops { get; set; } = loops;
        public double At { get; set; }
    }

    readonly List<Voice> _effects = [];
    readonly List<short> _music = [], _all = [];
    Voice? _song, _loop;

    public float MusicVolume { get; set; }
    public float EffectVolume { get; set; }

    /// <summary>Isn't recorded: the measured loudness stays the same.</summary>
    public float MusicPitch { get; set; }

    /// <summary>How many samples exceeded the range of the device.</summary>
    public int Clipped { get; private set; }

    public Clip Music => new([.. _music], 2);
    public Clip All => new([.. _all], 2);
    public Clip Effects => new([.. _all.Zip(_music, static (all, music) => (short)(all - music))], 2);
    public double Seconds => _all.Count / 2.0 / Clip.Rate;

    public bool PlaysMusic => _song is not null;

    /// <summary>Discards the recording so far.</summary>
    public void Forget()
    {
        _music.Clear();
        _all.Clear();
    }

    /// <summary>Records while the clock runs.</summary>
    public void Listen(Clock clock) => clock.Start(this, Listening(clock));

    IEnumerator<float> Listening(Clock clock)
    {
        for (; ; )
        {
            Advance(clock.Delta);
            // At most four times as fast as real time, so that sounds are computed in time.
            Thread.Sleep((int)(clock.Delta * 250));
            yield return 0;
        }
    }

    void Advance(float seconds)
    {
        for (var i = 0; i < seconds * Clip.Rate; i++)
        {
            float left = 0, right = 0;
            if (_song is not null) Mix(_song, MusicVolume, ref left, ref right);
            Write(_music, left, right);
            foreach (var effect in _effects) Mix(effect, MathF.Min(1, EffectVolume * effect.Gain), ref left, ref right);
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
        left += samples[at] * volume * voice.Sides.Left;
        right += samples[at + channels - 1] * volume * voice.Sides.Right;
        voice.At += voice.Speed;
    }

    public void Load(Clip clip) { }
    public void PlayMusic(Clip clip, bool loop) => _song = new(clip, loop, Touch.Plain);
    public void StopMusic() => _song = null;
    public void Play(Clip clip, Touch touch) => _effects.Add(new(clip, false, touch));
    public void PlayLoop(Clip clip) => _effects.Add(_loop = new(clip, true, Touch.Plain));
    public void EndLoop() => _loop?.Loops = false;
    public void StopEffects() => _effects.Clear();
}
