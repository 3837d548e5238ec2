/*
 * Plays scripted scenes in an offscreen game and prints how much CPU time and memory their frames
 * take. Print and PrintLists hand scenarios to Offscreen.Play; a scenario brings the game into the
 * state of interest through its GamePlayer, then lets Measure drive Update and Draw frame by frame
 * until a condition turns false. The list of frames goes to the private Print, which condenses it
 * into one row. Scenarios mostly wait for unfinished pictures and run some frames unprinted first,
 * so that loading and JIT compilation stay out of the figures.
 */
using System.Runtime.CompilerServices;
using Dorvane.Art.Figures;
using Dorvane.Client;
using Dorvane.Client.Fighters;
using Dorvane.Client.Tests.Playing;
using Dorvane.Client.Widgets;
using Dorvane.Engine;
using Dorvane.Engine.Theme;
using Dorvane.Engine.Widgets;
using Dorvane.Rules.Records;
using Dorvane.Rules.Tables;
using Microsoft.Xna.Framework.Graphics;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;

namespace Dorvane.Benchmarks;

/// <summary>Plays the real game and prints the time that its frames take on the game's thread; see README.md.</summary>
public static class FrameReport
{
    /// <summary>
    /// The game time that each Update gets, however long the frame really took. 600 measured frames
    /// are thus ten seconds in the game on any machine.
    /// </summary>
    const float Frame = 1 / 60f;

    public static void Print()
    {
        // The spacing follows the column widths in the private Print: a name of 38 characters, a
        // space and a count of 7 end at column 46, where "frames" ends too. Change both together.
        Console.WriteLine("                                        frames   median    99 %   worst   over 3 x median   allocated");
        Offscreen.Play(Crowd);
        Offscreen.Play(Lists);
        Offscreen.Play(FirstBattle);
        Offscreen.Play(player => Battle("the next battle, whole", player), "Play", Prepare);
        Offscreen.Play(Ultimate, "Play", Prepare);
    }

    public static void PrintLists()
    {
        // The first list after the start, opened like a player does.
        Offscreen.Play(Roster);
        Offscreen.Play(Lists);
    }

    /// <summary>Eight figures and a hundred widgets, which fill the screen.</summary>
    static void Crowd(GamePlayer player)
    {
        player.Press(Keys.Space);
        player.WaitForScene("Login");
        var (game, ui) = (player.Game, player.Game.Ui);
        var crowd = new Panel();
        for (var i = 0; i < 8; i++)
        {
            Meter health = ui.Meter(Palette.Green, 170), spirit = ui.Meter(Palette.Cyan, 170);
            (health.Value, spirit.Value) = (.8f, .5f);
            // Panels are 226 wide and start 236 apart, which leaves gaps of 10. The eighth starts
            // at 20 + 7 * 236 = 1672 and ends at 1898.
            crowd.Widgets.Add(ui.Panel().At(20 + i * 236, 20).Sized(226, 1040).With(new VerticalStackPanel { Spacing = 10 }.With(
                new FighterView(game, FigureLooks.ForFighter(i + 1, i), 280) { Left = -40 },
                ui.Text("Fighter <color=yellow>" + i, TextStyles.Subtitle),
                ui.Text("A longer text that needs some lines to say what it has to say.", TextStyles.Small, wraps: 170),
                health, spirit, ui.IconImage("buff/" + (i + 1), 60), ui.Price("currency/1", 100 * i, true),
                ui.Button("FIGHT", () => { }, ButtonRole.Primary, 170), ui.Button("MORE", () => { }, width: 170),
                ui.Toggle("", true, _ => { }), ui.Slider(.5f, _ => { }, 170))));
        }
        game.Screen.Show(crowd);
        player.Wait(1);
        // Pictures still in the making would change the load in the middle of the measurement.
        player.WaitFor(() => game.Pictures.Unfinished == 0);
        player.Picture("crowd");
        // Warm-up, because the first frames include JIT compilation.
        Measure(game, frames => frames < 1200);
        Print("eight figures, a screen of widgets", Measure(game, frames => frames < 1200));
    }

