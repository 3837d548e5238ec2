/*
 * Checks each trait by giving it to one hero in an otherwise neutral fight and calling the event
 * that sets it off: a round start, an attack, damage, a death or a change of place. With prepares
 * that fight, and Percent measures traits that depend on chance. Most tests call the event method
 * directly and read HP, spirit and buffs right away. Where the effect needs time, the test lets
 * the fight run until a condition holds.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Records.Trait;

namespace Dorvane.Rules.Tests.Battle;

public class TraitTests
{
    /// <summary>A hero with one trait and 500 HP. All other influences on the damage are off.</summary>
    static Character With(TraitType trait, Fight? fight = null)
    {
        var hero = (fight ?? new()).Hero();
        // Both sides are levelled, so damage comes from the blow alone: power 0 adds nothing, an
        // empty element gives no advantage, and nobody dodges or resists. This overwrites HP, so a
        // test must set its own values after calling With.
        foreach (var one in hero.Core.GetFighterList(1).Concat(hero.Core.GetFighterList(2)))
            (one.HP, one.maxHP, one.Power, one.characterElement, one.dodge, one.resDebuf, one.resStun) = (500, 500, 0, "", 0, 0, 0);
        hero.traits = [trait];
        return hero;
    }

    /// <summary>
    /// Runs 1000 tries and returns whole percent, rounded down: 199 successes give 19.
    /// </summary>
    static int Percent(Func<ulong, bool> happens) => Enumerable.Range(0, 1000).Count(seed => happens((ulong)seed)) / 10;

    [Theory]
    [InlineData(TraitType.POLISHED, "", 20, 5)]
    [InlineData(TraitType.QUICK_BLOCK, "Shield:2", 0, 10)]
    [InlineData(TraitType.HYPER, "AttackUp:1", 0, 10)]
    [InlineData(TraitType.DANGER_SENSE, "DodgeUp:2", 0, 10)]
    public void Traits_for_the_start_of_a_round_always_act_in_the_first_and_seldom_later(TraitType trait, string buffs, int spirit, int laterPercent)
    {
        // One fight serves the first round and all later tries.
        var hero = With(trait);
        hero.OnRoundStart(1);
        Assert.Equal((buffs, spirit), (Fight.Held(hero), hero.SP));

        // The seed is ignored here. The tries differ because the same fight goes on drawing random
        // numbers, and for that reason buffs and spirit must be cleared before each one.
        var percent = Percent(_ =>
        {
            hero.ClearAllBuff();
            hero.SP = 0;
            hero.OnRoundStart(2);
            return hero.SP > 0 || hero.buffList.Count > 0;
        });
        Assert.InRange(percent, laterPercent - 4, laterPercent + 4);
    }

    [Fact]
    public void Random_traits_are_off_in_live_battles()
    {
        // The same trait gives Shield:2 in the first round of an ordinary fight, so an empty list
        // shows that the live battle switched it off.
        var hero = With(TraitType.QUICK_BLOCK, new Fight(opponents: 2, pvp: PvpType.HUMAN_VS_HUMAN));
        hero.OnRoundStart(1);
        Assert.Empty(hero.buffList);
    }

    /// <summary>The damage of the second of two attacks with 40 each on the same enemy.</summary>
    [Theory]
    [InlineData(TraitType.WISE, true, 0, 40)]
    [InlineData(TraitType.IMPOSTER, true, 0, 44)]
    [InlineData(TraitType.IMPOSTER, false, 0, 40)]
    [InlineData(TraitType.FULLY_AMPED, false, 100, 44)]
    [InlineData(TraitType.FULLY_AMPED, false, 99, 40)]
    [InlineData(TraitType.ENERGETIC, false, 0, 46)]
    public void Traits_increase_the_damage_of_attacks(TraitType trait, bool isOwnKind, int spirit, int damage)
    {
        // With opponents given, the enemy is a fighter like the hero. Without them it comes from
        // the stage, and IMPOSTER adds nothing.
        var hero = With(trait, isOwnKind ? new Fight(opponents: 2) : null);
        var enemy = hero.Core.player2.fighterList[0];
        // Spirit is set once and must last through both attacks: 100 counts as full and gives 44,
        // while 99 leaves the damage at 40.
        hero.SP = spirit;
        Fight.Blow(40).skillProcess.DealDamage(hero, [enemy]);
        // Only the second attack is measured, because ENERGETIC needs an earlier one to build on:
        // 40 becomes 46, which is 15 percent more.
        var before = enemy.HP;
        Fight.Blow(40).skillProcess.DealDamage(hero, [enemy]);
        Assert.Equal(damage, before - enemy.HP);
    }

    [Fact]
    public void The_exploit_trait_adds_a_tenth_to_a_combination()
    {
        var hero = With(TraitType.EXPLOIT);
        var enemy = hero.Core.player2.fighterList[0];
        // The combination needs an enemy who is already stunned, here by the hero.
        enemy.AddBuff(BuffType.Stunned, 1, hero.ID);
        Fight.Blow(40).skillProcess.DealDamage(hero, [enemy], BuffType.ExecuteStunCombo);
        // The combination turns 40 into 52, and the trait adds a tenth of that, rounded down to 5.
        // This leaves 443.
        Assert.Equal(500 - 52 - 5, enemy.HP);
    }

    [Theory]
    [InlineData(TraitType.VAMPIRIC, 50)]
    [InlineData(TraitType.AWAKENING, 20)]
    [InlineData(TraitType.JACKPOT, 20)]
    [InlineData(TraitType.PLAYFUL, 50)]
    public void Random_traits_act_with_their_probability(TraitType trait, int expected)
    {
        var percent = Percent(seed =>
        {
            // Each seed needs a new fight, because the effect changes HP and spirit and would
            // spoil the next try.
            var hero = With(trait, new Fight(team: 1, opponents: 1, seed: seed));
            // The hero is hurt so that healing can show, and the enemy gets spirit that can be
            // taken away.
            var enemy = hero.Core.player2.fighterList[0];
            (hero.HP, enemy.SP) = (100, 50);
            // The blow is made certain to be critical and deals 52 instead of 40, so the trait's
            // own chance is the only one left to measure.
            var blow = Fight.Blow(40);
            blow.criticalChance = 1000;
            if (trait == TraitType.JACKPOT) hero.IncreaseFS(10);
            else if (trait == TraitType.PLAYFUL) hero.OnNewWave([enemy]);
            else blow.skillProcess.DealDamage(hero, [enemy]);
            // Each trait leaves its own trace: half of the 52 damage as healing, 20 spirit taken
            // from the enemy, a gain of 10 spirit doubled, or a tenth of 500 HP lost at a new
            // wave.
            return trait switch
            {
                TraitType.VAMPIRIC => hero.HP == 100 + 52 / 2,
                TraitType.AWAKENING => (hero.SP, enemy.SP) == (20, 30),
                TraitType.JACKPOT => hero.SP == 20,
                _ => enemy.HP == 450,
            };
        });
        Assert.InRange(percent, expected - 6, expected + 6);
    }

    [Fact]
    public void After_two_hits_without_a_critical_the_next_one_is_guaranteed()
    {
        var hero = With(TraitType.THIRD_TIMES_A_CHARM);
        // One blow at the whole enemy side counts each target as a hit, which is enough to reach
        // two.
        Fight.Blow(1).skillProcess.DealDamage(hero, hero.Core.player2.fighterList);
        Assert.Equal((true, "Crit:1"), (hero.isGuaranteeHit, Fight.Held(hero)));
    }

    [Fact]
    public void The_second_chance_trait_acts_once()
    {
        var hero = With(TraitType.SECOND_CHANCE);
        hero.AddBuff(BuffType.Poisoned, 1, "");
        hero.Damaged(Fight.Blow(600), 600, false, null, "");
        // The first deadly blow leaves a quarter of 500 HP, and Cure has replaced the poison. Last
        // stand is still unused, so it catches the second blow at 1 HP.
        Assert.Equal((125, false, "Cure:1"), (hero.HP, hero.lastStand, Fight.Held(hero)));
        hero.Damaged(Fight.Blow(600), 600, false, null, "");
        Assert.Equal((1, true), (hero.HP, hero.lastStand));
    }

    [Theory]
    [InlineData(400, false, 420)]
    [InlineData(1, true, 40)] // leaving last stand costs 1 HP, and then it regenerates again
    public void Regeneration_can_end_last_stand(int from, bool isDown, int most)
    {
        // The amount healed is random, so the test looks for the best of 30 seeds, which must
        // reach the limit exactly.
        var best = Enumerable.Range(0, 30).Max(seed =>
        {
            var hero = With(TraitType.REGENERATION, new Fight(seed: (ulong)seed));
            (hero.HP, hero.lastStand) = (from, isDown);
            // Nothing heals in the first round. From the second on, up to 20 HP come back: 400
            // becomes 420. In last stand it happens twice: 1 + 20 - 1 + 20 = 40.
            hero.OnRoundStart(1);
            Assert.Equal(from, hero.HP);
            hero.OnRoundStart(2);
            return hero.HP;
        });
        Assert.Equal(most, best);
    }

    [Fact]
    public void Traits_for_a_fallen_team_mate_heal_and_strengthen_the_others()
    {
        var fight = new Fight(team: 3);
        var fallen = With(TraitType.SELFLESS, fight);
        fight.TakeOver();
        // These values must follow With, which sets everybody to 500 HP.
        var (angry, calm) = (fight.Hero(1), fight.Hero(2));
        (angry.traits, angry.HP, calm.HP) = ([TraitType.VENGEANCE], 100, 450);
        fallen.Die();
        // The attack buffs are there as soon as Die returns, and only for the one with VENGEANCE.
        // The healing comes later, so the test waits for the fallen fighter to reach the dead
        // list.
        Assert.Equal(("AttackUp:3 AttackUpEx:3", ""), (Fight.Held(angry), Fight.Held(calm)));
        fight.Until(() => fight.Core.player1.fighterDeadList.Contains(fallen));
        // Both get 100 HP, but the calm one stops at the maximum of 500.
        Assert.Equal((200, 500), (angry.HP, calm.HP));
    }

    [Fact]
    public void The_butcher_trait_heals_after_a_knock_out()
    {
        var fight = new Fight(team: 1);
        var butcher = With(TraitType.BUTCHER, fight);
        // High speed gives the butcher the first turn, so that no enemy has acted before the blow.
        butcher.Speed = 400;
        fight.UntilAsked();
        (butcher.HP, fight.Enemy().HP) = (100, 5);
        Fight.Use(butcher, Fight.Blow(9), fight.Enemy());
        fight.Until(() => fight.Core.player2.fighterList.Count == 1);
        Assert.Equal(125, butcher.HP);
    }

    [Fact]
    public void Frontline_defense_protects_only_in_the_front_place()
    {
        var fight = new Fight(team: 2);
        var hero = With(TraitType.FRONTLINE_DEFENSE, fight);
        // The trait was set after the fight had placed its team, so the change of place is
        // reported by hand to let it take effect.
        hero.OnPositionChange();
        fight.UntilAsked();
        Assert.True(hero.IsHasBuff(BuffType.FrontLineDefense));
        hero.Damaged(Fight.Blow(100), 100, false, null, "");
        // In front, 100 damage costs only 75 HP. One place further back the buff is gone and the
        // full 100 are lost.
        Assert.Equal(425, hero.HP);
        hero.MoveBackward(1);
        Assert.False(hero.IsHasBuff(BuffType.FrontLineDefense));
        hero.Damaged(Fight.Blow(100), 100, false, null, "");
        Assert.Equal(325, hero.HP);
    }

    [Fact]
    public void The_first_to_draw_trait_gives_the_first_turn_unless_dazed()
    {
        var fight = new Fight(team: 2);
        var hero = With(TraitType.FIRST_TO_DRAW, fight);
        (hero.Speed, fight.Hero(1).Speed) = (0, 400);
        fight.UntilAsked();
        // The hero has speed 0 against 400, so only the trait can have brought this turn.
        Assert.Equal(hero, fight.Core.GetNowTurnFighter());
        hero.AddBuff(BuffType.Dazed, 1, "");
        Assert.Equal(0, hero.GetExtraSpeed(1));
    }

    [Theory]
    [InlineData(Fighter.Rarity.Rare, false)]
    [InlineData(Fighter.Rarity.Epic, false, TraitType.FRONTLINE_DEFENSE)]
    [InlineData(Fighter.Rarity.Legendary, false, TraitType.FRONTLINE_DEFENSE, TraitType.VENGEANCE)]
    [InlineData(Fighter.Rarity.Legendary, true)]
    public void The_rarest_fighters_have_traits_except_in_live_battles(Fighter.Rarity rarity, bool isLive, params TraitType[] expected)
    {
        var hero = Fighter.Create(Fighter.Class.Bodyguard, 1);
        (hero.rarity_id, hero.isDefaultStats) = ((int)rarity, isLive);
        // Legendary fighters have the epic trait and one more. Rows that name no trait expect an
        // empty list, which is what default stats must lead to.
        Assert.Equal(expected, Character.GetCharacterDataByFighter(hero, isTournament: false, GameContent.BuiltIn).traits);
    }
}
