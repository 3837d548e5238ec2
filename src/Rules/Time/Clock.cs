namespace Dorvane.Rules.Time;

/// <summary>
/// Game time, which the window advances by frame time and a test by fixed steps.
/// It also runs timed routines: iterators that yield the seconds to wait, where 0 means the next frame.
/// </summary>
public sealed class Clock
{
    readonly List<Routine> _routines = [];

    /// <summary>The speed of time: 0 stands still, 1 is normal, 2 is double speed. Routines wait in scaled time.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>Scaled seconds since the clock was made.</summary>
    public double Now { get; private set; }

    /// <summary>Scaled seconds that the last frame took.</summary>
    public float Delta { get; private set; }

    public int Running => _routines.Count;

    /// <summary>
    /// Starts a routine that ends with its owner. Its first step runs at once, inside this call,
    /// so that the caller already sees what it changed.
    /// </summary>
    public Routine Start(object owner, IEnumerator<float> steps)
    {
        var routine = new Routine(owner, steps);
        // Added before its first step, because that step can stop all routines of the owner.
        _routines.Add(routine);
        Step(routine);
        return routine;
    }

    /// <summary>Runs an action after this many scaled seconds, unless the owner's routines are stopped before.</summary>
    public Routine After(object owner, float seconds, Action action)
    {
        return Start(owner, Wait());

        IEnumerator<float> Wait()
        {
            yield return seconds;
            action();
        }
    }

    /// <summary>Ends all routines of an owner. A step that is running right now still finishes.</summary>
    public void Stop(object owner)
    {
        foreach (var routine in _routines)
            if (ReferenceEquals(routine.Owner, owner)) routine.Ended = true;
    }

    public void StopAll()
    {
        foreach (var routine in _routines) routine.Ended = true;
    }

    /// <summary>Advances by this many real seconds, and runs all routines that are due in the order in which they were started.</summary>
    public void Advance(float seconds)
    {
        Delta = seconds * Scale;
        Now += Delta;
        // Routines started during this loop have already run their first step, so they wait for the next frame.
        var count = _routines.Count;
        if (Scale > 0)
            for (var i = 0; i < count; i++)
            {
                var routine = _routines[i];
                if (!routine.Ended && routine.Due <= Now) Step(routine);
            }
        _routines.RemoveAll(static routine => routine.Ended);
    }

    void Step(Routine routine)
    {
        var goesOn = false;
        try
        {
            goesOn = routine.Steps.MoveNext();
        }
        finally
        {
            if (!goesOn) routine.Ended = true;
        }
        if (goesOn) routine.Due = Now + routine.Steps.Current;
    }
}

/// <summary>A timed routine on a <see cref="Clock"/>.</summary>
public sealed class Routine
{
    internal Routine(object owner, IEnumerator<float> steps) => (Owner, Steps) = (owner, steps);

    internal object Owner { get; }
    internal IEnumerator<float> Steps { get; }
    internal double Due { get; set; }

    public bool Ended { get; internal set; }

    public void Stop() => Ended = true;
}
