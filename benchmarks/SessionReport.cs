using System.Diagnostics;
using Dorvane.Client.Battle;
using DV;
using Microsoft.Xna.Framework.Graphics;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Benchmarks;

/// <summary>Plays at the pace of a real screen, and prints how long the player waits and how much the game holds; see README.md.</summary>
public static class SessionReport
{
    const double FrameTime = 1000 / 60.0;

    static readonly string[] Walk = ["SelectStage", "StageDetails", "TeamSetup", "StageDetails", "Play", "Lobby", "StageDetails", "Play", "Lobby", "Dungeon"];

    public static void Print() => Offscreen.Play(player =>
    {
        var game = player.Game;
        var longest = 0.0;
        game.Settings.SetInt(SavedKeys.TutorialCompleted, 1);
        player.Press(Keys.Space);
        player.WaitForScene("Login");
        player.Click("PLAY");
        player.Type("Riko");
        Console.WriteLine($"a new player's sign-in  {WaitFor("Lobby", () => player.Click("THAT'S ME")),5:0} ms");
        var others = Enumerable.Range(0, 9).Select(_ =>
        {
            game.Backend.User.LogOut();
            game.SceneChanger.LoadSceneByText("Login");
            player.WaitForScene("Login");
            return WaitFor("Lobby", () => player.Click("TAP TO START"));
        }).Order().ToList();
        Console.WriteLine($"later ones              {others[0],5:0} to {others[^1]:0} ms\n\nscene           wait   longest frame   the game holds");

        for (var i = 0; i < Walk.Length; i++)
        {
            // Another stage each time, with other enemies.
            new Encounter($"STG001_{3 + i / 5 * 3}").Choose(game);
            player.Wait(1);
            var wait = WaitFor(Walk[i], () => game.SceneChanger.LoadScene(Walk[i]));
            player.WaitFor(() => game.Pictures.Unfinished == 0);
            Console.WriteLine($"{Walk[i],-12} {wait,5:0} ms {longest,12:0} ms {Offscreen.Memory(player),8} MB");
        }

        // Leaves behind what the slowest frame on the way cost the game's thread.
        double WaitFor(string scene, Action begin)
        {
            using var pixel = new RenderTarget2D(game.Device, 1, 1);
            begin();
            longest = 0;
            var watch = Stopwatch.StartNew();
            for (var frame = 1; game.Scenes.CurrentName != scene; frame++)
            {
                var start = Offscreen.CpuTime();
                game.Update((float)FrameTime / 1000);
                game.Draw(pixel);
                longest = Math.Max(longest, Offscreen.CpuTime() - start);
                // Textures that were given back go when the window shows a picture.
                game.Device.Present();
                var early = frame * FrameTime - watch.Elapsed.TotalMilliseconds;
                if (early > 0) Thread.Sleep(TimeSpan.FromMilliseconds(early));
            }
            return watch.Elapsed.TotalMilliseconds;
        }
    });
}
