using Dorvane.Art.Scenery.City;
using Dorvane.Client.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using DV;

namespace Dorvane.Client.Guidance;

/// <summary>Determines which districts and stages are open on the map.</summary>
static class StoryMap
{
    /// <summary>The title of the stage found by <see cref="NextStage(GameHost, bool)"/>, the same on all screens.</summary>
    public const string NextTitle = "NEXT STAGE";

    /// <summary>The centre of a district on the map.</summary>
    public static Vector2 PlaceOf(int area) => new(CityMap.Places[area].X, CityMap.Places[area].Y);

    public readonly record struct Stop(Stage Stage, bool IsOpen);

    /// <summary>The stages that are shown in a district, up to the first one that isn't released yet.</summary>
    /// <param name="stages">All stages of the game.</param>
    /// <param name="area">The index in <see cref="District.All"/>.</param>
    /// <param name="difficulty">1 is normal; everything else counts as hard.</param>
    /// <param name="won">The index of the last stage that the player has won.</param>
    /// <param name="released">Contains which stages are closed or hidden.</param>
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

    /// <summary>Whether the player has reached this district.</summary>
    public static bool IsReached(IEnumerable<Stage> stages, int area, int difficulty, int won) =>
        StagesOf(stages, area, difficulty).FirstOrDefault() is { } first && first.stageIndex <= won + 1;

    /// <summary>The next stage of the story; null after its last one.</summary>
    public static Stage? NextOf(IEnumerable<Stage> stages, int difficulty, int won) =>
        stages.FirstOrDefault(stage => stage.stageIndex == won + 1 && stage.difficulty == difficulty && IsOfStory(stage));

    /// <summary>The player's next stage on all screens: the first one not won yet. If the chosen difficulty has none, it is that of the other one.</summary>
    /// <param name="stages">All stages of the game.</param>
    /// <param name="isHard">The difficulty that the player has chosen.</param>
    /// <param name="won">The index of the last normal stage won.</param>
    /// <param name="wonHard">The index of the last hard stage won.</param>
    /// <param name="released">Contains which stages are closed or hidden.</param>
    public static Stage? NextStage(IReadOnlyList<Stage> stages, bool isHard, int won, int wonHard, Consul released)
    {
        return Find(isHard) ?? Find(!isHard);

        Stage? Find(bool hard)
        {
            if (hard && won < StagePlace.StagesBeforeHard) return null;
            var next = hard ? NextOf(stages, StagePlace.Hard, wonHard) : NextOf(stages, StagePlace.Normal, won);
            var isReleased = next?.stageIndex < released.EndOfMap && !released.HIDDEN_STAGES.Contains(next.stageId);
            return isReleased ? next : null;
        }
    }

    /// <summary>The next stage of the current player.</summary>
    public static Stage? NextStage(GameHost game, bool isHard) =>
        NextStage(game.Session.stages ?? [], isHard, game.Session.userStageIndex, game.Session.userStageIndexHard, game.Session.consul ?? new());

    /// <summary>The hardest stage with missing stars that the team hasn't just lost.</summary>
    public static Stage? StageToMaster(GameHost game) => (game.Session.stages ?? [])
        .Where(stage => StagePlace.Find(stage.stageId) is { IsEvent: false } && IsWon(game.Session, stage))
        .Where(stage => game.Backend.Stages.GetStageResultRate(stage.stageId) < StageResult.AllStars)
        .OrderByDescending(static stage => stage.difficulty).ThenByDescending(static stage => stage.stageIndex).FirstOrDefault(stage => IsOpen(game, stage) && !Setback.Stands(game, stage.stageId));

    public static bool IsWon(IGameSession session, Stage stage) =>
        stage.stageIndex <= (stage.difficulty == StagePlace.Hard ? session.userStageIndexHard : session.userStageIndex);

    /// <summary>How many stages of a district the player has won, out of how many, and with how many stars.</summary>
    public static (int Won, int Stages, int Stars) ProgressOf(GameHost game, int area, int difficulty)
    {
        var hidden = (game.Session.consul ?? new()).HIDDEN_STAGES;
        var stages = StagesOf(game.Session.stages ?? [], area, difficulty).Where(stage => !hidden.Contains(stage.stageId)).ToList();
        return (stages.Count(stage => IsWon(game.Session, stage)), stages.Count, stages.Sum(stage => game.Backend.Stages.GetStageResultRate(stage.stageId)));
    }

    /// <summary>How many stars the player has won in the whole story, and how many there are.</summary>
    public static (int Won, int All) CountStars(GameHost game) => ((int[])[StagePlace.Normal, StagePlace.Hard])
        .SelectMany(difficulty => District.All.Index().Select(district => ProgressOf(game, district.Index, difficulty)))
        .Aggregate((Won: 0, All: 0), static (sum, one) => (sum.Won + one.Stars, sum.All + one.Stages * StageResult.AllStars));

