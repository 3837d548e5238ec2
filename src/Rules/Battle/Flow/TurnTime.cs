namespace Dorvane.Rules.Battle;

/// <summary>How many seconds a turn between two people may take. Who is slow has less for the next one.</summary>
public static class TurnTime
{
    public const int Normal = 35;

    const int Shortest = 15, Change = 10;

    /// <param name="last">What the same player had for its last turn.</param>
    public static float Next(float last, bool wasSlow) => wasSlow ? Math.Max(Shortest, last - Change) : Math.Min(Normal, last + Change);
}
