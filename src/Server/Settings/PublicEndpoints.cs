using Dorvane.Rules.Records;
using Dorvane.Server.Arena;
using Dorvane.Server.Roster;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Dorvane.Server.Settings;

/// <summary>What the game asks without a player: is anybody there, what time is it, which features are on, and today's content.</summary>
static class PublicEndpoints
{
    static readonly Consul Settings = new()
    {
        IS_MINI_TOURNAMENT_ENABLE = true,
        IS_PARTNER_TOURNAMENT_ENABLE = true,
        SKILL4_UNLOCK_LEVEL = 4,
        ULTIMATE_SKILL_UNLOCK_LEVEL = 6,
        PVP_START_TIME = "00:00",
        PVP_END_TIME = "23:59",
        // Few people play on one server: the bots step in soon.
        FIND_MATCH_DURATION = 20,
        IS_CUSTOM_PVP_ON = true,
    };

    public static void Map(IEndpointRouteBuilder app)
    {
        app.MapMethods("/probe", [HttpMethods.Head, HttpMethods.Get], () => Results.Ok());
        app.MapGet("/servertime", (TimeProvider time) => new ServerTimeResponse { time = time.GetUtcNow().ToUnixTimeMilliseconds() });
        app.MapGet("/ip", (HttpContext context) => new PublicIpResponse { ip = context.Connection.RemoteIpAddress?.ToString() ?? "" });
        app.MapGet("/static-api/consul.json", () => Settings);
        app.MapGet("/static-api/consul_dev.json", () => Settings);
        app.MapGet("/csv/{file}", (string file) => ContentTable.Find(file) is { } table ? Results.Text(table, "text/csv") : Results.NotFound());
        app.MapGet("/temp-api/getmercenary.json", (HttpRequest http) => new FightersResponse { fighters = Bots.Rivals($"{http.Scheme}://{http.Host}").Last().Fighters });
    }
}
