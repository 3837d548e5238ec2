/*
 * Describes the nine fights of the district as data. Each class passes its number and hall to
 * ConcertStage and overrides Waves, whose entries come from District99Enemies through the static
 * using. Waves has an expression body, so reading it builds the blocks and their monsters anew,
 * and two equal entries in a wave are separate monsters. Numbers in brackets are HP, which the
 * stages raise step by step; BoomBox and the stars have theirs fixed.
 */
using static Dorvane.Rules.Stages.Story.District99Enemies;

namespace Dorvane.Rules.Stages.Story;

// District 99 is one long concert. Its enemies mark fighters for each other, so a mark should be removed before the next one strikes.

public sealed class STG003_1() : ConcertStage(number: 1, hall: 1)
{
    /// <summary>
    /// The two Emo Boys of the second wave differ only in speed, 40 against the default of 35.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(EmoBoy(100), BoomBox),
        Wave(BoomBox, EmoBoy(100, speed: 40), EmoBoy(100)),
    ];
}

public sealed class STG003_2() : ConcertStage(number: 2, hall: 2)
{
    protected override EventBlock[] Waves =>
    [
        Wave(EmoGirl(70), BoomBox, EmoBoy(100)),
        Wave(EmoGirl(70), BoomBox, EmoBoy(100, speed: 40), EmoBoy(100)),
    ];
}

public sealed class STG003_3() : ConcertStage(number: 3, hall: 3)
{
    /// <summary>
    /// White and Black are named without HP because their entries fix it at 160 each.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(EmoGirl(70), EmoGirl(70, speed: 65), BoomBox, EmoBoy(100)),
        BossWave(EmoGirl(70), White, Black, EmoBoy(100)),
    ];
}

public sealed class STG003_4() : ConcertStage(number: 4, hall: 3)
{
    protected override EventBlock[] Waves =>
    [
        Wave(SecurityCrew(80), SecurityCrew(80)),
        Wave(SecurityCrew(80), StageHand(60), StageHand(60)),
        Wave(SecurityCrew(80), SecurityCrew(80), BoomBox, StageHand(60)),
    ];
}

public sealed class STG003_5() : ConcertStage(number: 5, hall: 3)
{
    protected override EventBlock[] Waves =>
    [
        Wave(SecurityCrew(90), StageHand(70), StageHand(70)),
        Wave(SecurityCrew(90), StageHand(70), BoomBox, EmoBoy(110)),
        Wave(EmoGirl(80), SecurityCrew(90), StageHand(70), EmoBoy(110)),
    ];
}

public sealed class STG003_6() : ConcertStage(number: 6, hall: 3)
{
    /// <summary>
    /// The element is replaced only on these two copies. Security Crew and Emo Boy in the waves
    /// below are built separately and keep FIRE.
    /// </summary>
    public override List<StageMonster> summonableEnemyList =>
        [EmoBoy(110) with { element = "" }, EmoGirl(80), SecurityCrew(100) with { element = "" }, StageHand(80), BoomBox];

    protected override EventBlock[] Waves =>
    [
        Wave(SecurityCrew(100), SecurityCrew(100), StageHand(80)),
        Wave(SecurityCrew(100), StageHand(80), BoomBox, EmoBoy(110)),
        BossWave(Angelica),
    ];
}

public sealed class STG003_7() : ConcertStage(number: 7, hall: 2)
{
    /// <summary>
    /// KeepsAiming wraps single entries, so in the first wave one Punk Boy has it and his neighbour
    /// with the same 90 HP does not.
    /// </summary>
    protected override EventBlock[] Waves =>
    [
        Wave(KeepsAiming(PunkBoy(90)), PunkBoy(90), BoomBox),
        Wave(KeepsAiming(PunkBoy(90)), KeepsAiming(PunkGirl(90)), EmoBoy(120), BoomBox),
        Wave(EmoGirl(90), KeepsAiming(PunkBoy(90)), KeepsAiming(PunkGirl(90)), EmoBoy(120)),
    ];
}

public sealed class STG003_8() : ConcertStage(number: 8, hall: 3)
{
    protected override EventBlock[] Waves =>
    [
        Wave(PunkBoy(90), PunkGirl(90), BoomBox),
        Wave(EmoGirl(90), PunkBoy(90), PunkGirl(90), BoomBox),
        Wave(PunkBoy(90), EmoBoy(120), EmoGirl(90), PunkGirl(90)),
    ];
}

public sealed class STG003_9() : ConcertStage(number: 9, hall: 3)
{
    /// <summary>
    /// Offers White with 80 HP, Black with 80 and Angelica with 125, half of what they have as
    /// stars.
    /// </summary>
    public override List<StageMonster> summonableEnemyList => GuestsOfWilliam;

    protected override EventBlock[] Waves =>
    [
        Wave(KeepsAiming(PunkBoy(100)), PunkBoy(100), PunkGirl(90), BoomBox),
        Wave(KeepsAiming(PunkBoy(100)), SecurityCrew(100), EmoBoy(120), BoomBox),
        BossWave(KeepsAiming(PunkBoy(100)), KeepsAiming(PunkGirl(90)), BoomBox, William),
    ];
}
