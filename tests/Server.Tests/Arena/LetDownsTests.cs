/*
 * Checks how long LetDowns holds back a player who has left others, and that this is forgotten
 * with time. The fake clock lets forty minutes pass at once.
 */
using Dorvane.Server.Arena.Relay;
using Microsoft.Extensions.Time.Testing;

namespace Dorvane.Server.Tests.Arena;

public sealed class LetDownsTests
{
    readonly FakeTimeProvider _time = new();
    readonly LetDowns _letDowns;
    readonly RelayClient _one = Come(1), _spoiler = Come(2);

    public LetDownsTests() => _letDowns = new(_time);

    static RelayClient Come(int user) => new(user, new([10, 0, 0, (byte)user]), static _ => { }, null, "");

    /// <summary>The game searches for eight seconds.</summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(2, 3)]
    [InlineData(3, 6)]
    [InlineData(4, 9)]
    [InlineData(400, 9)]
    public void The_more_often_a_player_leaves_the_later_others_meet_him(int times, int seconds)
    {
        // The first time is free and each further one adds three seconds, up to nine: three times
        // give 6, and 400 still give 9.
        for (var time = 0; time < times; time++) _letDowns.Add(_spoiler, _one);
        Assert.Equal((0, seconds), (_letDowns.ReserveOf(_one).TotalSeconds, _letDowns.ReserveOf(_spoiler).TotalSeconds));
        _time.Advance(TimeSpan.FromMinutes(40));
        Assert.Equal(0, _letDowns.ReserveOf(_spoiler).TotalSeconds);
    }
}
