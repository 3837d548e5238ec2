/*
 * Shows six fighters side by side in a window, each with another rarity, finish or animation, and
 * takes pictures for people to compare. The local Add builds a fighter and its view, puts the view
 * into the row and returns it, so that the caller can set a finish or start an animation on it.
 */
using Dorvane.Art.Figures;
using Dorvane.Client.Fighters;
using Dorvane.Engine.Widgets;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Fighters;

/// <summary>Pictures of fighters who are rare, targeted, out of reach, or have just improved.</summary>
[Collection(ScreenCollection.Name)]
public sealed class FighterGallery(ScreenFixture screen)
{
    [Fact]
    public void Fighters_in_their_lights() => screen.Play(player =>
    {
        var game = player.Game;
        var row = new HorizontalStackPanel();
        FighterView Add(Fighter.Class kind, Fighter.Rarity rarity = Fighter.Rarity.Common)
        {
            var fighter = Fighter.Create(kind, (int)kind, level: 3);
            fighter.rarity_id = (int)rarity;
            var view = new FighterView(game, fighter, 420) { Width = 290 };
            row.Widgets.Add(view);
            return view;
        }

        Add(Fighter.Class.AllRounder, Fighter.Rarity.Epic);
        Add(Fighter.Class.Bodyguard, Fighter.Rarity.Legendary);
        Add(Fighter.Class.Stalker).Finish = FigureFinish.Outlined;
        Add(Fighter.Class.Duelist).Finish = FigureFinish.Locked;
        var (grown, trained) = (Add(Fighter.Class.Acrobat), Add(Fighter.Class.Brawler));
        game.Screen.Open(game.Ui.Panel(game.Ui.Frames.Window, 40).With(row), closesOutside: false);
        // The first round only draws the films.
        for (var time = 0; time < 2; time++)
        {
            // Both animations start again in each round, so the second round shows them from their
            // beginning, with an early and a late picture.
            grown.AnimateLevelUp();
            trained.AnimateExpRecieved(120);
            player.Picture("fighters in their lights 1", after: .5f);
            player.Picture("fighters in their lights 2", after: 1.2f);
        }
    }, scene: "Login");
}
