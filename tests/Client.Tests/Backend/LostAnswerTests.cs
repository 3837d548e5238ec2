/*
 * Checks that a change takes effect once, however often the client has to ask for it, and that an
 * unreported battle result isn't lost. BadLine stands between a real client and a real server and
 * fails in two ways: either the request doesn't reach the server, or the server acts and its
 * answer vanishes. The tests switch it on for one call and off again, then repeat the call or do
 * other things. DeadConnections and BusyServer need no server and test SecondTryHandler alone.
 * Results are mostly compared after a fresh fetch, because the session can't know of a change
 * whose answer was lost.
 */
using System.Net;
using DV;
using Microsoft.Extensions.DependencyInjection;

namespace Dorvane.Client.Tests.Backend;

/// <summary>The server carries out a request, but its answer gets lost.</summary>
public class LostAnswerTests
{
    /// <summary>A connection to the real server that loses the next answers to changes, or is interrupted.</summary>
    sealed class BadLine() : DelegatingHandler(new SocketsHttpHandler { UseProxy = false, AutomaticDecompression = DecompressionMethods.GZip })
    {
        // How many more answers to lose. The tests set int.MaxValue, so that repeats which the
        // client sends by itself are lost too, and 0 to mend the line.
        public int Swallows { get; set; }
        public bool IsDead { get; set; }

