/*
 * Stages fights of chosen monsters to check special skills and the AI scripts that pick them,
 * without playing out whole battles. Start puts the monsters on a Concert stage; a test then sets
 * HP, spirit or the previous skill by hand, asks a script for its decision where one is involved,
 * and lets Use carry out the skill. Since Use runs the skill directly and not as a turn, a test
 * has to set up itself what a script reads from earlier turns.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Stages.Story;
using Dorvane.Rules.Tables;
using static Dorvane.Rules.Battle.Buff.BuffType;
using static Dorvane.Rules.Stages.Story.District99Enemies;

namespace Dorvane.Rules.Tests.Battle;

/// <summary>The special rules of the stars of District 99.</summary>
public sealed class HeadlinerTests
{
    /// <summary>
    /// The slowed monsters are copies made by the with expression, so shared definitions such as
    /// William keep their own speed.
    /// </summary>
    sealed class Concert(BaseStage hall, params StageMonster[] enemies) : StoryStage("TEST", 3, 1, "Concert", "", "")
    {
        // So slow that the heroes have the first turn.
        protected override EventBlock[] Waves => [Wave([.. enemies.Select(enemy => enemy with { speed = -200 })])];
        /// <summary>
        /// Summons depend on the stage, so a test passes the hall whose guests it expects.
        /// </summary>
        public override List<StageMonster> summonableEnemyList => hall.summonableEnemyList;
    }

    static Fight Start(BaseStage hall, params StageMonster[] enemies) => new Fight(team: 4, stage: new Concert(hall, enemies)).TakeOver();

    /// <summary>
    /// Works on the skill in the user's own list and returns it, so a test can see what the use has
    /// changed in it. The raised accuracy stays on that skill afterwards.
    /// </summary>
    static SkillCore.Skill Use(Character user, string id, params List<Character> targets)
    {
        var skill = user.FindSkill(id)!;
        skill.accuracy = 1000;
        skill.skillProcess.Process(user, targets);
        return skill;
    }

    static string Line(Fight fight) => string.Join(" ", fight.Core.player2.fighterList.OrderBy(one => one.positionInTeam).Select(one => one.monsterID));

    [Theory]
    [InlineData(99, 0, 1)]
    [InlineData(100, 0, 4)]
    [InlineData(100, 2, 4)] // a team never has more than four
    public void The_encore_needs_full_spirit_and_summons_up_to_three_fans(int spirit, int others, int onStage)
    {
        var fight = Start(new STG003_6(), [Angelica, .. Enumerable.Repeat(BoomBox, others)]);
        var star = fight.Enemy();
        star.SP = spirit;
        Use(star, "SKI_ENE008_004", star);
        // At 99 spirit nothing happens: the star stays alone in place 0 and keeps the 99. At 100
        // the team is filled up to four, the star moves from place 0 to 3, and the spirit drops to
        // 0. With two others there is room for only one fan.
        Assert.Equal((onStage, onStage - 1, onStage == 1 ? spirit : 0), (fight.Core.player2.fighterList.Count, star.positionInTeam, star.SP));
    }

    [Fact]
    public void Below_half_of_his_HP_William_replaces_his_people_by_the_stars()
    {
        var fight = Start(new STG003_9(), PunkBoy(100), PunkGirl(90), William);
        var boss = fight.Enemy(2);
        var script = new Dorvane.Rules.Battle.Ai.AI_ENE011();
        Assert.Equal("SKI_ENE011_001", script.GetSkillDecision(boss)!.skillUse!.ID);

        // This is 40% of the maximum. Multiplying first matters, because 2 / 5 alone is 0 in
        // integers.
        boss.HP = boss.maxHP * 2 / 5;
        var fired = script.GetSkillDecision(boss)!;
        Assert.Equal(("SKI_ENE011_005", 2), (fired.skillUse!.ID, fired.targetfighters.Count));
        Use(boss, fired.skillUse.ID, fired.targetfighters);
        fight.Until(() => fight.Core.player2.fighterList.Count == 1);

        // The script's choice depends on the previous skill, which is set here because the skill
        // was run outside a turn.
        boss.previousUsedSkill = fired.skillUse;
        Use(boss, script.GetSkillDecision(boss)!.skillUse!.ID, boss);
        Assert.Equal("ENE009 ENE010 ENE008 ENE011", Line(fight));
    }

    [Theory]
    [InlineData("SKI_ENE011_001", "SKI_ENE011_003")]
    [InlineData("SKI_ENE011_005", "SKI_ENE011_007")] // the guests whom he has promised still come
    public void Disarmed_William_sings_and_doesnt_call_the_stars_again(string last, string expected)
    {
        var fight = Start(new STG003_9(), PunkBoy(100), PunkGirl(90), William);
        var boss = fight.Enemy(2);
        boss.previousUsedSkill = boss.FindSkill(last);
        var script = new Dorvane.Rules.Battle.Ai.AI_ENE011();
        // The next call takes no fighter, so the script has to learn from this one whom it decides
        // for. The decision itself isn't needed.
        script.GetSkillDecision(boss);
        Assert.Equal(expected, script.GetNonPhysicalSkillDecision()!.skillUse!.ID);
    }

    [Fact]
    public void White_and_Black_share_their_HP_and_change_skills_when_one_falls()
    {
        var fight = Start(new STG003_3(), White, Black);
        var (white, black) = (fight.Enemy(), fight.Enemy(1));
        var script = new Dorvane.Rules.Battle.Ai.AI_ENE009();
        black.HP = 60;
        var decision = script.GetSkillDecision(white)!;
        Assert.Equal([black], decision.targetfighters);
        Use(white, decision.skillUse!.ID, black);
        Assert.Equal((160, 160), (white.HP, black.HP));

        // Black is taken off the list directly, so white finds itself alone without a blow being
        // struck.
        fight.Core.player2.fighterList.Remove(black);
        // One script object is asked three times with no skill used in between, so the sequence
        // comes from the decisions alone.
        Assert.Equal(["SKI_ENE009_001", "SKI_ENE009_003", "SKI_ENE009_003"], Enumerable.Range(0, 3).Select(_ => script.GetSkillDecision(white)!.skillUse!.ID));
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(39, 5)]
    [InlineData(80, 40)]
    [InlineData(100, 4995)]
    public void The_machines_damage_depends_on_its_spirit(int spirit, int more)
    {
        var fight = Start(new STG002_6(), StationEnemies.Machina);
        var machine = fight.Enemy();
        machine.SP = spirit;
        // The bonus has to be read before the use, which empties the spirit. It doesn't grow in
        // proportion: 39 gives 5, 80 gives 40, and 100 jumps to 4995.
        Assert.Equal(more, machine.FindSkill("SKI_ENE002_002_DEM")!.skillProcess.GetExtraDamage(machine));
        Use(machine, "SKI_ENE002_002_DEM", fight.Hero());
        Assert.Equal(0, machine.SP);
    }

    [Fact]
    public void Bleeding_permanently_increases_the_damage_of_the_red_thug_girl()
    {
        var fight = Start(new STG002_2(), StationEnemies.RedThugGirl);
        var (girl, hero) = (fight.Enemy(), fight.Hero());
        var before = GameContent.BuiltIn.GetSkill("SKI_ENE003_006_R")!.minDamage;
        hero.AddBuff(Bled, 3, "");
        Assert.Equal(before + 24, Use(girl, "SKI_ENE003_006_R", hero).minDamage);
        Assert.False(hero.IsHasBuff(Bled));
        // The hero no longer bleeds, so the second use adds nothing, but the 24 gained before
        // remain. They belong to the girl's own skill; the one in the built-in table is unchanged.
        Assert.Equal((before + 24, before), (Use(girl, "SKI_ENE003_006_R", hero).minDamage, GameContent.BuiltIn.GetSkill("SKI_ENE003_006_R")!.minDamage));
    }
}
