using Dorvane.Server.Arena;
using Dorvane.Server.Arena.Relay;
using Dorvane.Server.Pictures;
using Dorvane.Server.Settings;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.HttpOverrides;
using Microsoft.AspNetCore.RateLimiting;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.Server.Kestrel.Transport.Sockets;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Hosting;
using Microsoft.Extensions.Logging;

namespace Dorvane.Server;

/// <summary>The game's backend. It runs inside the client for one player, or alone for several.</summary>
public sealed class GameServer : IAsyncDisposable
{
    /// <summary>In letters. Names of computers have at most 253, with "https" before and a port behind them.</summary>
    const int LongestHost = 265;

    readonly WebApplication _app;
    readonly Database _database;

    GameServer(WebApplication app, Database database, Uri address) => (_app, _database, Address) = (app, database, address);

    /// <summary>Where the server listens, for example http://127.0.0.1:49152/.</summary>
    public Uri Address { get; }

    public static async Task<GameServer> StartAsync(ServerOptions options)
    {
        var database = Database.Open(options.DataFolder);
        // Empty, because the usual one would go by settings that lie about for other programs, and could open the game to the network.
        var builder = WebApplication.CreateEmptyBuilder(new());
        builder.WebHost.UseKestrelCore().UseUrls($"http://{options.Host}:{options.Port}");
        builder.Services.AddOptions<KestrelServerOptions>().Configure<Connections>(static (kestrel, connections) => connections.Configure(kestrel));
        builder.Services.Configure<SocketTransportOptions>(Connections.Configure);
        // Its own lines about each request show whole addresses, with whatever people have written there.
        // And a line for each connection that finds no room, or breaks off, would fill the disk.
        if (options.IsAlone) builder.Logging.AddSimpleConsole().SetMinimumLevel(LogLevel.Warning).AddFilter("Microsoft.AspNetCore.Server.Kestrel", LogLevel.Critical);
        else builder.Services.AddSingleton<IHostLifetime, GuestLifetime>();
        if (options.IsAlone) builder.Services.AddSingleton<IConnectionListenerFactory, Door>();
        // Whoever never comes to the end of a request holds up no new start. What players ask for takes a moment.
        builder.Services.Configure<HostOptions>(static host => host.ShutdownTimeout = TimeSpan.FromSeconds(3));
        builder.Services.AddRouting();
        builder.Services.AddRateLimiter(static _ => { });
        builder.Services.AddOptions<RateLimiterOptions>().Configure<Limits>(static (options, limits) => limits.Configure(options));
        builder.Services.AddSingleton<Limits>();
        builder.Services.AddSingleton<Connections>();
        builder.Services.AddSingleton<Guesses>();
        builder.Services.AddSingleton(new NewPlayers(Limits.MostNeighbours, options.Time));
        builder.Services.AddSingleton(options);
        builder.Services.AddSingleton(options.Time);
        builder.Services.AddSingleton(database);
        builder.Services.AddHostedService<Checkpoints>();
        builder.Services.AddSingleton<SettingsDocument>();
        builder.Services.AddSingleton<ArenaHours>();
        builder.Services.AddSingleton<RelayHub>();
        builder.Services.AddSingleton<ArenaBoard>();
        builder.Services.AddScoped<GameRequest>();
        // Unreadable requests are answered with a reason too.
        builder.Services.Configure<RouteHandlerOptions>(routes => routes.ThrowOnBadRequest = true);
        builder.Services.ConfigureHttpJsonOptions(json => GameJson.Configure(json.SerializerOptions, isForgiving: false));

        var app = builder.Build();
        app.Use(static (context, next) =>
        {
            // The last proxy alone is believed. To take apart all that stands before its word takes long, and until then nobody knows who asks.
            var headers = context.Request.Headers;
            foreach (var name in (string[])["X-Forwarded-For", "X-Forwarded-Proto"])
                if (headers[name] is [.., { } last]) headers[name] = last[(last.LastIndexOf(',') + 1)..];
            return next(context);
        });
        // Behind a proxy on this computer, people are told apart by what it says of them.
        app.UseForwardedHeaders(new() { ForwardedHeaders = ForwardedHeaders.XForwardedFor | ForwardedHeaders.XForwardedProto });
        app.Use(Refusal.Answer);
        // A game with a server of its own has nobody to share it with.
        if (options.IsAlone) app.Use(app.Services.GetRequiredService<Connections>().Admit);
        app.Use(static (context, next) =>
        {
            // Answers name it for each picture, so a long one would make them a thousand times as long as the request. Not every proxy says itself how people have come to it.
            if (context.Request.Scheme.Length + context.Request.Host.Value?.Length > LongestHost) throw new Refusal("No server has such a long name.");
            // JSON has one encoding. The name of another would be looked up, and each that doesn't exist would be a fault in the log.
            context.Request.ContentType = context.Request.ContentType?.Split(';', 2)[0];
            return next(context);
        });
        app.UseWebSockets();
        app.UseRouting();
        if (options.IsAlone) app.UseRateLimiter().Use(app.Services.GetRequiredService<Limits>().Read);
        Routes.Map(app);
        if (options.IsAlone) PictureEndpoints.Prepare();
        await app.StartAsync();

        // A slip in the settings is named before anybody comes.
        _ = app.Services.GetRequiredService<SettingsDocument>().Settings;
        var address = app.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First();
        return new GameServer(app, database, new Uri(address.Replace("*", "127.0.0.1").Replace("[::]", "127.0.0.1")));
    }

    /// <summary>Everything it answers to.</summary>
    internal IEnumerable<RouteEndpoint> Endpoints => _app.Services.GetRequiredService<EndpointDataSource>().Endpoints.OfType<RouteEndpoint>();

    public Task WaitForShutdownAsync() => _app.WaitForShutdownAsync();

    public async ValueTask DisposeAsync()
    {
        await _app.StopAsync();
        await _app.DisposeAsync();
        _database.Close();
    }

    /// <summary>Leaves signals like Ctrl+C to the game, which takes its server with it.</summary>
    sealed class GuestLifetime : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken stop) => Task.CompletedTask;
        public Task StopAsync(CancellationToken stop) => Task.CompletedTask;
    }
}
