using Dorvane.Art.Sound;
using Dorvane.Rules.Time;

namespace Dorvane.Engine.Sound;

/// <summary>Plays music and effects by name, at the volumes that the player has set.</summary>
public sealed class SoundController
{
    const string MusicVolume = "BGMVolumeSavePref", EffectVolume = "SFXVolumeSavePref", MusicMute = "BGMMuteSavePref",
        EffectMute = "SFXMuteSavePref", Global = "GlobalSound";
    const string FirstBlood = "Sound/VO/002_VO_1stBlood_V2";

    /// <summary>Seconds in which music fades out, and in which the same effect isn't played again.</summary>
    const float FadeTime = .7f, Together = .05f;

    /// <summary>How much louder a repeated effect must be to be played nevertheless.</summary>
    const float MuchStronger = 1.4f;

    /// <summary>A knock-out lowers the music for a moment: to this share of its volume, for this many seconds.</summary>
    const float StepBack = .63f, StepBackTime = .4f;

    /// <summary>How long music takes to rise.</summary>
    const float RiseTime = .7f;

    /// <summary>The level in decibels at which music becomes inaudible.</summary>
    const float Silence = -50;

    readonly ILoudspeakers? _loudspeakers;
    readonly SavedSettings _settings;
    readonly Clock _clock;
    readonly ClipShelf _clips;
    readonly Dictionary<string, (double At, float Gain)> _begun = [];

    // Owners of the animations on the clock, so that each can be stopped separately.
    readonly object _fading = new(), _steppingBack = new(), _rising = new();

    // The last requested music, and the one that is playing until it starts.
    string _music = "", _heard = "";
    float _musicFade = 1, _room = 1, _rise;
    Routine? _later;
    string _loop = "";
    int _koCount;

    public SoundController(ILoudspeakers? loudspeakers, SavedSettings settings, Clock clock, GameThread thread)
    {
        (_loudspeakers, _settings, _clock, _clips) = (loudspeakers, settings, clock, new(loudspeakers, thread));
        if (!settings.Has(MusicVolume)) settings.SetFloat(MusicVolume, .15f);
        if (!settings.Has(EffectVolume)) settings.SetFloat(EffectVolume, .3f);
        ApplyVolumes();
    }

    /// <summary>Ignores all requests while true.</summary>
    public bool IsSilent { get; set; }

    // The player's settings

    /// <summary>The volume of music and effects together.</summary>
    public float GlobalVolume
    {
        get => _settings.GetFloat(Global, 1);
        set => Choose(() => _settings.SetFloat(Global, value));
    }

    public float BGMVolume
    {
        get => _settings.GetFloat(MusicVolume);
        set => Choose(() => _settings.SetFloat(MusicVolume, value));
    }

    public float SFXVolume
    {
        get => _settings.GetFloat(EffectVolume);
        set => Choose(() => _settings.SetFloat(EffectVolume, value));
    }

    public bool IsBGMMuted
    {
        get => _settings.GetString(MusicMute) == "true";
        set => Choose(() => _settings.SetString(MusicMute, value ? "true" : "false"));
    }

    public bool IsSFXMuted
    {
        get => _settings.GetString(EffectMute) == "true";
        set => Choose(() => _settings.SetString(EffectMute, value ? "true" : "false"));
    }

    void Choose(Action change)
    {
        change();
        ApplyVolumes();
    }

    void ApplyVolumes()
    {
        if (_loudspeakers is null) return;
        _loudspeakers.MusicVolume = IsBGMMuted ? 0 : GlobalVolume * BGMVolume * _musicFade * _room;
        _loudspeakers.EffectVolume = IsSFXMuted ? 0 : GlobalVolume * SFXVolume;
    }

    /// <summary>Changes the music to a share of its volume, at an even rate for the ear.</summary>
    public void FadeMusic(float share, float seconds)
    {
        // Music that is already fading out isn't changed.
        if (!IsSilent && _heard == _music) Fade(share, seconds);
    }

    void Fade(float share, float seconds, Action? then = null)
    {
        _clock.Stop(_fading);
        float from = Decibels(_musicFade), to = Decibels(share);
        _clock.Animate(_fading, seconds, t =>
        {
            _musicFade = t < 1 ? MathF.Pow(10, (from + (to - from) * t) / 20) : share;
            ApplyVolumes();
        }, Ease.Linear, then);

        static float Decibels(float share) => MathF.Max(Silence, 20 * MathF.Log10(share));
    }

    void MakeRoom()
    {
        _clock.Stop(_steppingBack);
        _clock.Animate(_steppingBack, StepBackTime, t =>
        {
            // Drops quickly and recovers slowly.
            _room = 1 - (1 - StepBack) * MathF.Min(1, MathF.Min(t * 10, (1 - t) * 3));
            ApplyVolumes();
        }, Ease.Linear);
    }

    /// <summary>Lets the music play higher and faster by so many semitones, until music is requested again.</summary>
    public void RaiseMusic(float semitones)
    {
        if (_loudspeakers is null || IsSilent || _rise == semitones) return;
        var from = _rise;
        _rise = semitones;
        _clock.Stop(_rising);
        _clock.Animate(_rising, RiseTime, t => _loudspeakers.MusicPitch = from + (semitones - from) * t);
    }

