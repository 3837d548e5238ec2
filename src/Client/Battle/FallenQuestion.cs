/*
 * Builds a window with a clickable face for each fallen fighter; a click hands that fighter to the
 * caller's callback, while CANCEL only closes the window.
 */
using Dorvane.Client.Fighters;
using Dorvane.Rules.Battle;

namespace Dorvane.Client.Battle;

/// <summary>Asks which fallen fighter gets up. They can't be clicked on the field.</summary>
static class FallenQuestion
{
    public static Widget Create(GameHost game, BattleWorld world, IReadOnlyList<Character> fallen, Action<Character> choose)
    {
        var ui = game.Ui;
        var faces = new HorizontalStackPanel { Spacing = 20 }.Centered().With([.. fallen.Select(one => ui.Spot(new VerticalStackPanel { Spacing = 8 }.With(
            ui.Panel(ui.Frames.Card, 8).With(new FaceView(game, FighterLooks.Of(one), 180)).Centered(),
            ui.Text(world.NameOf(one), TextStyles.Small with { Color = Palette.Paper }, TextAlign.Center, 220)), () =>
            {
                // Closes first, because CloseTop could otherwise remove something that the choice
                // has just opened.
                game.Screen.CloseTop();
                choose(one);
            }))]);
        // A name's 220 and the spacing of 20 make 240 per face: 720 for up to three, 960 for four.
        return ui.Window("WHO GETS UP?", Math.Max(3, fallen.Count) * 240, faces, ui.Button("CANCEL", () => game.Screen.CloseTop(), ButtonRole.Quiet, 320, 84).Centered());
    }
}
