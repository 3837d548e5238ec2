/*
 * Walks through a new player's first evening and takes a numbered picture at each stop: the
 * lesson, the lobby, the map, the page before the fight, the team and the result. The steps form
 * one chain, as each click needs the screen that the step before has opened. Win ends both
 * battles.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Tests.Playing;

namespace Dorvane.Client.Tests.Pve;

[Collection(ScreenCollection.Name)]
public sealed class WalkGallery(ScreenFixture screen)
{
    [Fact]
    public void First_evening() => screen.Play(player =>
    {
        player.SignIn(learns: true);
        Win(player, "walk 1 lesson");
        player.Click("LOBBY");
        player.WaitForScene("Lobby");
        player.Wait(1);
        while (player.Game.Screen.CloseTop()) player.Wait(.3f);
        player.Picture("walk 2 lobby");
        player.Click("ADVENTURE");
        player.WaitForScene("SelectStage");
        player.Wait(2);
        player.Picture("walk 3 map");
        player.Click("The Street 01");
        player.WaitForScene("StageDetails");
        player.Wait(1);
        player.Picture("walk 4 staging");
        player.Click("EDIT TEAM");
        player.WaitForScene("TeamSetup");
        player.Wait(1);
        player.Picture("walk 5 team");
        player.Press(Microsoft.Xna.Framework.Input.Keys.Escape);
        player.WaitForScene("StageDetails");
        player.Click("FIGHT!");
        player.WaitForScene("Play");
        Win(player, "walk 6 result");
        player.Click("BACK");
        player.WaitForScene("SelectStage");
        player.Wait(2);
        player.Picture("walk 7 map");
    });

    static void Win(GamePlayer player, string picture)
    {
        // The cast needs the battle on screen: the second call waits for "Play", and the first
        // relies on SignIn(learns: true) ending there. Victory is called only once a round has
        // begun.
        var battle = ((PlayScene)player.Game.Scenes.Current!).Battle;
        player.WaitFor(() => battle.round > 0);
        battle.score.DamageDone(5000);
        battle.Victory();
        player.WaitForScene("PlayResult");
        player.WaitFor(player.Game.LastBattle!.Answered);
        player.Wait(3);
        player.Picture(picture);
    }
}
