/*
 * Checks how a fighter's buffs stack, turn into one another, are resisted, take effect and run
 * out. Tests start from Hero(), which comes out of a new Fight with round numbers, and many put
 * buffs on with Give and read them back with Fight.Held, both in the form "Name:count". Two calls
 * carry an event: UpdateBuff lets the buffs act and DecreaseNumberOfExpireBuff counts them down,
 * so a test of a whole round calls them in that order. Passive buffs sit in a list of their own
 * and are checked separately.
 */
using Dorvane.Rules.Battle;
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Battle.Buff.BuffType;
using static Dorvane.Rules.Battle.PassiveBuff;

namespace Dorvane.Rules.Tests.Battle;

public class BuffTests
{
    static Character Hero()
    {
        // Without resistances a debuff lands for certain, so a test that expects exact buffs does
        // not hang on chance.
        var hero = new Fight().Hero();
        (hero.HP, hero.maxHP, hero.resDebuf, hero.resStun) = (1000, 1000, 0, 0);
        return hero;
    }

    /// <summary>
    /// Adds the buffs from left to right, which matters because one buff can block or change the
    /// next. A part such as "Shield:2" needs a BuffType name and a whole number, or parsing throws.
    /// The giver is left empty.
    /// </summary>
    static void Give(Character fighter, string buffs)
    {
        foreach (var one in buffs.Split(' ').Select(text => text.Split(':'))) fighter.AddBuff(Enum.Parse<BuffType>(one[0]), int.Parse(one[1]), "");
    }

    /// <summary>The buffs that are added one after the other, such as "Shield:2 Shield:2", and those that the fighter holds afterwards.</summary>
    [Theory]
    [InlineData("Shield:4", "Shield:4")]
    [InlineData("Shield:2 Shield:2", "Shield:3")]
    [InlineData("Poisoned:2 Poisoned:3", "Poisoned:5")]
    [InlineData("Dazed:3", "Dazed:3")]
    [InlineData("Dazed:1 Dazed:1", "Dazed:2")]
    [InlineData("Dazed:1 Dazed:1 Dazed:1", "Stunned:1")]
    [InlineData("Dazed:3 Dazed:1", "Stunned:1")]
    [InlineData("Relentless:1 Poisoned:1 Stunned:1 Shield:1", "Relentless:1 Shield:1")]
    [InlineData("Stunned:1 Stunned:1", "Stunned:1")]
    [InlineData("Poisoned:2 Shield:1 Cure:1", "Shield:1 Cure:1")]
    [InlineData("Cure:1 Poisoned:2", "Cure:1")]
    [InlineData("ExecuteCombo:1 Bomb:1 Heal:1", "")]
    public void Buffs_stack_turn_into_others_and_are_resisted(string given, string held)
    {
        // Three Dazed become one Stunned only when an addition meets Dazed that are already there:
        // 1+1+1 and 3+1 turn, while a single addition of 3 stays Dazed:3. ExecuteCombo, Bomb and
        // Heal leave nothing in the list.
        var hero = Hero();
        Give(hero, given);
        Assert.Equal(held, Fight.Held(hero));
    }

    [Theory]
    [InlineData(ResUp, 0, 25)]
    [InlineData(None, 40, 60)]
    [InlineData(None, 100, 0)]
    public void Debuffs_are_resisted_by_chance(BuffType buff, int resistance, int percent)
    {
        var hero = Hero();
        hero.resDebuf = resistance;
        // None stands for a row without a buff, where the resistance alone decides: 40 leaves 60
        // percent. One ResUp on a resistance of 0 leaves 25.
        if (buff != None) hero.AddBuff(buff, 1, "");
        Assert.Equal(percent, hero.ForeseeBuff(Blinded));
        var taken = 0;
        // The debuff is taken off after each try so that the next one starts afresh. Of 1000
        // tries, a tenth of the hits is the percentage, so 60 percent passes with 550 to 650 hits.
        for (var i = 0; i < 1000; i++)
        {
            hero.AddBuff(Blinded, 1, "");
            if (hero.IsHasBuff(Blinded)) taken++;
            hero.RemoveBuff(Blinded);
        }
        Assert.InRange(taken / 10f, percent - 5, percent + 5);
    }

