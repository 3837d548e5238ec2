/*
 * Checks when the workshop can be reached: started with workshop: true, signing in leads there and
 * Escape goes on to the lobby, while a normal start doesn't even have its scene.
 */
using Dorvane.Client.Workshop;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Workshop;

[Collection(ScreenCollection.Name)]
public sealed class WorkshopMenuTests(ScreenFixture screen)
{
    [Fact]
    public void Escape_leads_from_the_workshop_to_the_lobby() => screen.Play(player =>
    {
        player.SignIn();
        player.Press(Keys.Escape);
        player.WaitForScene("Lobby");
    }, workshop: true);

    [Fact]
    public void The_workshop_is_hidden_in_a_normal_start() => screen.Play(player =>
    {
        player.SignIn();
        Assert.False(player.Game.Scenes.Has(WorkshopMenu.Name));
    });
}
