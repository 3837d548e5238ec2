/*
 * Checks what the client remembers of past fights, and when it tells the end of a district or of
 * the whole story. No fight is really played: Begin opens it on the server and Win reports a
 * made-up victory. The chronicle lies in the client's settings under a key made from the session,
 * so a test can replace it. Tests that win wait for the server's answer before they look at the
 * chronicle or write to it.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Fighters;
using Dorvane.Rules.Stages;
using DV;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Pve;

[Collection(ScreenCollection.Name)]
public sealed class FinaleTests(ScreenFixture screen)
{
    [Fact]
    public void The_chronicle_begins_with_the_first_fight() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        player.Begin(new("STG001_1") { Index = 1 });
        player.Win();
        player.WaitFor(game.LastBattle!.Answered);
        Assert.Equal(1, Chronicle.Of(game)?.Fights);
        // A player who has won stages before the game kept a chronicle.
        game.Settings.SetString(SavedKeys.Chronicle(game.Session), "");
        // Without a chronicle the result is null, not one with zero fights, so callers have to
        // expect that.
        Assert.Null(Chronicle.Of(game));
    });

    [Fact]
    public void The_chronicle_keeps_the_hardest_blow_of_all_fights() => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        var (battle, team) = (new Encounter("STG001_1") { Index = 1 }, game.Backend.Teams.GetMembers());
        foreach (var (striker, damage, isWon) in ((int, int, bool)[])[(0, 40, true), (1, 70, false), (2, 50, true)])
            Chronicle.Add(game, new(battle, battle.GetStage(game)!, new() { isPassed = isWon }, new(), 60) { Deeds = [new(ReadyFighter.Of(game, team[striker]), "", damage)], LastStriker = team[0] });
        var past = Chronicle.Of(game)!;
        // All three fights count. The blow of 70 stays the hardest although its fight was lost,
        // and the later 50 doesn't replace it. The first fighter struck last each time, but only
        // the two victories count as decided.
        Assert.Equal((3, 70, team[1].fighter_id, 2), (past.Fights, past.Damage, past.Striker, past.Decided[team[0].fighter_id]));
    });

    /// <summary>The finale is shown for the first victory over a district's boss, but not for later ones. The end of the story comes after everything else.</summary>
    [Theory]
    [InlineData("STG001_9", 2, 0, "The way to Train Station is open")]
    [InlineData("STG010_1", 1, 2, "THE CITY IS YOURS")]
    public void The_finale_is_shown_only_after_the_first_victory(string stage, int pictures, int afterResult, string told) => screen.Play(player =>
    {
        player.SignIn();
        var game = player.Game;
        // Sets the progress to the last normal stage before this one, so the stage is open but not
        // yet won. The energy has to last for two fights.
        player.Set($"story_mark = {StagePlace.All.Last(place => !place.IsEvent && place.Difficulty == StagePlace.Normal && place.Index < StagePlace.Find(stage)!.Index).Mark}, energy = 500");
        Win();
        // A boss in the middle of the story ends with the finale's last picture. For the last
        // boss, the closing words come in the ending after the result, so the finale has none to
        // wait for.
        Watch("Finale", pictures, isLast: afterResult == 0);
        player.WaitForScene("PlayResult");
        player.WaitFor(game.LastBattle!.Answered);
        if (afterResult > 0)
        {
            player.Picture("end of the story", after: 8);
            // What the game remembers of two weeks.
            var team = game.Backend.Teams.GetMembers();
            // The first day counts too, so a start 13 days ago makes this day 14, the number
            // looked for in the ending.
            player.BeginEarlier(days: 13);
            // Has to be written before the ending opens, which tells these numbers: 143 fights, a
            // blow of 74 and 31 decided fights.
            game.Settings.SetString(SavedKeys.Chronicle(game.Session), GameJson.Write(new Chronicle(143, 74, team[0].fighter_id, new() { [team[1].fighter_id] = 31 })));
            player.Press(Keys.Escape);
            Watch("Ending", afterResult, isLast: true);
            player.WaitForScene("Lobby");
        }
        Win();
        player.WaitForScene("PlayResult");
        // Looks only at the scenes since the second fight was prepared, because the first victory
        // did show a finale.
        Assert.DoesNotContain("Finale", game.Scenes.Since("StageDetails"));

        void Watch(string scene, int count, bool isLast)
        {
            player.WaitForScene(scene);
            for (var picture = 1; picture <= count; picture++)
            {
                for (var at = 1; at <= 6; at++)
                {
                    // Six pictures are taken of each scene's pictures. The finale's first one is
                    // followed more closely, over 2.7 seconds instead of 6.
                    player.Wait(scene == "Finale" && picture == 1 ? .45f : 1);
                    player.Picture($"finale {stage} {scene} {picture} {at}");
                }
                if (isLast && picture == count)
                {
                    player.WaitFor(() => player.Sees(told));
                    // There is something to read, so it stays until the player goes on.
                    player.Wait(20);
                    Assert.True(player.Sees(told) && player.Sees("Click to continue"));
                    // Reached only in the ending, because the finale of this stage is watched with
                    // isLast false.
                    if (afterResult > 0) Assert.All(["14", "143", "Hardest blow: 74 DMG", "Decided 31 fights", "There from the first day"], text => Assert.True(player.Sees(text), text));
                }
                // Goes on to the next picture, and after the last one out of the scene.
                player.Press(Keys.Space);
            }
        }

        void Win()
        {
            player.Begin(Encounter.Of(game.Session.stages!.Find(one => one.stageId == stage)!));
            player.Win();
        }
    });
}
