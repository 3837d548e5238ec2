/*
 * Takes pictures of the first lesson page by page, then of the fight after it and its result, and
 * separately of a fight that is given up. TutorialTests.Listen does the stepping, and the page
 * pictured last is the only thing remembered between two pictures.
 */
using Dorvane.Client.Tutorial;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Tutorial;

[Collection(ScreenCollection.Name)]
public sealed class TutorialGallery(ScreenFixture screen)
{
    [Fact]
    public void First_lesson() => screen.Play(player =>
    {
        player.SignIn(learns: true);
        var scene = player.Fight;
        var talk = scene.Tutorial!.Talk;
        player.Picture("lesson 0 hall", after: .9f);
        Dialog? seen = null;
        for (var number = 1; !scene.Tutorial.IsOver; number++)
        {
            // Stops at a page that is not the one pictured last and can already go on. The next
            // call starts with the old page still open, so it presses Space on it first.
            TutorialTests.Listen(player, page => page != seen && talk.CanGoOn);
            seen = talk.Page;
            player.Picture($"lesson 1 text {number:00}", after: 2);
        }
        player.WaitFor(() => scene.Panel.IsOpen);
        player.Picture("lesson 4 alone", after: 1);
        player.FightOn();
        player.Picture("lesson 5 result", after: 2);
    });

    [Fact]
    public void Given_up() => screen.Play(player =>
    {
        player.SignIn(learns: true);
        player.Wait(3);
        player.Press(Keys.Escape);
        player.Click("GIVE UP");
        player.Picture("lesson 6 given up", after: 1.5f);
    });
}
