using Dorvane.Client.Battle;
using Dorvane.Client.Widgets;

namespace Dorvane.Client.Tests.Battle;

[Collection(ScreenCollection.Name)]
public sealed class BattleGallery(ScreenFixture screen)
{
    [Fact]
    public void First_stage() => screen.Play(player =>
    {
        var scene = (PlayScene)player.Game.Scenes.Current!;
        player.Wait(1);
        player.Picture("battle 1 opening");
        player.WaitFor(() => scene.Panel.IsOpen);
        player.Wait(.6f);
        player.Picture("battle 2 choice");
        player.Press(Microsoft.Xna.Framework.Input.Keys.Space);
        player.Wait(.55f);
        player.Picture("battle 3 hit");
        player.WaitFor(() => scene.Panel.IsOpen);
        player.Press(Microsoft.Xna.Framework.Input.Keys.Z);
        player.WaitFor(() => scene.Battle.wave == 2);
        player.Wait(1);
        player.Picture("battle 4 next wave");
        player.Wait(3);
        player.Picture("battle 5 boss");
        player.WaitFor(() => scene.Battle.gameEnd);
        player.Wait(2);
        player.Picture("battle 6 end");
    }, scene: "Play", before: game => BattleScreenTests.Prepare(game, "STG001_1", level: 3));

    [Fact]
    public void Great_moments() => screen.Play(player =>
    {
        var scene = (PlayScene)player.Game.Scenes.Current!;
        player.WaitFor(() => scene.Panel.IsOpen);
        var fighter = scene.Battle.GetNowTurnFighter()!;
        fighter.IncreaseFS(100);
        player.Wait(1);
        player.Press(Microsoft.Xna.Framework.Input.Keys.F);
        player.Wait(.3f);
        player.Picture("moment 1 ultimate chosen");
        player.Press(Microsoft.Xna.Framework.Input.Keys.Space);
        player.Wait(1.3f);
        player.Picture("moment 2 ultimate begins");
        player.Wait(.75f);
        player.Picture("moment 3 ultimate strikes");
        player.Wait(.4f);
        player.Picture("moment 4 ultimate lands");
        player.WaitFor(() => scene.Panel.IsOpen);
        player.Wait(.5f);
        player.Hold(scene.Battle.player1.GetOfferedSkills(scene.Battle.GetNowTurnFighter()!)[1].name, .8f);
        player.Wait(.5f);
        player.Picture("moment 5 skill detail");
        player.Game.Screen.CloseTop();
        new FighterDetail(player.Game, scene.Battle.player2.fighterList[0]).Open();
        player.Wait(.5f);
        player.Picture("moment 6 fighter detail");
    }, scene: "Play", before: game => BattleScreenTests.Prepare(game, "STG001_5"));
}
