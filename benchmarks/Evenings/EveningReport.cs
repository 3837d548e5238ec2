using Dorvane.Rules.Battle;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Rules.Time;
using Dorvane.Server.Settings;
using Dorvane.Server.Tests;

namespace Dorvane.Benchmarks.Evenings;

/// <summary>Simulated players who start from the beginning and play for an hour each evening, on a real server; see docs/balance.md.</summary>
static class EveningReport
{
    const int Evenings = 15, FirstEvenings = 2, FirstStages = 10, FightsOfVisit = 20, AtOnce = 3, EndOfStreet = 9;
    static readonly int EndOfStory = StagePlace.All.Count(static place => place is { IsEvent: false, Difficulty: StagePlace.Normal });

    /// <summary>The minimum share of victories for trying a new stage, and for repeating one for its rewards.</summary>
    const double Hope = .3, Routine = .85;

    const float HourOfPlay = 3600, BetweenFights = 40;

    /// <summary>A player's first visit to a stage: the share of such fights that is won, and the duration of one.</summary>
    sealed record Visit(string Stage, int Evening, double Level, double Won, double Minutes);

    /// <summary>What a player has after the first victory on a stage.</summary>
    /// <param name="Missing">The GRIT that is missing for the next trained skill of the team; 0 if there is enough.</param>
    sealed record Milestone(int Stage, int Fights, float Minutes, int Skills, int Worn, int Fighters, double Missing);

    sealed record Evening(int Number, int Fights, int Levels, int Stage, Wallet Left, int Tokens);

    /// <summary>A fight and its player.</summary>
    sealed record Bout(PlayCore Battle, Person Person)
    {
        public float Seconds => (float)Battle.clock.Now + Person.Thought;
    }

    public static async Task Print(int players)
    {
        var (visits, evenings) = (new List<Visit>(), new List<Evening>());
        await Parallel.ForAsync(1, players + 1, new ParallelOptions { MaxDegreeOfParallelism = AtOnce }, async (player, _) =>
        {
            var (ownVisits, ownEvenings, _) = await Live((ulong)player, Evenings);
            lock (visits)
            {
                visits.AddRange(ownVisits);
                evenings.AddRange(ownEvenings);
            }
        });
        Console.WriteLine("stage          players  evening  level  won at the first visit  never grown  minutes  QEL a minute");
        foreach (var place in StagePlace.All)
        {
            var own = visits.FindAll(visit => visit.Stage == place.Stage);
            if (own.Count == 0) continue;
            Console.WriteLine($"{place.Stage,-14} {own.Count,6} {own.Average(visit => visit.Evening),8:0.0} {own.Average(visit => visit.Level),6:0.0} {own.Average(visit => visit.Won),22:0%} {Untrained(place),12:0%} "
                + $"{own.Average(visit => visit.Minutes),8:0.0} {Server.Stages.StageCatalogue.Find(place.Stage)!.qelReward / own.Average(visit => visit.Minutes),13:0}");
        }
        Console.WriteLine("\nevening  fights  levels (least)  stage   QEL  GRIT    DV  rubies  tokens   left over, in the middle and at most");
        foreach (var evening in evenings.GroupBy(evening => evening.Number).OrderBy(evening => evening.Key))
        {
            string Left(Func<Evening, double> of) => $"{Middle(evening.Select(of)):0}/{evening.Max(of):0}";
            Console.WriteLine($"{evening.Key,7} {evening.Average(one => one.Fights),7:0} {evening.Average(one => one.Levels),7:0.0} ({evening.Min(one => one.Levels)}) {evening.Average(one => one.Stage),8:0.0}   "
                + $"{Left(one => one.Left.qel),11} {Left(one => one.Left.grit),11} {Left(one => one.Left.dv),9} {Left(one => one.Left.ruby),10} {Left(one => one.Tokens),9}");
        }
    }

    /// <summary>What players have after each of the first stages.</summary>
    public static async Task PrintStart(int players)
    {
        var milestones = new List<Milestone>();
        await Parallel.ForAsync(1, players + 1, new ParallelOptions { MaxDegreeOfParallelism = AtOnce }, async (player, _) =>
        {
            var (_, _, own) = await Live((ulong)player, FirstEvenings);
            lock (milestones) milestones.AddRange(own);
        });
        Console.WriteLine("stages won  fights  minutes  trained skills  things worn  fighters  GRIT missing for the next skill");
        foreach (var same in milestones.Where(static one => one.Stage <= FirstStages).GroupBy(static one => one.Stage).OrderBy(static one => one.Key))
            Console.WriteLine($"{same.Key,10} {same.Average(static one => one.Fights),7:0.0} {same.Average(static one => one.Minutes),8:0} {same.Average(static one => one.Skills),15:0.0} "
                + $"{same.Average(static one => one.Worn),12:0.0} {same.Average(static one => one.Fighters),9:0.0} {same.Average(static one => one.Missing),9:0}");
    }

    static double Middle(IEnumerable<double> numbers)
    {
        var sorted = numbers.Order().ToList();
        return sorted[sorted.Count / 2];
    }

