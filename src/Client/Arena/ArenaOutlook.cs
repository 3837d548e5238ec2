using Dorvane.Client.Pve;
using Dorvane.Rules.Records;
using DV;

namespace Dorvane.Client.Arena;

/// <summary>What the next victories in the arena are good for: the next rank, and after the last one the arena's quests.</summary>
sealed class ArenaOutlook : HorizontalStackPanel
{
    const int IconSize = 40;

    public ArenaOutlook(GameHost game)
    {
        // It keeps its place until the words are there. A victory may just have finished a quest.
        (Spacing, Height) = (12, IconSize);
        _ = UseCase.Init(game.Scenes.Current?.Left ?? default).withAction(game.Backend.Quests.GetQuest).withSuccessAction(() =>
        {
            var (icon, words) = Find(game);
            if (words.Length > 0) this.With(game.Ui.IconImage(icon, IconSize).Middle(), game.Ui.Text(words, TextStyles.Small).Middle());
        }).excute();
    }

    static (string Icon, string Words) Find(GameHost game)
    {
        // A new rank can bring one.
        if (game.Session.userQuests?.Find(static quest => quest.IsFighterWaiting) is { } won) return ("ui/recruit", $"<color=gold>{EventPrize.Tell(won)}</color> waits in the lobby");
        if (TellRank(game) is { Length: > 0 } rank) return ("ui/star", rank);
        if (FindQuests(game) is not var (missing, rewards)) return ("", "");
        return ("ui/quest", missing == 0 ? $"{rewards} wait in QUESTS" : $"{Phrases.Count(missing, "victory", "victories")}: {rewards}");
    }

    /// <summary>"2 victories: Gold I brings an epic fighter". Empty in the highest rank.</summary>
    public static string TellRank(GameHost game) => Goal.OfArena(game) is { Left.Length: > 0 } next ? $"{next.Left}: <color=gold>{next.Name}</color> {next.Text}" : "";

    /// <summary>What the quests of the day and the week bring that the next victories finish first, or that are done and wait. Null if there are none.</summary>
    public static (int Victories, string Rewards)? FindQuests(GameHost game)
    {
        var open = (game.Session.userQuests ?? []).Where(static quest => quest is { is_rewards_claimed: false, quest_id: Quest.StartArena or Quest.WinArena or Quest.StartArenaWeekly or Quest.WinArenaWeekly });
        var next = open.GroupBy(static quest => quest.is_completed ? 0 : quest.total_sub_task - quest.completed_sub_tasks).MinBy(static near => near.Key);
        if (next is null) return null;
        var rewards = next.SelectMany(static quest => quest.GetRewards().Reverse()).GroupBy(static thing => thing.item_name);
        return (next.Key, string.Join(", ", rewards.Select(static same => $"<color=white>{same.Sum(static thing => thing.amount):N0} {same.Key}</color>")));
    }
}
