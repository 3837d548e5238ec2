using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Stages.Story;
using Dorvane.Rules.Tables;

namespace Dorvane.Rules.Tests.Battle;

public class GullibleEnemyTests
{
    /// <summary>Dust Cloud can miss, and both skills only blind by chance.</summary>
    [Theory]
    [InlineData("SKI_DUL_009")]
    [InlineData("SKI_ARD_002")]
    public void In_the_first_streets_an_answer_to_a_blow_never_fails(string skill)
    {
        var street = CountBlinded(skill, static () => new STG001_1());
        Assert.Equal((Tries, 0), street);
        Assert.InRange(CountBlinded(skill, static () => new STG001_3()).Blinded, 1, Tries - 1);
    }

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

    const int Tries = 40;

    /// <returns>How many enemies are blinded, and the highest chance that one of them hits in spite of it.</returns>
    static (int Blinded, int Chance) CountBlinded(string id, Func<BaseStage> stage)
    {
        var (blinded, chance) = (0, 0);
        for (var seed = 1; seed <= Tries; seed++)
        {
            var fight = new Fight(stage: stage(), seed: (ulong)seed).TakeOver();
            var enemy = fight.Enemy();
            GameContent.BuiltIn.GetSkill(id)!.Clone().skillProcess.Process(fight.Hero(), [enemy]);
            if (!enemy.IsHasBuff(Buff.BuffType.Blinded)) continue;
            blinded++;
            chance = Math.Max(chance, enemy.skillList[0].skillProcess.ForeseeHit(enemy, fight.Hero()));
        }
        return (blinded, chance);
    }
}
