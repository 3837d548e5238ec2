using System.Text.Json.Serialization;

namespace Dorvane.Rules.Records;

/// <summary>The server's record of a stage: its place in the story, its cost and its rewards.</summary>
public sealed class Stage
{
    /// <summary>What a skipped stage pays, whichever it is. The other rewards are for the fight.</summary>
    public const int QelOfSkip = 30, GritOfSkip = 10;

    [JsonPropertyName("stage_id")] public string stageId = "";
    [JsonPropertyName("stage_index")] public int stageIndex;
    [JsonPropertyName("stage_name")] public string stageName = "";
    [JsonPropertyName("zone_id")] public int zoneId;
    [JsonPropertyName("stage_enery_cost")] public int stageEnegyCost;
    [JsonPropertyName("exp_reward")] public int extReward;
    [JsonPropertyName("qel_reward")] public int qelReward;
    [JsonPropertyName("dv_reward")] public int dvReward;
    [JsonPropertyName("grit_reward")] public int gritReward;
    [JsonPropertyName("item_rewards")] public List<int> itemRewards = [];
    /// <summary>1 is normal, 2 hard.</summary>
    [JsonPropertyName("difficulty")] public int difficulty = 1;
    [JsonPropertyName("itemdrop1_id")] public int itemDrop1Id;
    [JsonPropertyName("itemdrop2_id")] public int itemDrop2Id;
    [JsonPropertyName("itemdrop3_id")] public int itemDrop3Id;
    /// <summary>Additional rewards for the first victory. Other servers may not send them.</summary>
    [JsonPropertyName("first_rewards")] public List<QuestRewardItem> firstRewards = [];
}

public sealed record Zone(int zoneId, string zoneName);

/// <summary>The result of the current or last battle.</summary>
public sealed class StageResult
{
    public const int AllStars = 3;

    /// <summary>1 for a stage, 2 for the arena.</summary>
    public int gameMode = 1;
    public int score;
    public int enemyScore;
    public bool isPassed;
    /// <summary>How many of the waves were beaten, in per cent.</summary>
    public int progress;
    public int wave;
    /// <summary>Stars, 0 to <see cref="AllStars"/>.</summary>
    public int resultRate;
    /// <summary>For the arena: 2 won, 0 lost.</summary>
    public int battleResult;
    public int userPoint;
    public int enemyPoint;
    public bool isFlawlessVictory;
    public bool hasFighterLastStand;
    public int fighterCritical;
    public int fighterEnterRageMode;
    public bool saveFighterFromLastStand;

    /// <summary>The seed and the player's choices, with which the server repeats the battle. The choices are null if there was no fight.</summary>
    public long seed;
    public string? choices;

    internal StageResult Copy() => (StageResult)MemberwiseClone();
}
