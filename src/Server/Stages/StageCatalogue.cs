using Dorvane.Rules.Stages;

namespace Dorvane.Server.Stages;

/// <summary>What each stage of the game costs and pays.</summary>
static class StageCatalogue
{
    public const int EnergyCost = 10;

    public static List<Stage> All { get; } = [.. StagePlace.All.Select(Describe)];

    static readonly Dictionary<string, Stage> ById = All.ToDictionary(stage => stage.stageId);

    /// <summary>A stage by the name the game fights it under; null for a name that it doesn't have. A lesson or a match against bots borrows the record of a stage.</summary>
    public static Stage? Find(string name) => ById.GetValueOrDefault(name) ?? ById.GetValueOrDefault(StageLibrary.Create(name)?.stageId ?? "");

    /// <summary>More than the best fight on it can bring: each wave is worth 1,000 and a part of the damage, survivors and speed some 4,000 together.</summary>
    public static int MostScore(Stage stage) => 4000 + 3000 * (StageLibrary.Create(stage.stageId)?.eventBlockList.Count ?? 0);

    static Stage Describe(StagePlace place)
    {
        var (index, difficulty) = (place.Index, place.Difficulty);
        // Events pay like the middle of the story.
        var worth = (place.IsEvent ? 15 : index) * difficulty;
        // A blueprint for one of the four parts of a fighter's clothes, a bar for the forge, and a box.
        int[] drops = [601 + index % 4, 1 + index % 3, 147];
        return new Stage
        {
            stageId = place.Stage,
            stageName = place.Name,
            zoneId = place.Zone,
            stageIndex = index,
            difficulty = difficulty,
            stageEnegyCost = EnergyCost,
            extReward = 20 + 4 * worth,
            qelReward = 60 + 15 * worth,
            gritReward = 25 + 5 * worth,
            dvReward = 1 + worth / 5,
            itemRewards = [.. drops],
            itemDrop1Id = drops[0],
            itemDrop2Id = drops[1],
            itemDrop3Id = drops[2],
        };
    }
}
