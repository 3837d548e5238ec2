using Dorvane.Client.Fighters;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;

namespace Dorvane.Benchmarks;

/// <summary>What training is worth: teams of random classes fight themselves, with one member better trained.</summary>
public static class GrowthReport
{
    /// <summary>The levels, and how many skills are trained there.</summary>
    static readonly (int Level, int Skills)[] Steps = [(2, 0), (3, 1), (5, 2), (6, 2)];

    /// <summary>The three to choose from.</summary>
    static readonly int[] Cores = [1, 2, 3];

    /// <summary>How often each team fights itself from each side.</summary>
    const int Fights = 2;

    public static void Print(int teams)
    {
        Console.WriteLine($"{"",-12}{string.Concat(Steps.Select(static step => $"  level {step.Level}"))}");
        foreach (var kind in FighterClasses.Each.Select(static row => row.Id))
            Console.WriteLine($"{kind,-12}{string.Concat(Steps.Select(step => $"{Choices(step.Skills).Max(skills => Share(kind, step.Level, skills, teams)),8:0}%"))}");
        Console.WriteLine($"{Environment.NewLine}{"",-12}{string.Concat(Cores.Select(static core => $"   core {core}"))}");
        foreach (var kind in FighterClasses.Each.Select(static row => row.Id))
            Console.WriteLine($"{kind,-12}{string.Concat(Cores.Select(core => $"{ShareOfCore(kind, core, teams),8:0.0}%"))}");
    }

    /// <summary>The ways to train so many of three skills.</summary>
    static IEnumerable<(int First, int Second)> Choices(int skills) => skills switch { 0 => [(0, 0)], 1 => [(1, 0), (2, 0), (3, 0)], _ => [(1, 2), (1, 3), (2, 3)] };

    /// <summary>How many of a hundred fights a team wins against itself once a member has trained.</summary>
    static float Share(Fighter.Class kind, int level, (int, int) skills, int teams) => Share(kind, teams, fighter => Train(fighter, level, skills));

    /// <summary>The same once a member has taken one core on levels 2, 4 and 6, and nothing else has changed.</summary>
    static float ShareOfCore(Fighter.Class kind, int core, int teams) => Share(kind, teams, fighter =>
    {
        var next = fighter.Copy();
        (next.stats_upgrade_1, next.stats_upgrade_2, next.stats_upgrade_3) = (core, core, core);
        next.generateExtraStatus(true, GameContent.BuiltIn);
        return next;
    });

    static float Share(Fighter.Class kind, int teams, Func<Fighter, Fighter> train) => 100 * Enumerable.Range(1, teams).AsParallel().Select(seed =>
    {
        var team = BalanceReport.Enlist(BalanceReport.Draw(new((ulong)seed), kind), 1001, level: 1);
        return Sparring.Try(GameContent.BuiltIn, BalanceReport.Settings, team.ConvertAll(one => one.class_id == (int)kind ? train(one) : one), team, Fights);
    }).Average();

    static Fighter Train(Fighter fighter, int level, (int First, int Second) skills)
    {
        var trained = Fighter.Create((Fighter.Class)fighter.class_id, fighter.fighter_id, level);
        (trained.skill_upgrade_1, trained.skill_upgrade_2) = skills;
        trained.generateExtraStatus(true, GameContent.BuiltIn);
        return trained;
    }
}
