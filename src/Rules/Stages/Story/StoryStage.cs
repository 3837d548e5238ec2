namespace Dorvane.Rules.Stages.Story;

/// <summary>A stage of the story. What its class adds is its waves.</summary>
public abstract class StoryStage(string id, int zone, int index, string name, string background, string music) : BaseStage
{
    public override string stageId => id;
    public override int zoneId => zone;
    public override int stageIndex => index;
    public override string stageName => name;
    public override string bgPath => background;
    public override string bgmPath => music;

    public sealed override List<EventBlock> eventBlockList => [.. Waves];

    protected abstract EventBlock[] Waves { get; }

    protected static EventBlock Wave(params StageMonster[] enemies) => new() { enemyList = [.. enemies] };
    protected static EventBlock BossWave(params StageMonster[] enemies) => BossWave("", enemies);
    protected static EventBlock BossWave(string sound, params StageMonster[] enemies) => new() { enemyList = [.. enemies], isBossStage = true, bossSfx = sound };
}

/// <summary>A stage of the first zone, in one of its three blocks.</summary>
public abstract class StreetStage(int number, int street, string? id = null, int? index = null, string? name = null) : StoryStage(
    id ?? $"STG001_{number}", zone: 1, index ?? number, name ?? $"CEO's Street {number}",
    $"Stage/STG001 The Streets/BG TheStreet {street}", "Sound/BGM/BGM_STG001_The Street");