    /// <summary>"8 more stars for a legend", or how many are left after the last prize, in the same words on all screens. Empty when none is missing, and before the first district is won.</summary>
    public static string TellMissingStars(GameHost game)
    {
        var (won, all) = CountStars(game);
        if (won == all || !Novelty.HardStages.IsOpen(game)) return "";
        var next = game.Session.userQuests?.Where(static quest => quest is { mission_type: Mission.Stars, is_completed: false }).MinBy(static quest => quest.total_sub_task);
        return next is null ? $"{Phrases.Count(all - won, "star")} to win" : $"{Phrases.Count(next.total_sub_task - next.completed_sub_tasks, "more star")} for {EventPrize.Tell(next)}";
    }

    /// <summary>Whether the player can go there from the map.</summary>
    public static bool IsOpen(GameHost game, Stage stage)
    {
        var (session, isHard) = (game.Session, stage.difficulty == StagePlace.Hard);
        return (!isHard || Novelty.HardStages.IsOpen(game))
            && StopsOf(session.stages ?? [], stage.zoneId - 1, stage.difficulty, isHard ? session.userStageIndexHard : session.userStageIndex, session.consul ?? new())
                .Exists(stop => stop.IsOpen && stop.Stage.stageId == stage.stageId);
    }

    /// <summary>Selects a stage, where the map opens the next time.</summary>
    public static void Choose(GameHost game, Stage stage)
    {
        Encounter.Of(stage).Choose(game);
        game.Settings.SetString(SavedKeys.StoryStage(game.Session), stage.stageId);
        ChooseDifficulty(game, stage.difficulty);
    }

    public static void ChooseDifficulty(GameHost game, int difficulty) => game.Settings.SetInt(SavedKeys.StoryDifficulty(game.Session), difficulty);

    /// <summary>Where the map opens: at the last stage, if more than the first districts are released.</summary>
    /// <param name="last">The last chosen stage.</param>
    public static (int Area, bool IsHard) StartOf(StagePlace? last, Consul released) =>
        last is { IsEvent: false } && released.FIRST_CLOSED_STAGE is not null ? (last.Zone - 1, last.Difficulty == StagePlace.Hard) : (0, false);

    /// <summary>The stage that the player has chosen last. A new computer doesn't know it, so there it is the last one won. Null before the first fight.</summary>
    public static Stage? LastPlayed(GameHost game)
    {
        var (stages, chosen) = (game.Session.stages ?? [], game.Settings.GetString(SavedKeys.StoryStage(game.Session)));
        return stages.Find(stage => stage.stageId == chosen)
            ?? stages.Where(stage => stage.difficulty == StagePlace.Normal && IsOfStory(stage) && IsWon(game.Session, stage)).MaxBy(static stage => stage.stageIndex);
    }

    /// <summary>Where the map opens for the current player.</summary>
    public static (int Area, bool IsHard) StartOf(GameHost game)
    {
        var (session, released) = (game.Session, game.Session.consul ?? new());
        // On a new computer, the map opens at the next stage of the story.
        var isKnown = game.Settings.GetString(SavedKeys.StoryStage(session)).Length > 0;
        var start = (isKnown ? null : NextStage(game, isHard: false)) ?? LastPlayed(game);
        var (area, isHard) = StartOf(StagePlace.Find(start?.stageId ?? ""), released);
        // The difficulty may have been changed since then.
        if (released.FIRST_CLOSED_STAGE is not null)
            isHard = game.Settings.GetInt(SavedKeys.StoryDifficulty(session), isHard ? StagePlace.Hard : StagePlace.Normal) == StagePlace.Hard;
        // The progress on the server may have been reset.
        isHard &= Novelty.HardStages.IsOpen(game);
        return IsReached(session.stages ?? [], area, isHard ? StagePlace.Hard : StagePlace.Normal, isHard ? session.userStageIndexHard : session.userStageIndex)
            ? (area, isHard) : (0, isHard);
    }

    /// <summary>Without events, which can belong to a district, but are opened elsewhere.</summary>
    static IEnumerable<Stage> StagesOf(IEnumerable<Stage> stages, int area, int difficulty) => stages
        .Where(stage => stage.zoneId == area + 1 && IsOfStory(stage) && stage.difficulty == StagePlace.Normal == (difficulty == StagePlace.Normal))
        .OrderBy(stage => stage.stageIndex);

    /// <summary>Also tells events apart that this version of the game doesn't know.</summary>
    static bool IsOfStory(Stage stage) => stage.stageId.Contains("STG0", StringComparison.Ordinal);
}
