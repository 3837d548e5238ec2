/*
 * Tests how use cases turn server answers into session changes and into what a screen hears,
 * mostly with scripted answers instead of a real server. A call is built with an action and run by
 * excute, which reports one success or one error to the screen. Many tests leave follow-up
 * requests unanswered on purpose, so that what the session has afterwards must come from the first
 * answer. Others hold an answer back to fix the order of events.
 */
using DV;
using Microsoft.Extensions.DependencyInjection;

namespace Dorvane.Client.Tests.Backend;

public class UseCaseTests
{
    const string Opponents = "/api/pvp/find-match-list";

    [Fact]
    public async Task Closed_screens_receive_no_answers()
    {
        var server = new ScriptedServer();
        await using var game = server.Connect();
        // One round with a success and one with a refusal, since a closed screen must hear
        // neither.
        foreach (var late in (string[])["""{"responseCode":200,"frames":[{"frame_id":4}]}""", """{"responseCode":500,"error":"Out of order."}"""])
        {
            // The request stays open until SetResult is called, so the test decides when the
            // answer arrives.
            var answer = server.AnswersLate("/api/frame");
            using var left = new CancellationTokenSource();
            Screen gone = new(), here = new();
            Func<Task<List<Frame>?>> frames = async () =>
            {
                await game.GetRequiredService<IUserUseCase>().GetFrame();
                return game.Session().userFrames;
            };
            // Both calls must be waiting before the token is cancelled. Otherwise the first one
            // would be stopped before it asks, and the late answer wouldn't be tested.
            Task[] calls = [gone.Call(frames, left.Token).excute(), here.Call(frames).excute()];
            left.Cancel();
            answer.SetResult(late);
            // Completes without an exception, so the cancelled call ends quietly, too.
            await Task.WhenAll(calls);
            Assert.Empty(gone.Heard);
            Assert.Single(here.Heard);
        }
    }

    [Fact]
    public async Task Auto_assign_puts_fighters_where_most_of_their_skills_work_and_lets_chosen_ones_stay()
    {
        await using var game = new ScriptedServer().Connect();
        // The IDs 1, 2 and 3 stand for Stalker, Duelist and Bodyguard in the results below.
        Fighter[] roster = [Fighter.Create(Fighter.Class.Stalker, 1), Fighter.Create(Fighter.Class.Duelist, 2), Fighter.Create(Fighter.Class.Bodyguard, 3)];
        game.Session().fighters = [.. roster];
        // Without chosen fighters the Bodyguard goes first and the Stalker third. Three fighters
        // can't fill four places, so the last stays null.
        Assert.Equal([3, 2, 1, null], Assign(null, null, null, null));
        // The Stalker was chosen for the first place and keeps it, though it would be third
        // otherwise. The other two fill the places after it.
        Assert.Equal([1, 2, 3, null], Assign(roster[0], null, null, null));

        IEnumerable<int?> Assign(params Fighter?[] lineUp) => game.GetRequiredService<ITeamUseCase>().AutoAssign(lineUp).Select(static fighter => fighter?.fighter_id);
    }

    /// <summary>
    /// The message comes from "error", or from "responseMsg" if "error" is missing or empty. A body
    /// that isn't JSON gets a general message, which depends on the status. A responseCode in the
    /// body counts more than the HTTP status, so 409 inside a 200 is a refusal with code 409.
    /// </summary>
    [Theory]
    [InlineData(400, """{"responseMsg":"Bad Request","error":"You have too little QEL."}""", 400, "You have too little QEL.")]
    [InlineData(500, """{"responseMsg":"The market is closed."}""", 500, "The market is closed.")]
    [InlineData(400, """{"responseMsg":"Nothing is left.","error":""}""", 400, "Nothing is left.")]
    [InlineData(200, """{"responseCode":409,"error":"This is sold out."}""", 409, "This is sold out.")]
    [InlineData(502, "<html>", 502, "The server answered with status 502.")]
    [InlineData(200, "<html>", 200, "Couldn't understand the server's answer.")]
    public async Task A_refusal_is_shown_once_and_changes_nothing(int status, string body, int code, string message)
    {
        var server = new ScriptedServer().Answers("/api/fighter/off-chain/terminate", body, status);
        await using var game = server.Connect();
        var session = game.GetRequiredService<IGameSession>();
        // The fighter to be let go. It must still be there after the refusal.
        session.fighters = [new() { fighter_id = 5 }];
        var screen = new Screen();

        await screen.Call(() => game.GetRequiredService<IItemshopUseCase>().DeleteOffChainFighter(5)).excute();

        Assert.Equal(new DvRusult.Error(code, message), Assert.Single(screen.Heard));
        Assert.Single(session.fighters);
    }

    [Fact]
    public async Task Rewards_are_shown_even_if_later_requests_fail()
    {
        // Only the two main requests have answers. Whatever is loaded after them fails, so the
        // session can't get the new values from there.
        var server = new ScriptedServer()
            .Answers("/api/game/gameend", """{"responseCode":200,"rewards":{"qel":60,"grit":2.5,"user_exp":24}}""")
            .Answers("/api/quest/claim-rewards", """{"responseCode":200}""");
        await using var game = server.Connect();
        var session = game.Session();
        (session.wallet, session.userStatus, session.userQuests) = (new() { qel = 5 }, new() { current_exp = 10 }, [new() { quest_id = 1, is_completed = true }]);

        await game.Do(() => game.GetRequiredService<IUserUseCase>().GameEnd(new StageResult { isPassed = true }));
        // The rewards are added to what was there: 5 + 60 QEL, 0 + 2.5 grit and 10 + 24
        // experience.
        Assert.Equal((65, 2.5, 34), (session.wallet.qel, session.wallet.grit, session.userStatus.current_exp));

        await game.Do(() => game.GetRequiredService<IQuestUseCase>().ClaimQuestRewards(1));
        Assert.True(session.userQuests[0].is_rewards_claimed);
    }