        /// <summary>Only a proxy answers, because the server behind it is down.</summary>
        public bool HasOnlyProxy { get; set; }

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            // Thrown before the request is passed on, so the server knows nothing of it. The same
            // holds for the proxy's answer below.
            if (IsDead) throw new HttpRequestException("The line is dead.");
            if (HasOnlyProxy) return new(HttpStatusCode.BadGateway);
            var answer = await base.SendAsync(request, cancellationToken);
            // The request has been carried out by now. The count goes down just for requests with
            // a change number, so plain queries get their answers and use up nothing.
            return !request.Headers.Contains(RequestHeaders.ChangeNumber) || Swallows-- <= 0 ? answer : throw new HttpRequestException("The answer is lost.");
        }
    }

    [Fact]
    public async Task An_unreported_victory_counts_before_the_next_battle()
    {
        await using var server = await LocalServer.Start();
        var line = new BadLine();
        await using var game = await LocalServer.Play(server.Address, line).SignIn();
        var (session, user) = (game.Session(), game.GetRequiredService<IUserUseCase>());
        (session.gameMode, session.pvpType) = (2, PvpType.HUMAN_VS_AI);
        await game.Do(() => user.GameStart(false));
        line.IsDead = true;
        Assert.Contains("Can't reach the server", await game.Refused(() => user.GameEnd(new StageResult { battleResult = 2 })));
        line.IsDead = false;
        // Starting the next battle has to report the stored victory as well. Nothing else is
        // called before the score is read.
        await game.Do(() => user.GameStart(false));
        Assert.Equal(3, session.userStatus!.pvp.pvp_score);
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    // Another player signs in on this computer before the winner returns.
    [InlineData(false, true)]
    public async Task An_unreported_victory_is_rewarded_in_the_lobby(bool hasProxy, bool withGuest)
    {
        await using var server = await LocalServer.Start();
        var line = new BadLine();
        await using var game = await LocalServer.Play(server.Address, line).SignIn();
        var (session, user) = (game.Session(), game.GetRequiredService<IUserUseCase>());
        session.selectedStage = "STG001_1";
        await game.Do(() => user.GameStart(false));
        // Read after the start of the battle, so that the comparison covers what comes after it.
        var money = session.wallet!.qel;
        (line.IsDead, line.HasOnlyProxy) = (!hasProxy, hasProxy);
        await game.Refused(() => user.GameEnd(new StageResult { isPassed = true, progress = 100, score = 4000 }));
        (line.IsDead, line.HasOnlyProxy) = (false, false);
        if (withGuest)
        {
            // The same client changes to a guest and back. The unreported result has to outlast
            // this and be credited to the winner.
            await game.SignIn(new(TokenProvider.Provider.ELIXIR, new string('g', 64)));
            await game.SignIn();
        }
        await game.Do(() => user.GetUserStatus(false));
        Assert.True(session.wallet!.qel > money);
    }

    /// <summary>A network whose first connections are dead: they either break or never answer.</summary>
    sealed class DeadConnections(int count, bool breaks, Exception? fault = null) : HttpMessageHandler
    {
        public int Asked { get; private set; }

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            // With a count of 1, the first request meets a dead connection and the second gets an
            // empty answer with status 200.
            if (++Asked > count) return new();
            if (breaks) throw new HttpRequestException("The connection is cut.", fault);
            // Ends by cancellation alone, as when a time limit runs out, so the exception after it
            // is never reached.
            await Task.Delay(Timeout.Infinite, cancellationToken);
            throw new InvalidOperationException();
        }
    }

    /// <summary>
    /// A GET or a numbered change is sent a second time, and a change without a number is not. In
    /// the third case both connections stay silent, and the handler gives up after the second.
    /// </summary>
    [Theory]
    [InlineData("GET", false, true, 1, 2, true)]
    [InlineData("GET", false, false, 1, 2, true)]
    [InlineData("GET", false, false, 2, 2, false)]
    [InlineData("POST", true, true, 1, 2, true)]
    // Not repeated, because it could take effect twice.
    [InlineData("POST", false, true, 1, 1, false)]
    [InlineData("POST", false, false, 1, 1, false)]
    public async Task Only_repeatable_requests_are_sent_again_after_a_dead_connection(string method, bool isNumbered, bool breaks, int dead, int asked, bool isAnswered)
    {
        var line = new DeadConnections(dead, breaks);
        // Repeated requests end by themselves, however busy the computer is.
        using var http = new HttpClient(new SecondTryHandler(line, TimeSpan.FromMilliseconds(300))) { Timeout = asked > 1 ? Timeout.InfiniteTimeSpan : TimeSpan.FromSeconds(2) };
        using var request = new HttpRequestMessage(new(method), "http://game.test");
        if (isNumbered) request.Headers.Add(RequestHeaders.ChangeNumber, Guid.NewGuid().ToString("N"));
        var answer = await Record.ExceptionAsync(() => http.SendAsync(request));
        // The recorded value is an exception, so null means that an answer arrived.
        Assert.Equal((asked, isAnswered), (line.Asked, answer is null));
    }

    /// <summary>It does so while thousands of others connect.</summary>
    [Fact]
    public async Task A_server_that_closes_new_connections_is_asked_some_more_times()
    {
        // The first six requests are cut and the seventh is answered, so a single repeat wouldn't
        // be enough here. The inner IOException tells that the connection was closed.
        var line = new DeadConnections(6, breaks: true, new IOException("Connection reset by peer"));
        using var http = new HttpClient(new SecondTryHandler(line));
        Assert.True((await http.GetAsync("http://game.test")).IsSuccessStatusCode);
    }

    sealed class BusyServer : HttpMessageHandler
    {
        int _asked;

        /// <summary>
        /// The first two requests get 503 and the third gets 200.
        /// </summary>
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken) =>
            Task.FromResult(new HttpResponseMessage(++_asked < 3 ? HttpStatusCode.ServiceUnavailable : HttpStatusCode.OK));
    }

    /// <summary>Its refusal says that nothing was done, so a sign-in can be repeated too.</summary>
    [Fact]
    public async Task A_server_that_is_too_busy_is_asked_again()
    {
        using var http = new HttpClient(new SecondTryHandler(new BusyServer()));
        Assert.True((await http.PostAsync("http://game.test", new ByteArrayContent([]))).IsSuccessStatusCode);
    }

    [Fact]
    public async Task Repeating_a_request_with_a_lost_answer_takes_effect_once()
    {
        await using var server = await LocalServer.Start();
        var line = new BadLine();
        await using var game = await LocalServer.Play(server.Address, line).SignIn();
        var (session, user, shop) = (game.Session(), game.GetRequiredService<IUserUseCase>(), game.GetRequiredService<IItemshopUseCase>());
        var scout = (await game.Do(shop.GetAllProduct)).products.Find(product => product.product_id == Product.SingleScout)!;
        session.selectedStage = "STG001_1";
        await AskTwice(() => shop.Purchase(scout, 1));
        await AskTwice(() => shop.CraftItem(1, 1));
        await AskTwice(() => user.ExchangeExp(session.fighters![0].fighter_id, 50));
        await AskTwice(() => game.GetRequiredService<IQuestUseCase>().ClaimQuestRewards(1));
        await AskTwice(() => user.GameStart(false));

        async Task AskTwice(Func<Task> change)
        {
            var before = await Look();
            // The server carries out the change, but the client hears nothing of it, even if it
            // repeats the request by itself.
            line.Swallows = int.MaxValue;
            Assert.Contains("Can't reach the server", await game.Refused(change));
            line.Swallows = 0;
            var after = await Look();
            // Proves that the lost request did take effect. Otherwise the test would also pass if
            // the server had never received it.
            Assert.NotEqual(before, after);
            await game.Do(change);
            // A second effect would show here: the exchange of 50, for example, would have added
            // 100 EXP.
            Assert.Equal(after, await Look());
        }

        async Task<string> Look()
        {
            // Fetched from the server first, because the session still shows the state before the
            // lost answer.
            await game.Do(() => user.GetUserStatus(fetchFighter: true));
            return GameJson.Write<object[]>([session.userStatus!, session.wallet!, session.items!, session.fighters!]);
        }
    }

    /// <summary>The answer is lost, and the player does other things before trying again.</summary>
    [Fact]
    public async Task A_purchase_that_is_repeated_later_is_paid_once()
    {
        await using var server = await LocalServer.Start();
        var line = new BadLine();
        await using var game = await LocalServer.Play(server.Address, line).SignIn();
        var (session, user, shop) = (game.Session(), game.GetRequiredService<IUserUseCase>(), game.GetRequiredService<IItemshopUseCase>());
        var scout = (await game.Do(shop.GetAllProduct)).products.Find(product => product.product_id == Product.SingleScout)!;
        line.Swallows = int.MaxValue;
        await game.Refused(() => shop.Purchase(scout, 1));
        line.Swallows = 0;
        // Five other changes lie between the purchase and its repeat, so it isn't enough to
        // recognise a repeat of the very last change.
        for (var change = 0; change < 5; change++) await game.Do(() => user.ExchangeExp(session.fighters![0].fighter_id, 1));
        await game.Do(() => user.GetUserStatus(fetchFighter: true));
        // The price of the lost purchase is already missing from this sum, so the repeat must not
        // lower it again.
        var money = session.wallet!.qel;
        await game.Do(() => shop.Purchase(scout, 1));
        await game.Do(() => user.GetUserStatus(fetchFighter: true));
        Assert.Equal(money, session.wallet!.qel);
    }

    /// <summary>The server has begun the first battle. Until the player tries again, another one has replaced it.</summary>
    [Fact]
    public async Task A_stage_that_is_begun_again_after_another_one_is_rewarded()
    {
        await using var server = await LocalServer.Start();
        var line = new BadLine();
        await using var game = await LocalServer.Play(server.Address, line).SignIn();
        var (session, user) = (game.Session(), game.GetRequiredService<IUserUseCase>());
        session.selectedStage = "STG001_1";
        line.Swallows = int.MaxValue;
        await game.Refused(() => user.GameStart(false));
        line.Swallows = 0;
        (session.gameMode, session.pvpType) = (2, PvpType.HUMAN_VS_AI);
        // This battle takes the place of the stage whose start was lost, and it is played to its
        // end.
        await game.Do(() => user.GameStart(false));
        await game.Do(() => user.GameEnd(new StageResult { battleResult = 2 }));
        (session.gameMode, session.selectedStage, session.sessionToken) = (1, "STG001_1", "");
        // The same request as the lost one. If it were answered with the battle from back then,
        // which has been replaced since, there might be nothing left to reward.
        await game.Do(() => user.GameStart(false));
        Assert.NotNull((await game.Do(() => user.GameEnd(new StageResult { isPassed = true, progress = 100, score = 4000 }))).rewards);
    }

    /// <summary>The server has stored the first line-up. The player then stores another one, and the first again.</summary>
    [Fact]
    public async Task The_last_line_up_counts()
    {
        await using var server = await LocalServer.Start();
        var line = new BadLine();
        await using var game = await LocalServer.Play(server.Address, line).SignIn();
        var (session, teams) = (game.Session(), game.GetRequiredService<ITeamUseCase>());
        // The array keeps the original order, whatever happens to the session's list later.
        var (team, one) = (teams.getCurrentTeam()!, session.fighters!.ToArray());
        line.Swallows = int.MaxValue;
        await game.Refused(() => teams.Store(team, "Club", one.Reverse()));
        line.Swallows = 0;
        await game.Do(() => teams.Store(team, "Club", one));
        // Looks just like the first, lost request. If it were taken for a repeat of that one, the
        // server would keep the line-up stored in between.
        await game.Do(() => teams.Store(team, "Club", one.Reverse()));
        // Replaces the client's own idea of the team with what the server has stored.
        await game.Do(teams.fetchTeam);
        Assert.Equal(one.Reverse().Select(static fighter => fighter.fighter_id), teams.getCurrentTeam()!.fighters.Select(static fighter => fighter!.fighter_id));
    }
}
