using DV;
using Microsoft.Extensions.DependencyInjection;

namespace Dorvane.Client.Tests.Backend;

/// <summary>The server has done what it was asked, and the game never hears of it.</summary>
public class LostAnswerTests
{
    /// <summary>A line to the real server that swallows the next answers to changes, or lets none of them through.</summary>
    sealed class BadLine() : DelegatingHandler(new SocketsHttpHandler { UseProxy = false })
    {
        public int Swallows { get; set; }
        public bool IsDead { get; set; }

        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            if (IsDead) throw new HttpRequestException("The line is dead.");
            var answer = await base.SendAsync(request, cancellationToken);
            return !request.Headers.Contains(RequestHeaders.ChangeNumber) || Swallows-- <= 0 ? answer : throw new HttpRequestException("The answer is lost.");
        }
    }

    [Fact]
    public async Task A_victory_that_nobody_has_heard_of_counts_before_the_next_battle_begins()
    {
        await using var server = await LocalServer.Start();
        var line = new BadLine();
        await using var game = await LocalServer.Play(server.Address, line).SignIn();
        var (session, user) = (game.Session(), game.GetRequiredService<IUserUseCase>());
        (session.gameMode, session.pvpType) = (2, PvpType.HUMAN_VS_AI);
        await game.Do(() => user.GameStart(false));
        line.IsDead = true;
        Assert.Contains("can't be reached", await game.Refused(() => user.GameEnd(new StageResult { battleResult = 2 })));
        line.IsDead = false;
        await game.Do(() => user.GameStart(false));
        Assert.Equal(3, session.userStatus!.pvp.pvp_score);
    }

    [Fact]
    public async Task Whoever_asks_again_pays_once_and_gets_what_was_lost()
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

        // Both ends of a battle are asked for again without the player.
        (session.gameMode, session.pvpType) = (2, PvpType.HUMAN_VS_AI);
        var energy = session.userStatus!.current_energy;
        line.Swallows = 1;
        await game.Do(() => user.GameStart(false));
        line.Swallows = 1;
        Assert.Equal(3, (await game.Do(() => user.GameEnd(new StageResult { battleResult = 2 }))).rewards!.pvp_score);
        Assert.Equal((energy - 10, PVP.FullEnergy - 1), (session.userStatus.current_energy, session.userStatus.pvp.pvp_energy));

        async Task AskTwice(Func<Task> change)
        {
            var before = await Look();
            line.Swallows = int.MaxValue;
            Assert.Contains("can't be reached", await game.Refused(change));
            line.Swallows = 0;
            var after = await Look();
            Assert.NotEqual(before, after);
            await game.Do(change);
            Assert.Equal(after, await Look());
        }

        async Task<string> Look()
        {
            await game.Do(() => user.GetUserStatus(fetchFighter: true));
            return GameJson.Write<object[]>([session.userStatus!, session.wallet!, session.items!, session.fighters!]);
        }
    }
}
