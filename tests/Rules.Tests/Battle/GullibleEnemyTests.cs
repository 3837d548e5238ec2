using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Stages.Story;
using Dorvane.Rules.Tables;
using BuffType = Dorvane.Rules.Battle.Buff.BuffType;

namespace Dorvane.Rules.Tests.Battle;

public class GullibleEnemyTests
{
    /// <summary>Dust Cloud can miss, and all of them only work by chance elsewhere.</summary>
    [Theory]
    [InlineData("SKI_DUL_009", BuffType.Blinded)]
    [InlineData("SKI_ARD_002", BuffType.Blinded)]
    [InlineData("SKI_ARD_014", BuffType.Locked)]
    [InlineData("SKI_CRD_061", BuffType.Stunned)]
    public void In_the_lesson_and_the_first_streets_no_debuff_fails(string skill, BuffType debuff)
    {
        Assert.Equal(Tries, Tricked(skill, debuff, static () => new STG000_0()).Count());
        Assert.Equal(Tries, Tricked(skill, debuff, static () => new STG001_1()).Count());
        Assert.InRange(Tricked(skill, debuff, static () => new STG001_3()).Count(), 1, Tries - 1);
    }

    /// <summary>Even in a rage, in which all others hit.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void In_the_first_streets_a_blinded_enemy_misses(bool isRaging) => Assert.All(Tricked("SKI_ARD_002", BuffType.Blinded, static () => new STG001_1()), enemy =>
    {
        if (isRaging) enemy.EnterRagingMode();
        var (blow, victim) = (enemy.skillList[0].skillProcess, enemy.Enemies[0]);
        var health = victim.HP;
        Assert.Equal(0, blow.ForeseeHit(enemy, victim));
        blow.Process(enemy, [victim]);
        Assert.Equal(health, victim.HP);
    });

    /// <summary>Thugs shove as often as they like later on. So the team isn't out of place again and again in the first fights.</summary>
    [Fact]
    public void On_the_first_streets_a_wave_pushes_only_once()
    {
        Assert.Equal(1, MostPushes(static () => new STG001_2()));
        Assert.Equal(1, MostPushes(static () => new STG001_3()));
        Assert.True(MostPushes(static () => new STG001_4()) > 1);
    }

    static int MostPushes(Func<BaseStage> stage) => Enumerable.Range(1, Tries).Max(seed =>
    {
        var pushes = new Pushes();
        new PlayCore(new() { Seed = (ulong)seed, Content = GameContent.BuiltIn, Team = Fight.Team(4, 1), Stage = stage(), AutoBattle = true, View = pushes }).Run();
        return pushes.InWave.Values.DefaultIfEmpty().Max();
    });

    sealed class Pushes : IBattleView
    {
        public Dictionary<int, int> InWave { get; } = [];

        void IBattleView.ActionStarted(Character fighter, ActionShow show)
        {
            if (fighter.side == 2 && show.Skill.Pushes) InWave[fighter.Core.wave] = InWave.GetValueOrDefault(fighter.Core.wave) + 1;
        }
    }

    /// <summary>Later on, a fighter can miss the start of a wave, or two turns in a row.</summary>
    [Fact]
    public void On_the_first_streets_no_fighter_loses_two_turns_in_a_row_or_the_first_of_a_wave()
    {
        Assert.Equal((1, 1), LatestTurns(static () => new STG001_1()));
        Assert.Equal((1, 1), LatestTurns(static () => new STG001_2()));
        Assert.True(LatestTurns(static () => new STG001_4()) is (First: > 1, Lost: > 1));
    }

    /// <summary>The latest round of a wave in which a fighter had its first turn, and the most turns that a fighter has lost in a row.</summary>
    static (int First, int Lost) LatestTurns(Func<BaseStage> stage)
    {
        var all = Enumerable.Range(1, Tries).Select(seed =>
        {
            var turns = new Turns();
            new PlayCore(new() { Seed = (ulong)seed, Content = GameContent.BuiltIn, Team = Fight.Team(4, 1), Stage = stage(), AutoBattle = true, View = turns }).Run();
            return turns;
        }).ToList();
        return (all.Max(static one => one.First), all.Max(static one => one.Lost));
    }

    sealed class Turns : IBattleView
    {
        readonly Dictionary<(string Fighter, int Wave), int> _last = [];

        public int First { get; private set; }
        public int Lost { get; private set; }

        void IBattleView.TurnStarted(Character fighter)
        {
            if (fighter.side == 2) return;
            var (now, wave) = (fighter.Core.round, (fighter.ID, fighter.Core.wave));
            if (_last.TryGetValue(wave, out var last)) Lost = Math.Max(Lost, now - last - 1);
            else First = Math.Max(First, now);
            _last[wave] = now;
        }
    }

    [Theory]
    [InlineData("STG001_1", 1)]
    [InlineData("STG001_4", 2)]
    public void On_the_first_streets_only_one_of_the_team_can_be_stunned_at_a_time(string stage, int stunned)
    {
        var fight = new Fight(stage: StageLibrary.Create(stage)!, team: 2).TakeOver();
        foreach (var fighter in fight.Core.player1.fighterList) fighter.AddBuff(BuffType.Stunned, 1, fight.Enemy().ID);
        Assert.Equal(stunned, fight.Core.player1.fighterList.Count(static fighter => fighter.IsHasBuff(BuffType.Stunned)));
    }

    const int Tries = 40;

    /// <summary>The enemies on whom a skill has worked, each in a fight of its own.</summary>
    static IEnumerable<Character> Tricked(string id, BuffType debuff, Func<BaseStage> stage) => Enumerable.Range(1, Tries).Select(seed =>
    {
        var fight = new Fight(stage: stage(), seed: (ulong)seed).TakeOver();
        GameContent.BuiltIn.GetSkill(id)!.Clone().skillProcess.Process(fight.Hero(), [fight.Enemy()]);
        return fight.Enemy();
    }).Where(enemy => enemy.IsHasBuff(debuff));
}
