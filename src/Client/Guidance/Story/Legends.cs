using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>What the player plays for once the story is won: a legend of each class.</summary>
static class Legends
{
    public const string Aim = "A legend of each class";

    /// <summary>The legend of each class. Null where the player has none yet.</summary>
    public static List<(FighterClass Kind, Fighter? Fighter)> Of(GameHost game) =>
        [.. FighterClasses.Each.Select(kind => (kind, game.Session.fighters?.Find(one => one.rarity_id >= (int)Fighter.Rarity.Legendary && one.class_id == (int)kind.Id)))];

    /// <summary>What brings the next ones, the nearest first: of each kind of quest the first for which a legend joins.</summary>
    public static List<Quest> Ways(GameHost game) =>
    [
        .. (game.Session.userQuests ?? []).Where(static quest => quest is { fighter_rarity: (int)Fighter.Rarity.Legendary, is_completed: false })
            .GroupBy(static quest => quest.mission_type).Select(static same => same.MinBy(static quest => quest.total_sub_task)!)
            .OrderByDescending(static quest => (float)quest.completed_sub_tasks / quest.total_sub_task),
    ];

    /// <summary>"Win 120 stars"</summary>
    public static string TellWay(Quest quest) => quest.mission_type == Mission.BeatStage ? $"Win the event {quest.quest_name}" : quest.description.Split('.')[0];

    /// <summary>Makes the screen open where the quest can be done, and names it.</summary>
    public static string Prepare(GameHost game, Quest quest)
    {
        if (quest.mission_type == Mission.Stars && StoryMap.StageToMaster(game) is { } stage) StoryMap.Choose(game, stage);
        return QuestWay.SceneOf(quest);
    }

    /// <summary>The face of a legend, or the sign of a class that has none yet.</summary>
    public static Widget Picture(GameHost game, FighterClass kind, Fighter? fighter, int size)
    {
        if (fighter is not null) return new FaceView(game, FighterLooks.Of(fighter), size);
        var sign = game.Ui.IconImage($"class/{kind.Id}", size * 3 / 4).Centered().Middle();
        sign.Opacity = .35f;
        return new Panel().Sized(size, size).With(sign);
    }
}
