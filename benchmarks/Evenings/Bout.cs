using Dorvane.Rules.Battle;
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
        var (person, place) = (new Person(seed), StageLibrary.Create(stage)!);
        var battle = new PlayCore(new()
        {
            Seed = seed,
            Content = ContentTable.Content,
            Team = place.isTournament ? Founders.ConvertAll(static fighter => fighter.ForTournament()) : team,
            Stage = place,
            Kind = BattleKind.Story,
            Settings = BalanceReport.Settings,
            View = person,
        });
        battle.Run();
        return new(battle, person);
    }
}
