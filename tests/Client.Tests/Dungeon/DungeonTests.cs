/*
 * Checks the events of the dungeon: their cutscenes, prizes and passwords, and what happens when
 * the server is gone. Most tests sign in, open the dungeon or a stage page, and follow the scenes
 * that the clicks lead to. The event with a password is approached from the news, from its stage
 * page and from the dungeon, because each way asks for the password at another point. One test
 * needs no scene but drives the dialogue's clock by hand, and one runs its own server in order to
 * stop it.
 */
using Dorvane.Client.Battle;
using Dorvane.Client.Tutorial;
using Dorvane.Server;
using Microsoft.Xna.Framework.Input;

namespace Dorvane.Client.Tests.Dungeon;

[Collection(ScreenCollection.Name)]
public sealed class DungeonTests(ScreenFixture screen)
{
    [Fact]
    public void The_tournament_starts_with_its_cutscene_and_fighters_of_level_1() => screen.Play(player =>
    {
        player.SignIn();
        player.Click("DUNGEON");
        player.WaitForScene("Dungeon");
        player.Click("Dirudi re Rodo");
        // Clicking a locked event only tells its condition, and the scene must stay.
        Assert.True(player.Sees("Complete Stage 1-9 to unlock."));
        player.StaysIn("Dungeon");

        player.Click("Tournament");
        player.WaitForScene("StageDetails");
        player.Click("FIGHT!");
        player.WaitForScene("CutScene");
        // The number of pages doesn't matter here. The loop also ends when a scene change has
        // begun, so that no more Space is pressed on the way into the fight.
        while (player.Game.Scenes.CurrentName == "CutScene" && !player.Game.Scenes.IsChanging)
        {
            player.Press(Keys.Space);
            player.Wait(.1f);
        }
        player.WaitForScene("Play");
        var battle = player.Fight.Battle;
        Assert.Equal("STG_TNM", battle.currentStage!.stageId);
        // Whatever level the player's fighters have, they must enter this stage at 1.
        Assert.All(battle.player1.fighterList, fighter => Assert.Equal(1, fighter.level));
        Assert.True(player.Game.Backend.Stages.isCutSceneLoaded("STG_TNM"));
    });

    [Fact]
    public void A_page_without_words_goes_on_by_itself_and_all_others_wait_for_a_click() => screen.Play(player =>
    {
        // Without a message, this page lasts 3 seconds. The same object stands before each of the
        // two pages with words.
        var pause = new Dialog { actionType = Dialog.ActionType.WAIT, delayTime = 3 };
        var dialogue = new DialoguePlayer(player.Game, [pause, new() { message = "One" }, pause, new() { message = "Two" }], "Riko");
        // 2 of the 3 seconds have passed, so the dialogue is still on page 0 and hidden.
        dialogue.Update(2);
        Assert.Equal((0, false), (dialogue.PageIndex, dialogue.Root.Visible));
        dialogue.Update(2);
        // 2 + 2 seconds exceed the pause and lead to page 1. Ten more are far longer than any
        // pause here, so a page with words that went on by itself would be noticed.
        for (var second = 0; second < 10; second++) dialogue.Update(1);
        Assert.Equal((1, true), (dialogue.PageIndex, dialogue.Root.Visible));
    });

    [Fact]
    public void The_prize_of_an_event_is_told_before_the_fight_and_offered_after_it() => screen.Play(player =>
    {
        player.SignIn();
        // The progress is set before the dungeon loads, so that the event is open to the player.
        player.Set("story_mark = 1009");
        var game = player.Game;
        player.WaitFor(game.Backend.Quests.GetQuest());
        game.Scenes.Load("Dungeon");
        player.WaitForScene("Dungeon");
        player.Click("Midnight Howl");
        player.WaitForScene("StageDetails");
        Assert.True(player.Sees("Win once: pays for training"));
        player.Begin(game.Battle!);
        player.Win();
        player.WaitForScene("PlayResult");
        player.WaitFor(() => player.Sees("TAKE YOUR PRIZE"));
        player.Picture("event prize", after: 2);
        player.Click("TAKE YOUR PRIZE");
        // The window alone isn't enough: the wallet must have received the prize too. It may hold
        // more than 1000, because the player can own GRIT already.
        player.WaitFor(() => player.Sees("YOUR PRIZE") && player.Sees("GRIT") && game.Session.wallet!.grit >= 1000);
        player.Click("Collect");
        player.StaysIn("PlayResult");
        // The prize can be taken once, so its button has to disappear while the result stays open.
        player.WaitFor(() => !player.Sees("TAKE YOUR PRIZE"));
        game.Scenes.Load("Dungeon");
        player.WaitForScene("Dungeon");
        Assert.True(player.Sees("Prize won! Each victory still pays 240 QEL."));
        player.Picture("event prize taken", after: 1);
    });

