using Dorvane.Rules.Stages;

namespace Dorvane.Server.Stages;

/// <summary>What each stage of the game costs and pays. A stage that the game gains is listed by itself.</summary>
static class StageCatalogue
{
    public const int EnergyCost = 10;
    const int Normal = 1, Hard = 2, FirstEventIndex = 101;
    const string Tutorial = "STG000_0", Bots = "STG_AIPVP", HardSuffix = "_Hard";

    public static List<Stage> All { get; } = [.. Story(Normal), .. Story(Hard), .. Events()];

    static readonly Dictionary<string, Stage> ById = All.ToDictionary(stage => stage.stageId);

    /// <summary>A stage by the name the game fights it under; null for a name that it doesn't have.</summary>
    public static Stage? Find(string name) => ById.GetValueOrDefault(name) ?? ById.GetValueOrDefault(StageLibrary.Create(name)?.stageId ?? "");

    /// <summary>Zone by zone and without gaps: the game looks for the next number.</summary>
    static IEnumerable<Stage> Story(int difficulty) => StageLibrary.Names
        .Where(name => name.StartsWith("STG0") && name != Tutorial && name.EndsWith(HardSuffix) == (difficulty == Hard) && !IsVariant(name)).Order(StringComparer.Ordinal)
        .Select((name, index) =>
        {
            var script = StageLibrary.Create(name)!;
            // The boards cut the last three letters off to name the zone.
            var number = int.Parse(name.Replace(HardSuffix, "").Split('_')[1]);
            return Describe(script.stageId, $"{script.GetZoneName()}{(difficulty == Hard ? " Hard" : "")} {number:00}", script.zoneId, index + 1, difficulty);
        });

    /// <summary>A stage that is told in another way, like "STG001_5_P", has no place of its own in the story.</summary>
    static bool IsVariant(string name) => name.Replace(HardSuffix, "").Count(letter => letter == '_') > 1;

    /// <summary>Some of them are asked for under two names: their own, and that of the record they share.</summary>
    static IEnumerable<Stage> Events() => StageLibrary.Names.Where(name => !name.StartsWith("STG0") && !name.StartsWith(Bots))
        .SelectMany(name => new[] { name, StageLibrary.Create(name)!.stageId }.Distinct().Select(id => (Id: id, Script: StageLibrary.Create(name)!)))
        .DistinctBy(stage => stage.Id).OrderBy(stage => stage.Id, StringComparer.Ordinal)
        .Select((stage, index) =>
        {
            // The boards find a stage by its name, so no two may share one.
            var name = stage.Id == stage.Script.stageId ? stage.Script.stageName : $"{stage.Script.stageName} ({stage.Id})";
            return Describe(stage.Id, name, stage.Script.zoneId, FirstEventIndex + index, Normal);
        });

    static Stage Describe(string id, string name, int zone, int index, int difficulty)
    {
        // Events pay like the middle of the story.
        var worth = (index >= FirstEventIndex ? 15 : index) * difficulty;
        // A blueprint for one of the four parts of a fighter's clothes, a bar for the forge, and a box.
        int[] drops = [601 + index % 4, 1 + index % 3, 147];
        return new Stage
        {
            stageId = id,
            stageName = name,
            zoneId = zone,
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
