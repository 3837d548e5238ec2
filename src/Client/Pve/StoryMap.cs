using Dorvane.Art.Scenery.City;
using Dorvane.Client.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using DV;

namespace Dorvane.Client.Pve;

/// <summary>How far the map lets the player into the districts of the city.</summary>
static class StoryMap
{
    /// <summary>So every screen calls the stage that <see cref="NextStage(GameHost, bool)"/> finds.</summary>
    public const string NextTitle = "NEXT STAGE";

    /// <summary>The middle of a district on the map.</summary>
    public static Vector2 PlaceOf(int area) => new(CityMap.Places[area].X, CityMap.Places[area].Y);

    public readonly record struct Stop(Stage Stage, bool IsOpen);

    /// <summary>The stages that a district shows, up to the first one that is closed to everybody.</summary>
    /// <param name="stages">All stages of the game.</param>
    /// <param name="area">Its place in <see cref="District.All"/>.</param>
    /// <param name="difficulty">1 is normal; everything else counts as hard.</param>
    /// <param name="won">The number of the last stage that the player has won.</param>
    /// <param name="released">Says what is closed or hidden.</param>
    public static List<Stop> StopsOf(IEnumerable<Stage> stages, int area, int difficulty, int won, Consul released)
    {
        var stops = new List<Stop>();
        foreach (var stage in StagesOf(stages, area, difficulty))
        {
            if (released.HIDDEN_STAGES.Contains(stage.stageId)) continue;
            var isReached = stage.stageIndex <= won + 1 || stage.stageIndex == 1;
            var isClosed = stage.stageIndex >= released.EndOfMap;
            stops.Add(new(stage, isReached && !isClosed));
            if (isReached && isClosed) break;
        }
        return stops;
    }

    /// <summary>The player has come as far as this district.</summary>
    public static bool IsReached(IEnumerable<Stage> stages, int area, int difficulty, int won) =>
        StagesOf(stages, area, difficulty).FirstOrDefault() is { } first && first.stageIndex <= won + 1;

    /// <summary>Where the story goes on; null after its last stage.</summary>
    public static Stage? NextOf(IEnumerable<Stage> stages, int difficulty, int won) =>
        stages.FirstOrDefault(stage => stage.stageIndex == won + 1 && stage.difficulty == difficulty && StagePlace.Find(stage.stageId) is not { IsEvent: true });

    /// <summary>The next stage, wherever the game speaks of it: the first one that the player has not won. Where his difficulty leads no further, the other one does.</summary>
    /// <param name="stages">All stages of the game.</param>
    /// <param name="isHard">The difficulty that he has chosen.</param>
    /// <param name="won">The number of the last normal stage that he has won.</param>
    /// <param name="wonHard">The same of the hard ones.</param>
    /// <param name="released">Says what is closed or hidden.</param>
    public static Stage? NextStage(IReadOnlyList<Stage> stages, bool isHard, int won, int wonHard, Consul released)
    {
        return Find(isHard) ?? Find(!isHard);

        Stage? Find(bool hard) => hard && won < StagePlace.StagesBeforeHard ? null
            : NextOf(stages, hard ? StagePlace.Hard : StagePlace.Normal, hard ? wonHard : won) is { } next
                && next.stageIndex < released.EndOfMap && !released.HIDDEN_STAGES.Contains(next.stageId) ? next : null;
    }

    /// <summary>The same for this player.</summary>
    public static Stage? NextStage(GameHost game, bool isHard) =>
        NextStage(game.Session.stages ?? [], isHard, game.Session.userStageIndex, game.Session.userStageIndexHard, game.Session.consul ?? new());

    /// <summary>Behind the end of the story: the hardest stage that can still be won better.</summary>
    public static Stage? StageToMaster(GameHost game) => (game.Session.stages ?? [])
        .Where(stage => StagePlace.Find(stage.stageId) is { IsEvent: false } && IsWon(game.Session, stage) && game.Backend.Stages.GetStageResultRate(stage.stageId) < StagingController.AllStars)
        .OrderByDescending(static stage => stage.difficulty).ThenByDescending(static stage => stage.stageIndex).FirstOrDefault(stage => IsOpen(game, stage));

    public static bool IsWon(IGameSession session, Stage stage) =>
        stage.stageIndex <= (stage.difficulty == StagePlace.Hard ? session.userStageIndexHard : session.userStageIndex);

    /// <summary>The player can go there from the map.</summary>
    public static bool IsOpen(GameHost game, Stage stage)
    {
        var (session, isHard) = (game.Session, stage.difficulty == StagePlace.Hard);
        return (!isHard || session.userStageIndex >= StagePlace.StagesBeforeHard)
            && StopsOf(session.stages ?? [], stage.zoneId - 1, stage.difficulty, isHard ? session.userStageIndexHard : session.userStageIndex, session.consul ?? new())
                .Exists(stop => stop.IsOpen && stop.Stage.stageId == stage.stageId);
    }

    /// <summary>The player goes to a stage of the map, which opens there the next time.</summary>
    public static void Choose(GameHost game, Stage stage)
    {
        Encounter.Of(stage).Choose(game);
        game.Settings.SetString(SavedKeys.StoryStage(game.Session), stage.stageId);
        ChooseDifficulty(game, stage.difficulty);
    }

    public static void ChooseDifficulty(GameHost game, int difficulty) => game.Settings.SetInt(SavedKeys.StoryDifficulty(game.Session), difficulty);

    /// <summary>The map opens where the player was, once there is more to it than the first districts.</summary>
    /// <param name="last">The stage that was chosen last.</param>
    public static (int Area, bool IsHard) StartOf(StagePlace? last, Consul released) =>
        last is { IsEvent: false } && released.FIRST_CLOSED_STAGE is not null ? (last.Zone - 1, last.Difficulty == StagePlace.Hard) : (0, false);

    /// <summary>The same for this player.</summary>
    public static (int Area, bool IsHard) StartOf(GameHost game)
    {
        var (session, released) = (game.Session, game.Session.consul ?? new());
        var last = game.Settings.GetString(SavedKeys.StoryStage(session));
        // On another computer he goes on with the story.
        if (last.Length == 0) last = NextStage(game, isHard: false)?.stageId ?? "STG001_1";
        var (area, isHard) = StartOf(StagePlace.Find(last), released);
        // He may have changed it since.
        if (released.FIRST_CLOSED_STAGE is not null)
            isHard = game.Settings.GetInt(SavedKeys.StoryDifficulty(session), isHard ? StagePlace.Hard : StagePlace.Normal) == StagePlace.Hard;
        // The server may have begun anew.
        isHard &= session.userStageIndex >= StagePlace.StagesBeforeHard;
        return IsReached(session.stages ?? [], area, isHard ? StagePlace.Hard : StagePlace.Normal, isHard ? session.userStageIndexHard : session.userStageIndex)
            ? (area, isHard) : (0, isHard);
    }

    /// <summary>Events can lie in a district too, but are entered elsewhere.</summary>
    static IEnumerable<Stage> StagesOf(IEnumerable<Stage> stages, int area, int difficulty) => stages
        .Where(stage => stage.zoneId == area + 1 && StagePlace.Find(stage.stageId) is not { IsEvent: true } && stage.difficulty == StagePlace.Normal == (difficulty == StagePlace.Normal))
        .OrderBy(stage => stage.stageIndex);
}
