using Dorvane.Client.Battle;
using Dorvane.Rules.Stages;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Pve;

[Collection(ScreenCollection.Name)]
public sealed class FinaleTests(ScreenFixture screen)
{
    /// <summary>The finale is shown for the first victory over a district's boss, but not for later ones.</summary>
    [Theory]
    [InlineData("STG001_9", "The way to Train Station is free", 2)]
    [InlineData("STG010_1", "THE CITY IS YOURS", 3)]
    public void The_finale_is_shown_only_after_the_first_victory(string stage, string told, int pictures) => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        player.Set($"story_mark = {StagePlace.All.Last(place => !place.IsEvent && place.Difficulty == StagePlace.Normal && place.Index < StagePlace.Find(stage)!.Index).Mark}, energy = 500");
        Win();
        player.WaitForScene("Finale");
        for (var picture = 1; picture <= pictures; picture++)
        {
            for (var at = 1; at <= 6; at++)
            {
                player.Wait(picture == 1 ? .45f : 1);
                player.Picture($"finale {stage} {picture} {at}");
            }
            if (picture == pictures) player.WaitFor(() => player.Sees(told));
            player.Press(Keys.Space);
        }
        player.WaitForScene("PlayResult");
        player.WaitFor(game.LastBattle!.Answered);
        Win();
        player.WaitForScene("PlayResult");
        Assert.DoesNotContain("Finale", game.Scenes.Since("StageDetails"));

        void Win()
        {
            Encounter.Of(game.Session.stages!.Find(one => one.stageId == stage)!).Open(game, () => game.SceneChanger.LoadScene("StageDetails"));
            player.WaitForScene("StageDetails");
            new BattleReport(game.Battle!, game.Battle!.GetStage(game)!, new() { isPassed = true, progress = 100, score = 900, resultRate = 3 }, new(), 65).Show(game);
        }
    });
}