    [Fact]
    public void News_about_an_event_with_a_password_lead_to_it() => screen.Play(player =>
    {
        player.SignIn();
        player.Click("News");
        // The news tell the password, so the player needn't type it.
        player.Click("TO TOVREKX");
        player.Click("WHISPER IT");
        player.WaitForScene("StageDetails");
        Assert.Equal("STG_FSOR", player.Game.Battle!.Stage);
        // Escape leads to the dungeon, although the player came from the news and never opened it.
        player.Press(Keys.Escape);
        player.WaitForScene("Dungeon");
    });

    [Fact]
    public void An_event_that_is_opened_without_its_password_asks_for_it_before_the_fight() => screen.Play(player =>
    {
        player.SignIn();
        // Sets the encounter directly and so skips the dungeon, which would have asked for the
        // password. The stage page has to ask instead.
        player.Game.Battle = new Encounter("STG_FSOR") { Name = "TOVREKX" };
        player.Game.SceneChanger.LoadScene("StageDetails");
        player.WaitForScene("StageDetails");
        player.WaitFor(() => player.Sees("FIGHT!"));
        player.Picture("event stage", after: 2);
        player.Click("FIGHT!");
        player.WaitFor(() => player.Sees("You know the password from the news"));
        player.Picture("event password", after: .5f);
        player.Click("WHISPER IT");
        player.WaitForScene("Play");
    });

    [Fact]
    public void A_partner_event_asks_for_its_access_code_only_once() => screen.Play(player =>
    {
        player.SignIn();
        player.Game.Scenes.Load("Dungeon");
        player.WaitForScene("Dungeon");
        player.Click("TOVREKX");
        player.WaitFor(() => player.Sees("You know the password"));
        player.Type("guess");
        player.Click("WHISPER IT");
        player.WaitFor(() => player.Sees("Password is not correct!"));
        while (player.Game.Screen.CloseTop()) player.Wait(.3f);

        player.Click("TOVREKX");
        player.WaitFor(() => player.Sees("You know the password"));
        // Nothing is typed this time, yet the event opens. The wrong guess has neither been kept
        // nor locked the player out.
        player.Click("WHISPER IT");
        player.WaitForScene("StageDetails");
        Assert.Equal("STG_FSOR", player.Game.Battle!.Stage);

        player.Game.Scenes.Load("Dungeon");
        player.WaitForScene("Dungeon");
        player.Click("TOVREKX");
        // The code was accepted before, so the click leads straight to the stage page.
        player.WaitForScene("StageDetails");

        // Only the server's record counts, not what this computer has saved. The server may have been replaced or reset.
        player.Forget("access");
        player.Game.Scenes.Load("Dungeon");
        player.WaitForScene("Dungeon");
        player.Click("TOVREKX");
        player.WaitFor(() => player.Sees("You know the password"));
    });

    /// <summary>The player may have entered the code long ago.</summary>
    [Fact]
    public async Task Without_a_connection_no_event_asks_for_its_access_code()
    {
        // A server and folder of its own, so that stopping it doesn't disturb the other tests.
        var folder = Directory.CreateTempSubdirectory("dorvane-").FullName;
        var server = await GameServer.StartAsync(new ServerOptions { DataFolder = folder });
        screen.Play(player =>
        {
            player.SignIn();
            player.Game.Scenes.Load("Dungeon");
            player.WaitForScene("Dungeon");
            // Stopped only now, because signing in and loading the dungeon need it. It stops on
            // another thread while the player waits for the task.
            player.WaitFor(Task.Run(async () => await server.DisposeAsync()));
            player.Click("TOVREKX");
            // Either text ends the wait, so a question that shouldn't appear fails at the check
            // below instead of letting the wait run out.
            player.WaitFor(() => player.Sees("Can't reach the server") || player.Sees("What's the password?"));
            Assert.False(player.Sees("What's the password?"));
        }, server: server.Address.ToString());
        // The server's data can go only after both the server and the game have ended.
        Directory.Delete(folder, recursive: true);
    }
}
