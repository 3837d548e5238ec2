using System.Net.Http.Json;
using Dapper;
using Dorvane.Rules.Records;
using Microsoft.Data.Sqlite;

namespace Dorvane.Server.Tests;

/// <summary>One player on a server of its own, whose clock a test moves and whose file it can write to.</summary>
sealed class LonePlayer : IAsyncDisposable
{
    readonly string _folder = Directory.CreateTempSubdirectory("dorvane").FullName;
    GameServer _server = null!;

    public SetClock Time { get; } = new();
    public HttpClient Http { get; private set; } = null!;
    public int Id { get; private set; }

    public static async Task<LonePlayer> SignIn()
    {
        var player = new LonePlayer();
        player._server = await GameServer.StartAsync(new ServerOptions { DataFolder = player._folder, Time = player.Time });
        await player.SignInAgain();
        player.Id = (await player.Get<UserInfo>("game/user")).userId;
        return player;
    }

    public async Task SignInAgain() => Http = await _server.SignIn('p');

    public async Task<T> Get<T>(string address) => await TwoPlayers.Read<T>(await Http.GetAsync(address));

    public async Task<Fighter> GetFighter() => (await Get<FightersResponse>($"game/user/inventory/{Id}")).fighters[0];

    public async Task<T> Ask<T>(string address, object body) => await TwoPlayers.Read<T>(await Http.PostAsJsonAsync(address, body));

    /// <summary>Why the server refuses this; null when it doesn't.</summary>
    public async Task<string?> Refusal(string address, object body) => (await Ask<CommonResponse>(address, body)).error;

    /// <summary>What the player owns without having earned it.</summary>
    public void Write(string command)
    {
        using var file = new SqliteConnection($"Data Source={Path.Combine(_folder, "dorvane.db")};Pooling=False");
        file.Execute(command);
    }

    public async ValueTask DisposeAsync()
    {
        Http.Dispose();
        await _server.DisposeAsync();
        Directory.Delete(_folder, recursive: true);
    }
}

static class Entrance
{
    /// <summary>A device of the player with this key.</summary>
    public static async Task<HttpClient> SignIn(this GameServer server, char key)
    {
        var http = new HttpClient { BaseAddress = new Uri(server.Address, "api/") };
        var login = await TwoPlayers.Read<LoginResponse>(await http.PostAsJsonAsync("authen", new TokenLoginRequest("", "", new string(key, 40))));
        http.DefaultRequestHeaders.Authorization = new("Bearer", login.access_token);
        return http;
    }
}
