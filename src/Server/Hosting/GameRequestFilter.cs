using System.Text.Json;
using Microsoft.AspNetCore.Http;
using Microsoft.Extensions.DependencyInjection;

namespace Dorvane.Server.Hosting;

/// <summary>Checks the fields, gives each endpoint its <see cref="GameRequest"/>, and commits it before the answer leaves.</summary>
sealed class GameRequestFilter : IEndpointFilter
{
    public async ValueTask<object?> InvokeAsync(EndpointFilterInvocationContext context, EndpointFilterDelegate next)
    {
        CheckBounds(context);
        var http = context.HttpContext;
        var endpoint = http.GetEndpoint()!.Metadata;
        var writes = HttpMethods.IsGet(http.Request.Method) ? endpoint.GetMetadata<ChangesData>() is not null : endpoint.GetMetadata<OnlyReads>() is null;
        var request = http.RequestServices.GetRequiredService<GameRequest>();
        object? result = null;
        byte[]? answer = null;
        // Ends before the answer is sent, so that other writers don't wait for it to travel.
        using (request)
        {
            request.ReadAddress(http.Request);
            if (endpoint.GetMetadata<OpenToAll>() is null) request.SignIn(http.Request);
            try
            {
                if (endpoint.GetMetadata<BeginsLater>() is null) await request.Begin(http.RequestAborted, writes);
                result = await next(context);
                // The game goes on only after a reply that says so.
                if (result is BaseResponse { responseCode: null } reply) reply.responseCode = BaseResponse.Good;
                if (request.IsNumbered && endpoint.GetMetadata<HarmlessTwice>() is null)
                    request.Keep(answer = JsonSerializer.SerializeToUtf8Bytes(result, GameJson.Options));
                request.Commit();
            }
            catch (AnsweredBefore before)
            {
                answer = before.Answer;
            }
        }
        return answer is null ? Results.Json(result, GameJson.Options) : Results.Bytes(answer, "application/json; charset=utf-8");
    }

    /// <summary>Bodies are records of the game; a text alone comes from the address.</summary>
    static void CheckBounds(EndpointFilterInvocationContext context)
    {
        foreach (var argument in context.Arguments)
        {
            var fault = argument is string text ? Bounds.FindFault("address", text)
                : argument?.GetType().Assembly == typeof(Bounds).Assembly ? Bounds.FindFault(argument) : null;
            if (fault is not null) throw new Refusal(fault);
        }
    }
}

/// <summary>The same change was made before, and its answer was lost: that answer is sent again, and nothing else happens.</summary>
sealed class AnsweredBefore(byte[] answer) : Exception
{
    public byte[] Answer => answer;
}
