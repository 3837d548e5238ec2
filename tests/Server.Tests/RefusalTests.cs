/*
 * Sends requests that the server has to turn down, with one server shared by the whole class.
 * xUnit creates TwoPlayers once, runs its InitializeAsync before the first test and disposes of it
 * after the last. What one test changes therefore stays for the others: the daily reward, for
 * instance, can be taken once in this class.
 */
using System.Net;
using System.Net.Http.Headers;
using System.Net.Http.Json;
using Dorvane.Rules.Records;

namespace Dorvane.Server.Tests;

/// <summary>One server with two players; requests come from the first one.</summary>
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
        // SignIn leaves its token on the shared client, so the last player to sign in is the one
        // who sends the requests. Swapping the next two lines would make the tests act as the
        // other player.
        Http = new HttpClient { BaseAddress = new Uri(_server.Address, "api/") };
        (Other, OtherFighter, OtherItem) = await SignIn(new string('o', 40));
        (Me, MyFighter, _) = await SignIn(new string('m', 40));
    }

    /// <summary>
    /// Needs an account that owns at least one fighter and one item, because it takes the first of
    /// each. The token has to be set before the three readings, which are about whoever is signed
    /// in.
    /// </summary>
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
        // The server stops before its data folder is deleted, since it may still have files open
        // there.
        await _server.DisposeAsync();
        Directory.Delete(_folder, recursive: true);
    }
}

public class RefusalTests(TwoPlayers players) : IClassFixture<TwoPlayers>
{
    [Fact]
    public async Task A_reward_asked_for_many_times_at_once_is_paid_once()
    {
        var replies = await Task.WhenAll(Enumerable.Range(0, 8).Select(_ => players.Http.GetAsync("quest/check-in-event/claim-reward")));
        Assert.Single(replies, reply => reply.IsSuccessStatusCode);
    }

    [Fact]
    public async Task Nobody_plays_without_a_valid_token()
    {
        using var request = new HttpRequestMessage(HttpMethod.Get, "game/user/wallet");
        // A header on the request itself takes the place of the client's default one, so the
        // shared client stays signed in for other tests.
        request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", "guessed");
        Assert.Equal(HttpStatusCode.Unauthorized, (await players.Http.SendAsync(request)).StatusCode);
    }
}
