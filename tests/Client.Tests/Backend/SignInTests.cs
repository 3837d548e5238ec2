/*
 * Covers signing in, with scripted answers for failures and a local server for real accounts. The
 * scripted tests start from EverythingWorks and then replace the answers of single addresses, so
 * each shows what one broken request does. A failure either ends the sign-in with one error or is
 * passed over, and the last progress shown tells how far it came.
 */
using DV;
using Microsoft.Extensions.DependencyInjection;

namespace Dorvane.Client.Tests.Backend;

public class SignInTests
{
    /// <summary>
    /// Answers each request that a sign-in can't do without, and some that it can. An answer given
    /// later for the same address replaces the one from here, which the tests rely on. The player's
    /// ID is 7, so the addresses of the inventory and the team end in 7.
    /// </summary>
    static ScriptedServer EverythingWorks() => new ScriptedServer()
        .Answers("/api/authen", """{"access_token":"t"}""")
        .Answers("/api/game/user", """{"userId":7,"playerName":"Zoë"}""")
        .Answers("/api/game/user/status", """{"responseCode":200,"user_status":{"stage_index":2}}""")
        .Answers("/api/game/user/wallet", """{"responseCode":200}""")
        .Answers("/api/game/user/inventory/item", """{"responseCode":200}""")
        .Answers("/api/game/user/inventory/7", """{"fighters":[{"fighter_id":1,"class_id":1}]}""")
        .Answers("/api/game/team/7", """{"teams":[{"teamId":3,"fighterId1":1}],"currentTeamId":3}""")
        .Answers("/api/game/master/stage", """{"responseCode":200,"stages":[]}""")
        .Answers("/api/quest", """{"responseCode":200,"quests":[]}""")
        .Answers("/api/frame", """{"responseCode":200}""")
        .Answers("/ip", """{"ip":"1.2.3.4"}""");

    /// <summary>
    /// Each row breaks one address and names the last progress text before the end. It's empty if
    /// authentication fails, as nothing has been shown by then. With 9% the sign-in succeeds in
    /// spite of the broken request.
    /// </summary>
    [Theory]
    [InlineData("/api/authen", "")]
    [InlineData("/api/game/user", "2%")]
    [InlineData("/api/game/user/status", "6%")]
    [InlineData("/api/game/user/inventory/7", "6%")]
    [InlineData("/api/game/team/7", "7%")]
    [InlineData("/api/game/master/stage", "8%")]
    // Players can do without these. The content tables are missing in all cases here.
    [InlineData("/api/quest", "9%")]
    [InlineData("/api/frame", "9%")]
    [InlineData("/ip", "9%")]
    public async Task A_sign_in_ends_in_the_lobby_or_with_one_reason(string broken, string progress)
    {
        await using var game = EverythingWorks().Answers(broken, """{"error":"Out of order."}""", status: 500).Connect();
        var screen = new Screen();
        await screen.Call(() => game.GetRequiredService<IUserUseCase>().LogInWithToken(Calls.Key)).excute();
        Assert.Equal(progress, screen.Progress.LastOrDefault(""));
        // A success is heard as null, a failure as an error, and there must be exactly one of
        // them. A broken inventory, for example, stops at 6% with error 500.
        Assert.Equal(progress == "9%" ? null : new DvRusult.Error(500, "Out of order."), Assert.Single(screen.Heard));
    }

    [Fact]
    public async Task What_the_previous_player_has_loaded_is_forgotten()
    {
        // Quests and frames can't be loaded here, so the sign-in has nothing to replace the old
        // ones with. They become null only if it clears them.
        await using var game = EverythingWorks().Answers("/api/quest", "", status: 500).Answers("/api/frame", "", status: 500).Connect();
        var session = game.Session();
        (session.products, session.userQuests, session.userFrames, session.removedTeam) = ([], [], [], new(new(), 0, []));
        await game.SignIn();
        Assert.Equal<object?>([null, null, null, null], [session.products, session.userQuests, session.userFrames, session.removedTeam]);
    }

    [Fact]
    public async Task A_name_with_a_password_opens_the_same_account_on_every_device()
    {
        await using var server = await LocalServer.Start();
        // Two clients with separate sessions on one server, so the same user ID can only come from
        // the server's account.
        await using ServiceProvider home = server.Play(), work = server.Play();
        await home.Do(() => home.GetRequiredService<IUserUseCase>().LogIn("zoe", "верный конь"));
        await work.Do(() => work.GetRequiredService<IUserUseCase>().LogIn("zoe", "верный конь"));
        Assert.Equal(home.Session().userInfo!.userId, work.Session().userInfo!.userId);
        // Only one word of the password differs, and that mustn't open the account or a new one.
        Assert.Equal("Your user ID or password is incorrect.", await work.Refused(() => work.GetRequiredService<IUserUseCase>().LogIn("zoe", "чёрный конь")));
    }
}
