using Dorvane.Engine.Pictures;

namespace Dorvane.Client.Scenes;

/// <summary>A change of scene that is in progress.</summary>
public sealed class SceneLoad(string name) : IProgress<float>
{
    public string Name { get; } = name;

    /// <summary>What is told about the new scene.</summary>
    public string Prospect { get; internal set; } = "";

    /// <summary>From 0 to 1.</summary>
    public float Progress { get; private set; }
    public bool IsDone { get; internal set; }

    /// <summary>How long the player has been waiting for the new scene, in seconds.</summary>
    public float Waited { get; internal set; }

    void IProgress<float>.Report(float value) => Progress = Math.Max(Progress, Math.Clamp(value, 0, 1));
}

/// <summary>
/// Changes from one scene to the next, immediately or with a fade. The next scene is prepared while the current one fades out.
/// If two changes overlap, the later one wins.
/// </summary>
public sealed class SceneLoader(GameHost game, IReadOnlyDictionary<string, Func<GameHost, Scene>> scenes)
{
    /// <summary>The memory that a scene can allocate before the next garbage collection. A battle takes half of it.</summary>
    const long MemoryOfScene = 16 << 20;

    /// <summary>The duration of a fade in seconds, half for darkening and half for lighting up.</summary>
    const float FadeTime = .5f;

    /// <summary>How long the old scene goes on if the next one isn't ready, in seconds. After that, it stands still, and the progress is shown.</summary>
    public const float DuskTime = 1;

    /// <summary>How dark the old scene becomes during that time.</summary>
    public const float Dusk = .45f;

    /// <summary>How long a new scene stays dark at most while its first icons are missing, in seconds.</summary>
    const float LongestNight = .6f;

    readonly List<string> _seen = [];
    SceneLoad? _load;
    Scene? _next;
    Task? _preparing;
    bool _fades, _isTidy = true;
    float _night;

    public Scene? Current { get; private set; }
    public string CurrentName { get; private set; } = "";

    /// <summary>The names of all scenes after the last one with this name, up to the current one.</summary>
    public IEnumerable<string> Since(string name) => _seen.Skip(_seen.LastIndexOf(name) + 1);

    /// <summary>How dark the screen is, from 0 to 1.</summary>
    public float Darkness { get; private set; }

    public bool IsChanging => _load is not null;

    /// <summary>The change whose progress is shown, because it takes long.</summary>
    public SceneLoad? LongLoad => _fades && _load?.Waited > DuskTime ? _load : null;

    public bool Has(string name) => scenes.ContainsKey(name);

    public SceneLoad Load(string name, bool fades = false)
    {
        if (!scenes.ContainsKey(name)) throw new ArgumentException($"There is no scene {name}.");
        _next?.Abandon();
        (_load, _next, _preparing, _fades) = (new SceneLoad(name), null, null, fades);
        game.Screen.IsCovered = true;
        return _load;
    }

    internal void Update(float seconds)
    {
        if (!_isTidy) TidyUp();
        if (_load is null)
        {
            if (Darkness >= 1 && game.Pictures.Missing > 0 && (_night += seconds) < LongestNight) return;
            Darkness = Math.Max(0, Darkness - seconds / (FadeTime / 2));
            return;
        }
        if (_next is null)
        {
            Current?.Settle();
            game.Films.BeginScene();
            game.Places.BeginScene();
            game.Effects.BeginScene();
            _next = scenes[_load.Name](game);
            _preparing = _next.Prepare(_load);
        }
        // If the new scene has its own opening, the old picture stays until then. It also does behind a progress that is shown: the first moment of a scene can take long.
        var end = _preparing!.IsCompleted && !_next.HasCurtain && LongLoad is null ? 1 : Dusk;
        if (_fades && Darkness < end)
        {
            Darkness = Math.Min(end, Darkness + seconds / (FadeTime / 2));
            return;
        }
        PictureLibrary.IsHurried = !_preparing!.IsCompleted;
        game.Thread.IsHurried = !_preparing.IsCompleted && LongLoad is not null;
        if (!_preparing.IsCompleted)
        {
            _load.Waited += seconds;
            _load.Prospect = _next.Prospect;
            return;
        }
        _preparing.GetAwaiter().GetResult();
        Enter(_next, _load);
    }

    void Enter(Scene scene, SceneLoad load)
    {
        (_load, _next, _preparing) = (null, null, null);
        Leave();
        game.Films.Trim();
        game.Places.Trim();
        game.Effects.Trim();
        Current = scene;
        _seen.Add(CurrentName = load.Name);
        game.Screen.Show(scene.Root);
        game.Screen.IsCovered = false;
        scene.Start();
        (Darkness, _night) = (scene.HasCurtain ? 0 : 1, 0);
        (load.IsDone, _isTidy) = (true, false);
    }

    /// <summary>
    /// Collects the garbage of the last scene while nothing moves yet, because that would make the picture stutter during a battle.
    /// The frame in which a scene starts takes long enough, so this is left to the next one.
    /// </summary>
    void TidyUp()
    {
        GC.Collect();
        SpareMemory.GiveBack();
        GC.TryStartNoGCRegion(MemoryOfScene);
        _isTidy = true;
    }

    /// <summary>Called when the game ends.</summary>
    internal void Quit()
    {
        Current?.Settle();
        Leave();
    }

    void Leave()
    {
        Current?.Leave();
        Current = null;
    }
}
