using System.Net;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Dorvane.Server.Hosting;

/// <summary>
/// A queue for work that only one request, or a few, can do at a time, such as writing into the database.
/// <c>await line.Join(home, player)</c> continues when the turn has come, and disposing of the turn ends it.
/// Next is the address that has had the least time lately, and there the player who has. Somebody can send a thousand purchases at once,
/// or one after the other from each of a thousand addresses: an occasional purchase waits for one of them, however slow it is.
/// And a player with short turns can have many of them while each of the others has one long turn.
/// If nothing waits, the turn begins at once on the caller's thread. Otherwise it runs on a thread of the queue, so that none has to be woken between two turns.
/// Either would take longer than the writing itself.
/// </summary>
sealed class WaitingLine
{
    /// <summary>Each turn counts as one of these, and as many more as it lasts.</summary>
    static readonly TimeSpan Moment = TimeSpan.FromMilliseconds(.1);

    /// <summary>How many of the longest turns a player can have after a pause before busy neighbours go on.</summary>
    const int SavedByNeighbours = 10;

    readonly object _lock = new();
    readonly FairLine<Action> _waiting;
    readonly TimeProvider _clock;
    readonly long _longest;
    readonly bool _isPatient;

    /// <summary>How many more turns can begin now.</summary>
    int _free;
    bool _isClosed;

    /// <summary>The queue that this thread belongs to.</summary>
    [ThreadStatic]
    static WaitingLine? _own;

    /// <param name="name">The name of the queue's threads.</param>
    /// <param name="atOnce">How many turns can run at the same time.</param>
    /// <param name="longest">The most that a turn counts, 10 ms by default: whatever lasts longer was held up by the disk or by other programs.</param>
    /// <param name="clock">Replaces the clock in tests.</param>
    /// <param name="isPatient">For slow work: while the processor is busy, the queue's threads get little of it, and short requests go on.</param>
    public WaitingLine(string name, int atOnce = 1, TimeSpan? longest = null, TimeProvider? clock = null, bool isPatient = false)
    {
        _clock = clock ?? TimeProvider.System;
        _isPatient = isPatient;
        _longest = (long)((longest ?? TimeSpan.FromMilliseconds(10)) / Moment);
        _waiting = new(SavedByNeighbours * _longest);
        _free = atOnce;
        for (var thread = 0; thread < atOnce; thread++) new Thread(Serve) { IsBackground = true, Name = name }.Start();
    }

    /// <summary>Await it to get a turn.</summary>
    /// <param name="home">The address that this turn counts for.</param>
    /// <param name="player">The player's id; 0 for all clients that haven't signed in.</param>
    /// <param name="isNewcomer">The latest newcomer is next at his address, however many wait there.</param>
    public Place Join(IPAddress home, int player = 0, bool isNewcomer = false) => new(this, home, player, isNewcomer);

    public void Close()
    {
        lock (_lock)
        {
            _isClosed = true;
            Monitor.PulseAll(_lock);
        }
    }

    [DllImport("libc", EntryPoint = "setpriority")]
    static extern int SetNiceness(int kind, int who, int niceness);

    void Serve()
    {
        _own = this;
        // .NET ignores the priority of threads on Linux. The zeros stand for this thread.
        if (_isPatient && OperatingSystem.IsLinux()) _ = SetNiceness(0, 0, 10);
        while (WaitForNext() is { } turn) turn();
    }

    Action? WaitForNext()
    {
        lock (_lock)
        {
            // A turn that continues on another thread isn't free yet.
            while (_free == 0 || _waiting.Homes == 0)
            {
                if (_isClosed && _waiting.Homes == 0) return null;
                Monitor.Wait(_lock);
            }
            _free--;
            return _waiting.TakeNext(_waiting.TakeHome());
        }
    }

    /// <summary>False if the turn has to wait.</summary>
    bool TryBegin(IPAddress home)
    {
        lock (_lock)
        {
            if (_free == 0 || _waiting.Homes > 0) return false;
            _free--;
            _waiting.Begin(home);
            return true;
        }
    }

    void Add(IPAddress home, int player, Action turn, bool isNewcomer)
    {
        lock (_lock)
        {
            _waiting.Add(home, player, turn, isNewcomer ? 1 : 0);
            if (_free > 0) Monitor.Pulse(_lock);
        }
    }

    void End(IPAddress home, int player, long began)
    {
        var lasted = (long)Math.Min(_clock.GetElapsedTime(began) / Moment, _longest);
        lock (_lock)
        {
            _waiting.End(home, player, lasted);
            _free++;
            // The queue's own threads look for the next turn by themselves.
            if (_own != this && _waiting.Homes > 0) Monitor.Pulse(_lock);
        }
    }

    /// <summary>Makes <see cref="Join"/> awaitable.</summary>
    public readonly struct Place(WaitingLine line, IPAddress home, int player, bool isNewcomer) : INotifyCompletion
    {
        public Place GetAwaiter() => this;
        public bool IsCompleted => line.TryBegin(home);
        public void OnCompleted(Action goOn) => line.Add(home, player, goOn, isNewcomer);
        public Turn GetResult() => new(line, home, player);
    }

    public sealed class Turn(WaitingLine line, IPAddress home, int player) : IAsyncDisposable
    {
        readonly long _began = line._clock.GetTimestamp();

        public async ValueTask DisposeAsync()
        {
            line.End(home, player, _began);
            // The request continues on another thread, so that the queue's own one is free for the next turn.
            if (_own == line) await Task.Yield();
        }
    }
}