    /// <summary>A grid with 300 fighters that fills the screen: opened, shown, and scrolled to the end.</summary>
    static void Lists(GamePlayer player)
    {
        player.Press(Keys.Space);
        player.WaitForScene("Login");
        var game = player.Game;
        // Classes run through 1 to 8 and levels through 1 to 6, so neighbouring cells differ: id 8
        // gives class 1 and level 3.
        List<Fighter> fighters = [.. Enumerable.Range(1, 300).Select(id => Fighter.Create((Fighter.Class)(id % 8 + 1), id, id % 6 + 1))];
        // The table must have at least 300 entries, because items[..count] below throws on a
        // shorter list.
        List<Item?> items = [.. MasterItemData.masterItemList.Take(300)];
        // A player has always seen the title before opening a list.
        FrameReport.Measure(game, frames => frames < 60);
        // The first run includes JIT compilation.
        foreach (var count in (int[])[4, 300, 300])
        {
            Measure($"{count} fighters", () => new(game, _ => { }), (FighterThumbnail cell, Fighter fighter) => cell.SetData(fighter), fighters[..count]);
            Measure($"{count} items", () => new(game, _ => { }), (ItemThumbnail cell, Item? item) => cell.SetItemData(item), items[..count]);
        }

        // This local function hides the static Measure, which is why Lists has to write
        // FrameReport.Measure for the frame loop.
        void Measure<T, TCell>(string what, Func<TCell> make, Action<TCell, T> show, List<T> entries) where TCell : Widget
        {
            var start = Offscreen.CpuTime();
            var grid = new CellGrid<T, TCell>(game, Canvas.Width, Canvas.Height, make, show);
            grid.Show(entries);
            game.Screen.Show(new Panel().With(grid));
            var made = Offscreen.CpuTime() - start;
            // Opening costs more than the constructor and Show, so the first frame with the grid
            // on screen is added to them.
            Console.WriteLine($"{what + " opened",-38} {made + FrameReport.Measure(game, frames => frames < 1)[0].Time,13:0.0} ms");
            player.WaitFor(() => game.Pictures.Unfinished == 0);
            player.Picture(what);
            Print(what + " in a grid", FrameReport.Measure(game, frames => frames < 600));
            // The short list has its row by now and skips the scrolling.
            if (entries.Count < 300) return;
            Print(what + " scrolled", FrameReport.Measure(game, frames =>
            {
                // The condition is asked before each frame, so the grid has moved by 20 whenever a
                // frame is updated and drawn.
                grid.Offset += 20;
                return frames < 300;
            }));
        }
    }

    /// <summary>The player's own list of fighters, with few and with many entries.</summary>
    static void Roster(GamePlayer player)
    {
        player.SignIn();
        Measure(player.Game, frames => frames < 60);
        foreach (var count in (int[])[4, 300])
        {
            player.Game.Session.fighters = [.. Enumerable.Range(1, count).Select(id => Fighter.Create((Fighter.Class)(id % 8 + 1), id, id % 6 + 1))];
            player.Game.Scenes.Load("Fighters");
            // Load must leave IsChanging true, or no frame is measured and Max below throws on the
            // empty list.
            var opening = Measure(player.Game, _ => player.Game.Scenes.IsChanging);
            // A scene change spreads over several frames; the slowest one is the hitch that a
            // player would notice.
            Console.WriteLine($"{$"the roster of {count} opened",-38} {opening.Max(frame => frame.Time),13:0.0} ms");
            player.WaitFor(() => player.Game.Pictures.Unfinished == 0);
            player.Picture($"roster of {count}");
            Print($"the roster of {count}", Measure(player.Game, frames => frames < 600));
            player.GoHome();
        }
    }

