using Dorvane.Rules.Records;

namespace Dorvane.Rules.Stages;

/// <summary>A stage: its waves of enemies, its place in the story, its background and music.</summary>
public abstract class BaseStage
{
    /// <summary>One wave of enemies.</summary>
    public sealed class EventBlock
    {
        public List<StageMonster> enemyList = [];
        /// <summary>Announced with a warning, and with its own music.</summary>
        public bool isBossStage;
        public string bossBgm = "";
        public string bossSfx = "";
    }

    // Cost and rewards from the server's record.
    public int stageEnegyCost, extReward, qelReward, dvReward, gritReward, itemDrop1Id, itemDrop2Id, itemDrop3Id;
    public List<int> itemRewards = [];

    /// <summary>Determines the random parts of a stage.</summary>
    public ulong Seed { get; set; }

    /// <summary>Creates new waves at each call, always the same.</summary>
    public abstract List<EventBlock> eventBlockList { get; }
    public virtual List<StageMonster> summonableEnemyList => [];
    public abstract string stageId { get; }
    public abstract int zoneId { get; }
    public abstract int stageIndex { get; }
    public abstract string stageName { get; }
    public abstract string bgPath { get; }
    public virtual List<string> bgDecorations => [];
    public abstract string bgmPath { get; }
    public virtual bool hasCutScene => false;
    public virtual bool hasTutorial => false;

    /// <inheritdoc cref="Battle.Character.IsGullible"/>
    public virtual bool hasGullibleEnemies => false;

    /// <summary>
    /// Each wave pushes only once, as far as it has other attacks, so the team isn't out of place again and again.
    /// And only one fighter of the team can be stunned at a time.
    /// </summary>
    public virtual bool hasGentleEnemies => false;

    public virtual bool isShowEnemyName => true;

    /// <summary>Fighters that aren't led by a person pass all their turns.</summary>
    public virtual bool isTraining { get; set; }

    public virtual bool isDungeon => false;
    public virtual bool isTournament => false;

    /// <summary>The music of the fights: that of the stage, or else of its district.</summary>
    public virtual string Music => bgmPath.Length > 0 ? bgmPath : District.Find(zoneId)?.Id ?? "";

    public string GetZoneName() => District.Find(zoneId)?.ZoneName ?? "";

    public void TakeRecord(Stage record)
    {
        (stageEnegyCost, extReward, qelReward, dvReward, gritReward) = (record.stageEnegyCost, record.extReward, record.qelReward, record.dvReward, record.gritReward);
        (itemDrop1Id, itemDrop2Id, itemDrop3Id) = (record.itemDrop1Id, record.itemDrop2Id, record.itemDrop3Id);
        itemRewards = [.. record.itemRewards.Distinct()];
    }
}
