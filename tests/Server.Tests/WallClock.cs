namespace Dorvane.Server.Tests;

/// <summary>Shows a date that can be set. The time that passes is measured apart from that, as on a real computer.</summary>
sealed class WallClock : TimeProvider
{
    public DateTimeOffset Date { get; set; } = new(2026, 5, 4, 20, 0, 0, TimeSpan.Zero);
    public override DateTimeOffset GetUtcNow() => Date;
}
