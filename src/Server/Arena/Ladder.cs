namespace Dorvane.Server.Arena;

/// <summary>What a battle in the arena is worth.</summary>
static class Ladder
{
    const int PointsForStar = 3;

    /// <summary>A win is worth a star, a defeat costs a third of one.</summary>
    public static int PointsFor(bool isWon) => isWon ? PointsForStar : -1;
}
