/*
 * Checks the scrolling CellGrid by what the player sees and by its Offset. Open puts a grid of
 * numbered cells on the screen, and the tests fill it with Show and move it by the wheel, by
 * ScrollTo or by its bar. After a move of the mouse or a ScrollTo, player.Turn(0) has to follow
 * before anything is checked, so that the grid can react.
 */
using Dorvane.Client.Widgets;
using Dorvane.Engine.Input;
using Dorvane.Engine.Theme;
using Dorvane.Engine.Widgets;
using Microsoft.Xna.Framework;

namespace Dorvane.Client.Tests.Widgets;

[Collection(ScreenCollection.Name)]
public sealed class CellGridTests(ScreenFixture screen)
{
    /// <summary>Opens a grid with three cells side by side, and about four in the other direction.</summary>
    static CellGrid<int, TextView> Open(GamePlayer player, bool isHorizontal)
    {
        var ui = player.Game.Ui;
        // A cell is 100 by 50 and takes 8 more each way with its gap, hence 108 and 58. Three of
        // them and the bar fill one direction exactly; in the other, 250 / 58 gives about 4.3 rows
        // and 400 / 108 about 3.7 columns.
        var (width, height) = isHorizontal ? (400, 3 * 58 + Scroller.BarRoom) : (3 * 108 + Scroller.BarRoom, 250);
        var grid = new CellGrid<int, TextView>(player.Game, width, height, () => ui.Text("", TextStyles.Body).Sized(100, 50),
            (cell, number) => cell.Text = $"No {number}", isHorizontal, "nobody");
        player.Game.Screen.Open(ui.Panel().With(grid));
        return grid;
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Scrolling_to_the_end_shows_every_entry(bool isHorizontal) => screen.Play(player =>
    {
        var grid = Open(player, isHorizontal);
        Assert.False(player.Sees("nobody"));
        grid.Show([]);
        Assert.True(player.Sees("nobody"));
        grid.Show([.. Enumerable.Range(1, 300)]);
        player.PointAt("No 1");
        var seen = new List<string>();
        for (var turn = 0; turn < 200 && !seen.Contains("No 300"); turn++)
        {
            var now = player.Texts.Where(text => text.StartsWith("No ", StringComparison.Ordinal)).ToList();
            // At most 18 of the 300 entries, six lines of three, may be there at a time, and none
            // twice. This fails if the grid makes a cell for each entry.
            Assert.True(now.Count <= 18 && now.Distinct().Count() == now.Count, $"It shows {string.Join(", ", now)}.");
            seen.AddRange(now.Except(seen));
            player.Turn(-60);
        }
        Assert.Equal(Enumerable.Range(1, 300).Select(number => $"No {number}"), seen.OrderBy(text => int.Parse(text[3..])));
    }, scene: "Login");

    [Fact]
    public void The_grid_keeps_its_position_when_its_entries_change() => screen.Play(player =>
    {
        var grid = Open(player, isHorizontal: false);
        grid.Show([.. Enumerable.Range(1, 300)]);
        grid.ScrollTo(150);
        player.Turn(0);
        Assert.True(player.Sees("No 151") && !player.Sees("No 100"));
        // Index 150 holds No 151 in the first list and 1001 + 150 = No 1151 in this one. Seeing it
        // shows that the position was kept, although the lists share no entry.
        grid.Show([.. Enumerable.Range(1001, 299)]);
        Assert.True(player.Sees("No 1151"));
        // If the new list is shorter, the grid shows its end.
        grid.Show([.. Enumerable.Range(1, 20)]);
        Assert.True(player.Sees("No 20") && !player.Sees("No 1151"));
        grid.Show([1, 2]);
        Assert.Equal(0, grid.Offset);
    }, scene: "Login");

    [Fact]
    public void The_scroll_bar_can_be_dragged() => screen.Play(player =>
    {
        var grid = Open(player, isHorizontal: false);
        grid.Show([.. Enumerable.Range(1, 300)]);
        player.PointAt("No 1");
        var mouse = (ScriptedInput)player.Game.Input.Source;
        var knob = grid.ToGlobal(new Point(grid.Width!.Value - 9, 10));
        mouse.MoveTo(knob);
        player.Turn(0);
        mouse.Press();
        player.Turn(0);
        Assert.Equal(0, grid.Offset);
        // Goes 40 to the side, off the narrow bar, and 600 down, far beyond the grid's height of
        // 250. The drag has to hold on and stop at the last entry.
        mouse.MoveTo(knob + new Point(40, 600));
        player.Turn(0);
        Assert.True(player.Sees("No 300"));
        mouse.Release();
        // The same way back without the button must not scroll, or the drag would have outlived
        // its release.
        mouse.MoveTo(knob);
        player.Turn(0);
        Assert.True(player.Sees("No 300"));
    }, scene: "Login");
}
