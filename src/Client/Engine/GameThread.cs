using System.Collections.Concurrent;
using System.Diagnostics;

namespace Dorvane.Client.Engine;

/// <summary>Brings work from other threads, and what follows an await, back to the game's own thread: once a frame, in order.</summary>
public sealed class GameThread : SynchronizationContext
{
    static readonly TimeSpan Longest = TimeSpan.FromMilliseconds(5);

    readonly ConcurrentQueue<(SendOrPostCallback Work, object? State)> _queue = new();

    public override void Post(SendOrPostCallback work, object? state) => _queue.Enqueue((work, state));

    public void Post(Action work) => Post(static action => ((Action)action!)(), work);

    /// <summary>Does what has arrived. What arrives meanwhile, or would hold this frame up, waits for the next.</summary>
    public void RunPending()
    {
        var start = Stopwatch.GetTimestamp();
        for (var count = _queue.Count; count > 0 && Stopwatch.GetElapsedTime(start) < Longest && _queue.TryDequeue(out var next); count--) next.Work(next.State);
    }
}
