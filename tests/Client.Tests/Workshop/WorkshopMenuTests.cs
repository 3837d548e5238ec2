using Dorvane.Client.Workshop;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Workshop;

[Collection(ScreenCollection.Name)]
public sealed class WorkshopMenuTests(ScreenFixture screen)
{
    [Fact]
    public void The_workshop_opens_for_those_who_ask_and_leads_on_to_the_game() => screen.Play(player =>
    {
        player.SignIn();
        player.Press(Keys.Escape);
        player.WaitForScene("Lobby");
    }, workshop: true);

    [Fact]
    public void Players_never_meet_it() => screen.Play(player =>
    {
        player.SignIn();
        Assert.False(player.Game.Scenes.Has(WorkshopMenu.Name));
    });
}
