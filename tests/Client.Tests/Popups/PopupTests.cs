namespace Dorvane.Client.Tests.Popups;

[Collection(ScreenCollection.Name)]
public sealed class PopupTests(ScreenFixture screen)
{
    [Fact]
    public void The_player_waits_until_every_step_of_a_call_is_done() => screen.Play(player =>
    {
        player.SignIn();
        var (game, isHalfway, rest) = (player.Game, false, new TaskCompletionSource());
        game.Popups.Ask(async () =>
        {
            await game.Backend.User.GetUserStatus(false);
            isHalfway = true;
            await rest.Task;
        });
        player.WaitFor(() => isHalfway);
        Assert.True(game.Screen.IsWaiting);
        rest.SetResult();
        player.WaitFor(() => !game.Screen.IsWaiting);
    });
}
