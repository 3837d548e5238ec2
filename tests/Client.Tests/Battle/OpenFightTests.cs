/*
 * Checks that an open fight is neither abandoned nor lost by accident when the window is closed.
 * AsksToStay is more than a query here: a call that returns true also puts up a question, so the
 * number and order of the calls matter. The first test leaves a fight through that question and
 * looks for the loss in the lobby, and the second closes the window between a victory and its
 * saved result.
 */
using Dorvane.Client.Battle;
using DV;

namespace Dorvane.Client.Tests.Battle;

[Collection(ScreenCollection.Name)]
public sealed class OpenFightTests(ScreenFixture screen)
{
    [Fact]
    public void Closing_the_window_in_a_fight_is_a_question_and_the_lobby_says_once_what_it_cost() => screen.Play(player =>
    {
        // In the lobby nothing is at stake, so the first AsksToStay has to be false before the
        // fight makes it true.
        player.SignIn();
        var game = player.Game;
        Assert.False(game.Scenes.Current!.AsksToStay());
        Encounter.Of(game.Session.stages!.Find(static stage => stage.stageId == "STG001_1")!).Open(game);
        player.WaitForScene("Play");
        Assert.True(player.Fight.AsksToStay());
        player.Picture("leave the fight", after: .5f);
        player.Click("FIGHT ON");
        Assert.True(player.Fight.Clock.Scale > 0);
        // FIGHT ON has used up the earlier question, so this close asks anew, and only the one
        // right after it gets through.
        Assert.True(player.Fight.AsksToStay());
        // Closing it again needs no second question.
        Assert.False(player.Fight.AsksToStay());
        game.Screen.CloseTop();

        Open("Lobby");
        player.WaitFor(() => player.Sees("during your fight in The Street 01"));
        player.Picture("lobby after a broken fight", after: .5f);
        player.Click("OK");
        Open("Gym");
        Open("Lobby");
        // A message needs time to appear, so its absence proves something only after a wait.
        player.Wait(3);
        Assert.False(player.Sees("It counts as lost"));

        void Open(string scene)
        {
            game.Scenes.Load(scene);
            player.WaitForScene(scene);
        }
    });

    [Fact]
    public void Closing_the_window_right_after_a_victory_doesnt_lose_it() => screen.Play(player =>
    {
        player.SignIn();
        Encounter.Of(player.Game.Session.stages!.Find(static stage => stage.stageId == "STG001_1")!).Open(player.Game);
        player.WaitForScene("Play");
        player.Fight.Battle.Victory();
        Assert.True(player.Fight.AsksToStay());
        Assert.True(player.Sees("isn't saved yet"));
        player.WaitForScene("PlayResult");
        Assert.False(player.Game.Scenes.Current!.AsksToStay());
        // Otherwise the lobby would call it lost.
        Assert.Equal("", player.Game.Settings.GetString(SavedKeys.OpenFight(player.Game.Session)));
    });
}
