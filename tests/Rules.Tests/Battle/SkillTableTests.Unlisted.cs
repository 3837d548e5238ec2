namespace Dorvane.Rules.Tests.Battle;

public sealed partial class SkillTableTests
{
    /// <summary>
    /// Effects of skills, some of them only at one level, which the list for players leaves out or simplifies.
    /// "Self" is the user, "Target" all fighters that were aimed at, "Some" any other selection.
    /// </summary>
    static readonly Dictionary<string, string> Unlisted = """
        SKI_ACB_001_ULT:2 Self:Spirit/-100 Target:Bled/2
        SKI_ACB_001_ULT:3 Self:Spirit/-100 Target:Bled/2 Target:Weakened/2
        SKI_ACB_008:1 Self:Spirit/20
        SKI_ARD_001_ULT:1 Self:Spirit/-100 Target:Disarm/1
        SKI_ARD_001_ULT:2 Self:Spirit/-100 Target:Disarm/2
        SKI_ARD_001_ULT:3 Self:Spirit/-100 Target:Disarm/2 Target:DodgeDown/2
        SKI_ARD_006:1 Self:Shield/1 Self:Spirit/20 Target:Weakened/1
        SKI_ARD_006:2 Self:Shield/1 Self:Spirit/20 Target:Weakened/2
        SKI_ARD_009:1 Self:Spirit/20 Target:AttackDown/2 Target:Weakened/1
        SKI_BDG_001_ULT:1 Self:Immune/2 Self:Spirit/-100
        SKI_BDG_001_ULT:2 Self:Immune/3 Self:Spirit/-100
        SKI_BDG_001_ULT:3 Self:HoldFast/3 Self:Immune/3 Self:Spirit/-100
        SKI_BRL_001_ULT:2 Self:AttackUpEx/3 Self:Crit/3 Self:Cure/3 Self:DodgeDown/-1 Self:ShieldEx/3 Self:Spirit/-100
        SKI_BRL_001_ULT:3 Self:AttackUpEx/3 Self:Crit/3 Self:Cure/3 Self:DodgeDown/-1 Self:Relentless/3 Self:ShieldEx/3 Self:Spirit/-100
        SKI_CRD_001 Self:AttackUp/2 Self:Heal Self:Shield/2 Self:Spirit/-60
        SKI_CRD_003 Self:Spirit/-60 Target:Place/3
        SKI_CRD_004 Self:Spirit/-60 Target:Place/0
        SKI_CRD_010 Self:Spirit/-80 Target:Bled/2
        SKI_CRD_031 Self:Spirit/-40 Target:BloodRite/4
        SKI_CRD_033 Self:AttackUpEx/1 Self:Spirit/-80
        SKI_CRD_063 Self:Spirit/-80 Target:Bled/2
        SKI_CRD_065 Self:Counter/3 Self:Shield/2 Self:Spirit/-40
        SKI_CRD_070 Self:ShieldEx/2 Self:Spirit/-40 Target:Guarded/2
        SKI_CRD_072 Self:Spirit/-60 Target:Stealth/2
        SKI_CRD_073 Self:Spirit/-60
        SKI_CRD_077 Self:Counter/2 Self:Provoked/3 Self:Spirit/-20
        SKI_CRD_078 Self:Spirit/-60 Target:Provoked/3 Target:ShieldEx/2
        SKI_CRD_079 Self:Spirit/-60 Target:Counter/1 Target:Shield/1
        SKI_CRD_084 Self:Spirit/-80 Target:AttackUp/1 Target:Crit/1
        SKI_CRD_085 Self:AttackUpEx/2 Self:Spirit/-40
        SKI_CRD_092 Self:Spirit/-60 Target:Moved
        SKI_CRD_097 Self:Spirit/-60 Target:Heal
        SKI_CRD_098 Self:Spirit/-60 Some:Spirit/20 Target:AttackUp/1 Target:Shield/1
        SKI_CRD_103 Self:Spirit/-60 Target:Heal Target:Spirit/20
        SKI_CRD_105 Self:Spirit/-60 Target:AttackUp/2 Target:Spirit/20
        SKI_CRD_108 Self:AttackUp/2 Self:Spirit/-60
        SKI_CRD_109 Self:Spirit/-60 Target:ShieldEx/1
        SKI_CRD_111 Self:AttackUpEx/2 Self:DodgeUp/2 Self:SpeedUp/2 Self:Spirit/-60
        SKI_CRD_112 Self:Spirit/-20 Some:Spirit/20 Target:Spirit/-60
        SKI_CRD_114 Self:Heal Self:Spirit/-80
        SKI_CRD_116 Self:Spirit/-40 Target:AccUp/-1 Target:Weakened/2
        SKI_CRD_117 Self:Spirit/-60 Target:DodgeDown/-1 Target:Heal
        SKI_CRD_118 Self:Spirit/-60 Target:Spirit/40
        SKI_CRD_ARD_C_001 Self:Drain/4 Self:Spirit/20
        SKI_CRD_BDG_C_001 Self:Spirit/-20 Target:HoldFast/3 Target:Shield/3
        SKI_CRD_DUL_R_001 Self:Spirit/-40 Target:Moved
        SKI_CRD_SP_001
        SKI_CRD_SP_002 Target:AccUp/-1
        SKI_CRD_SP_003 Self:Spirit/20 Target:Spirit/-20
        SKI_CRD_SP_004
        SKI_CRD_STK_R_001 Self:Spirit/20 Target:Cure/1 Target:DodgeDown/-1
        SKI_CRD_TST_C_001 Self:Spirit/-60 Target:Heal
        SKI_DTY_001_ULT:2 Self:Spirit/-100 Target:Place/3
        SKI_DTY_001_ULT:3 Self:Spirit/-100 Target:Place/3 Target:Stunned/1
        SKI_DUL_001_ULT Self:Spirit/-100 Target:Locked/3 Target:Moved
        SKI_DUL_011:1 Self:Spirit/20 Target:Counter/1 Target:DodgeUpEx/1
        SKI_DUL_011:2 Self:Spirit/20 Target:Counter/1 Target:DodgeUpEx/2
        SKI_ENE001_001
        SKI_ENE001_001_PCG Self:Spirit/20
        SKI_ENE001_001_SP Self:ResUp/1 Target:AttackDown/1
        SKI_ENE001_002_SP Self:ResUp/1 Target:Weakened/1
        SKI_ENE001_003_SP Self:Relentless/2
        SKI_ENE001_005 Self:Cure/1 Self:DodgeDown/-1 Target:Spirit/20
        SKI_ENE002_001_BossT Some:Moved Target:Cure/1 Target:DodgeDown/-1 Target:Heal
        SKI_ENE002_001_DEM Self:ResUp/1 Self:Spirit/20 Target:Place/2
        SKI_ENE002_001_PT Self:Place/0 Self:Shield/2
        SKI_ENE002_002_DEM Self:Spirit/-60
        SKI_ENE002_002_R Target:AttackDown/1
        SKI_ENE002_003 Self:AttackUp/2
        SKI_ENE002_003_BossT Target:Stunned/1
        SKI_ENE002_003_DEM Self:SpeedUp/1
        SKI_ENE002_003_PT Target:Dazed/2
        SKI_ENE002_003_RWC Target:Weakened/2
        SKI_ENE002_003_SH Self:Place/0 Self:Shield/1
        SKI_ENE002_003_ST Target:Dazed/2
        SKI_ENE002_004_BossT Self:AttackUp/3 Some:AttackUp/2 Target:Heal
        SKI_ENE002_004_DEM Self:Cure/1 Self:DodgeDown/-1
        SKI_ENE002_004_R Self:ResUp/1 Self:Shield/1 Target:Guarded/1
        SKI_ENE002_005 Target:Spirit/-20
        SKI_ENE002_005_BossT Self:Place/2 Target:Place/3
        SKI_ENE002_005_DEM Self:Spirit/-60
        SKI_ENE002_005_R Self:Place/0 Target:Place/2
        SKI_ENE002_006 Target:Dazed/1
        SKI_ENE002_006_DEM Self:Spirit/20 Target:Locked/1 Target:Place/3
        SKI_ENE003_001_Boss Self:Place/0
        SKI_ENE003_001_Bur Self:AttackUp/2 Self:SpeedUp/2
        SKI_ENE003_001_MMA Self:Counter/1 Self:ResUp/2
        SKI_ENE003_001_RedL Self:Place/2 Target:Dazed/1 Target:Weakened/1
        SKI_ENE003_002 Self:Spirit/-40 Target:Heal
        SKI_ENE003_002_Bur Target:Dazed/2
        SKI_ENE003_002_MMA Self:Heal Target:Dazed/1
        SKI_ENE003_002_RedL Self:Place/3 Target:DodgeUp/1 Target:Place/1
        SKI_ENE003_003 Self:Spirit/-40 Target:Heal
        SKI_ENE003_003_Boss Self:AttackUp/3 Some:AttackUp/2 Some:Moved Target:Heal
        SKI_ENE003_003_Bur Target:Dazed/2
        SKI_ENE003_003_MMA Self:Place/0 Target:Weakened/2
        SKI_ENE003_003_RedL Self:Place/0 Target:Stunned/1
        SKI_ENE003_004 Target:AttackDown/1
        SKI_ENE003_004_Boss Self:AttackUpEx/1
        SKI_ENE003_004_Bur Self:Place/3 Target:Blinded/1
        SKI_ENE003_005 Self:Spirit/20 Target:Stunned/1
        SKI_ENE003_005_R Self:Place/0 Self:SpeedUp/1
        SKI_ENE003_006 Self:Spirit/20 Target:Dazed/1
        SKI_ENE003_006_R Self:Heal
        SKI_ENE004_001_R Target:Dazed/2
        SKI_ENE004_001_R_2 Target:Stunned/1
        SKI_ENE004_001_R_3 Self:Immune/3 Target:Dazed/2
        SKI_ENE004_001_R_4 Self:Hurt Target:Dazed/2
        SKI_ENE004_002 Self:ResUp/5 Self:Stunned/1 Target:Stunned/2
        SKI_ENE004_002_R Target:Stunned/2
        SKI_ENE004_003 Self:AttackUp/2 Self:Cure/1 Self:DodgeDown/-1 Self:Heal Self:Shield/4
        SKI_ENE004_005 Self:Counter/1 Self:ResUp/1
        SKI_ENE004_006 Target:Place/1 Target:Stunned/1
        SKI_ENE005_001 Self:Heal Self:HoldFast/2 Self:Provoked/2
        SKI_ENE005_001_G Self:Place/0 Target:SetCombo/1
        SKI_ENE005_002 Self:Place/0
        SKI_ENE005_002_G Self:Place/0 Target:Dazed/1 Target:SetCombo/1
        SKI_ENE005_003 Self:Place/0 Target:Weakened/1
        SKI_ENE005_003_G Self:Place/2
        SKI_ENE005_004_G Self:Place/2 Target:SetCombo/1 Target:Weakened/1
        SKI_ENE006_001 Self:Relentless/2 Self:ResUp/1 Self:Spirit/20 Self:Weakened/1
        SKI_ENE006_002_G Target:SetCombo/1 Target:Weakened/1
        SKI_ENE007_001_G Target:SetCombo/1
        SKI_ENE007_002_G Target:Poisoned/2 Target:Weakened/1
        SKI_ENE008_001 Self:AttackUp/2 Self:Shield/2 Self:SpeedUp/2 Some:AttackUp/1 Some:Shield/1 Some:SpeedUp/1
        SKI_ENE008_002 Self:Spirit/40 Target:SetCombo/3
        SKI_ENE008_003 Self:Spirit/40 Target:Weakened/1
        SKI_ENE008_004
        SKI_ENE009_001 Self:AccUp/2 Self:AttackUpEx/2 Self:Crit/2 Self:Heal Self:ShieldEx/2 Self:SpeedUp/2
        SKI_ENE009_002 Self:AccUp/2 Self:AttackUp/1 Self:SpeedUp/1 Target:Heal
        SKI_ENE009_003 Target:SetCombo/2
        SKI_ENE009_005 Target:AttackDown/1 Target:SetCombo/2 Target:Weakened/1
        SKI_ENE010_003 Self:AccUp/2 Self:AttackUpEx/2 Self:Crit/2 Self:Heal Self:ShieldEx/2 Self:SpeedUp/2
        SKI_ENE010_004 Self:AccUp/2 Self:AttackUp/1 Self:SpeedUp/1 Target:Heal
        SKI_ENE011_001 Self:Dazed/1 Self:Spirit/20
        SKI_ENE011_001_SP Self:Hurt Target:Heal Target:Spirit/20
        SKI_ENE011_002 Self:Relentless/3 Self:Spirit/40
        SKI_ENE011_002_SP Self:Hurt Target:AttackDown/2 Target:Dazed/2 Target:Locked/2 Target:Weakened/2
        SKI_ENE011_003 Self:Spirit/-20 Target:ResUp/1 Target:Shield/1
        SKI_ENE011_003_SP Self:Hurt Target:AttackUp/2 Target:DodgeUp/2 Target:Shield/2 Target:SpeedUp/2
        SKI_ENE011_004 Self:Spirit/-20 Target:AttackUp/1 Target:SpeedUp/1
        SKI_ENE011_004_SP Self:Hurt Some:AttackDown/3 Some:Locked/3 Some:Shield/3 Some:SpeedUp/3 Some:Stunned/1 Some:Weakened/3 Target:AttackDown/2 Target:AttackUp/2 Target:Dazed/2 Target:DodgeUp/2 Target:Locked/2 Target:Moved Target:ResUp/2 Target:ResUp/3 Target:Shield/2 Target:SpeedUp/2 Target:Weakened/2
        SKI_ENE011_005 Self:Cure/1 Self:DodgeDown/-1 Self:SpeedUp/1
        SKI_ENE011_006 Self:Spirit/-60
        SKI_ENE011_007
        SKI_ITM_004 Self:Spirit/20
        SKI_ITM_005 Self:Spirit/40
        SKI_ITM_006 Self:SpeedUp/1 Self:Spirit/40
        SKI_STK_010:1 Self:Spirit/20 Target:Crit/1 Target:SpeedUp/1
        SKI_TST_015:2 Self:Spirit/40 Target:Spirit/20
        """.Split('\n').Select(line => line.Trim().Split(' ', 2)).ToDictionary(parts => parts[0], parts => parts.ElementAtOrDefault(1) ?? "");
}
