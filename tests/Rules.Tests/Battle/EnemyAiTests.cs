/*
 * Checks how GetSkillDecision turns a script's wish into a skill with targets, a move or a pass.
 * Script wraps a delegate, so that a test can state the wish in one line, and Scene supplies an
 * enemy with one known attack against four heroes. Most tests set HP, buffs and the previous skill
 * by hand and ask for a decision without playing a turn, so the order of these assignments stands
 * in for the course of a battle. The stages' own scripts are run the same way, against prepared
 * fighters.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages.Story;
using static Dorvane.Rules.Battle.BaseEnemyAi;
using static Dorvane.Rules.Battle.Buff;

namespace Dorvane.Rules.Tests.Battle;

public class EnemyAiTests
{
    /// <summary>
    /// The delegate receives the script itself, because the helpers of the base class are protected
    /// and can be reached just through the public methods here. Without places, the preferences of
    /// the base class apply.
    /// </summary>
    sealed class Script(Func<Script, SkillDecision?> decide, params int[] places) : BaseEnemyAi
    {
        public override int[] preferedPosition => places.Length > 0 ? places : base.preferedPosition;
        protected override SkillDecision? Decide() => decide(this);
        /// <summary>
        /// This is the ID that Blow gives to its skills, so the fighter must hold such a skill.
        /// </summary>
        public SkillDecision On(TargetType target) => Use("SKI_ENE001_001", target);
        public SkillDecision Strike(int draws)
        {
            // The results are thrown away. The draws merely move the random numbers on before the
            // target is chosen.
            for (var draw = 0; draw < draws; draw++) Roll(2);
            return On(TargetType.RNG);
        }
        public SkillDecision Go() => MoveToPreferPositionDecision();
        public SkillDecision Ultimate(bool byTarget) => byTarget ? Use("SKI_ULT", TargetType.RNG) : Use("SKI_ULT");
    }

    /// <summary>One enemy with a plain attack, against four heroes.</summary>
    static (Fight Fight, Character Self) Scene(string to = "oooo", int enemies = 1)
    {
        var fight = new Fight(team: 4, stage: new TestStage(1, enemies));
        // Replaces the stage's skills for the first enemy alone. Further enemies keep theirs.
        fight.Enemy().skillList = [Fight.Blow(5, to)];
        return (fight, fight.Enemy());
    }

    [Theory]
    [InlineData(TargetType.MAX_HP, 2)]
    [InlineData(TargetType.MIN_HP, 1)] // the weakest is immune, and of two equal ones the first is taken
    [InlineData(TargetType.FRONTLINE, 0)]
    [InlineData(TargetType.MID1, 1)]
    [InlineData(TargetType.MID2, 2)]
    [InlineData(TargetType.BACKLINE, 3)]
    [InlineData(TargetType.STUNNED, 3)]
    [InlineData(TargetType.SINGLE_BLED_ONLY, 0)]
    public void Target_rules_pick_the_right_fighter_unless_one_provokes(TargetType rule, int expected)
    {
        var (fight, self) = Scene();
        // Place 2 has the most HP with 70. Place 0 has the least with 40 but is immune, so the
        // lowest HP is sought among the others. FRONTLINE still picks place 0, and so does
        // SINGLE_BLED_ONLY, although nobody bleeds.
        foreach (var (hero, hp) in fight.Core.player1.fighterList.Zip([40, 55, 70, 55])) hero.HP = hp;
        fight.Hero(0).AddBuff(BuffType.Immune, 1, "");
        fight.Hero(3).AddBuff(BuffType.Stunned, 1, "");
        Assert.Equal([fight.Hero(expected)], new Script(ai => ai.On(rule)).GetSkillDecision(self)!.targetfighters);

        // A provoking fighter overrides the rule in each case. For MAX_HP and MID2 the target was
        // the same before.
        fight.Hero(2).AddBuff(BuffType.Provoked, 1, "");
        Assert.Equal([fight.Hero(2)], new Script(ai => ai.On(rule)).GetSkillDecision(self)!.targetfighters);
    }

    /// <summary>Scripts draw more or less often as the battle changes, but the player has been told the target.</summary>
    [Fact]
    public void The_random_target_of_an_enemy_doesnt_depend_on_how_often_its_script_has_drawn()
    {
        var (_, self) = Scene();
        for (var seed = 1ul; seed <= 20; seed++)
            Assert.Same(Target(seed, draws: 0), Target(seed, draws: 1));

        Character Target(ulong seed, int draws)
        {
            // Both calls start from the same seed. If the target came from the numbers that Roll
            // uses, the extra draw would shift it for some of the twenty seeds.
            self.Whim = new(seed);
            return Assert.Single(new Script(ai => ai.Strike(draws)).GetSkillDecision(self)!.targetfighters);
        }
    }

    [Fact]
    public void A_custom_skill_set_takes_precedence_over_the_script()
    {
        var fight = new Fight(team: 2, stage: new TestStage(1));
        // The script itself just passes, so a skill in the decision can come only from the custom
        // set, and a pass means that the set had nothing to offer.
        var (hero, script) = (fight.Hero(), new Script(static _ => SkillDecision.Pass()));
        var (opening, buff) = (hero.skillList.Find(skill => skill.ID == "SKI_ARD_002")!, hero.skillList.Find(skill => skill.ID == "SKI_ARD_004")!);
        hero.fighter!.customSkills = [new() { skillSlot = 1, skillCode = opening.ID, isFirstTurn = true }, new() { skillSlot = 2, skillCode = buff.ID, isAlwaysActive = true }];
        Assert.Same(opening, script.GetSkillDecision(hero)!.skillUse);

        // A previous skill ends the first turn for the custom set, so the opening drops out and
        // the second slot has its chance.
        hero.previousUsedSkill = opening;
        Assert.Same(buff, script.GetSkillDecision(hero)!.skillUse);
        // While the fighter holds the buff, the skill isn't repeated, and the decision falls back
        // to the script. The cast rate of 100 set below lifts this restraint.
        hero.AddBuff(buff.Icons[0].Type, 2, hero.ID);
        Assert.Equal(SkillDecision.DecisionType.PASS_TURN, script.GetSkillDecision(hero)!.decisionType);
        hero.fighter.customSkills[1].castRate = 100;
        Assert.Same(buff, script.GetSkillDecision(hero)!.skillUse);
    }

    /// <summary>Otherwise a team that plays by itself could hide for ever, and its opponent would have to give up.</summary>
    [Fact]
    public void A_custom_skill_set_never_hides_the_whole_team()
    {
        var fight = new Fight(team: 2, stage: new TestStage(1));
        var (hero, script) = (fight.Hero(), new Script(static _ => SkillDecision.Pass()));
        var barrier = fight.Core.content.GetSkill("SKI_DUL_013")!;
        hero.skillList.Add(barrier);
        // With every condition for casting met, the rule against hiding the whole team is the one
        // thing left that can stop the barrier.
        hero.fighter!.customSkills = [new() { skillCode = barrier.ID, isFirstTurn = true, isAlwaysActive = true, castRate = 100 }];
        Assert.Same(barrier, script.GetSkillDecision(hero)!.skillUse);
        // The other hero is now hidden, so the barrier would leave nobody visible.
        fight.Hero(1).AddBuff(BuffType.Stealth, 2, "");
        Assert.Equal(SkillDecision.DecisionType.PASS_TURN, script.GetSkillDecision(hero)!.decisionType);
        // Asked again after the first turn, where the skill would be due by isAlwaysActive and the
        // cast rate instead of isFirstTurn.
        hero.previousUsedSkill = barrier;
        Assert.Equal(SkillDecision.DecisionType.PASS_TURN, script.GetSkillDecision(hero)!.decisionType);
    }

    [Fact]
    public void A_group_skill_targets_the_whole_group_or_only_bleeding_fighters()
    {
        // The group covers places 1 to 3. A rule for a single target such as MIN_HP doesn't narrow
        // it, but BLED_ONLY does.
        var (fight, self) = Scene("xccc");
        fight.Hero(2).AddBuff(BuffType.Bled, 1, "");
        Assert.Equal(fight.Core.player1.fighterList[1..], new Script(ai => ai.On(TargetType.MIN_HP)).GetSkillDecision(self)!.targetfighters);
        Assert.Equal([fight.Hero(2)], new Script(ai => ai.On(TargetType.BLED_ONLY)).GetSkillDecision(self)!.targetfighters);
    }

    [Theory]
    [InlineData(0, "SKI_ENE001_002_R")]
    [InlineData(1, "SKI_ENE001_001_R")]
    public void A_script_chooses_its_skill_by_the_places_of_its_targets(int weakened, string skill)
    {
        // The enemy comes from a real stage because the script asks for that enemy's own skills.
        // Only the place of the weakened hero differs between the cases.
        var fight = new Fight(team: 4, stage: new STG002_1());
        fight.Hero(weakened).AddBuff(BuffType.Weakened, 1, "");
        Assert.Equal(skill, new Dorvane.Rules.Battle.Ai.AI_ENE001_R_PatrolDrone_new().GetSkillDecision(fight.Enemy())!.skillUse!.ID);
    }

    [Fact]
    public void Scripts_use_ultimates_only_without_a_target_rule()
    {
        var (_, self) = Scene();
        self.ultimateSkill = Fight.Blow(9);
        // The new ID keeps the ultimate apart from the plain attack, which has the ID that Blow
        // assigns.
        self.ultimateSkill.ID = "SKI_ULT";
        Assert.Equal(SkillDecision.DecisionType.PASS_TURN, new Script(ai => ai.Ultimate(true)).GetSkillDecision(self)!.decisionType);
        Assert.Equal(self.ultimateSkill, new Script(ai => ai.Ultimate(false)).GetSkillDecision(self)!.skillUse);
    }

    [Theory]
    [InlineData(3, false, 2)]
    [InlineData(3, true, -1)]
    [InlineData(0, false, 1)]
    [InlineData(1, false, -1)]
    public void A_script_moves_its_fighter_one_place_toward_its_preferred_places(int from, bool locked, int to)
    {
        // The preferred places are 1 and 2. From 3 the way leads to 2, from 0 to 1, and at 1 the
        // fighter stays.
        var (fight, _) = Scene(enemies: 4);
        // With places 0 to 2 locked, the fighter at 3 has no neighbour to swap with.
        if (locked) foreach (var enemy in fight.Core.player2.fighterList.Take(3)) enemy.AddBuff(BuffType.Locked, 1, "");
        var decision = new Script(ai => ai.Go(), 1, 2).GetSkillDecision(fight.Enemy(from))!;
        // Here -1 means that the decision wasn't a move.
        Assert.Equal(to, decision.decisionType == SkillDecision.DecisionType.MOVE ? decision.targetMovePosition : -1);
    }

    [Theory]
    [InlineData("stealth")]
    [InlineData("disarmed")]
    [InlineData("no script")]
    [InlineData("no spirit")]
    public void An_enemy_without_a_script_attacks_and_one_without_a_usable_skill_passes(string why)
    {
        var fight = new Fight(team: 1, stage: new TestStage(1, 1));
        var (hero, enemy) = (fight.Hero(), fight.Enemy());
        // The enemy acts before the hero is first asked, so the hero's HP at that moment shows
        // what the enemy did.
        enemy.Speed = 400;
        enemy.skillList = [Fight.Blow(5, cost: why == "no spirit" ? 50 : 0)];
        // No script has this name, so the enemy falls back to a plain attack. The other three
        // cases take away its target or its skill, and it passes.
        enemy.enemyAi = "AI_NOBODY";
        if (why == "stealth") hero.AddBuff(BuffType.Stealth, 5, "");
        if (why == "disarmed") enemy.AddBuff(BuffType.Disarm, 5, "");
        var before = hero.HP;
        fight.UntilAsked();
        Assert.Equal(why == "no script", hero.HP < before);
    }

    /// <summary>
    /// Taken from the registered names, so a new script with this prefix is tested without a change
    /// here.
    /// </summary>
    public static TheoryData<string> FighterScripts => [.. PlayerAI.ScriptNames.Where(name => name.StartsWith("AI_ENE_FT_", StringComparison.Ordinal))];

    /// <summary>No stage uses these scripts yet, so no other test would find a mistyped skill.</summary>
    [Theory]
    [MemberData(nameof(FighterScripts))]
    public void Scripts_of_fighter_enemies_find_a_skill_at_every_place(string name)
    {
        var (fight, _) = Scene(enemies: 4);
        // The name must match a class in this namespace with a constructor without parameters, or
        // the test fails here.
        var script = (BaseEnemyAi)Activator.CreateInstance(typeof(BaseEnemyAi).Assembly.GetType("Dorvane.Rules.Battle.Ai." + name)!)!;
        foreach (var self in fight.Core.player2.fighterList)
        {
            self.skillList = [.. Enumerable.Range(1, 8).Select(number => Fight.Blow(5))];
            // The skill IDs are built from the fourth part of the script's name: AI_ENE_FT_X would
            // get SKI_X_001_POC to SKI_X_008_POC. A script that asks for another ID finds nothing
            // to use.
            foreach (var (index, skill) in self.skillList.Index()) skill.ID = $"SKI_{name.Split('_')[3]}_00{index + 1}_POC";
            for (var round = 0; round < 5; round++)
            {
                var decision = script.GetSkillDecision(self)!;
                Assert.NotEmpty(decision.targetfighters);
                self.previousUsedSkill = decision.skillUse;
                // HP falls from 50 to 38, 26, 14 and 2 over the five rounds. Together with the
                // previous skill this leads a script into branches that a fresh fighter wouldn't
                // reach.
                self.HP = Math.Max(1, self.HP - 12);
            }
        }
    }
}
