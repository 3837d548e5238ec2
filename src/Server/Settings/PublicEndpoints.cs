using System.Net;
using Dorvane.Server.Arena;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Settings;

/// <summary>What the game asks before the sign-in: whether the server is there, its time, its settings and its content.</summary>
static class PublicEndpoints
{
    public static void Map(IEndpointRouteBuilder app)
    {
        app.MapMethods("/probe", [HttpMethods.Head, HttpMethods.Get], () => Results.Ok());
        app.MapGet("/servertime", (TimeProvider time) => new ServerTimeResponse { time = time.GetUtcNow().ToUnixTimeMilliseconds() });
        app.MapGet("/ip", (HttpContext context) => new PublicIpResponse { ip = Write(context.Connection.RemoteIpAddress) });
        app.MapGet("/static-api/consul.json", WriteSettings);
        app.MapGet("/static-api/consul_dev.json", WriteSettings);
        app.MapGet("/csv/{file}", WriteTable);
        app.MapGet("/temp-api/getmercenary.json", (HttpRequest http) => new FightersResponse { fighters = Bots.Rivals[^1].FightersAt($"{http.Scheme}://{http.Host}") });
    }

    static IResult WriteTable(string file, HttpContext context)
    {
        var table = ContentTable.FindPacked(file) ?? throw Refusal.NotFound("This table");
        context.Response.Headers.ContentEncoding = "gzip";
        return Results.Bytes(table, "text/csv");
    }

    static IResult WriteSettings(SettingsDocument settings) => Results.Text(settings.Text, "application/json");

    /// <summary>A server that listens on all addresses sees IPv4 addresses in their IPv6 form.</summary>
    static string Write(IPAddress? address) => (address is { IsIPv4MappedToIPv6: true } ? address.MapToIPv4() : address)?.ToString() ?? "";
}
