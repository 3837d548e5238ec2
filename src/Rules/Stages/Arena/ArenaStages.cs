/*
 * Defines the bot teams of the arena, one class for each team. A class only overrides Waves with a
 * single wave, and some also name enemies that can be summoned; place, background and music come
 * from ArenaStage. StageLibrary finds the classes by reflection, so the class name is the key by
 * which a team is created, and renaming a class changes that key. The stageId can't tell the teams
 * apart, since they share the one of the first street. Waves is computed at each read, so battles
 * don't share monsters.
 */
using Dorvane.Rules.Stages.Story;
using static Dorvane.Rules.Stages.Arena.ArenaFighters;
using static Dorvane.Rules.Stages.Story.District99Enemies;

namespace Dorvane.Rules.Stages.Arena;

/// <summary>A bot team for when no opponent is found. It fights in the first street, as a single wave.</summary>
public abstract class ArenaStage() : StoryStage("STG001_1", zone: 1, index: 1, "CEO's Street 1", "Stage/STG001 The Streets/BG TheStreet 1", "Sound/BGM/BGM_STG001_The Street");

// Bronze

public sealed class STG_AIPVP1 : ArenaStage
{
    /// <summary>
    /// Donator and Trainee can strike heavy blows from round 2 on, each regardless of the other,
    /// because Aiming sets aimsAgain too. Protector and Priest keep takesAim at 0 and never do.
    /// Together the four have 120 + 80 + 60 + 50 = 310 HP, the least of the bronze teams.
    /// </summary>
    protected override EventBlock[] Waves => [Wave(Protector, Aiming(Donator), Aiming(Trainee), Priest)];
}

public sealed class STG_AIPVP2 : ArenaStage
{
    protected override EventBlock[] Waves => [Wave(Aiming(Generalist), Aiming(Annihilator), Aiming(BloodCrusher), BloodSeeker)];
}

public sealed class STG_AIPVP3 : ArenaStage
{
    protected override EventBlock[] Waves => [Wave(Protector, Aiming(BloodCrusher), Aiming(Trainee), BloodSeeker)];
}

public sealed class STG_AIPVP4 : ArenaStage
{
    protected override EventBlock[] Waves => [Wave(Protector, Aiming(Annihilator), Aiming(Donator), Priest)];
}

public sealed class STG_AIPVP5 : ArenaStage
{
    protected override EventBlock[] Waves => [Wave(Protector, Aiming(Generalist), Aiming(Trainee), Priest)];
}

public sealed class STG_AIPVP6 : ArenaStage
{
    /// <summary>
    /// 100 + 90 + 80 + 70 = 340 HP, which only STG_AIPVP4 matches among the bronze teams.
    /// </summary>
    protected override EventBlock[] Waves => [Wave(Aiming(Generalist), Aiming(Annihilator), Aiming(Donator), BloodSeeker)];
}

// Silver

public sealed class STG_AIPVP7 : ArenaStage
{
    /// <summary>
    /// Aiming copies what BigThug(100) returns, so the thug keeps its isBoss and only the aim
    /// settings change.
    /// </summary>
    protected override EventBlock[] Waves => [Wave(Protector, Aiming(Trainee), BottleThugGirl, Aiming(BigThug(100)))];
}

public sealed class STG_AIPVP8 : ArenaStage
{
    protected override EventBlock[] Waves => [Wave(AugmentedRedThug, KeepsAiming(Annihilator), KeepsAiming(BloodCrusher), MadameThug(100))];
}

public sealed class STG_AIPVP9 : ArenaStage
{
    protected override EventBlock[] Waves => [Wave(KeepsAiming(Annihilator), Protector, BigThug(100), Priest)];
}

public sealed class STG_AIPVP10 : ArenaStage
{
    protected override EventBlock[] Waves => [Wave(KeepsAiming(Generalist), KeepsAiming(Trainee), MadameThug(100), Priest)];
}

public sealed class STG_AIPVP11 : ArenaStage
{
    protected override EventBlock[] Waves => [Wave(AugmentedRedThug, KeepsAiming(BloodCrusher), BottleThugGirl, KeepsAiming(BloodSeeker))];
}

public sealed class STG_AIPVP12 : ArenaStage
{
    /// <summary>
    /// Only Protector is wrapped here; BloodCrusher comes as it is defined, without a heavy blow.
    /// </summary>
    protected override EventBlock[] Waves => [Wave(Aiming(Protector), AugmentedRedThug, BloodCrusher, BigThug(100))];
}

// Gold, where the last silver team can be drawn too

public sealed class STG_AIPVP13 : ArenaStage
{
    protected override EventBlock[] Waves => [Wave(Protector, KeepsAiming(Donator), MadameThug(100), BossThug)];
}

