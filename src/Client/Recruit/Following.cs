using Dorvane.Client.Pve;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Recruit;

/// <summary>The next quest for which somebody rare joins after a few recruits. So recruits whom the team doesn't need are worth something too.</summary>
static class Following
{
    /// <summary>Null once all are done.</summary>
    static Quest? Next(GameHost game) => game.Session.userQuests?
        .Where(static quest => quest is { mission_type: Mission.Recruit, is_rewards_claimed: false }).MinBy(static quest => quest.total_sub_task);

    /// <summary>"2 more recruits bring an epic fighter, too", which can't be meant for whoever has just come. Empty if nobody follows.</summary>
    public static string Tell(GameHost game)
    {
        if (Next(game) is not { } quest) return "";
        if (quest.is_completed) return $"You've recruited enough: {EventPrize.Tell(quest)} joins you!";
        var left = quest.total_sub_task - quest.completed_sub_tasks;
        return $"{Phrases.Count(left, "more recruit brings", "more recruits bring")} {EventPrize.Tell(quest)}, too";
    }

    /// <summary>Lets in whoever waits. Null if nobody does.</summary>
    public static Button? MakeButton(GameHost game, int width, int height)
    {
        if (Next(game) is not { is_completed: true } quest) return null;
        var button = game.Ui.Button(game.Ui.Text($"MEET {EventPrize.Tell(quest).ToUpperInvariant()}", TextStyles.Button with { Size = 34 }),
            () => GachaController.Welcome(game, quest, scene => game.SceneChanger.LoadScene(scene)), ButtonRole.Primary).Sized(width, height);
        button.Id = "MEET";
        return button;
    }
}
