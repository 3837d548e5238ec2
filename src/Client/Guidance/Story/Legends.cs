using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Guidance;

/// <summary>What the player plays for once the story is won: a legend of each class, and then everything that is left.</summary>
static class Legends
{
    public const string Aim = "A legend of each class";

    /// <param name="Name">"Win 120 stars"</param>
    /// <param name="Prepare">Makes the screen open where it can be done, and names it.</param>
    /// <param name="Prize">The quest for which a legend joins. Null if none does.</param>
    public sealed record Way(string Name, int Done, int Steps, Func<string> Prepare, Quest? Prize = null)
    {
        /// <summary>What it brings, as the title of a button.</summary>
        public string Call => Prize is null ? "NEXT" : "A LEGEND JOINS YOU";
    }

    /// <summary>The best trained legend of each class. Null where the player has none yet.</summary>
    public static List<(FighterClass Kind, Fighter? Fighter)> Of(GameHost game) =>
        [.. FighterClasses.Each.Select(kind => (kind, game.Session.fighters?.Where(one => one.rarity_id >= (int)Fighter.Rarity.Legendary && one.class_id == (int)kind.Id).MaxBy(static one => one.level)))];

    public static bool AreAll(GameHost game) => Of(game).TrueForAll(static one => one.Fighter is not null);

    /// <summary>Whether there is one of each class, and all of them have learnt everything.</summary>
    public static bool AreTrained(GameHost game) => Of(game).TrueForAll(static one => one.Fighter?.level == Fighter.HighestLevel);

    /// <summary>What brings the next legend, the nearest first. Once there is one of each class, their training comes before it.</summary>
    public static List<Way> Ways(GameHost game)
    {
        var quests = (game.Session.userQuests ?? []).Where(static quest => quest is { fighter_rarity: (int)Fighter.Rarity.Legendary, is_completed: false })
            .GroupBy(static quest => quest.mission_type).Select(static same => same.MinBy(static quest => quest.total_sub_task)!)
            .OrderByDescending(static quest => (float)quest.completed_sub_tasks / quest.total_sub_task)
            .Select(quest => new Way(quest.mission_type == Mission.BeatStage ? $"Win the event {quest.quest_name}" : quest.description.Split('.')[0], quest.completed_sub_tasks, quest.total_sub_task, () =>
            {
                if (quest.mission_type == Mission.Stars && StoryMap.StageToMaster(game) is { } stage) StoryMap.Choose(game, stage);
                return QuestWay.SceneOf(quest);
            }, quest));
        return AreAll(game) && Training(game) is { } training ? [training, .. quests] : [.. quests];
    }

    /// <summary>Null once all of them have learnt everything.</summary>
    static Way? Training(GameHost game)
    {
        var all = Of(game).ConvertAll(static one => one.Fighter!);
        return all.FindAll(static one => one.level < Fighter.HighestLevel) is not { Count: > 0 } left ? null
            : new($"All legends at level {Fighter.HighestLevel}", all.Count - left.Count, all.Count, () =>
            {
                SelectedFighter.Save(game, left.MaxBy(static one => one.level)!);
                return "Gym";
            });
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
