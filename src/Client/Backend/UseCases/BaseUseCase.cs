using System.Diagnostics;

namespace DV;

/// <summary>
/// Base of the operations that screens call. An operation asks the server step by step and writes what it learns into the session;
/// a request that fails or is refused ends it there, and its caller hears why.
/// </summary>
public abstract class BaseUseCase
{
    /// <summary>Tells the caller that all is done.</summary>
    protected static void SendOnSuccessEvent(object? result = null) => UseCase.Current?.Finished(result);

    protected static void SendUpdateEvent(string message) => UseCase.Current?.Updated(message);

    /// <summary>A step that the player can do without: when it fails, the rest goes on and nobody is bothered.</summary>
    protected static async Task Optional(Func<Task> step)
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
