/*
 * Checks what a won stage brings and which stages are open, mostly through a server with one
 * signed-in player. Such a test writes the player's row with SQL to set up progress or a booster,
 * sends the win or start as a client would, and then reads the outcome from a reply. The order
 * matters, since each request works on the state the one before has left. The two score tests need
 * no server: they play battles with PlayCore or read the bots' scores, and compare both with
 * StageCatalogue.MostScore.
 */
using Dorvane.Rules.Battle;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Dorvane.Rules.Stages;
using Dorvane.Rules.Tables;
using Dorvane.Server.Arena;
using Dorvane.Server.Stages;

namespace Dorvane.Server.Tests.Battles;

public class StageTests
{
    [Fact]
    public async Task The_first_victory_pays_more_and_a_booster_ends_after_its_battles()
    {
        // Each test signs in its own player, so victories and SQL changes don't carry over to the
        // next test.
        await using var player = await LonePlayer.SignIn();
        // A tuple's parts are evaluated from left to right, so the second battle starts only after
        // the first has been paid.
        var (first, second) = (await Win(), await Win());
        Assert.Equal((90, 2, 15), (first.qel, first.dv, first.user_exp));
        Assert.Equal((30, 0, 15), (second.qel, second.dv, second.user_exp));
        // The first victory brings ten rubies in addition.
        Assert.Equal((12, 10), (first.items[1].item_id, first.items[1].amount));
        Assert.Single(second.items);
        // The sums include what the player starts with: 2500 qel plus 90 and 30, 40 dv plus 2, and
        // 120 rubies plus the 10 from the first victory.
        Assert.Equal((2500 + 120, 42, 130, 360), await Wallet());

        player.Write("UPDATE player SET boost_battles = 1, boost_percent = 100");
        // A boost of 100 percent doubles 15 points to 30. It was set for one battle, so the next
        // one pays 15 again.
        Assert.Equal((30, 15), ((await Win()).user_exp, (await Win()).user_exp));
        // At the highest level a booster would add nothing, so none is used up.
        player.Write("UPDATE player SET boost_battles = 1, exp = 30000");
        // No points are paid here, and the booster's one battle has to remain. After exp is set
        // back to 0, the 30 points below show that it does.
        Assert.Null((await Win()).user_exp);
        player.Write("UPDATE player SET exp = 0");
        Assert.Equal(30, (await Win()).user_exp);

        async Task<Reward> Win() => (await (await player.Http.Win("STG001_1")).Read<GameEndResponse>()).rewards!;
        async Task<(double, double, double, double)> Wallet()
        {
            var wallet = await player.Get<Wallet>("game/user/wallet");
            return (wallet.qel, wallet.dv, wallet.ruby, wallet.grit);
        }
    }

    [Fact]
    public async Task Winning_a_stage_brings_its_frame()
    {
        await using var player = await LonePlayer.SignIn();
        var frames = GameData.Rows(typeof(GameServer).Assembly, "frames.tsv").ToList();
        List<string> won = [""];
        // Round 0 plays nothing and checks the frames a new player has. Each later round wins one
        // more stage and expects its frames in addition.
        for (var stage = 0; stage <= 3; stage++)
        {
            if (stage > 0) await player.Http.Win($"STG001_{stage}");
            won.Add($"STG001_{stage}");
            // Both sequences are compared element by element, so the reply has to list the frames
            // in the order of the table.
            Assert.Equal(frames.Where(row => won.Contains(row["stage"])).Select(static row => row.Int("id")), (await player.Get<FramesResponse>("frame")).frames.Select(static frame => frame.frame_id));
        }
    }

    /// <summary>The highest accepted score has to be above every honest one, but only a little.</summary>
    [Theory]
    [InlineData("STG001_1")]
    [InlineData("STG001_7")]
    [InlineData("STG007_1")]
    [InlineData("STGDgn_HDM")]
    public void The_highest_accepted_score_is_just_above_the_best_fights(string stage)
    {
        // A fixed range of seeds gives the same 600 battles in each run, so the best score changes
        // only with the rules or the content.
        var best = Enumerable.Range(1, 600).Max(seed =>
        {
            var battle = new PlayCore(new()
            {
                Seed = (ulong)seed,
                Content = GameContent.BuiltIn,
                Team = [.. ((Fighter.Class[])[Fighter.Class.Brawler, Fighter.Class.Destroyer, Fighter.Class.Acrobat, Fighter.Class.Trickster])
                    .Select(static (kind, slot) =>
                    {
                        // The strongest team is needed for a fair limit: four fighters with ids
                        // 1001 to 1004, at the highest level and legendary.
                        var legend = Fighter.Create(kind, 1001 + slot, Fighter.HighestLevel);
                        legend.rarity_id = (int)Fighter.Rarity.Legendary;
                        return legend;
                    })],
                Stage = StageLibrary.Create(stage),
                Kind = BattleKind.Story,
                AutoBattle = true,
            });
            battle.Run();
            return battle.Result.score;
        });
        var most = StageCatalogue.MostScore(StageCatalogue.Find(stage)!);
        // Fails on both sides: a limit below the best fight would refuse an honest score, and one
        // too far above it would be loose. With a limit of 10000, the best has to be from 7500 to
        // 10000.
        Assert.InRange(best, most * 3 / 4, most);
    }

