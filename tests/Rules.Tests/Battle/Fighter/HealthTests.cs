/*
 * Checks how fighters regain HP and spirit, and how a fallen one comes back. Healing is tried on a
 * lone hero with a maximum of 250 HP, alone and together with bleeding, draining, last stand and
 * poison. Revival needs a running fight: Die only starts the fall, so the tests wait until the
 * fighter is in fighterDeadList before AddFighter puts it back.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;

namespace Dorvane.Rules.Tests.Battle;

public class HealthTests
{
    static Character Hero(int hp)
    {
        var hero = new Fight().Hero();
        (hero.HP, hero.maxHP, hero.resDebuf) = (hp, 250, 0);
        return hero;
    }

    [Theory]
    [InlineData(20, 0, false, 0, 50)]
    [InlineData(60, 150, false, 0, 90)]
    [InlineData(60, 150, true, 0, 60)]
    [InlineData(50, 0, true, .25f, 62)]
    [InlineData(30, 0, true, .25f, 38)]
    [InlineData(100, 0, false, 0, 249)]
    public void Healing_depends_on_its_kind_and_on_the_healer(int amount, int healer, bool direct, float extraHeal, int expected)
    {
        var hero = Hero(hp: 1);
        hero.extraHeal = extraHeal;
        hero.Core.fighterAttackQueueList.Add(hero);
        // An indirect heal is a percentage, of the healer's number if there is one and else of
        // maxHP: 60 percent of 150 is 90, and 20 percent of 250 is 50. A direct heal is the amount
        // itself, raised by extraHeal. Halves go to the even number, so 62.5 gives 62 and 37.5
        // gives 38. The last row stops at maxHP, 249 above the start.
        hero.Heal(amount, healer, direct);
        Assert.Equal(1 + expected, hero.HP);
    }

    [Fact]
    public void Bleeding_halves_healing_and_is_reduced_by_it()
    {
        var hero = Hero(hp: 10);
        hero.AddBuff(Buff.BuffType.Bled, 2, "");
        // Half of 45 is 22.5 and gives 22, so 10 becomes 32, and one of the two Bled is used up.
        hero.Heal(45, 0, true);
        Assert.Equal((32, 1), (hero.HP, hero.GetBuffCount(Buff.BuffType.Bled)));
    }

    [Fact]
    public void A_bleeding_fighter_who_drains_keeps_the_other_buffs_of_the_blow()
    {
        var fight = new Fight().TakeOver();
        var (hero, enemy, blow) = (fight.Hero(), fight.Enemy(), Fight.Blow(20));
        (hero.HP, hero.resDebuf, blow.criticalChance) = (10, 0, 1);
        hero.AddBuff(Buff.BuffType.Drain, Buff.BuffEvent.None, Buff.BuffEvent.Attack, 4, "");
        hero.AddBuff(Buff.BuffType.Crit, 1, "");
        hero.AddBuff(Buff.BuffType.Bled, 3, "");
        // The healing by Drain changes the buff list in the middle of the blow. Crit must still
        // count for this hit and then be gone, and Drain must lose just one of its four.
        blow.skillProcess.DealDamage(hero, [enemy]);
        Assert.True(enemy.LastHit?.IsCritical);
        Assert.Equal("Drain:3 Bled:1", Fight.Held(hero));
    }

    [Theory]
    [InlineData(1, false, 1, false)]
    [InlineData(5, false, 5, false)]
    [InlineData(1, true, 1, true)]
    public void Healing_ends_last_stand_at_a_cost_of_one_HP(int amount, bool bleeds, int left, bool stillDown)
    {
        var hero = Hero(hp: 1);
        hero.lastStand = true;
        if (bleeds) hero.AddBuff(Buff.BuffType.Bled, 1, "");
        // Getting up costs one HP: 1 and 5 less 1 is 5. For a bleeding fighter a heal of 1 is
        // halved to nothing, so it stays down and nobody counts as saved.
        hero.Heal(amount, 0, true);
        Assert.Equal((left, stillDown, !stillDown), (hero.HP, hero.lastStand, hero.Core.saveFighterFromLastStand));
    }

    [Fact]
    public void A_heal_that_comes_with_the_new_round_is_too_late_for_a_fighter_beaten_by_poison()
    {
        var hero = Hero(hp: 1);
        hero.lastStand = true;
        hero.AddBuff(Buff.BuffType.Poisoned, 1, "");
        hero.AddPassiveBuff(PassiveBuff.PassiveBuffType.GainBuffWhenRoundStart, 3, 30, Buff.BuffType.Heal, baseType: Buff.BaseValueType.MAX_HP);
        // The poison has to act first. It takes the last HP, and the 75 that the passive would
        // bring no longer reach a dying fighter.
        hero.UpdateBuff(Buff.BuffEvent.RoundBegin);
        hero.GainFromPassives(PassiveBuff.PassiveBuffType.GainBuffWhenRoundStart);
        Assert.Equal((0, Character.MoveState.Dying), (hero.HP, hero.moveState));
    }

    [Fact]
    public void Moving_doesnt_hurt_a_beaten_fighter()
    {
        // This ultimate strikes all enemies and changes their places.
        var fight = new Fight().TakeOver();
        var (hero, enemies, great) = (fight.Hero(), fight.Core.player2.fighterList, fight.Core.content.GetSkill("SKI_DUL_001_ULT")!.Clone());
        (great.minDamage, great.maxDamage, great.accuracy) = (500, 501, 200);
        foreach (var enemy in enemies) enemy.AddBuff(Buff.BuffType.BloodRite, 4, "");
        // The targets are copied because the team's list shrinks as the beaten leave it. BloodRite
        // makes moving cost HP, which must neither put a fallen enemy into last stand nor change
        // its 0 HP.
        great.skillProcess.Process(hero, [.. enemies]);
        Assert.All(enemies, static enemy => Assert.Equal((0, false), (enemy.HP, enemy.lastStand)));
        fight.Until(() => enemies.Count == 0);
    }

    [Fact]
    public void Spirit_stays_within_its_limits_and_rage_needs_full_spirit()
    {
        var hero = Hero(hp: 100);
        (hero.SP, hero.isPanic) = (90, true);
        hero.IncreaseFS(30);
        hero.EnterRagingMode();
        // The second call is meant to do nothing, so entering rage is counted once.
        hero.EnterRagingMode();
        Assert.Equal((100, false, 1), (hero.SP, hero.isPanic, hero.Core.fighterEnterRageMode));
        Assert.True(hero.HasPassiveBuff(PassiveBuff.PassiveBuffType.Rage));
        // Any spirit below 100 ends the rage at once, here 70. The last decrease asks for more
        // than is left and stops at 0.
        hero.DecreaseFS(30);
        Assert.Equal(70, hero.SP);
        Assert.False(hero.HasPassiveBuff(PassiveBuff.PassiveBuffType.Rage));
        hero.DecreaseFS(100);
        Assert.Equal(0, hero.SP);
    }

    [Fact]
    public void A_revived_fighter_returns_to_its_place_with_half_its_HP()
    {
        var fight = new Fight(team: 3);
        fight.TakeOver();
        var (fallen, team) = (fight.Hero(1), fight.Core.player1);
        var full = fallen.maxHP;
        fallen.Die();
        fight.Until(() => team.fighterDeadList.Contains(fallen));

        var risen = fight.Core.AddFighter(team, 1, fallen.characterData, revived: true);
        // The half is a whole-number division, so an odd maximum rounds down. The places have to
        // be 0, 1 and 2 again, without gaps or doubles.
        Assert.Equal((fallen.ID, full / 2, full), (risen.ID, risen.HP, risen.maxHP));
        Assert.Equal([0, 1, 2], team.fighterList.Select(fighter => fighter.positionInTeam));
        Assert.Same(risen, team.fighterList[1]);
        Assert.Empty(team.fighterDeadList);
    }

    [Fact]
    public void A_revived_fighter_keeps_the_bonus_of_its_teams_elements_behind_a_decoy()
    {
        var fight = new Fight(team: 3);
        fight.TakeOver();
        var (fallen, team) = (fight.Hero(1), fight.Core.player1);
        fallen.Die();
        fight.Until(() => team.fighterDeadList.Contains(fallen));
        // The decoy takes the first place and brings no element, so the bonus must not be worked
        // out from it when the fallen fighter returns.
        fight.Core.AddFighter(team, 0, new() { ID = "decoy", characterType = Fighter.Class.Monster, HP = 200, isDummy = true });

        // Three of earth resist pushes and stuns.
        var risen = fight.Core.AddFighter(team, 1, fallen.characterData, revived: true);
        Assert.Equal((25, 25), (fallen.resMove, risen.resMove));
    }
}
