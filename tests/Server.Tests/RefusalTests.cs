using System.Net;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using Dorvane.Rules.Records;

namespace Dorvane.Server.Tests;

/// <summary>One server with two players; every request of the tables comes from the first one and must be refused.</summary>
public sealed class TwoPlayers : IAsyncLifetime
{
    readonly string _folder = Directory.CreateTempSubdirectory("dorvane").FullName;
    GameServer _server = null!;

    public HttpClient Http { get; private set; } = null!;
    public int Me { get; private set; }
    public int Other { get; private set; }
    public Fighter MyFighter { get; private set; } = null!;
    public Fighter OtherFighter { get; private set; } = null!;
    public Item OtherItem { get; private set; } = null!;

    public async Task InitializeAsync()
    {
        _server = await GameServer.StartAsync(new ServerOptions { DataFolder = _folder });
        Http = new HttpClient { BaseAddress = new Uri(_server.Address, "api/") };
        (Other, OtherFighter, OtherItem) = await SignIn(new string('o', 40));
        (Me, MyFighter, _) = await SignIn(new string('m', 40));
    }

    async Task<(int, Fighter, Item)> SignIn(string key)
    {
        var reply = await Http.PostAsJsonAsync("authen", new TokenLoginRequest("userName", "hashPassword", key, "", ""));
        Http.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("Bearer", (await Read<LoginResponse>(reply)).access_token);
        var user = (await Read<UserInfo>(await Http.GetAsync("game/user"))).userId;
        return (user, (await Read<FightersResponse>(await Http.GetAsync($"game/user/inventory/{user}"))).fighters[0], (await Read<ItemsResponse>(await Http.GetAsync("game/user/inventory/item"))).items[0]);
    }

    public static async Task<T> Read<T>(HttpResponseMessage reply) => GameJson.Read<T>(await reply.Content.ReadAsStringAsync())!;

    public async Task DisposeAsync()
    {
        Http.Dispose();
        await _server.DisposeAsync();
        Directory.Delete(_folder, recursive: true);
    }
}

public class RefusalTests(TwoPlayers players) : IClassFixture<TwoPlayers>
{
    const string BadSeal = """{"zip":"bm90IHNlYWxlZA=="}""";

