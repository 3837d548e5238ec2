namespace Dorvane.Server.Hosting;

/// <summary>
/// Lets connections that break off end one after another, each behind everything else that waits for a thread.
/// A client can cut thousands in the same instant, and the failures of all their requests would hold up everybody else.
/// </summary>
sealed class Endings
{
    /// <summary>For each so many that wait, one more ends at once. Otherwise they could use up all open files on a busy server.</summary>
    const int Many = 50;

    readonly Queue<TaskCompletionSource> _waiting = [];
    bool _isGoingOn;

    public Task Wait()
    {
        var turn = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        lock (_waiting)
        {
            _waiting.Enqueue(turn);
            if (!_isGoingOn) _ = EndAll();
            _isGoingOn = true;
        }
        return turn.Task;
    }

    /// <summary>Returns a token that is cancelled after the given one, when it is its turn.</summary>
    public CancellationToken Delay(CancellationToken end)
    {
        var delayed = new CancellationTokenSource();
        end.UnsafeRegister(_ => _ = Cancel(), null);
        return delayed.Token;

        async Task Cancel()
        {
            await Wait();
            delayed.Cancel();
        }
    }

    async Task EndAll()
    {
        do await Task.Yield();
        while (EndNext());
    }

    /// <summary>False when nothing waits any more.</summary>
    bool EndNext()
    {
        lock (_waiting)
        {
            for (var more = _waiting.Count / Many; more >= 0 && _waiting.TryDequeue(out var turn); more--) turn.SetResult();
            return _isGoingOn = _waiting.Count > 0;
        }
    }
}
