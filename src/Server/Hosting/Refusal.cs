using System.Security.Cryptography;
using System.Text.Json;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Hosting;

/// <summary>A request that the rules don't allow. The player reads the reason, so it is a full sentence.</summary>
sealed class Refusal(string reason, int status = StatusCodes.Status400BadRequest) : Exception(reason)
{
    public int Status { get; } = status;

    public static Refusal NotSignedIn() => new("Please sign in again.", StatusCodes.Status401Unauthorized);
    public static Refusal NotYours() => new("This belongs to another player.", StatusCodes.Status403Forbidden);
    public static Refusal NotFound(string what) => new($"{what} was not found.", StatusCodes.Status404NotFound);

    /// <summary>Turns refusals, unreadable requests and faults into a status and a reason, whatever the endpoint.</summary>
    public static async Task Answer(HttpContext context, RequestDelegate next)
    {
        try
        {
            await next(context);
        }
        catch (Refusal refusal)
        {
            await Write(context, refusal.Status, refusal.Message);
        }
        catch (Exception fault) when (fault is BadHttpRequestException or JsonException or FormatException or CryptographicException)
        {
            await Write(context, StatusCodes.Status400BadRequest, "The server could not read this request.");
        }
    }

    static Task Write(HttpContext context, int status, string reason)
    {
        context.Response.StatusCode = status;
        return context.Response.WriteAsJsonAsync(new { responseCode = status, responseMsg = reason, error = reason });
    }
}
