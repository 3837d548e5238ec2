/*
 * Checks what worn stones and artifacts do at the moments of a battle. An item is an entry in
 * equipmentEffect, whose key is either a stone's or the ID of the skill an artifact sits on, and
 * whose effects are listed by event. Many tests build a hero with Wearing and call the event's
 * method themselves, while others run a Fight so that turns, hits or deaths set the effects off.
 * In OnSelfTurnEffect the first argument tells whether a turn is beginning, and the later ones
 * name the targets and the skill that was used.
 */
using System.Reflection;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using static Dorvane.Rules.Battle.Buff;
using static Dorvane.Rules.Records.Item.EquipmentEffect;
using static Dorvane.Rules.Records.Item.EquipmentEffect.Effect;

namespace Dorvane.Rules.Tests.Battle;

public class ItemEffectTests
{
    static Effect Stat(Fighter.ExtraStatsType stat, float amount) => new() { effectType = EffectType.FIGHTER_STAT, fighterStatType = stat, magnitude1 = amount };
    /// <summary>
    /// Without a condition or target of its own, the effect is for the wearer. Tests that need
    /// either set it afterwards.
    /// </summary>
    static Effect Gain(BuffType buff, EffectType type = EffectType.ADD_BUFF) => new() { effectType = type, buffType1 = buff, turn = 1 };

    /// <summary>
    /// Replaces everything the hero wears, so only the given items can act, and all of them at the
    /// same moment. Keys must differ, or ToDictionary throws. Dodge and extra healing start at 0,
    /// so that a test can expect the bonus itself.
    /// </summary>
    static Character Wearing(EventType moment, params (string Key, Effect[] Effects)[] items)
    {
        var hero = new Fight().Hero();
        (hero.HP, hero.maxHP, hero.dodge, hero.extraHeal) = (300, 800, 0, 0);
        hero.equipmentEffect = items.ToDictionary(item => item.Key, item => new Item.EquipmentEffect { effectList = { [moment] = [.. item.Effects] } });
        return hero;
    }

    [Fact]
    public void Health_for_the_battle_is_there_at_once_and_health_for_a_round_heals_nobody()
    {
        var hero = Wearing(EventType.GAME_START, ("STONE1", [Stat(Fighter.ExtraStatsType.EXTRA_HP, 50)]));
        hero.OnGameStartEffect();
        Assert.Equal((350, 850), (hero.HP, hero.maxHP));

        hero = Wearing(EventType.ROUND_START, ("STONE1", [Stat(Fighter.ExtraStatsType.EXTRA_HP, 50)]));
        // Three rounds still give a maximum of 850 and not 950, so the last round's bonus is taken
        // back before the new one is added. HP stay at 300, unlike at the start of the battle,
        // where they rise with the maximum.
        for (var round = 0; round < 3; round++) hero.OnRoundStartEffect();
        Assert.Equal((300, 850), (hero.HP, hero.maxHP));
    }

    [Theory]
    [InlineData(PvpType.HUMAN_VS_HUMAN, 10)]
    [InlineData(PvpType.HUMAN_VS_AI, 0)]
    public void In_the_arena_items_act_at_a_rounds_start_only_between_two_people(PvpType pvp, int dodge)
    {
        var fight = new Fight(opponents: 2, pvp: pvp);
        var hero = fight.Hero();
        hero.dodge = 0;
        // Has to be in place before the fight runs, because the first round begins on the way to
        // the hero's first question.
        hero.equipmentEffect = new() { ["STONE1"] = new() { effectList = { [EventType.ROUND_START] = [Stat(Fighter.ExtraStatsType.EXTRA_DODGE, 10)] } } };
        fight.UntilAsked();
        Assert.Equal(dodge, hero.dodge);
    }

    [Fact]
    public void Better_healing_stays()
    {
        var hero = Wearing(EventType.SELF_TURN, ("STONE1", [Stat(Fighter.ExtraStatsType.EXTRA_HEAL, .25f)]));
        hero.OnSelfTurnEffect(true, []);
        // Taking everything off shows what the next turn takes back. For healing that is nothing,
        // while a bonus on dodge would go.
        hero.equipmentEffect = [];
        hero.OnSelfTurnEffect(true, []);
        Assert.Equal(.25f, hero.extraHeal);
    }

