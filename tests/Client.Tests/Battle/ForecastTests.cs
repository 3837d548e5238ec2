/*
 * Checks forecasts of ComingTurn and Advice in small battles whose course is known. Look stops at
 * the Trickster's first turn, Meet gives the enemies one simple blow each and sets the turn order,
 * and the test adds its own buffs or changes. Meet has to come first, because it replaces the
 * enemies' skill lists.
 */
using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Tables;

namespace Dorvane.Client.Tests.Battle;

/// <summary>The screen's forecasts are played out, so they include what others do before.</summary>
public sealed class ForecastTests
{
    const int Medkit = 141;

    [Fact]
    public void A_shield_is_told_only_for_the_blow_that_meets_it() => Look(fighter =>
    {
        var victim = fighter.player.fighterList[0];
        Meet(fighter, victim, damage: 20);
        victim.AddBuff(Buff.BuffType.Shield, 1, victim.ID);
        var (first, second) = (ComingTurn.Of(fighter)[0], ComingTurn.Of(fighter)[1]);
        Assert.Equal((true, false), (first.Shielded.Contains(victim), second.Shielded.Contains(victim)));
        // With 20 to 21 damage, the one shield meets only the first blow, so even its highest loss
        // lies below the lowest of the second.
        Assert.True(first.Losses[0].Loss.High < second.Losses[0].Loss.Low, $"{first.Losses[0]}, {second.Losses[0]}");
        // Asking for the forecast mustn't use up the real shield.
        Assert.True(victim.IsHasBuff(Buff.BuffType.Shield));
    });

    /// <param name="from">From where the fighter can strike.</param>
    [Theory]
    [InlineData("ooox", true)]
    [InlineData("oooo", false)]
    public void A_pull_that_costs_a_fighter_the_next_blow_is_told(string from, bool isTold) => Look(fighter =>
    {
        Meet(fighter, fighter, damage: 1);
        var pull = GameContent.BuiltIn.GetSkill("SKI_CRD_028")!;
        fighter.skillList.RemoveAll(static skill => !skill.DealsDamage);
        // With "ooox" the fourth place is useless for a strike; with "oooo" a new place costs
        // nothing.
        foreach (var skill in fighter.skillList) (skill.positionCanUseSkill, skill.positionSkillTarget) = (from, "oooo");
        Assert.Equal(isTold, Advice.Displaces(pull, fighter, place: 1));
    });

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void No_stun_is_announced_for_a_fighter_who_was_stunned_just_before(bool wasStunned) => Look(fighter =>
    {
        Meet(fighter, fighter, damage: 1);
        foreach (var enemy in fighter.Enemies) enemy.skillList[0].Stuns = true;
        if (wasStunned) fighter.AddBuff(Buff.BuffType.Stunned, 1, fighter.ID);
        Assert.Equal(!wasStunned, ComingTurn.FindNext(fighter)!.Stunned.Contains(fighter));
    });

    /// <summary>Two enemies strike the victim right after this fighter.</summary>
    internal static void Meet(Character fighter, Character victim, int damage)
    {
        var (battle, enemies) = (fighter.Core, fighter.Enemies);
        foreach (var enemy in enemies)
        {
            // The target string has an 'o' only at the victim's place: place 2 gives "xxox".
            var blow = GameContent.BuiltIn.GetSkill("SKI_ENE001_001")!.Clone();
            (blow.minDamage, blow.maxDamage, blow.accuracy, blow.criticalChance, blow.positionCanUseSkill, blow.positionSkillTarget) = (damage, damage + 1, 200, 0, "oooo", string.Concat(Enumerable.Range(0, 4).Select(place => place == victim.positionInTeam ? 'o' : 'x')));
            (enemy.skillList, enemy.enemyAi, enemy.Power, enemy.characterElement, enemy.maxHP, enemy.HP) = ([blow], "", 0, "", 500, 500);
        }
        battle.fighterAttackQueueList.Clear();
        // Needs two enemies at least; a forecast for the fighter looks at who follows it here.
        battle.fighterAttackQueueList.AddRange([fighter, enemies[0], enemies[1]]);
        foreach (var mate in fighter.player.fighterList) (mate.dodge, mate.maxHP, mate.HP) = (0, 200, 200);
    }

    static void Look(Action<Character> look) => FirstTurn.Look("STG002_1", look, level: 6, item: Medkit);
}
