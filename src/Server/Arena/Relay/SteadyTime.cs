namespace Dorvane.Server.Arena.Relay;

/// <summary>The server's time for live battles. It goes on evenly when the computer's clock is put right: otherwise everybody's turn would be over at once, or last for hours.</summary>
sealed class SteadyTime(TimeProvider time) : TimeProvider
{
    readonly DateTimeOffset _start = time.GetUtcNow();
    readonly long _began = time.GetTimestamp();

    public override DateTimeOffset GetUtcNow() => _start + time.GetElapsedTime(_began);
    public override long GetTimestamp() => time.GetTimestamp();
    public override long TimestampFrequency => time.TimestampFrequency;
    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) => time.CreateTimer(callback, state, dueTime, period);
}
