using Dapper;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;
using Microsoft.Data.Sqlite;

namespace Dorvane.Server.Tests;

/// <summary>A player on a server of its own. A test can move its clock and write to its database.</summary>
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

    public Task<T> Get<T>(string address) => Http.Get<T>(address);

    public async Task<Fighter> GetFighter() => (await Get<FightersResponse>($"game/user/inventory/{Id}")).fighters[0];

    public Task<T> Ask<T>(string address, object body) => Http.Ask<T>(address, body);

    /// <summary>Why the server refuses this; null when it doesn't.</summary>
    public async Task<string?> Refusal(string address, object body) => (await Ask<CommonResponse>(address, body)).error;

    /// <summary>Changes the database directly, for example to give the player money.</summary>
    public void Write(string command)
    {
        using var file = new SqliteConnection($"Data Source={Path.Combine(_folder, "dorvane.db")};Pooling=False");
        file.Execute(command);
    }

    /// <summary>How many rows of a table are stored.</summary>
    public int Count(string rows)
    {
        using var file = new SqliteConnection($"Data Source={Path.Combine(_folder, "dorvane.db")};Pooling=False");
        return file.ExecuteScalar<int>("SELECT count(*) FROM " + rows);
    }

    /// <summary>Writes the server's settings.json.</summary>
    public void WriteSettings(string settings) => File.WriteAllText(Path.Combine(_folder, "settings.json"), settings);

    public async ValueTask DisposeAsync()
    {
        Http.Dispose();
        await _server.DisposeAsync();
        Directory.Delete(_folder, recursive: true);
    }
}
