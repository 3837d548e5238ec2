using System.Security.Cryptography;
using System.Text.Json;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.DependencyInjection;
using Microsoft.Extensions.Logging;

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
            // Some requests are refused before any endpoint runs, and without a text.
            if (context.Response is { HasStarted: false, StatusCode: >= 400 and var status })
                await Write(context, status, status == StatusCodes.Status413PayloadTooLarge ? "This request is too long." : "The server doesn't know this request.");
        }
        // RequestAborted can be cancelled a moment after the exception.
        catch (OperationCanceledException fault) when (context.RequestAborted.IsCancellationRequested || fault.InnerException is ConnectionAbortedException)
        {
            // The client has disconnected.
        }
        catch (Exception fault) when (context.Response.HasStarted)
        {
            // When a part of the answer was sent, or the relay connection is open, it can only be aborted.
            Report(context, fault);
            context.Abort();
        }
        catch (Refusal refusal)
        {
            await Write(context, refusal.Status, refusal.Message);
        }
        catch (Exception fault) when (fault is BadHttpRequestException or JsonException or FormatException or CryptographicException)
        {
            await Write(context, StatusCodes.Status400BadRequest, "The server couldn't read this request.");
        }
        catch (Exception fault)
        {
            Report(context, fault);
            await Write(context, StatusCodes.Status500InternalServerError, "Something went wrong on the server. Please try again.");
        }
    }

    /// <summary>Leaves out the query, because people's addresses can be there.</summary>
    static void Report(HttpContext context, Exception fault) =>
        context.RequestServices.GetRequiredService<ILogger<GameServer>>().LogError(fault, "{Method} {Path} failed", context.Request.Method, context.Request.Path);

    public static Task Write(HttpContext context, int status, string reason)
    {
        context.Response.StatusCode = status;
        return context.Response.WriteAsJsonAsync(new { responseCode = status, responseMsg = reason, error = reason });
    }
}
