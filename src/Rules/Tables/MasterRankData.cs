using Dorvane.Rules.Records;
using Dorvane.Rules.Time;

namespace Dorvane.Rules.Tables;

/// <summary>One division of the arena.</summary>
public sealed record RankLevel(int rankLevel, string rankName, int rankTier, int winConst, int loseConst)
{
    /// <summary>The tokens that a victory brings.</summary>
    public int Tokens => winConst + 1;

    /// <summary>The shield points that a defeat takes.</summary>
    public int ShieldOfDefeat => PVP.FullShield / loseConst;

    public string rankSprite => "Rank/Icon/" + rankName.Split(' ')[0].ToUpperInvariant();
}

/// <summary>The divisions of the arena, from the lowest to the highest.</summary>
public static class MasterRankData
{
    public static IReadOnlyList<RankLevel> rankLevel { get; } =
        [.. GameData.Rows("ranks.tsv").Select((row, index) => new RankLevel(index + 1, row["name"], row.Int("tier"), row.Int("win"), row.Int("lose")))];

    /// <summary>The division with this number, from 1. An unknown number gives the lowest.</summary>
    public static RankLevel GetRank(int division) => rankLevel[division >= 1 && division <= rankLevel.Count ? division - 1 : 0];

    public const int PointsOfStar = 3;

    const int PointsOfDivision = 4 * PointsOfStar;

    /// <summary>The stars of a score within its division, 0 to 3. The last division has no next one, so all its stars stay.</summary>
    public static int GetStar(int score) => Math.Min(3, (score - (GetDivision(score) - 1) * PointsOfDivision) / PointsOfStar);

    /// <summary>The division that a score has reached, counted from 1. Three points make a star, and four stars lead on to the next.</summary>
    public static int GetDivision(int score) => Math.Min(rankLevel.Count, 1 + score / PointsOfDivision);

    const string Bots = "STG_AIPVP";

    static (int First, int Last) BotsOf(int rankTier) => rankTier switch { 1 => (1, 6), 2 => (7, 12), 3 => (12, 18), _ => (25, 30) };

    /// <summary>Draws a bot team for a tier.</summary>
    public static string GetRandomStage(int rankTier, Dice dice) => Bots + dice.Next(BotsOf(rankTier).First, BotsOf(rankTier).Last + 1);

    /// <summary>True if this bot team can be drawn for the tier.</summary>
    public static bool IsStageOf(int rankTier, string stage) => BotsOf(rankTier) is var (first, last) && Enumerable.Range(first, last - first + 1).Any(number => stage == Bots + number);

    /// <summary>The bot teams of the first tier in which nobody shields and heals himself. The others can last much longer.</summary>
    public static bool IsQuick(string stage) => stage is Bots + "2" or Bots + "6";

    /// <summary>The tier of a bot team.</summary>
    public static int GetRankByStageIndex(int index) => index switch { <= 6 => 1, <= 12 => 2, <= 18 => 3, _ => 4 };
}
