/*
 * Takes one player through the lobby, the stage backdrops and then the battles, all in one
 * Offscreen game. The memory is that of the whole process, so a figure includes whatever earlier
 * steps have left loaded, and the order of the steps matters. Times are taken before the memory is
 * measured, because that draws pictures and collects garbage.
 */
using System.Diagnostics;
using Dorvane.Art.Scenery;
using Dorvane.Client.Scenery;
using Dorvane.Client.Tests.Playing;
using Dorvane.Rules.Stages;

namespace Dorvane.Benchmarks;

/// <summary>Opens several screens, then fights in every district, and prints the loading time and memory of each.</summary>
public static class PlaceReport
{
    public static void Print() => Offscreen.Play(player =>
    {
        player.SignIn();
        // Pictures that are still loading would be missing from the first figure.
        player.WaitFor(() => player.Game.Pictures.Unfinished == 0);
        Console.WriteLine($"{"in the lobby",-48} {Offscreen.Memory(player),14} MB");
        Walk(player);
        Fight(player);
    });

    static void Walk(GamePlayer player)
    {
        var game = player.Game;
        foreach (var path in Backdrops.Paths.Where(path => path.StartsWith("Stage/", StringComparison.Ordinal)))
        {
            game.Places.BeginScene();
            var watch = Stopwatch.StartNew();
            var opening = new Surroundings().Prepare(game, path);
            while (!opening.IsCompleted)
            {
                // The preparation may hand work to the game's thread, which is this one; if it
                // weren't run here, the loop might never end.
                game.Thread.RunPending();
                Thread.Sleep(1);
            }
            var wait = watch.Elapsed.TotalMilliseconds;
            game.Places.Trim();
            Console.WriteLine($"{path,-48} {wait,5:0} ms {Offscreen.Memory(player),5} MB");
        }
    }

    /// <summary>Fights the last stage of each district, four against four, and returns to the lobby.</summary>
    static void Fight(GamePlayer player)
    {
        var game = player.Game;
        FrameReport.Prepare(game);
        Console.WriteLine($"\n{"a battle in",-48} {"opens",8} {"in it",8} {"after it",11}");
        // GroupBy keeps the order of the table, so Last is the stage that is listed last for its
        // zone.
        foreach (var stage in StagePlace.All.Where(place => place is { IsEvent: false, Difficulty: StagePlace.Normal }).GroupBy(place => place.Zone).Select(zone => zone.Last().Stage))
        {
            game.Battle = new(stage);
            var watch = Stopwatch.StartNew();
            game.Scenes.Load("Play");
            player.WaitForScene("Play");
            var wait = watch.Elapsed.TotalMilliseconds;
            player.Fight.Battle.player1.SetAutoBattle(true);
            player.Wait(20);
            var inBattle = Offscreen.Memory(player);
            game.Scenes.Load("Lobby");
            player.WaitForScene("Lobby");
            player.WaitFor(() => game.Pictures.Unfinished == 0);
            Console.WriteLine($"{stage,-48} {wait,5:0} ms {inBattle,5} MB {Offscreen.Memory(player),8} MB");
        }
    }
}
