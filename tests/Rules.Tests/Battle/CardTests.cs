/*
 * Checks cards whose effects go beyond plain damage, and combat items with their limits. Most card
 * tests start with Holding, which brings a battle to the first fighter's turn with a copied,
 * reliable card in its hand. The card is then played in full through UseSkill, with costs and
 * refusals, or only its effect is run through skillProcess. Some effects come later, so a test may
 * have to advance the clock or wait for an event before it looks at the outcome. The item tests
 * build a PlayCore of their own.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using static Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Tests.Battle;

/// <summary>Cards with special effects, and items used in a battle.</summary>
public class CardTests
{
    /// <summary>The first fighter has to choose, with this card and enough spirit for it. No fighter on the field has any power.</summary>
    static (Fight Fight, Character Hero, SkillCore.Skill Card) Holding(string id, int team = 3)
    {
        var fight = new Fight(team, stage: new TestStage(1, 4));
        // The built-in table is shared, so the card is cloned before it is changed. It then can't
        // miss, never lands a critical and can be used from all four places.
        var card = GameContent.BuiltIn.GetSkill(id)!.Clone();
        (card.accuracy, card.criticalChance, card.positionCanUseSkill) = (1000, 0, "oooo");
        fight.Hero().cardSkillList = [card];
        // The speed must be set before the battle runs on, so that this fighter is the first to be
        // asked.
        fight.Hero().Speed = 400;
        fight.UntilAsked();
        // Set only after the turn has begun, so the card is paid from exactly 90.
        fight.Hero().SP = 90;
        return (fight, fight.Hero(), card);
    }

    /// <summary>
    /// A fighter not yet in its last stand would only enter it; with the flag set, the same damage
    /// takes it out.
    /// </summary>
    static void Fall(Character fighter)
    {
        fighter.lastStand = true;
        fighter.DamagedWithOutAttack(999);
    }

    [Fact]
    public void The_revive_card_brings_a_fallen_fighter_back_with_half_its_HP()
    {
        var (fight, hero, card) = Holding("SKI_CRD_012", team: 4);
        var fallen = fight.Hero(1);
        // With all four fighters standing there is no room for another, so the card is refused.
        Assert.Equal("Fighters must be less than 4.", fight.Core.player1.GetRefusal(hero, card));
        Fall(fallen);
        // The others pass on their own, so the battle stops only when the hero is asked again.
        // Passing its present turn first gives the fallen fighter time to leave the field.
        fight.Answer = (player, fighter) =>
        {
            if (fighter != hero) player.Pass(fighter);
        };
        fight.Core.player1.Pass(hero);
        fight.UntilAsked();
        hero.SP = 90;

        Assert.Equal([fallen], Aim.Of(hero, card).Singles);
        Assert.Equal("", fight.Core.player1.UseSkill(hero, card, [fallen]));
        var risen = fight.Hero(1);
        // Half of the HP is rounded down. The card costs 80 spirit, so 10 of the 90 are left.
        Assert.Equal((fallen.ID, fallen.maxHP / 2, 10), (risen.ID, risen.HP, hero.SP));
        Assert.Equal((1, 2), (hero.skillUseCount[card.ID], card.limit));
        Assert.Empty(fight.Core.player1.fighterDeadList);
        fight.Until(() => fight.Core.fighterAttackQueueList.Contains(risen));
    }

    [Fact]
    public void A_dummy_takes_its_users_place_and_doesnt_act_or_count_as_a_survivor()
    {
        var (fight, hero, card) = Holding("SKI_CRD_121");
        Assert.Equal("", fight.Core.player1.UseSkill(hero, card, [hero]));
        Assert.True(card.IsUsedUp(hero.skillUseCount));
        var dummy = fight.Hero();
        // The dummy gets the front place 0 and its user moves back to place 1.
        Assert.Equal((StageMonster.Dummy, 200, 0, 1), (dummy.monsterID, dummy.HP, dummy.positionInTeam, hero.positionInTeam));
        fight.Answer = (player, fighter) => player.Pass(fighter);
        // Two full rounds pass, enough for the dummy to get a turn if it could have one.
        fight.Until(() => fight.Core.round == 3);
        Assert.DoesNotContain(dummy, fight.Core.fighterAttackQueueList);
        // Loops over a copy, because a falling fighter may leave the list. Afterwards only the
        // dummy stands, and the battle must count as lost.
        foreach (var fighter in fight.Core.player1.fighterList.ToArray())
            if (fighter != dummy) Fall(fighter);
        fight.Until(() => fight.Core.gameEnd);
        Assert.False(fight.Core.HasWon);
    }

    /// <summary>
    /// Each shield adds 5 to the base of 14, up to three: two give 24, and five give 14 + 3 * 5 =
    /// 29.
    /// </summary>
    [Theory]
    [InlineData(0, 14)]
    [InlineData(2, 24)]
    [InlineData(5, 29)]
    public void Up_to_three_shields_increase_the_damage_of_a_shield_bash(int shields, int damage)
    {
        var (_, hero, card) = Holding("SKI_CRD_074");
        // Up to three shields are added as Shield and the rest as ShieldEx, so five become three
        // and two.
        if (shields > 0) hero.AddBuff(Shield, Math.Min(3, shields), "");
        if (shields > 3) hero.AddBuff(ShieldEx, shields - 3, "");
        hero.Power = 0;
        // The upper limit itself is never rolled, so this leaves a single possible damage.
        card.maxDamage = card.minDamage + 1;
        Assert.Equal(damage, card.skillProcess.CalculateDamage(hero, out _));
    }

    [Fact]
    public void Delayed_card_effects_happen_at_their_event()
    {
        var (fight, hero, feast) = Holding("SKI_CRD_033");
        var enemy = fight.Enemy();
        (hero.Power, hero.HP, hero.maxHP, enemy.HP, enemy.maxHP) = (0, 10, 100, 500, 500);
        feast.skillProcess.Process(hero, [hero]);
        // The stronger attack would raise the damage of the next blow; without it the blow does
        // exactly 20, and the healing from 10 to 30 HP can be checked.
        hero.RemoveBuff(AttackUpEx);
        Fight.Blow(20).skillProcess.DealDamage(hero, [enemy]);
        Assert.Equal((30, 1), (hero.HP, hero.GetBuffCount(AttackUp)));

        var conscience = GameContent.BuiltIn.GetSkill("SKI_CRD_082")!.Clone();
        conscience.skillProcess.Process(hero, [fight.Hero(1)]);
        // The card protects a team mate: it is the enemy who attacks that mate who becomes
        // Weakened.
        Fight.Blow(5).skillProcess.DealDamage(enemy, [fight.Hero(1)]);
        Assert.True(enemy.IsHasBuff(Weakened));
    }

    [Fact]
    public void A_knock_out_by_the_draining_card_restores_half_of_the_users_HP()
    {
        var (fight, hero, card) = Holding("SKI_CRD_063");
        var enemy = fight.Enemy();
        (hero.HP, hero.maxHP, enemy.HP) = (10, 100, 1);
        Assert.Equal("", fight.Core.player1.UseSkill(hero, card, [enemy]));
        // UseSkill returns before the blow lands, so nothing is restored yet. Once the enemy is
        // dying, half of 100 HP is added to the 10.
        Assert.Equal(10, hero.HP);
        fight.Until(() => enemy.moveState == Character.MoveState.Dying);
        Assert.Equal(60, hero.HP);
    }

    [Theory]
    [InlineData(80, 30, 30, 80)]
    [InlineData(30, 80, 80, 30)]
    public void The_exchange_card_swaps_the_HP_of_two_fighters(int own, int others, int ownAfter, int othersAfter)
    {
        var (fight, hero, card) = Holding("SKI_CRD_120");
        var mate = fight.Hero(1);
        (hero.HP, hero.maxHP, mate.HP, mate.maxHP) = (own, 100, others, 100);
        card.skillProcess.Process(hero, [mate]);
        // The exchange isn't immediate; the clock has to run on before the HP change hands.
        fight.Core.clock.Advance(2);
        Assert.Equal((ownAfter, othersAfter), (hero.HP, mate.HP));
    }

    [Fact]
    public void Cards_convert_debuffs_into_HP_and_buffs_into_stronger_ones()
    {
        var (fight, hero, recover) = Holding("SKI_CRD_117");
        var mate = fight.Hero(1);
        (mate.HP, mate.maxHP, mate.resDebuf) = (10, 95, 0);
        mate.AddBuff(Poisoned, 2, "");
        mate.AddBuff(Blinded, 1, "");
        mate.AddBuff(Shield, 1, "");
        recover.skillProcess.Process(hero, [mate]);
        fight.Core.clock.Advance(2);
        // Two Poisoned and one Blinded are three debuffs, each worth a tenth of 95 HP, rounded
        // down to 9. The Shield is no debuff and stays as the only entry.
        Assert.Equal((10 + 3 * 9, 1), (mate.HP, mate.buffList.Count));

        GameContent.BuiltIn.GetSkill("SKI_CRD_097")!.Clone().skillProcess.Process(hero, [mate]);
        // One Shield becomes two ShieldEx. There was no AttackUp to convert, so no AttackUpEx may
        // appear.
        Assert.Equal((0, 2, 0), (mate.GetBuffCount(Shield), mate.GetBuffCount(ShieldEx), mate.GetBuffCount(AttackUpEx)));
    }

    [Fact]
    public void Using_an_item_takes_one_piece_but_not_the_turn()
    {
        const int plaster = 139;
        var team = Fight.Team(1, 1);
        team[0].SetEquipment(Fighter.CombatItemSlot, new() { item_id = plaster, amount = 2 });
        var core = new PlayCore(new() { Seed = 1, Content = GameContent.BuiltIn, Team = team, Stage = new TestStage(1, hp: 5000) });
        var hero = core.GetFighterList(1)[0];
        var item = hero.itemSkill!;
        // Waits until a choice is due, because the battle takes none in between. Within the same
        // turn it returns at once, which lets the second use be refused.
        string Use()
        {
            while (!core.IsWaitingForChoice) core.Advance(.1f);
            return core.player1.UseSkill(hero, item, [hero]);
        }

        // Sets the HP again after the turn, so the item still has something to heal at its next
        // use, whatever the enemies do.
        void EndTurn()
        {
            core.player1.Pass(hero);
            (hero.maxHP, hero.HP) = (10_000, 5000);
        }

        (hero.maxHP, hero.HP) = (10_000, 5000);
        Assert.Equal("", Use());
        // The item restores 1500 HP, and the hero is still the one to choose.
        Assert.Equal(6500, hero.HP);
        Assert.Equal("Only one item per turn.", Use());
        EndTurn();
        Assert.Equal("", Use());
        while (!core.IsWaitingForChoice) core.Advance(.1f);
        EndTurn();
        Assert.Equal("Not enough item to use!!", Use());
        // The battle keeps its own count of the pieces left, so the fighter's record still says 2
        // although both are used up.
        Assert.Equal(2, team[0].combatItem!.amount);
    }

    [Fact]
    public void A_team_shares_one_pile_of_items()
    {
        var team = Fight.Team(2, 1);
        foreach (var fighter in team) fighter.SetEquipment(Fighter.CombatItemSlot, new() { item_id = 139, amount = 1 });
        var core = new PlayCore(new() { Seed = 1, Content = GameContent.BuiltIn, Team = team, Stage = new TestStage(1, hp: 5000) });
        while (!core.IsWaitingForChoice) core.Advance(.1f);
        var (user, others) = (core.GetNowTurnFighter()!, core.GetFighterList(1));
        Assert.Equal("", core.player1.UseSkill(user, user.itemSkill!, [user]));
        // Both fighters carry one piece of the same item, yet a single use leaves none for either
        // of them.
        Assert.All(others, static fighter => Assert.Equal(0, fighter.characterData.itemsLeft));
    }

    [Fact]
    public void Items_cant_be_used_in_the_arena()
    {
        var team = Fight.Team(1, 1);
        team[0].SetEquipment(Fighter.CombatItemSlot, new() { item_id = 139, amount = 2 });
        var core = new PlayCore(new()
        {
            Seed = 1,
            Content = GameContent.BuiltIn,
            Team = team,
            Opponents = Fight.Team(1, 11),
            Kind = new(PlayCore.GameMode.PVP, PvpType.HUMAN_VS_AI),
        });
        // The fighter carries two pieces, so it is the kind of battle that keeps the item out of
        // the offered skills, not an empty pile.
        Assert.DoesNotContain(core.GetFighterList(1)[0].itemSkill, core.player1.GetOfferedSkills(core.GetFighterList(1)[0]));
    }
}
