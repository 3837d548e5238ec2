namespace Dorvane.Art.Scenery;

/// <summary>How something repeatedly crosses a place. It is drawn at the left edge of its layer.</summary>
/// <param name="Length">Its length in pixels.</param>
/// <param name="Speed">In pixels per second. Negative values move to the left.</param>
/// <param name="Start">The initial position of its left end, relative to the middle of the picture.</param>
/// <param name="End">The position, far outside the view, at which it returns to the start.</param>
public sealed record Passage(int Length, float Speed, float Start, float End)
{
    /// <summary>How many different things take turns. They are drawn side by side.</summary>
    public int Kinds { get; init; } = 1;

    /// <summary>The shortest and the longest pause in seconds before the next one.</summary>
    public (float Least, float Most) Pause { get; init; }

    /// <summary>Its sounds, with the seconds after its start.</summary>
    public (string Name, float After)[] Sounds { get; init; } = [];
}
