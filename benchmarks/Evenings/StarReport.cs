using Dorvane.Client.Battle;
using Dorvane.Rules.Battle;
using Dorvane.Rules.Battle.View;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Server.Settings;

namespace Dorvane.Benchmarks.Evenings;

/// <summary>What thinking is worth on the first street: the teams with which simulated players come there fight each stage, led in three ways.</summary>
static class StarReport
{
    const int Fights = 200, MostStars = 3;

    static readonly (string Name, Func<IBattleView>? Lead)[] Players = [("AUTO", null), ("Space", static () => new SpaceBar()), ("thinking", static () => new Thinker())];

    public static async Task Print(int players)
    {
        var visits = (await EveningReport.Live(players, EveningReport.FirstEvenings)).SelectMany(static career => career.Visits).ToList();
        Console.WriteLine($"won, three stars, stars{string.Concat(Players.Select(static one => $"{one.Name,18}"))}");
        foreach (var place in StagePlace.All.Where(static place => place is { Zone: 1, Difficulty: StagePlace.Normal }))
        {
            var teams = visits.FindAll(visit => visit.Stage == place.Stage).ConvertAll(static visit => visit.Team);
            if (teams.Count > 0) Console.WriteLine($"{place.Stage,-23}{string.Concat(Players.Select(one => Try(place.Stage, teams, one.Lead)))}");
        }
    }

    static string Try(string stage, List<List<Fighter>> teams, Func<IBattleView>? lead)
    {
        var stars = Enumerable.Range(1, Fights).AsParallel().Select(seed =>
        {
            var battle = new PlayCore(new()
            {
                Seed = (ulong)seed,
                Content = ContentTable.Content,
                Team = teams[seed % teams.Count],
                Stage = StageLibrary.Create(stage)!,
                Kind = BattleKind.Story,
                Settings = BalanceReport.Settings,
                AutoBattle = lead is null,
                View = lead?.Invoke() ?? IBattleView.None,
            });
            battle.Run();
            return battle.Result.resultRate;
        }).ToList();
        return $"{Share(1),7:0%}{Share(MostStars),6:0%}{stars.Average(),5:0.0}";

        double Share(int least) => stars.Count(won => won >= least) / (double)Fights;
    }

    /// <summary>Presses Space at every turn.</summary>
    sealed class SpaceBar : IBattleView
    {
        Character? _struck;

        void IBattleView.Ask(Player player, Character fighter)
        {
            if (FirstChoice.Find(player, fighter, _struck) is { } choice && fighter.Core.Choose(choice).Length == 0)
            {
                if (fighter.FindSkill(choice.Skill) is { maxDamage: > 0 }) _struck = fighter.Core.GetCharacterByID(choice.Targets[0]);
                return;
            }
            player.Pass(fighter);
        }
    }
}
