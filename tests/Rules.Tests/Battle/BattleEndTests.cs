/*
 * Checks how waves and battles end and what the result then says: victory, progress, stars and
 * score. Most tests build a Fight around a PlayCore, give it an Answer that acts for the fighter
 * whose turn it is, and run it with Until or UntilAsked up to the moment of interest. Others call
 * Victory, Defeat or CountHit directly, or use a ScoreManager alone, to check a single rule
 * without playing a battle.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Tests.Battle;

public class BattleEndTests
{
    /// <summary>A battle in which the player's side defeats all enemies with a single attack.</summary>
    static Fight Winning(TestStage stage)
    {
        var fight = new Fight(4, stage);
        // The blow aims at all four places and gets the whole enemy list, so one action clears a
        // wave.
        fight.Answer = (player, fighter) => Fight.Use(fighter, Fight.Blow(500, to: "cccc"), fight.Core.player2.fighterList);
        return fight;
    }

    [Fact]
    public void Every_wave_starts_in_round_one_and_beating_the_last_wins()
    {
        var fight = Winning(new(3, boss: true));
        var (strike, waves) = (fight.Answer!, new List<int>());
        // Wraps the winning answer: the checks run before the strike, while the wave is still
        // untouched. One number is noted per action, so [1, 2, 3] below also proves that one
        // strike per wave was enough.
        fight.Answer = (player, fighter) =>
        {
            waves.Add(fight.Core.wave);
            Assert.Equal((1, 2), (fight.Core.round, fight.Core.player2.fighterList.Count));
            Assert.All(fight.Core.player2.fighterList, enemy => Assert.Equal(Field.SlotPoint(2, enemy.positionInTeam, 1), enemy.Position));
            strike(player, fighter);
        };
        fight.Until(() => fight.Core.gameEnd);
        Assert.Equal([1, 2, 3], waves);
        Assert.Equal(3, fight.Log.Count(line => line.Contains("StartGame")));

        var result = fight.Core.Result;
        // The result's wave counts the waves completed before the current one, so it is 2 after
        // winning in the third, while progress is 100.
        Assert.Equal((true, 100, 2, 3, true), (result.isPassed, result.progress, result.wave, result.resultRate, result.isFlawlessVictory));
        // At least 90 of the 100 points for speed must be left.
        Assert.InRange(result.score, 2 * 1000 + 4 * 500 + 90 * 20, 2 * 1000 + 4 * 500 + 6 * 500 + 100 * 20);
    }

    /// <summary>
    /// Wave 9 doesn't exist in a stage of five, so the battle starts at the last one.
    /// </summary>
    [Theory]
    [InlineData(4, 4)]
    [InlineData(9, 5)]
    public void A_battle_can_start_at_a_later_wave(int asked, int first)
    {
        var battle = new PlayCore(new()
        {
            Seed = 1,
            Content = GameContent.BuiltIn,
            Team = Fight.Team(4, 1),
            Stage = new TestStage(5, hp: 1),
            StartAtWave = asked,
            AutoBattle = true,
        });
        Assert.Equal(first, battle.wave);
        Assert.True(battle.Run());
        // Only waves passed since the start count: from 4 to 5 that is one, and from 5 it is none.
        Assert.Equal((true, 5, 5 - first), (battle.HasWon, battle.wave, battle.Result.wave));
    }

    [Fact]
    public void A_new_wave_resets_skill_uses_and_a_last_stand_from_before_costs_no_star()
    {
        var fight = Winning(new(2));
        fight.Hero().skillUseCount["SKI"] = 2;
        // Damage as high as its HP puts the fighter into its last stand instead of taking it out.
        fight.Hero().DamagedWithOutAttack(fight.Hero().HP);
        Assert.True(fight.Core.Result.hasFighterLastStand);
        fight.Until(() => fight.Core.wave == 2);
        Assert.Empty(fight.Hero().skillUseCount);
        // The fighter stays in its last stand; only the note in the result is cleared by the new
        // wave, and that note is what costs a star.
        Assert.Equal((true, false), (fight.Hero().lastStand, fight.Core.Result.hasFighterLastStand));
    }

    [Fact]
    public void Speed_changes_for_a_round_end_with_the_wave()
    {
        var fight = new Fight(4, new TestStage(2));
        var (dazed, quick) = (fight.Hero(), fight.Hero(1));
        // Without resistance the debuff is sure to take hold.
        dazed.resDebuf = 0;
        dazed.AddBuff(Buff.BuffType.Dazed, 1, "");
        quick.AddBuff(Buff.BuffType.SpeedUp, 1, "");
        fight.UntilAsked();
        // Dazed sets a fixed speed of -160, whatever the fighter's own speed is, while SpeedUp
        // adds 60 to it.
        Assert.Equal((-160, quick.baseSpeed + 60), (dazed.Speed, quick.Speed));
        // The wave is beaten while both effects are still active, so it is the new wave that must
        // take them away.
        Fight.Use(quick, Fight.Blow(500, to: "cccc"), fight.Core.player2.fighterList);
        fight.Until(() => fight.Core is { wave: 2, round: 1 });
        Assert.Equal((dazed.baseSpeed, quick.baseSpeed), (dazed.Speed, quick.Speed));
    }

    [Fact]
    public void Giving_up_in_the_second_of_four_waves_reports_a_quarter()
    {
        var fight = Winning(new(4));
        fight.Until(() => fight.Core.wave == 2);
        fight.Core.GiveUp();
        // One of four waves is beaten when the second begins: 1 / 4 gives 25 percent.
        Assert.Equal((false, 25, 1, 0), (fight.Core.Result.isPassed, fight.Core.Result.progress, fight.Core.Result.wave, fight.Core.Result.resultRate));
    }

    [Fact]
    public void Nothing_happens_after_the_end_of_a_battle()
    {
        var fight = Winning(new(2, boss: true));
        fight.Until(() => fight.Core.wave == 2);
        fight.Core.GiveUp();
        // GiveUp may write to the log itself, so the lines are counted only after it.
        var lines = fight.Log.Count;
        fight.Core.Advance(10);
        Assert.Equal(lines, fight.Log.Count);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Only_the_first_victory_or_defeat_counts(bool winsFirst)
    {
        var fight = new Fight();
        fight.UntilAsked();
        // Both calls follow again below, so the first outcome is challenged by the opposite one in
        // either case.
        if (winsFirst) fight.Core.Victory();
        else fight.Core.Defeat();
        fight.Core.Defeat();
        fight.Core.Victory();
        Assert.Equal((winsFirst, winsFirst), (fight.Core.HasWon, fight.Core.Result.isPassed));
    }

    /// <summary>
    /// Three stars need four survivors and no last stand. A smaller team costs one star and a last
    /// stand another, so both together leave one.
    /// </summary>
    [Theory]
    [InlineData(4, false, false, 3)]
    [InlineData(4, true, false, 2)]
    [InlineData(3, false, false, 2)]
    [InlineData(3, true, false, 1)]
    [InlineData(4, false, true, 2)] // a decoy doesn't count
    public void Stars_depend_on_survivors_and_last_stands(int alive, bool lastStand, bool isLastDecoy, int stars)
    {
        var fight = new Fight(alive);
        fight.UntilAsked();
        fight.Hero(alive - 1).isDummy = isLastDecoy;
        fight.Core.Result.hasFighterLastStand = lastStand;
        fight.Core.Victory();
        Assert.Equal(stars, fight.Core.Result.resultRate);
    }

    [Fact]
    public void A_stages_score_rewards_speed_and_is_at_least_a_hundred()
    {
        // Without damage the score is 0, not the minimum. 150 damage gives 150 / 5 = 30 points,
        // and the untouched 100 points for speed count 20 each, 2030 in all. After 200 actions no
        // speed is left, and the remaining 30 are raised to 100.
        var score = new ScoreManager(BattleKind.Story, 1);
        Assert.Equal(0, score.GetTotalScore([], []));
        score.DamageDone(150);
        Assert.Equal(30 + 100 * 20, score.GetTotalScore([], []));
        for (var i = 0; i < 200; i++) score.TurnAndSkill();
        Assert.Equal(100, score.GetTotalScore([], []));
    }

    [Theory]
    [InlineData(PvpType.HUMAN_VS_AI, 0)]
    [InlineData(PvpType.HUMAN_VS_HUMAN, 25)] // criticals cost the other side points only in live battles
    public void The_arena_score_counts_damage_criticals_and_fallen_fighters_of_both_sides(PvpType pvp, int price)
    {
        var fight = new Fight(team: 4, opponents: 4, pvp: pvp);
        // A hit of 1500 brings only 1000 points and one of 300 brings 300; a critical adds 50. In
        // a live battle the other side's critical takes 25 away, so the totals are 1050 and 350,
        // or 1025 and 325.
        fight.Core.CountHit(fight.Hero(), fight.Enemy(), 1500, critical: true);
        fight.Core.CountHit(fight.Enemy(), fight.Hero(), 300, critical: true);
        var (ours, theirs) = (fight.Core.GetTally(1).Score, fight.Core.GetTally(2).Score);
        Assert.Equal((1050 - price, 350 - price), (ours.totalScore, theirs.totalScore));
        fight.Hero().enterLastStand = 1;
        // The end of the battle adds 300 + 800 - 100 = 1000, so 1050 becomes 2050. Three of the
        // four own fighters are passed as survivors and no enemy.
        Assert.Equal(1050 - price + (4 + 0 - 1) * 100 + 4 * 200 - (1 + 1) * 50, ours.GetTotalScore(fight.Core.player1.fighterList[..3], []));
        // A decoy that is left doesn't count as a survivor for either side.
        (fight.Hero(3).isDummy, fight.Enemy().isDummy) = (true, true);
        Assert.Equal(1050 - price + (4 + 0 - 1) * 100 + 4 * 200 - (1 + 1) * 50, ours.GetTotalScore(fight.Core.player1.fighterList, [fight.Enemy()]));
        // Only the first ten criticals of a fighter count.
        for (var hit = 0; hit < 12; hit++) fight.Core.CountHit(fight.Hero(1), fight.Enemy(), 0, critical: true);
        // The ten criticals come on top of the one by the first fighter, so the limit holds for
        // each fighter and not for the team. The two calls of GetTotalScore have left totalScore
        // unchanged.
        Assert.Equal(1050 - price + 10 * 50, ours.totalScore);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void In_the_arena_a_last_fighter_without_an_attack_loses(int loser)
    {
        var fight = new Fight(team: 1, opponents: 1, pvp: PvpType.HUMAN_VS_AI);
        var (last, winner) = loser == 1 ? (fight.Hero(), fight.Enemy()) : (fight.Enemy(), fight.Hero());
        last.skillList.Clear();
        // The winner needs an attack to stay in the battle, but one with so little damage that the
        // loser falls by the rule and not by the blow.
        winner.skillList.Insert(0, Fight.Blow(1));
        fight.Until(() => fight.Core.gameEnd);
        Assert.Equal((last, loser == 2), (fight.Core.Stranded, fight.Core.HasWon));
        // The server decides by this number who gets the reward.
        Assert.Equal(loser == 2 ? 2 : 0, fight.Core.Result.battleResult);
    }

    [Fact]
    public void An_unaffordable_attack_doesnt_save_the_last_fighter()
    {
        var fight = new Fight(team: 1, opponents: 2);
        // The fighter has an attack but can't pay its 60 spirit, which must count the same as
        // having none.
        fight.Hero().skillList = [Fight.Blow(1, cost: 60)];
        fight.Until(() => fight.Core.gameEnd);
        Assert.False(fight.Core.HasWon);
        Assert.Equal((0, 1, 0), (fight.Core.Result.progress, fight.Core.Result.wave, fight.Core.Result.battleResult));
    }
}
