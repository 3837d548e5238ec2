/*
 * Pins the exact text of requests and the reading of answers, using repositories and records
 * directly instead of use cases. The handler of ScriptedServer writes down each request, so a
 * changed field name, field order or header shows up as a different string. Other tests script an
 * answer and check what the client makes of it: a repeated sign-in with proof of work, or
 * addresses added to fighters.
 */
using DV;
using Microsoft.Extensions.DependencyInjection;

namespace Dorvane.Client.Tests.Backend;

/// <summary>The game's own server shares its records with the client, but other servers depend on exactly these texts.</summary>
public class RequestTests
{
    [Fact]
    public async Task Requests_keep_their_format()
    {
        // Nothing is scripted, so each call below fails, but only after its request was recorded.
        var server = new ScriptedServer();
        await using var game = server.Connect();
        var session = game.Session();
        // These values come back in the expected texts: 7 in paths and bodies, the key and the
        // partner token as authorization, and the email escaped in a query but plain in JSON.
        session.setUserId("7");
        (session.accessToken, session.halvoraToken, session.elixirUserId) = ("key", "partner", "e7");
        session.userInfo = new() { email = "a+b@c.d", walletAddress = "0x7" };
        var (user, teams, shop) = (game.GetRequiredService<UserRepository>(), game.GetRequiredService<TeamRepository>(), game.GetRequiredService<ItemshopRepository>());
        // The 99 contradicts the list on purpose. The expected body has 4, null, 5 and null, so
        // the ids are taken from fighters, an empty slot keeps its place, and missing slots at the
        // end are sent as null.
        var team = new Team { teamId = 3, teamName = "Zoë", fighterId1 = 99, fighters = [new() { fighter_id = 4 }, null, new() { fighter_id = 5 }] };

        (Func<Task> Call, string Request)[] calls =
        [
            (() => user.LogInWithToken(new(TokenProvider.Provider.FIREBASE_GOOGLE, "g")),
                """POST /api/authen nobody {"username":"userName","password":"hashPassword","elixirToken":"","googleIdToken":"g","googleOAuthToken":""}"""),
            (() => user.UpdateUserProfile("Ann", "abc"), """POST /api/game/user/7 Bearer key {"profileImage":"abc"}"""),
            (() => user.UpdateRemoveFrame(), "POST /api/frame/remove Bearer key {}"),
            (() => user.ExchangeExp(5, 300), """POST /api/game/exchange/grit-exp Bearer key {"grit_amount":300,"fighter_id":5}"""),
            (() => user.RemoveUserEquipment(5, 2), """POST /api/equipment/remove Bearer key {"slot_id":2,"fighter_id":5}"""),
            (() => user.FighterUpdateCustomSkill(5, "[]"), """POST /api/fighter/update-custom-skill Bearer key {"fighter_id":5,"custom_skill":"[]"}"""),
            (() => user.DeleteUserItem(8, 139, true), """POST /api/game/user/inventory/item-terminate Bearer key {"rid":8,"item_id":139,"is_resell":true}"""),
            (() => user.SubmitDemoScore(10, "Ann"), """PUT /api/game/gamedemo/submit-score Bearer key {"discordId":"Ann","score":10}"""),
            (() => user.GetReferral(), "GET /api/referral/get-refcode?userId=7&email=a%2Bb%40c.d nobody "),
            (() => user.GetTokenFromHalvora("c2Vj"), "POST /v1/token Basic c2Vj {}"),
            (() => user.GetHalvoraQuest(), "GET /v1/quests Bearer partner "),
            (() => user.CompleteHalvoraQuest("q1", "0x7"), """POST /v1/quests/q1/complete Bearer partner {"address":"0x7"}"""),
            (() => user.EarnAllianceEventsAPI(new("START_GAME", null, null)),
                """POST /api/quest/events/earnalliance Bearer key {"events":[{"event":"START_GAME","value":null,"traits":null}]}"""),
            (() => user.ElixirCraftEventsAPI(2), """POST /elixir/craft key {"user_id":"e7","recipe_id":2,"dv_user_id":"7","email":"a+b@c.d","wallet_address":"0x7"}"""),
            (() => teams.AddTeam(team), """PUT /api/game/team/7 Bearer key {"teamName":"Zoë","fighterId1":4,"fighterId2":null,"fighterId3":5,"fighterId4":null}"""),
            (() => teams.RemoveTeam(team), """POST /api/game/team/7/delete Bearer key {"teamId":3}"""),
            (() => shop.Purchase(3001, 1), """POST /api/item-shop/purchase Bearer key {"product_id":"3001","amount":1}"""),
        ];
        foreach (var (call, request) in calls)
        {
            // The calls run one at a time, since the last entry of Asked must belong to this call.
            // An entry has method, path with query, authorization and body. Without the header it
            // says nobody, and without a body it ends in a space.
            await Assert.ThrowsAsync<RequestFailedException>(call);
            Assert.Equal(request, server.Asked[^1]);
        }
    }

