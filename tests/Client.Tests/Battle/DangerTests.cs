using Dorvane.Client.Battle;
using Dorvane.Client.Tutorial;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Stages;
using Dorvane.Server.Settings;

namespace Dorvane.Client.Tests.Battle;

public sealed class DangerTests
{
    /// <summary>The first team, untrained, in the fights that <see cref="GoodDay"/> chooses for newcomers.</summary>
    [Theory]
    [InlineData("STG001_1")]
    [InlineData("STG001_2")]
    public void In_the_first_streets_Space_alone_wins_but_only_answers_win_all_stars(string stage)
    {
        var (careless, alert) = (new List<int>(), new List<int>());
        for (var first = 1000; first <= 10_000; first += 1000)
        {
            var seed = GoodDay.Find((ulong)first, BattleTerms.Repeats, SetUp, GoodDay.News.Danger);
            careless.Add(CountStars(seed, answers: false));
            alert.Add(CountStars(seed, answers: true));
        }
        Assert.DoesNotContain(0, careless);
        Assert.InRange(careless.Count(static stars => stars == 3), 0, 2);
        Assert.InRange(alert.Count(static stars => stars == 3), 8, 10);

        int CountStars(ulong seed, bool answers)
        {
            var battle = new PlayCore(SetUp(seed) with { View = new SpaceBar(answers) });
            battle.Run();
            return battle.Result.resultRate;
        }

        BattleSetup SetUp(ulong seed) => new() { Seed = seed, Content = ContentTable.Content, Team = [.. BattleScreenTests.Team(1).OfType<Fighter>()], Stage = StageLibrary.Create(stage)! };
    }
}
