using System.Net.Http.Json;
using Dorvane.Rules.Messages;
using Dorvane.Rules.Records;

namespace Dorvane.Server.Tests;

/// <summary>Begins and ends battles as the game does.</summary>
static class Reports
{
    public static Task<HttpResponseMessage> Start(this HttpClient http, GameStartRequest start) => http.PostAsJsonAsync("game/gamestart", Seal(start));

    public static async Task<HttpResponseMessage> Win(this HttpClient http, string stage, int score = 4000) =>
        await http.PostAsJsonAsync("game/gameend", Seal(new StageEndRequest(await http.Open(new(1, stage, 0, 0, 0, "")), 1, stage, 1, 100, 2, score, true, [])));

    public static async Task<HttpResponseMessage> WinAgainst(this HttpClient http, int opponent) =>
        await http.PostAsJsonAsync("game/gameend", Seal(new PvpEndRequest(await http.Open(new(2, "PVP", 0, 0, opponent, "")), 2, 0, 2, [], 100, 0)));

    /// <summary>Begins a battle, and gives what the report of it needs.</summary>
    public static async Task<string> Open(this HttpClient http, GameStartRequest start) => (await (await http.Start(start)).Read<GameStartResponse>()).session_token.game_token;

    /// <summary>Says that the player stands in the battle, as the game does when it has got the answer to its start.</summary>
    public static Task Enter(this HttpClient http) => http.PostAsJsonAsync("quest/events/earnalliance", new EarnAllianceBody([new(GameEvent.Start, null, null)]));

    public static SealedRequest Seal<T>(T report) => new(Cryptography.Encrypt(GameJson.Write(report), ServerOptions.SharedPayloadCipherKey));
}
