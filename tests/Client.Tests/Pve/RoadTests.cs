using Dorvane.Client.Battle;
using Dorvane.Client.Pve;
using Dorvane.Rules.Battle;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Pve;

/// <summary>From the lobby through a fight and on, with nothing but clicks. Only the fight itself is cut short.</summary>
[Collection(ScreenCollection.Name)]
public sealed class RoadTests(ScreenFixture screen)
{
    static void Fight(GamePlayer player, string stage, bool wins = true)
    {
        player.Click(stage);
        player.WaitForScene("StageDetails");
        player.Click("FIGHT!");
        player.WaitForScene("Play");
        var battle = ((PlayScene)player.Game.Scenes.Current!).Battle;
        player.WaitFor(() => battle.round > 0);
        battle.score.DamageDone(5000);
        if (wins) battle.Victory();
        else battle.Defeat();
        player.WaitForScene("PlayResult");
    }

    [Fact]
    public void A_won_stage_pays_row_by_row_and_leads_to_the_next() => screen.Play(player =>
    {
        player.SignIn();
        var session = player.Game.Session;
        var (qel, grit) = (session.wallet!.qel, session.wallet.grit);
        player.Click("ADVENTURE");
        player.WaitForScene("SelectStage");
        Fight(player, "The Street 01");

        player.WaitFor(() => player.Sees("EXP"));
        Assert.Equal((qel + 75, grit + 30, 110), (session.wallet!.qel, session.wallet.grit, session.userStatus!.current_energy));
        Assert.True(player.Sees("x75") && player.Sees("x30"));
        Assert.All(session.teams![0].fighters, member => Assert.Contains(member, session.fighters!));

        player.Click("NEXT STAGE");
        player.WaitForScene("StageDetails");
        Assert.True(player.Sees("Stage The Street 02"));
        player.Press(Keys.Escape);
        player.WaitForScene("SelectStage");
    });

    [Fact]
    public void Whoever_leaves_the_result_at_once_keeps_everything() => screen.Play(player =>
    {
        player.SignIn();
        var qel = player.Game.Session.wallet!.qel;
        player.Click("ADVENTURE");
        player.WaitForScene("SelectStage");
        Fight(player, "The Street 01");
        player.Press(Keys.Escape);
        player.WaitForScene("SelectStage");
        Assert.Equal((qel + 75, 1), (player.Game.Session.wallet!.qel, player.Game.Session.userStageIndex));
        player.Click("The Street 02");
        player.WaitForScene("StageDetails");
    });

    [Fact]
    public void A_lost_stage_pays_nothing_and_can_be_tried_again() => screen.Play(player =>
    {
        player.SignIn();
        player.Click("ADVENTURE");
        player.WaitForScene("SelectStage");
        Fight(player, "The Street 01", wins: false);
        player.Click("TRY AGAIN");
        player.WaitForScene("StageDetails");
        Assert.Equal(0, player.Game.Session.userStageIndex);
        Assert.True(player.Sees("Stage The Street 01"));
    });

    [Fact]
    public void A_victory_that_the_server_refuses_opens_nothing() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        StageChoice.Of(game.Session.stages![0], game.Backend.Stages).Save(game);
        // Nobody has told the server of a start.
        new BattleOutcome(game.Backend.Stages.GetCurrentStage()!, BattleKind.Story, new() { isPassed = true, progress = 100, resultRate = 3 }, new(), 60).Show(game);
        player.WaitForScene("PlayResult");
        player.WaitFor(() => player.Sees("The server did not book this battle"));
        Assert.False(player.Sees("NEXT STAGE"));
        player.Click("BACK");
        player.WaitFor(() => game.Scenes.CurrentName != "PlayResult");
    });
}