    [Fact]
    public void Of_two_bonuses_on_one_stat_only_the_last_is_taken_back()
    {
        var hero = Wearing(EventType.SELF_TURN, ("STONE1", [Stat(Fighter.ExtraStatsType.EXTRA_DODGE, 10), Stat(Fighter.ExtraStatsType.EXTRA_DODGE, 5)]));
        hero.OnSelfTurnEffect(true, []);
        Assert.Equal(15, hero.dodge);
        hero.equipmentEffect = [];
        // One bonus per stat is remembered, the one added last: 15 less 5 leaves 10.
        hero.OnSelfTurnEffect(true, []);
        Assert.Equal(10, hero.dodge);
    }

    [Fact]
    public void A_stone_that_looks_at_the_state_acts_only_while_a_turn_begins()
    {
        var rage = Stat(Fighter.ExtraStatsType.EXTRA_ATTACK, .2f);
        (rage.conditionType, rage.conditionMagnitude) = (ConditionType.CHECK_HP_LESS, .5f);
        // The hero has 300 of 800 HP, a share of .375 and so below the .5 of the condition.
        var hero = Wearing(EventType.SELF_TURN, ("STONE1", [rage]));
        var power = hero.basePower;
        hero.OnSelfTurnEffect(true, []);
        // Outside a turn's beginning the stone neither adds its 20 a second time nor takes them
        // away.
        hero.OnSelfTurnEffect(false, []);
        Assert.Equal((power + 20, power + 20), (hero.Power, hero.basePower));
        // Now the share is exactly .5, which is no longer less, so the next turn takes the bonus
        // back and gives no new one.
        hero.HP = 400;
        hero.OnSelfTurnEffect(true, []);
        Assert.Equal((power, power), (hero.Power, hero.basePower));
    }

    [Fact]
    public void An_item_with_several_random_buffs_brings_one()
    {
        Effect[] three = [Gain(BuffType.Shield, EffectType.RANDOM_ADD_BUFF), Gain(BuffType.Crit, EffectType.RANDOM_ADD_BUFF),
            Gain(BuffType.AttackUp, EffectType.RANDOM_ADD_BUFF)];
        var hero = Wearing(EventType.ENEMY_TURN, ("STONE1", three));
        hero.OnEnemyTurnEffect(true, false, []);
        Assert.Single(hero.buffList);
        // The same three effects are spread over three items with different keys. The choice is
        // made within one item, so now all three buffs arrive.
        hero = Wearing(EventType.ENEMY_TURN, [.. three.Select((effect, slot) => ("STONE" + slot, (Effect[])[effect]))]);
        hero.OnEnemyTurnEffect(true, false, []);
        Assert.Equal(3, hero.buffList.Count);
    }

    [Fact]
    public void An_artifact_answers_to_its_own_skill_after_it_was_used()
    {
        var hero = Wearing(EventType.SELF_TURN, ("SKI_ARD_001", [Gain(BuffType.Shield)]));
        hero.OnSelfTurnEffect(true, []);
        // Neither the beginning of a turn nor another skill wakes the artifact. The skill's ID has
        // to equal the item's key.
        hero.OnSelfTurnEffect(false, [], "SKI_ARD_002", true);
        Assert.Empty(hero.buffList);
        hero.OnSelfTurnEffect(false, [], "SKI_ARD_001", true);
        Assert.True(hero.IsHasBuff(BuffType.Shield));
    }

    /// <summary>Remembers the notes over a fighter.</summary>
    class Notes : DispatchProxy
    {
        public List<string> Shown { get; set; } = [];

        /// <summary>
        /// Every call on the look arrives here, and only ShowNote is kept, by its first value, the
        /// text. The class can't be sealed, because DispatchProxy derives the proxy from it.
        /// </summary>
        protected override object? Invoke(MethodInfo? method, object?[]? values)
        {
            if (method?.Name == nameof(IFighterLook.ShowNote)) Shown.Add((string)values![0]!);
            return null;
        }
    }

