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
        var dialogue = scene.Tutorial!.Dialogue;
        player.Picture("lesson 0 hall", after: .9f);
        player.WaitFor(() => dialogue.IsShown);
        player.Picture("lesson 1 people", after: 4);
        while (dialogue.PageIndex < 3) player.Press(Keys.Space);
        player.Picture("lesson 1 trainer", after: 2);
        var seen = 0;
        while (dialogue.Page.actionType != Dialog.ActionType.TARGET_CLICK)
        {
            player.Press(Keys.Space);
            player.Wait(.1f);
            if (!dialogue.IsShown || dialogue.Page.target.Length == 0 || dialogue.PageIndex == seen) continue;
            player.Picture($"lesson 1 page {seen = dialogue.PageIndex}", after: 1);
        }
        player.Picture("lesson 2 skill", after: 1);
        player.Click(scene.Panel.Find("attack")!.Value.Center);
        player.Picture("lesson 3 enemy", after: 1);
        player.Click(scene.Panel.Find("enemy")!.Value.Center);
        foreach (var target in (string[])["move", "order"])
        {
            while (dialogue.Page.target != target || !dialogue.IsShown)
            {
                player.Press(Keys.Space);
                player.Wait(.2f);
            }
            player.Picture("lesson 3 " + target, after: 1);
        }
        TutorialTests.Listen(player);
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