    // Music

    /// <summary>The last requested music repeats endlessly.</summary>
    public bool IsMusicLasting => _music.Length > 0 && SoundLibrary.IsLoop(_music);

    /// <summary>Plays music by name or path. The current music continues if it is requested again, or if the name is unknown.</summary>
    public void PlayBGM(string nameOrPath, float delay = 0)
    {
        if (_loudspeakers is null || IsSilent || !SoundLibrary.HasSong(nameOrPath)) return;
        // A new request also cancels a delayed one.
        _later?.Stop();
        RaiseMusic(0);
        if (delay > 0) _later = _clock.After(this, delay, () => Change(nameOrPath));
        else Change(nameOrPath);
    }

    void Change(string nameOrPath)
    {
        if (_music == nameOrPath && _heard != nameOrPath) return;
        if (_music != nameOrPath) _clips.Forget(_music);
        _music = nameOrPath;
        if (_heard == nameOrPath)
        {
            Fade(1, FadeTime);
            return;
        }
        // Computed while the old music fades out.
        _clips.Prepare(nameOrPath, SoundLibrary.Song);
        Leave(() => _clips.Fetch(_clips.Prepare(nameOrPath, SoundLibrary.Song), Begin));

        void Begin(Clip clip)
        {
            // Another piece may have been requested meanwhile.
            if (_music != nameOrPath) return;
            (_musicFade, _heard) = (1, nameOrPath);
            ApplyVolumes();
            _loudspeakers!.PlayMusic(clip, SoundLibrary.IsLoop(nameOrPath));
            // The loudspeakers have a copy now. A song takes ten megabytes, and is quickly computed again in the background.
            _clips.Forget(nameOrPath);
        }
    }

    public void StopBGM()
    {
        if (IsSilent) return;
        _later?.Stop();
        _clips.Forget(_music);
        _music = "";
        Leave();
    }

    /// <summary>Fades the music out, and then continues with <paramref name="then"/>.</summary>
    void Leave(Action? then = null)
    {
        if (_heard.Length > 0) Fade(0, FadeTime, Stop);
        else then?.Invoke();

        void Stop()
        {
            _heard = "";
            _loudspeakers!.StopMusic();
            then?.Invoke();
        }
    }

    // Effects

    /// <summary>Must be called when a battle begins, so that its first knock-out is announced.</summary>
    public void GameStart() => _koCount = 0;

    /// <summary>Plays an effect by name ("UI_SELECT", "GAME_KO") or path. Unknown ones are silent.</summary>
    public void PlaySFX(string name, float delay = 0, Touch? touch = null)
    {
        if (IsSilent) return;
        _loop = "";
        _loudspeakers?.EndLoop();
        if (name.Equals("GAME_KO", StringComparison.OrdinalIgnoreCase))
        {
            MakeRoom();
            if (_koCount++ == 0) name = FirstBlood;
        }
        PlaySFXFromPath(name, delay, touch);
    }

    public void PlaySFXFromPath(string path, float delay = 0, Touch? touch = null)
    {
        if (path.Length > 0) After(delay, () => _clips.Fetch(Take(path), clip => Play(path, clip, touch ?? Touch.Plain)));
    }

    /// <summary>One of the takes of an effect. Until the others are ready, it is the first.</summary>
    Task<Clip?> Take(string path)
    {
        var (first, take) = (PrepareEffect(path), Random.Shared.Next(SoundLibrary.Takes(path)));
        if (take == 0) return first;
        var other = _clips.Prepare($"{path} {take}", _ => SoundLibrary.Effect(path, take));
        return other.IsCompletedSuccessfully ? other : first;
    }

    void Play(string name, Clip clip, Touch touch)
    {
        // Equal sounds at the same time would only add up to more volume. A much louder one is still played.
        var recipe = SoundLibrary.RecipeOf(name)!;
        if (_begun.TryGetValue(recipe, out var begun) && _clock.Now - begun.At < Together && touch.Gain < begun.Gain * MuchStronger) return;
        _begun[recipe] = (_clock.Now, touch.Gain);
        _loudspeakers!.Play(clip, touch with { Pitch = touch.Pitch + SoundLibrary.Chance(name) * (2 * Random.Shared.NextSingle() - 1) });
    }

    /// <summary>Repeats an effect until <see cref="StopSFX"/>. The next effect played by name also ends it, after the current repetition.</summary>
    public void PlaySFXLoops(string name)
    {
        if (_loudspeakers is null) return;
        _loop = name;
        _clips.Fetch(PrepareEffect(name), clip =>
        {
            // It may have been stopped before the clip was ready.
            if (_loop == name) _loudspeakers.PlayLoop(clip);
        });
    }

    public void StopSFX()
    {
        _loop = "";
        _loudspeakers?.StopEffects();
    }

    void After(float delay, Action action)
    {
        if (_loudspeakers is null || IsSilent) return;
        if (delay > 0) _clock.After(this, delay, action);
        else action();
    }

    Task<Clip?> PrepareEffect(string name) => _clips.Prepare(name, static name => SoundLibrary.Effect(name));
}