    [Fact]
    public void An_artifact_that_stuns_several_is_named_once()
    {
        var stun = Gain(BuffType.Stunned);
        stun.target = BuffTargetType.Enemy;
        var hero = Wearing(EventType.SELF_TURN, ("SKI_ARD_001", [stun]));
        // The note shows the item's name, which comes from the equipment in the skill slot and not
        // from the effect, so the hero must really carry it.
        hero.fighter!.SetEquipment(Fighter.FirstSkillSlot, MasterItemData.Find("ITM_ATF_022")!);
        var (enemies, look) = (hero.Enemies.Take(2).ToList(), DispatchProxy.Create<IFighterLook, Notes>());
        // Both enemies share one look, so a name shown over each of them would be in the list
        // twice. Without resistance the stun reaches both.
        foreach (var enemy in enemies) (enemy.Look, enemy.resDebuf) = (look, 0);
        hero.OnSelfTurnEffect(false, enemies, "SKI_ARD_001", true);
        Assert.Equal(2, enemies.Count(enemy => enemy.IsHasBuff(BuffType.Stunned)));
        Assert.Equal(["Baseball Bat"], ((Notes)look).Shown);
    }

    [Fact]
    public void An_artifact_puts_a_stronger_buff_in_the_place_of_one_that_is_there()
    {
        var better = new Effect { effectType = EffectType.CHANGE_BUFF, buffType1 = BuffType.Shield, buffType2 = BuffType.ShieldEx, turn = 1 };
        var hero = Wearing(EventType.SELF_TURN, ("SKI_ARD_001", [better]));
        hero.OnSelfTurnEffect(false, [], "SKI_ARD_001", true);
        // With no Shield to replace, the effect adds nothing. Later the whole stack of two gives
        // way to one ShieldEx, the number in the effect's turn.
        Assert.Empty(hero.buffList);
        hero.AddBuff(BuffType.Shield, 2, "");
        hero.OnSelfTurnEffect(false, [], "SKI_ARD_001", true);
        Assert.Equal("ShieldEx:1", Fight.Held(hero));
    }

    [Theory]
    [InlineData("STONE1", 5, 5)]
    [InlineData("SKI_ARD_001", 5, 0)]
    public void A_stone_strengthens_every_skill_and_an_artifact_the_one_it_sits_on(string place, int first, int second)
    {
        var aim = new Effect { effectType = EffectType.SKILL_STAT, skillStatType = SkillCore.ExtraSkillStatType.ACCURACY, magnitude1 = 5 };
        var hero = Wearing(EventType.GAME_START, (place, [aim]));
        var (one, other) = (hero.FindSkill("SKI_ARD_001")!, hero.FindSkill("SKI_ARD_004")!);
        // These are real skills with accuracies of their own, so the test compares the gain and
        // not the result.
        var before = (one.accuracy, other.accuracy);
        hero.OnGameStartEffect();
        Assert.Equal((first, second), (one.accuracy - before.Item1, other.accuracy - before.Item2));
    }

    [Fact]
    public void A_stone_can_heal_when_a_team_mate_falls()
    {
        var link = Gain(BuffType.Heal);
        (link.conditionType, link.magnitude1) = (ConditionType.TEAM_DIE, 30);
        // Passing for the team and taking the enemies' skills away keeps everyone's HP still, so
        // the stone alone can change the hero's.
        var fight = new Fight(team: 3) { Answer = static (player, fighter) => player.Pass(fighter) };
        var (hero, friend) = (fight.Hero(), fight.Hero(2));
        hero.equipmentEffect = new() { ["STONE1"] = new() { effectList = { [EventType.ALWAYS] = [link] } } };
        (hero.maxHP, hero.HP, hero.Speed) = (400, 100, 400);
        foreach (var enemy in fight.Core.player2.fighterList) enemy.skillList = [];
        fight.Until(() => fight.Core.Choices.Count > 2);
        // Several choices have gone by and nothing was healed, although the effect is listed under
        // ALWAYS: it waits for a death.
        Assert.Equal(100, hero.HP);
        (friend.lastStand, friend.HP) = (true, 1);
        // In last stand with 1 HP, the friend falls to this. The hero then gains 30 HP, not 30
        // percent of 400, and only once although the fight goes on into further rounds.
        friend.DamagedWithOutAttack(9);
        fight.Until(() => fight.Core.round > 2);
        Assert.Equal(130, hero.HP);
    }

