namespace Dorvane.Rules.Battle;

/// <summary>How many seconds a turn in a live battle may take. A slow player has less for the next one.</summary>
public static class TurnTime
{
    public const int Normal = 35;

    const int Shortest = 15, Change = 10;

    /// <param name="last">The time that the same player had for the last turn.</param>
    public static float Next(float last, bool wasSlow) => wasSlow ? Math.Max(Shortest, last - Change) : Math.Min(Normal, last + Change);
}
