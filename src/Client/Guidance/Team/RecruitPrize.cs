using Dorvane.Rules.Records;

namespace Dorvane.Client.Guidance;

/// <summary>The next quest that rewards a number of recruits with a rare fighter. So even recruits that the team doesn't need are worth something.</summary>
static class RecruitPrize
{
    /// <summary>"2 more recruits bring an epic fighter, too". Empty if there is no such quest.</summary>
    public static string Tell(GameHost game)
    {
        if (Find(game) is not { } quest) return "";
        if (quest.is_completed) return $"You've recruited enough: {EventPrize.Tell(quest)} waits in the lobby!";
        var left = quest.total_sub_task - quest.completed_sub_tasks;
        return $"{Phrases.Count(left, "more recruit brings", "more recruits bring")} {EventPrize.Tell(quest)}, too";
    }

    /// <summary>The same in a few capitals for a small sign, "AN EPIC FIGHTER" or "2 FOR A RARE FIGHTER". Empty unless the player can pay for all these recruits.</summary>
    public static string Call(GameHost game)
    {
        if (Find(game) is not { is_completed: false } quest) return "";
        var left = quest.total_sub_task - quest.completed_sub_tasks;
        return !Recruits.CanPay(game, left) ? "" : (left == 1 ? EventPrize.Tell(quest) : $"{left} for {EventPrize.Tell(quest)}").ToUpperInvariant();
    }

    public static bool IsWaiting(GameHost game) => Find(game) is { is_completed: true };

    static Quest? Find(GameHost game) => (game.Session.userQuests ?? [])
        .Where(static quest => quest is { mission_type: Mission.Recruit, is_rewards_claimed: false }).MinBy(static quest => quest.total_sub_task);
}