    [Fact]
    public void A_stone_that_strikes_back_hurts_the_attacker()
    {
        var answer = Gain(BuffType.Counter);
        (answer.conditionType, answer.target, answer.magnitude1) = (ConditionType.DAMAGED, BuffTargetType.Enemy, 10);
        var fight = new Fight().TakeOver();
        var (hero, enemy) = (fight.Hero(), fight.Enemy());
        enemy.equipmentEffect = new() { ["STONE1"] = new() { effectList = { [EventType.ENEMY_TURN] = [answer] } } };
        (hero.Power, hero.HP, hero.maxHP, enemy.HP, enemy.maxHP) = (0, 100, 100, 100, 100);
        // The attacker's power is 0, so the enemy loses just the 20 of the blow. The answer costs
        // the attacker 10 during the same call.
        Fight.Blow(20).skillProcess.DealDamage(hero, [enemy]);
        Assert.Equal((90, 80), (hero.HP, enemy.HP));
    }

    [Fact]
    public void A_stone_that_pushes_its_victims_leaves_the_team_in_its_places()
    {
        var push = Gain(BuffType.MoveBack);
        (push.conditionType, push.target) = (ConditionType.ATK_ENEMY_HIT, BuffTargetType.Enemy);
        var fight = new Fight(opponents: 2);
        var (hero, enemy) = (fight.Hero(), fight.Enemy());
        hero.equipmentEffect = new() { ["STONE1"] = new() { effectList = { [EventType.SELF_TURN] = [push] } } };
        // A skill used on the hero itself hits no enemy, so the push must not move the hero. The
        // second opponent gives the struck enemy a place to be pushed back to.
        hero.OnSelfTurnEffect(false, [hero], "SKI_ITM_003", true);
        Assert.Equal(0, hero.positionInTeam);
        hero.OnSelfTurnEffect(false, [enemy], "SKI_ARD_001", true);
        Assert.Equal(1, enemy.positionInTeam);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    public void A_stone_heals_for_a_critical_hit_on_any_of_several_targets(int dodging)
    {
        var heal = Gain(BuffType.Heal);
        (heal.conditionType, heal.magnitude1) = (ConditionType.ATK_ENEMY_CRI, 20);
        var fight = new Fight(opponents: 2).TakeOver();
        var (hero, blow) = (fight.Hero(), Fight.Blow(5, to: "cccc"));
        hero.equipmentEffect = new() { ["STONE1"] = new() { effectList = { [EventType.SELF_TURN] = [heal] } } };
        (hero.HP, hero.maxHP, blow.criticalChance) = (50, 100, 200);
        // One target dodges, first or second depending on the row. The critical hit on the other
        // must count in both cases, so the result can't come from the first or last target alone.
        fight.Enemy(dodging).dodge = 100;
        blow.skillProcess.DealDamage(hero, [fight.Enemy(0), fight.Enemy(1)]);
        // One heal of 20 for the whole blow.
        Assert.Equal(70, hero.HP);
    }

    [Theory]
    [InlineData(199, false)]
    [InlineData(200, true)]
    public void A_stone_can_make_the_next_blow_sure_for_one_turn(int accuracy, bool sure)
    {
        var aim = new Effect { effectType = EffectType.SKILL_STAT, skillStatType = SkillCore.ExtraSkillStatType.ACCURACY, magnitude1 = 50 };
        var hero = Wearing(EventType.SELF_TURN, ("STONE1", [aim]));
        (hero.skillList, hero.cardSkillList) = ([Fight.Blow(1)], []);
        // Set 50 below the wanted number, so that the stone brings it there. From 200 on the hit
        // is sure, while 199 is not enough.
        hero.skillList[0].accuracy = accuracy - 50;
        hero.OnSelfTurnEffect(true, []);
        Assert.Equal((accuracy, sure), (hero.skillList[0].accuracy, hero.isGuaranteeHit));
        hero.equipmentEffect = [];
        // The next turn takes back the accuracy and with it the sure hit, which would otherwise
        // outlast the stone.
        hero.OnSelfTurnEffect(true, []);
        Assert.Equal((accuracy - 50, false), (hero.skillList[0].accuracy, hero.isGuaranteeHit));
    }
}
