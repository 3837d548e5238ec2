namespace Dorvane.Benchmarks;

/// <summary>Runs the measurements chosen on the command line; see README.md.</summary>
public static class BenchmarkProgram
{
    public static void Main(string[] args)
    {
        if (args is ["lists"]) FrameReport.PrintLists();
        else if (args is ["balance", .. var rest]) BalanceReport.Print(rest is [var battles] ? int.Parse(battles) : 200);
        else if (args is ["road", .. var fights]) RoadReport.Print(fights is [var each] ? int.Parse(each) : 200);
        else if (args is ["arena", .. var matches]) ArenaReport.Print(matches is [var all] ? int.Parse(all) : 200);
        else if (args is ["cards", .. var times]) CardReport.Print(times is [var count] ? int.Parse(count) : 200);
        else if (args is ["frames"]) FrameReport.Print();
        else if (args is ["session"]) SessionReport.Print();
        else if (args is ["places"]) PlaceReport.Print();
        else if (args is ["server"]) ServerReport.Print().GetAwaiter().GetResult();
        else if (args is ["sounds"]) SoundReport.Print();
        else if (args is ["listen"]) SoundReport.Record();
        else if (args is ["live", .. var number]) LiveReport.Fight(number is [var many] ? int.Parse(many) : 1000);
        else if (args is ["crowd", .. var size]) LiveReport.Crowd(size is [var players] ? int.Parse(players) : 2000).GetAwaiter().GetResult();
        else BenchmarkDotNet.Running.BenchmarkSwitcher.FromAssembly(typeof(BenchmarkProgram).Assembly).Run(args);
    }
}
