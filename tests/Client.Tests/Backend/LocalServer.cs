using System.Text.RegularExpressions;
using Dorvane.Engine;
using Dorvane.Server;
using Dorvane.Server.Tests;
using DV;
using Microsoft.Extensions.DependencyInjection;

namespace Dorvane.Client.Tests.Backend;

/// <summary>The real server with a data folder of its own, for as many players and restarts as a test wants.</summary>
sealed class LocalServer : IAsyncDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("dorvane").FullName;
    GameServer _server = null!;

    public SetClock Time { get; } = new();
    public Uri Address => _server.Address;

    public static async Task<LocalServer> Start()
    {
        var local = new LocalServer();
        await local.Open();
        return local;
    }

    async Task Open() => _server = await GameServer.StartAsync(new ServerOptions { DataFolder = _folder, Time = Time });

    public async Task Restart()
    {
        await _server.DisposeAsync();
        await Open();
    }

    /// <summary>The game on one device.</summary>
    public ServiceProvider Play() => Play(Address);

    /// <summary>The same for a server that somebody else has started.</summary>
    /// <param name="server">Its address.</param>
    /// <param name="line">What lies between; null is a good line.</param>
    public static ServiceProvider Play(Uri server, HttpMessageHandler? line = null) => new ServiceCollection()
        .AddSingleton<ISavedSettings>(new SettingsInMemory()).AddSingleton(new ServerConfig(server)).InstallBindings()
        .AddSingleton(new ZadurUrurArudav(line)).BuildServiceProvider();

    public async ValueTask DisposeAsync()
    {
        await _server.DisposeAsync();
        Directory.Delete(_folder, recursive: true);
    }
}

static class Calls
{
    public static readonly TokenProvider Key = new(TokenProvider.Provider.ELIXIR, new string('k', 64));

    /// <summary>Runs a call as a screen would, and fails the test when the player would see a warning.</summary>
    public static async Task<T> Do<T>(this ServiceProvider game, Func<Task<T>> action) where T : class?
    {
        var screen = new Screen();
        await screen.Call(action).excute();
        Assert.Null(screen.Error);
        return (T)Assert.Single(screen.Heard)!;
    }

    public static Task Do(this ServiceProvider game, Func<Task> action) => game.Do(async () =>
    {
        await action();
        return (object?)null;
    });

    /// <summary>The reason that the player would read.</summary>
    public static async Task<string> Refused(this ServiceProvider game, Func<Task> action)
    {
        var screen = new Screen();
        await screen.Call(action).excute();
        return Assert.IsType<DvRusult.Error>(Assert.Single(screen.Heard)).errorMessage;
    }

    public static async Task<ServiceProvider> SignIn(this ServiceProvider game, TokenProvider? key = null)
    {
        await game.Do(() => game.GetRequiredService<IUserUseCase>().LogInWithToken(key ?? Key));
        return game;
    }

    /// <summary>
    /// All that the session knows of its player. Pictures lie on the server, whose address changes with each start, and no one reads the flag of a team.
    /// </summary>
    public static string[] Everything(this ServiceProvider game)
    {
        var session = game.Session();
        object?[] records = [session.userInfo, session.userStatus, session.wallet, session.items, session.teams, session.userQuests, session.userFrames, session.fighters,
            new[] { session.currentTeamId, session.attackerTeamId, session.defenderTeamId, session.userStageIndex }];
        return [.. records.Select(record => Regex.Replace(GameJson.Write(record), @"127\.0\.0\.1:\d+|""selectedFlag"":\w+", ""))];
    }

    public static IGameSession Session(this ServiceProvider game) => game.GetRequiredService<IGameSession>();
}
