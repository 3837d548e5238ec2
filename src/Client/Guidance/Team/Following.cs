using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>The next quest for which somebody rare joins after a few recruits. So recruits whom the team doesn't need are worth something too.</summary>
static class Following
{
    /// <summary>"2 more recruits bring an epic fighter, too", which can't be meant for whoever has just come. Empty if nobody follows.</summary>
    public static string Tell(GameHost game)
    {
        if (Find(game) is not { } quest) return "";
        if (quest.is_completed) return $"You've recruited enough: {EventPrize.Tell(quest)} waits in the lobby!";
        var left = quest.total_sub_task - quest.completed_sub_tasks;
        return $"{Phrases.Count(left, "more recruit brings", "more recruits bring")} {EventPrize.Tell(quest)}, too";
    }

    public static bool IsWaiting(GameHost game) => Find(game) is { is_completed: true };

    static Quest? Find(GameHost game) => (game.Session.userQuests ?? [])
        .Where(static quest => quest is { mission_type: Mission.Recruit, is_rewards_claimed: false }).MinBy(static quest => quest.total_sub_task);
}
