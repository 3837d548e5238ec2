using Dorvane.Client.Battle;
using Dorvane.Client.Guidance;
using Dorvane.Client.Tutorial;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Server.Settings;

namespace Dorvane.Benchmarks.Evenings;

/// <summary>What thinking is worth in the story: the teams with which simulated players come there fight each stage, led in several ways.</summary>
static class StarReport
{
    const int Fights = 200, MostStars = 3, EveningsOfStory = 6;

    static readonly (string Name, Func<IBattleView> Lead)[] Players =
        [("AUTO", static () => new AutoTeam()), ("Space", static () => new SpaceBar()), ("answering", static () => new SpaceBar(answers: true)), ("thinking", static () => new Thinker())];

    public static async Task Print(int players)
    {
        var careers = await EveningReport.Live(players, EveningsOfStory);
        var visits = careers.SelectMany(static career => career.Visits).ToList();
        PrintHead(Players);
        foreach (var place in StagePlace.All.Where(static place => !place.IsEvent))
        {
            var teams = visits.FindAll(visit => visit.Stage == place.Stage).ConvertAll(static visit => visit.Team);
            if (teams.Count > 0) Console.WriteLine($"{place.Stage,-23}{string.Concat(Players.Select(one => Try(place.Stage, teams, one.Lead)))}");
        }
        // Events are open long before the end of the story. In the tournament, everybody has the same team.
        foreach (var place in StagePlace.All.Where(static place => place.IsEvent && StageLibrary.Create(place.Stage) is { isTournament: false }))
            foreach (var evening in (int[])[EveningsOfStory / 2, EveningsOfStory])
            {
                List<List<Fighter>> teams = [.. careers.Select(career => career.Visits.Last(visit => visit.Evening <= evening).Team)];
                Console.WriteLine($"{$"{place.Stage}, evening {evening}",-23}{string.Concat(Players.Select(one => Try(place.Stage, teams, one.Lead)))}");
            }
    }

    /// <summary>
    /// The first streets with the first four fighters, untrained and trained once. The first two are the fights that the game chooses for newcomers.
    /// It knows what Space would do there, but not where players click.
    /// </summary>
    public static void PrintNewcomers()
    {
        (string Name, Func<IBattleView> Lead)[] players = [.. Players, ("combining", static () => new Combiner()), ("clicking", static () => new Clicker(1))];
        PrintHead(players);
        foreach (var (stage, news) in ((string, GoodDay.News)[])[
            ("STG001_1", GoodDay.News.Combination | GoodDay.News.Danger), ("STG001_2", GoodDay.News.Place | GoodDay.News.Danger), ("STG001_3", GoodDay.News.None)])
            foreach (var level in (int[])[1, 3])
                Console.WriteLine($"{$"{stage}, level {level}",-23}{string.Concat(players.Select(one => Try(stage, [Bout.FoundersAt(level)], one.Lead, news)))}");
    }

    /// <summary>Automatic play by a player who spends a full spirit before it is lost.</summary>
    sealed class AutoTeam : IBattleView
    {
        void IBattleView.TurnStarted(Character fighter)
        {
            if (fighter.side == 1) fighter.player.SetAutoBattle(false);
        }

        void IBattleView.Ask(Player player, Character fighter)
        {
            if (FirstChoice.Spend(fighter) is not { } choice || fighter.Core.Choose(choice).Length > 0) player.SetAutoBattle(true);
        }
    }

    static void PrintHead((string Name, Func<IBattleView> Lead)[] players) => Console.WriteLine($"won, three stars, stars{string.Concat(players.Select(static one => $"{one.Name,18}"))}");

    static string Try(string stage, List<List<Fighter>> teams, Func<IBattleView> lead, GoodDay.News news = GoodDay.News.None)
    {
        var stars = Enumerable.Range(1, Fights).AsParallel()
            .Select(number => Bout.Fight(teams[number % teams.Count], stage, number, news, lead()).Result.resultRate).ToList();
        return $"{Share(1),7:0%}{Share(MostStars),6:0%}{stars.Average(),5:0.0}";

        double Share(int least) => stars.Count(won => won >= least) / (double)Fights;
    }
}
