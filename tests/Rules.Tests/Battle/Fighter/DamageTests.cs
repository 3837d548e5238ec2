/*
 * Checks what a hit takes from a fighter and what follows from it: elements, defences, last stand,
 * death, guards and a boss's changing look. Single hits go through Loss, which calls Damaged on a
 * lone hero and returns the HP that went. Tests of falling, guarding or leaving the field run a
 * whole Fight and wait with Until, because a beaten fighter stays in its team's list until the
 * battle has moved on. DamagedWithOutAttack is the other way to lose HP, used here for poison.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Tables;
using static Dorvane.Rules.Battle.Buff;

namespace Dorvane.Rules.Tests.Battle;

public class DamageTests
{
    /// <summary>A hero with known numbers, without element or items.</summary>
    static Character Hero(int hp = 1000)
    {
        var hero = new Fight().Hero();
        (hero.HP, hero.maxHP, hero.characterElement, hero.resDebuf, hero.resStun) = (hp, 1000, "", 0, 0);
        return hero;
    }

    /// <summary>
    /// Returns the HP really lost, which can be less than the damage: a hit of 20 on a hero with 5
    /// HP gives 4, since last stand keeps one.
    /// </summary>
    static int Loss(Character fighter, int damage, string element = "")
    {
        var before = fighter.HP;
        fighter.Damaged(Fight.Blow(damage), damage, false, null, element);
        return before - fighter.HP;
    }

    [Theory]
    [InlineData("WATER", "FIRE,EARTH", "ELECTRIC,WIND")]
    [InlineData("FIRE", "EARTH,ELECTRIC", "WATER,WIND")]
    [InlineData("EARTH", "ELECTRIC,WIND", "WATER,FIRE")]
    [InlineData("ELECTRIC", "WIND,WATER", "FIRE,EARTH")]
    [InlineData("WIND", "WATER,FIRE", "EARTH,ELECTRIC")]
    [InlineData("", "", "")]
    [InlineData("MOON", "", "")]
    [InlineData("Fire", "", "")]
    public void Each_element_is_strong_against_two_and_weak_against_two(string attacker, string strong, string weak)
    {
        foreach (var own in (string[])["WATER", "FIRE", "EARTH", "ELECTRIC", "WIND", "MOON", ""])
        {
            var hero = Hero();
            hero.characterElement = own;
            // The length is checked first because every string contains the empty one, and a
            // fighter without element would otherwise count as strong and weak. A fifth more of 38
            // is 45.6 and gives 46, a fifth less is 30.4 and gives 30. Unknown names and other
            // spellings such as "Fire" change nothing.
            var expected = own.Length > 0 && strong.Contains(own) ? (46, attacker) : own.Length > 0 && weak.Contains(own) ? (30, "RESIST") : (38, "");
            Assert.Equal(expected, (Loss(hero, 38, attacker), hero.elementEffect));
        }
    }

    [Theory]
    [InlineData(100, 60, 0, 0, BuffType.Shield)]
    [InlineData(100, 40, 0, 0, BuffType.ShieldEx)]
    [InlineData(100, 40, 0, 0, BuffType.Shield, BuffType.ShieldEx)]
    [InlineData(100, 70, 30, 0)]
    [InlineData(100, 60, 30, 0, BuffType.Shield)]
    [InlineData(100, 0, 0, 0, BuffType.Barrier)]
    [InlineData(100, 1, 0, 0, BuffType.Immune)]
    [InlineData(100, 0, 0, 0, BuffType.Immune, BuffType.Barrier)]
    [InlineData(47, 40, 0, 15)]
    [InlineData(100, 51, 0, 15, BuffType.Shield)]
    [InlineData(SkillProcess.Miss, 0, 0, 15, BuffType.Immune)]
    public void Defences_reduce_damage_in_order(int damage, int expected, int rage, int protection, params BuffType[] buffs)
    {
        var hero = Hero();
        hero.protection = protection;
        if (rage > 0) hero.AddPassiveBuff(PassiveBuff.PassiveBuffType.Rage, 3, rage);
        // Shield takes 40 percent, ShieldEx 60 and Rage its own number, and of these only the
        // greatest counts: Shield with a Rage of 30 still lets 60 through. Protection then works
        // on the rest, so 60 less 15 percent is 51. Barrier stops even the one HP that Immune lets
        // through, and a miss costs nothing at all.
        foreach (var buff in buffs) hero.AddBuff(buff, 1, "");
        // What the fighter's window shows. Of an immune fighter's HP, a hit still takes one.
        if (damage == 100) Assert.Equal(100 - expected, hero.Defences, tolerance: 1);
        Assert.Equal(expected, Loss(hero, damage));
    }

    [Theory]
    [InlineData(false, "20", 1)]
    [InlineData(false, "20 0", 0)]
    [InlineData(false, "20 -2", 1)]
    [InlineData(true, "20 20", 1)]
    [InlineData(false, "4", 1)]
    public void A_fighter_enters_last_stand_once_and_falls_to_the_next_damage(bool guarded, string blows, int left)
    {
        var hero = Hero(hp: 5);
        foreach (var blow in blows.Split(' ').Select(int.Parse))
        {
            Loss(hero, blow);
            // Set after the blow, so the first one always strikes an unguarded fighter and only a
            // later one meets the guard. Once in last stand, a blow of 0 is enough to fall, while
            // one of -2 or a guarded one leaves the last HP.
            hero.isGuarded = guarded;
        }
        Assert.Equal(left, hero.HP);
        // A blow of 4 also leaves 1 HP of 5, but by plain subtraction, so it must not count as
        // entering last stand.
        Assert.Equal(blows == "4" ? 0 : 1, hero.enterLastStand);
    }

    [Fact]
    public void An_enemy_without_last_stand_falls_to_an_attack_but_survives_poison_once()
    {
        var fight = new Fight();
        var (struck, poisoned) = (fight.Enemy(0), fight.Enemy(1));
        fight.TakeOver();
        struck.Damaged(Fight.Blow(50), 50, false, null, "");
        // Damage without an attack leaves even an enemy without last stand at 1 HP the first time.
        // The attack takes the other one straight to 0.
        poisoned.DamagedWithOutAttack(99);
        Assert.Equal((0, 1), (struck.HP, poisoned.HP));
        fight.Until(() => !fight.Core.player2.fighterList.Contains(struck));
        Assert.Equal([poisoned], fight.Core.player2.fighterList);

        poisoned.DamagedWithOutAttack(1);
        Assert.Equal(Character.MoveState.Dying, poisoned.moveState);
    }

    [Theory]
    [InlineData(999, false)]
    [InlineData(1000, true)]
    public void Damage_that_would_take_all_HP_leads_to_last_stand(int poison, bool isDown)
    {
        var hero = Hero();
        hero.DamagedWithOutAttack(poison);
        // Both rows end at 1 HP, so only the flag tells them apart: 1000 less 999 is an ordinary
        // loss, while 1000 would have left nothing.
        Assert.Equal((1, isDown), (hero.HP, hero.lastStand));
    }

    [Fact]
    public void A_beaten_boss_leaves_after_the_action_and_is_counted_once()
    {
        var fight = new Fight();
        fight.UntilAsked();
        var (boss, hero) = (fight.Enemy(), fight.Core.GetNowTurnFighter()!);
        (boss.hasLastStand, boss.lastStand, boss.HP, hero.attackDurationTime) = (true, true, 1, 4);
        // The blow of 9 is deadly because the boss already stands at 1 HP in last stand. Its
        // removal is timed from here and has to wait for the attack's duration of 4, with up to 2
        // more allowed.
        var time = fight.Core.clock.Now;
        Fight.Use(hero, Fight.Blow(9), boss);
        fight.Until(() => !fight.Core.player2.fighterList.Contains(boss));
        Assert.InRange(fight.Core.clock.Now - time, 4, 6);
        Assert.Equal(1, fight.Core.enemyDieCount);
        // The quest record holds the element of the fighter who struck, under the boss's
        // monsterID. A single entry also shows that the defeat was recorded once.
        Assert.Equal([hero.characterElement], fight.Core.Quests.defeat_boss[boss.monsterID]);
    }

    [Theory]
    [InlineData("SKI_TST_001")]
    [InlineData("SKI_TST_013")] // a cast without damage
    [InlineData("SKI_TST_016")] // hits a random one of its targets, perhaps only the guard
    public void A_guard_protects_against_a_single_skill(string id)
    {
        var stoodIn = 0;
        // Whether the guard stands in is a matter of chance, so 40 fights with different seeds are
        // counted and 10 to 30 of them may go either way.
        for (var seed = 0ul; seed < 40; seed++)
        {
            var fight = new Fight(team: 1, seed: seed);
            var (hero, guarded) = (fight.Hero(), fight.Enemy(0));
            // The giver of Guarded is the guard, so its ID must belong to a fighter of the same
            // fight. Three of them are given for a single skill.
            guarded.AddBuff(BuffType.Guarded, 3, fight.Enemy(1).ID);
            hero.Speed = 400;
            fight.UntilAsked();
            fight.Core.FighterUseSkillToTargets(hero, [guarded], GameContent.BuiltIn.GetSkill(id)!.Clone());
            // Read right after the skill was used, because the flag has to be gone once the hero's
            // turn is over.
            if (guarded.isGuarded) stoodIn++;
            fight.Until(() => fight.Core.GetNowTurnFighter() != hero);
            Assert.False(guarded.isGuarded);
        }
        Assert.InRange(stoodIn, 10, 30);
    }

    [Fact]
    public void A_fallen_guard_means_nothing_to_the_one_it_protected()
    {
        var fight = new Fight(team: 1);
        var (guarded, guard) = (fight.Enemy(0), fight.Enemy(1));
        guarded.AddBuff(BuffType.Shield, 1, guard.ID);
        guarded.AddBuff(BuffType.Guarded, 1, guard.ID);
        Assert.Equal([BuffType.Shield, BuffType.Guarded], guarded.WorkingBuffs.Select(static buff => buff.buffType));
        // Zero HP are enough to switch the guard off, even before it has left the team. The Shield
        // from the same giver goes on working, so only Guarded depends on its giver being up.
        guard.HP = 0;
        Assert.Equal([BuffType.Shield], guarded.WorkingBuffs.Select(static buff => buff.buffType));
    }

    [Fact]
    public void A_guard_stands_in_as_often_as_it_has_promised()
    {
        var hero = Hero();
        hero.AddBuff(BuffType.Guarded, 2, "guard");
        foreach (var left in (int[])[1, 0])
        {
            // With the flag set, a hit uses up one Guarded, from 2 to 1 to 0. It is set anew in
            // each pass so that both hits count as guarded.
            hero.isGuarded = true;
            hero.DecreaseNumberOfExpireBuff(BuffEvent.Damaged, 5);
            Assert.Equal(left, hero.GetBuffCount(BuffType.Guarded));
        }
    }

    [Fact]
    public void HP_above_the_maximum_are_lost_with_the_next_attack()
    {
        var hero = Hero(hp: 1050);
        // A miss does no damage of its own, so the 50 HP that go are just those above maxHP.
        hero.Damaged(Fight.Blow(1), SkillProcess.Miss, false, null, "");
        Assert.Equal(1000, hero.HP);
    }

    [Theory]
    [InlineData(0, "ENE000F")]
    [InlineData(10, "ENE000F")]
    [InlineData(30, "torn")]
    [InlineData(60, "ragged")]
    public void A_bosss_look_changes_as_it_loses_HP(int damage, string look)
    {
        // The look is kept in monsterID itself, so a change of look overwrites it. A blow of 10
        // changes nothing, 30 brings the first look and 60 goes straight to the second.
        var boss = Hero(hp: 100);
        (boss.monsterID, boss.extraSkin) = ("ENE000F", [new("torn", 50), new("ragged", 20)]);
        Loss(boss, damage);
        Assert.Equal(look, boss.monsterID);
    }

    [Fact]
    public void A_bosss_look_never_comes_back_after_a_smaller_hit()
    {
        var boss = Hero(hp: 100);
        (boss.monsterID, boss.extraSkin) = ("ENE000F", [new("torn", 50), new("ragged", 20)]);
        // This leaves 55 HP, more than either number in extraSkin, and still brings "ragged", so
        // the HP left don't decide alone. The small hit that follows must not bring an earlier
        // look back.
        Loss(boss, 45);
        Assert.Equal("ragged", boss.monsterID);
        Loss(boss, 1);
        Assert.Equal("ragged", boss.monsterID);
    }
}
