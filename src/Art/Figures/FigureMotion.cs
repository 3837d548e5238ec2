namespace Dorvane.Art.Figures;

/// <summary>The duration of the poses, and the frames that are drawn of them.</summary>
public static class FigureMotion
{
    /// <summary>The phases of an attack, from 0 to 1: the swing starts, it lands, and the arm returns.</summary>
    public const float Flight = .26f, Hit = .42f, Return = .62f;

    /// <summary>The duration of an attack, and the time until it lands.</summary>
    public const float BlowSeconds = .5f, HitSeconds = Hit * BlowSeconds;

    /// <summary>Attacks have most of their frames during the swing, where the movement is largest.</summary>
    static readonly float[] Blow = [0, .09f, .19f, .3f, .36f, Hit, .48f, Return, .74f, .88f];

    static readonly float[] Still = [0], Loop = Evenly(12), Short = Evenly(8);

    public static bool Loops(FigurePose pose) => pose is FigurePose.Idle or FigurePose.Walk or FigurePose.Ready or FigurePose.Tired or FigurePose.Cheer;

    /// <summary>A pose that draws back, and lands at <see cref="Hit"/>. A spell moves like a blow.</summary>
    public static bool IsBlow(FigurePose pose) => pose is FigurePose.AtkLight or FigurePose.AtkMid or FigurePose.AtkHard or FigurePose.Cast;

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

    /// <summary>The times of a pose that have a picture, from 0 to 1. Each is shown until the next.</summary>
    public static ReadOnlySpan<float> Moments(FigurePose pose) =>
        IsBlow(pose) ? Blow
        : pose is FigurePose.Idle or FigurePose.Walk ? Loop
        : pose is FigurePose.OneFrameIdle or FigurePose.Beaten ? Still
        : Short;

    static float[] Evenly(int count) => [.. Enumerable.Range(0, count).Select(moment => moment / (float)count)];
}
