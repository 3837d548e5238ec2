using Dorvane.Client.Tests.Tutorial;

namespace Dorvane.Client.Tests.Pve;

[Collection(ScreenCollection.Name)]
public sealed class FirstEveningTests(ScreenFixture screen)
{
    [Fact]
    public void The_progress_of_a_new_player_survives_a_restart()
    {
        var profile = Directory.CreateTempSubdirectory("dorvane-").FullName;
        var left = "";
        screen.Play(player =>
        {
            player.SignIn(learns: true);
            TutorialTests.Listen(player);
            player.FightOn();
            player.WaitFor(() => player.Sees("Jinx and Sable join your team!"));
            player.Click("LOBBY");
            player.WaitForScene("Lobby");
            while (player.Game.Screen.CloseTop()) { }
            player.ChooseStage();
            for (var stage = 1; stage <= 3; stage++)
            {
                player.BeginFight();
                player.FightOn();
                if (stage == 3) player.WaitFor(() => player.Sees(" joins you!"));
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

    static string Belongings(GamePlayer player)
    {
        var (session, stages) = (player.Game.Session, player.Game.Backend.Stages);
        return GameJson.Write(new object?[] { session.wallet, session.items, session.userStatus!.current_energy, session.userStageIndex, Enumerable.Range(1, 4).Select(stage => stages.GetStageResultRate($"STG001_{stage}")) });
    }
}
