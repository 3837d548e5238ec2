using Dorvane.Server.Accounts;
using Dorvane.Server.Arena;
using Dorvane.Server.Arena.Relay;
using Dorvane.Server.Settings;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Hosting.Server.Features;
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
    /// <summary>In letters. Host names have at most 253, with "https" before and a port behind them.</summary>
    const int LongestHost = 265;

    readonly WebApplication _app;
    readonly Database _database;

    GameServer(WebApplication app, Database database, Uri address) => (_app, _database, Address) = (app, database, address);

    /// <summary>Where the server listens, for example http://127.0.0.1:49152/.</summary>
    public Uri Address { get; }

    public static async Task<GameServer> StartAsync(ServerOptions options)
    {
        var database = Database.Open(options.DataFolder);
        // Empty, because the default builder reads settings that are meant for other programs, and these could open the server to the network.
        var builder = WebApplication.CreateEmptyBuilder(new());
        AddServices(builder, options, database);
        var app = builder.Build();
        AddSteps(app, options.IsShared);
        await app.StartAsync();

        // Read now, so that a mistake in the settings is reported at the start.
        _ = app.Services.GetRequiredService<SettingsDocument>().Settings;
        var address = app.Services.GetRequiredService<IServer>().Features.Get<IServerAddressesFeature>()!.Addresses.First();
        return new GameServer(app, database, new Uri(address.Replace("*", "127.0.0.1").Replace("[::]", "127.0.0.1")));
    }

    static void AddServices(WebApplicationBuilder builder, ServerOptions options, Database database)
    {
        builder.WebHost.UseKestrelCore().UseUrls($"http://{options.Host}:{options.Port}");
        builder.Services.AddOptions<KestrelServerOptions>().Configure<Limits>(static (kestrel, limits) => limits.Configure(kestrel));
        // What a client sends beyond that stays with it until the server has read the rest.
        builder.Services.Configure<SocketTransportOptions>(static transport => transport.MaxReadBufferSize = 64 * 1024);
        // Warnings only: the log lines about each request contain its whole address, which can hold personal data.
        // And from Kestrel only critical ones: a line for each connection that is rejected or breaks off would fill the disk.
        if (options.IsShared) builder.Logging.AddSimpleConsole().SetMinimumLevel(LogLevel.Warning).AddFilter("Microsoft.AspNetCore.Server.Kestrel", LogLevel.Critical);
        else builder.Services.AddSingleton<IHostLifetime, GuestLifetime>();
        // Requests that never end shouldn't delay a restart. Ordinary ones take only a moment.
        builder.Services.Configure<HostOptions>(static host => host.ShutdownTimeout = TimeSpan.FromSeconds(3));
        builder.Services.AddRouting();
        builder.Services.AddRateLimiter(static _ => { });
        builder.Services.AddOptions<RateLimiterOptions>().Configure<Limits>(static (options, limits) => limits.Configure(options));
        if (options.IsShared)
        {
            builder.Services.AddSingleton<SocketTransportFactory>();
            builder.Services.AddSingleton<IConnectionListenerFactory, Entrance>();
        }
        builder.Services.AddSingleton<Limits>();
        builder.Services.AddSingleton(new WrongCodes(Limits.MostNeighbours, options.Time));
        builder.Services.AddSingleton(new RecentCounts<SignInEndpoints.Guess>(20, TimeSpan.FromMinutes(5), options.Time));
        builder.Services.AddSingleton(new NewPlayers(Limits.MostNeighbours, options.Time));
        builder.Services.AddSingleton(options);
        builder.Services.AddSingleton(options.Time);
        builder.Services.AddSingleton(new Luck(options.Seed));
        builder.Services.AddSingleton(database);
        builder.Services.AddHostedService<Checkpoints>();
        builder.Services.AddSingleton<SettingsDocument>();
        builder.Services.AddSingleton<ArenaHours>();
        builder.Services.AddSingleton(services => new RelayHub(services.GetRequiredService<ArenaHours>(), new SteadyTime(options.Time)));
        builder.Services.AddSingleton<ArenaBoard>();
        builder.Services.AddScoped<GameRequest>();
        // Unreadable requests are answered with a reason too.
        builder.Services.Configure<RouteHandlerOptions>(routes => routes.ThrowOnBadRequest = true);
        builder.Services.ConfigureHttpJsonOptions(json => GameJson.Configure(json.SerializerOptions, isForgiving: false));
    }

    /// <summary>What happens to a request, in this order.</summary>
    static void AddSteps(WebApplication app, bool isShared)
    {
        // Behind a proxy on this computer, these headers tell the clients' addresses.
        app.UseForwardedHeaders(new() { ForwardedHeaders = ForwardedHeaders.XForwardedFor | ForwardedHeaders.XForwardedProto });
        app.Use(Refusal.Answer);
        app.Use(static (context, next) =>
        {
            // Answers repeat scheme and host for each picture, so long ones would make them a thousand times as long as the request. Not every proxy sets the scheme itself.
            if (context.Request.Scheme.Length + context.Request.Host.Value?.Length > LongestHost) throw new Refusal("This server name is too long.");
            // JSON has one encoding. A charset would be looked up, and each unknown one would be an error in the log.
            context.Request.ContentType = context.Request.ContentType?.Split(';', 2)[0];
            return next(context);
        });
        app.Use(OpenLine.Watch);
        // Ends the connections of clients that haven't answered for a minute.
        app.UseWebSockets(new() { KeepAliveInterval = TimeSpan.FromSeconds(20), KeepAliveTimeout = TimeSpan.FromSeconds(40) });
        app.UseRouting();
        // The game's built-in server has a single player, so it needs no limits.
        if (isShared) app.UseRateLimiter();
        Routes.Map(app);
    }

    internal IEnumerable<RouteEndpoint> Endpoints => _app.Services.GetRequiredService<EndpointDataSource>().Endpoints.OfType<RouteEndpoint>();

    public Task WaitForShutdownAsync() => _app.WaitForShutdownAsync();

    public async ValueTask DisposeAsync()
    {
        await _app.StopAsync();
        await _app.DisposeAsync();
        _database.Close();
    }

    /// <summary>Leaves signals like Ctrl+C to the game, which stops its server itself.</summary>
    sealed class GuestLifetime : IHostLifetime
    {
        public Task WaitForStartAsync(CancellationToken stop) => Task.CompletedTask;
        public Task StopAsync(CancellationToken stop) => Task.CompletedTask;
    }
}
