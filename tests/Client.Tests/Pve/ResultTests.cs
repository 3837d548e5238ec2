using Dorvane.Client.Battle;
using Dorvane.Client.Widgets;
using Dorvane.Engine.Widgets;

namespace Dorvane.Client.Tests.Pve;

[Collection(ScreenCollection.Name)]
public sealed class ResultTests(ScreenFixture screen)
{
    [Fact]
    public void A_first_victory_with_many_rewards_leaves_room_for_the_level() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        new Encounter("STGDgn_HDM") { Name = "The event", Area = "The event" }.Open(game, () => game.SceneChanger.LoadScene("StageDetails"));
        player.WaitForScene("StageDetails");
        new BattleReport(game.Battle!, game.Battle!.GetStage(game)!, new() { isPassed = true, progress = 100, score = 900, resultRate = 3 }, new(), 65).Show(game);
        player.WaitForScene("PlayResult");
        player.WaitFor(() => player.Widgets().OfType<ItemReward>().Count() == 8);
        player.Wait(.1f);
        var level = player.Widgets().OfType<EarnedLevel>().Single().Place();
        Assert.All(player.Widgets().OfType<ItemReward>(), reward => Assert.True(reward.Place().Bottom <= level.Top));
    });
}