    /// <summary>The buffs before an event, the event with its damage, and the buffs afterwards.</summary>
    [Theory]
    [InlineData("Shield:2", BuffEvent.Damaged, 5, "Shield:1")]
    [InlineData("Shield:2", BuffEvent.Damaged, 0, "Shield:2")]
    [InlineData("Shield:2 ShieldEx:1", BuffEvent.Damaged, 5, "Shield:2")]
    [InlineData("DodgeUp:1 Weakened:1", BuffEvent.Damaged, SkillProcess.Miss, "Weakened:1")]
    [InlineData("DodgeUp:1 DodgeUpEx:1", BuffEvent.Damaged, 5, "DodgeUp:1")]
    [InlineData("Guarded:2", BuffEvent.Damaged, 5, "Guarded:2")]
    [InlineData("AttackUp:1 AttackUpEx:2 Crit:1", BuffEvent.Attack, 0, "AttackUp:1 AttackUpEx:1")]
    [InlineData("Stunned:1 Locked:2 HoldFast:1", BuffEvent.TurnSelfEnd, 0, "Locked:1 HoldFast:1")]
    [InlineData("BloodRite:2 Poisoned:1 Bled:2", BuffEvent.RoundBegin, 0, "BloodRite:2 Bled:1")]
    [InlineData("Cure:3 Shield:1", BuffEvent.TurnAnyEnd, 0, "Shield:1")]
    public void Events_use_up_the_buffs_that_expire_with_them(string given, BuffEvent moment, int damage, string left)
    {
        var hero = Hero();
        Give(hero, given);
        // The damage decides too: a hit of 0 spares the Shield, and a miss is what uses up
        // DodgeUp. Where a buff and its Ex form are both held, only the Ex form is counted down.
        // Guarded stays at 2 because isGuarded was not set.
        hero.DecreaseNumberOfExpireBuff(moment, damage);
        Assert.Equal(left, Fight.Held(hero));
    }

    [Fact]
    public void Poison_weakens_over_time_and_bleeding_is_constant()
    {
        var hero = Hero();
        var lost = new List<int>();
        hero.AddBuff(Poisoned, 5, "");
        // The buff acts before it is counted down, so the first round still feels all five
        // Poisoned. Of 1000 maximum HP, five down to one cost 20, 15, 12, 7 and 3 percent, and the
        // sixth round finds none left.
        for (var round = 0; round < 6; round++)
        {
            var before = hero.HP;
            hero.UpdateBuff(BuffEvent.RoundBegin);
            hero.DecreaseNumberOfExpireBuff(BuffEvent.RoundBegin);
            lost.Add(before - hero.HP);
        }
        Assert.Equal([200, 150, 120, 70, 30, 0], lost);

        (hero.HP, hero.maxHP) = (19, 19);
        // The poison has run out by now, so bleeding alone takes HP. Its share is 5 percent of
        // maxHP: of 19 that is 0.95, which costs a whole HP.
        hero.AddBuff(Bled, 3, "");
        hero.UpdateBuff(BuffEvent.RoundBegin);
        Assert.Equal(18, hero.HP);
        // A share of all HP, not of those that are left.
        (hero.HP, hero.maxHP) = (500, 1000);
        hero.UpdateBuff(BuffEvent.RoundBegin);
        Assert.Equal(450, hero.HP);
    }

    [Theory]
    [InlineData(3, 1)]
    [InlineData(0, 2)]
    public void Blood_rite_costs_HP_per_place_moved_except_in_last_stand(int from, int to)
    {
        // Both rows are two places apart, one forwards and one backwards, and cost 200 of 1000 HP,
        // so the distance counts and not the direction. The second call finds the fighter in last
        // stand and takes nothing.
        var hero = Hero();
        hero.AddBuff(BloodRite, 1, "");
        (hero.positionInTeam_before, hero.positionInTeam) = (from, to);
        hero.CheckBloodRite();
        Assert.Equal(800, hero.HP);
        hero.lastStand = true;
        hero.CheckBloodRite();
        Assert.Equal(800, hero.HP);
    }

    [Fact]
    public void Speed_changes_last_for_their_round()
    {
        var hero = Hero();
        var speed = hero.baseSpeed;
        hero.AddBuff(SpeedUp, 1, "");
        hero.UpdateBuff(BuffEvent.RoundBegin);
        Assert.Equal(speed + 60, hero.Speed);
        // SpeedUp has not been counted down, so both buffs are there when the round begins. Dazed
        // prevails: the speed is then -160 instead of 60 above the base.
        hero.AddBuff(Dazed, 1, "");
        hero.UpdateBuff(BuffEvent.RoundBegin);
        Assert.Equal(-160, hero.Speed);
        hero.ResetToBaseStatus();
        Assert.Equal(speed, hero.Speed);
    }

