using Dorvane.Client.Guidance;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Arena;

/// <summary>What the player gets for the next victories in the arena.</summary>
static class ArenaOutlook
{
    /// <summary>The number of victories that lead from one rank to the next.</summary>
    const int Stars = 4;

    /// <summary>"2 victories: Gold I brings an epic fighter". Empty in the highest rank.</summary>
    public static string Tell(GameHost game)
    {
        var score = game.Session.userStatus?.pvp.pvp_score ?? 0;
        var division = MasterRankData.GetDivision(score);
        if (division == MasterRankData.rankLevel.Count) return "";
        var (rank, next) = (MasterRankData.GetRank(division), MasterRankData.GetRank(division + 1));
        // Only some ranks pay more than the one before.
        var prize = game.Session.userQuests?.Find(quest => quest is { mission_type: Mission.Rank, is_completed: false } && quest.total_sub_task == division + 1) is { } quest ? $"brings {EventPrize.Tell(quest)}"
            : next.Tokens > rank.Tokens ? $"pays {next.Tokens} tokens a victory" : "is your next rank";
        return $"{Phrases.Count(Stars - MasterRankData.GetStar(score), "victory", "victories")}: <color=gold>{next.rankName}</color> {prize}";
    }
}
