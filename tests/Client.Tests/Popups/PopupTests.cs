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

    [Theory]
    [InlineData("Riko", "!", "Can't type special character !")]
    [InlineData("", "Riko_of_the_Roofs", "Can't type more than 15 character !")]
    public void A_name_that_is_none_is_told_why(string before, string typed, string reason) => screen.Play(player =>
    {
        player.Game.Popups.OpenInputPopup("Edit Player Name", "", "Enter player name", "SAVE", _ => { }, before);
        player.Type(typed);
        Assert.True(player.Sees(reason));
    }, scene: "Login");
}
