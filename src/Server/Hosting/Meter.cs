using System.IO.Pipelines;
using System.Runtime.CompilerServices;
using Microsoft.AspNetCore.Connections;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Counts everything that arrives on a connection, and has it paid for by its length before anything reads it: requests, bodies that no endpoint asks for, and web socket messages that are answered automatically.
/// Only the beginning of a request is read before it is paid, because it says who sends it. <see cref="Settle"/> charges the sender.
/// </summary>
/// <param name="line">The connection's own input and output.</param>
sealed class Meter(IDuplexPipe line) : PipeReader, IDuplexPipe
{
    /// <summary>In bytes: what one turn pays for, and the least that each piece counts, because some clients send letter by letter.</summary>
    const int Turn = 1000, LeastPiece = 250;

    /// <summary>In bytes: how much can arrive unpaid before the sender is known.</summary>
    const int MostOnTrust = 16_000;

    /// <summary>Waits for a turn of the player who sends the data. Null until the player is known.</summary>
    public Func<ValueTask<bool>>? TakeTurn { get; set; }

    /// <summary>Waits for a turn when too much arrives before the player is known. Null for a proxy.</summary>
    public Func<ValueTask<bool>>? TakeTurnOnTrust { get; set; }

    /// <summary>
    /// Waits for the next request's turn as soon as its first bytes are there. Thousands can arrive in the same instant, and reading them all before they wait would hold up everybody.
    /// The end of a head can be held back for that, so each part that has to be waited for takes a turn.
    /// Null for a proxy, and for the first request on a connection.
    /// </summary>
    public Func<ValueTask<bool>>? TakeNextTurn { get; set; }

    /// <summary>True if the current request has its turn already, and false if it is refused.</summary>
    public bool? HasTurn { get; set; }

    /// <summary>True for a relay connection. Each piece there can have many short messages, and each has an answer, so it costs a turn at least.</summary>
    public bool IsOpenLine { get; set; }

    /// <summary>True for a part of a request that had to be waited for. It costs a turn at least: thousands of last letters can arrive in the same instant, and each lets a request begin.</summary>
    bool IsLate => TakeTurn is not null && !IsBehind;

    /// <summary>The last piece had come before anybody waited for it, and more may be unread. As long as a client has much waiting here, the server can't notice that it is gone.</summary>
    public bool IsBehind { get; private set; }

    /// <summary>Waits before the reader learns that the connection has ended.</summary>
    public Func<Task> WaitForEnd { get; init; } = static () => Task.CompletedTask;

    PipeReader IDuplexPipe.Input => this;
    PipeWriter IDuplexPipe.Output => line.Output;

    /// <summary>Turns that were paid when the connection was opened, for requests of a client that has yet to sign in.</summary>
    public int TurnsLeft { get; set; }

    long _unpaid, _seen;

    /// <summary>Nothing more can come: the client has closed the connection, or cut it. What it has sent before can still be read, unless the connection is broken.</summary>
    bool _hasEnded, _isBroken;
    ReadResult _last;

    /// <summary>Charges a request whose first turn is paid for everything else that has arrived with it. False if the client leaves meanwhile.</summary>
    public async ValueTask<bool> Settle(Func<ValueTask<bool>> takeTurn)
    {
        TakeTurn = takeTurn;
        _unpaid = Math.Max(0, _unpaid - Turn);
        return await Pay(takeTurn);
    }

    /// <summary>Ends a request. The next one can be another player's.</summary>
    public void Forget() => (TakeTurn, _unpaid, HasTurn) = (null, 0, null);

    /// <summary>Reads nothing more if the client has left. Asking a closed connection would throw, and a client can close thousands at once.</summary>
    public bool TryEnd() => _isBroken = _hasEnded;

    async ValueTask<bool> Pay(Func<ValueTask<bool>> takeTurn)
    {
        for (; _unpaid >= Turn; _unpaid -= Turn)
            if (!await takeTurn()) return false;
        return true;
    }

    public override async ValueTask<ReadResult> ReadAsync(CancellationToken stop = default)
    {
        var read = new ReadResult(default, isCanceled: false, isCompleted: true);
        if (_isBroken) return read;
        try
        {
            var coming = line.Input.ReadAsync(stop);
            IsBehind = coming.IsCompleted;
            await new Arrival(coming);
            // A connection that breaks off has simply ended. An exception would take several times as long, and a client can cut thousands at once.
            _isBroken = coming.IsFaulted;
            if (!_isBroken) read = Count(await coming);
        }
        catch (Exception end) when (end is IOException or ConnectionAbortedException)
        {
            // It had broken off before.
            _isBroken = true;
        }
        _hasEnded = read.IsCompleted;
        if (_hasEnded) await WaitForEnd();
        if (_isBroken) return read;
        if (this is { TakeTurn: null, TakeNextTurn: { } takeNext } && !(HasTurn == true && IsBehind))
        {
            HasTurn = true;
            // Whoever leaves before the turn gets none. Thousands can send a request and close the connection in the same instant, and reading them would hold up everybody.
            if (read.IsCompleted || !await takeNext())
            {
                _isBroken = true;
                return new(default, isCanceled: false, isCompleted: true);
            }
        }
        if ((TakeTurn ?? (_unpaid > MostOnTrust ? TakeTurnOnTrust : null)) is { } takeTurn) await Pay(takeTurn);
        return read;
    }

    /// <summary>Data that is read this way is paid with the next piece.</summary>
    public override bool TryRead(out ReadResult read)
    {
        if (!line.Input.TryRead(out read)) return false;
        Count(read);
        return true;
    }

    ReadResult Count(ReadResult read)
    {
        _last = read;
        // Data that wasn't consumed the last time is in the buffer again.
        var length = read.Buffer.Length - _seen;
        if (length > 0) _unpaid += Math.Max(length, IsOpenLine || IsLate ? Turn : LeastPiece);
        return read;
    }

    public override void AdvanceTo(SequencePosition consumed) => AdvanceTo(consumed, consumed);

    public override void AdvanceTo(SequencePosition consumed, SequencePosition examined)
    {
        if (_isBroken) return;
        _seen = _last.Buffer.Slice(consumed).Length;
        _last = default;
        line.Input.AdvanceTo(consumed, examined);
    }

    public override void CancelPendingRead() => line.Input.CancelPendingRead();
    public override void Complete(Exception? exception = null) => line.Input.Complete(exception);

    /// <summary>Awaits data, or the end of the connection, without throwing.</summary>
    readonly struct Arrival(ValueTask<ReadResult> coming) : ICriticalNotifyCompletion
    {
        public Arrival GetAwaiter() => this;
        public bool IsCompleted => coming.IsCompleted;
        public void OnCompleted(Action goOn) => coming.GetAwaiter().OnCompleted(goOn);
        public void UnsafeOnCompleted(Action goOn) => coming.GetAwaiter().UnsafeOnCompleted(goOn);
        public void GetResult() { }
    }
}
