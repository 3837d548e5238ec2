using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;

namespace Dorvane.Server.Stages;

/// <summary>What each stage of the game costs and pays.</summary>
static class StageCatalogue
{
    /// <summary>The items of which each victory brings one, and what only the first victory brings.</summary>
    public sealed record Finds((int Item, int Amount)[] Drops, (int Item, int Amount)[] First);

    static readonly Dictionary<string, Row> Rewards = GameData.Rows(typeof(StageCatalogue).Assembly, "rewards.tsv").ToDictionary(row => row["stage"]);

    public static List<Stage> All { get; } = [.. StagePlace.All.Select(Describe)];

    static readonly Dictionary<string, Stage> ById = All.ToDictionary(stage => stage.stageId);

    /// <summary>
    /// A stage by the name under which the game fights it; null for an unknown name.
    /// The tutorial and matches against bots use the record of a stage.
    /// </summary>
    public static Stage? Find(string name) => ById.GetValueOrDefault(name) ?? ById.GetValueOrDefault(StageLibrary.Create(name)?.stageId ?? "");

    public static Finds GetFinds(Stage stage) => new(Rewards[stage.stageId].Things("drops"), Rewards[stage.stageId].Things("first"));

    /// <summary>A little more than the best possible score: 1,000 for each wave but the last, 2,000 for four survivors, at most 2,000 for speed, and a fifth of the damage.</summary>
    public static int MostScore(Stage stage) => 3000 + (StageLibrary.Create(stage.stageId)?.eventBlockList.Sum(static wave => 1100 + wave.enemyList.Sum(static enemy => enemy.HP) / 5) ?? 0);

    static Stage Describe(StagePlace place)
    {
        var pay = Rewards[place.Stage];
        int[] drops = [.. pay.Things("drops").Select(static drop => drop.Item)];
        return new Stage
        {
            stageId = place.Stage,
            stageName = place.Name,
            zoneId = place.Zone,
            stageIndex = place.Index,
            difficulty = place.Difficulty,
            stageEnegyCost = UserStatus.EnergyOfBattle,
            extReward = pay.Int("exp"),
            qelReward = pay.Int("qel"),
            gritReward = pay.Int("grit"),
            dvReward = pay.Int("dv"),
            itemRewards = [.. drops],
            itemDrop1Id = drops[0],
            itemDrop2Id = drops[1],
            itemDrop3Id = drops[2],
            firstRewards = [.. pay.Things("first").Select(static thing => new QuestRewardItem { item_id = thing.Item, amount = thing.Amount })],
        };
    }
}
