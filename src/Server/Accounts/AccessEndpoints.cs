using Dorvane.Server.Settings;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Accounts;

/// <summary>Parts of the game behind a door, which each player opens once with an access code. The codes are in the server's settings.</summary>
static class AccessEndpoints
{
    /// <summary>The door of each stage that has one.</summary>
    static readonly Dictionary<string, string> Doors = new() { ["STG_FSOR"] = "TOVREK" };

    public static void Map(IEndpointRouteBuilder api) =>
        api.MapPost("/game/access", (AccessRequest body, GameRequest request, SettingsDocument settings, WrongCodes wrongCodes, HttpContext http) =>
        {
            // A door that the player has opened stays open.
            if (IsOpen(request, body.door)) return new CommonResponse();
            if (body.code.Length == 0) throw Closed();
            if (wrongCodes.AreTooMany(Home.Of(http), request.UserId)) throw new Refusal("Too many tries. Please wait a minute.", StatusCodes.Status429TooManyRequests);
            if (!settings.AccessCodes.TryGetValue(body.door, out var code)) throw Refusal.NotFound("This door");
            if (!code.Equals(body.code.Trim(), StringComparison.OrdinalIgnoreCase))
            {
                wrongCodes.Add(Home.Of(http), request.UserId);
                throw new Refusal("Password is not correct!");
            }
            request.Execute("INSERT OR IGNORE INTO access (user_id, door) VALUES (@UserId, @door)", new { request.UserId, body.door });
            return new CommonResponse();
        });

    public static void CheckDoor(this GameRequest request, string stage)
    {
        if (!Doors.TryGetValue(stage, out var door)) return;
        if (!IsOpen(request, door)) throw Closed();
    }

    static bool IsOpen(GameRequest request, string door) =>
        request.Value<bool>("SELECT EXISTS (SELECT 1 FROM access WHERE user_id = @UserId AND door = @door)", new { request.UserId, door });

    static Refusal Closed() => new("This event needs an access code.");
}
