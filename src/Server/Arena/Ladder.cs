using Dorvane.Rules.Tables;

namespace Dorvane.Server.Arena;

/// <summary>What a battle in the arena is worth, by the player's rank.</summary>
static class Ladder
{
    const int ShieldOfVictory = 450;

    /// <summary>A victory brings a star. The shield absorbs as many defeats as the rank allows, and each further one costs a star.</summary>
    public static (int Score, int Shield) After(bool isWon, int score, int shield)
    {
        if (isWon) return (score + MasterRankData.PointsOfStar, Math.Min(PVP.FullShield, shield + ShieldOfVictory));
        var blow = RankOf(score).ShieldOfDefeat;
        return shield >= blow ? (score, shield - blow) : (Math.Max(0, score - MasterRankData.PointsOfStar), shield);
    }

    /// <param name="score">The score before the battle.</param>
    public static Reward PayForVictory(int score)
    {
        var rank = RankOf(score);
        return new() { qel = 20 * rank.winConst, grit = 10 + 7 * rank.winConst, dv = rank.rankTier, rewards_point = rank.Tokens, user_exp = 20 };
    }

    static RankLevel RankOf(int score) => MasterRankData.GetRank(MasterRankData.GetDivision(score));
}
