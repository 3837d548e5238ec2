namespace Dorvane.Art.Figures;

/// <summary>How long the poses take and which of their moments are drawn.</summary>
public static class FigureMotion
{
    /// <summary>The moments of an attack, from 0 to 1: it has drawn back and flies, it lands, and the arm comes back.</summary>
    public const float Flight = .26f, Hit = .42f, Return = .62f;

    /// <summary>How long an attack takes, and until it lands.</summary>
    public const float BlowSeconds = .5f, HitSeconds = Hit * BlowSeconds;

    /// <summary>A blow is drawn closely while it flies: there it goes furthest.</summary>
    static readonly float[] Blow = [0, .09f, .19f, .3f, .36f, Hit, .48f, Return, .74f, .88f];

    static readonly float[] Still = [0], Loop = Evenly(12), Short = Evenly(8);

    public static bool Loops(FigurePose pose) => pose is FigurePose.Idle or FigurePose.Walk or FigurePose.Ready or FigurePose.Tired or FigurePose.Cheer;

    public static bool IsBlow(FigurePose pose) => pose is FigurePose.AtkLight or FigurePose.AtkMid or FigurePose.AtkHard;

    public static float Seconds(FigurePose pose) => pose switch
    {
        FigurePose.Idle => 1.1f,
        FigurePose.Walk => .72f,
        FigurePose.Taunt => 1.2f,
        FigurePose.Ready => .6f,
        FigurePose.Tired => .9f,
        FigurePose.Cheer => .56f,
        FigurePose.OneFrameIdle or FigurePose.Beaten => 0,
        _ => BlowSeconds,
    };

    /// <summary>The moments of a pose that have a picture, from 0 to 1. Each is seen until the next.</summary>
    public static ReadOnlySpan<float> Moments(FigurePose pose) =>
        IsBlow(pose) ? Blow : pose is FigurePose.Idle or FigurePose.Walk ? Loop : pose is FigurePose.OneFrameIdle or FigurePose.Beaten ? Still : Short;

    static float[] Evenly(int count) => [.. Enumerable.Range(0, count).Select(moment => moment / (float)count)];
}
