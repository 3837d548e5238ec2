namespace Dorvane.Rules.Stages.Story;

/// <summary>A stage of the story. Its subclasses only add their waves.</summary>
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

    /// <summary>Takes aim in every second round, in turns with other enemies who do. A player who never reacts loses one fighter after the other.</summary>
    protected static StageMonster KeepsAiming(StageMonster enemy) => enemy with { takesAim = 1, aimsAgain = true };
}

/// <summary>A stage of the first zone, in one of its three blocks.</summary>
public abstract class StreetStage(int number, int street, string? id = null, int? index = null, string? name = null) : StoryStage(
    id ?? $"STG001_{number}", zone: 1, index ?? number, name ?? $"CEO's Street {number}",
    $"Stage/STG001 The Streets/BG TheStreet {street}", "Sound/BGM/BGM_STG001_The Street")
{
    /// <summary>The three blocks share a tune, which different bands play.</summary>
    public sealed override string Music => street == 1 ? base.Music : $"Street {street}";
}

/// <summary>A stage of the station, on one of its three platforms.</summary>
public abstract class StationStage(int number, int platform, string? id = null, int? index = null) : StoryStage(
    id ?? $"STG002_{number}", zone: 2, index ?? number + 9, $"Train Station {number}",
    $"Stage/STG002 Train Staion/BG TrainStation {platform}", "Sound/BGM/BGM_STG002_Train Station")
{
    /// <summary>A train that passes behind the fighters.</summary>
    protected const string Train = "Stage/STG002 Train Staion/Train";
}

/// <summary>A stage of District 99, in one of its three halls.</summary>
public abstract class ConcertStage(int number, int hall) : StoryStage(
    $"STG003_{number}", zone: 3, number < 3 ? number + 18 : number + 19, $"District 99 {number}",
    $"Stage/STG003 District 99/District 99 {hall}", "Sound/BGM/BGM_STG003_District99");

/// <summary>The only stage of a district after District 99. It uses the music of its district.</summary>
public abstract class FarStage(int zone, int index, string name, string background) : StoryStage(
    $"STG{zone:000}_1", zone, index, name, "Stage/" + background, "");
