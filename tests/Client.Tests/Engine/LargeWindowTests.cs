/*
 * Compares one screen in a window of the usual size and in one twice as wide and high. The widgets
 * must keep their places, the picture must gain detail without changing its look, and clicks must
 * still hit. Returning to the usual size has to restore the first picture exactly.
 */
using Dorvane.Engine;
using Dorvane.Engine.Theme;
using Dorvane.Engine.Widgets;
using Microsoft.Xna.Framework;
using Myra.Graphics2D.Brushes;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Engine;

[Collection(ScreenCollection.Name)]
public sealed class LargeWindowTests(ScreenFixture screen)
{
    static readonly Point Usual = Canvas.Bounds.Size, Large = new(2 * Canvas.Width, 2 * Canvas.Height);

    [Fact]
    public void A_large_window_shows_the_same_screen_in_finer_lines() => screen.Play(player =>
    {
        var (ui, pressed) = (player.Game.Ui, 0);
        player.Game.Screen.Show(new Panel { Background = new SolidBrush(Palette.Ink) }.With(
            ui.Text("A longer text that needs <size=40>several</size> lines to say <color=yellow>what</color> it has to say.", TextStyles.Body, wraps: 300).At(101, 103),
            ui.Text("STRIKE", TextStyles.Headline).At(501, 103),
            ui.Button("PRESS", () => pressed++, width: 301).At(1401, 903),
            ui.Window("WINDOW", 600, ui.Field("Type here", 400), ui.Toggle("Music", true, _ => { })).Centered().Middle()));
        var (small, places) = (Look(), Places());
        try
        {
            Canvas.SuitWindow(Large);
            var large = Look();
            // Places are measured on the canvas and not in the window's pixels, so they must not
            // grow with it.
            Assert.Equal(places, Places());
            Assert.Equal(Large.X * Large.Y, large.Length);
            // A picture that was only enlarged would have soft edges.
            Assert.True(Edges(large, Large.X) > 1.5 * Edges(small, Usual.X));
            Assert.True(Difference(large, small) < 2);
            player.Click("PRESS");
            Assert.Equal(1, pressed);
        }
        finally
        {
            // The canvas is shared by all screens, so its size is restored even after a failed
            // check.
            Canvas.SuitWindow(Usual);
        }
        Assert.Equal(small, Look());

        Color[] Look()
        {
            // The pointer goes to the corner, so that no widget looks different because it is
            // pointed at.
            player.PointAt(Point.Zero);
            // Waits until the ring around the click has faded.
            player.Wait(1);
            player.Look();
            var pixels = new Color[player.Game.Picture.Width * player.Game.Picture.Height];
            player.Game.Picture.GetData(pixels);
            return pixels;
        }

        List<Rectangle> Places() => [.. player.Widgets().Select(widget => widget.Place())];
    }, scene: "Login");

    /// <summary>The number of neighbouring pixels with a strong contrast.</summary>
    static int Edges(Color[] picture, int width) =>
        Enumerable.Range(1, picture.Length - 1).Count(at => at % width > 0 && Math.Abs(picture[at].G - picture[at - 1].G) > 140);

    /// <summary>The average difference between the small picture and the large one reduced to its size, out of 255.</summary>
    static double Difference(Color[] large, Color[] small) => Enumerable.Range(0, small.Length).Average(at =>
    {
        // Finds the upper left of the four large pixels that cover a small one. The small pixel in
        // row 1 and column 3 leads to row 2 and column 6, and the green of the four is averaged.
        var first = at / Usual.X * 2 * Large.X + at % Usual.X * 2;
        return Math.Abs((large[first].G + large[first + 1].G + large[first + Large.X].G + large[first + Large.X + 1].G) / 4 - small[at].G);
    });
}
