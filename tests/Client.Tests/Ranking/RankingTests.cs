/*
 * Checks the leaderboards in a running client: which board opens first, how boards are switched,
 * what a player without a place reads, and how foreign names are cleaned. Three tests sign in
 * through the shared screen fixture, open the scene "LeaderBoardNew" and wait for texts; the one
 * about names calls the markup reader alone and needs no screen. Where boards are compared, the
 * helper Scores reduces the screen to its list of point numbers.
 */
using Dorvane.Client.Battle;
using Dorvane.Engine.Typography;
using DV;
using Microsoft.Xna.Framework.Input;
using Myra.Graphics2D.UI;

namespace Dorvane.Client.Tests.Ranking;

[Collection(ScreenCollection.Name)]
public sealed class RankingTests(ScreenFixture screen)
{
    [Fact]
    public void The_leaderboards_open_with_events_and_show_the_chosen_stage() => screen.Play(player =>
    {
        player.SignIn();
        // The leaderboards open with the last viewed stage, but not from the lobby.
        player.Game.Settings.SetString("LEADERBOARD_STAGE_ID", "STG001_3");
        player.Game.SceneChanger.LoadScene("LeaderBoardNew");
        player.WaitForScene("LeaderBoardNew");
        player.WaitFor(() => player.Sees("#9000000"));
        Assert.True(player.Sees("The Street 03"));
        var third = Scores(player);

        player.Click("The Street 03");
        player.Click("The Street 05");
        // Both boards show "#9000000", so this text alone can't tell that the new one has arrived.
        // The scores must also differ from those kept for The Street 03.
        player.WaitFor(() => player.Sees("#9000000") && !Scores(player).SequenceEqual(third));
        player.Click("EVENTS");
        player.WaitFor(() => player.Sees("Midnight Howl") && player.Sees("#9000000"));
        Assert.False(player.Sees("Normal"));

        player.Press(Keys.Escape);
        player.WaitForScene("Lobby");
        player.Click("RANKING");
        player.WaitForScene("LeaderBoardNew");
        Assert.True(player.Sees("Midnight Howl"));
    });

    [Fact]
    public void A_late_answer_does_not_replace_the_chosen_leaderboard() => screen.Play(player =>
    {
        player.SignIn();
        player.Click("RANKING");
        player.WaitForScene("LeaderBoardNew");
        player.WaitFor(() => Scores(player).Count > 0);
        // The string tag tells the buttons of the events from the others. The array is taken once
        // and needs at least three entries.
        Button[] events = [.. player.Widgets().OfType<Button>().Where(static button => button.Tag is string)];
        var board = Open(events[1]);
        Open(events[0]);

        events[2].DoClick();
        // The answer is ready for the next frame, but the player selects another event first.
        player.Game.Thread.WaitForWork(TimeSpan.FromSeconds(10));
        Assert.Equal(board, Open(events[1]));

        List<string> Open(Button one)
        {
            one.DoClick();
            player.WaitFor(() => Scores(player).Count > 0);
            return Scores(player);
        }
    });

    [Theory]
    [InlineData(0, "Win this stage to get on the board")]
    [InlineData(900, "Not in the top 50 yet.")]
    public void Players_outside_the_leaderboard_see_a_note(int score, string note) => screen.Play(player =>
    {
        player.SignIn();
        var user = player.Game.Backend.User;
        if (score > 0)
        {
            Encounter.Of(player.Game.Session.stages!.Find(static stage => stage.stageId == "STG001_1")!).Choose(player.Game);
            player.WaitFor(user.GameStart());
            // This victory gives the player 900 points, fewer than the 4000 of each of the 50
            // others, who fill the board. With a score of 0 no fight is played, so the stage
            // counts as not won.
            player.WaitFor(user.GameEnd(new() { isPassed = true, progress = 100, score = score }));
        }
        player.LetOthersWin("STG001_1", players: 50, score: 4000);
        player.Game.Settings.SetString(SavedKeys.LeaderboardStage, "STG001_1");
        player.Game.SceneChanger.LoadScene("LeaderBoardNew");
        player.WaitFor(() => player.Sees(note) && player.Sees("FIGHT"));
        player.Picture("ranking far behind", after: 1);
    });

    [Theory]
    [InlineData("<size=400>Big", "<size=400>Big")]
    [InlineData("Ri\u202eko\u2066", "Riko")]
    [InlineData("Two\nlines\u0007", "Two lines")]
    public void Markup_in_the_names_of_others_has_no_effect(string name, string seen)
    {
        var runs = TextMarkup.Read(TextMarkup.PlainLine(name), 30);
        // A size tag that was obeyed would give a run another size than the 30 passed in.
        Assert.All(runs, run => Assert.Equal(30, run.Size));
        Assert.Equal(seen, string.Concat(runs.Select(run => run.Text)).Replace("\u200b", ""));
    }

    /// <summary>
    /// Keeps numbers from 1,000 to 99,999: "9,000" has five characters, "12,000" six, and in both
    /// the fourth from the end is a comma. "900" is too short and "1,234,567" too long.
    /// </summary>
    static List<string> Scores(GamePlayer player) => [.. player.Texts.Where(text => text.Length is 5 or 6 && text[^4] == ',')];
}
