using Dorvane.Art.Figures;

namespace Dorvane.Client.Fighters;

/// <summary>Plays the poses of a figure: loops go on, anything else returns to the idle pose by itself unless it is held.</summary>
public sealed class FigureAnimation(FigureFilm film)
{
    float _time;

    public FigureFilm Film { get; set; } = film;

    /// <summary>The same in a larger size, which takes over as its poses are drawn.</summary>
    public FigureFilm? LargeFilm { get; set; }

    public FigurePose Pose { get; private set; } = FigurePose.Idle;

    /// <summary>Stays at the end of the pose.</summary>
    public bool Holds { get; private set; }

    /// <param name="pose">What to show.</param>
    /// <param name="holds">Stay at its end.</param>
    /// <param name="delay">Seconds before its first moment moves on.</param>
    public void Play(FigurePose pose, bool holds = false, float delay = 0)
    {
        if (Pose == pose && FigureMotion.Loops(pose)) return;
        (Pose, Holds, _time) = (pose, holds, -delay);
    }

    /// <summary>Puts figures that start together out of step.</summary>
    public void Skip(float seconds) => _time += seconds;

    public void Update(float seconds)
    {
        _time += seconds;
        if (FigureMotion.Loops(Pose) || Holds || _time < Film.Seconds(Pose)) return;
        Play(FigurePose.Idle);
    }

    public FigureFrame? Frame
    {
        get
        {
            var length = Film.Seconds(Pose);
            var progress = length == 0 ? 0 : Math.Max(0, _time / length);
            progress = FigureMotion.Loops(Pose) ? progress % 1 : Math.Min(progress, .999f);
            return LargeFilm?.Find(Pose, progress) ?? Film.At(Pose, progress);
        }
    }
}
