namespace Dorvane.Rules.Stages.Arena;

/// <summary>Who fights for the arena when nobody else is there: teams of trained fighters, and guests from the streets who are fit for it.</summary>
static class ArenaFighters
{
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

    public static StageMonster Annihilator => new("ENE_FT_DTY", "THE ANNIHILATOR", "AI_DTY_01", 90, 0, 10,
        "SKI_DTY_002", "SKI_DTY_004", "SKI_DTY_001", "SKI_CRD_009", "SKI_CRD_043")
    { element = "WIND", hasLastStand = true, isMonsterFighter = true };

    public static StageMonster BloodCrusher => new("ENE_FT_ACB", "THE BLOOD CRUSHER", "AI_ACB_01", 70, 0, 90,
        "SKI_ACB_002", "SKI_ACB_004", "SKI_ACB_006", "SKI_CRD_013", "SKI_CRD_017")
    { element = "FIRE", hasLastStand = true, isMonsterFighter = true };

    public static StageMonster BloodSeeker => new("ENE_FT_STK", "THE BLOOD SEEKER", "AI_STK_01", 70, 0, 40,
        "SKI_STK_015", "SKI_STK_013", "SKI_ARD_005", "SKI_CRD_014", "SKI_CRD_015")
    { element = "ELECTRIC", hasLastStand = true, isMonsterFighter = true };

    // Guests

    public static StageMonster BottleThugGirl => new("ENE003_Bottle", "Bottle Thug Girl", "AI_ENE003_BottleThugGirl", 40, 30, 50,
        "SKI_ENE003_004", "SKI_ENE003_002", "SKI_ENE003_005")
    { hasLastStand = true };

    public static StageMonster BigThug(int HP) => new("ENE004", "Big Thug", "AI_ENE004_BigThug_Easy", HP, 40, 1,
        "SKI_ENE004_006", "SKI_ENE004_001")
    { element = "WIND", hasLastStand = true, isBoss = true };

    public static StageMonster AugmentedRedThug => new("ENE002_AugT_R", "Augmented Red Thug", "AI_ENE002_R_AugT", 60, 0, 10,
        "SKI_ENE002_004_R", "SKI_ENE002_005_R", "SKI_ENE002_006_R")
    { element = "ELECTRIC", hasLastStand = true, protection = 25 };

    public static StageMonster MadameThug(int HP) => new("ENE003_Madam", "Madame Thug", "AI_ENE003_MadamThug_Plue", HP, 40, 40,
        "SKI_ENE003_001_Boss", "SKI_ENE003_002_Boss", "SKI_ENE003_003_Boss", "SKI_ENE003_004_Boss")
    { element = "WIND", hasLastStand = true, resDebuf = 25 };

    public static StageMonster BossThug => new("ENE002_BossT", "Boss Thug", "AI_ENE002_ThugBoss_Reworked", 110, 30, 15,
        "SKI_ENE002_006_BossT", "SKI_ENE002_002_BossT", "SKI_ENE002_003_BossT", "SKI_ENE002_004_BossT", "SKI_ENE002_005_BossT")
    { element = "WIND", hasLastStand = true, resDebuf = 50, isBoss = true };

    public static StageMonster PatrolDrone(int HP) => new("ENE001_R_PatrolDrone", "Patrol Drone", "AI_ENE001_R_PatrolDrone", HP, 0, 60,
        "SKI_ENE001_001_R", "SKI_ENE001_002_R")
    { element = "ELECTRIC" };

    public static StageMonster RedWingedCommander => new("ENE002_R_RWC", "Red Winged Commander", "AI_ENE002_RWC_Switch", 100, 0, 130,
        "SKI_ENE002_001_RWC", "SKI_ENE002_002_RWC", "SKI_ENE002_003_RWC")
    { element = "ELECTRIC", hasLastStand = true, isBoss = true };

    public static StageMonster RedThugGirl => new("ENE003_R", "Red Thug Girl", "AI_ENE003_R_RedThugGirl", 100, 0, 50,
        "SKI_ENE003_006_R", "SKI_ENE003_007_R", "SKI_ENE003_008_R")
    { element = "ELECTRIC", hasLastStand = true, protection = 10, resDebuf = 30, isBoss = true };

    public static StageMonster DavidMachina => new("ENE002_DEM", "David Machina", "AI_ENE002__R_DEM_MiniCharge", 200, 0, 99,
        "SKI_ENE002_001_DEM", "SKI_ENE002_002_DEM", "SKI_ENE002_004_DEM", "SKI_ENE002_005_DEM", "SKI_ENE002_006_DEM", "SKI_ENE002_007_DEM")
    { element = "ELECTRIC", hasLastStand = true, size = 2, protection = 10, resDebuf = 30, totalTurn = 2, isBoss = true };

