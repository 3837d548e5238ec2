/*
 * Tests the skill table and the damage rules on three scales: the table rows compared with the
 * skill classes, whole battles on built-in content, and single blows between two prepared
 * fighters. Battle, Sure and Use serve the larger cases, while Duel gives a neutral pair whose
 * enemy has 500 HP, so the tests read damage as 500 minus what is left. Most blows go straight to
 * DealDamage or through Use; tests that depend on turns go through FighterUseSkillToTargets, which
 * needs a fighter whose turn it is. Every case builds its own battle or duel, so buffs, HP and
 * spirit don't leak from one to the next.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using static Dorvane.Rules.Battle.Buff.BuffType;
using BuffEvent = Dorvane.Rules.Battle.Buff.BuffEvent;
using BuffType = Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Tests.Battle;

public sealed class SkillTests
{
    /// <summary>A battle that is ready to start: a team of four on the left, the first enemies of a stage on the right.</summary>
    static PlayCore Battle(bool auto = true) => new(new BattleSetup
    {
        Seed = 1,
        Content = GameContent.BuiltIn,
        Stage = StageLibrary.Create("STG001_6"),
        Team = [.. new[] { Fighter.Class.Bodyguard, Fighter.Class.AllRounder, Fighter.Class.Acrobat, Fighter.Class.Trickster }
            .Select((kind, slot) => Fighter.Create(kind, 1001 + slot, level: 6))],
        AutoBattle = auto,
    });

    /// <summary>
    /// Raises the accuracy far beyond the 100 of an ordinary full chance, so that a random miss
    /// can't decide a test. An ID without a skill throws here, since the lookup result is used
    /// without a null check.
    /// </summary>
    static SkillCore.Skill Sure(string id, int level = 1)
    {
        var skill = GameContent.BuiltIn.GetSkill(id)!.AtLevel(level);
        skill.accuracy = 1000;
        return skill;
    }

    /// <summary>
    /// Calls the skill's process directly instead of through the core, so a test needs no running
    /// turn. Level 2 takes ProcessLv2, and any other level takes Process.
    /// </summary>
    static void Use(SkillCore.Skill skill, Character user, List<Character> targets)
    {
        if (skill.level == 2) skill.skillProcess.ProcessLv2(user, targets);
        else skill.skillProcess.Process(user, targets);
    }

    [Fact]
    public void Skill_classes_and_table_rows_match()
    {
        // IsSubclassOf also finds indirect descendants. IsPublic is false for nested types, so a
        // helper class inside another class needs no row.
        var classes = typeof(SkillProcess).Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(SkillProcess)) && !type.IsAbstract && type.IsPublic).Select(type => type.Name);
        // Both sides are sorted, so the order of rows is free, but a repeated ID still fails
        // because the sequences then differ in length.
        Assert.Equal(classes.Order(), GameData.Rows("skills.tsv").Select(row => row["id"]).Order());
    }

    /// <summary>
    /// The comparison works in both directions: a Monster row that isn't an attack must have a text
    /// in its change column, and every other row must leave that column empty.
    /// </summary>
    [Fact]
    public void What_an_enemys_skill_changes_is_told_unless_it_is_a_blow() =>
        Assert.All(GameData.Rows("skills.tsv"), static row => Assert.Equal(row["class"] == "Monster" && row["type"] != "attack", row["change"].Length > 0));

    /// <summary>
    /// The health value also selects the kind of targets: 0 passes an empty list, 1 brings the
    /// targets down to 1 HP so that they can fall during the skill, and 1000 leaves anyone with no
    /// more HP than that untouched.
    /// </summary>
    [Fact]
    public void No_skill_stops_the_battle_whatever_its_targets()
    {
        foreach (var row in GameData.Rows("skills.tsv"))
            foreach (var level in (int[])[1, 2])
                foreach (var health in (int[])[0, 1, 1000])
                {
                    // Each combination needs a new battle, since the one before has changed HP,
                    // spirit and perhaps the fighters present. Without automatic play the core
                    // stops at a choice, which gives the test a fighter whose turn it is.
                    var core = Battle(auto: false);
                    while (!core.IsWaitingForChoice) core.Advance(.1f);
                    var user = core.GetNowTurnFighter()!;
                    user.SP = 100;
                    var skill = Sure(row["id"], level);
                    // Skills for the fallen get no targets at any health value, because these
                    // lists hold the fighters still standing.
                    var targets = skill.skillProcess.IsForFallen ? [] : skill.useOnSide == SkillCore.SideName.Enemy ? core.player2.fighterList : core.player1.fighterList;
                    // Math.Min only lowers HP, so nobody is healed by the preparation. The user is
                    // spared even when the skill is aimed at its own side.
                    foreach (var target in targets)
                        if (target != user && health > 0) target.HP = Math.Min(target.HP, health);

                    // The spread hands over a new list, so a fighter leaving the side's own list
                    // during the skill doesn't change the list of targets.
                    core.FighterUseSkillToTargets(user, health == 0 ? [] : [.. targets], skill);
                    Assert.True(user.IsActing || skill.skillProcess.BringsFighter, $"{skill.ID} at level {level} shows nothing");
                    // The skill is over when the battle ends, the next fighter is asked, or
                    // choices are on offer. Time is simulated in steps of 0.1, and the limit of 30
                    // turns a standstill into a failure that names the skill instead of an endless
                    // loop.
                    for (var time = 0f; !core.gameEnd && !core.IsWaitingForChoice && core.Choices.Count == 0; time += .1f)
                    {
                        Assert.True(time < 30, $"{skill.ID} at level {level} stopped the battle");
                        core.Advance(.1f);
                    }
                }
    }

    [Fact]
    public void A_miss_causes_no_bleeding_and_only_some_skills_still_bring_spirit()
    {
        // Accuracy of -1000 forces the miss, and spirit starts at 0, so the 20 left by the second
        // skill can only have come from using it.
        foreach (var (id, spirit) in (ReadOnlySpan<(string, int)>)[("SKI_ACB_004", 0), ("SKI_ACB_016", 20)])
        {
            var core = Battle();
            var (user, target) = (core.player1.fighterList[1], core.player2.fighterList[3]);
            user.SP = 0;
            var skill = Sure(id);
            skill.accuracy = -1000;
            Use(skill, user, [target]);
            Assert.False(target.IsHasBuff(Bled));
            Assert.Equal(spirit, user.SP);
        }
    }

    [Fact]
    public void An_ultimate_grows_with_its_fighter_and_costs_all_spirit()
    {
        var core = Battle();
        var user = core.player1.fighterList[2];
        var skill = user.ultimateSkill!;
        Assert.Equal(("Dragon Claw", 30, 40, "Deal damage to a single enemy cause them to 'Bleed' and <color=green>'Weakened'</color> for 2 turns."),
            (skill.name, skill.minDamage, skill.maxDamage, skill.description));
        // The fighter's own ultimate deals 30 to 40, while the content still gives 25 to 35 under
        // the same ID. Growth must therefore stay with the fighter and not reach the shared
        // content.
        Assert.Equal((25, 35), (GameContent.BuiltIn.GetSkill(skill.ID)!.minDamage, GameContent.BuiltIn.GetSkill(skill.ID)!.maxDamage));

        (user.SP, skill.accuracy) = (100, 1000);
        Use(skill, user, [.. core.player2.fighterList]);
        Assert.Equal(0, user.SP);
        Assert.All(core.player2.fighterList, enemy => Assert.True(enemy.IsHasBuff(Bled)));
    }

    /// <summary>A hero without power and element, and an enemy with plenty of HP.</summary>
    static (Character Hero, Character Enemy) Duel()
    {
        // Without power and element the roll of the skill is the only base for the damage, which
        // lets the tests expect exact numbers.
        var fight = new Fight();
        var (hero, enemy) = (fight.Hero(), fight.Enemy());
        (hero.Power, hero.characterElement, enemy.HP, enemy.maxHP) = (0, "", 500, 500);
        return (hero, enemy);
    }

    /// <summary>
    /// All rows start from a blow of 9. In the third, the finisher makes it 11, and Weakened adds
    /// its usual half, 5.5 cut to 5. In the last, Locked isn't the mark that this finisher looks
    /// for, so the 9 stays.
    /// </summary>
    [Theory]
    [InlineData(ExecuteLockCombo, 13, SetCombo)]
    [InlineData(ExecuteLockCombo, 16, SetCombo, Locked)] // each bonus is cut to a whole number
    [InlineData(ExecuteWeakCombo, 11 + 5, Weakened)]
    [InlineData(ExecuteStunCombo, 11, Stunned)]
    [InlineData(ExecuteStunCombo, 9, Locked)]
    public void Combination_finishers_deal_more_damage_to_marked_targets(BuffType finisher, int damage, params BuffType[] marks)
    {
        var (hero, enemy) = Duel();
        foreach (var mark in marks) enemy.AddBuff(mark, BuffEvent.None, BuffEvent.TurnSelfEnd, 1, hero.ID);
        Fight.Blow(9).skillProcess.DealDamage(hero, [enemy], finisher);
        Assert.Equal(500 - damage, enemy.HP);
    }

    /// <summary>The buffs of both fighters, the damage of an attack with 10 to each of them, and the attacker's buffs afterwards.</summary>
    [Theory]
    [InlineData("", "", 10, 0, "")]
    [InlineData("AttackUp:2", "", 15, 0, "AttackUp:1")]
    [InlineData("AttackUpEx:2", "", 17, 0, "AttackUpEx:1")]
    [InlineData("AttackDown:2", "", 5, 0, "AttackDown:1")]
    [InlineData("Drain:2", "", 10, -10, "Drain:1")] // half of the roll for the skill itself, and half of the blow
    [InlineData("Rage", "", 12, 0, "")]
    [InlineData("", "Weakened:1", 15, 0, "")]
    [InlineData("", "Counter:1", 10, 6, "")] // a tenth of the power, less the attacker's defence
    public void Damage_depends_on_the_buffs_of_both_fighters(string held, string met, int taken, int paid, string left)
    {
        // The hero starts at 100 of 500 HP, which leaves room for the healing by Drain to show as
        // a negative price. For Counter, a tenth of 80 is 8, and a defence of 25 percent leaves 6.
        var (hero, enemy) = Duel();
        (hero.HP, hero.maxHP, hero.defense, enemy.Power) = (100, 500, 25, 80);
        // Rage is entered through its own method. Having no colon, it doesn't match the two-part
        // pattern below, and neither does an empty text, so neither adds a buff there.
        if (held == "Rage") hero.EnterRagingMode();
        // The hero's buffs count down on attacking and the enemy's on being hit, so a single blow
        // turns AttackUp:2 into AttackUp:1 and uses up anything held once.
        foreach (var (fighter, buff, end) in new[] { (hero, held, BuffEvent.Attack), (enemy, met, BuffEvent.Damaged) })
            if (buff.Split(':') is [var name, var number]) fighter.AddBuff(Enum.Parse<BuffType>(name), BuffEvent.None, end, int.Parse(number), "");
        Fight.Blow(10).skillProcess.DealDamage(hero, [enemy]);
        Assert.Equal((taken, paid, left), (500 - enemy.HP, 100 - hero.HP, Fight.Held(hero)));
    }

    [Theory]
    [InlineData(None, DodgeUp, 60)]
    [InlineData(None, DodgeUpEx, 40)]
    [InlineData(AccUp, DodgeUpEx, 150)]
    public void Dodging_lowers_the_hit_chance_unless_the_hit_is_guaranteed(BuffType aim, BuffType dodge, int chance)
    {
        // From a chance of 100, DodgeUp leaves 60 and DodgeUpEx 40. With AccUp the result is 150,
        // above the starting value, so the dodge buff takes nothing away.
        var (hero, enemy) = Duel();
        if (aim != None) hero.AddBuff(aim, 1, "");
        enemy.AddBuff(dodge, 1, "");
        Assert.Equal(chance, Fight.Blow(10).skillProcess.GetHitChance(hero, enemy, 100));
    }

    [Theory]
    [InlineData("SKI_CRD_003", ShieldEx, 10)]
    [InlineData("SKI_CRD_009", ShieldEx, 4)]
    [InlineData("SKI_CRD_009", Shield, 6)]
    public void Some_cards_ignore_shields(string id, BuffType shield, int damage)
    {
        var (hero, enemy) = Duel();
        enemy.AddBuff(shield, 1, "");
        // The upper bound is exclusive, so 10 and 11 fix the roll at 10, and no critical hit can
        // raise it. Shield then lets 6 through and ShieldEx 4, unless the card ignores them.
        var card = Sure(id);
        (card.minDamage, card.maxDamage, card.criticalChance) = (10, 11, 0);
        Use(card, hero, [enemy]);
        Assert.Equal(500 - damage, enemy.HP);
    }

    [Theory]
    [InlineData("ENE001", Fighter.Class.None, 10)]
    [InlineData("ENE_FT_BDG", Fighter.Class.None, 10)]
    [InlineData("ENE_FT_ARD", Fighter.Class.None, 15)] // an enemy built like an AllRounder
    [InlineData("", Fighter.Class.Bodyguard, 10)]
    [InlineData("", Fighter.Class.AllRounder, 15)]
    public void Some_cards_deal_half_as_much_again_to_their_own_class(string monster, Fighter.Class kind, int damage)
    {
        // The target's class can come from two places: the fighter it holds, or the monster ID of
        // an enemy flagged as a fighter. The bonus must work for both, and ENE001 has neither.
        var (hero, enemy) = Duel();
        (enemy.monsterID, enemy.isMonsterFighter) = (monster, monster.Contains("_FT_"));
        if (kind != Fighter.Class.None) enemy.fighter = Fighter.Create(kind, 11);
        var card = Sure("SKI_CRD_062");
        (card.minDamage, card.maxDamage, card.criticalChance) = (10, 11, 0);
        Use(card, hero, [enemy]);
        Assert.Equal(500 - damage, enemy.HP);
    }

    [Theory]
    [InlineData("", 12)]
    [InlineData("EARTH", 8)]
    public void An_attack_has_the_element_of_its_skill_or_else_of_its_fighter(string element, int damage)
    {
        // WATER raises the 10 against FIRE to 12, and EARTH lowers it to 8. The hero is WATER in
        // both rows, so the 8 shows that the skill's element replaces the fighter's and isn't
        // combined with it.
        var (hero, enemy) = Duel();
        (hero.characterElement, enemy.characterElement) = ("WATER", "FIRE");
        var blow = Fight.Blow(10);
        blow.element = element;
        blow.skillProcess.DealDamage(hero, [enemy]);
        Assert.Equal(500 - damage, enemy.HP);
    }

    /// <summary>Deals more damage for each debuff of its target.</summary>
    sealed class Harvest : SkillProcess
    {
        /// <summary>
        /// Each debuff adds a tenth of the blow: with three of them, 40 becomes 52. Process stays
        /// empty because the test calls DealDamage itself.
        /// </summary>
        public override (DamageChangeType Type, float Share)? damageChange => (DamageChangeType.DEBUFF_STACK, .1f);
        public override void Process(Character SetFighter, List<Character> SetTargetList) { }
    }

    [Theory]
    [InlineData(3, false, 52, 0)]
    [InlineData(0, false, 1, 0)]
    [InlineData(3, true, 0, 3)]
    [InlineData(0, true, 0, 0)]
    public void Damage_per_debuff_needs_debuffs_and_a_hit(int debuffs, bool dodged, int damage, int left)
    {
        // A hit uses up the debuffs it counted, while a dodged blow leaves all three in place. A
        // hit on a target without debuffs still deals 1.
        var (hero, enemy) = Duel();
        foreach (var debuff in new[] { Poisoned, Bled, Marked }.Take(debuffs)) enemy.AddBuff(debuff, 1, "");
        enemy.dodge = dodged ? 100 : 0;
        new Harvest { skill = Fight.Blow(40) }.DealDamage(hero, [enemy]);
        Assert.Equal((500 - damage, left), (enemy.HP, enemy.buffList.Count));
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(100, 0)]
    public void A_dodged_critical_hit_isnt_counted(int dodge, int criticals)
    {
        var (hero, enemy) = Duel();
        enemy.dodge = dodge;
        var blow = Fight.Blow(9);
        // The critical roll is certain at 1000, so only the dodge decides whether the core's
        // counter goes up.
        blow.criticalChance = 1000;
        blow.skillProcess.DealDamage(hero, [enemy]);
        Assert.Equal(criticals, hero.Core.fighterCritical);
    }

    [Theory]
    [InlineData(100, 0, 100)]
    [InlineData(50, 50, 100)]
    [InlineData(30, 20, 50)]
    public void Critical_chance_added_by_an_item_for_a_turn_counts_twice(int chance, int added, int percent)
    {
        var (hero, _) = Duel();
        // The hero's own rate is cleared, so the expected percentage is the sum of the skill's two
        // values: 30 and 20 give 50.
        hero.criRate = 0;
        var blow = Fight.Blow(10);
        (blow.criticalChance, blow.extraCriticalChance) = (chance, added);
        // Dividing the count of 1000 rolls by 10 gives a percentage. At 50 percent the standard
        // deviation is about 1.6 points, so a margin of 5 leaves room for chance.
        var criticals = Enumerable.Range(0, 1000).Count(_ => blow.skillProcess.CalculateDamage(hero, out var crit) > 0 && crit);
        Assert.InRange(criticals / 10f, percent - 5, percent + 5);
    }

    [Fact]
    public void Critical_ultimates_deal_critical_damage()
    {
        var (hero, enemy) = Duel();
        var blow = Fight.Blow(10);
        (blow.skillType, blow.criticalChance) = (SkillCore.SkillType.Ultimate, 50);
        var hits = Enumerable.Range(0, 40).Select(_ =>
        {
            // HP is restored before each blow, since 40 critical hits of 13 would add up to 520
            // and fell the enemy. Forty tries at 50 percent make it practically certain that both
            // results turn up.
            enemy.HP = 500;
            blow.skillProcess.DealDamage(hero, [enemy]);
            return (enemy.LastHit!.Value.Damage, enemy.LastHit.Value.IsCritical);
        }).Distinct().Order();
        Assert.Equal([(10, false), (13, true)], hits);
    }

    [Fact]
    public void A_fighter_who_has_marked_the_target_strikes_twice_in_a_combination()
    {
        var fight = new Fight(team: 2);
        // The high speed gives the hero the first turn, so that UntilAsked stops at the fighter
        // who is to lead the combination.
        fight.Hero().Speed = 400;
        fight.UntilAsked();
        var (hero, enemy) = (fight.Hero(), fight.Enemy());
        (enemy.HP, enemy.maxHP) = (500, 500);
        enemy.AddBuff(Locked, 2, fight.Hero(1).ID);
        enemy.AddBuff(SetCombo, BuffEvent.None, BuffEvent.Damaged, 2, hero.ID);
        // Fighters don't join a combination against their own team.
        enemy.AddBuff(Weakened, 2, fight.Enemy(1).ID);
        hero.AddBuff(AttackUp, 2, "");
        fight.Core.FighterUseSkillToTargets(hero, [enemy], Sure("SKI_CRD_006"));
        // The three blows are the hero's own, a second one for the hero's SetCombo mark, and one
        // by the partner who set Locked.
        Assert.Equal(3, fight.Log.Count(line => line.Contains("SKI_CRD_006 takes")));
        // The hero strikes twice, yet only one of the two counts of AttackUp is spent.
        Assert.Equal(1, hero.GetBuffCount(AttackUp));
        // The turn ends once, when the last blow is over.
        fight.Until(() => fight.Core.GetNowTurnFighter() != hero);
    }

    [Theory]
    [InlineData(PvpType.HUMAN_VS_HUMAN, 2)] // both see the same battle, each from its own side
    [InlineData(PvpType.HUMAN_VS_AI, 1)]
    public void Opponents_join_combinations_only_if_a_person_leads_them(PvpType pvp, int blows)
    {
        var fight = new Fight(team: 2, opponents: 2, pvp: pvp);
        var hero = fight.Hero();
        // The mark belongs to the leader's partner, who adds the second blow when a person leads
        // the opponents. Against an AI the leader strikes alone.
        hero.AddBuff(Locked, 2, fight.Enemy(1).ID);
        Use(Sure("SKI_CRD_006"), fight.Enemy(), [hero]);
        Assert.Equal(blows, fight.Log.Count(line => line.Contains("SKI_CRD_006 takes")));
    }
}
