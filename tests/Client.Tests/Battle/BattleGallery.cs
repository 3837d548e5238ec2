using Dorvane.Client.Battle;
using Dorvane.Client.Engine;
using Dorvane.Client.Tests.Playing;
using Dorvane.Rules.Records;
using static Dorvane.Rules.Records.Fighter.Class;

namespace Dorvane.Client.Tests.Battle;

[Collection(ScreenCollection.Name)]
public sealed class BattleGallery(ScreenFixture screen)
{
    static void Prepare(GameHost game, string stage)
    {
        game.Settings.SetString("stage", stage);
        List<Fighter?> team = [.. new[] { Bodyguard, AllRounder, Duelist, Trickster }.Select((kind, slot) => Fighter.Create(kind, 1001 + slot, level: 3))];
        game.Session.fighters = [.. team.OfType<Fighter>()];
        game.Session.teams = [new Team { teamId = 1, selectedFlag = true, fighters = team, fighterId1 = 1001, fighterId2 = 1002, fighterId3 = 1003, fighterId4 = 1004 }];
        game.Session.currentTeamId = 1;
    }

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
        player.Game.Settings.SetString(player.Game.Session.getUserId() + "IS_AUTO_BATTLER", "TRUE");
        scene.Battle.player1.SetAutoBattle(true);
        player.WaitFor(() => scene.Battle.wave == 2);
        player.Wait(1);
        player.Picture("battle 4 next wave");
        player.Wait(3);
        player.Picture("battle 5 boss");
        player.WaitFor(() => scene.Battle.gameEnd);
        player.Wait(2);
        player.Picture("battle 6 end");
    }, scene: "Play", before: game => Prepare(game, "STG001_1"));
}
