using Dorvane.Client.Battle;
using Dorvane.Client.Tutorial;

namespace Dorvane.Client.Tests.Pve;

[Collection(ScreenCollection.Name)]
public sealed class FirstEveningTests(ScreenFixture screen)
{
    [Fact]
    public void A_new_player_learns_wins_three_stages_and_finds_it_all_after_a_restart()
    {
        var profile = Directory.CreateTempSubdirectory("dorvane-").FullName;
        var left = "";
        screen.Play(player =>
        {
            player.SignIn(learns: true);
            Listen(player);
            player.FightOn();
            player.Click("LOBBY");
            player.WaitForScene("Lobby");
            while (player.Game.Screen.CloseTop()) { }
            player.ChooseStage();
            for (var stage = 1; stage <= 3; stage++)
            {
                player.BeginFight();
                player.FightOn();
                player.Click("NEXT STAGE");
            }
            player.WaitForScene("StageDetails");
            left = Belongings(player);
        }, profile);

        screen.Play(player =>
        {
            player.SignInAgain();
            Assert.Equal(left, Belongings(player));
            Assert.Equal(3, player.Game.Session.userStageIndex);
        }, profile);
        Directory.Delete(profile, recursive: true);
    }

    /// <summary>Clicks wherever the two of the club point at.</summary>
    static void Listen(GamePlayer player)
    {
        var scene = (PlayScene)player.Game.Scenes.Current!;
        player.WaitFor(() => scene.Tutorial?.Dialogue is not null);
        var dialogue = scene.Tutorial!.Dialogue!;
        while (!dialogue.IsOver)
        {
            if (dialogue.Page.target.Length > 0) player.WaitFor(() => scene.Panel.Find(dialogue.Page.target) is not null);
            player.Click(dialogue.Page.actionType == Dialog.ActionType.TARGET_CLICK ? scene.Panel.Find(dialogue.Page.target)!.Value.Center : new(960, 500));
        }
    }

    static string Belongings(GamePlayer player)
    {
        var (session, stages) = (player.Game.Session, player.Game.Backend.Stages);
        return GameJson.Write(new object?[] { session.wallet, session.items, session.userStatus!.current_energy, session.userStageIndex, Enumerable.Range(1, 4).Select(stage => stages.GetStageResultRate($"STG001_{stage}")) });
    }
}
