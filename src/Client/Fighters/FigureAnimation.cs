using Dorvane.Art.Figures;

namespace Dorvane.Client.Fighters;

/// <summary>Plays the poses of a figure. Some poses loop; the others return to the idle pose when they end, unless they are held.</summary>
public sealed class FigureAnimation(FigureFilm film)
{
    /// <summary>How far before the hit a blow waits, and how far after the hit it continues.</summary>
    const float Margin = .005f;

    float _time, _start, _held;

    public FigureFilm Film { get; set; } = film;

    /// <summary>The same figure in a larger size or with empty hands. Its poses replace those of <see cref="Film"/> as soon as they are drawn.</summary>
    public FigureFilm? OtherFilm { get; set; }

    public FigurePose Pose { get; private set; } = FigurePose.Idle;

    /// <summary>The pose that the figure takes when it does nothing else.</summary>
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

    /// <summary>Whether the figure stays at the end of the pose.</summary>
    public bool Holds { get; private set; }

    /// <summary>Whether a blow has started and hasn't landed yet.</summary>
    public bool IsStriking { get; private set; }

    /// <summary>The progress of the pose, from 0 to 1.</summary>
    public float Progress
    {
        get
        {
            var length = Film.Seconds(Pose);
            if (length == 0) return 0;
            var flight = FigureMotion.Flight * length;
            // Drawing back fills the time until the blow. It is fast at first, so that the raised arm is seen. The swing itself always has the same speed.
            if (IsStriking && _time < flight) return FigureMotion.Flight * Ease.Out(Drawn);
            var progress = Math.Max(0, _time / length);
            return FigureMotion.Loops(Pose) ? progress % 1 : Math.Min(progress, .999f);
        }
    }

    /// <summary>How much of the time before the swing has passed, from 0 to 1.</summary>
    float Drawn => Math.Clamp((_time - _start) / (FigureMotion.Flight * Film.Seconds(Pose) - _start), 0, 1);

    public FigureFrame? Frame => OtherFilm?.Find(Pose, Progress) ?? Film.At(Pose, Progress);

    /// <param name="pose">The pose to show. Idle stands for <see cref="Rest"/>.</param>
    /// <param name="holds">Whether to stay at its end.</param>
    public void Play(FigurePose pose, bool holds = false)
    {
        if (pose == FigurePose.Idle) pose = Rest;
        if (Pose == pose && FigureMotion.Loops(pose)) return;
        (Pose, Holds, _time, _held, IsStriking) = (pose, holds, 0, 0, false);
    }

    /// <summary>Starts a blow that lands after this many seconds. Just before the hit it waits for <see cref="Land"/>.</summary>
    public void Strike(FigurePose pose, float seconds)
    {
        // A figure that is already drawing back for this blow continues from there.
        var drawn = IsStriking && Pose == pose ? Drawn : 0;
        (Pose, Holds, _held, IsStriking) = (pose, false, 0, true);
        _time = _start = FigureMotion.Hit * Film.Seconds(pose) - seconds;
        if (drawn is > 0 and < 1) _start = (_time - drawn * FigureMotion.Flight * Film.Seconds(pose)) / (1 - drawn);
    }

    /// <summary>Lets the blow land now.</summary>
    public void Land()
    {
        if (!IsStriking) return;
        (_time, IsStriking) = ((FigureMotion.Hit + Margin) * Film.Seconds(Pose), false);
    }

    /// <summary>Stays as it is for so many seconds, because a blow holds on to its target.</summary>
    public void Linger(float seconds) => _held = seconds;

    /// <summary>Moves the pose on, so that figures that start together aren't in step.</summary>
    public void Skip(float seconds) => _time += seconds;

    public void Update(float seconds)
    {
        if (_held > 0)
        {
            _held -= seconds;
            return;
        }
        _time += seconds;
        if (IsStriking) _time = Math.Min(_time, (FigureMotion.Hit - Margin) * Film.Seconds(Pose));
        if (FigureMotion.Loops(Pose) || Holds || _time < Film.Seconds(Pose)) return;
        Play(FigurePose.Idle);
    }
}
