using System.Net;
using System.Runtime.CompilerServices;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Here stand those who want what only one can have at a time, such as to write into the database, or only a few.
/// <c>await line.Join(home, player)</c> goes on when the turn has come, and whoever has it ends it.
/// Next is the address that has had the least time of it, and there the player who has. Whoever sends a thousand purchases at once,
/// or one after the other from each of a thousand addresses, keeps somebody who buys now and then waiting for one of them, however slow it is.
/// And whoever asks for little can ask for it many times while each of the others has one long turn.
/// Where nobody waits, whoever comes has a turn at once, on the thread that he is on.
/// For those who wait the line has threads of its own, so nobody has to be woken between two turns. Either would take longer than writing.
/// </summary>
sealed class WaitingLine
{
    /// <summary>Every turn counts as one of these, and for as many more as it has lasted.</summary>
    static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(.1);

    /// <summary>A player can have so many of the longest turns before neighbours go on who have asked all the time.</summary>
    const int SavedByNeighbours = 10;

    readonly object _door = new();
    readonly FairLine<Action> _waiting;
    readonly TimeProvider _clock;
    readonly long _longest;

    /// <summary>How many more can have a turn now.</summary>
    int _free;
    bool _isClosed;

    /// <summary>The line that this thread belongs to.</summary>
    [ThreadStatic]
    static WaitingLine? _own;

    /// <param name="name">Of its threads.</param>
    /// <param name="atOnce">How many can have a turn at the same time.</param>
    /// <param name="longest">No turn counts as more, 10 ms unless it is given: whatever lasts longer was held up itself, by the disk or by other programs.</param>
    /// <param name="clock">Replaces the clock in tests.</param>
    public WaitingLine(string name, int atOnce = 1, TimeSpan? longest = null, TimeProvider? clock = null)
    {
        _clock = clock ?? TimeProvider.System;
        _longest = (long)((longest ?? TimeSpan.FromMilliseconds(10)) / Moment);
        _waiting = new(SavedByNeighbours * _longest);
        _free = atOnce;
        for (var thread = 0; thread < atOnce; thread++) new Thread(Serve) { IsBackground = true, Name = name }.Start();
    }

    /// <summary>To be awaited.</summary>
    /// <param name="home">The address that this turn counts for.</param>
    /// <param name="player">Who it is there; 0 is everybody who hasn't signed in.</param>
    public Place Join(IPAddress home, int player = 0) => new(this, home, player);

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
            // A request that went on elsewhere still has its turn.
            while (_free == 0 || _waiting.Homes == 0)
            {
                if (_isClosed && _waiting.Homes == 0) return null;
                Monitor.Wait(_door);
            }
            _free--;
            return _waiting.TakeNext(_waiting.TakeHome());
        }
    }

    /// <summary>False where others wait already.</summary>
    bool TryBegin(IPAddress home)
    {
        lock (_door)
        {
            if (_free == 0 || _waiting.Homes > 0) return false;
            _free--;
            _waiting.Begin(home);
            return true;
        }
    }

    void Add(IPAddress home, int player, Action turn)
    {
        lock (_door)
        {
            _waiting.Add(home, player, turn);
            if (_free > 0) Monitor.Pulse(_door);
        }
    }

    void End(IPAddress home, int player, long began)
    {
        var lasted = (long)Math.Min(_clock.GetElapsedTime(began) / Moment, _longest);
        lock (_door)
        {
            _waiting.End(home, player, lasted);
            _free++;
            // One of the line's own threads looks itself who is next.
            if (_own != this && _waiting.Homes > 0) Monitor.Pulse(_door);
        }
    }

    /// <summary>What await asks for.</summary>
    public readonly struct Place(WaitingLine line, IPAddress home, int player) : INotifyCompletion
    {
        public Place GetAwaiter() => this;
        public bool IsCompleted => line.TryBegin(home);
        public void OnCompleted(Action goOn) => line.Add(home, player, goOn);
        public Turn GetResult() => new(line, home, player);
    }

    public sealed class Turn(WaitingLine line, IPAddress home, int player) : IAsyncDisposable
    {
        readonly long _began = line._clock.GetTimestamp();

        public async ValueTask DisposeAsync()
        {
            line.End(home, player, _began);
            // What follows is done elsewhere, while the next one has the line's thread.
            if (_own == line) await Task.Yield();
        }
    }
}
