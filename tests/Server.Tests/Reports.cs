using System.Net.Http.Json;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace Dorvane.Server.Tests;

/// <summary>Begins battles as the game does, and reports them as won. Only the built-in server accepts that: elsewhere they have to be <see cref="Fights">fought</see>.</summary>
static class Reports
{
    public static Task<HttpResponseMessage> Start(this HttpClient http, GameStartRequest start) => http.PostAsJsonAsync("game/gamestart", Seal(start));

    public static async Task<HttpResponseMessage> Win(this HttpClient http, string stage, int score = 4000) =>
        await http.PostAsJsonAsync("game/gameend", Seal(new StageEndRequest(await http.Open(new(1, stage, 0, 0, 0, "")), 1, stage, 1, 100, 2, score, true, [])));

    /// <summary>Asks for the rewards of a stage without the fight.</summary>
    public static async Task<HttpResponseMessage> Skip(this HttpClient http, string stage) => await http.PostAsJsonAsync("game/gameend",
        Seal(new StageEndRequest(await http.Open(new(1, stage, 0, 0, 0, "", is_skip: true)), 1, stage, 1, 100, 101, 0, true, [])));

    public static async Task<HttpResponseMessage> WinAgainst(this HttpClient http, int opponent) =>
        await http.PostAsJsonAsync("game/gameend", Seal(new PvpEndRequest(await http.Open(new(2, "PVP", 0, 0, opponent, "")), 2, 0, 2, [], 100, 0)));

    /// <summary>Forms a team, so that the player can be fought while absent. Returns the player's id.</summary>
    public static async Task<int> FormTeam(this HttpClient http)
    {
        var id = (await http.Get<UserInfo>("game/user")).userId;
        var fighters = (await http.Get<FightersResponse>($"game/user/inventory/{id}")).fighters;
        await http.PutAsJsonAsync($"game/team/{id}", new Team.AddTeamRequest("First", fighters[0].fighter_id, fighters[1].fighter_id, fighters[2].fighter_id, fighters[3].fighter_id));
        return id;
    }

    /// <summary>Begins a battle and returns the token for its report.</summary>
    public static async Task<string> Open(this HttpClient http, GameStartRequest start) => (await (await http.Start(start)).Read<GameStartResponse>()).session_token.game_token;

    public static SealedRequest Seal<T>(T report) => new(Cryptography.Encrypt(GameJson.Write(report), ServerOptions.SharedPayloadCipherKey));
}
