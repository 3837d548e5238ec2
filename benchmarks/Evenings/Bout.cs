using Dorvane.Client.Guidance;
using Dorvane.Client.Tutorial;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Server.Settings;

namespace Dorvane.Benchmarks.Evenings;

/// <summary>A simulated fight and its player.</summary>
sealed record Bout(PlayCore Battle, Person Person)
{
    public float Seconds => (float)Battle.clock.Now + Person.Thought;

    /// <summary>The four starting fighters, at level 1 and without equipment.</summary>
    public static List<Fighter> Founders => FoundersAt(1);

    /// <summary>The same four at another level, without trained skills.</summary>
    public static List<Fighter> FoundersAt(int level) => BalanceReport.Enlist([Fighter.Class.Bodyguard, Fighter.Class.AllRounder, Fighter.Class.Duelist, Fighter.Class.Trickster], 1001, level);

    public static Bout Fight(List<Fighter> team, string stage, ulong seed)
    {
        var person = new Person(seed);
        return new(Fight(SetUp(team, stage, seed), person), person);
    }

    /// <summary>One of many fights of the same kind.</summary>
    /// <param name="news">What the game has to show, if it chooses among the seeds that the server accepts.</param>
    public static PlayCore Fight(List<Fighter> team, string stage, int number, GoodDay.News news, IBattleView player) =>
        Fight(SetUp(team, stage, news == GoodDay.News.None ? (ulong)number
            : GoodDay.Find((ulong)(number * BattleTerms.Repeats), BattleTerms.Repeats, seed => SetUp(team, stage, seed), news)), player);

    static PlayCore Fight(BattleSetup setup, IBattleView player)
    {
        var battle = new PlayCore(setup with { View = player });
        battle.Run();
        return battle;
    }

    static BattleSetup SetUp(List<Fighter> team, string stage, ulong seed)
    {
        var place = StageLibrary.Create(stage)!;
        return new()
        {
            Seed = seed,
            Content = ContentTable.Content,
            Team = place.isTournament ? Founders.ConvertAll(static fighter => fighter.ForTournament()) : team,
            Stage = place,
            Kind = BattleKind.Story,
            Settings = BalanceReport.Settings,
        };
    }
}
