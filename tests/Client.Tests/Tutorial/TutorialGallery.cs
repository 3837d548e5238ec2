using Dorvane.Client.Battle;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Tutorial;

[Collection(ScreenCollection.Name)]
public sealed class TutorialGallery(ScreenFixture screen)
{
    [Fact]
    public void First_lesson() => screen.Play(player =>
    {
        player.SignIn(learns: true);
        var scene = (PlayScene)player.Game.Scenes.Current!;
        player.WaitFor(() => scene.Tutorial?.Dialogue is not null);
        var dialogue = scene.Tutorial!.Dialogue!;
        player.Wait(2);
        player.Picture("lesson 1 people");
        while (dialogue.Page.name != "Vuvav") player.Press(Keys.Space);
        player.Wait(2);
        player.Picture("lesson 1 trainer");
        while (dialogue.Page.target != "attack")
        {
            player.Press(Keys.Space);
            player.Wait(.1f);
        }
        player.Wait(1);
        player.Picture("lesson 2 skill");
        player.Click(scene.Panel.Find("attack")!.Value.Center);
        player.Wait(1);
        player.Picture("lesson 3 enemy");
    });
}
