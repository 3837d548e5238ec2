namespace Dorvane.Server.Tests;

/// <summary>A clock that only tests move. Timers still run in real time, so that a server with this clock goes on. To test waiting, use a <c>FakeTimeProvider</c>, which moves them too.</summary>
sealed class SetClock : TimeProvider
{
    DateTimeOffset _now = new(2026, 5, 4, 20, 0, 0, TimeSpan.Zero);

    public override DateTimeOffset GetUtcNow() => _now;
    public override long GetTimestamp() => _now.Ticks;
    public override long TimestampFrequency => TimeSpan.TicksPerSecond;
    public void Pass(TimeSpan time) => _now += time;
    public void Pass(double seconds) => Pass(TimeSpan.FromSeconds(seconds));
}
