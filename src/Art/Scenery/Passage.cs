namespace Dorvane.Art.Scenery;

/// <summary>How something crosses a place, again and again. It is drawn from the left edge of its layer.</summary>
/// <param name="Length">Pixels from its front to its end.</param>
/// <param name="Speed">Pixels a second; below 0 it goes to the left.</param>
/// <param name="Start">Where its left end is when it sets out, counted from the middle of the picture.</param>
/// <param name="End">Where it goes back to the start, long out of sight.</param>
public sealed record Passage(int Length, float Speed, float Start, float End)
{
    /// <summary>So many things cross the place in turn. They are drawn side by side.</summary>
    public int Kinds { get; init; } = 1;

    /// <summary>Seconds until the next one sets out, at least and at most.</summary>
    public (float Least, float Most) Pause { get; init; }

    /// <summary>What is heard of it, and how many seconds after it has set out.</summary>
    public (string Name, float After)[] Sounds { get; init; } = [];
}