    /// <summary>Opens the battle like a player does.</summary>
    static void FirstBattle(GamePlayer player)
    {
        player.SignIn();
        // Comes after SignIn, because it replaces the session's fighters and teams, and before
        // Load, because the scene needs the battle set here.
        Prepare(player.Game);
        player.Game.Scenes.Load("Play");
        player.WaitForScene("Play");
        Battle("the first battle, whole", player);
    }

    static void Battle(string name, GamePlayer player)
    {
        var battle = player.Fight.Battle;
        battle.player1.SetAutoBattle(true);
        // Leaves out the very first frame, because the screen is still dark.
        Measure(player.Game, frames => frames < 1);
        Print(name, Measure(player.Game, _ =>
        {
            // Automatic play stops when a boss comes.
            battle.player1.SetAutoBattle(true);
            // There is no limit on frames: the row covers as many as the battle lasts.
            return !battle.gameEnd;
        }));
    }

    static void Ultimate(GamePlayer player)
    {
        var scene = player.Fight;
        player.WaitFor(() => scene.Panel.IsOpen);
        // Fills up the fighter whose turn it is, so the panel has to be open first. The keys that
        // follow set off the ultimate, and 240 frames show four seconds of it.
        scene.Battle.GetNowTurnFighter()!.IncreaseFS(100);
        player.Wait(1);
        player.Press(Keys.F);
        player.Press(Keys.Space);
        Print($"ultimate among {scene.World.Bodies.Count} fighters", Measure(player.Game, frames => frames < 240));
    }

    /// <summary>A stage with four enemies in every wave, and a team of four.</summary>
    internal static void Prepare(GameHost game)
    {
        game.Battle = new("STG001_8");
        // Level 6 equals the unlock level set for ultimates below, which the Ultimate scenario
        // relies on. The ids 1 to 4 must match fighterId1 to fighterId4 of the team.
        List<Fighter?> team = [.. Enumerable.Range(1, 4).Select(slot => Fighter.Create((Fighter.Class)slot, slot, level: 6))];
        game.Session.fighters = [.. team.OfType<Fighter>()];
        game.Session.teams = [new Team { teamId = 1, selectedFlag = true, fighters = team, fighterId1 = 1, fighterId2 = 2, fighterId3 = 3, fighterId4 = 4 }];
        game.Session.currentTeamId = 1;
        game.Session.consul = new Consul { ULTIMATE_SKILL_UNLOCK_LEVEL = 6 };
    }

    // Fully optimised at once, because recompiling it would disturb the measurement.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static List<(double Time, long Bytes)> Measure(GameHost game, Func<int, bool> goesOn)
    {
        // Room for more than five minutes of game time, so that the list needn't grow and leave
        // garbage during a usual run.
        var frames = new List<(double, long)>(20_000);
        // Drawing onto a single pixel takes no time for rasterising.
        using var pixel = new RenderTarget2D(game.Device, 1, 1);
        // The condition gets the number of finished frames: "frames < 60" measures exactly 60.
        while (goesOn(frames.Count))
        {
            var (time, bytes) = (Offscreen.CpuTime(), GC.GetAllocatedBytesForCurrentThread());
            game.Update(Frame);
            game.Draw(pixel);
            // Both differences are computed before Add runs, so keeping the record isn't counted.
            // The bytes are those of this thread alone.
            frames.Add((Offscreen.CpuTime() - time, GC.GetAllocatedBytesForCurrentThread() - bytes));
        }
        return frames;
    }

    /// <summary>
    /// Needs at least one frame. Of 1200 sorted times, the median is at index 600 and the 99 %
    /// value at 1188, with 11 slower ones behind it.
    /// </summary>
    static void Print(string what, List<(double Time, long Bytes)> frames)
    {
        var times = frames.Select(frame => frame.Time).Order().ToList();
        var median = times[times.Count / 2];
        Console.WriteLine($"{what,-38} {times.Count,7} {median,5:0.00} ms {times[times.Count * 99 / 100],4:0.00} ms {times[^1],4:0.0} ms {times.Count(time => time > 3 * median),17} {frames.Average(frame => frame.Bytes),6:0} B a frame");
    }
}
