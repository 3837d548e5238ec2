using System.Net;
using System.Runtime.CompilerServices;

namespace Dorvane.Server.Hosting;

/// <summary>
/// The database has room for one writer; the others stand in line here. <c>await line.Join(home)</c> goes on when the turn has come, and <see cref="Leave"/> ends it.
/// Addresses take turns: whoever sends a thousand purchases at once keeps the others waiting for one of them, however slow it is.
/// One thread serves them all, so nobody has to be woken between two writers, which takes longer than writing.
/// </summary>
sealed class WritersLine
{
    readonly object _door = new();

    /// <summary>Who waits at each address, and the addresses in the order of their turns.</summary>
    readonly Dictionary<IPAddress, Queue<Action>> _waiting = [];
    readonly Queue<IPAddress> _turns = [];
    readonly SemaphoreSlim _free = new(0);
    bool _isClosed;

    public WritersLine() => new Thread(Serve) { IsBackground = true, Name = "Writers" }.Start();

    /// <summary>To be awaited.</summary>
    /// <param name="home">The address that this turn counts for.</param>
    public Place Join(IPAddress home) => new(this, home);

    public void Leave() => _free.Release();

    public void Close()
    {
        lock (_door)
        {
            _isClosed = true;
            Monitor.Pulse(_door);
        }
    }

    void Serve()
    {
        while (WaitForNext() is { } turn)
        {
            turn();
            // A request that went on elsewhere still has its turn.
            _free.Wait();
        }
    }

    Action? WaitForNext()
    {
        lock (_door)
        {
            while (_turns.Count == 0)
            {
                if (_isClosed) return null;
                Monitor.Wait(_door);
            }
            var home = _turns.Dequeue();
            var own = _waiting[home];
            var turn = own.Dequeue();
            if (own.Count > 0) _turns.Enqueue(home);
            else _waiting.Remove(home);
            return turn;
        }
    }

    void Add(IPAddress home, Action turn)
    {
        lock (_door)
        {
            if (!_waiting.TryGetValue(home, out var own))
            {
                _waiting[home] = own = [];
                _turns.Enqueue(home);
            }
            own.Enqueue(turn);
            Monitor.Pulse(_door);
        }
    }

    /// <summary>What await asks for.</summary>
    public readonly struct Place(WritersLine line, IPAddress home) : INotifyCompletion
    {
        public Place GetAwaiter() => this;
        public bool IsCompleted => false;
        public void OnCompleted(Action goOn) => line.Add(home, goOn);
        public void GetResult() { }
    }
}
