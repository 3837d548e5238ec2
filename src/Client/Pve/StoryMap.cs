using Dorvane.Art.Scenery.City;
using Dorvane.Rules.Records;

namespace Dorvane.Client.Pve;

/// <summary>The districts of the city, and how far the map lets the player into them.</summary>
static class StoryMap
{
    /// <summary>From this stage number on the map is still closed.</summary>
    public const int FirstClosedStage = 15;

    /// <summary>As many stages must be won before the hard ones open.</summary>
    public const int StagesBeforeHard = 9;

    /// <summary>Stages without a place on the map. The way to them leads through the stage before.</summary>
    public static readonly string[] HiddenStages = ["STG001_7", "STG001_8", "STG001_9"];

    /// <summary>The districts in the order of the story: the first has the stages of zone 1.</summary>
    public static readonly string[] Areas = ["STG001", "STG002", "STG003", "STG004", "STG005", "STG006", "STG007", "STG008", "STG009", "STG010"];

    /// <summary>The middle of a district on the map.</summary>
    public static Vector2 PlaceOf(int area) => new(CityMap.Places[area].X, CityMap.Places[area].Y);

    public readonly record struct Stop(Stage Stage, bool IsOpen);

    /// <summary>The stages that a district shows, up to the first one that is closed to everybody.</summary>
    /// <param name="stages">All stages of the game.</param>
    /// <param name="area">Its place in <see cref="Areas"/>.</param>
    /// <param name="difficulty">1 is normal; everything else counts as hard.</param>
    /// <param name="won">The number of the last stage that the player has won.</param>
    public static List<Stop> StopsOf(IEnumerable<Stage> stages, int area, int difficulty, int won)
    {
        var stops = new List<Stop>();
        foreach (var stage in StagesOf(stages, area, difficulty))
        {
            if (HiddenStages.Contains(stage.stageId)) continue;
            var isReached = stage.stageIndex <= won + 1 || stage.stageIndex == 1;
            var isClosed = stage.stageIndex >= FirstClosedStage;
            stops.Add(new(stage, isReached && !isClosed));
            if (isReached && isClosed) break;
        }
        return stops;
    }

    /// <summary>The player has come as far as this district.</summary>
    public static bool IsReached(IEnumerable<Stage> stages, int area, int difficulty, int won) =>
        StagesOf(stages, area, difficulty).FirstOrDefault() is { } first && first.stageIndex <= won + 1;

    /// <summary>Events can lie in a district too, but are entered elsewhere.</summary>
    static IEnumerable<Stage> StagesOf(IEnumerable<Stage> stages, int area, int difficulty) => stages
        .Where(stage => stage.zoneId == area + 1 && stage.stageId.Contains("STG0") && stage.difficulty == StageChoice.Normal == (difficulty == StageChoice.Normal))
        .OrderBy(stage => stage.stageIndex);
}