    // {me}, {other}, {mine}, {theirs} and {thing} stand for the two players, a fighter of each, and an item of the other; {empty} is a sealed report that says nothing.
    [Theory]
    [InlineData("POST", "authen", """{"username":"userName","password":"hashPassword","elixirToken":"","googleIdToken":"","googleOAuthToken":""}""", 403)]
    [InlineData("POST", "authen", """{"username":"","password":"","elixirToken":"short","googleIdToken":"","googleOAuthToken":""}""", 403)]
    [InlineData("POST", "game/user/{other}", """{"playerName":"Mine now"}""", 403)]
    [InlineData("POST", "game/user/{me}", """{"playerName":"A name that is far too long"}""", 400)]
    [InlineData("POST", "game/user/{me}", """{"playerName":"<size=99>"}""", 400)]
    [InlineData("POST", "game/user/{me}", """{"profileImage":"no picture"}""", 400)]
    [InlineData("GET", "game/user/inventory/{other}", "", 403)]
    [InlineData("GET", "game/team/{other}", "", 403)]
    [InlineData("PUT", "game/team/{me}", """{"teamName":"Borrowed","fighterId1":{theirs}}""", 400)]
    [InlineData("PUT", "game/team/{me}", """{"teamName":"Twins","fighterId1":{mine},"fighterId2":{mine}}""", 400)]
    [InlineData("POST", "game/team/select", """{"team_id":999,"type":0}""", 404)]
    [InlineData("POST", "game/team/{other}/select", """{"teamId":1}""", 403)]
    [InlineData("POST", "game/gamestart", BadSeal, 400)]
    [InlineData("POST", "game/gamestart", """{"zip":"{empty}"}""", 400)]
    [InlineData("POST", "game/gameend", """{"zip":null}""", 400)]
    [InlineData("POST", "game/gameend", BadSeal, 400)]
    [InlineData("POST", "game/gameend", "not json", 400)]
    [InlineData("POST", "game/exchange/grit-exp", """{"grit_amount":-50,"fighter_id":{mine}}""", 400)]
    [InlineData("POST", "game/exchange/grit-exp", """{"grit_amount":10,"fighter_id":{theirs}}""", 404)]
    [InlineData("POST", "fighter/upgrade", """{"fighter_id":{mine},"stats_upgrade_index":9}""", 400)]
    [InlineData("POST", "fighter/off-chain/terminate", """{"fighter_id":{theirs}}""", 404)]
    [InlineData("POST", "fighter/update-custom-skill", """{"fighter_id":{mine},"custom_skill":"drop it"}""", 400)]
    [InlineData("POST", "fighter/update-custom-skill", """{"fighter_id":{mine}}""", 400)]
    [InlineData("POST", "equipment/equip", """{"slot_id":2,"fighter_id":{mine},"item_rid":{thing}}""", 404)]
    [InlineData("POST", "game/user/inventory/item-terminate", """{"rid":{thing},"item_id":1,"is_resell":true}""", 404)]
    [InlineData("POST", "game/user/inventory/token-terminate", """{"token":"QEL","amount":-1000}""", 400)]
    [InlineData("POST", "game/user/inventory/token-terminate", """{"token":"stage_index","amount":1}""", 400)]
    [InlineData("POST", "game/user/inventory/token-terminate", """{"token":"QEL","amount":0}""", 400)]
    [InlineData("POST", "game/user/inventory/token-terminate", """{"token":null,"amount":1}""", 400)]
    [InlineData("POST", "item-shop/purchase", """{"product_id":"3104","amount":-5}""", 400)]
    [InlineData("POST", "item-shop/purchase", """{"product_id":"1","amount":1}""", 404)]
    [InlineData("POST", "fighter/off-chain/mint", """{"ticketType":0,"master1_id":{mine},"master2_id":{theirs}}""", 404)]
    [InlineData("POST", "fighter/off-chain/mint", """{"ticketType":0,"master1_id":{mine},"master2_id":{mine}}""", 400)]
    [InlineData("POST", "crafting/craft", """{"recipe_id":1,"amount":-2}""", 400)]
    [InlineData("POST", "crafting/craft", """{"recipe_id":6,"amount":1}""", 400)]
    [InlineData("POST", "quest/complete", """{"quest_id":15,"completed_sub_tasks":1}""", 400)]
    [InlineData("POST", "frame/equip", """{"frame_id":4}""", 404)]
    [InlineData("GET", "game/score-board?stage_id=STG999_1", "", 404)]
    public async Task A_wrong_request_is_refused_with_a_reason(string method, string path, string body, int status)
    {
        string Fill(string text) => text.Replace("{me}", $"{players.Me}").Replace("{other}", $"{players.Other}").Replace("{mine}", $"{players.MyFighter.fighter_id}")
            .Replace("{theirs}", $"{players.OtherFighter.fighter_id}").Replace("{thing}", $"{players.OtherItem.rid}")
            .Replace("{empty}", Cryptography.Encrypt("null", ServerOptions.SharedPayloadCipherKey));
        using var request = new HttpRequestMessage(new HttpMethod(method), Fill(path));
        if (body.Length > 0) request.Content = new StringContent(Fill(body), new MediaTypeHeaderValue("application/json"));

        var reply = await players.Http.SendAsync(request);

        Assert.Equal(status, (int)reply.StatusCode);
        Assert.NotEmpty((await TwoPlayers.Read<CommonResponse>(reply)).error!);
    }

    [Fact]
    public async Task A_reward_asked_for_many_times_at_once_is_paid_once()
    {
        var replies = await Task.WhenAll(Enumerable.Range(0, 8).Select(_ => players.Http.GetAsync("quest/check-in-event/claim-reward")));
        Assert.Single(replies, reply => reply.IsSuccessStatusCode);
    }

    [Fact]
    public async Task More_steps_than_a_quest_has_finish_it()
    {
        foreach (var steps in (int[])[1, int.MaxValue]) await players.Http.PostAsJsonAsync("quest/complete", new QuestProgressRequest(2, steps));
        var quest = (await TwoPlayers.Read<QuestsResponse>(await players.Http.GetAsync("quest"))).quests.Find(quest => quest.quest_id == 2)!;
        Assert.Equal((true, quest.total_sub_task), (quest.is_completed, quest.completed_sub_tasks));
    }

    [Fact]
    public async Task Nobody_plays_without_a_valid_token()
    {
        using var request = new HttpRequestMessage(HttpMethod.Get, "game/user/wallet");
        request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", "guessed");
        Assert.Equal(HttpStatusCode.Unauthorized, (await players.Http.SendAsync(request)).StatusCode);
    }
}
