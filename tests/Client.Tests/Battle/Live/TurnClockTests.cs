/*
 * Checks the turn clock without a battle or a relay, by feeding it time through TimeCountLimit and
 * watching its events and the time it shows. A turn runs from StartTurn to EndTurn, and what
 * happened in one turn can change the length of the next.
 */
using Dorvane.Client.Battle.Live;

namespace Dorvane.Client.Tests.Battle.Live;

public sealed class TurnClockTests
{
    /// <summary>
    /// A power of two, so adding it up thousands of times gives exact seconds.
    /// </summary>
    const float Frame = 1 / 32f;

    /// <summary>Records the events of the clock with the seconds at which they occur.</summary>
    static List<string> Wait(TurnClock clock, float seconds)
    {
        var (calls, passed) = (new List<string>(), 0f);
        clock.TimeIsUp += () =>
        {
            // The current frame isn't counted yet: an event in the frame that ends at 30 is noted
            // at 29.97, which the format rounds to 30.
            calls.Add($"{passed:0} own");
            // Ends the turn as a passing player would, so the expected lists hold a single entry
            // for it.
            clock.EndTurn();
        };
        clock.OpponentIsLate += () => calls.Add($"{passed:0} late");
        clock.NoAnswer += () => calls.Add($"{passed:0} nobody");
        for (; passed < seconds; passed += Frame) clock.TimeCountLimit(Frame);
        return calls;
    }

    /// <summary>
    /// An own turn ends after 30 seconds in both kinds of battle. An opponent is reported only
    /// between people: late at 44, and missing 5 seconds later if nobody extends the time.
    /// </summary>
    [Theory]
    [InlineData(true, true, "30 own")]
    [InlineData(true, false, "44 late", "49 nobody")]
    [InlineData(false, true, "30 own")]
    [InlineData(false, false)]
    public void Turns_time_out_and_a_missing_opponent_is_noticed(bool isBetweenPeople, bool isOwn, params string[] calls)
    {
        var clock = new TurnClock(isBetweenPeople);
        clock.StartTurn(isOwn);
        Assert.Equal(30, clock.Shown);
        Assert.Equal(calls, Wait(clock, 120));
    }

    [Fact]
    public void The_relay_can_extend_the_opponents_time()
    {
        var (clock, questions) = (new TurnClock(isBetweenPeople: true), 0);
        clock.OpponentIsLate += () =>
        {
            // The first three questions are answered, each giving 5 more seconds. The fourth, at
            // 59, isn't, so the opponent counts as gone at 64.
            if (++questions < 4) clock.WaitOn();
        };
        clock.StartTurn(isOwn: false);
        Assert.Equal(["44 late", "49 late", "54 late", "59 late", "64 nobody"], Wait(clock, 120));
    }

    [Fact]
    public void The_relay_is_asked_in_every_late_turn()
    {
        var (clock, questions) = (new TurnClock(isBetweenPeople: true), 0);
        clock.OpponentIsLate += () => questions++;
        for (var turn = 1; turn <= 2; turn++)
        {
            clock.StartTurn(isOwn: false);
            // The opponent moves before the relay has answered.
            Wait(clock, 46);
            clock.EndTurn();
            Assert.Equal(turn, questions);
        }
    }

    [Fact]
    public void A_slow_player_has_less_time_for_the_next_turn()
    {
        var clock = new TurnClock(isBetweenPeople: true);
        List<float> times = [];
        // The seconds left at the end of each turn. 5.5 keeps the next turn at 30, but 5 cuts it
        // to 20 and 0 to 10, where another 0 changes nothing. Turns ended with 6 left then give
        // back 10 each, up to 30.
        foreach (var left in (float[])[5.5f, 5, 0, 0, 6, 6, 6])
        {
            clock.StartTurn(isOwn: true);
            times.Add(clock.Shown);
            clock.TimeCountLimit(Math.Max(0, clock.Shown - left));
            clock.EndTurn();
            // A slow opponent doesn't reduce the player's own time.
            clock.StartTurn(isOwn: false);
            clock.TimeCountLimit(clock.Shown);
            clock.EndTurn();
        }
        Assert.Equal([30, 30, 20, 10, 10, 20, 30], times);
    }

    [Fact]
    public void Without_time_left_for_the_battle_even_quick_players_have_short_turns()
    {
        var clock = new TurnClock(isBetweenPeople: true);
        List<float> times = [];
        for (var turn = 0; turn < 4; turn++)
        {
            clock.StartTurn(isOwn: true);
            times.Add(clock.Shown);
            clock.EndTurn();
            // Comes after the first turn, which therefore still shows 30. The later turns end at
            // once, with their full time left, and yet shrink to 20 and then 10, the shortest.
            if (turn == 0) clock.UseUp();
        }
        Assert.Equal([30, 20, 10, 10], times);
    }
}
