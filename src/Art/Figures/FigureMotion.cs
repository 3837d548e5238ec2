namespace Dorvane.Art.Figures;

/// <summary>How long the poses take and how many pictures show them smoothly.</summary>
public static class FigureMotion
{
    /// <summary>The moment of an attack, from 0 to 1, at which it lands.</summary>
    public const float Hit = .42f;

    public static bool Loops(FigurePose pose) => pose is FigurePose.Idle or FigurePose.Walk;

    public static float Seconds(FigurePose pose) => pose switch
    {
        FigurePose.Idle => 1.1f,
        FigurePose.Walk => .72f,
        FigurePose.Taunt => 1.2f,
        FigurePose.OneFrameIdle => 0,
        _ => .5f,
    };

    public static int Frames(FigurePose pose) => pose switch { FigurePose.Idle or FigurePose.Walk => 12, FigurePose.OneFrameIdle => 1, _ => 8 };
}
