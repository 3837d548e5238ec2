using System.Net;
using System.Runtime.CompilerServices;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Here stand those who want what only one can have at a time, such as to write into the database, or only a few.
/// <c>await line.Join(home)</c> goes on when the turn has come, and whoever has it ends it.
/// Next is the address whose last turn lies furthest back. Whoever sends a thousand purchases at once, or one after the other from each of a thousand addresses,
/// keeps somebody who buys now and then waiting for one of them, however slow it is.
/// The line has threads of its own, so nobody has to be woken between two turns, which takes longer than writing.
/// </summary>
sealed class WaitingLine
{
    const int RememberedTurns = 100_000;

    readonly object _door = new();

    /// <summary>Who waits at each address, and the addresses by their last turns. Among those without one, who came first is first.</summary>
    readonly Dictionary<IPAddress, Queue<Action>> _waiting = [];
    readonly PriorityQueue<IPAddress, (long LastTurn, long Arrival)> _next = new();
    readonly Dictionary<IPAddress, long> _lastTurns = [];
    readonly SemaphoreSlim _free = new(0);
    long _time;
    bool _isClosed;

    /// <param name="name">Of its threads.</param>
    /// <param name="atOnce">How many can have a turn at the same time.</param>
    public WaitingLine(string name, int atOnce = 1)
    {
        for (var thread = 0; thread < atOnce; thread++) new Thread(Serve) { IsBackground = true, Name = name }.Start();
    }

    /// <summary>To be awaited.</summary>
    /// <param name="home">The address that this turn counts for.</param>
    public Place Join(IPAddress home) => new(this, home);

    public void Close()
    {
        lock (_door)
        {
            _isClosed = true;
            Monitor.PulseAll(_door);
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
            IPAddress? home;
            while (!_next.TryDequeue(out home, out _))
            {
                if (_isClosed) return null;
                Monitor.Wait(_door);
            }
            if (_lastTurns.Count == RememberedTurns) _lastTurns.Clear();
            _lastTurns[home] = ++_time;
            var own = _waiting[home];
            var turn = own.Dequeue();
            if (own.Count > 0) StandInLine(home);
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
                StandInLine(home);
            }
            own.Enqueue(turn);
            Monitor.Pulse(_door);
        }
    }

    void StandInLine(IPAddress home) => _next.Enqueue(home, (_lastTurns.GetValueOrDefault(home), ++_time));

    /// <summary>What await asks for.</summary>
    public readonly struct Place(WaitingLine line, IPAddress home) : INotifyCompletion
    {
        public Place GetAwaiter() => this;
        public bool IsCompleted => false;
        public void OnCompleted(Action goOn) => line.Add(home, goOn);
        public Turn GetResult() => new(line);
    }

    public sealed class Turn(WaitingLine line) : IAsyncDisposable
    {
        /// <summary>What follows is done elsewhere, while the next one has the line's thread.</summary>
        public async ValueTask DisposeAsync()
        {
            line._free.Release();
            await Task.Yield();
        }
    }
}
