/*
 * Compares what the forecast methods of SkillProcess announce with what really happens. Each test
 * asks for the forecast first, then carries out the skill on the same fighters and compares the
 * HP. The first two tests and the last set up single situations, while the battle test collects
 * forecasts from random play in all stages. The order matters throughout: using a skill changes HP
 * and buffs, so a forecast made afterwards would describe another situation.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Tests.Battle;

/// <summary>The damage that is announced to the player must be the damage that is dealt.</summary>
public sealed class ForecastTests
{
    /// <summary>
    /// Damage is random within its range, so each case is repeated with this many seeds.
    /// </summary>
    const int Tries = 8;

    public static TheoryData<BuffType, BuffType, string> Cases
    {
        get
        {
            // Each case names the attacker's buff, the enemy's buff and the enemy's element. Buffs
            // are mostly varied on one side at a time; the last two cases mix both sides with an
            // element.
            var cases = new TheoryData<BuffType, BuffType, string>();
            // Rage means that the fighter has full spirit.
            foreach (var own in (BuffType[])[None, AttackUp, AttackUpEx, AttackDown, Rage]) cases.Add(own, None, "");
            foreach (var met in (BuffType[])[Shield, ShieldEx, Weakened, Immune, BuffType.Barrier, Rage, Bled]) cases.Add(AttackDown, met, "");
            cases.Add(Rage, Weakened, "WATER");
            cases.Add(AttackUp, Shield, "EARTH");
            return cases;
        }
    }

    [Theory]
    [MemberData(nameof(Cases))]
    public void Every_skill_deals_the_forecast_damage(BuffType own, BuffType met, string element)
    {
        foreach (var id in GameContent.BuiltIn.Skills.Where(static skill => skill is
        { useOnSide: SkillCore.SideName.Enemy, skillAttackType: SkillCore.SkillAttackType.Attack, DealsDamage: true }).Select(static skill => skill.ID))
            foreach (var level in (int[])[1, 2])
            {
                // Misses and critical hits are ruled out, since the range from Foresee includes
                // neither.
                var skill = GameContent.BuiltIn.GetSkill(id)!.AtLevel(level);
                (skill.accuracy, skill.criticalChance) = (1000, 0);
                for (var seed = 1; seed <= Tries; seed++)
                {
                    // Each try starts from a new fight, so no buff or lost HP is carried over.
                    // With 5000 HP the enemy survives, and the damage is not cut short by a
                    // knock-out.
                    var fight = new Fight(team: 2, stage: new TestStage(1, 1), seed: (ulong)seed).TakeOver();
                    var (hero, enemy) = (fight.Hero(), fight.Enemy());
                    (hero.Power, hero.characterElement, enemy.HP, enemy.maxHP, enemy.characterElement) = (70, "WIND", 5000, 5000, element);
                    Give(hero, own, hero.ID);
                    // A team-mate who has marked the enemy joins the combination.
                    Give(enemy, met, fight.Hero(skill.skillProcess.isTeamCombo ? 1 : 0).ID);

                    var (bare, real) = (skill.skillProcess.Foresee(hero), skill.skillProcess.Foresee(hero, enemy));
                    // Without a target, the forecast can only know the attacker. It must match the
                    // one with a target when the enemy has neither buff nor element and the skill
                    // has no damageChange of its own.
                    if (met == None && element.Length == 0 && skill.skillProcess.damageChange is null) Assert.Equal(bare, real);
                    if (level == 2) skill.skillProcess.ProcessLv2(hero, [enemy]);
                    else skill.skillProcess.Process(hero, [enemy]);
                    var dealt = enemy.maxHP - enemy.HP;
                    Assert.True(dealt >= real.Low && dealt <= real.High, $"{id} at level {level} deals {dealt}, not {real}");
                }

                static void Give(Character fighter, BuffType buff, string from)
                {
                    // Rage is entered as a state of the fighter and not added as a buff, and None
                    // adds nothing.
                    if (buff == Rage) fighter.EnterRagingMode();
                    else if (buff != None) fighter.AddBuff(buff, 1, from);
                }
            }
    }

    [Fact]
    public void A_combination_ends_in_last_stand_or_a_knock_out_as_foreseen()
    {
        var skill = GameContent.BuiltIn.GetSkill("SKI_CRD_006")!.AtLevel(1);
        (skill.accuracy, skill.criticalChance) = (1000, 50);
        // Collects each pairing of forecast and outcome that occurs. Being a set, it records that
        // something happened, not how often.
        HashSet<(string Foreseen, bool Falls)> ends = [];
        // From less to more than what the first blow can take.
        for (var health = 8; health < 40; health++)
            for (var seed = 1ul; seed <= Tries; seed++)
            {
                var fight = new Fight(team: 2, stage: new TestStage(1, 1), seed: seed).TakeOver();
                var (hero, enemy) = (fight.Hero(), fight.Enemy());
                (hero.Power, enemy.maxHP, enemy.HP, enemy.hasLastStand) = (70, 500, health, true);
                // The lock comes from the team-mate, which makes that team-mate join the
                // combination.
                enemy.AddBuff(Locked, 1, fight.Hero(1).ID);
                // This is the range of the joined blow alone, which lands before the hero's own.
                var (low, high) = skill.skillProcess.ForeseeJoined(hero, enemy);
                skill.skillProcess.Process(hero, [enemy]);
                Assert.True(enemy.lastStand);
                // If even the lowest joined blow takes all HP, it uses up last stand and the next
                // blow knocks out. If the highest does not, the enemy is still standing when the
                // hero strikes, and last stand catches that blow.
                ends.Add((health <= low ? "K.O." : health > high ? "last stand" : "either", enemy.HP == 0));
            }
        // All four pairings must occur, and no other: between the two limits, both outcomes have
        // to be seen. Ordinal order puts the capital K first.
        Assert.Equal([("K.O.", true), ("either", false), ("either", true), ("last stand", false)], ends.OrderBy(static end => end.Foreseen, StringComparer.Ordinal).ThenBy(static end => end.Falls));
    }

    /// <summary>What is foreseen for one target of a blow: how it ends if it hits, and how likely it does.</summary>
    /// <param name="Hindrance">Who can get in the way.</param>
    readonly record struct Promise(Character Target, int Health, string End, int Chance, string Hindrance)
    {
        /// <summary>
        /// Must be called before the skill is used, because it stores the target's HP of that
        /// moment for later comparison.
        /// </summary>
        public static Promise Of(Character fighter, SkillCore.Skill skill, Character target)
        {
            var ((low, high), before) = (skill.skillProcess.Foresee(fighter, target), skill.skillProcess.ForeseeJoined(fighter, target));
            // The target surely stands if even a critical hit, with 1 added for rounding, takes
            // less than its HP. With 30 HP, a blow of 32 to 36 is deadly: after a joined blow of
            // 10 to 12 it ends in last stand, after one of 31 to 34 the target falls, and after
            // one of 28 to 32 the end is open.
            var end = high * SkillProcess.CriticalFactor + 1 < target.HP ? "stands" : low < target.HP ? "open"
                : !target.hasLastStand || target.lastStand || before.Low >= target.HP ? "falls" : before.High < target.HP ? "last stand" : "open";
            // Two percentages are multiplied: an 80 percent hit with a 50 percent chance to reach
            // this target gives 40.
            return new(target, target.HP, end, skill.skillProcess.ForeseeHit(fighter, target) * fighter.Core.ForeseeAim(fighter, skill, target) / 100,
                target.IsHasBuff(Guarded) ? "guard" : !target.IsHasBuff(Provoked) && fighter.Enemies.Exists(static enemy => enemy.IsHasBuff(Provoked)) ? "provoker" : "");
        }

        /// <summary>
        /// Compares the target's present HP with the stored value, so it only means something once
        /// the skill has been used. A blow that takes no HP counts as a miss.
        /// </summary>
        public bool HasHit => Target.HP < Health;

        /// <summary>
        /// Last stand is recognised by exactly 1 HP; a target in last stand with more than that
        /// counts as standing.
        /// </summary>
        public string Result => Target.HP == 0 ? "falls" : Target.lastStand && Target.HP == 1 ? "last stand" : "stands";
    }

    /// <summary>Equipped fighters make random choices in all stages. A rule that the forecast has forgotten shows up here.</summary>
    [Fact]
    public void In_whole_battles_blows_hit_and_end_as_foreseen()
    {
        List<(string End, int Chance, string Hindrance, bool HasHit)> blows = [];
        // The running number serves as seed, so the twelve rounds through the stages all differ.
        // Sorting the names keeps each seed with the same stage from run to run.
        foreach (var (seed, name) in Enumerable.Repeat(StageLibrary.Names.Order(), 12).SelectMany(static names => names).Index())
        {
            // The player's choices have their own dice, so they use up none of the random numbers
            // of the battle.
            var person = new Dice((ulong)seed);
            new Fight(stage: StageLibrary.Create(name), seed: (ulong)seed, heroes: [.. Enumerable.Range(1, 4).Select(Equip)]) { Answer = Choose }.Core.Run(longest: 600);

            Fighter Equip(int id)
            {
                var fighter = Fighter.Create((Fighter.Class)person.Next(1, 9), id, 6);
                // Slots before the first skill slot take stones, the later ones artifacts. Only
                // the first two card slots are filled.
                for (var slot = 0; slot <= Fighter.FirstCardSlot + 1; slot++)
                    fighter.SetEquipment(slot, new() { item_id = slot < Fighter.FirstSkillSlot ? person.Pick(RandomBattle.Content.Stones).id : person.Pick(RandomBattle.Content.Artifacts).id });
                return fighter;
            }

            void Choose(Player player, Character fighter)
            {
                // Extra spirit on every turn brings the costlier skills into play more often.
                fighter.IncreaseFS(20);
                var skill = person.Pick(player.GetOfferedSkills(fighter));
                var targets = Aim.Of(fighter, skill).Choose(person);
                // Forecasts are made only for skills that damage enemies; the list stays empty for
                // others.
                List<Promise> made = skill is { minDamage: > 0, useOnSide: SkillCore.SideName.Enemy } ? targets.ConvertAll(target => Promise.Of(fighter, skill, target)) : [];
                // A non-empty answer means that the skill was refused. The forecasts are then
                // dropped, and a random choice takes the turn instead.
                if (player.UseSkill(fighter, skill, targets).Length > 0)
                {
                    RandomBattle.Choose(player, fighter, person);
                    return;
                }
                // A blow that missed says nothing about its end, and an open end allows any
                // result.
                foreach (var promise in made)
                    Assert.True(!promise.HasHit || promise.End == "open" || promise.End == promise.Result, $"{name}, seed {seed}: {skill.ID} on {promise}, but {promise.Result} with {promise.Target.HP} HP");
                blows.AddRange(made.Select(static promise => (promise.End, promise.Chance, promise.Hindrance, promise.HasHit)));
            }
        }
        // Each kind of end has been promised often enough to be tested.
        Assert.All((string[])["stands", "last stand", "falls"], end => Assert.True(blows.Count(blow => blow.End == end) > 50, end));
        // The average promised chance must be within 6 points of the share that hit: 170 hits in
        // 200 blows make 85. Separate groups keep an error with guards or provokers from vanishing
        // among the plain blows.
        foreach (var alike in blows.GroupBy(static blow => blow.Hindrance))
            Assert.Equal(alike.Average(static blow => blow.Chance), 100.0 * alike.Count(static blow => blow.HasHit) / alike.Count(), tolerance: 6);
    }

    [Theory]
    [InlineData(400, false)]
    [InlineData(400, true)]
    [InlineData(90, false)]
    public void Every_healing_skill_gives_back_what_is_announced(int health, bool bleeds)
    {
        var announced = 0;
        foreach (var id in GameContent.BuiltIn.Skills.Where(static skill => skill is { isHealing: true, useOnSide: not SkillCore.SideName.Enemy }).Select(static skill => skill.ID))
            foreach (var level in (int[])[1, 2])
            {
                var fight = new Fight(team: 2, stage: new TestStage(1, 1)).TakeOver();
                var skill = GameContent.BuiltIn.GetSkill(id)!.AtLevel(level);
                var healer = fight.Core.GetNowTurnFighter()!;
                // Skills for oneself are tested on the healer, all others on a team-mate.
                var patient = skill.useOnSide == SkillCore.SideName.Self ? healer : fight.Core.player1.fighterList.Find(mate => mate != healer)!;
                (healer.Power, healer.SP, healer.extraHeal, patient.maxHP, patient.HP) = (70, 100, .5f, 1000, health);
                if (bleeds) patient.AddBuff(Bled, 1, patient.ID);
                var points = skill.skillProcess.ForeseeHeal(healer, patient);
                // Final Stand heals nobody who has more than a tenth left.
                if (id == "SKI_CRD_001") Assert.Equal(health > 100, skill.skillProcess.WithholdsHeal(healer, patient));
                // Of some enemies, the game only says that they heal.
                if (points == 0 && skill.characterType == Fighter.Class.Monster) continue;
                // Counts real forecasts, because the comparison below would also pass if forecast
                // and healing were both zero.
                if (points > 0) announced++;
                if (level == 2) skill.skillProcess.ProcessLv2(healer, [patient]);
                else skill.skillProcess.Process(healer, [patient]);
                // Healing may arrive some time after the skill, so the fight runs for up to 90
                // steps, about three seconds, and stops at the first change. If nothing was
                // announced, HP must stay the same for that whole time.
                for (var step = 0; step < 90 && patient.HP == health; step++) fight.Core.Advance(1 / 30f);
                Assert.True(patient.HP == health + points, $"{id} at level {level} heals {patient.HP - health}, not {points}");
            }
        // Guards against a test that passes only because hardly any skill announced something.
        Assert.True(announced > 20, $"{announced}");
    }
}
