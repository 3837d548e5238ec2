/*
 * Checks what lies between the window and the game: how the canvas is placed in a window, how key
 * presses become requests, and how the command line is read. None of it needs a running game,
 * since ScriptedInput stands in for the keyboard.
 */
using Dorvane.Engine;
using Dorvane.Engine.Input;
using Microsoft.Xna.Framework;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Engine;

public sealed class WindowTests
{
    /// <summary>
    /// The canvas keeps 16:9 and is centred in what remains. A window of 1280 x 1024 shows 1280 x
    /// 720, with (1024 - 720) / 2 = 152 above; one of 3440 x 1440 shows 2560 x 1440, with 440 on
    /// the left.
    /// </summary>
    [Theory]
    [InlineData(1280, 720, 0, 0, 1280, 720)]
    [InlineData(1280, 1024, 0, 152, 1280, 720)]
    [InlineData(3440, 1440, 440, 0, 2560, 1440)]
    public void The_whole_canvas_fits_into_any_window(int width, int height, int left, int top, int shownWidth, int shownHeight)
    {
        var window = new Point(width, height);
        Assert.Equal(new Rectangle(left, top, shownWidth, shownHeight), Canvas.Fit(window));
        Assert.Equal(Point.Zero, Canvas.FromWindow(new(left, top), window));
        Assert.Equal(Canvas.Bounds.Center, Canvas.FromWindow(new(width / 2, height / 2), window));
    }

    [Fact]
    public void Alt_and_enter_switch_to_full_screen_and_do_nothing_else()
    {
        var keyboard = new ScriptedInput();
        var input = new GameInput(keyboard);
        keyboard.Press(Keys.LeftAlt);
        keyboard.Press(Keys.Enter);
        input.Update(0);
        Assert.True(input.WantsFullScreen);
        Assert.False(input.WasKeyPressed(Keys.Enter));
        // The keys are still down, yet the request lasts for a single update. Otherwise the window
        // would switch back and forth while they are held.
        input.Update(0);
        Assert.False(input.WantsFullScreen);

        // Both keys need an update while released, so that the next Enter counts as a new press,
        // this time without Alt.
        keyboard.Release(Keys.LeftAlt);
        keyboard.Release(Keys.Enter);
        input.Update(0);
        keyboard.Press(Keys.Enter);
        input.Update(0);
        Assert.False(input.WantsFullScreen);
        Assert.True(input.WasKeyPressed(Keys.Enter));
    }

    [Fact]
    public void Command_line_options_are_read()
    {
        var options = GameOptions.Read(["-rei", "key", "--server", "http://localhost:5000", "--probe", "1.5", "--full-screen"])!;
        Assert.Equal(("http://localhost:5000", 1.5f, "", true), (options.Server, options.ProbeSeconds, options.ProbePicture, options.FullScreen));
        // Refused are an address without its scheme, an option without its value, a seed that
        // isn't a number, and a bare word.
        foreach (var wrong in (string[][])[["--server", "localhost:5000"], ["--profile"], ["--seed", "x"], ["play"]]) Assert.Null(GameOptions.Read(wrong));
    }
}
