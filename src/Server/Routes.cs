using Dorvane.Server.Hosting;
using Dorvane.Server.Settings;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server;

/// <summary>Every address the server answers, one line a feature.</summary>
static class Routes
{
    public static void Map(WebApplication app)
    {
        // Open to everybody: what the game asks before anybody has signed in.
        PublicEndpoints.Map(app);

        // The game itself: each request has a signed-in player and a transaction of its own.
        _ = app.MapGroup("/api").AddEndpointFilter<GameRequestFilter>();
    }
}
