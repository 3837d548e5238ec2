using Dorvane.Rules.Records;

namespace Dorvane.Rules.Stages;

/// <summary>A stage: its waves of enemies, its place in the story, its background and music.</summary>
public abstract class BaseStage
{
    /// <summary>One wave of enemies.</summary>
    public sealed class EventBlock
    {
        public List<StageMonster> enemyList = [];
        /// <summary>Announced with a warning and music of its own.</summary>
        public bool isBossStage;
        public string bossBgm = "";
        public string bossSfx = "";
    }

    // What the server's record says: cost and rewards.
    public int stageEnegyCost, extReward, qelReward, dvReward, gritReward, itemDrop1Id, itemDrop2Id, itemDrop3Id;
    public List<int> itemRewards = [];

    /// <summary>Decides what a stage draws by chance.</summary>
    public ulong Seed { get; set; }

    /// <summary>New, equal waves at every call.</summary>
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
    public virtual bool isShowEnemyName => true;

    /// <summary>Whoever isn't led by a person lets all its turns go by.</summary>
    public virtual bool isTraining { get; set; }

    public virtual bool isDungeon => false;
    public virtual bool isTournament => false;

    /// <summary>What is played in its fights: the music it names, or its district's. The streets share a tune, but not the band that plays it.</summary>
    public string Music => (bgmPath, bgPath) switch
    {
        ("Sound/BGM/BGM_STG001_The Street", "Stage/STG001 The Streets/BG TheStreet 2") => "Street 2",
        ("Sound/BGM/BGM_STG001_The Street", "Stage/STG001 The Streets/BG TheStreet 3") => "Street 3",
        // What the district is called belongs to the bosses.
        ("", "Stage/STG009 Sky Tower/BG Sky Tower") => "Sky Tower",
        ("", _) => District.Find(zoneId)?.Id ?? "",
        _ => bgmPath,
    };

    public string GetZoneName() => District.Find(zoneId)?.ZoneName ?? "";

    public void TakeRecord(Stage record)
    {
        (stageEnegyCost, extReward, qelReward, dvReward, gritReward) = (record.stageEnegyCost, record.extReward, record.qelReward, record.dvReward, record.gritReward);
        (itemDrop1Id, itemDrop2Id, itemDrop3Id) = (record.itemDrop1Id, record.itemDrop2Id, record.itemDrop3Id);
        itemRewards = [.. record.itemRewards.Distinct()];
    }
}
