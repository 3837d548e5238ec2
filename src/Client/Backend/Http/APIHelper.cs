using Dorvane.Rules.Messages;

namespace DV;

/// <summary>What an address tells of a player.</summary>
public sealed class UserData
{
    public string username = "", level = "";
}

/// <summary>Single records from any address.</summary>
public static class APIHelper
{
    /// <exception cref="HttpRequestException">Nobody answers, or the server refuses.</exception>
    /// <exception cref="System.Text.Json.JsonException">The answer is something else.</exception>
    public static async Task<UserData> GetFighter(HttpClient http, string setUrl) => GameJson.Read<UserData>(await http.GetStringAsync(setUrl)) ?? new();
}
