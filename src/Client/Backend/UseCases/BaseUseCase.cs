using System.Diagnostics;

namespace DV;

/// <summary>
/// Base of the operations that screens call. An operation asks the server step by step and writes what it learns into the session;
/// a request that fails or is refused ends it there, and its caller hears why.
/// </summary>
public abstract class BaseUseCase
{
    static readonly TimeSpan LongestInsistence = TimeSpan.FromSeconds(2);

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

    /// <summary>For what no player asks again: it is sent several times, if need be. What the server has done already happens only once.</summary>
    protected static async Task<T> Insist<T>(Func<Task<T>> request)
    {
        var began = Stopwatch.GetTimestamp();
        for (var pause = 0; ; pause += 2)
        {
            try
            {
                return await request();
            }
            catch (RequestFailedException failure) when (IsUnheard(failure.ErrorCode) && Stopwatch.GetElapsedTime(began) < LongestInsistence)
            {
                await Task.Delay(TimeSpan.FromSeconds(pause));
            }
        }
    }

    /// <summary>The server may never have heard of it, or its answer was lost. A proxy says so too.</summary>
    public static bool IsUnheard(int errorCode) => errorCode is 0 or >= 500;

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