    static async Task<(List<Visit>, List<Evening>, List<Milestone>)> Live(ulong seed, int nights)
    {
        var (milestones, played, minutes) = (new List<Milestone>(), 0, 0f);
        var (visits, evenings, chances, won) = (new List<Visit>(), new List<Evening>(), new Dictionary<string, double>(), new HashSet<string>());
        var dice = new Dice(seed);
        await using var home = await Household.Found();
        for (var number = 1; number <= nights; number++)
        {
            await home.SignIn();
            var (levels, left, fights) = (home.Levels, HourOfPlay, 0);
            await home.Settle();
            while (left > 0 && (home.Status.current_energy >= 10 || await home.Refill()))
            {
                // Two arena fights are enough for the daily quests.
                var stage = fights++ < 2 ? "" : Choose();
                var reached = home.Status.stage_index;
                var spent = stage.Length == 0 ? await Arena() : await Story(stage);
                (left, played, minutes) = (left - spent, played + 1, minutes + spent / 60);
                await home.Settle();
                if (home.Status.stage_index > reached)
                    milestones.Add(new(home.Status.stage_index, played, minutes, home.Fighters.Sum(static one => (one.skill_upgrade_1 > 0 ? 1 : 0) + (one.skill_upgrade_2 > 0 ? 1 : 0)),
                        home.Team.Sum(static one => one.equipments!.Count), home.Fighters.Count, home.MissingForSkill));
            }
            evenings.Add(new(number, fights, home.Levels - levels, home.Status.stage_index, home.Wallet, home.Status.pvp.pvp_token));
            home.Clock.Pass(24 * 3600 - (HourOfPlay - left));
        }
        return (visits, evenings, milestones);

        // The first new stage with a chance of winning: story, then hard, then events. Otherwise the stage with the best rewards among those that are nearly always won.
        string Choose()
        {
            var open = StagePlace.All.Where(IsOpen).ToList();
            foreach (var place in open.Where(place => !won.Contains(place.Stage)))
                if (Visit(place) >= Hope) return place.Stage;
            return open.Where(place => chances.GetValueOrDefault(place.Stage) >= Routine)
                .MaxBy(place => Server.Stages.StageCatalogue.Find(place.Stage)!.gritReward)?.Stage ?? "STG001_1";
        }

        // The last event needs a code.
        bool IsOpen(StagePlace place) =>
            place.IsEvent ? home.Status.stage_index >= EndOfStory && place.Stage != "STG_FSOR" && StageLibrary.Create(place.Stage) is not null
            : place.Difficulty == StagePlace.Hard ? home.Status.stage_index >= EndOfStreet && place.Index <= home.Status.stage_index_hard + 1
            : place.Index <= home.Status.stage_index + 1;

        double Visit(StagePlace place)
        {
            var fights = Enumerable.Range(0, FightsOfVisit).Select(_ => Play(home.Team, place.Stage, (ulong)dice.Next(1, int.MaxValue))).ToList();
            var share = fights.Count(static fight => fight.Battle.HasWon) / (double)FightsOfVisit;
            if (!chances.ContainsKey(place.Stage))
                visits.Add(new(place.Stage, evenings.Count + 1, home.Team.Average(static fighter => fighter.level),
                    share, fights.Average(static fight => fight.Seconds) / 60));
            return chances[place.Stage] = share;
        }

        async Task<float> Story(string stage)
        {
            var fight = await Report(new(1, stage, 0, 0, 0, ""));
            if (fight.Battle.HasWon) won.Add(stage);
            return await End(fight);
        }

        async Task<float> Arena()
        {
            var bots = MasterRankData.GetRandomStage(MasterRankData.GetRank(home.Status.pvp.pvp_division).rankTier, dice);
            return await End(await Report(new(2, "PVP", 0, 0, 0, "", bots: bots)));
        }

        // Fights with the server's data, and reports the result like the real game.
        async Task<Bout> Report(GameStartRequest start)
        {
            start = start with { fighters = home.Team.ConvertAll(static fighter => fighter.fighter_id) };
            var opened = await (await home.Http.Start(start)).Read<GameStartResponse>();
            var (terms, person) = (opened.terms!, new Person((ulong)dice.Next(1, int.MaxValue)));
            var kind = new BattleKind((PlayCore.GameMode)start.game_mode, PvpType.HUMAN_VS_AI);
            var battle = new PlayCore(terms.SetUp(terms.seed, StageLibrary.Create(terms.stage)!, kind, ContentTable.Content) with { View = person });
            battle.Run();
            foreach (var fighter in person.UsedItems) await home.UseUp(fighter);
            await home.Http.Tell(new Fight(start, opened, terms.seed, battle).Report);
            return new(battle, person);
        }

        async Task<float> End(Bout fight)
        {
            home.Clock.Pass(fight.Seconds + BetweenFights);
            return fight.Seconds + BetweenFights;
        }
    }

    static Bout Play(List<Fighter> team, string stage, ulong seed, BattleKind? kind = null)
    {
        var (person, place) = (new Person(seed), StageLibrary.Create(stage)!);
        var battle = new PlayCore(new()
        {
            Seed = seed,
            Content = ContentTable.Content,
            Team = place.isTournament ? Founders.ConvertAll(static fighter => fighter.ForTournament()) : team,
            Stage = place,
            Kind = kind ?? BattleKind.Story,
            Settings = BalanceReport.Settings,
            View = person,
        });
        battle.Run();
        return new(battle, person);
    }

    /// <summary>The four starting fighters.</summary>
    static List<Fighter> Founders => BalanceReport.Enlist([Fighter.Class.Bodyguard, Fighter.Class.AllRounder, Fighter.Class.Duelist, Fighter.Class.Trickster], 1001, 1);

    /// <summary>The percentage of victories for these fighters, at level 1 and without equipment.</summary>
    static double Untrained(StagePlace place) => Enumerable.Range(1, 100).AsParallel().WithDegreeOfParallelism(AtOnce)
        .Count(seed => Play(Founders, place.Stage, (ulong)seed).Battle.HasWon) / 100.0;
}
