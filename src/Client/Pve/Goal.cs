using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Dungeon;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Pve;

/// <summary>The player's next important goal, and the progress toward it.</summary>
/// <param name="Name">The next district, the boss at the end of the road, or a rank of the arena.</param>
/// <param name="Text">The rest of the sentence after the name.</param>
/// <param name="Left">The number of battles that are left, as text.</param>
/// <param name="Done">The number of completed steps.</param>
/// <param name="Scene">The screen where the player can continue.</param>
/// <param name="Before">The next new boss or team member on the way there, if there is one.</param>
/// <param name="Boss">Null for a rank.</param>
/// <param name="Division">The division of the rank.</param>
sealed record Goal(string Name, string Text, string Left, int Done, int Steps, string Scene, Newcomer? Before = null, FigureLook? Boss = null, int Division = 0)
{
    /// <summary>The face of the boss, or the crest of the rank.</summary>
    public Widget Picture(GameHost game, int size) => Boss is { } boss ? new FaceView(game, boss, size) : RankBadge.Crest(game, Division, size);

    /// <summary>The number of victories that lead to a new rank in the arena.</summary>
    const int Stars = 4;

    public static Goal Of(GameHost game) =>
        Challenge.Of(game, StoryMap.StartOf(game).IsHard) switch
        {
            { Title: StoryMap.NextTitle, Stage: { } next } when StagePlace.Find(next.stageId) is { } place => OfStory(game, place),
            { Stage: null } dungeon => OfEvents(game, dungeon),
            _ => OfArena(game),
        };

    static Goal OfEvents(GameHost game, Challenge next)
    {
        var (left, all) = (DungeonController.Unbeaten(game).Count(), DungeonController.Open(game).Count());
        return new(next.Name, "waits for you", left == 1 ? "Now!" : $"{left} events", all - left, all, "Dungeon", Boss: DungeonController.LookOf(next.Battle.Stage));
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
            : new(boss.monsterName, $"waits in {end.Name}", fights, done, road.Count, "SelectStage", before, FighterLooks.Of(boss).AsLeader());

        static StageMonster MasterOf(StagePlace place) => Cast.MasterOf(StageLibrary.Create(place.Stage)!);

        static bool IsAlone(StagePlace place) => StagePlace.All.Count(other => !other.IsEvent && other.Zone == place.Zone && other.Difficulty == place.Difficulty) == 1;
    }

    /// <summary>The next rank of the arena.</summary>
    public static Goal OfArena(GameHost game)
    {
        var score = game.Session.userStatus?.pvp.pvp_score ?? 0;
        var (division, stars) = (MasterRankData.GetDivision(score), MasterRankData.GetStar(score));
        if (division == MasterRankData.rankLevel.Count) return new(MasterRankData.GetRank(division).rankName, "is yours: the highest rank", "", Stars, Stars, "Arena_V2", Division: division);
        var left = Stars - stars;
        return new(MasterRankData.GetRank(division + 1).rankName, "is your next rank", left == 1 ? "1 victory" : $"{left} victories", stars, Stars, "Arena_V2", Division: division + 1);
    }
}