    [Fact]
    public async Task Battles_do_not_wait_for_the_answers_about_quests()
    {
        var server = new ScriptedServer()
            .Answers("/api/game/gamestart", """{"responseCode":200,"session_token":{"game_token":"t"}}""")
            .Answers("/api/game/gameend", """{"responseCode":200,"rewards":{"grit":20}}""");
        // Nothing answers the quest requests until the end of the test.
        var answer = server.AnswersLate("/api/quest/complete");
        await using var game = server.Connect();
        var (session, user) = (game.Session(), game.GetRequiredService<IUserUseCase>());
        // With totals of 30 no quest can be completed here, even by 20 grit at once.
        session.userQuests = [.. new[] { Quest.StartStage, Quest.ClearStage, Quest.EarnGrit, 10 }.Select(id => new Quest { quest_id = id, total_sub_task = 30 })];

        var battle = game.Do(async () =>
        {
            await user.GameStart();
            await user.GameEnd(new StageResult { isPassed = true, progress = 100 });
        });
        // A battle that waited for the quests would never end, so the delay turns a hang into a
        // failed assertion after a minute.
        await Task.WhenAny(battle, Task.Delay(TimeSpan.FromMinutes(1)));
        Assert.True(battle.IsCompletedSuccessfully);
        // The grit quest goes up by the 20 grit earned, the others by one. The session counts at
        // once, before the server has confirmed anything.
        Assert.Equal([(2, 1), (4, 1), (13, 20), (10, 1)], session.userQuests.Select(quest => (quest.quest_id, quest.completed_sub_tasks)));
        // All four reports were sent, though none has been answered yet.
        Assert.Equal(4, server.Asked.Count(request => request.Contains("quest/complete", StringComparison.Ordinal)));
        // Releases the waiting requests before the game is disposed.
        answer.SetResult("{}");
    }

    [Fact]
    public async Task A_fight_that_could_not_be_reported_does_not_begin()
    {
        // The answer is a success but has no session token, which GameStart must treat as a
        // failure.
        await using var game = new ScriptedServer().Answers("/api/game/gamestart", """{"responseCode":200,"energy_use":10}""").Connect();
        var session = game.Session();
        (session.userStatus, session.userQuests) = (new() { current_energy = 30 }, [new() { quest_id = Quest.StartStage, total_sub_task = 3 }]);
        Assert.Equal("The server didn't start the fight. Please try again.", await game.Refused(game.GetRequiredService<IUserUseCase>().GameStart));
        // Neither the 10 energy from the answer nor the quest's step may be counted, so 30 and 0
        // stay.
        Assert.Equal((30, 0), (session.userStatus.current_energy, session.userQuests[0].completed_sub_tasks));
    }

    [Fact]
    public async Task Connection_errors_and_exceptions_reach_the_screen()
    {
        // No answers are scripted, so each request fails as if the server couldn't be reached.
        await using var game = new ScriptedServer().Connect();
        var screen = new Screen();
        await screen.Call(game.GetRequiredService<IUserUseCase>().GetWallet).excute();
        // This throws before there is a task to await, and must still reach the screen as an error
        // instead of leaving excute.
        await screen.Call(() => throw new InvalidOperationException("No stage.")).excute();
        Assert.Equal<object?>([new DvRusult.Error(0, "Can't reach the server. Please try again in a moment."), new DvRusult.Error(0, "No stage.")], screen.Heard);
    }

    [Fact]
    public async Task A_cached_answer_is_used_until_a_refresh()
    {
        var server = new ScriptedServer().Answers(Opponents, """{"responseCode":200,"opponent_list":[{"opponent_user_id":3}]}""");
        var settings = new SettingsInMemory();
        await using var game = server.Connect(settings);
        var stages = game.GetRequiredService<IStageUseCase>();

        // Makes one call with the cache key "list" and returns the opponent that the success
        // action was given, or 0 if it wasn't called.
        async Task<int> Opponent(bool isRefresh)
        {
            var opponent = 0;
            await UseCase.Init().withAction(stages.PVPFindMatchList).withSuccessAction(list => opponent = list.opponent_list[0].opponent_user_id)
                .withCache(game.GetRequiredService<CacheSession>(), "list").withRefresh(isRefresh).excute();
            return opponent;
        }

        Assert.Equal(3, await Opponent(isRefresh: false));
        server.Answers(Opponents, """{"responseCode":200,"opponent_list":[{"opponent_user_id":8}]}""");
        // The server already says 8, so 3 can only come from the cache.
        Assert.Equal(3, await Opponent(isRefresh: false));
        Assert.Equal(8, await Opponent(isRefresh: true));
        // The refresh has also replaced the cached answer, not just gone past it.
        Assert.Equal(8, await Opponent(isRefresh: false));

        // Damages the cached text under the same key. The call must then ask the server again
        // instead of failing.
        settings.SetString("list", "{ torn");
        Assert.Equal(8, await Opponent(isRefresh: false));
    }
}
