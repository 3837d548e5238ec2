using Dorvane.Rules.Tables;

namespace Dorvane.Server.Arena;

/// <summary>Points of the arena: three make a star, four stars a division.</summary>
static class Ladder
{
    const int PointsForStar = 3, StarsForDivision = 4;

    public static int Division(int score) => Math.Min(MasterRankData.rankLevel.Count, 1 + score / (PointsForStar * StarsForDivision));

    /// <summary>A win is worth a star, a defeat costs a third of one.</summary>
    public static int PointsFor(bool isWon) => isWon ? PointsForStar : -1;
}