    public static StageMonster RedBigThug(int HP) => new("ENE004_R", "Red Big Thug", "AI_ENE004_R_RedBigThug_new", HP, 0, 5,
        "SKI_ENE004_001_R_2", "SKI_ENE004_002_R_2", "SKI_ENE004_004_R", "SKI_ENE004_003_R")
    { element = "ELECTRIC", hasLastStand = true, isBoss = true };

    public static StageMonster OverloadedRedBigThug => new("ENE004_R_OV", "Overloaded Red Big Thug", "AI_ENE004_R_RedBigThug_overload", 220, -20, 25,
        "SKI_ENE004_001_R_2", "SKI_ENE004_002_R_2", "SKI_ENE004_004_R", "SKI_ENE004_003_R", "SKI_ENE004_005_R")
    { hasLastStand = true, size = 2, resDebuf = 20, totalTurn = 2, isBoss = true };

    public static StageMonster DavidMachinaCharged => new("ENE002_DEM", "David Machina", "AI_ENE002__R_DEM_Charge", 240, 0, 99,
        "SKI_ENE002_001_DEM", "SKI_ENE002_002_DEM", "SKI_ENE002_004_DEM", "SKI_ENE002_005_DEM", "SKI_ENE002_006_DEM", "SKI_ENE002_007_DEM")
    { element = "ELECTRIC", hasLastStand = true, size = 2, protection = 10, resDebuf = 30, totalTurn = 2, isBoss = true, extraSkin = [new("ENE002_DEM_Ph_2", 144), new("ENE002_DEM_Ph_3", 72)] };

    public static StageMonster EmoGirl => new("ENE005_G", "Emo Girl", "AI_ENE005_EmoGirl", 70, 0, 60,
        "SKI_ENE005_001_G", "SKI_ENE005_002_G")
    { element = "ELECTRIC" };

    public static StageMonster White => new("ENE009", "White", "AI_ENE009", 160, 0, 999,
        "SKI_ENE009_001", "SKI_ENE009_002", "SKI_ENE009_003", "SKI_ENE009_004", "SKI_ENE009_005")
    { element = "ELECTRIC", hasLastStand = true, resDebuf = 50 };

    public static StageMonster Black => new("ENE010", "Black", "AI_ENE010", 160, 0, 888,
        "SKI_ENE009_001", "SKI_ENE009_002", "SKI_ENE010_001", "SKI_ENE010_002")
    { element = "FIRE", hasLastStand = true, resDebuf = 50 };

    public static StageMonster EmoBoy => new("ENE005", "Emo Boy", "AI_ENE005_EmoBoy", 100, 0, 35,
        "SKI_ENE005_001", "SKI_ENE005_002")
    { element = "FIRE" };

    public static StageMonster PunkBoy => new("ENE007", "Punk Boy", "AI_ENE007", 100, 0, 40,
        "SKI_ENE007_001", "SKI_ENE007_002")
    { element = "FIRE" };

    public static StageMonster PunkGirl => new("ENE007_G", "Punk Girl", "AI_ENE007_G", 90, 0, 20,
        "SKI_ENE007_001_G", "SKI_ENE007_002_G")
    { element = "FIRE" };

    public static StageMonster BoomBox => new("ENE001_BB", "Boom Box", "AI_ENE001_BB", 40, 0, 200,
        "SKI_ENE001_001_BB", "SKI_ENE001_002_BB")
    { element = "ELECTRIC" };

    public static StageMonster WilliamDevilhorn => new("ENE011", "William Devilhorn", "AI_ENE011", 400, 0, 200,
        "SKI_ENE011_001", "SKI_ENE011_002", "SKI_ENE011_003", "SKI_ENE011_004", "SKI_ENE011_005", "SKI_ENE011_006", "SKI_ENE011_007")
    { element = "FIRE", hasLastStand = true };

    public static StageMonster CalledWhite => new("ENE009", "White", "", 80, 0, 65,
        "SKI_ENE009_003")
    { element = "ELECTRIC", hasLastStand = true };

    public static StageMonster CalledBlack => new("ENE010", "Black", "", 80, 0, 40,
        "SKI_ENE010_002")
    { element = "FIRE", hasLastStand = true };

    public static StageMonster CalledAngelicaGlowstar => new("ENE008", "Angelica Glowstar", "", 125, 0, 200,
        "SKI_ENE008_002", "SKI_ENE008_003")
    { element = "ELECTRIC", hasLastStand = true };
}
