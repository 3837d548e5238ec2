using Dorvane.Art.Figures;

namespace Dorvane.Client.Fighters;

/// <summary>Plays the poses of a figure: loops go on, anything else returns to the idle pose by itself unless it is held.</summary>
public sealed class FigureAnimation(FigureFilm film)
{
    /// <summary>Keeps a blow that lands, and one that is about to, clearly apart.</summary>
    const float Margin = .005f;

    float _time, _start;

    public FigureFilm Film { get; set; } = film;

    /// <summary>The same in a larger size or with empty hands, which takes over as its poses are drawn.</summary>
    public FigureFilm? OtherFilm { get; set; }

    public FigurePose Pose { get; private set; } = FigurePose.Idle;

    /// <summary>How the figure stands when it does nothing else.</summary>
    public FigurePose Rest
    {
        get;
        set
        {
            var stands = Pose == field;
            field = value;
            if (stands) Play(value);
        }
    } = FigurePose.Idle;

    /// <summary>Stays at the end of the pose.</summary>
    public bool Holds { get; private set; }

    /// <summary>A blow is on its way and has not landed.</summary>
    public bool IsStriking { get; private set; }

    /// <summary>How far the pose is, from 0 to 1.</summary>
    public float Progress
    {
        get
        {
            var length = Film.Seconds(Pose);
            if (length == 0) return 0;
            var flight = FigureMotion.Flight * length;
            // Whatever time there is goes into drawing back. The flight is always as fast.
            if (IsStriking && _time < flight) return FigureMotion.Flight * (_time - _start) / (flight - _start);
            var progress = Math.Max(0, _time / length);
            return FigureMotion.Loops(Pose) ? progress % 1 : Math.Min(progress, .999f);
        }
    }

    public FigureFrame? Frame => OtherFilm?.Find(Pose, Progress) ?? Film.At(Pose, Progress);

    /// <param name="pose">What to show. Idle is whatever the figure does at rest.</param>
    /// <param name="holds">Stay at its end.</param>
    public void Play(FigurePose pose, bool holds = false)
    {
        if (pose == FigurePose.Idle) pose = Rest;
        if (Pose == pose && FigureMotion.Loops(pose)) return;
        (Pose, Holds, _time, IsStriking) = (pose, holds, 0, false);
    }

    /// <summary>Draws back for a blow that lands after so many seconds. It waits for <see cref="Land"/> just before it does.</summary>
    public void Strike(FigurePose pose, float seconds)
    {
        // Whoever has drawn back for it already goes on from there.
        var drawn = IsStriking && Pose == pose ? Progress / FigureMotion.Flight : 0;
        (Pose, Holds, IsStriking) = (pose, false, true);
        _time = _start = FigureMotion.Hit * Film.Seconds(pose) - seconds;
        if (drawn is > 0 and < 1) _start = (_time - drawn * FigureMotion.Flight * Film.Seconds(pose)) / (1 - drawn);
    }

    /// <summary>The blow is there, in this very moment.</summary>
    public void Land()
    {
        if (!IsStriking) return;
        (_time, IsStriking) = ((FigureMotion.Hit + Margin) * Film.Seconds(Pose), false);
    }

    /// <summary>Puts figures that start together out of step.</summary>
    public void Skip(float seconds) => _time += seconds;

    public void Update(float seconds)
    {
        _time += seconds;
        if (IsStriking) _time = Math.Min(_time, (FigureMotion.Hit - Margin) * Film.Seconds(Pose));
        if (FigureMotion.Loops(Pose) || Holds || _time < Film.Seconds(Pose)) return;
        Play(FigurePose.Idle);
    }
}