    /// <summary>After a first victory, some bots still have more points, but none more than a player can reach.</summary>
    [Theory]
    [InlineData("STGDgn_HDM", 9400)]
    [InlineData("STG_FSOR", 13700)]
    public void A_first_victory_in_an_event_leaves_others_to_overtake(string name, int score)
    {
        var stage = StageCatalogue.Find(name)!;
        var scores = Bots.Scores(stage).Select(static row => row.score).Order().ToList();
        // At least three bots have to be above the score, and at least two at or below it. With 20
        // bots, 3 to 18 may be above.
        Assert.InRange(scores.Count(other => other > score), 3, scores.Count - 2);
        // The scores are in ascending order, so the last one is the highest bot's.
        Assert.True(scores[^1] < StageCatalogue.MostScore(stage));
    }

    [Theory]
    [InlineData(5, "Newcomer")]
    [InlineData(6, "Street Fighter")]
    public async Task A_title_lasts_for_five_stages(int won, string title)
    {
        await using var player = await LonePlayer.SignIn();
        // The mark holds the number of won stages on top of 1000: 1005 still gives the first
        // title, 1006 the next.
        player.Write($"UPDATE player SET story_mark = {1000 + won}");
        Assert.Equal(title, (await player.Get<UserStatusResponse>("game/user/status")).user_status!.player_milestone.milestone_name);
    }

    [Theory]
    [InlineData("STG001_2", 5)]
    [InlineData("STG001_6", 6)]
    public async Task Only_the_next_stage_of_the_story_brings_progress(string stage, int progress)
    {
        await using var player = await LonePlayer.SignIn();
        // Five stages are won. Winning the second again leaves the progress at 5, while the sixth
        // is next and raises it to 6.
        player.Write("UPDATE player SET story_mark = 1005");
        await player.Http.Win(stage);
        Assert.Equal(progress, (await player.Get<UserStatusResponse>("game/user/status")).user_status!.stage_index);
    }

    [Fact]
    public async Task The_board_of_a_stage_keeps_the_best_score()
    {
        await using var player = await LonePlayer.SignIn();
        // Each pair is the score sent and the best expected after it: 3000 doesn't replace 4000,
        // but 5000 does.
        foreach (var (score, best) in new[] { (4000, 4000), (3000, 4000), (5000, 5000) })
        {
            await player.Http.Win("STG001_1", score);
            var board = await player.Get<LeaderboardResponse>("game/score-board?stage_id=STG001_1");
            // Three victories still have to give a single row for the player.
            var own = Assert.Single(board.users);
            // The rank is given twice in the reply, with the player's own row and in the list of
            // scores, and both have to agree.
            Assert.Equal((best, board.scores.Find(row => row.user == player.Id)!.rank), (own.score, own.rank));
        }
    }

    /// <summary>Screens without pictures needn't load fifty of them.</summary>
    [Theory]
    [InlineData("", true)]
    [InlineData("&pictures=false", false)]
    public async Task The_board_of_a_stage_has_pictures_unless_they_are_not_wanted(string wish, bool hasPictures)
    {
        const string Dot = "iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNkYPhfDwAChwGA60e6kgAAAABJRU5ErkJggg==";
        await using var player = await LonePlayer.SignIn();
        // The player needs a picture first. Otherwise its absence in the reply wouldn't show that
        // the request's wish was followed.
        await player.Http.Ask<UserInfo>($"game/user/{player.Id}", new ProfileRequest { profileImage = Dot });
        await player.Http.Win("STG001_1", 4000);
        Assert.Equal(hasPictures, (await player.Get<LeaderboardResponse>("game/score-board?stage_id=STG001_1" + wish)).users.Single().profile_image.Length > 0);
    }

    [Theory]
    [InlineData("STG001_1_Hard", """{ "FIRST_CLOSED_STAGE": 1 }""")]
    [InlineData("STGHell_1", null)]
    [InlineData("STG_TNM", """{ "is_minitournament_enable": false }""")]
    public async Task A_stage_opens_by_progress_unless_the_operator_has_closed_it(string stage, string? closing)
    {
        await using var player = await LonePlayer.SignIn();
        player.Write("UPDATE player SET story_mark = 1008");
        // With a mark of 1008 only the tournament stage can begin; with 1009 the other two can as
        // well.
        Assert.Equal(stage == "STG_TNM", await CanBegin());
        player.Write("UPDATE player SET story_mark = 1009");
        Assert.True(await CanBegin());
        // Without settings that close the stage, the case ends here.
        if (closing is null) return;
        player.WriteSettings(closing);
        // The progress is unchanged since the last successful start, so only the new settings can
        // cause this refusal.
        Assert.False(await CanBegin());

        // Only asks to start and never reports an end, so asking brings no progress that could
        // open a stage.
        async Task<bool> CanBegin() => (await player.Http.Start(new(1, stage, 0, 0, 0, ""))).IsSuccessStatusCode;
    }
}
