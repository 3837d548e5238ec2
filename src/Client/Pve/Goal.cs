using Dorvane.Art.Figures;
using Dorvane.Client.Battle;
using Dorvane.Client.Dungeon;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Pve;

/// <summary>The next great thing that a player can reach, and how far it is.</summary>
/// <param name="Name">The next district, who leads the enemies at the end of the road, or a rank of the arena.</param>
/// <param name="Text">Goes on after the name.</param>
/// <param name="Left">What is still to be done.</param>
/// <param name="Done">So many of the steps lie behind the player.</param>
/// <param name="Scene">Where the way begins.</param>
/// <param name="Before">Who has to be beaten for it.</param>
/// <param name="Boss">Null for a rank.</param>
/// <param name="Division">Of the rank.</param>
sealed record Goal(string Name, string Text, string Left, int Done, int Steps, string Scene, string Before = "", FigureLook? Boss = null, int Division = 0)
{
    /// <summary>Its face or its crest.</summary>
    public Widget Picture(GameHost game, int size) => Boss is { } boss ? new FaceView(game, boss, size) : RankBadge.Crest(game, Division, size);

    /// <summary>A victory in the arena makes a star, and so many of them a new rank.</summary>
    const int Stars = 4;

    public static Goal Of(GameHost game) =>
        Challenge.Of(game, StoryMap.StartOf(game).IsHard) switch
        {
            { Title: StoryMap.NextTitle, Stage: { } next } when StagePlace.Find(next.stageId) is { } place => OfStory(game, place),
            { Stage: null } dungeon => new(dungeon.Name, "waits for you", "Now!", 0, 1, "Dungeon", Boss: DungeonController.LookOf(dungeon.Battle.Stage)),
            _ => OfArena(game),
        };

    static Goal OfStory(GameHost game, StagePlace next)
    {
        var released = game.Session.consul ?? new();
        // The last districts have a stage each: they are one road together.
        var road = StagePlace.All.Where(place => !place.IsEvent && place.Difficulty == next.Difficulty && (place.Zone == next.Zone || IsAlone(place) && IsAlone(next))
            && place.Index < released.EndOfMap && !released.HIDDEN_STAGES.Contains(place.Stage)).ToList();
        var (done, end) = (road.IndexOf(next), road[^1]);
        var boss = Cast.MasterOf(StageLibrary.Create(end.Stage)!);
        var left = road.Count - done;
        var (way, fights) = ($"waits in {end.Name}", left == 1 ? "Now!" : $"{left} fights");
        // A boss may have been met before, a district never.
        return next.Difficulty == StagePlace.Normal && District.Find(end.Zone + 1) is { } beyond
            ? new(beyond.AreaName, "is the next district", fights, done, road.Count, "SelectStage", $"{boss.monsterName} {way}", FighterLooks.Of(boss).AsLeader())
            : new(boss.monsterName, way, fights, done, road.Count, "SelectStage", Boss: FighterLooks.Of(boss).AsLeader());

        static bool IsAlone(StagePlace place) => StagePlace.All.Count(other => !other.IsEvent && other.Zone == place.Zone && other.Difficulty == place.Difficulty) == 1;
    }

    /// <summary>The next rank of the arena.</summary>
    public static Goal OfArena(GameHost game)
    {
        var score = game.Session.userStatus?.pvp.pvp_score ?? 0;
        var (division, stars) = (MasterRankData.GetDivision(score), MasterRankData.GetStar(score));
        if (division == MasterRankData.rankLevel.Count) return new(MasterRankData.GetRank(division).rankName, "is yours: no rank stands above it", "", Stars, Stars, "Arena_V2", Division: division);
        var left = Stars - stars;
        return new(MasterRankData.GetRank(division + 1).rankName, "is your next rank", left == 1 ? "1 victory" : $"{left} victories", stars, Stars, "Arena_V2", Division: division + 1);
    }
}
