using System.Collections.Concurrent;
using System.Net;
using System.Runtime.ExceptionServices;
using Dorvane.Client.Battle;
using Dorvane.Client.Tests.Battle;
using Dorvane.Client.Workshop;
using Dorvane.Engine.Sound;
using Dorvane.Server;
using Game = Microsoft.Xna.Framework.Game;

namespace Dorvane.Client.Tests.Playing;

/// <summary>
/// The real game in an invisible window. Graphics belong to the thread that has opened the window, so all games run on it, one after the other.
/// </summary>
public sealed class ScreenFixture : IDisposable
{
    readonly BlockingCollection<Action> _work = [];
    readonly Thread _thread;
    readonly string _drawn = Directory.CreateTempSubdirectory("dorvane-").FullName;
    Game? _window;
    Drawings? _drawings;

    public ScreenFixture()
    {
        // Tests must not need a proxy, so the default one leads nowhere.
        HttpClient.DefaultProxy = new WebProxy("http://127.0.0.1:9");
        // Pictures are drawn on the thread pool, and servers must not have to wait for them.
        ThreadPool.SetMinThreads(8 * Environment.ProcessorCount, Environment.ProcessorCount);
        StartForNobody().GetAwaiter().GetResult();
        _thread = new(Run) { IsBackground = true, Name = "screen" };
        _thread.Start();
    }

    /// <summary>Starts a server and stops it again. The first one in a process takes longest to answer, and on a busy computer a game would give up before that.</summary>
    static async Task StartForNobody()
    {
        var folder = Directory.CreateTempSubdirectory("dorvane-").FullName;
        await using (var server = await GameServer.StartAsync(new ServerOptions { DataFolder = folder }))
        {
            using var http = new HttpClient(new SocketsHttpHandler { UseProxy = false });
            using var answer = await http.GetAsync(server.Address);
        }
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>Plays with a new player whose folder is deleted afterwards, or with an existing folder.</summary>
    public void Play(Action<GamePlayer> play, string? profile = null, string scene = SceneTable.First, Action<GameHost>? before = null,
        string server = "", bool workshop = false, bool preparesAhead = false, ulong? seed = 1, ILoudspeakers? loudspeakers = null) => Do(window =>
        {
            var folder = profile ?? Directory.CreateTempSubdirectory("dorvane-").FullName;
            using (var player = new GamePlayer(window.GraphicsDevice,
                new GameOptions { Profile = folder, Server = server, Seed = seed, Workshop = workshop, PreparesAhead = preparesAhead },
                scene, before, loudspeakers, _drawings)) play(player);
            if (profile is null) Delete(folder);
            // Deleted, because the next server may have other pictures of the same names.
            if (Directory.Exists(Path.Combine(_drawn, "pictures"))) Directory.Delete(Path.Combine(_drawn, "pictures"), recursive: true);
        });

    /// <summary>Plays a battle with the four founders, from its first choice on.</summary>
    public void Fight(string stage, Action<GamePlayer, PlayScene> play, int level = 6, int wave = 1, Action<GameHost>? before = null) =>
        Fight(stage, player => play(player, player.AwaitChoice()), level, wave, before);

    /// <summary>Plays a battle with the four founders, from its first moment on.</summary>
    public void Fight(string stage, Action<GamePlayer> play, int level = 6, int wave = 1, Action<GameHost>? before = null) => Play(play, scene: "Play", before: game =>
    {
        BattleScreenTests.Prepare(game, stage, level);
        game.Battle = game.Battle! with { StartAtWave = wave };
        before?.Invoke(game);
    });

    /// <summary>Deletes a folder. A server that was still starting when a short test ended can write there for another moment.</summary>
    static void Delete(string folder)
    {
        for (var attempts = 50; Directory.Exists(folder); attempts--)
            try
            {
                Directory.Delete(folder, recursive: true);
            }
            catch (IOException) when (attempts > 0)
            {
                Thread.Sleep(100);
            }
    }

    /// <summary>Opens a workshop tool by its title, with a new player.</summary>
    public void Open(string tool, Action<GamePlayer> play) => Play(player =>
    {
        player.SignIn();
        player.Click(tool);
        player.WaitFor(() => player.Game.Scenes.CurrentName != WorkshopMenu.Name);
        play(player);
    }, workshop: true);

    /// <summary>Plays on several computers that share the server of the first one. All players have a name and are in the lobby.</summary>
    public void PlayTogether(string[] names, Action<GamePlayer[]> play) => Play(host =>
    {
        host.SignIn(names[0]);
        var folder = Directory.CreateTempSubdirectory("dorvane-").FullName;
        List<GamePlayer> players = [host];
        try
        {
            foreach (var name in names[1..])
            {
                var options = new GameOptions { Profile = Path.Combine(folder, name), Server = host.Server, PreparesAhead = false };
                players.Add(new(host.Game.Device, options, drawings: _drawings));
                players[^1].SignIn(name);
            }
            foreach (var player in players) player.Others.AddRange(players.Where(other => other != player));
            play([.. players]);
        }
        finally
        {
            foreach (var guest in players[1..]) guest.Dispose();
            Directory.Delete(folder, recursive: true);
        }
    });

    public void Dispose()
    {
        _work.CompleteAdding();
        _thread.Join();
        _work.Dispose();
        Directory.Delete(_drawn, recursive: true);
    }

    void Do(Action<Game> action)
    {
        ExceptionDispatchInfo? failure = null;
        using var done = new ManualResetEventSlim();
        _work.Add(() =>
        {
            try
            {
                action(_window!);
            }
            catch (Exception error)
            {
                failure = ExceptionDispatchInfo.Capture(error);
            }
            done.Set();
        });
        done.Wait();
        failure?.Throw();
    }

    void Run()
    {
        using var window = _window = UnseenWindow.Open();
        using var drawings = _drawings = new(window.GraphicsDevice, _drawn, figures: 32, places: 6, effects: 1);
        foreach (var action in _work.GetConsumingEnumerable()) action();
    }
}

/// <summary>All tests that need a screen share one, and run one after the other.</summary>
[CollectionDefinition(Name)]
public sealed class ScreenCollection : ICollectionFixture<ScreenFixture>
{
    public const string Name = "Screen";
}
