using Dorvane.Engine.Sound;
using DV;

namespace Dorvane.Client.Scenes;

/// <summary>Changes between scenes, remembers the way back, and starts the music of each scene.</summary>
public sealed class SceneChanger(SceneLoader loader, SoundController sound, IGameSession gameSession)
{
    const string Lobby = "Lobby";

    /// <summary>The entrance of a new fighter. It is shown once, and never on the way back.</summary>
    const string Entrance = "Gacha";

    const float MusicDelay = .2f;

    /// <summary>The main screens. Returning to one of them removes everything after it from the way back.</summary>
    static readonly string[] Crossroads = [Lobby, "SelectStage", "Dungeon", "Arena_V2"];

    /// <summary>The pages on which the player has left the screens.</summary>
    readonly Dictionary<string, int> _pages = [];

    List<string> History => gameSession.sceneHistory;

    /// <summary>The page of the current screen, such as its open tab. A screen that is opened by the back button finds the page that it has set here; otherwise it is 0.</summary>
    public int Page
    {
        get => _pages.GetValueOrDefault(History.LastOrDefault() ?? "");
        set => _pages[History.LastOrDefault() ?? ""] = value;
    }

    /// <param name="newScene">The scene to open.</param>
    /// <param name="over">A main screen that is skipped, but comes first on the way back, and the lobby after it. Earlier screens are removed from the way back.</param>
    public void LoadScene(string newScene, string? over = null)
    {
        if (over is not null)
        {
            if (History.IndexOf(Lobby) is >= 0 and var lobby) History.RemoveRange(lobby + 1, History.Count - lobby - 1);
            Remember(over);
        }
        Remember(newScene);
        Go(newScene, MusicDelay);
    }

    /// <summary>Opens a scene in place of the current one, which is removed from the way back.</summary>
    public void LoadSceneReplacement(string newScene)
    {
        if (History.LastOrDefault() == newScene) return;
        if (History.Count > 0) History.RemoveAt(History.Count - 1);
        LoadScene(newScene);
    }

    /// <summary>Opens a fight, or the story before it. Afterwards, the way back leads to the last main screen and not to the pages on which the player has prepared.</summary>
    /// <param name="place">The main screen to which the fight belongs. The way back then always leads there, wherever the player has come from.</param>
    public void LoadFight(string newScene, string? place = null)
    {
        History.RemoveAll(static scene => !Crossroads.Contains(scene));
        LoadScene(newScene, over: place);
    }

    /// <summary>Opens a scene without a fade, for screens that show the progress themselves.</summary>
    public SceneLoad LoadSceneAsync(string newScene)
    {
        Remember(newScene);
        var load = loader.Load(newScene);
        sound.UpdateBGM(newScene, 0);
        return load;
    }

    /// <summary>Goes back to the previous scene, or to the lobby if there is none.</summary>
    public void PreviousScene()
    {
        if (History.Count == 0) return;
        History.RemoveAt(History.Count - 1);
        if (History.Count == 0) History.Add(Lobby);
        Go(History[^1], MusicDelay);
    }

    public void BackToLobby()
    {
        History.Clear();
        History.Add(Lobby);
        Go(Lobby, 0);
    }

    public void LoadSceneByText(string scene) => loader.Load(scene);

    /// <summary>Each scene is on the way back only once, to avoid going in circles.</summary>
    void Remember(string scene)
    {
        History.Remove(Entrance);
        var before = History.IndexOf(scene);
        if (before >= 0) History.RemoveRange(before, Crossroads.Contains(scene) ? History.Count - before : 1);
        _pages.Remove(scene);
        History.Add(scene);
    }

    void Go(string scene, float musicDelay)
    {
        loader.Load(scene, fades: true);
        sound.UpdateBGM(scene, musicDelay);
    }
}
