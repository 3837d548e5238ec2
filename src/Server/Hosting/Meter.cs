using System.IO.Pipelines;

namespace Dorvane.Server.Hosting;

/// <summary>
/// Everything that comes in on a connection passes here first and is paid for by its length, before anything looks at it: requests, bodies that nobody has asked for, and what a web socket answers by itself.
/// Only the beginning of a request comes on trust, since it says who sends it. He pays for it in <see cref="Settle"/>.
/// </summary>
/// <param name="line">What comes, and where answers go.</param>
sealed class Meter(IDuplexPipe line) : PipeReader, IDuplexPipe
{
    /// <summary>In bytes: what one turn pays for, and what each piece counts at least. Some people send letter by letter.</summary>
    const int Turn = 1000, LeastPiece = 250;

    /// <summary>In bytes.</summary>
    const int MostOnTrust = 16_000;

    /// <summary>Waits for a turn of whoever pays for what comes now. Null as long as nobody knows him.</summary>
    public Func<ValueTask>? TakeTurn { get; set; }

    /// <summary>The same for what comes on trust and grows too long. Null for a proxy.</summary>
    public Func<ValueTask>? TakeTurnOnTrust { get; set; }

    /// <summary>Each piece of an open line can have many short words, and each has an answer.</summary>
    public bool IsOpenLine { get; set; }

    PipeReader IDuplexPipe.Input => this;
    PipeWriter IDuplexPipe.Output => line.Output;

    /// <summary>How many turns this connection has had.</summary>
    public long Turns { get; private set; }

    long _unpaid, _seen;
    ReadResult _last;

    /// <summary>Pays for a request, and for what has come with it.</summary>
    public async ValueTask Settle(Func<ValueTask> takeTurn)
    {
        TakeTurn = takeTurn;
        _unpaid = Math.Max(_unpaid, Turn);
        await Pay(takeTurn);
    }

    /// <summary>The request is over. The next one can be somebody else's.</summary>
    public void Forget() => (TakeTurn, _unpaid) = (null, 0);

    async ValueTask Pay(Func<ValueTask> takeTurn)
    {
        for (; _unpaid >= Turn; _unpaid -= Turn, Turns++) await takeTurn();
    }

    public override async ValueTask<ReadResult> ReadAsync(CancellationToken stop = default)
    {
        var read = Count(await line.Input.ReadAsync(stop));
        if ((TakeTurn ?? (_unpaid > MostOnTrust ? TakeTurnOnTrust : null)) is { } takeTurn)
            try
            {
                await Pay(takeTurn);
            }
            catch (OperationCanceledException)
            {
                // Whoever reads hears himself that the line is over.
            }
        return read;
    }

    /// <summary>What comes so is paid with the next piece.</summary>
    public override bool TryRead(out ReadResult read)
    {
        if (!line.Input.TryRead(out read)) return false;
        Count(read);
        return true;
    }

    ReadResult Count(ReadResult read)
    {
        _last = read;
        // What wasn't used the last time comes again.
        var length = read.Buffer.Length - _seen;
        if (length > 0) _unpaid += Math.Max(length, IsOpenLine ? Turn : LeastPiece);
        return read;
    }

    public override void AdvanceTo(SequencePosition consumed) => AdvanceTo(consumed, consumed);

    public override void AdvanceTo(SequencePosition consumed, SequencePosition examined)
    {
        _seen = _last.Buffer.Slice(consumed).Length;
        _last = default;
        line.Input.AdvanceTo(consumed, examined);
    }

    public override void CancelPendingRead() => line.Input.CancelPendingRead();
    public override void Complete(Exception? exception = null) => line.Input.Complete(exception);
}