public sealed class STG_AIPVP14 : ArenaStage
{
    protected override EventBlock[] Waves => [Wave(KeepsAiming(Annihilator), KeepsAiming(Protector), PatrolDrone(36), RedWingedCommander)];
    /// <summary>
    /// Drones that are summoned have 24 HP, fewer than the 36 of the one in the wave.
    /// </summary>
    public override List<StageMonster> summonableEnemyList => [PatrolDrone(24)];
}

public sealed class STG_AIPVP15 : ArenaStage
{
    protected override EventBlock[] Waves => [Wave(KeepsAiming(Generalist), RedThugGirl, KeepsAiming(BigThug(100)), Priest)];
}

public sealed class STG_AIPVP16 : ArenaStage
{
    protected override EventBlock[] Waves => [Wave(Protector, KeepsAiming(Donator), RedThugGirl, KeepsAiming(MadameThug(100)))];
}

public sealed class STG_AIPVP17 : ArenaStage
{
    /// <summary>
    /// Three enemies instead of four: Wave takes as many as it is given.
    /// </summary>
    protected override EventBlock[] Waves => [Wave(Protector, KeepsAiming(Generalist), StationEnemies.Machina)];
}

public sealed class STG_AIPVP18 : ArenaStage
{
    /// <summary>
    /// With a single argument this is the version in ArenaFighters, which passes on the 160 HP and
    /// adds the electric element and isBoss.
    /// </summary>
    protected override EventBlock[] Waves => [Wave(KeepsAiming(Annihilator), Protector, AugmentedRedThug, KeepsAiming(RedBigThug(160)))];
}

// Never drawn: players only meet these by entering such a name as the code of a room

public sealed class STG_AIPVP19 : ArenaStage
{
    protected override EventBlock[] Waves => [Wave(Protector, Donator, Trainee, BossThug)];
}

public sealed class STG_AIPVP20 : ArenaStage
{
    /// <summary>
    /// The same four as in STG_AIPVP14, but without KeepsAiming, so Annihilator and Protector never
    /// take aim.
    /// </summary>
    protected override EventBlock[] Waves => [Wave(Annihilator, Protector, PatrolDrone(36), RedWingedCommander)];
    public override List<StageMonster> summonableEnemyList => [PatrolDrone(24)];
}

public sealed class STG_AIPVP21 : ArenaStage
{
    protected override EventBlock[] Waves => [Wave(Generalist, RedThugGirl, BloodCrusher, Priest)];
}

public sealed class STG_AIPVP22 : ArenaStage
{
    protected override EventBlock[] Waves => [Wave(Protector, Donator, RedThugGirl, Priest)];
}

public sealed class STG_AIPVP23 : ArenaStage
{
    /// <summary>
    /// The members of STG_AIPVP17, with a Generalist that never takes aim.
    /// </summary>
    protected override EventBlock[] Waves => [Wave(Protector, Generalist, StationEnemies.Machina)];
}

public sealed class STG_AIPVP24 : ArenaStage
{
    /// <summary>
    /// The members of STG_AIPVP18, with neither Annihilator nor the big thug wrapped in
    /// KeepsAiming.
    /// </summary>
    protected override EventBlock[] Waves => [Wave(Annihilator, Protector, AugmentedRedThug, RedBigThug(160))];
}

// Platinum and above

public sealed class STG_AIPVP25 : ArenaStage
{
    /// <summary>
    /// The same thugs as in lower leagues, made tougher by the argument alone: 150 and 200 HP,
    /// where silver and gold pass 100.
    /// </summary>
    protected override EventBlock[] Waves => [Wave(Protector, KeepsAiming(MadameThug(150)), KeepsAiming(BigThug(200)))];
}

public sealed class STG_AIPVP26 : ArenaStage
{
    protected override EventBlock[] Waves => [Wave(PatrolDrone(24), PatrolDrone(24), RedWingedCommander, KeepsAiming(RedBigThug(200)))];
    public override List<StageMonster> summonableEnemyList => [PatrolDrone(24)];
}

public sealed class STG_AIPVP27 : ArenaStage
{
    /// <summary>
    /// The smallest team, with just two enemies.
    /// </summary>
    protected override EventBlock[] Waves => [Wave(StationEnemies.OverloadedBigThug(220, 25), StationEnemies.ChargedMachina)];
}

public sealed class STG_AIPVP28 : ArenaStage
{
    protected override EventBlock[] Waves => [Wave(EmoGirl(70), White, Black, KeepsAiming(EmoBoy(100)))];
}

public sealed class STG_AIPVP29 : ArenaStage
{
    protected override EventBlock[] Waves => [Wave(KeepsAiming(PunkBoy(100)), KeepsAiming(PunkGirl(90)), BoomBox, William)];
    public override List<StageMonster> summonableEnemyList => GuestsOfWilliam;
}

public sealed class STG_AIPVP30 : ArenaStage
{
    protected override EventBlock[] Waves => [Wave(MadameThug(150), KeepsAiming(RedBigThug(200)), StationEnemies.ChargedMachina)];
}
