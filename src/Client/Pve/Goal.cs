using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Dungeon;
using Dorvane.Client.Fighters;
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
    /// <summary>The face of the boss, or the crest of the rank.</summary>
    public Widget Picture(GameHost game, int size) => Boss is { } boss ? new FaceView(game, boss, size) : Division > 0 ? RankBadge.Crest(game, Division, size) : game.Ui.IconImage("ui/recruit", size);

    /// <summary>The number of victories that lead to a new rank in the arena.</summary>
    const int Stars = 4;

    /// <summary>The number of steps to a level of the player's own.</summary>
    const int StepsOfLevel = 10;

    public static Goal Of(GameHost game) =>
        Challenge.Of(game, StoryMap.StartOf(game).IsHard) switch
        {
            { Title: StoryMap.NextTitle, Stage: { } next } when StagePlace.Find(next.stageId) is { } place => OfStory(game, place),
            { Stage: null } dungeon => OfEvents(game, dungeon),
            _ => OfArena(game) is { Left.Length: > 0 } rank ? rank : OfLevel(game) ?? OfArena(game),
        };

    static Goal OfEvents(GameHost game, Challenge next)
    {
        var (left, all) = (DungeonController.Unbeaten(game).Count(), DungeonController.Open(game).Count());
        var text = EventPrize.Of(game, next.Battle.Stage) is { } prize ? $"brings {EventPrize.Tell(prize)}" : "waits for you";
        return new($"Event {next.Name}", text, left == 1 ? "Now!" : $"{left} events", all - left, all, "Dungeon", Boss: DungeonController.LookOf(next.Battle.Stage));
    }

    /// <summary>The next level of the player's own for which a fighter joins. Null after the last one.</summary>
    static Goal? OfLevel(GameHost game)
    {
        if (game.Session.userQuests?.Where(static quest => quest is { mission_type: Quest.Level, fighter_rarity: not null, is_completed: false }).MinBy(static quest => quest.total_sub_task) is not { } next) return null;
        var (level, needed) = (game.Session.userStatus?.level ?? 0, next.total_sub_task);
        return new($"Your level {needed}", $"brings {EventPrize.Tell(next)}", needed - level == 1 ? "1 level" : $"{needed - level} levels", level * StepsOfLevel / needed, StepsOfLevel, "SelectStage");
    }

    static Goal OfStory(GameHost game, StagePlace next)
    {
        var released = game.Session.consul ?? new();
        var story = StagePlace.All.Where(place => !place.IsEvent && place.Difficulty == next.Difficulty && place.Index < released.EndOfMap && !released.HIDDEN_STAGES.Contains(place.Stage)).ToList();
        // The last districts have only one stage each, so they are treated as one road.
        var road = story.FindAll(place => place.Zone == next.Zone || IsAlone(place) && IsAlone(next));
        var (done, end) = (road.IndexOf(next), road[^1]);
        var (left, boss) = (road.Count - done, MasterOf(end));
        var (fights, before) = (left == 1 ? "Now!" : $"{left} fights", next.Difficulty == StagePlace.Normal ? Newcomer.Find(game, story, next, road[0]) : null);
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
        // Only some ranks pay more than the one before.
        var text = next.Tokens > MasterRankData.GetRank(division).Tokens ? $"pays {next.Tokens} tokens a victory" : "is your next rank";
        return new(next.rankName, text, left == 1 ? "1 victory" : $"{left} victories", stars, Stars, "Arena_V2", Division: division + 1);
    }
}
