/*
 * Plays the client from its title to the first fight, and once more into a load that is held open,
 * taking pictures on the way. Each test is a script run by screen.Play, in which waits for a scene
 * or a visible text come before the clicks and pictures that depend on them.
 */
namespace Dorvane.Client.Tests.Startup;

[Collection(ScreenCollection.Name)]
public sealed class StartupGallery(ScreenFixture screen)
{
    [Fact]
    public void From_the_title_to_the_lobby() => screen.Play(player =>
    {
        player.Picture("startup 1 title", after: 1.5f);
        player.WaitForScene("Login");
        player.WaitFor(() => player.Sees("PLAY"));
        player.Picture("startup 2 first start");
        player.Click("PLAY");
        player.Wait(.5f);
        player.Type("Riko");
        player.Picture("startup 3 name");
        player.Click("THAT'S ME");
        player.WaitFor(() => player.Sees("20%") || player.Sees("9%"));
        player.Picture("startup 4 loading");
        player.WaitForScene("Play");
    });

    [Fact]
    public void A_long_wait_between_two_screens() => screen.Play(player =>
    {
        player.SignIn();
        player.ChooseStage();
        player.BeginFight();
        player.Game.SceneChanger.BackToLobby();
        player.WaitForScene("Lobby");
        var warmUp = new TaskCompletionSource();
        // The load waits for this task, so SetResult decides when it ends and both pictures fall
        // inside it. The task is set only after the first fight, whose own load must not be held
        // up.
        player.Game.WarmUp = warmUp.Task;
        player.ChooseStage();
        player.WaitForScene("StageDetails");
        // The old picture is still seen, so it has to be drawn.
        player.Wait(1);
        player.Look();
        player.Click("FIGHT!");
        player.WaitFor(() => player.Game.Scenes.LongLoad is not null);
        player.Picture("startup 5 long wait begins", after: .2f);
        player.Picture("startup 6 long wait", after: 1);
        warmUp.SetResult();
        player.WaitForScene("Play");
    });
}
