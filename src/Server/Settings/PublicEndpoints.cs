using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Routing;

namespace Dorvane.Server.Settings;

/// <summary>What the game asks before sign-in: is anybody there, what time is it, which features are on.</summary>
static class PublicEndpoints
{
    public static void Map(IEndpointRouteBuilder app)
    {
        app.MapMethods("/probe", [HttpMethods.Head, HttpMethods.Get], () => Results.Ok());
        app.MapGet("/servertime", (TimeProvider time) => new { time = time.GetUtcNow().ToUnixTimeMilliseconds() });
        app.MapGet("/ip", (HttpContext context) => new { ip = context.Connection.RemoteIpAddress?.ToString() ?? "" });
    }
}
