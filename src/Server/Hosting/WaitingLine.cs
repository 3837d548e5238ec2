using System.Net;
using System.Runtime.CompilerServices;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Here stand those who want what only one can have at a time, such as to write into the database, or only a few.
/// <c>await line.Join(home)</c> goes on when the turn has come, and whoever has it ends it.
/// Next is the address that has had the least time of it, and of equals the one whose last turn lies furthest back. Whoever sends a thousand purchases at once,
/// or one after the other from each of a thousand addresses, keeps somebody who buys now and then waiting for one of them, however slow it is.
/// And whoever asks for little can ask for it many times while each of the others has one long turn.
/// Where nobody waits, whoever comes has a turn at once, on the thread that he is on.
/// For those who wait the line has threads of its own, so nobody has to be woken between two turns. Either would take longer than writing.
/// </summary>
sealed class WaitingLine
{
    const int RememberedAddresses = 100_000;

    /// <summary>Every turn counts as one of these, and for as many more as it has lasted.</summary>
    static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(.1);

    /// <param name="Had">The time that this address has had, in moments. To come seldom saves little up: it is hardly less than what others had whose turn came.</param>
    /// <param name="LastTurn">By the number of the turn.</param>
    readonly record struct Share(long Had, long LastTurn);

    readonly object _door = new();

    /// <summary>Who waits at each address, and the addresses by what they have had. Of equals, who came first is first.</summary>
    readonly Dictionary<IPAddress, Queue<Action>> _waiting = [];
    readonly PriorityQueue<IPAddress, (long Had, long LastTurn, long Arrival)> _next = new();
    readonly Dictionary<IPAddress, Share> _shares = [];
    readonly TimeProvider _clock;
    readonly long _longest, _saved;
    long _least, _number;

    /// <summary>How many more can have a turn now.</summary>
    int _free;
    bool _isClosed;

    /// <summary>The line that this thread belongs to.</summary>
    [ThreadStatic]
    static WaitingLine? _own;

    /// <param name="name">Of its threads.</param>
    /// <param name="atOnce">How many can have a turn at the same time.</param>
    /// <param name="longest">No turn counts as more, 10 ms unless it is given: whatever lasts longer was held up itself, by the disk or by other programs.</param>
    /// <param name="saved">An address that hasn't come for a while can have so much time before others go on. The more it is, the longer many such addresses hold up the rest.</param>
    /// <param name="clock">Replaces the clock in tests.</param>
    public WaitingLine(string name, int atOnce = 1, TimeSpan? longest = null, TimeSpan saved = default, TimeProvider? clock = null)
    {
        (_clock, _longest, _saved) = (clock ?? TimeProvider.System, (long)((longest ?? TimeSpan.FromMilliseconds(10)) / Moment), (long)(saved / Moment));
        _free = atOnce;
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
        _own = this;
        while (WaitForNext() is { } turn) turn();
    }

    Action? WaitForNext()
    {
        lock (_door)
        {
            while (true)
            {
                // A request that went on elsewhere still has its turn.
                if (_free == 0 || !_next.TryDequeue(out var home, out var place))
                {
                    if (_isClosed && _next.Count == 0) return null;
                    Monitor.Wait(_door);
                }
                // One of its turns has ended since it stood in line.
                else if (place.Had < FindShare(home).Had) StandInLine(home);
                else return CallNext(home, place.Had);
            }
        }
    }

    Action CallNext(IPAddress home, long had)
    {
        Begin(home, had);
        var own = _waiting[home];
        var turn = own.Dequeue();
        if (own.Count > 0) StandInLine(home);
        else _waiting.Remove(home);
        return turn;
    }

    void Begin(IPAddress home, long had)
    {
        _free--;
        if (_shares.Count == RememberedAddresses) _shares.Clear();
        _least = Math.Max(_least, had - _saved);
        _shares[home] = new(had + 1, ++_number);
    }

    /// <summary>False where others wait already.</summary>
    bool TryBegin(IPAddress home)
    {
        lock (_door)
        {
            if (_free == 0 || _next.Count > 0) return false;
            Begin(home, FindShare(home).Had);
            return true;
        }
    }

    Share FindShare(IPAddress home) => _shares.GetValueOrDefault(home) is var share && share.Had >= _least ? share : share with { Had = _least };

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
            if (_free > 0) Monitor.Pulse(_door);
        }
    }

    void StandInLine(IPAddress home)
    {
        var (had, lastTurn) = FindShare(home);
        _next.Enqueue(home, (had, lastTurn, ++_number));
    }

    void End(IPAddress home, long began)
    {
        var lasted = (long)Math.Min(_clock.GetElapsedTime(began) / Moment, Math.Max(_longest, _saved));
        lock (_door)
        {
            if (lasted > 0 && _shares.TryGetValue(home, out var share)) _shares[home] = share with { Had = share.Had + lasted };
            _free++;
            // One of the line's own threads looks itself who is next.
            if (_own != this && _next.Count > 0) Monitor.Pulse(_door);
        }
    }

    /// <summary>What await asks for.</summary>
    public readonly struct Place(WaitingLine line, IPAddress home) : INotifyCompletion
    {
        public Place GetAwaiter() => this;
        public bool IsCompleted => line.TryBegin(home);
        public void OnCompleted(Action goOn) => line.Add(home, goOn);
        public Turn GetResult() => new(line, home);
    }

    public sealed class Turn(WaitingLine line, IPAddress home) : IAsyncDisposable
    {
        readonly long _began = line._clock.GetTimestamp();

        public async ValueTask DisposeAsync()
        {
            line.End(home, _began);
            // What follows is done elsewhere, while the next one has the line's thread.
            if (_own == line) await Task.Yield();
        }
    }
}
