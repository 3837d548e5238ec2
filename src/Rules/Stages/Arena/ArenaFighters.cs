/*
 * Builds the enemies that the arena's stages put into their waves. Eight fighters are made from
 * scratch, with HP, power and speed as the three numbers and the skills after them; the others
 * take an enemy of the street or the station and change a copy of it. Members are computed at each
 * access, so two uses of a name never share a record. Aiming wraps a finished bot, which leaves it
 * to the line-up who takes aim.
 */
using Dorvane.Rules.Stages.Story;

namespace Dorvane.Rules.Stages.Arena;

/// <summary>The members of the arena's bot teams: trained fighters, and enemies from the story that are strong enough.</summary>
static class ArenaFighters
{
    /// <summary>Keeps taking aim, as others do in the story, but leaves the first round to the player.</summary>
    public static StageMonster Aiming(StageMonster bot) => bot with { takesAim = 2, aimsAgain = true };

    // Fighters of every class

    public static StageMonster Protector => new("ENE_FT_BDG", "THE PROTECTOR", "AI_BDG_01", 120, 0, 30,
        "SKI_BDG_015", "SKI_BDG_009", "SKI_BDG_011", "SKI_CRD_001", "SKI_CRD_002")
    { element = "EARTH", hasLastStand = true, isMonsterFighter = true };

    public static StageMonster Donator => new("ENE_FT_ARD", "THE DONATOR", "AI_ARD_01", 80, 0, 60,
        "SKI_ARD_001", "SKI_ARD_002", "SKI_ARD_004", "SKI_CRD_005", "SKI_CRD_006")
    { element = "WIND", hasLastStand = true, isMonsterFighter = true };

    public static StageMonster Trainee => new("ENE_FT_DUL", "THE INSTINCT TRAINEE", "AI_DUL_01", 60, 0, 70,
        "SKI_DUL_001", "SKI_DUL_009", "SKI_DUL_005", "SKI_CRD_003", "SKI_CRD_004")
    { element = "ELECTRIC", hasLastStand = true, isMonsterFighter = true };

    public static StageMonster Priest => new("ENE_FT_TST", "THE PRIEST", "AI_TST_01", 50, 0, 50,
        "SKI_TST_004", "SKI_TST_002", "SKI_TST_009", "SKI_CRD_007", "SKI_CRD_008")
    { element = "WATER", hasLastStand = true, isMonsterFighter = true };

    public static StageMonster Generalist => new("ENE_FT_BRL", "THE GENERALIST", "AI_BRL_01", 100, 0, 20,
        "SKI_BRL_001", "SKI_BRL_011", "SKI_BRL_006", "SKI_CRD_011", "SKI_CRD_028")
    { element = "ELECTRIC", hasLastStand = true, isMonsterFighter = true };

    /// <summary>
    /// The slowest of the eight, with a speed of 10 against 90 for BloodCrusher. Its takesAim stays
    /// 0, so it never strikes a heavy blow unless a line-up wraps it.
    /// </summary>
    public static StageMonster Annihilator => new("ENE_FT_DTY", "THE ANNIHILATOR", "AI_DTY_01", 90, 0, 10,
        "SKI_DTY_002", "SKI_DTY_004", "SKI_DTY_001", "SKI_CRD_009", "SKI_CRD_043")
    { element = "WIND", hasLastStand = true, isMonsterFighter = true };

    public static StageMonster BloodCrusher => new("ENE_FT_ACB", "THE BLOOD CRUSHER", "AI_ACB_01", 70, 0, 90,
        "SKI_ACB_002", "SKI_ACB_004", "SKI_ACB_006", "SKI_CRD_013", "SKI_CRD_017")
    { element = "FIRE", hasLastStand = true, isMonsterFighter = true };

    public static StageMonster BloodSeeker => new("ENE_FT_STK", "THE BLOOD SEEKER", "AI_STK_01", 70, 0, 40,
        "SKI_STK_015", "SKI_STK_013", "SKI_ARD_005", "SKI_CRD_014", "SKI_CRD_015")
    { element = "ELECTRIC", hasLastStand = true, isMonsterFighter = true };

    // Enemies from the story, in tougher versions

    public static StageMonster BottleThugGirl => StreetEnemies.BottleGirl(40, 30, 50) with { hasLastStand = true };
    public static StageMonster MadameThug(int HP) => StreetEnemies.MadameThug(HP, 40, 40) with { resDebuf = 25 };
    public static StageMonster BossThug => StreetEnemies.BossThug(110, 30, 15) with { resDebuf = 50, isBoss = true };
    public static StageMonster BigThug(int HP) => StreetEnemies.SlowBigThug(HP, 40, 1) with { isBoss = true };

    /// <summary>
    /// In the braces, the left HP is the record's property and the right one the parameter:
    /// PatrolDrone(36) is the station's drone with 36 HP and all else unchanged.
    /// </summary>
    public static StageMonster PatrolDrone(int HP) => StationEnemies.Drone with { HP = HP };
    public static StageMonster AugmentedRedThug => StationEnemies.SteelThug with { hasLastStand = true };
    /// <summary>
    /// Stages that line it up also override summonableEnemyList, which is empty by default.
    /// </summary>
    public static StageMonster RedWingedCommander => StationEnemies.WingedCommander with { hasLastStand = true, isBoss = true };
    /// <summary>
    /// The class name in front is needed: a bare RedThugGirl would mean this property itself, which
    /// would then call itself without end.
    /// </summary>
    public static StageMonster RedThugGirl => StationEnemies.RedThugGirl with { hasLastStand = true, protection = 10, resDebuf = 30, isBoss = true };
    public static StageMonster RedBigThug(int HP) => StationEnemies.RedBigThug(HP) with { element = "ELECTRIC", isBoss = true };
}
