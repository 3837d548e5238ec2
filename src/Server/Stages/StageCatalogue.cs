using Dorvane.Rules.Battle;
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

    /// <summary>A little more than the best possible score, because some enemies heal or call others, which brings more damage.</summary>
    public static int MostScore(Stage stage) => ScoreOf(stage, turns: 0) + 100 * WavesOf(stage).Count;

    /// <summary>The score of a victory over all enemies of a stage, in so many turns. In long fights, fighters fall.</summary>
    public static int ScoreOf(Stage stage, float turns)
    {
        const int LastingTurns = 60, TurnsForFall = 30;
        var survivors = Math.Clamp(Team.Size - (int)((turns - LastingTurns) / TurnsForFall), 1, Team.Size);
        return ScoreManager.OfVictory(WavesOf(stage).Count, survivors, DamageOf(stage), turns);
    }

    /// <summary>The health of all enemies of a stage.</summary>
    public static int DamageOf(Stage stage) => WavesOf(stage).Sum(static wave => wave.enemyList.Sum(static enemy => enemy.HP));

    static List<BaseStage.EventBlock> WavesOf(Stage stage) => StageLibrary.Create(stage.stageId)?.eventBlockList ?? [];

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
