namespace Dorvane.Rules.Stages.Story;

/// <summary>A stage of the story. What its class adds is its waves.</summary>
/// <param name="strength">How hard its people hit and how much they stand, in per cent of what their waves say.</param>
public abstract class StoryStage(string id, int zone, int index, string name, string background, string music, int strength = 100) : BaseStage
{
    public override string stageId => id;
    public override int zoneId => zone;
    public override int stageIndex => index;
    public override string stageName => name;
    public override string bgPath => background;
    public override string bgmPath => music;

    public sealed override List<EventBlock> eventBlockList
    {
        get
        {
            var waves = Waves;
            foreach (var wave in waves) wave.enemyList = wave.enemyList.ConvertAll(Grown);
            return [.. waves];
        }
    }

    // Two points of power add a per cent to every blow.
    StageMonster Grown(StageMonster enemy) => enemy with { HP = enemy.HP * strength / 100, power = enemy.power + (strength - 100) * 2 };

    protected abstract EventBlock[] Waves { get; }

    protected static EventBlock Wave(params StageMonster[] enemies) => new() { enemyList = [.. enemies] };
    protected static EventBlock BossWave(params StageMonster[] enemies) => BossWave("", enemies);
    protected static EventBlock BossWave(string sound, params StageMonster[] enemies) => new() { enemyList = [.. enemies], isBossStage = true, bossSfx = sound };
}

/// <summary>A stage of the first zone, in one of its three blocks.</summary>
public abstract class StreetStage(int number, int street, string? id = null, int? index = null, string? name = null, int strength = 100) : StoryStage(
    id ?? $"STG001_{number}", zone: 1, index ?? number, name ?? $"CEO's Street {number}",
    $"Stage/STG001 The Streets/BG TheStreet {street}", "Sound/BGM/BGM_STG001_The Street", strength);

/// <summary>A stage of the station, on one of its three platforms.</summary>
public abstract class StationStage(int number, int platform, string? id = null, int? index = null, int strength = 100) : StoryStage(
    id ?? $"STG002_{number}", zone: 2, index ?? number + 9, $"Train Station {number}",
    $"Stage/STG002 Train Staion/BG TrainStation {platform}", "Sound/BGM/BGM_STG002_Train Station", strength)
{
    /// <summary>Crosses behind the fighters.</summary>
    protected const string Train = "Stage/STG002 Train Staion/Train";
}

/// <summary>A stage of District 99, in one of its three halls.</summary>
public abstract class ConcertStage(int number, int hall, int strength = 100) : StoryStage(
    $"STG003_{number}", zone: 3, number < 3 ? number + 18 : number + 19, $"District 99 {number}",
    $"Stage/STG003 District 99/District 99 {hall}", "Sound/BGM/BGM_STG003_District99", strength);

/// <summary>The one stage of a district further out. It plays its district's music.</summary>
public abstract class FarStage(int zone, int index, string name, string background, int strength) : StoryStage(
    $"STG{zone:000}_1", zone, index, name, "Stage/" + background, "", strength);
