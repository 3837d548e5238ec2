using Dorvane.Server;
using DV;
using Microsoft.Extensions.DependencyInjection;

namespace Dorvane.Client;

/// <summary>The requests that screens send to the server, and the built-in server if no other one is used.</summary>
public sealed class GameBackend : IDisposable
{
    readonly ServiceProvider _services;
    readonly GameServer? _server;

    GameBackend(GameServer? server, Uri address, GameOptions options, SavedSettings settings, GameSession session)
    {
        _server = server;
        _services = new ServiceCollection().InstallBindings()
            .AddSingleton<ISavedSettings>(settings).AddSingleton<IGameSession>(session)
            .AddSingleton(new ServerConfig(address, new(options.ServerFolder))).BuildServiceProvider();
    }

    public IUserUseCase User => Get<IUserUseCase>();
    public ITeamUseCase Teams => Get<ITeamUseCase>();
    public IStageUseCase Stages => Get<IStageUseCase>();
    public IQuestUseCase Quests => Get<IQuestUseCase>();
    public IItemshopUseCase Shop => Get<IItemshopUseCase>();

    public T Get<T>() where T : notnull => _services.GetRequiredService<T>();

    internal static Task<GameBackend> ConnectAsync(GameOptions options, SavedSettings settings, GameSession session) => Task.Run(async () =>
    {
        if (options.Server.Length > 0) return new(null, new Uri(options.Server), options, settings, session);
        var server = await GameServer.StartAsync(new ServerOptions { DataFolder = options.ServerFolder, Seed = options.Seed });
        return new GameBackend(server, server.Address, options, settings, session);
    });

    public void Dispose()
    {
        _services.Dispose();
        // On another thread: while this one waits, it can't run the continuations of its own awaits.
        if (_server is not null) Task.Run(() => _server.DisposeAsync().AsTask()).GetAwaiter().GetResult();
    }
}
