using System.Collections.Concurrent;
using System.Diagnostics;

namespace Dorvane.Engine;

/// <summary>Brings work from other threads, and what follows an await, back to the game's own thread: once a frame, in order.</summary>
public sealed class GameThread : SynchronizationContext
{
    static readonly TimeSpan Longest = TimeSpan.FromMilliseconds(10), LongestInTheDark = TimeSpan.FromMilliseconds(50);

    readonly ConcurrentQueue<(SendOrPostCallback Work, object? State)> _queue = new();

    /// <summary>Nothing moves but a bar, and the player waits for this work.</summary>
    public bool IsHurried { private get; set; }

    public override void Post(SendOrPostCallback work, object? state)
    {
        _queue.Enqueue((work, state));
        lock (_queue) Monitor.Pulse(_queue);
    }

    public void Post(Action work) => Post(static action => ((Action)action!)(), work);

    /// <summary>For who has no frames to show meanwhile.</summary>
    public void WaitForWork(TimeSpan longest)
    {
        lock (_queue)
        {
            if (_queue.IsEmpty) Monitor.Wait(_queue, longest);
        }
    }

    /// <summary>Does what has arrived. What would hold this frame up waits for the next.</summary>
    public void RunPending()
    {
        var longest = IsHurried ? LongestInTheDark : Longest;
        for (var start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start) < longest && _queue.TryDequeue(out var next);) next.Work(next.State);
    }
}
