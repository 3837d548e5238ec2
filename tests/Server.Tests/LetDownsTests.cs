/*
 * Checks how long LetDowns holds one player back from another's search, given who was blamed for
 * earlier battles. AddBattle records a battle and ReserveOf(seeker, other) gives the wait. Time
 * moves only when a test advances it.
 */
using System.Net;
using Dorvane.Server.Arena.Relay;
using Microsoft.Extensions.Time.Testing;

namespace Dorvane.Server.Tests;

public sealed class LetDownsTests
{
    readonly FakeTimeProvider _time = new();
    readonly LetDowns _letDowns;
    readonly RelayClient _one = Come(1), _two = Come(2), _spoiler = Come(3);

    public LetDownsTests() => _letDowns = new(_time);

    static RelayClient Come(int user) => new(user, new([10, 0, 0, (byte)user]), static _ => { }, null, "");

    /// <summary>The game searches for eight seconds.</summary>
    [Theory]
    [InlineData(1, 0)]
    [InlineData(2, 3)]
    [InlineData(3, 6)]
    [InlineData(4, 9)]
    public void The_more_often_a_player_leaves_the_later_others_meet_him(int times, int seconds)
    {
        // Each battle has a different opponent. The wait is three seconds for each let-down after
        // the first, so the fourth makes nine, longer than the search.
        for (byte other = 0; other < times; other++) _letDowns.AddBattle(Come(10 + other), _spoiler, blamed: _spoiler);
        Assert.Equal(seconds, _letDowns.ReserveOf(_one, _spoiler).TotalSeconds);
        Assert.Equal(0, _letDowns.ReserveOf(_spoiler, _one).TotalSeconds);
        _time.Advance(TimeSpan.FromMinutes(40));
        Assert.Equal(0, _letDowns.ReserveOf(_one, _spoiler).TotalSeconds);
    }

    /// <summary>Somebody could bring a new account for each battle.</summary>
    [Fact]
    public void Who_was_left_first_searches_for_players_who_have_fought()
    {
        _letDowns.AddBattle(_two, _spoiler, blamed: null);
        for (byte other = 0; other < 5; other++) _letDowns.AddBattle(_one, Come(10 + other), blamed: Come(10 + other));
        Assert.Equal(0, _letDowns.ReserveOf(_one, _two).TotalSeconds);
        // A new player is still met before the search is over.
        Assert.InRange(_letDowns.ReserveOf(_one, Come(4)).TotalSeconds, 1, 7);
        // One blame is enough here, though it costs nothing in the test above: there the searching
        // player hadn't been left himself.
        _letDowns.AddBattle(_two, _spoiler, blamed: _spoiler);
        Assert.NotEqual(0, _letDowns.ReserveOf(_one, _spoiler).TotalSeconds);
    }
}
