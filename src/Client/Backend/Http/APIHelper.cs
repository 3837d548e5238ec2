using Dorvane.Rules.Messages;

namespace DV;

/// <summary>The data of a player that an address returns.</summary>
public sealed class UserData
{
    public string username = "", level = "";
}

/// <summary>Reads single records from any address.</summary>
public static class APIHelper
{
    /// <exception cref="HttpRequestException">The server can't be reached, or refuses.</exception>
    /// <exception cref="System.Text.Json.JsonException">The answer is something else.</exception>
    public static async Task<UserData> GetFighter(HttpClient http, string setUrl) => GameJson.Read<UserData>(await http.GetStringAsync(setUrl)) ?? new();
}
