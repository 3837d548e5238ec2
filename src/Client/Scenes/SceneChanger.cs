using Dorvane.Engine.Sound;
using DV;

namespace Dorvane.Client.Scenes;

/// <summary>Moves between scenes, remembers the way for going back, and gives each scene its music.</summary>
public sealed class SceneChanger(SceneLoader loader, SoundController sound, IGameSession gameSession)
{
    const string Lobby = "Lobby";
    const float MusicDelay = .2f;

    /// <summary>Where ways begin. Who comes there once more has gone back, whatever lay between.</summary>
    static readonly string[] Crossroads = [Lobby, "SelectStage", "Dungeon", "Arena_V2"];

    List<string> History => gameSession.sceneHistory;

    /// <param name="newScene">Where the player goes.</param>
    /// <param name="over">A scene that he passes by. The way back leads there first.</param>
    public void LoadScene(string newScene, string? over = null)
    {
        if (over is not null) Remember(over);
        Remember(newScene);
        Go(newScene, MusicDelay);
    }

    /// <summary>Goes on without leaving a way back to the scene before.</summary>
    public void LoadSceneReplacement(string newScene)
    {
        if (History.LastOrDefault() == newScene) return;
        if (History.Count > 0) History.RemoveAt(History.Count - 1);
        LoadScene(newScene);
    }

    /// <summary>Without a fade, for a screen that shows the progress itself.</summary>
    public SceneLoad LoadSceneAsync(string newScene)
    {
        Remember(newScene);
        var load = loader.Load(newScene);
        sound.UpdateBGM(newScene, 0);
        return load;
    }

    /// <summary>Back to where the player came from; from the first scene of the way, to the lobby.</summary>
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

    /// <summary>A scene stands on the way back once, or that would lead in a circle.</summary>
    void Remember(string scene)
    {
        var before = History.IndexOf(scene);
        if (before >= 0) History.RemoveRange(before, Crossroads.Contains(scene) ? History.Count - before : 1);
        History.Add(scene);
    }

    void Go(string scene, float musicDelay)
    {
        loader.Load(scene, fades: true);
        sound.UpdateBGM(scene, musicDelay);
    }
}
