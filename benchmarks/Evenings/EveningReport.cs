/*
 * Reports how simulated careers progress, as tables on the console. Both public reports get their
 * data from Live, which plays the careers to the end before a row is printed, and then flatten the
 * careers' records and average them by stage, evening or rarity. Print covers the full run and
 * hands the same careers to PrintFriends, while PrintStart plays a shorter run and looks only at
 * milestones. Rows are made only for groups with at least one entry, because the averages and the
 * median fail on empty sequences.
 */
using Dorvane.Client.Guidance;
using Dorvane.Rules.Stages;

namespace Dorvane.Benchmarks.Evenings;

/// <summary>Simulated players who start from the beginning and play for an hour each evening, on a real server; see docs/balance.md.</summary>
static class EveningReport
{
    /// <summary>
    /// Limits what PrintStart can show: a stage that nobody wins within these evenings gets no row.
    /// </summary>
    public const int FirstEvenings = 2;
    /// <summary>
    /// AtOnce limits the careers that run side by side, and also the parallel fights in Untrained.
    /// </summary>
    const int Evenings = 15, FirstStages = 10, AtOnce = 3;

    public static async Task Print(int players)
    {
        var careers = await Live(players, Evenings);
        var visits = careers.SelectMany(static career => career.Visits).ToList();
        Console.WriteLine("stage          players  evening  level  won at the first visit  never grown  minutes  QEL a minute  prize put on");
        foreach (var place in StagePlace.All)
        {
            // A career records a visit only the first time it tries a stage, so the count here is
            // the number of players who got that far.
            var own = visits.FindAll(visit => visit.Stage == place.Stage);
            if (own.Count == 0) continue;
            // The last column stays blank if no first victory here brought something to wear. QEL
            // a minute divides the stage's reward by the length of a fight, whether won or lost,
            // without the pause between fights.
            Console.WriteLine($"{place.Stage,-14} {own.Count,6} {own.Average(visit => visit.Evening),8:0.0} {own.Average(visit => visit.Level),6:0.0} {own.Average(visit => visit.Won),22:0%} {Untrained(place),12:0%} "
                + $"{own.Average(visit => visit.Minutes),8:0.0} {Server.Stages.StageCatalogue.Find(place.Stage)!.qelReward / own.Average(visit => visit.Minutes),13:0}"
                + $"{(careers.SelectMany(static career => career.Prizes).Where(prize => prize.Stage == place.Stage).ToList() is { Count: > 0 } prizes ? prizes.Average(static prize => prize.IsWorn ? 1 : 0) : null),14:0%}");
        }
        Console.WriteLine("\nevening  fights  lost  levels (least)  skills (least)  fighters  put on (least)  new kinds (least)  crafted  sold  spare  stage  stronger (least)  rarity  legends "
            + " QEL  GRIT    DV  rubies  tokens   left over, in the middle and at most");
        // Careers all last equally long, so each group holds one entry per player.
        foreach (var evening in careers.SelectMany(static career => career.Evenings).GroupBy(evening => evening.Number).OrderBy(evening => evening.Key))
        {
            // The average, then in brackets the player who gained least that evening.
            string New(Func<Upkeep.Gains, int> of) => $"{evening.Average(one => of(one.Gains)):0.0} ({evening.Min(one => of(one.Gains))})";
            string Left(Func<Career.Evening, double> of) => $"{Middle(evening.Select(of)):0}/{evening.Max(of):0}";
            Console.WriteLine($"{evening.Key,7} {evening.Average(one => one.Fights),7:0} {evening.Average(one => one.Lost),5:0.0} {New(one => one.Levels),11} {New(one => one.Skills),15} {evening.Average(one => one.Gains.Fighters),9:0.0} {New(one => one.Worn),15} {New(one => one.Kinds),18} "
                + $"{evening.Average(one => one.Gains.Crafted),8:0.0} {evening.Average(one => one.Gains.Sold),5:0} {evening.Average(one => one.Spares),6:0} {evening.Average(one => one.Stage),6:0.0} {$"{evening.Average(one => one.Stronger):0%} ({evening.Min(one => one.Stronger):0%})",17} {evening.Average(one => one.Rarity),7:0.0} {evening.Average(one => one.Legends),8:0.0}   "
                + $"{Left(one => one.Left.qel),11} {Left(one => one.Left.grit),11} {Left(one => one.Left.dv),9} {Left(one => one.Left.ruby),10} {Left(one => one.Tokens),9}");
        }
        PrintFriends(careers);
    }

    /// <summary>How many of those who join for a quest belong into the team as it is at that moment.</summary>
    static void PrintFriends(Career[] careers)
    {
        Console.WriteLine("\njoins for a quest  fighters  gain of the team  belongs into it");
        foreach (var same in careers.SelectMany(static career => career.Friends).GroupBy(static friend => friend.Rarity).OrderBy(static same => same.Key))
            Console.WriteLine($"{same.Key,-17} {same.Count(),9} {same.Average(static friend => friend.Gain),17:0.0%} {same.Average(static friend => friend.Gain >= TeamAdvice.Worth ? 1 : 0),16:0%}");
    }

    /// <summary>What players have after each of the first stages.</summary>
    public static async Task PrintStart(int players)
    {
        var milestones = (await Live(players, FirstEvenings)).SelectMany(static career => career.Milestones);
        Console.WriteLine("stages won  fights  minutes  trained skills  things worn  fighters  GRIT missing for the next skill");
        // Averages include only the players who reached the stage, so later rows may describe
        // fewer and faster ones.
        foreach (var same in milestones.Where(static one => one.Stage <= FirstStages).GroupBy(static one => one.Stage).OrderBy(static one => one.Key))
            Console.WriteLine($"{same.Key,10} {same.Average(static one => one.Fights),7:0.0} {same.Average(static one => one.Minutes),8:0} {same.Average(static one => one.Skills),15:0.0} "
                + $"{same.Average(static one => one.Worn),12:0.0} {same.Average(static one => one.Fighters),9:0.0} {same.Average(static one => one.Missing),9:0}");
    }

    static double Middle(IEnumerable<double> numbers)
    {
        var sorted = numbers.Order().ToList();
        // With an even count this is the upper of the two middle values: of 1, 2, 3, 4 it takes
        // index 2, which is 3.
        return sorted[sorted.Count / 2];
    }

    public static async Task<Career[]> Live(int players, int evenings)
    {
        var careers = new Career[players];
        // Seeds depend only on the position, so three players get 1, 2 and 3. Each career writes
        // to its own slot, which needs no lock and keeps the order whichever ends first.
        await Parallel.ForAsync(0, players, new ParallelOptions { MaxDegreeOfParallelism = AtOnce }, async (player, _) => careers[player] = await Career.Live((ulong)player + 1, evenings));
        return careers;
    }

    /// <summary>The percentage of victories for the fighters that everybody begins with.</summary>
    static double Untrained(StagePlace place) => Enumerable.Range(1, 100).AsParallel().WithDegreeOfParallelism(AtOnce)
        .Count(seed => Bout.Fight(Bout.Founders, place.Stage, (ulong)seed).Battle.HasWon) / 100.0;
}
