using System.Diagnostics;

namespace DV;

/// <summary>
/// Base of the operations that screens call. An operation asks the server step by step and writes what it learns into the session;
/// a request that fails or is refused ends it there, and its caller hears why.
/// </summary>
public abstract class BaseUseCase
{
    protected static void SendUpdateEvent(string message) => UseCase.Report(message);

    /// <summary>Steps that the player can do without: when one fails, the rest goes on and nobody is bothered.</summary>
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

    /// <summary>
    /// Asks for a change. Who is refused often looked at what is no longer so, because another program of the same player's was quicker:
    /// the truth comes along with the refusal.
    /// </summary>
    protected static async Task<T> Change<T>(Func<Task<T>> request, params Func<Task>[] loads)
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
