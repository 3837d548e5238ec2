/*
 * Tries widgets in a running game on the login scene, because both the popups and the glyphs for
 * signs in texts come from there. The first test works through Show, which opens a widget in a
 * window; the second only measures layouts and opens nothing.
 */
using Dorvane.Engine.Theme;
using Dorvane.Engine.Typography;
using Dorvane.Engine.Widgets;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Engine;

[Collection(ScreenCollection.Name)]
public sealed class WidgetTests(ScreenFixture screen)
{
    [Fact]
    public void A_drop_down_closes_with_or_without_a_choice() => screen.Play(player =>
    {
        Show(player, player.Game.Ui.DropDown(["Newest first", "Strongest first", "By name"], 0, _ => { }));
        player.Click("Newest first");
        Assert.True(player.Sees("Strongest first"));
        player.Press(Keys.Escape);
        // HasPopup is still true, so Escape closed the list but not the window under it.
        Assert.True(player.Game.Screen.HasPopup && !player.Sees("Strongest first"));
        player.Click("Newest first");
        player.Click("By name");
        // The chosen entry is now the label of the closed drop-down, while the missing other entry
        // proves that the list is gone.
        Assert.True(player.Sees("By name") && !player.Sees("Strongest first"));
    }, scene: "Login");

    [Fact]
    public void A_sign_in_a_text_goes_to_the_next_line_with_its_word() => screen.Play(player =>
    {
        const string begin = "One of the enemies gets x1 ";
        var style = TextStyles.Body with { Glyphs = player.Game.Ui.BuffGlyphs };
        // Five pixels too few push "Blinded" to the next line. If its sign stayed behind, the
        // first line would be wider than the beginning alone.
        var whole = new TextLayout(begin + "<sprite=1> Blinded", style).Size;
        var broken = new TextLayout(begin + "<sprite=1> Blinded", style, widest: whole.X - 5).Size;
        Assert.InRange(broken.X, 1, new TextLayout(begin, style).Size.X + 1);
        Assert.True(broken.Y > whole.Y);
    }, scene: "Login");

    static void Show(GamePlayer player, Widget widget)
    {
        player.WaitFor(() => player.Sees("PLAY"));
        player.Game.Screen.Open(player.Game.Ui.Panel(player.Game.Ui.Frames.Window, 40).With(widget), closesOutside: false);
        player.Wait(.5f);
        player.Look();
    }
}
