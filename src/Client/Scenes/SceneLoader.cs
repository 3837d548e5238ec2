using Dorvane.Engine.Pictures;

namespace Dorvane.Client.Scenes;

/// <summary>A change of scene under way.</summary>
public sealed class SceneLoad(string name) : IProgress<float>
{
    public string Name { get; } = name;

    /// <summary>0 to 1.</summary>
    public float Progress { get; private set; }
    public bool IsDone { get; internal set; }

    /// <summary>Seconds for which the new scene has kept the player waiting.</summary>
    public float Waited { get; internal set; }

    void IProgress<float>.Report(float value) => Progress = Math.Max(Progress, Math.Clamp(value, 0, 1));
}

/// <summary>
/// Takes the game from one scene to the next, at once or behind a fade. The next one gets ready while this one darkens.
/// Of two changes that overlap the later one counts.
/// </summary>
public sealed class SceneLoader(GameHost game, IReadOnlyDictionary<string, Func<GameHost, Scene>> scenes)
{
    /// <summary>A battle takes half of this.</summary>
    const long MemoryOfScene = 16 << 20;

    /// <summary>Dark in half of this, light in the other half.</summary>
    const float FadeTime = .5f;

    /// <summary>For so long the old scene is seen while the next one isn't ready. After that the player reads how far it is.</summary>
    public const float DuskTime = 1;

    /// <summary>How dark the old scene gets meanwhile.</summary>
    const float Dusk = .45f;

    /// <summary>For so long a new scene stays dark at most while icons of its first picture are missing.</summary>
    const float LongestNight = .6f;

    readonly List<string> _seen = [];
    SceneLoad? _load;
    Scene? _next;
    Task? _preparing;
    bool _fades;
    float _night;

    public Scene? Current { get; private set; }
    public string CurrentName { get; private set; } = "";

    /// <summary>The scenes that have followed the last one of a name, up to this one.</summary>
    public IEnumerable<string> Since(string name) => _seen.Skip(_seen.LastIndexOf(name) + 1);

    /// <summary>How dark the screen is, 0 to 1.</summary>
    public float Darkness { get; private set; }

    public bool IsChanging => _load is not null;

    /// <summary>The change that the player waits for before a dark screen.</summary>
    public SceneLoad? LoadInTheDark => Darkness >= 1 ? _load : null;

    public bool Has(string name) => scenes.ContainsKey(name);

    public SceneLoad Load(string name, bool fades = false)
    {
        if (!scenes.ContainsKey(name)) throw new ArgumentException($"There is no scene {name}.");
        (_load, _next, _preparing, _fades) = (new SceneLoad(name), null, null, fades);
        game.Screen.IsCovered = true;
        return _load;
    }

    internal void Update(float seconds)
    {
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
        // Behind a curtain the old picture stays until the new one is there.
        var end = _preparing!.IsCompleted && !_next.HasCurtain || _load.Waited > DuskTime ? 1 : Dusk;
        if (_fades && Darkness < end)
        {
            Darkness = Math.Min(end, Darkness + seconds / (FadeTime / 2));
            return;
        }
        PictureLibrary.IsHurried = !_preparing!.IsCompleted;
        game.Thread.IsHurried = !_preparing.IsCompleted && Darkness >= 1;
        if (!_preparing.IsCompleted)
        {
            _load.Waited += seconds;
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
        // Memory is tidied up while nothing moves. During a battle it would make the picture stutter.
        GC.Collect();
        SpareMemory.GiveBack();
        GC.TryStartNoGCRegion(MemoryOfScene);
        Current = scene;
        _seen.Add(CurrentName = load.Name);
        game.Screen.Show(scene.Root);
        game.Screen.IsCovered = false;
        scene.Start();
        (Darkness, _night) = (scene.HasCurtain ? 0 : 1, 0);
        load.IsDone = true;
    }

    /// <summary>The game ends here.</summary>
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