    /// <summary>Very many players have been created from the same address.</summary>
    [Fact]
    public async Task A_new_account_sends_proof_of_work_if_the_server_asks_for_it()
    {
        // The first answer is the refusal that asks for the work.
        var server = new ScriptedServer().Answers("/api/authen", """{"error":"Too many."}""", status: 428);
        await using var game = server.Connect();
        // The call isn't awaited yet, so that the answer can be exchanged while it is under way.
        // The first request has to meet the 428; if it met the second answer, no work would be
        // sent and the last assertion would fail.
        var coming = game.GetRequiredService<UserRepository>().LogInWithToken(new(TokenProvider.Provider.ELIXIR, "key"));
        server.Answers("/api/authen", """{"access_token":"t"}""");
        Assert.Equal("t", (await coming).access_token);
        // Bodies keeps the last body of a path, which is the repeated request.
        var sent = GameJson.Read<TokenLoginRequest>(server.Bodies["/api/authen"])!;
        // The effort is measured against the key of the very request that was sent, and both
        // bounds are inclusive.
        Assert.InRange(Effort.Measure(sent.GetEffortKey(), sent.effort), Effort.Least, 64);
    }

    /// <summary>Imported fighters can come without addresses, those of other players too.</summary>
    [Fact]
    public async Task All_fighters_that_a_server_sends_get_the_addresses_of_their_pictures()
    {
        const string Sent = """{"token_id":7,"generation_id":2}""";
        // With two dollar signs, double braces enclose a value and single ones are plain JSON. The
        // space between the last two braces of the match-making answer keeps them from being read
        // as the end of a value.
        var server = new ScriptedServer()
            .Answers("/api/pvp/battle-log", $$"""{"battle_log":[{"opponent_team":[{{Sent}}]}]}""")
            .Answers("/api/pvp/leaderboard", $$"""{"scores":[{"teams":[{{Sent}}]}]}""")
            .Answers("/api/pvp/match-making", $$"""{"defender":{"fighters":[{{Sent}}]} }""")
            .Answers("/api/pvp/find-match-list", $$"""{"opponent_list":[{"fighters":[{{Sent}}]}]}""")
            .Answers("/temp-api/getmercenary.json", $$"""{"fighters":[{{Sent}}]}""");
        await using var game = server.Connect();
        var (stages, user) = (game.GetRequiredService<StageRepository>(), game.GetRequiredService<UserRepository>());
        // Each answer nests its fighters differently, so each is read by its own path. A new
        // answer with fighters needs a script above and a line here.
        Fighter[] fighters =
        [
            (await stages.BattleLog()).battle_log[0].opponent_team[0], (await stages.PVPLeaderboard(pictures: true)).scores[0].teams[0],
            (await stages.MatchMaking("a", "b")).defender!.fighters[0], (await stages.FindMatchList()).opponent_list[0].fighters[0],
            (await user.GetMercenaryFighters()).fighters[0],
        ];
        // The answers had no address, so the client has built it from the server's address and the
        // fighter's numbers; the 7 is the token_id.
        Assert.All(fighters, static fighter => Assert.Equal("http://game.test/nft-fighter/g/1x/7.png", fighter.fighter_sheet_url));
    }

    [Fact]
    public void Battle_reports_keep_their_format()
    {
        // The records are filled by position, so this test also notices if two fields of the same
        // type change places.
        List<FighterRecentStatus> fighters = [new(4, 1001, 80, 100)];
        Assert.Equal("""{"game_mode":1,"stage_id":"STG001_1","team_id":3,"attacker_id":0,"defender_id":0,"pvp_battle_id":""}""",
            GameJson.Write(new GameStartRequest(1, "STG001_1", 3, 0, 0, "")));
        Assert.Equal("""{"session_token":"t","game_mode":1,"stage_id":"STG001_1","difficulty":1,"progress":100,"wave":2,"score":9,"is_passed":true,"fighters":[{"fighter_id":4,"token_id":1001,"current_health":80,"current_spirit":100}]}""",
            GameJson.Write(new StageEndRequest("t", 1, "STG001_1", 1, 100, 2, 9, true, fighters)));
        // The flawless victory is sent as the number 1, while is_passed above is a JSON true. The
        // battle id is a number here but a text in the start request.
        Assert.Equal("""{"session_token":"t","game_mode":2,"pvp_battle_id":6,"battle_result":2,"fighters":[],"score":9,"is_flawless_victory":1}""",
            GameJson.Write(new PvpEndRequest("t", 2, 6, 2, [], 9, 1)));
    }
}
