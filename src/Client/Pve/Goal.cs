using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Dungeon;
using Dorvane.Client.Fighters;
using Dorvane.Client.Quests;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Pve;

/// <summary>The player's next important goal, and the progress toward it.</summary>
/// <param name="Name">The next district, the boss at the end of the road, an event, or a rank of the arena.</param>
/// <param name="Text">The rest of the sentence after the name.</param>
/// <param name="Left">The number of battles that are left, as text.</param>
/// <param name="Done">The number of completed steps.</param>
/// <param name="Scene">The screen where the player can continue.</param>
/// <param name="Before">The next new boss or team member on the way there, if there is one.</param>
/// <param name="Boss">Null for a rank or a level.</param>
/// <param name="Division">The division of the rank; 0 for a level.</param>
sealed record Goal(string Name, string Text, string Left, int Done, int Steps, string Scene, Newcomer? Before = null, FigureLook? Boss = null, int Division = 0)
{
    /// <summary>What it brings, in few words: "A RARE FIGHTER". Empty for what is reached by fighting on in the streets.</summary>
    public string Prize { get; init; } = "";

    /// <summary>The quest that the board opens with.</summary>
    public Quest? Quest { get; init; }

    /// <summary>Makes the screen open at the right place, and names it.</summary>
    public string Prepare(GameHost game)
    {
        if (Quest is not null) QuestController.LeadTo(game, Quest);
        return Scene;
    }

    /// <summary>The face of the boss, or the crest of the rank.</summary>
    public Widget Picture(GameHost game, int size) => Boss is { } boss ? new FaceView(game, boss, size) : Division > 0 ? RankBadge.Crest(game, Division, size) : game.Ui.IconImage("ui/recruit", size);

    /// <summary>The number of victories that lead to a new rank in the arena.</summary>
    const int Stars = 4;

    /// <summary>The number of steps to a level of the player's own.</summary>
    const int StepsOfLevel = 10;

    public static Goal Of(GameHost game) =>
        Challenge.Of(game) switch
        {
            { Title: StoryMap.NextTitle, Stage: { } next } when StagePlace.Find(next.stageId) is { } place => OfStory(game, place),
            { Stage: null } dungeon => OfEvents(game, dungeon),
            _ => OfEvening(game, game.ServerClock.Now.DayOfYear),
        };

    /// <summary>Once the story and the events are won, each day another of the aims with a prize comes first.</summary>
    public static Goal OfEvening(GameHost game, int day)
    {
        var (rank, level) = (OfArena(game), OfLevel(game));
        List<Goal> aims = [.. ((Goal?[])[OfChest(game), rank.Left.Length > 0 ? rank : null, OfStars(game), OfForge(game), level]).OfType<Goal>()];
        return aims.Count == 0 ? rank : aims[day % aims.Count];
    }

    /// <summary>The chest of the week, for which somebody joins. Null once it is open.</summary>
    static Goal? OfChest(GameHost game)
    {
        if (game.Session.userQuests?.Find(static quest => quest is { quest_id: Quest.WeeklyChest, is_rewards_claimed: false, fighter_rarity: not null }) is not { } chest) return null;
        var done = Math.Min(Quest.WeeklyChestNeeds, game.Session.userQuests.Count(quest => quest.quest_type == chest.quest_type && quest != chest && quest.is_completed));
        var (left, prize) = (Quest.WeeklyChestNeeds - done, EventPrize.Tell(chest));
        return new(chest.quest_name, $"brings {prize}", left switch { 0 => "Now!", 1 => "1 quest", _ => $"{left} quests" }, done, Quest.WeeklyChestNeeds, "Quest") { Prize = prize.ToUpperInvariant(), Quest = chest };
    }

    /// <summary>The next recipe that the player's crafting opens. Null if there is none, or none is known yet.</summary>
    static Goal? OfForge(GameHost game)
    {
        var status = game.Session.userStatus;
        if (game.Session.receipeResponse?.recipes.Where(recipe => recipe.required_lv > status?.craft_level).MinBy(static recipe => recipe.required_lv) is not { } next) return null;
        var left = next.required_lv - status!.craft_level;
        return new(next.recipe_name, "is your next recipe", left == 1 ? "1 crafting level" : $"{left} crafting levels", status.craft_level * StepsOfLevel / next.required_lv, StepsOfLevel, "Crafting") { Prize = "A NEW RECIPE" };
    }

    static Goal OfEvents(GameHost game, Challenge next)
    {
        var (left, all) = (DungeonController.Unbeaten(game).Count(), DungeonController.Open(game).Count());
        var text = EventPrize.Of(game, next.Battle.Stage) is { fighter_rarity: not null } prize ? $"brings {EventPrize.Tell(prize)}" : "waits for you";
        return new($"Event {next.Name}", text, left == 1 ? "Now!" : $"{left} events", all - left, all, "Dungeon", Boss: DungeonController.LookOf(next.Battle.Stage));
    }

