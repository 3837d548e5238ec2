using System.Collections.Concurrent;

namespace Dorvane.Client.Engine;

/// <summary>Brings work from other threads, and what follows an await, back to the game's own thread: once a frame, in order.</summary>
public sealed class GameThread : SynchronizationContext
{
    readonly ConcurrentQueue<(SendOrPostCallback Work, object? State)> _queue = new();

    public override void Post(SendOrPostCallback work, object? state) => _queue.Enqueue((work, state));

    public void Post(Action work) => Post(static action => ((Action)action!)(), work);

    /// <summary>Does what has arrived. What arrives meanwhile waits for the next frame.</summary>
    public void RunPending()
    {
        for (var count = _queue.Count; count > 0 && _queue.TryDequeue(out var next); count--) next.Work(next.State);
    }
}
