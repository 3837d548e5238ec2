using System.Diagnostics;

namespace DV;

/// <summary>
/// Base class for the operations that screens call. An operation sends its requests one by one and updates the session with the answers.
/// If a request fails or is refused, the operation ends there, and the caller gets the reason.
/// </summary>
public abstract class BaseUseCase
{
    protected static void SendUpdateEvent(string message) => UseCase.Report(message);

    /// <summary>Runs steps that the player can do without. If one fails, the others still run, and no error is shown.</summary>
    protected static async Task Optional(params Func<Task>[] steps)
    {
        foreach (var step in steps)
        {
            try
            {
                await step();
            }
            catch (RequestFailedException failure)
            {
                Trace.TraceWarning(failure.Message);
            }
        }
    }

    /// <summary>Whether the server may not have received the request, or its answer was lost. Proxies report that with a status from 500 on.</summary>
    public static bool IsUnheard(int errorCode) => errorCode is 0 or >= 500;

    /// <summary>
    /// Requests a change, and then loads what it has changed. A refusal often means that the data shown here is outdated,
    /// because another program of the same player has changed it, so <paramref name="loads"/> update it then as well.
    /// </summary>
    protected static Task<T> Change<T>(Func<Task<T>> request, params Func<Task>[] loads) => LoadIfRefused(async () =>
    {
        var reply = await request();
        // The change is complete, even if a load fails now.
        await Optional(loads);
        return reply;
    }, loads);

    /// <summary>The same for a change that the session learns from the reply.</summary>
    protected static async Task<T> LoadIfRefused<T>(Func<Task<T>> request, params Func<Task>[] loads)
    {
        try
        {
            return await request();
        }
        catch (RequestFailedException refusal) when (refusal.ErrorCode > 0)
        {
            await Optional(loads);
            throw;
        }
    }
}
