/*
 * Plays the start of the game through its screens. One test runs the tutorial and three stages,
 * restarts on the same profile folder and compares what the player owns; the other counts the
 * clicks between the first fights. Both drive the GamePlayer that the shared screen fixture hands
 * to them. Belongings turns the compared state into one JSON string, so it is read once before the
 * first run ends and once after the second sign-in.
 */
using Dorvane.Client.Tests.Tutorial;
using Dorvane.Engine.Theme;
using Dorvane.Engine.Widgets;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Pve;

[Collection(ScreenCollection.Name)]
public sealed class FirstEveningTests(ScreenFixture screen)
{
    [Fact]
    public void The_progress_of_a_new_player_survives_a_restart()
    {
        // Both runs get this folder as their profile, and it is the only thing besides left that
        // links them.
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
            // CloseTop is repeated until it returns false, so that no popup covers the stages.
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
            // Belongings holds this index too, but two equal strings could agree on a wrong value;
            // 3 is the number of stages won above.
            Assert.Equal(3, player.Game.Session.userStageIndex);
        }, profile);
        Directory.Delete(profile, recursive: true);
    }

    /// <summary>More steps would keep players from fighting.</summary>
    [Fact]
    public void At_most_five_clicks_lead_from_one_of_the_first_streets_into_the_next() => screen.Play(player =>
    {
        player.SignIn();
        player.ChooseStage();
        player.BeginFight();
        for (var street = 1; street <= 5; street++)
        {
            player.Win();
            player.WaitForScene("PlayResult");
            List<string> clicks = [];
            while (player.Game.Scenes.CurrentName != "Play")
            {
                // The button must exist here, because its null check is skipped two lines below.
                player.WaitFor(() => !player.Game.Screen.IsWaiting && MainButton() is not null);
                player.Picture($"evening {street} {clicks.Count + 1}", after: 1.5f);
                var button = MainButton()!;
                clicks.Add(button.Id ?? "on");
                player.Click(button.PlaceOf(button.Bounds.Size.ToVector2() / 2));
                // Without this wait the loop could find the same button again and count one step
                // twice.
                player.WaitFor(() => !player.Game.Scenes.IsChanging && MainButton() != button);
            }
            Assert.True(clicks.Count is >= 2 and <= 5, string.Join(", ", clicks));
        }

        // The button that the game advises.
        Button? MainButton() => player.Widgets().OfType<Button>().LastOrDefault(static button => button is { Enabled: true, Tag: ButtonRole.Primary });
    });

    static string Belongings(GamePlayer player)
    {
        var (session, stages) = (player.Game.Session, player.Game.Backend.Stages);
        // Stages 1 to 4 cover the three that were won and one that was not.
        return GameJson.Write(new object?[] { session.wallet, session.items, session.userStatus!.current_energy, session.userStageIndex, Enumerable.Range(1, 4).Select(stage => stages.GetStageResultRate($"STG001_{stage}")) });
    }
}