    /// <summary>The next level of the player's own for which a fighter joins. Null after the last one.</summary>
    static Goal? OfLevel(GameHost game)
    {
        if (game.Session.userQuests?.Where(static quest => quest is { mission_type: Mission.Level, fighter_rarity: not null, is_completed: false }).MinBy(static quest => quest.total_sub_task) is not { } next) return null;
        var (level, needed) = (game.Session.userStatus?.level ?? 0, next.total_sub_task);
        return new($"Your level {needed}", $"brings {EventPrize.Tell(next)}", needed - level == 1 ? "1 level" : $"{needed - level} levels", level * StepsOfLevel / needed, StepsOfLevel, "SelectStage");
    }

    /// <summary>The next number of stars that brings something. Null after the last one.</summary>
    static Goal? OfStars(GameHost game)
    {
        if (NextStars(game) is not { } next) return null;
        var (won, left, prize) = (next.completed_sub_tasks, StarsUntil(next), TellPrize(game, next));
        return new($"{next.total_sub_task} story stars", $"bring {prize}", $"{left} more", won * StepsOfLevel / next.total_sub_task, StepsOfLevel, "SelectStage") { Prize = prize.ToUpperInvariant() };
    }

    /// <summary>The quest for the next number of stars.</summary>
    public static Quest? NextStars(GameHost game) => game.Session.userQuests?.Where(static quest => quest is { mission_type: Mission.Stars, is_completed: false }).MinBy(static quest => quest.total_sub_task);

    /// <summary>Who joins for a quest, or else all that it brings.</summary>
    public static string TellPrize(GameHost game, Quest quest) => quest.fighter_rarity is null ? string.Join(", ", quest.GetRewards().Select(thing => ItemWords.Count(game, thing))) : EventPrize.Tell(quest);

    public static int StarsUntil(Quest quest) => quest.total_sub_task - quest.completed_sub_tasks;

    static Goal OfStory(GameHost game, StagePlace next)
    {
        var released = game.Session.consul ?? new();
        var story = StagePlace.All.Where(place => !place.IsEvent && place.Difficulty == next.Difficulty && place.Index < released.EndOfMap && !released.HIDDEN_STAGES.Contains(place.Stage)).ToList();
        // The last districts have only one stage each, so they are treated as one road.
        var road = story.FindAll(place => place.Zone == next.Zone || IsAlone(place) && IsAlone(next));
        var (done, end) = (road.IndexOf(next), road[^1]);
        var (left, boss) = (road.Count - done, MasterOf(end));
        var (fights, before) = (left == 1 ? "1 fight left" : $"{left} fights left", next.Difficulty == StagePlace.Normal ? Newcomer.Find(game, story, next, road[0]) : null);
        // The goal is named after the next district if there is one, and shows its master. The boss of this one may have appeared before.
        return next.Difficulty == StagePlace.Normal && StagePlace.All.LastOrDefault(place => place.Zone == end.Zone + 1 && place.Difficulty == next.Difficulty) is { } beyond
            ? new(District.Find(beyond.Zone)!.AreaName, "is the next district", fights, done, road.Count, "SelectStage", before, FighterLooks.Of(MasterOf(beyond)).AsLeader())
            : new(boss.monsterName, next.Difficulty == StagePlace.Hard && EventPrize.OfHardStreets(game) is { } prize ? $"is worth {EventPrize.Tell(prize)}" : $"waits in {end.Name}", fights, done, road.Count, "SelectStage", before, FighterLooks.Of(boss).AsLeader());

        static StageMonster MasterOf(StagePlace place) => Cast.MasterOf(StageLibrary.Create(place.Stage)!);

        static bool IsAlone(StagePlace place) => StagePlace.All.Count(other => !other.IsEvent && other.Zone == place.Zone && other.Difficulty == place.Difficulty) == 1;
    }

    /// <summary>The next rank of the arena, and after the last one the player's place.</summary>
    public static Goal OfArena(GameHost game)
    {
        var score = game.Session.userStatus?.pvp.pvp_score ?? 0;
        var (division, stars) = (MasterRankData.GetDivision(score), MasterRankData.GetStar(score));
        if (division == MasterRankData.rankLevel.Count)
        {
            var place = game.Session.userStatus?.pvp.pvp_rank ?? 0;
            return new(MasterRankData.GetRank(division).rankName, place > 1 ? $"is yours, and place {place} of all" : "is yours, and the first place", "", Stars, Stars, "Arena_V2", Division: division);
        }
        var (left, next) = (Stars - stars, MasterRankData.GetRank(division + 1));
        var prize = game.Session.userQuests?.Find(quest => quest is { mission_type: Mission.Rank, is_completed: false } && quest.total_sub_task == division + 1) is { } quest ? TellPrize(game, quest) : "";
        // Only some ranks pay more than the one before.
        var text = prize.Length > 0 ? $"brings {prize}" : next.Tokens > MasterRankData.GetRank(division).Tokens ? $"pays {next.Tokens} tokens a victory" : "is your next rank";
        return new(next.rankName, text, left == 1 ? "1 victory" : $"{left} victories", stars, Stars, "Arena_V2", Division: division + 1) { Prize = prize.Length > 0 ? prize.ToUpperInvariant() : "YOUR NEXT RANK" };
    }
}
