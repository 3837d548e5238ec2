/*
 * Checks what fighters and battles look like once they are set up, mostly before any turn is
 * played. Character data is derived from Fighter records or written by hand, then given to a
 * Character or a PlayCore, and the tests read back skills, stats, sides and bonuses. Tournament
 * and live battles get their own cases because they level out differences between fighters. The
 * last test does run the clock, to measure how long each kind of action holds up the battle.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Tests.Battle;

public class SetUpTests
{
    [Fact]
    public void Skills_are_sorted_by_kind_and_by_their_effect_on_spirit()
    {
        // The fight only lends its core and player; the fighter under test is a fresh one, filled
        // by SetData.
        var fight = new Fight();
        var fighter = new Character(fight.Core, fight.Core.player1);
        fighter.SetData(new()
        {
            HP = 1,
            skillList = ["SKI_TST_002", "SKI_TST_006", "SKI_TST_005", "NO_SUCH_SKILL", "SKI_TST_001_ULT", "SKI_TST_001", "SKI_TST_011", "SKI_TST_004"],
        }, []);
        // Six of the eight codes remain: the unknown one is dropped without an error, and the
        // ultimate is kept out of skillList.
        Assert.Equal(["SKI_TST_001", "SKI_TST_004", "SKI_TST_006", "SKI_TST_002", "SKI_TST_011", "SKI_TST_005"], fighter.skillList.Select(skill => skill.ID));
    }

    [Fact]
    public void Each_fighter_has_its_own_copies_of_skills()
    {
        var fight = new Fight();
        // Both heroes have the same skills in the same order, so Zip pairs each skill with its
        // twin.
        foreach (var (one, other) in All(fight.Hero(0)).Zip(All(fight.Hero(1))))
        {
            Assert.Equal(one.ID, other.ID);
            Assert.NotSame(one, other);
            // The process must point back to the fighter's own copy. Otherwise a change to one
            // fighter's skill would not reach the code that carries it out.
            Assert.Same(one, one.skillProcess.skill);
            Assert.NotSame(GameContent.BuiltIn.GetSkill(one.ID), one);
        }
        Assert.Equal(SkillCore.SkillType.Ultimate, fight.Hero().ultimateSkill!.skillType);

        static IEnumerable<SkillCore.Skill> All(Character fighter) => [.. fighter.skillList, .. fighter.cardSkillList, fighter.ultimateSkill!];
    }

    [Fact]
    public void A_fighter_in_a_tournament_is_as_strong_as_a_new_one()
    {
        var (grown, beginner) = (Fight.Team(1, 1, level: 6)[0], Fight.Team(1, 1, level: 1)[0]);
        (grown.stats_upgrade_1, grown.skill_upgrade_1, grown.skill_upgrade_2) = (2, 3, 1);
        // Card order, equipment and a combat item are changed as well as level and upgrades, so
        // that a difference left over from any of them shows up in the description.
        grown.cards.Reverse();
        grown.SetEquipment(Fighter.FirstSkillSlot, new() { rid = 1, item_id = 20005 });
        grown.SetEquipment(Fighter.CombatItemSlot, new() { item_id = 139, amount = 2 });
        Assert.Equal(Describe(beginner), Describe(grown));
        // ForTournament must leave the fighter it is called on as it was: still level 6 and still
        // with one entry in equipments, to which the combat item does not add.
        Assert.Equal((6, 1), (grown.level, grown.equipments!.Count));

        // Puts everything that counts in a tournament into one text, so that a failed comparison
        // shows both fighters in full. The fighter passes through ForTournament first, and the
        // character data comes from that result.
        static string Describe(Fighter fighter)
        {
            var sent = fighter.ForTournament();
            var data = Character.GetCharacterDataByFighter(sent, true, GameContent.BuiltIn);
            var stats = (data.level, data.HP, data.Power, data.Speed, data.dodge, data.criRate, data.criDamage, data.accuracy, data.defense, data.resStun, data.resMove, data.resDebuf);
            return $"{stats} {string.Join(' ', sent.skills!.Select(static skill => skill.skill_code + skill.skill_level))} {string.Join(' ', data.cardSkillList)} "
                + $"{data.equipmentEffect?.Count} {data.combatItem?.item_id}";
        }
    }

    [Fact]
    public void Tournaments_ignore_bonuses_and_items()
    {
        var fighter = Fight.Team(1, 1, level: 6)[0];
        fighter.combatItem = new() { item_id = 139, amount = 2 };
        Character.CharacterData own = Character.GetCharacterDataByFighter(fighter, false, GameContent.BuiltIn),
            plain = Character.GetCharacterDataByFighter(fighter, true, GameContent.BuiltIn);
        // Without bonuses the data equals the total values alone; the fighter's own data adds the
        // extra health and attack on top.
        Assert.Equal((fighter.total_health, fighter.total_attack, fighter.total_speed), (plain.HP, plain.Power, plain.Speed));
        Assert.Equal((fighter.total_health + fighter.extra_health, fighter.total_attack + fighter.extra_attack), (own.HP, own.Power));
        // Makes sure that this fighter has bonuses at all. With extras of zero, the two
        // comparisons above would hold even if tournaments did not ignore them.
        Assert.True(own.HP > plain.HP && own.Power > plain.Power);
        Assert.Equal((fighter.combatItem, null), (own.combatItem, plain.combatItem));
        Assert.Equal((0, 100, true), (own.SP, own.maxSP, own.hasLastStand));
    }

    [Theory]
    [InlineData(new[] { 1, 1, 2 }, 1)]
    [InlineData(new[] { 1, 1 }, 2)]
    public void Custom_fighters_join_their_side_and_the_stage_adds_enemies_if_there_are_none(int[] sides, int enemies)
    {
        // A template for all recruits. Each copy differs only in its side, so all of them enter
        // the battle with the same ID.
        var recruit = new Character.CharacterData
        {
            ID = "Brawler7",
            characterType = Fighter.Class.Brawler,
            HP = 60,
            SP = 50,
            maxSP = 50,
            Power = 20,
            Speed = 10,
            skillList = ["SKI_BRL_002", "SKI_BRL_007"],
        };
        var battle = new PlayCore(new()
        {
            Seed = 1,
            Content = GameContent.BuiltIn,
            Team = [],
            Recruits = [.. sides.Select(side => recruit with { side = side })],
            Stage = new TestStage(2),
            Kind = new(PlayCore.GameMode.AVA, PvpType.AI_VS_AI),
            AutoBattle = true,
        });
        // With a recruit on side 2, the stage adds nobody. Without one, both enemies of the
        // TestStage appear.
        Assert.Equal((2, enemies), (battle.player1.fighterList.Count, battle.player2.fighterList.Count));
        // The recruits shared one ID, so the battle must have given each fighter a different one.
        Assert.Equal(2 + enemies, battle.player1.fighterList.Concat(battle.player2.fighterList).DistinctBy(fighter => fighter.ID).Count());
        Assert.True(battle.Run());
    }

    [Theory]
    [InlineData(PvpType.HUMAN_VS_HUMAN, 1)]
    [InlineData(PvpType.HUMAN_VS_AI, 3)]
    public void Live_battles_use_ultimates_of_level_one(PvpType pvp, int level)
    {
        // Level 6 fighters have ultimates of level 3, as the battle against the AI shows; only the
        // battle between humans lowers them to 1.
        var team = Fight.Team(1, 1, level: 6);
        var battle = new PlayCore(new()
        {
            Seed = 1,
            Content = GameContent.BuiltIn,
            Team = team,
            Opponents = Fight.Team(1, 11, level: 6),
            Kind = new(PlayCore.GameMode.PVP, pvp),
        });
        Assert.All(battle.GetFighterList(1).Concat(battle.GetFighterList(2)), fighter => Assert.Equal(level, fighter.ultimateSkill!.level));
        // The battle works on its own values: the record handed in keeps its core level in both
        // kinds of battle.
        Assert.Equal(5, team[0].GetCoreLevel());
    }

    /// <summary>HP, power and defence of fighters who have 100 of each without the bonus.</summary>
    [Theory]
    [InlineData("FIRE WATER EARTH", 100, 100, 100)]
    [InlineData("FIRE WATER FIRE", 100, 120, 100)]
    [InlineData("WATER FIRE WATER FIRE", 115, 120, 100)]
    [InlineData("FIRE WATER EARTH WIND", 100, 100, 110)]
    [InlineData("FIRE Fire", 100, 100, 100)]
    public void Two_equal_or_four_different_elements_strengthen_the_team(string elements, int health, int power, int defense)
    {
        // Recruits start with exactly 100 of each value, so the results read as percentages. In
        // "FIRE WATER FIRE" the pair gives 120 power to the WATER fighter too, and two pairs add
        // up. "FIRE Fire" is no pair, since upper and lower case count as different.
        var battle = new PlayCore(new()
        {
            Seed = 1,
            Content = GameContent.BuiltIn,
            Team = [],
            Recruits = [.. elements.Split(' ').Select(static element => new Character.CharacterData { side = 1, HP = 100, Power = 100, defense = 100, characterElement = element })],
            Stage = new TestStage(1),
        });
        Assert.All(battle.player1.fighterList, fighter => Assert.Equal((health, power, defense), (fighter.maxHP, fighter.Power, fighter.defense)));
    }

    /// <summary>The duration of an action: the way to the target, the pose, and the way back.</summary>
    [Theory]
    [InlineData("blow", 1.4)]
    [InlineData("cast", 1.2)]
    [InlineData("ultimate", 1.7 + 1.4)]
    [InlineData("combination", 2.7 + 1.4)]
    public void Each_kind_of_action_has_its_duration(string kind, double seconds)
    {
        var fight = new Fight();
        fight.TakeOver();
        var hero = fight.Core.GetNowTurnFighter()!;
        var mate = fight.Core.player1.fighterList.Find(one => one != hero)!;
        // The time is taken just before the action starts, so that only the action itself is
        // measured.
        var time = fight.Core.clock.Now;
        switch (kind)
        {
            case "blow": hero.Attack(Fight.Blow(1)); break;
            case "cast": hero.CastBuff(Fight.Blow(1)); break;
            case "ultimate": hero.StagingUltimateMove(Fight.Blow(1), 1); break;
            case "combination":
                // The team-mate goes first and the fighter whose turn it is comes last, because
                // the end of that fighter's turn stops the measurement.
                mate.AttackCombo(Fight.Blow(1), 1, 2);
                hero.AttackCombo(Fight.Blow(1), 2, 2);
                break;
        }
        // The action counts as finished when the turn passes to somebody else. For a blow of 1.4
        // seconds, anything from 1.35 to 2.05 is accepted.
        fight.Until(() => fight.Core.GetNowTurnFighter() != hero);
        // The battle only continues with its next tick.
        Assert.InRange(fight.Core.clock.Now - time, seconds - .05, seconds + .65);
        Assert.Equal(Character.MoveState.None, hero.moveState);
    }
}
