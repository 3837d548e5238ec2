using System.Diagnostics;
using Dorvane.Client.Battle;
using DV;
using Microsoft.Xna.Framework.Graphics;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Benchmarks;

/// <summary>Plays at the pace of a real screen, and prints waiting times and memory; see README.md.</summary>
public static class SessionReport
{
    const double FrameTime = 1000 / 60.0;

    /// <summary>Seconds spent on each screen.</summary>
    const double Reading = 2;

    static readonly string[] Walk = ["SelectStage", "StageDetails", "TeamSetup", "StageDetails", "Play", "Lobby", "StageDetails", "Play", "Lobby", "Dungeon"];

    /// <param name="profile">The folder of a player: an empty one for a new player, or a used one for a later start. Null plays with a temporary player.</param>
    public static void Print(string? profile) => Offscreen.Play(player =>
    {
        var game = player.Game;
        var longest = 0.0;
        player.Press(Keys.Space);
        player.WaitForScene("Login");
        Console.WriteLine("scene           wait   longest frame   … while reading   the game holds");
        Read();
        if (game.Settings.GetInt(SavedKeys.TutorialCompleted) == 0)
        {
            player.Click("PLAY");
            Read();
            player.Type("Riko");
            Go("Play", () => player.Click("THAT'S ME"));
            game.Settings.SetInt(SavedKeys.TutorialCompleted, 1);
        }
        else Go("Lobby", () => player.Click("TAP TO START"));
        for (var i = 0; i < Walk.Length; i++)
        {
            // Another stage each time, for other enemies.
            new Encounter($"STG001_{3 + i / 5 * 3}").Choose(game);
            Go(Walk[i], () => game.SceneChanger.LoadScene(Walk[i]));
        }

        void Go(string scene, Action begin)
        {
            var wait = WaitFor(scene, begin);
            var slowest = longest;
            Read();
            Console.WriteLine($"{scene,-12} {wait,5:0} ms {slowest,12:0} ms {longest,14:0} ms {Offscreen.Memory(player),13} MB");
        }

        double WaitFor(string scene, Action begin)
        {
            begin();
            return Play(_ => game.Scenes.CurrentName != scene);
        }

        void Read() => Play(static passed => passed < Reading * 1000);

        // Stores the time of the slowest frame in <c>longest</c>.
        double Play(Func<double, bool> goesOn)
        {
            using var pixel = new RenderTarget2D(game.Device, 1, 1);
            longest = 0;
            var watch = Stopwatch.StartNew();
            for (var frame = 1; goesOn(watch.Elapsed.TotalMilliseconds); frame++)
            {
                var start = Offscreen.CpuTime();
                game.Update((float)FrameTime / 1000);
                game.Draw(pixel);
                longest = Math.Max(longest, Offscreen.CpuTime() - start);
                // Released textures are only freed when the window shows new frames.
                game.Device.Present();
                var early = frame * FrameTime - watch.Elapsed.TotalMilliseconds;
                if (early > 0) Thread.Sleep(TimeSpan.FromMilliseconds(early));
            }
            return watch.Elapsed.TotalMilliseconds;
        }
    }, profile: profile, preparesAhead: true);
}
