using System.Collections.Concurrent;
using Dorvane.Art.Sound;
using Dorvane.Rules.Time;

namespace Dorvane.Client.Engine.Sound;

/// <summary>Plays the game's music and effects by name, at the volumes that the player has chosen.</summary>
public sealed class SoundController
{
    const string MusicVolume = "BGMVolumeSavePref", EffectVolume = "SFXVolumeSavePref", MusicMute = "BGMMuteSavePref", EffectMute = "SFXMuteSavePref", Global = "GlobalSound";
    const string FirstBlood = "Sound/VO/002_VO_1stBlood_V2";

    static readonly Dictionary<string, string> SceneMusic = new()
    {
        ["Login"] = "LOGIN",
        ["Lobby"] = "BGM1",
        ["TeamSetup"] = "BGM1",
        ["SelectStage"] = "BGM2",
        ["StageDetails"] = "BGM2",
        ["PlayResult"] = "BGM2",
        ["FighterInfo"] = "BGM3",
        ["Gym"] = "BGM3",
        ["Inventory"] = "BGM3",
        ["Fighters"] = "BGM3",
        ["LeaderBoard"] = "BGM4",
        ["Market"] = "BGM4",
        ["Crafting"] = "Dungeon",
        ["Itemupgrade"] = "Dungeon",
        ["Dungeon"] = "Dungeon",
        ["Arena"] = "PVP",
        ["Arena_V2"] = "PVP",
    };

    readonly ISpeakers? _speakers;
    readonly SavedSettings _settings;
    readonly Clock _clock;
    readonly GameThread _thread;

    // Clips are computed once, away from the game's thread.
    readonly ConcurrentDictionary<string, Task<Clip?>> _clips = new();
    string _music = "", _loop = "";
    float _musicFade = 1;
    int _koCount;

    public SoundController(ISpeakers? speakers, SavedSettings settings, Clock clock, GameThread thread)
    {
        (_speakers, _settings, _clock, _thread) = (speakers, settings, clock, thread);
        if (!settings.Has(MusicVolume)) settings.SetFloat(MusicVolume, .15f);
        if (!settings.Has(EffectVolume)) settings.SetFloat(EffectVolume, .3f);
        ApplyVolumes();
    }

    /// <summary>Whatever is asked for now stays unheard.</summary>
    public bool IsSilent { get; set; }

    // The player's choice

    /// <summary>Of everything together.</summary>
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
        if (_speakers is null) return;
        _speakers.MusicVolume = IsBGMMuted ? 0 : GlobalVolume * BGMVolume * _musicFade;
        _speakers.EffectVolume = IsSFXMuted ? 0 : GlobalVolume * SFXVolume;
    }

    /// <summary>Brings the music to a share of the chosen volume, over some time.</summary>
    public void FadeMusic(float share, float seconds)
    {
        if (IsSilent) return;
        _clock.Stop(this);
        var from = _musicFade;
        _clock.Animate(this, seconds, t =>
        {
            _musicFade = from + (share - from) * t;
            ApplyVolumes();
        }, Ease.Linear);
    }

    // Music

    /// <summary>The music that belongs to a scene. A scene without any keeps what is playing.</summary>
    public void UpdateBGM(string sceneName, float delay)
    {
        switch (sceneName)
        {
            case "LoadingBattleScreen":
                StopBGM();
                PlaySFX("GAME_LOADINGBATTLE", .5f);
                break;
            case "BattleArena":
                PlaySFX("GAME_BATTLEARENA", .5f);
                break;
            case "Gacha":
                StopBGM();
                break;
            default:
                if (SceneMusic.TryGetValue(sceneName, out var music)) PlayBGM(music, delay);
                break;
        }
    }

    /// <summary>Music by its name or path. What already plays goes on without a break, also when there is no such music.</summary>
    public void PlayBGM(string nameOrPath, float delay = 0) => After(delay, () =>
    {
        if (_music == nameOrPath || !SoundLibrary.HasSong(nameOrPath)) return;
        ForgetMusic();
        _music = nameOrPath;
        Fetch(nameOrPath, SoundLibrary.Song, clip =>
        {
            // By now something else may have been asked for.
            if (_music != nameOrPath) return;
            _clock.Stop(this);
            _musicFade = 1;
            ApplyVolumes();
            _speakers!.PlayMusic(clip, SoundLibrary.IsLoop(nameOrPath));
        });
    });

    public void StopBGM()
    {
        ForgetMusic();
        _speakers?.StopMusic();
    }

    /// <summary>A song takes some megabytes, and no time of the game to compute anew.</summary>
    void ForgetMusic()
    {
        _clips.TryRemove(_music, out _);
        _music = "";
    }

    // Effects

    /// <summary>A battle begins: its first knock-out will be announced.</summary>
    public void GameStart() => _koCount = 0;

    /// <summary>An effect by its name ("UI_SELECT", "GAME_KO") or its path. An unknown one is silent.</summary>
    public void PlaySFX(string name, float delay = 0)
    {
        if (IsSilent) return;
        _loop = "";
        _speakers?.EndLoop();
        if (name.Equals("GAME_KO", StringComparison.OrdinalIgnoreCase) && _koCount++ == 0) name = FirstBlood;
        PlaySFXFromPath(name, delay);
    }

    public void PlaySFXFromPath(string path, float delay = 0)
    {
        if (path.Length > 0) After(delay, () => Fetch(path, SoundLibrary.Effect, clip => _speakers!.Play(clip)));
    }

    /// <summary>Repeats until <see cref="StopSFX"/>; the next effect by name lets the current pass be the last.</summary>
    public void PlaySFXLoops(string name)
    {
        _loop = name;
        Fetch(name, SoundLibrary.Effect, clip =>
        {
            // It may have been stopped before it was ready.
            if (_loop == name) _speakers!.PlayLoop(clip);
        });
    }

    public void StopSFX()
    {
        _loop = "";
        _speakers?.StopEffects();
    }

    void After(float delay, Action action)
    {
        if (_speakers is null || IsSilent) return;
        if (delay > 0) _clock.After(_clips, delay, action);
        else action();
    }

    Clip? Load(Clip? clip)
    {
        if (clip is not null) _speakers!.Load(clip);
        return clip;
    }

    void Fetch(string name, Func<string, Clip?> make, Action<Clip> use)
    {
        if (_speakers is null) return;
        var clip = _clips.GetOrAdd(name, key => Task.Run(() => Load(make(key))));
        if (clip.IsCompletedSuccessfully) Use();
        else clip.ContinueWith(_ => _thread.Post(Use), TaskContinuationOptions.OnlyOnRanToCompletion);

        void Use()
        {
            if (clip.Result is { } ready) use(ready);
        }
    }
}
