using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Records.Trait;

namespace Dorvane.Rules.Tests.Battle;

public class TraitTests
{
    /// <summary>A hero with one trait and 500 HP. All other influences on the damage are off.</summary>
    static Character With(TraitType trait, Fight? fight = null)
    {
        var hero = (fight ?? new()).Hero();
        foreach (var one in hero.Core.GetFighterList(1).Concat(hero.Core.GetFighterList(2)))
            (one.HP, one.maxHP, one.Power, one.characterElement, one.dodge, one.resDebuf, one.resStun) = (500, 500, 0, "", 0, 0, 0);
        hero.traits = [trait];
        return hero;
    }

    static int Percent(Func<ulong, bool> happens) => Enumerable.Range(0, 1000).Count(seed => happens((ulong)seed)) / 10;

    [Theory]
    [InlineData(TraitType.POLISHED, "", 20, 5)]
    [InlineData(TraitType.QUICK_BLOCK, "Shield:2", 0, 10)]
    [InlineData(TraitType.HYPER, "AttackUp:1", 0, 10)]
    [InlineData(TraitType.DANGER_SENSE, "DodgeUp:2", 0, 10)]
    public void The_first_round_always_helps_and_later_ones_seldom(TraitType trait, string buffs, int spirit, int laterPercent)
    {
        var hero = With(trait);
        hero.OnRoundStart(1);
        Assert.Equal((buffs, spirit), (Fight.Held(hero), hero.SP));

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
    public void Between_two_people_traits_of_chance_sleep()
    {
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
    public void An_attack_gains_from_a_trait(TraitType trait, bool isOwnKind, int spirit, int damage)
    {
        var hero = With(trait, isOwnKind ? new Fight(opponents: 2) : null);
        var enemy = hero.Core.player2.fighterList[0];
        hero.SP = spirit;
        Fight.Blow(40).skillProcess.DealDamage(hero, [enemy]);
        var before = enemy.HP;
        Fight.Blow(40).skillProcess.DealDamage(hero, [enemy]);
        Assert.Equal(damage, before - enemy.HP);
    }

    [Fact]
    public void A_combination_gains_a_tenth_from_who_exploits_it()
    {
        var hero = With(TraitType.EXPLOIT);
        var enemy = hero.Core.player2.fighterList[0];
        enemy.AddBuff(BuffType.Stunned, 1, hero.ID);
        Fight.Blow(40).skillProcess.DealDamage(hero, [enemy], BuffType.ExecuteStunCombo);
        Assert.Equal(500 - 52 - 5, enemy.HP);
    }

    [Theory]
    [InlineData(TraitType.VAMPIRIC, 50)]
    [InlineData(TraitType.AWAKENING, 20)]
    [InlineData(TraitType.JACKPOT, 20)]
    [InlineData(TraitType.PLAYFUL, 50)]
    public void Some_traits_hang_on_chance(TraitType trait, int expected)
    {
        var percent = Percent(seed =>
        {
            var hero = With(trait, new Fight(team: 1, opponents: 1, seed: seed));
            var enemy = hero.Core.player2.fighterList[0];
            (hero.HP, enemy.SP) = (100, 50);
            var blow = Fight.Blow(40);
            blow.criticalChance = 1000;
            if (trait == TraitType.JACKPOT) hero.IncreaseFS(10);
            else if (trait == TraitType.PLAYFUL) hero.OnNewWave([enemy]);
            else blow.skillProcess.DealDamage(hero, [enemy]);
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
    public void After_two_targets_without_a_critical_the_next_blow_is_sure()
    {
        var hero = With(TraitType.THIRD_TIMES_A_CHARM);
        Fight.Blow(1).skillProcess.DealDamage(hero, hero.Core.player2.fighterList);
        Assert.Equal((true, "Crit:1"), (hero.isGuaranteeHit, Fight.Held(hero)));
    }

    [Fact]
    public void A_second_chance_comes_once()
    {
        var hero = With(TraitType.SECOND_CHANCE);
        hero.AddBuff(BuffType.Poisoned, 1, "");
        hero.Damaged(Fight.Blow(600), 600, false, null, "");
        Assert.Equal((125, false, "Cure:1"), (hero.HP, hero.lastStand, Fight.Held(hero)));
        hero.Damaged(Fight.Blow(600), 600, false, null, "");
        Assert.Equal((1, true), (hero.HP, hero.lastStand));
    }

    [Theory]
    [InlineData(400, false, 420)]
    [InlineData(1, true, 40)] // leaving last stand costs 1 HP, and then it regenerates again
    public void A_fighter_that_regenerates_may_even_get_up(int from, bool isDown, int most)
    {
        var best = Enumerable.Range(0, 30).Max(seed =>
        {
            var hero = With(TraitType.REGENERATION, new Fight(seed: (ulong)seed));
            (hero.HP, hero.lastStand) = (from, isDown);
            hero.OnRoundStart(1);
            Assert.Equal(from, hero.HP);
            hero.OnRoundStart(2);
            return hero.HP;
        });
        Assert.Equal(most, best);
    }

    [Fact]
    public void Who_falls_leaves_a_gift_and_who_stays_grows_angry()
    {
        var fight = new Fight(team: 3);
        var fallen = With(TraitType.SELFLESS, fight);
        fight.TakeOver();
        var (angry, calm) = (fight.Hero(1), fight.Hero(2));
        (angry.traits, angry.HP, calm.HP) = ([TraitType.VENGEANCE], 100, 450);
        fallen.Die();
        Assert.Equal(("AttackUp:3 AttackUpEx:3", ""), (Fight.Held(angry), Fight.Held(calm)));
        fight.Until(() => fight.Core.player1.fighterDeadList.Contains(fallen));
        Assert.Equal((200, 500), (angry.HP, calm.HP));
    }

    [Fact]
    public void A_butcher_lives_on_its_victims()
    {
        var fight = new Fight(team: 1);
        var butcher = With(TraitType.BUTCHER, fight);
        butcher.Speed = 400;
        fight.UntilAsked();
        (butcher.HP, fight.Enemy().HP) = (100, 5);
        Fight.Use(butcher, Fight.Blow(9), fight.Enemy());
        fight.Until(() => fight.Core.player2.fighterList.Count == 1);
        Assert.Equal(125, butcher.HP);
    }

    [Fact]
    public void The_front_line_is_defended_as_long_as_its_defender_stands_there()
    {
        var fight = new Fight(team: 2);
        var hero = With(TraitType.FRONTLINE_DEFENSE, fight);
        hero.OnPositionChange();
        fight.UntilAsked();
        Assert.True(hero.IsHasBuff(BuffType.FrontLineDefense));
        hero.Damaged(Fight.Blow(100), 100, false, null, "");
        Assert.Equal(425, hero.HP);
        hero.MoveBackward(1);
        Assert.False(hero.IsHasBuff(BuffType.FrontLineDefense));
        hero.Damaged(Fight.Blow(100), 100, false, null, "");
        Assert.Equal(325, hero.HP);
    }

    [Fact]
    public void The_first_to_draw_is_first_unless_it_is_dazed()
    {
        var fight = new Fight(team: 2);
        var hero = With(TraitType.FIRST_TO_DRAW, fight);
        (hero.Speed, fight.Hero(1).Speed) = (0, 400);
        fight.UntilAsked();
        Assert.Equal(hero, fight.Core.GetNowTurnFighter());
        hero.AddBuff(BuffType.Dazed, 1, "");
        Assert.Equal(0, hero.GetExtraSpeed(1));
    }
}