    [Fact]
    public void Removing_buffs_or_debuffs_leaves_other_kinds()
    {
        var hero = Hero();
        // Clears first, so that a second filling doesn't stack on what the last check left. The
        // three stand for a buff, a debuff and one that belongs to neither group, which is why
        // Immune outlasts both kinds of clearing.
        void Fill()
        {
            hero.ClearAllBuffAndDeBuff();
            foreach (var buff in (BuffType[])[AttackUp, Poisoned, Immune]) hero.AddBuff(buff, 1, "");
        }
        Fill();
        hero.ClearAllDeBuff();
        Assert.Equal("AttackUp:1 Immune:1", Fight.Held(hero));
        Fill();
        hero.ClearAllBuff();
        Assert.Equal("Poisoned:1 Immune:1", Fight.Held(hero));
        // Here the argument names a whole group. AttackUp is already gone, so nothing fits and the
        // list stays as it is. A single type such as Poisoned works as well.
        hero.RandomRemoveBuff(BuffType.Buff);
        Assert.Equal("Poisoned:1 Immune:1", Fight.Held(hero));
        hero.RandomRemoveBuff(Poisoned);
        Assert.Equal("Immune:1", Fight.Held(hero));
    }

    [Fact]
    public void Only_an_existing_buff_can_be_upgraded()
    {
        var hero = Hero();
        // Without a Shield the upgrade does nothing, rather than adding a ShieldEx. With one, the
        // whole stack of three gives way to a single ShieldEx.
        hero.UpgradeBuff(Shield, 1, "");
        Assert.Empty(hero.buffList);
        hero.AddBuff(Shield, 3, "");
        hero.UpgradeBuff(Shield, 1, "");
        Assert.Equal("ShieldEx:1", Fight.Held(hero));
    }

    [Fact]
    public void A_fighter_cant_be_stunned_twice_in_a_row()
    {
        var hero = Hero();
        hero.AddBuff(Stunned, 1, "");
        // When the stun goes, a ResStun passive with number 1 is there, and it turns the second
        // stun away although resStun is 0.
        hero.RemoveBuff(Stunned);
        hero.AddBuff(Stunned, 1, "");
        Assert.Empty(hero.buffList);
        Assert.Equal(1, hero.GetPassiveBuff(PassiveBuffType.ResStun)!.number);
    }

    [Fact]
    public void Delayed_buffs_stack_up_to_three_times_and_other_passives_dont()
    {
        var hero = Hero();
        // The delayed heal is added as 2 and 2 and stops at 3, while ResMove keeps its first 1
        // when 2 is added. The delayed Shield gets an entry of its own, because it brings another
        // buff.
        for (var i = 0; i < 2; i++)
        {
            hero.AddPassiveBuff(PassiveBuffType.GainBuffWhenRoundStart, 2, 30, Heal, baseType: BaseValueType.MAX_HP);
            hero.AddPassiveBuff(PassiveBuffType.ResMove, 1 + i, 50);
        }
        hero.AddPassiveBuff(PassiveBuffType.GainBuffWhenRoundStart, 1, 0, Shield);
        Assert.Equal([3, 1, 1], hero.passiveBuffList.Select(passive => passive.number));

        hero.HP = 500;
        // One call brings the heal once, however many rounds are left: 30 percent of 1000 is 300,
        // so 500 becomes 800.
        hero.GainFromPassives(PassiveBuffType.GainBuffWhenRoundStart);
        Assert.Equal((800, "Shield:1"), (hero.HP, Fight.Held(hero)));
    }

    [Fact]
    public void Rage_ends_after_three_rounds_and_uses_up_the_spirit()
    {
        var hero = Hero();
        hero.SP = 100;
        hero.EnterRagingMode();
        // UpdateBuff alone counts the rage down. After two rounds the spirit is still full, and
        // the third ends the rage and empties it.
        for (var round = 0; round < 2; round++) hero.UpdateBuff(BuffEvent.RoundBegin);
        Assert.Equal((100, true), (hero.SP, hero.isRaging));
        hero.UpdateBuff(BuffEvent.RoundBegin);
        Assert.Equal((0, false), (hero.SP, hero.isRaging));
    }

    [Fact]
    public void Marks_allow_combinations_only_to_other_fighters()
    {
        var hero = Hero();
        // Stunned is no mark, so even another fighter gets no combination from it. Weakened is
        // one, but "A", who gave it, can't use it.
        hero.AddBuff(Stunned, 1, "A");
        Assert.False(hero.hasCombo("B"));
        hero.AddBuff(Weakened, 1, "A");
        Assert.Equal((false, true), (hero.hasCombo("A"), hero.hasCombo("B")));
    }
}
