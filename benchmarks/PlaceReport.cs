using System.Diagnostics;
using Dorvane.Art.Scenery;
using Dorvane.Client.Engine;
using Dorvane.Client.Scenery;

namespace Dorvane.Benchmarks;

/// <summary>Walks from place to place as the battles of the story do, and prints how long each takes to open and what the game holds then.</summary>
public static class PlaceReport
{
    public static void Print() => Offscreen.Play(player =>
    {
        var game = player.Game;
        player.SignIn();
        player.WaitFor(() => game.Pictures.Unfinished == 0);
        Console.WriteLine($"{"in the lobby",-48} {Held(),14} MB");
        foreach (var path in Backdrops.Paths.Where(path => path.StartsWith("Stage/", StringComparison.Ordinal)))
        {
            game.Places.BeginScene();
            var watch = Stopwatch.StartNew();
            var opening = new Surroundings().Prepare(game, path);
            while (!opening.IsCompleted)
            {
                game.Thread.RunPending();
                Thread.Sleep(1);
            }
            var wait = watch.Elapsed.TotalMilliseconds;
            game.Places.Trim();
            Console.WriteLine($"{path,-48} {wait,5:0} ms {Held(),5} MB");
        }

        long Held()
        {
            // Textures that were given back go when the window shows a picture.
            player.Look();
            game.Device.Present();
            GC.Collect();
            return Environment.WorkingSet >> 20;
        }
    });
}
