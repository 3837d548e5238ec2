/*
 * Shows how Clock runs routines, which are iterators that yield the time to wait before their next
 * step. Steps writes to the log whenever it is resumed, so a test starts routines, advances the
 * clock by hand and reads from the log what ran and in which order. The test framework creates a
 * new instance for each test, so clock and log start empty.
 */
using Dorvane.Rules.Time;

namespace Dorvane.Rules.Tests.Time;

public class ClockTests
{
    readonly Clock _clock = new();
    readonly List<string> _log = [];

    IEnumerator<float> Steps(string name, params float[] waits)
    {
        _log.Add($"{name} starts");
        foreach (var wait in waits)
        {
            yield return wait;
            _log.Add($"{name} after {wait}");
        }
    }

    [Fact]
    public void The_first_step_runs_inside_the_call_and_waits_follow_the_time_scale()
    {
        _clock.Start(this, Steps("a", 1, 0));
        Assert.Equal(["a starts"], _log);

        // At scale 2, .4 counts as .8 and falls short of the wait of 1. At scale 0 nothing counts,
        // and the last .2 brings the sum to 1.2.
        _clock.Scale = 2;
        _clock.Advance(.4f);
        Assert.Single(_log);
        _clock.Scale = 0;
        _clock.Advance(100);
        Assert.Single(_log);
        _clock.Scale = 2;
        _clock.Advance(.2f);
        Assert.Equal(["a starts", "a after 1"], _log);
        _clock.Advance(.01f);
        Assert.Equal(["a starts", "a after 1", "a after 0"], _log);
        Assert.Equal(0, _clock.Running);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_routine_that_stops_its_owner_ends_after_the_current_step(bool atOnce)
    {
        IEnumerator<float> StopsAll()
        {
            // Without this wait, Stop is called while Start is still running the first step.
            if (!atOnce) yield return 0;
            _clock.Stop(this);
            _log.Add("still here");
            yield return 0;
            _log.Add("never");
        }

        _clock.Start("somebody else", Steps("other", 0, 0));
        _clock.Start(this, StopsAll());
        for (var i = 0; i < 5; i++) _clock.Advance(.1f);
        Assert.Single(_log, "still here");
        Assert.Equal(["other starts", "other after 0", "other after 0"], _log.Where(line => line != "still here"));
    }

    [Fact]
    public void A_step_that_throws_ends_only_its_own_routine()
    {
        static IEnumerator<float> Throws()
        {
            yield return 0;
            throw new InvalidOperationException();
        }

        _clock.Start(this, Throws());
        _clock.Start(this, Steps("b", 0));
        // The exception comes out of Advance, yet the next call must still finish "b".
        Assert.Throws<InvalidOperationException>(() => _clock.Advance(.1f));
        _clock.Advance(.1f);
        Assert.Contains("b after 0", _log);
        Assert.Equal(0, _clock.Running);
    }
}
