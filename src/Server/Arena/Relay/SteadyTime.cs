namespace Dorvane.Server.Arena.Relay;

/// <summary>The server's time for live battles. It doesn't jump when the computer's clock is put right. Otherwise all turns would end at once, or last for hours.</summary>
sealed class SteadyTime(TimeProvider time) : TimeProvider
{
    readonly DateTimeOffset _start = time.GetUtcNow();
    readonly long _began = time.GetTimestamp();

    public override DateTimeOffset GetUtcNow() => _start + time.GetElapsedTime(_began);
    public override long GetTimestamp() => time.GetTimestamp();
    public override long TimestampFrequency => time.TimestampFrequency;
    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) => time.CreateTimer(callback, state, dueTime, period);
}
