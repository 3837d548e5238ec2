using System.Collections.Concurrent;
using System.Diagnostics;

namespace Dorvane.Engine;

/// <summary>Runs work from other threads, and the code after an await, on the game's own thread: once per frame, in order.</summary>
public sealed class GameThread : SynchronizationContext
{
    static readonly TimeSpan Longest = TimeSpan.FromMilliseconds(10), LongestHurried = TimeSpan.FromMilliseconds(50);

    readonly ConcurrentQueue<(SendOrPostCallback Work, object? State)> _queue = new();

    /// <summary>Set while only a loading bar moves and the player waits for this work. It then gets more time per frame.</summary>
    public bool IsHurried { private get; set; }

    public override void Post(SendOrPostCallback work, object? state)
    {
        _queue.Enqueue((work, state));
        lock (_queue) Monitor.Pulse(_queue);
    }

    public void Post(Action work) => Post(static action => ((Action)action!)(), work);

    /// <summary>Blocks until there is work. For callers without a game loop, such as tests.</summary>
    public void WaitForWork(TimeSpan longest)
    {
        lock (_queue)
        {
            if (_queue.IsEmpty) Monitor.Wait(_queue, longest);
        }
    }

    /// <summary>Runs the work that has arrived. What would take too long for this frame waits for the next.</summary>
    public void RunPending()
    {
        var longest = IsHurried ? LongestHurried : Longest;
        for (var start = Stopwatch.GetTimestamp(); Stopwatch.GetElapsedTime(start) < longest && _queue.TryDequeue(out var next);) next.Work(next.State);
    }
}
