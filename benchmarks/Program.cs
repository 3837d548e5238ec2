namespace Dorvane.Benchmarks;

/// <summary>Runs the measurements chosen on the command line; see README.md.</summary>
public static class BenchmarkProgram
{
    public static async Task Main(string[] args)
    {
        switch (args.FirstOrDefault())
        {
            case "frames": FrameReport.Print(); break;
            case "lists": FrameReport.PrintLists(); break;
            case "session": SessionReport.Print(args.ElementAtOrDefault(1)); break;
            case "places": PlaceReport.Print(); break;
            case "server": await ServerReport.Print(); break;
            case "attacks": await AttackReport.Print(args.ElementAtOrDefault(1), args.ElementAtOrDefault(2) ?? ""); break;
            case "players": await PlayersReport.Print(Count(10_000), args.ElementAtOrDefault(2)); break;
            case "sounds": SoundReport.Print(); break;
            case "listen": SoundReport.Record(args.ElementAtOrDefault(1)); break;
            case "live": LiveReport.Fight(Count(1000)); break;
            case "crowd": await LiveReport.Crowd(Count(2000)); break;
            case "evenings": await Evenings.EveningReport.Print(Count(12)); break;
            case "start": await Evenings.EveningReport.PrintStart(Count(12)); break;
            case "stars": await Evenings.StarReport.Print(Count(8)); break;
            case "newcomers": Evenings.StarReport.PrintNewcomers(); break;
            case "balance": BalanceReport.Print(Count(200)); break;
            case "cards": CardReport.Print(Count(200)); break;
            case "moves": MoveReport.Print(Count(200)); break;
            case "turns": TurnReport.Print(Count(200)); break;
            case "growth": GrowthReport.Print(Count(200)); break;
            case "wear": WearReport.Print(Count(100)); break;
            case "rarities": RarityReport.Print(Count(100)); break;
            case "power": PowerReport.Print(Count(4000)); break;
            case "advice": AdviceReport.Print(Count(200)); break;
            case "arena": ArenaReport.Print(Count(200)); break;
            case "late": LateReport.Print(Count(100)); break;
            default: BenchmarkDotNet.Running.BenchmarkSwitcher.FromAssembly(typeof(BenchmarkProgram).Assembly).Run(args); break;
        }

        // The number of battles or players, with a default.
        int Count(int usual) => args is [_, var number, ..] ? int.Parse(number) : usual;
    }
}
