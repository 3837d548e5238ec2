using System.Text.RegularExpressions;
using Dapper;
using Dorvane.Engine;
using Dorvane.Server;
using Dorvane.Server.Tests;
using DV;
using Microsoft.Data.Sqlite;
using Microsoft.Extensions.DependencyInjection;

namespace Dorvane.Client.Tests.Backend;

/// <summary>The real server with its own data folder, for any number of players and restarts.</summary>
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

    /// <summary>Changes what the server has stored.</summary>
    public void Write(string sql)
    {
        using var data = new SqliteConnection($"Data Source={Path.Combine(_folder, "dorvane.db")};Pooling=False");
        data.Execute(sql);
    }

    /// <summary>A client on another device.</summary>
    public ServiceProvider Play() => Play(Address);

    /// <summary>A client for any server.</summary>
    /// <param name="line">The network handler; null for a reliable connection.</param>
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

    /// <summary>Runs a call like a screen would, and fails the test if the player would see a warning.</summary>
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

    /// <summary>Runs a call that has to fail, and returns the reason shown to the player.</summary>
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
    /// All data in the session about the player, except for picture addresses, which change with each start of the server, and the teams' unused selectedFlag.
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
