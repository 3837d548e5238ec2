using System.Net;
using Microsoft.AspNetCore.Http;

namespace Dorvane.Server.Hosting;

/// <summary>
/// A queue for work that only one request, or a few, can do at a time, such as writing into the database. Addresses take turns:
/// however many requests come from one of them, the others wait for one of these at most.
/// </summary>
/// <param name="atOnce">How many turns can run at the same time.</param>
sealed class WaitingLine(int atOnce = 1)
{
    readonly Lock _lock = new();

    /// <summary>What waits at each address, and the order of these addresses.</summary>
    readonly Dictionary<IPAddress, Queue<TaskCompletionSource>> _waiting = [];
    readonly Queue<IPAddress> _order = [];

    int _free = atOnce;

    /// <summary>Waits for a turn. Dispose of it to end it.</summary>
    public async Task<IDisposable> Join(IPAddress home)
    {
        await Wait(home);
        return new Turn(this);
    }

    /// <summary>Does slow work in a turn of the client's address.</summary>
    public async Task<T> Do<T>(HttpContext http, Func<T> work)
    {
        using var turn = await Join(Home.Of(http));
        http.RequestAborted.ThrowIfCancellationRequested();
        return work();
    }

    Task Wait(IPAddress home)
    {
        lock (_lock)
        {
            if (_free > 0)
            {
                _free--;
                return Task.CompletedTask;
            }
            if (!_waiting.TryGetValue(home, out var own))
            {
                _waiting[home] = own = [];
                _order.Enqueue(home);
            }
            var turn = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
            own.Enqueue(turn);
            return turn.Task;
        }
    }

    void GoOn()
    {
        lock (_lock)
        {
            if (!_order.TryDequeue(out var home))
            {
                _free++;
                return;
            }
            var own = _waiting[home];
            own.Dequeue().SetResult();
            if (own.Count > 0) _order.Enqueue(home);
            else _waiting.Remove(home);
        }
    }

    sealed class Turn(WaitingLine line) : IDisposable
    {
        public void Dispose() => line.GoOn();
    }
}
