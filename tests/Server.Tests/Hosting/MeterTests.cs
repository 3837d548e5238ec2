using System.IO.Pipelines;
using Dorvane.Server.Hosting;

namespace Dorvane.Server.Tests.Hosting;

public sealed class MeterTests : IDuplexPipe
{
    readonly Pipe _line = new(new(pauseWriterThreshold: 0));
    int _turns;

    PipeReader IDuplexPipe.Input => _line.Reader;
    PipeWriter IDuplexPipe.Output => throw new NotSupportedException();

    ValueTask<bool> TakeTurn()
    {
        _turns++;
        return new(true);
    }

    async Task Hear(Meter meter, int length, int used)
    {
        await _line.Writer.WriteAsync(new byte[length]);
        var read = await meter.ReadAsync();
        meter.AdvanceTo(read.Buffer.GetPosition(used), read.Buffer.End);
    }

    /// <summary>Whatever it contains, and whether an endpoint reads it or not.</summary>
    [Theory]
    [InlineData(300, 0, 1)]
    // Only the head is long.
    [InlineData(3900, 0, 3)]
    [InlineData(300, 600, 1)]
    [InlineData(300, 50_000, 51)]
    public async Task Longer_requests_take_more_turns(int head, int body, int turns)
    {
        var meter = new Meter(this);
        await Hear(meter, head, head);
        Assert.Equal(0, _turns);
        await TakeTurn();
        await meter.Settle(TakeTurn);
        if (body > 0) await Hear(meter, body, body);
        Assert.Equal(turns, _turns);
    }

    /// <summary>Thousands of requests can wait for their last letter, and get it in the same instant.</summary>
    [Fact]
    public async Task The_rest_of_a_request_takes_a_turn_if_it_has_to_be_waited_for()
    {
        var meter = new Meter(this);
        await Hear(meter, 300, 300);
        await TakeTurn();
        await meter.Settle(TakeTurn);
        var rest = meter.ReadAsync();
        await _line.Writer.WriteAsync(new byte[1]);
        Assert.Equal(1, (await rest).Buffer.Length);
        Assert.Equal(2, _turns);
    }

    /// <summary>The same for the head of a request on an open connection. Honest ones arrive in one piece, or quickly after each other.</summary>
    [Fact]
    public async Task The_rest_of_a_head_takes_a_turn_if_it_has_to_be_waited_for()
    {
        var meter = new Meter(this) { TakeNextTurn = TakeTurn };
        await Hear(meter, 300, 0);
        await Hear(meter, 300, 0);
        Assert.Equal(1, _turns);
        var rest = meter.ReadAsync();
        await _line.Writer.WriteAsync(new byte[1]);
        await rest;
        Assert.Equal(2, _turns);
    }

    /// <summary>Thousands can send a request and close the connection in the same instant, without cutting it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_request_whose_client_leaves_before_its_turn_is_never_read(bool wasWaiting)
    {
        var meter = new Meter(this) { TakeNextTurn = () => new(!wasWaiting) };
        await _line.Writer.WriteAsync(new byte[300]);
        if (!wasWaiting) await _line.Writer.CompleteAsync();
        var read = await meter.ReadAsync();
        Assert.True(read is { Buffer.IsEmpty: true, IsCompleted: true });
    }

    /// <summary>Unread bytes of one piece are seen again with the next.</summary>
    [Fact]
    public async Task Bytes_that_are_read_again_take_no_further_turn()
    {
        var meter = new Meter(this);
        await TakeTurn();
        await meter.Settle(TakeTurn);
        for (var piece = 0; piece < 10; piece++) await Hear(meter, 1000, 0);
        Assert.Equal(1 + 10, _turns);
    }

    /// <summary>A request that is sent letter by letter and never ends.</summary>
    [Fact]
    public async Task Slow_bytes_without_a_complete_request_soon_take_turns()
    {
        var meter = new Meter(this) { TakeTurnOnTrust = TakeTurn };
        for (var piece = 0; piece < 50; piece++) await Hear(meter, 1, 1);
        Assert.Equal(0, _turns);
        for (var piece = 0; piece < 50; piece++) await Hear(meter, 1, 1);
        Assert.InRange(_turns, 10, 25);
    }

    /// <summary>Also pieces that the web socket answers by itself.</summary>
    [Fact]
    public async Task Each_piece_on_a_web_socket_takes_a_turn()
    {
        var meter = new Meter(this);
        await TakeTurn();
        await meter.Settle(TakeTurn);
        meter.IsOpenLine = true;
        for (var piece = 0; piece < 10; piece++) await Hear(meter, 6, 6);
        Assert.Equal(1 + 10, _turns);
    }

    /// <summary>A client can cut thousands of requests in the same instant, and exceptions would take most of the time.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public async Task A_connection_that_breaks_off_in_a_request_ends_without_an_exception(bool wasWaiting)
    {
        var meter = new Meter(this);
        await meter.Settle(TakeTurn);
        var coming = wasWaiting ? meter.ReadAsync() : default;
        await _line.Writer.CompleteAsync(new IOException());
        if (!wasWaiting) coming = meter.ReadAsync();
        Assert.True((await coming).IsCompleted);
        meter.AdvanceTo(default);
        Assert.True((await meter.ReadAsync()).IsCompleted);
    }

    /// <summary>A proxy closes its connections without an error.</summary>
    [Fact]
    public async Task An_unfinished_request_on_a_closed_connection_ends_without_an_exception()
    {
        var meter = new Meter(this);
        Assert.False(meter.TryEnd());
        await _line.Writer.WriteAsync(new byte[10]);
        await _line.Writer.CompleteAsync();
        meter.AdvanceTo((await meter.ReadAsync()).Buffer.Start);
        Assert.True(meter.TryEnd());
        // The server has aborted the connection.
        await _line.Reader.CompleteAsync();
        Assert.True((await meter.ReadAsync()).IsCompleted);
    }
}
